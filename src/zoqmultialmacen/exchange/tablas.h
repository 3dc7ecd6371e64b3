#pragma once
#include <QStringList>
#include <functional>
#include <utility>
#include <vector>

/// The numbers that a shop gives itself begin with its warehouse times this.
inline constexpr long NUMEROS_PROPIOS = 10'000'000;
/// The condition for rows whose key this shop has given.
inline QString propios(const QString &clave) {
    return QString("%1 BETWEEN :aqui * %2 AND (:aqui + 1) * %2 - 1").arg(clave).arg(NUMEROS_PROPIOS);
}

/// A time by the clock of the other side.
inline QString hora(const QString &columna) { return "cast(" + columna + " - INTERVAL :adelanto SECOND AS char)"; }

/// What is special about a table of the exchange. In its conditions :aqui is this warehouse, :desde the time since which rows count as
/// changed, :inicio when this exchange began (by the central database's clock), :estas stands for the rows that are just being copied,
/// :encargados for the people who may exchange here and stay because the centre has named nobody, and :gente is true when all people come.
struct str_particular {
    // Which rows: those that have changed since the last exchange, and with them what belongs to them
    QString cuales = "true";                     ///< only these rows
    QString siempre = "false";                   ///< these rows also when they haven't changed
    QStringList lineas;                          ///< tables of what belongs to each row: all of it replaces what the other side has
    QString cuales_lineas = "true";
    QString sobran;                              ///< of these rows, what one side doesn't have any more goes from the other too
    QString retira;                              ///< or stays there, changed like this
    int lote = 500;                              ///< how many rows go in one save

    // How they arrive
    std::vector<std::pair<QString, QString>> como;               ///< columns that are read in another way
    QStringList nunca;                           ///< columns that stay behind
    QStringList conserva;                        ///< columns that a row keeps where it exists already
    std::vector<std::pair<QString, QString>> mezcla;             ///< what becomes of a column there
    QString salvo;                               ///< rows over there that are left as they are
    bool gana_ultimo = false;                    ///< both sides write it: the later change counts
    QStringList lo_mismo;                        ///< where both have made a row with the same of these, the later one counts
    QStringList solo;                            ///< these columns alone, for rows that are there
    bool perdidas = false;                       ///< only for a shop that has lost something
    bool documentos = false;                     ///< sales that name lost documents: f_documentar() comes next
    bool stock = false;                          ///< size rows change: articles are added up anew

    QStringList alli, aqui; ///< what else happens with them: over there in the same save, and then where they came from
};

/// A table that shops exchange with the central database. Its keys, columns and change time (..._acceso) are known from the databases.
struct str_tabla {
    enum Sentido { SUBE, BAJA } sentido;         ///< up to the central database, or down from it
    QString nombre;
    struct { long empieza, hecha, fallida; } textos;
    str_particular particular;
};

/// The condition for a ticket that somebody left without paying; its goods have never left the stock.
extern const QString ticket_impagado;

/// The whole exchange, in its order.
extern const std::vector<str_tabla> tablas_intercambio;
