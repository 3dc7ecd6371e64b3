/*
 * Lays out the window for finding stored sales and keeps what its methods share. The boxes at the
 * top feed f_buscar(), the list in the middle feeds f_accion() and the detail, and the buttons
 * below act on the chosen rows. filtro and buscado belong to the last search, not to the present
 * contents of the boxes, so reading again and printing agree with the list on screen. The buttons
 * at the bottom start disabled and are enabled as the rows allow.
 */
#pragma once
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqclientes/uo_buscacliente.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"

/// The stored sales: found by day, customer, article and more, looked at, listed on paper, printed again, invoiced, given to another
/// customer.
class w_listaventas : public w_raiz {
public:
    w_listaventas();
    void open() override;
    long key(Key tecla, Modifiers) override;

    // Replaces filtro and buscado, chooses the first row and moves the focus to the list, or to
    // f_otra_busqueda() when nothing was found.
    void f_buscar();
    void f_limpiar();
    // Has to be called after code changes the rows or the choice, as f_buscar(), f_releer() and
    // f_limpiar() do; otherwise detail and buttons belong to the old choice.
    void f_accion();                             ///< shows the lines of the chosen sales, and what may be done with them
    void f_imprimir();                           ///< the list on paper
    void f_hoja(DataStore &hoja);                ///< fills a sheet as it will be printed
    void f_factura();                            ///< makes one document of the chosen sales
    void f_ticket();                             ///< prints the receipt of the first chosen sale once more
    void f_cliente();                            ///< gives it another customer

    GroupBox      gb_filtrar   {*this, {.at = {23, 0, 4630, 424}, .text = "Filtrar ", .tag = "I:11008#", .bold = true}};
    StaticText    st_usuario   {*this, {.at = {50, 92, 255, 64}, .text = "Usuario:", .tag = "I:10009#"}};
    // The second braces name the list, its key column, the column to show and the text for no
    // choice. That text comes from idioma while the members are built, so idioma has to exist
    // before the window.
    uvo_dropdown  uo_3         {*this, {.at = {315, 80, 730}, .tab = 10},
                                {"dddw_users", "usu_pk", "compute_1", idioma->getitem({473, " Todos los usuarios"})}};
    StaticText    st_temporada {*this, {.at = {1050, 92, 350, 64}, .text = "Temporada:", .tag = "I:10177#", .visible = false,
                                        .align = Align::Right}};
    // Stays hidden, together with its label, unless open() finds TEMPORADAS on.
    uvo_dropdown  uo_temporada {*this, {.at = {1410, 80, 667}, .visible = false, .tab = 20},
                                {"ds_temporada", "tempo_pk", "tempo_desc", idioma->getitem({11506, "Todas las temporadas"})}};
    uo_buscacliente uo_cliente {*this, {.at = {50, 184}, .tab = 30}};
    // The constructor moves its code box, to line it up with the boxes above.
    uo_buscaarticulo uo_articulo {*this, {.at = {50, 296}, .tab = 40}};
    StaticText    st_1         {*this, {.at = {2110, 92, 330, 64}, .text = "Almacén:", .tag = "I:10543#", .align = Align::Right}};
    uvo_dropdown  uo_1         {*this, {.at = {2450, 80, 800}, .tab = 50},
                                {"dd_almacenes", "alm_pk", "compute_1", idioma->getitem({11489, "Todos los almacenes"})}};
    StaticText    st_2         {*this, {.at = {2110, 200, 330, 64}, .text = "Tipo venta:", .tag = "I:10950#", .align = Align::Right}};
    uvo_dropdown  uo_2         {*this, {.at = {2450, 188, 800}, .tab = 60},
                                {"dddw_tipoventa", "tipov_pk", "tipov_desc", idioma->getitem({11490, "Cualquier tipo de venta"})}};
    StaticText    st_3         {*this, {.at = {2110, 312, 330, 64}, .text = "Empresa:", .tag = "I:10184#", .align = Align::Right}};
    uvo_dropdown  uo_empre     {*this, {.at = {2450, 300, 800}, .tab = 70},
                                {"ds_empresas", "emp_pk", "emp_desc", idioma->getitem({11496, "Elija la empresa"})}};
    StaticText    st_fechad    {*this, {.at = {3260, 92, 390, 64}, .text = "Fecha desde:", .tag = "I:1000#", .align = Align::Right}};
    uo_mask_fecha em_fechad    {*this, {.at = {3660, 80, 402, 92}, .size = -9, .tab = 80}};
    StaticText    st_fechah    {*this, {.at = {3260, 200, 390, 64}, .text = "Fecha hasta:", .tag = "I:1001#", .align = Align::Right}};
    uo_mask_fecha em_fechah    {*this, {.at = {3660, 188, 402, 92}, .size = -9, .tab = 90}};
    StaticText    st_4         {*this, {.at = {3260, 312, 390, 64}, .text = "Nº Ticket:", .tag = "I:11055#", .align = Align::Right}};
    // A number above 0 makes f_buscar() ignore both dates.
    uvo_editmask  em_numventa  {*this, {.at = {3660, 300, 402, 92}, .tab = 100, .mask = "##########", .kind = int(MaskKind::Number)}};
    // As the default button it also answers Enter, besides F2.
    Buscar        cb_filtrar   {*this, {.at = {4090, 64, 540, 108}, .bold = true, .tab = 110, .isDefault = true}};
    PictureButton cb_limpiar   {*this, {.at = {4090, 180, 540, 108}, .text = "F4 - Limpiar", .tag = "I:10760#", .tab = 120}};
    Cancelar      pb_1         {*this, {.at = {4090, 296, 540, 108}, .tab = 130}};

