#pragma once
#include "datawindow/datastore.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqventas/str_venta.h"

/// Prices the lines of a sale (rows of dw_ventadetalle), whichever window they are typed into. After a change of any line: calculo(), then
/// suma(). Nothing is written to the database.
class nvo_calclinea : public nvo_raiz {
public:
    enum class Precios { DelCliente, DelArticulo };              ///< the customer's own price list counts, or nobody's
    /// Prices a line: what its article and quantity cost the customer of the sale. For a barcode with a price of its own all pay the same.
    /// A line with `modificado_manualmente` 1 keeps its price and discount, and a gift stays one. False when there is no such article: the
    /// line stays as it was.
    bool calculo(Row linea, const str_venta &cabecera, Precios precios = Precios::DelCliente);
    /// For comparing with the customer's price: prices a line as the article costs everybody. The unit amount has no sign, also
    /// of goods that come back.
    bool calculo_old(Row linea, const str_venta &cabecera);
    void regalo(Row linea);                      ///< makes a line a gift, or a gift a line with its price again
    /// Works out total and change, and with setting DESCUENTO_GLOBAL off the discount too. Of a stored sale that is looked at only the
    /// change.
    void suma(const DataStore &lineas, str_venta &cabecera);

    Decimal getdto(long pl_art_pk, const ShopKey &cliente); ///< the customer's discount in percent, as far as the article's margin bears it
    static Decimal f_admitido(const Decimal &dto, const Decimal &margen); ///< what a margin bears of a discount, where the shop minds
};
extern Service<nvo_calclinea> cal;

/// Base and taxes of the lines at hand, all rates in one (venta_guardada.h)
str_desglose f_desglosar(const DataStore &lineas, const Decimal &descuento);
