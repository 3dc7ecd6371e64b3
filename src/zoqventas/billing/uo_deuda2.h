#pragma once
#include "sql/seen.h"
#include "values/text.h"
#include "zoqclientes/uo_buscacliente.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/st_aviso.h"
#include "zoqmultileng/nvo_multileng.h"

/// The customers' delivery notes and invoices: found, printed, invoiced, paid, and the lines of a delivery note corrected.
class uo_deuda2 : public uo_contenedor {
public:
    uo_deuda2(Container &donde, const Face &face = {});
    long f_tecla(Key tecla); ///< does what the button with that key does: 1 when there is one. The window around hands its keys on

    void f_filtrar();
    void f_limpiar();
    void f_imprimir_factura();                   ///< prints the chosen documents
    long f_imprimir_listado();
    void f_generar_factura();                    ///< makes an invoice of the chosen delivery notes, all of one customer
    void f_boton_multifactura();                 ///< makes invoices of all delivery notes in the list, one for each customer
    void f_cobrar();                             ///< takes the money for the chosen one, or pays out a credit
    void f_boton_modificar_albaran();            ///< lets quantities and prices of a delivery note be typed, until it is saved or left
    bool f_guardar() override;
    bool f_aceptar();                            ///< asks whether to save what has been typed, and shows what is stored; false: it stays

    StaticText    st_desde {*this, {.at = {40, 100, 400, 64}, .text = "Fecha desde:", .tag = "I:1000#", .align = Align::Right}};
    uo_mask_fecha em_desde {*this, {.at = {450, 88, 402, 92}, .size = -9, .tab = 10}};
    StaticText    st_hasta {*this, {.at = {40, 212, 400, 64}, .text = "Fecha hasta:", .tag = "I:1001#", .align = Align::Right}};
    uo_mask_fecha em_hasta {*this, {.at = {450, 200, 402, 92}, .size = -9, .tab = 20}};
    StaticText    st_estado {*this, {.at = {862, 100, 570, 64}, .text = "Estado de la factura:", .tag = "I:10791#", .align = Align::Right}};
    uvo_dropdown  uo_2     {*this, {.at = {1440, 88, 823}, .tab = 30},
                            {"dddw_estadofactura", "estfra_pk", "estfra_desc", idioma->getitem({10791, "Estado de la factura"})}};
    StaticText    st_3     {*this, {.at = {862, 212, 570, 64}, .text = "Empresa:", .tag = "I:10184#", .align = Align::Right}};
    uvo_dropdown  uo_empresa {*this, {.at = {1440, 200, 823}, .tab = 40},
                              {"ds_empresas", "emp_pk", "emp_desc", idioma->getitem({11496, "Elija la empresa"})}};
    uo_buscacliente uo_1   {*this, {.at = {178, 320}, .align = Align::Right, .tab = 50}};
    RadioButton   rb_3     {*this, {.at = {2290, 88, 610, 80}, .text = "Todos los apuntes.", .tag = "I:10793#", .tab = 60,
                                    .checked = true}};
    RadioButton   rb_1     {*this, {.at = {2290, 196, 610, 80}, .text = "Sólo los albaranes.", .tag = "I:10794#", .tab = 70}};
    RadioButton   rb_2     {*this, {.at = {2290, 304, 610, 80}, .text = "Sólo las facturas.", .tag = "I:10795#", .tab = 80}};
    PictureButton pb_1     {*this, {.at = {2917, 72, 770, 112}, .text = "F2   &Filtrar", .tag = "I:10797#", .bold = true, .tab = 90,
                                    .isDefault = true}};
    PictureButton pb_3     {*this, {.at = {2917, 192, 770, 112}, .text = "F4   &Limpiar", .tag = "I:10798#", .bold = true, .tab = 100}};
    PictureButton pb_2     {*this, {.at = {2917, 312, 770, 112}, .text = "F5   &Generar factura", .tag = "I:10799#", .bold = true,
                                    .tab = 110}};
    PictureButton cb_5     {*this, {.at = {3700, 72, 890, 112}, .text = "F3   &Imprimir fact. / alba.", .tag = "I:10800#", .bold = true,
                                    .tab = 120, .once = true}};
    PictureButton pb_4     {*this, {.at = {3700, 192, 890, 112}, .text = "F7   Im&primir listado", .tag = "I:10801#", .bold = true,
                                    .tab = 130, .once = true}};
    PictureButton pb_5     {*this, {.at = {3700, 312, 890, 112}, .text = "F8   Facturar &todo", .tag = "I:10802#", .bold = true,
                                    .tab = 140}};
    GroupBox      gb_1     {*this, {.at = {23, 0, 4591, 448}, .text = "Filtrar", .tag = "I:10327#", .bold = true}};

    StaticText    st_7     {*this, {.at = {23, 472, 1925, 64}, .text = "Facturas/albaranes:", .tag = "I:10792#", .bold = true}};
    uvo_dw_padre  dw_1     {*this, {.at = {23, 540, 4591, 1110}, .tab = 150, .layout = "dw_listadoalbaranes", .hscroll = true,
                                    .vscroll = true},
                            {.il_multiseleccion = Choose::Several, .ib_teclas_cursores = true}};
    StaticText    st_5     {*this, {.at = {23, 1680, 1925, 64}, .text = "Detalle de la factura/albarán:", .tag = "I:11465#", .bold = true}};
    st_aviso      st_1     {*this, {.at = {2602, 1680, 1250, 64}, .color = rgb(0, 128, 0), .align = Align::Right}};
    CommandButton cb_1     {*this, {.at = {3919, 1660, 695, 92}, .text = "MODIFICAR ALBARÁN", .tag = "I:11536#", .visible = false,
                                    .size = -9, .tab = 155}};
    CommandButton cb_2     {*this, {.at = {3919, 1660, 695, 92}, .text = "GUARDAR CAMBIOS", .tag = "I:11463#", .visible = false, .size = -9,
                                    .bold = true, .tab = 155}};
    uvo_dw_padre  dw_detalle {*this, {.at = {23, 1760, 4591, 740}, .tab = 160, .layout = "dw_facturadetalle", .hscroll = true,
                                      .vscroll = true}, {.ib_enter_as_tab = true, .ib_enter_baja = true, .ib_ordenable = false}};
private:
    void f_todos_los_estados(); // lists all states, where the user hasn't chosen one: paid delivery notes are invoiced, too
    void f_releer();                             // the same list again, whatever the boxes hold by now
    void f_listado();                            // shows what is chosen in the list that has been read
    bool estado_elegido = false;                 // the user has chosen the state: it stays
    void f_accion();                             // shows the lines of the chosen documents, and what may be done with them
    void f_mostrar_detalle();
    void f_editar(bool si);
    void f_recalcular(long fila);
    long f_fila(const ShopKey &buscado) const;   // the row of a document; 0 when it isn't in the list
    QList<ShopKey> f_elegidos();
    bool f_facturable(long fila);                // whether a document can be invoiced; says why it can't
    Where filtro;                                // what the list was searched by
    ShopKey mostrado;                            // the only document whose lines are shown; none when several are chosen
    Seen visto;                                  // its sale
};
