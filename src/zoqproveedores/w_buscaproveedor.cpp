/*
 * Adapts the search window w_buscador to suppliers: f_filtro turns the three boxes into a
 * condition, and inactive suppliers are left out whatever is typed.
 */
#include "zoqproveedores/w_buscaproveedor.h"
#include "zoqkernel/cif.h"

static const Opens<w_buscaproveedor> opens {"w_buscaproveedor"};

w_buscaproveedor::w_buscaproveedor() : w_buscador("pro_pk") {
    change({.title = "Buscador de proveedores", .tag = "I:11240#"});
    gb_1.change({.text = "Búsqueda de proveedores", .tag = "I:11090#"});
    dw_listado.change({.layout = "dw_lista"});
    f_cajas({&sle_nombre, &sle_cif, &sle_poblacion});
}

Where w_buscaproveedor::f_filtro() {
    return Where().add("pro_activo_sn = 1").given("pro_nombre LIKE ?", like(sle_nombre.text()))
        .add(conCif("pro_cif", sle_cif.text()))
        .given("pro_poblacion LIKE ?", like(sle_poblacion.text()));
}

void w_buscaproveedor::f_limpiar() {
    // The boxes have to be emptied first, because f_filtrar searches by what they hold.
    w_buscador::f_limpiar();
    f_filtrar();
}
