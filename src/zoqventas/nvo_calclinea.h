#pragma once
#include "datawindow/datastore.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqventas/str_venta.h"

/// Prices the lines of a sale (a data store on dw_ventadetalle), whichever window they are typed into. After a change of any line: calculo(),
/// actfila() for it, then suma(). Nothing is written to the database.
class nvo_calclinea : public nvo_raiz {
public:
    /// Fills a line with an article and its price for the customer of the sale. A line with `modificado_manualmente` 1 keeps its price and
    /// discount, one with `fijo` 1 its discount, and a gift stays one. False when no article has this reference: the line stays as it was.
    /// `pl_barras` is one of the article's further barcodes, which may have a description of its own.
    bool calculo(const QString &referencia, const Decimal &pd_cantidad, DataStore &lineas, long fila, const str_venta &cabecera,
                 const QString &pl_barras = "");

    /// The discount in percent for a customer. Below 0 when the article's margin doesn't bear it: -1 is none at all, -12.5 is 12.5 at most.
    Decimal getdto(long pl_art_pk, long pl_cli_pk, long pl_cli_alm);
    Decimal getmargen(long pl_art);                              ///< 0 for no article

    void f_aplicar_recargo_equivalencia(DataStore &lineas, bool pb_sino);        ///< on every line, or on none
    void regalo(DataStore &lineas, long fila);                   ///< makes a line a gift, or a gift a line with its price again
    void actfila(DataStore &lineas, long fila);                  ///< its amount, as it will be stored
    /// Total and change, and with setting 70 off the discount too. Of a stored sale that is looked at only the change.
    void suma(const DataStore &lineas, str_venta &cabecera);

    // Whether an article with this reference exists in a family and from a supplier, or in a size and colour: 1, or -1
    int existe(long fam, const QString &referencia, long prov);
    int existe_talla(long talla, const QString &referencia, long color);

    // Of a size row; -1 or "" where there is none
    long f_dame_talla(long pl_talla_pk, long pl_talla_alm);
    long f_dame_color(long pl_talla_pk, long pl_talla_alm);
    QString f_dame_tipta_desc(long pl_tipta_pk);
    /// In this warehouse, otherwise in any. Null is any size, or any colour.
    long f_set_talla_pk(const Value &pl_tipta_pk, const QString &ps_art_ref, const Value &pl_color_pk);
};
extern Service<nvo_calclinea> cal;
