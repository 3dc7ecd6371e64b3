#pragma once
#include "sql/connection.h"
#include "zoqkernel/mensaje.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"

// Why it refuses.
inline constexpr int FALTA_LA_BAJA = mensaje(11309, "Elija el artículo que se da de baja.");
inline constexpr int FALTA_EL_ALTA = mensaje(11310, "Elija el artículo que entra en su lugar.");
inline constexpr int FALTA_LA_CANTIDAD = mensaje(11311, "Escriba una cantidad mayor que cero.");
inline constexpr int BAJA_IMPOSIBLE = mensaje(11312, "No se ha podido hacer la baja. Compruebe los dos artículos.");

/// Whether stock lies in size rows (table `tallas`): in each warehouse, size and colour one. Elsewhere nobody makes, moves or counts them.
bool porTallas();

/// Goods that come in, or with a quantity below 0 go out: a line of a sale, of an order, of a transfer.
struct str_movimiento {
    long art_pk = 0;
    Decimal cantidad;
    long pro_pk = 0;                             ///< 0: the article's oldest supplier; TRASPASOS: none
    long estado = 0;                             ///< 2 counts as defective too, 3 as broken
    long talla_pk = 0, talla_alm = 0;            ///< size row; 0 for an article without one
    long color_pk = 0;                           ///< what the size row is made of where it is missing
    QString talla;
};

/// What is there after a movement.
struct str_stock { Decimal articulo, proveedor, talla; };

/// The stock of an article stands in three places: its own row, that of its supplier, and its size row in each warehouse. All functions
/// answer 1 when it is written, 0 when there is nothing to do or no such row, -1 when the database refused; inside a save() they are part
/// of it.
class nvo_stock : public nvo_raiz {
public:
    /// Whoever moves several articles in a save locks them first: in one order everywhere, so that tills don't wait for each other in a
    /// circle.
    void f_bloquear(const QList<long> &articulos);

    /// In all three places. Without a supplier's row the others move all the same, and the answer is 0. A missing size row is made, and its
    /// key is the answer.
    long f_update_stock(const str_movimiento &movimiento, str_stock &queda);

    // By a difference; the last argument is what is there then
    long f_stock_articulos(long pl_art_pk, const Decimal &pl_diferencia, Decimal &pl_art_stock);
    long f_stock_pro_articulo(long pl_art_pk, long pl_pro_pk, long pl_estado, const Decimal &pl_diferencia, Decimal &pl_proa_stock);
    /// Moves a size that is out of use, too, and counts the article anew, which has the sizes in use only.
    long f_stock_tallas(const ShopKey &talla, const Decimal &pl_diferencia, Decimal &pl_talla_stock);

    long f_sumar_tallas(long pl_art_pk);         ///< the article has what its size rows in use have

    /// Goods that a warehouse gets from another one, or with quantities below 0 gives to one. What a supplier has brought stays as it was.
    bool f_traspasar(const QList<str_movimiento> &lineas, long pl_almacen);

    /// Writes goods off as defective and takes them in as another article. Refused, with the text that says why, also when an article has
    /// several suppliers or sizes here: nobody says then which one it was.
    Mensaje f_traspaso(long pl_art_baja, long pl_art_alta, const Decimal &pl_cantidad);
};
