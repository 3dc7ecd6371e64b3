#pragma once
#include "datawindow/datastore.h"
#include "zoqkernel/nvo_raiz.h"
#include <QHash>

/// The price lists of the shop, and the prices of articles in them, VAT included.
class nvo_tarifa : public nvo_raiz {
public:
    long f_retrieve_tipo_tarifa() { return ids2.retrieve(); }    ///< reads the lists; how many there are, or -1
    long f_get_tipo_tarifa_pk(long pl_row) const { return ids2.item(pl_row, "titar_pk").toLong(); }      ///< by its place, from 1
    QString f_get_desc_tipo_tarifa(long pl_row) const { return ids2.item(pl_row, "titar_desc"); }
    Decimal f_pvp_tarifa_articulo(long pl_tipo_tarifa_pk, long pl_articulo_pk);                  ///< -1: it has no price in that list
    QHash<long, Decimal> f_precios(long pl_tipo_tarifa_pk, const QList<long> &articulos); ///< the prices of those articles that have one
    bool f_borra_tarifa(long pl_tipo_tarifa_pk);                 ///< deletes all prices of a list
private:
    DataStore ids2 {"dw_tipo_tarifa"};
};
