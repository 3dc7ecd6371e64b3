#pragma once
#include "sql/connection.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/texto_numerado.h"

// Reasons for a refusal
inline constexpr int FALTA_LA_BAJA = numeroDe(11309, "Elija el artículo que se da de baja.");
inline constexpr int FALTA_EL_ALTA = numeroDe(11310, "Elija el artículo que entra en su lugar.");
inline constexpr int FALTA_LA_CANTIDAD = numeroDe(11311, "Escriba una cantidad mayor que cero.");
inline constexpr int BAJA_IMPOSIBLE = numeroDe(11312, "No se ha podido hacer la baja. Compruebe los dos artículos.");
inline constexpr int STOCK_INCOMPLETO = numeroDe(378, "No se ha podido actualizar el stock de un artículo.");

/// Whether stock lies in size rows (table `tallas`), one for each warehouse, size and colour. Otherwise nobody makes, moves or counts them.
bool porTallas();

/// Goods that come in or, with a quantity below 0, go out: a line of a sale, of an order, of a transfer.
struct str_movimiento {
    long art_pk = 0;
    Decimal cantidad;
    long pro_pk = 0;                             ///< 0: the article's oldest supplier; TRASPASOS: none
    long estado = 0;                             ///< 2: defective, 3: broken; both are counted, too
    long talla_pk = 0, talla_alm = 0;            ///< size row; 0 for an article without sizes
    long color_pk = 0;                           ///< colour of the size row, where that has to be made
    QString talla;
    bool vendida = false;                        ///< its line in the table of sales tells of it
};

/// The stock after a movement.
struct str_stock { Decimal articulo, proveedor, talla; };

/// Moves stock. That of an article stands in three places: in its own row, in that of its supplier, and in its size row of each warehouse.
/// All functions answer 1 when it is written, 0 when there is nothing to do or no such row, -1 when the database refused; inside a save()
/// they are part of it.
class nvo_stock : public nvo_raiz {
public:
    /// Locks articles: to be called first in a save that moves several. The order is the same everywhere, so that tills don't wait for each
    /// other in a circle.
    void f_bloquear(const QList<long> &articulos);

    /// Moves stock in all three places. Without a supplier's row the others move all the same, and the answer is 0. A missing size row is
    /// made, and its key is the answer.
    long f_update_stock(const str_movimiento &movimiento, str_stock &queda);

    // One place alone, by a difference; the last argument gets the stock after it
    long f_stock_articulos(long pl_art_pk, const Decimal &pl_diferencia, Decimal &pl_art_stock);
    long f_stock_pro_articulo(long pl_art_pk, long pl_pro_pk, long pl_estado, const Decimal &pl_diferencia, Decimal &pl_proa_stock);
    /// The size row, in use or not. The article's own stock is summed anew, from the sizes in use.
    long f_stock_tallas(const ShopKey &talla, const Decimal &pl_diferencia, Decimal &pl_talla_stock, bool pb_vendida = false);

    long f_sumar_tallas(long pl_art_pk);         ///< sets the stock of an article to the sum of its size rows in use

    /// Moves goods from another warehouse into this one or, with quantities below 0, out of it. The suppliers' stock stays as it was.
    bool f_traspasar(const QList<str_movimiento> &lineas, long pl_almacen);

    /// Writes goods off as defective and takes them in as another article. When it refuses it says why; also when an article has several
    /// suppliers or sizes here, since nobody says which one is meant.
    Mensaje f_traspaso(long pl_art_baja, long pl_art_alta, const Decimal &pl_cantidad);
};