    StaticText    st_ventas    {*this, {.at = {23, 440, 1500, 64}, .text = "Ventas", .tag = "I:10782#", .bold = true}};
    // Several rows may be chosen: the detail and the invoice take them all, the receipt and the
    // change of customer only the first.
    uvo_dw_padre  dw_listaventas {*this, {.at = {23, 508, 4630, 1380}, .tab = 140, .layout = "dw_listaventas", .hscroll = true,
                                          .vscroll = true},
                                  {.il_multiseleccion = Choose::Several, .ib_teclas_cursores = true}};
    StaticText    st_ventadetalle {*this, {.at = {23, 1904, 1500, 64}, .text = "Detalles de la venta", .tag = "I:11009#", .bold = true}};
    uvo_dw_padre  dw_detalle   {*this, {.at = {23, 1972, 4630, 560}, .tab = 150, .layout = "dw_listaventasdetalle", .vscroll = true}};

    GroupBox      gb_1         {*this, {.at = {23, 2548, 2860, 208}, .text = "Imprimir listado", .tag = "I:10361#", .bold = true}};
    // f_hoja() doesn't ask for this one: a list sale by sale is what remains when neither summary
    // is checked.
    RadioButton   rb_todo      {*this, {.at = {50, 2640, 780, 80}, .text = "Completo venta a venta", .tag = "I:11010#", .tab = 160}};
    RadioButton   rb_dia       {*this, {.at = {840, 2640, 620, 80}, .text = "Resumen por día", .tag = "I:11011#", .tab = 170}};
    // Checked at the start, so the list is printed as a summary by month unless another is chosen.
    RadioButton   rb_mes       {*this, {.at = {1470, 2640, 780, 80}, .text = "Resumen del mes", .tag = "I:11012#", .tab = 180,
                                        .checked = true}};
    // Enabled by f_buscar() and disabled by f_limpiar(), whatever row is chosen.
    PictureButton cb_imprimir  {*this, {.at = {2270, 2624, 590, 108}, .text = "F3 - Imprimir", .tag = "I:11013#", .enabled = false,
                                        .tab = 190}};
    // Shown only where CAMBIAR_CLIENTE is on; f_accion() enables it for a sale, but not for an
    // expense or money put into the till.
    PictureButton cb_2         {*this, {.at = {2920, 2624, 560, 108}, .text = "Cambiar cliente", .tag = "I:10988#", .enabled = false,
                                        .tab = 200}};
    PictureButton cb_ticket    {*this, {.at = {3500, 2624, 560, 108}, .text = "Imprimir Ticket", .tag = "I:87#", .enabled = false,
                                        .tab = 210}};
    // Needs gb_tpv_central besides rows that can be invoiced and have no invoice yet.
    PictureButton cb_factura   {*this, {.at = {4080, 2624, 560, 108}, .text = "Generar Factura", .tag = "I:89#", .enabled = false,
                                        .tab = 220}};
private:
    void f_este_mes();
    void f_releer();                             // the same search once more, as the sales are now
    QList<long> f_facturables();                 // the chosen rows without payments, which have no goods to invoice
    // The first of the chosen rows. With none chosen it is row 0, which has no key, so the callers
    // test clave() before they use it.
    Row f_elegida() { return dw_listaventas.row(dw_listaventas.nextSelected(0)); }
    Where filtro;                                // of the last search
    // The names are those of the texts in the print layout, without the ending that f_hoja() adds
    // to them.
    QList<std::pair<QString, QString>> buscado;  // what it was for: the texts of the printed heading, by name
};
