/*
 * Lays out the page for supplier invoices: filter boxes above, then the invoices, the orders of
 * the chosen one and the lines of the chosen order. Data runs from top to bottom, each list being
 * filled from the choice in the one above it. The constructor ties the buttons to the methods, and
 * the window around passes function keys to f_tecla. What was last searched for is kept as text,
 * because printing needs it after the boxes may have changed.
 */
#pragma once
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "zoqarticulos/suppliers/uvo_detalle_pedido.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqmultileng/nvo_multileng.h"

/// The suppliers' invoices: found, entered, changed and listed on paper, with the orders that each one covers.
class uo_listado_facturas_proveedor : public uo_contenedor {
public:
    uo_listado_facturas_proveedor(Container &donde, const Face &face = {});
    long f_tecla(Key tecla);                     ///< the window around hands its keys on; 1 when it was one of the page's
    long f_abrirlo() override;                   ///< empty until the user searches; what he has found is listed anew
    // Without a key it keeps the invoice that was chosen before, or takes the first row if that
    // one is gone.
    void f_filtrar(long pl_frp_pk = 0);          ///< searches, and chooses this invoice, or none where the boxes hide it
    // Empties the lists as well and doesn't search; the upper date goes back to today.
    void f_limpiar();
    void f_imprimir_listado();

    StaticText        st_desde {*this, {.at = {40, 100, 500, 64}, .text = "Fecha desde:", .tag = "I:1000#", .align = Align::Right}};
    uo_mask_fecha     em_desde {*this, {.at = {550, 88, 402, 92}, .tab = 10}};
    StaticText        st_hasta {*this, {.at = {960, 100, 420, 64}, .text = "Fecha hasta:", .tag = "I:1001#", .align = Align::Right}};
    uo_mask_fecha     em_hasta {*this, {.at = {1390, 88, 402, 92}, .tab = 20}};
    // Gives f_filtrar both the condition on pro_pk and the name for the printed text.
    uo_buscaproveedor uo_1     {*this, {.at = {238, 200}, .align = Align::Right, .tab = 30}};
    StaticText        st_2     {*this, {.at = {2050, 220, 400, 64}, .text = "Empresa:", .tag = "I:10184#", .align = Align::Right}};
    // Its first entry stands for all companies and gives no value above 0. The constructor hides
    // it together with st_2 unless there are more than two entries, that is, at least two
    // companies.
    uvo_dropdown      uo_empre {*this, {.at = {2460, 208, 1100}, .tab = 40},
                                {"ds_empresas", "emp_pk", "emp_desc", idioma->getitem({11493, "[Sin Datos]"})}};
    GroupBox          gb_1     {*this, {.at = {14, 0, 3600, 336}, .text = "Filtrar por:", .tag = "I:10636#", .bold = true}};
    // As the default button it also answers Enter in the filter boxes, while dw_1 uses Enter to
    // open the chosen invoice.
    PictureButton     cb_f2filtrar {*this, {.at = {3640, 20, 974, 100}, .text = "F2   &Filtrar", .tag = "I:10797#", .bold = true, .tab = 50,
                                            .isDefault = true}};
    PictureButton     cb_f4limpiar {*this, {.at = {3640, 128, 974, 100}, .text = "F4   &Limpiar", .tag = "I:10798#", .bold = true,
                                            .tab = 60}};
    PictureButton     cb_4         {*this, {.at = {3640, 236, 974, 100}, .text = "&Imprimir listado", .tag = "I:11265#", .tab = 70,
                                            .once = true}};

    StaticText        st_7     {*this, {.at = {14, 360, 2000, 64}, .text = "Facturas de proveedor:", .tag = "I:11264#", .bold = true}};
    // One row at a time can be chosen, which f_elegida relies on: it looks at the first selected
    // row and no further.
    uvo_dw_padre      dw_1     {*this, {.at = {14, 432, 4600, 900}, .tab = 80, .layout = "dw_listado_facturas_proveedor", .hscroll = true,
                                        .vscroll = true},
                                {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    StaticText        st_5     {*this, {.at = {14, 1352, 2000, 64}, .text = "Pedidos de la factura:", .tag = "I:11268#", .bold = true}};
    // The constructor sets the supplier, company and invoice columns to width 0, since they would
    // repeat the same value on each row.
    uvo_dw_padre      dw_detalle {*this, {.at = {14, 1424, 4600, 460}, .tab = 90, .layout = "dw_pedidosproveedor", .hscroll = true,
                                          .vscroll = true},
                                  {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    StaticText        st_1     {*this, {.at = {14, 1904, 2000, 64}, .text = "Detalle del pedido:", .tag = "I:11267#", .bold = true}};
    // Filled by the key and warehouse of an order together; an empty key clears it.
    uvo_detalle_pedido dw_detalle_pedido {*this, {.at = {14, 1976, 4600, 520}, .tab = 100}};
    PictureButton     cb_factura {*this, {.at = {14, 2524, 640, 128}, .text = "&Nueva Factura", .tag = "I:11266#", .tab = 110,
                                          .picture = "recursos\\anadir.gif"}};
    // Enabled by f_mostrar while an invoice is chosen, and Enter in dw_1 checks this state too.
    // cb_factura needs no choice and stays available.
    PictureButton     cb_abrir   {*this, {.at = {670, 2524, 640, 128}, .text = "Modificar factura", .tag = "I:12201#", .tab = 120}};
private:
    void f_mostrar();                            // the orders of the chosen invoice
    // 0 opens the window for a new invoice. The list is searched again only when the window
    // answers with a key.
    void f_escribir(long pl_frp_pk);
    // Gives a number below 1 when no row is selected, which f_mostrar and f_filtrar take as no
    // choice.
    long f_elegida() const { return dw_1.item(dw_1.nextSelected(0), "frp_factura_proveedor_frp_pk").toLong(); }
    QString is_filtro_text;                      // what was searched for, as the printed list says it
};
