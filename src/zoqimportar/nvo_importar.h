#pragma once
#include "sql/connection.h"
#include "sql/where.h"
#include "zoqarticulos/labels/nvo_etiquetas.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/texto_numerado.h"
#include <QSet>
#include <array>
#include <map>

// Texts that say why a delivery isn't taken in.
inline constexpr int ALBARAN_REPETIDO = numeroDe(12209, "El albarán %1 de este proveedor ya se ha recibido. ¿Desea recibirlo otra vez?");
inline constexpr int IMPORTACION_INTERRUMPIDA =
    numeroDe(14403, "La importación se ha interrumpido. Vuelva a importar el mismo archivo para terminarla.");

class DataStore;
class Row;

/// A delivery that came as a file, apart from its lines, and what became of it.
struct str_importacion {
    long pro_pk = 0;                             ///< supplier
    ShopKey pedido;                              ///< the order that it answers; none: a new one is made
    QString albaran;                             ///< number of the delivery note
    bool repetir = false;                        ///< take it in though it has come before

    bool color_nuevo = false;                    ///< an article brought a colour that has no name yet
    QList<str_etiqueta> etiquetas;               ///< the labels for what has come
};

/// Deliveries that suppliers send as a file: lines of dw_importar_articulos become received goods.
class nvo_importar : public nvo_raiz {
public:
    static constexpr int COLUMNAS = 12;          ///< how many columns of a file can be chosen, as dw_importar has them
    enum Campo { Referencia, Cantidad, Precio, Descripcion };    ///< table equivalencias counts them from 1
    /// An article of another supplier has the line's reference, but not its name: is it the same? `eleccion` says so.
    enum Eleccion { Clara, Pendiente, Ese, Otro };
    using Columnas = std::array<int, 4>;                         ///< the columns of a file that have these fields, from 1; 0: none

    Columnas f_columnas(long pl_pro_pk);         ///< the columns in the files of a supplier
    void f_columna(long pl_pro_pk, int pl_campo, int pl_columna);                ///< the field lies there from now on

    /// Orders that a delivery of this supplier to this warehouse may answer, for dddw_pedidos_pendientes: its own, and what the centre has
    /// ordered for it.
    Where f_pendientes(long pl_pro_pk);

    /// Makes lines of the rows of a file, which are in dw_importar. What has neither a quantity nor a price isn't ticked. Texts may have
    /// points between thousands, as the commas before their decimals tell.
    void f_lineas(DataStore &archivo, const Columnas &columnas, DataStore &lineas, bool pb_texto);
    /// Finds the articles of the lines, compares what comes of each with the order, and says what is wrong. With references: only of lines
    /// that have one of them.
    void f_revisar(DataStore &lineas, const str_importacion &que, const QSet<QString> &referencias = {});
    static QString f_referencia(const Row &linea);               ///< the supplier's reference in a line, as lines are told apart by it
    /// The ticked lines come in. New articles are made, with the price that their family's margin gives. Refused, with the text that says
    /// why, when the delivery note has come in before: 12209. A long one comes in portions, each kept by itself, as several orders or for
    /// the one that it answers; after a run that broke off the next one goes on.
    Mensaje f_guardar(str_importacion &que, DataStore &lineas);

private:
    void f_revisar(Row linea, const str_importacion &que, const Decimal &llega);
    /// Takes in a lot of lines, within a save(): 0, or the text that says why not
    Mensaje f_recibir(str_importacion &que, const QString &albaran, const QList<Row> &lineas, std::map<QString, long> &nuevos);
};
