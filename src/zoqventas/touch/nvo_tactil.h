#pragma once
#include "values/decimal.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"
#include <QByteArray>
#include <QHash>
#include <QString>

/// An article as a touch screen shows it, and sells it.
struct str_articulo_tactil {
    QString descripcion;
    Decimal pvp;                                 ///< what one touch charges
    QByteArray foto;
};

/// What the touch screens know of articles.
class nvo_tactil : public nvo_raiz {
public:
    /// Articles with their prices in a price list, where it has one, otherwise their own, in whole cents: what is beyond them is cut off.
    /// List 0 is none. No discount comes off. A key that is no article's is missing in the answer.
    QHash<long, str_articulo_tactil> f_articulos(const QList<long> &articulos, long pl_tarifa, bool fotos = false);

    /// For telling a customer: the discount in percent that the counter would give him. Touch screens give none.
    Decimal pl_get_dto(long pl_art_pk, const ShopKey &cliente);
};
extern Service<nvo_tactil> nvotactil;
