#pragma once
#include "zoqarticulos/nvo_stock.h"

/// Composite articles. Table `escandallo` names their components.
class nvo_escandallo : public nvo_raiz {
public:
    /// Moves the stock of a line, as nvo_stock does. When more of a composite article has gone than was there, the missing units are made:
    /// their components go instead, and the stock is 0 again. Only with setting COMPUESTOS, and not in shops with sizes. 1 when all has
    /// moved, 0 when an article lacks one of its rows, -1 when the database refused.
    long f_add_producto_escandallo(const str_movimiento &linea);

    /// Makes units ahead of their sale: the components go, each from its warehouse, and the article's stock in this one grows.
    bool f_producir(long pl_art_pk, const Decimal &pd_cantidad, const QList<str_movimiento> &componentes);
};
