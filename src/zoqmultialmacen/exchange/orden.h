#pragma once
#include "sql/connection.h"
#include <QHash>
#include <QStringList>

using Filas = QList<QList<Value>>;

/// One of the two databases, with what times mean there.
struct str_lado {
    Connection &bd;
    long adelanto = 0;                           ///< seconds that its clock is ahead of the other one's
    QString desde;                               ///< the time since which a change counts
    QString inicio;                              ///< when the exchange began
    QList<Value> encargados {0};                 ///< people who may exchange here, and stay as they are: the other side has named nobody
    bool toda_la_gente = false;                  ///< users and profiles go from here whether they have changed or not
    QHash<QString, Filas> columnas {};           ///< of each table: name, and whether it belongs to the key
};

/// The columns of a table that both sides have. Those that name a row, or the one to which it belongs, stand first, its change time last.
struct Forma { QString tabla, acceso; QStringList claves, columnas; };

Filas claves(const Filas &filas, const Forma &forma);
QString nombre(const QList<Value> &fila, const Forma &forma);
void quitar(Filas &filas, const Forma &forma, const Filas &quitadas);            ///< takes out the rows whose keys are among others

QString marcas(qsizetype filas, qsizetype columnas);             ///< "(?, ?), (?, ?)"
QList<Value> seguidos(const Filas &filas);

/// A statement in which :names stand for values, as tablas.h lists them, and names in braces for what SqlNames enlist. `filas` are the keys
/// of the rows that it is about.
struct Orden {
    Orden(const str_lado &lado, const QString &orden, const Forma &forma = {}, const Filas &filas = {});
    bool hacer() const { return en.bd.run(texto, valores) == SqlDone; }
    bool leer(Filas &filas) const;

    const str_lado &en;
    QString texto;
    QList<Value> valores;
};
