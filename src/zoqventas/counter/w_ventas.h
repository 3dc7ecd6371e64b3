#pragma once
#include "values/text.h"
#include "zoqarticulos/str_paso_ventana.h"
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqclientes/uo_buscacliente.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_dw.h"
#include "zoqkernel/windows/nvo_lector.h"
#include "zoqkernel/windows/st_aviso.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqusers/uo_titulo_usuario.h"
#include "zoqventas/nvo_cobro.h"
#include "zoqventas/nvo_ventas.h"

/// A key and what it does, down the left side. Buttons leave the focus where it is, so that the next scan never presses one.
class Tecla_venta : public PictureButton {
public:
    Tecla_venta(Container &ventana, const Face &face)
        : PictureButton(ventana, {.at = {69, 0, 786, 112}, .size = -9, .bold = true, .focusable = false}) { change(face); }
};

/// An amount of the sale, down the right side. Those that nobody types can't be reached.
class Importe_venta : public uvo_editmask {
public:
    Importe_venta(Container &ventana, int y, const Face &face)
        : uvo_editmask(ventana, {.at = {3922, y, 672, 132}, .size = -18, .bold = true, .mask = "#,###,##0.00",
                                 .kind = int(MaskKind::Decimal)}) { change(face); }
};

/// The counter: scan, pay, print, next. The sale at hand is `cabecera` with the lines of `dw_ventadetalle`. What changes either of them
/// ends with recalcula(), which shows what there is to pay.
class w_ventas : public w_raiz {
public:
    w_ventas();
    void open() override;
    void activate() override;
    long key(Key tecla, Modifiers con) override;
    void timer() override;
    bool closequery() override;

    void f_nueva_venta();                        ///< asks where one is in progress
    void reset();                                ///< empty, for the next customer
    void desactiva();                            ///< what may be used now
    void f_gastos();                             ///< money taken out of the drawer
    void f_albaran_entrada();                    ///< goods that a supplier brings
    void f_aviso(Mensaje texto, const QString &valor = {});         ///< tells it for three seconds, without stopping anybody
    void f_cambio_usuario() override;

    // Lines (lineas.cpp)
    str_paso_ventana f_referencia(const QString &ps_cadena);     ///< the article of a typed or scanned code; `pk` 0 when there is none
    bool f_introducir_linea(const str_paso_ventana &articulo);
    /// Adds a line for a caller that brings barcode and quantity itself, at the article's own price, without notice, sound or focus. False
    /// when no article has the barcode.
    bool f_ref_externa(const QString &ps_cadena, const Decimal &pl_cantidad);
    void f_boton_baja_articulos();               ///< writes off a damaged article, and sells it as what it is now
    void f_habilitar_precios_libres(const QString &columna);         ///< prices and discounts can be typed, this one first
    bool f_desbloquear();                        ///< prices and discounts can be typed: who has their password (CLAVE_PRECIOS) allows it
    void f_dejar_precio();
    void f_estado();                             ///< the chosen line: sold, a gift, defective, broken, returned, in turn
    void f_cantidad(int mas);
    void f_borrar_linea();

    // Paying and closing (pagos.cpp)
    void recalcula();
    void f_cliente();                            ///< takes over the customer in the box, who has his own prices
    void f_vale();                               ///< takes the voucher whose number has been typed
    void f_cerrar(Cierre como = Cierre::Vender); ///< stores the sale, or reserves it
    void f_guardar_venta(Cierre como);
    /// Opens the drawer for a cashier who types his identity number with Ctrl held down: true for the keys of it
    bool f_abrir_cajon(Key tecla);
    static bool f_numero(Key tecla);             ///< a digit, of the keyboard or its keypad

    // Sales that wait (aparcadas.cpp)
    void f_posponer_venta();
    void f_recuperar_venta(long fila);           ///< takes up a parked sale of the list
    void f_boton_cancelar_pospuesta();
    void iraventas();                            ///< the arrows choose among the parked sales
    void iralineas();                            ///< the arrows choose among the lines of the sale at hand
    void f_apartar_esta_venta();                 ///< reserves the sale at hand, or takes up a reserved one
    void f_recuperar_apartada(const Reply &elegida);             ///< takes up the sale chosen in w_recuperar_venta_apartada, to be paid now
    void f_cobrar_apartada(const ShopKey &apartada);             ///< shows what is left to pay of a reserved sale, in place of that at hand
    void f_releer();                             ///< the stored sale at hand, reserved or only looked at, as it has become in a dialog

    // Stored sales and returns (guardadas.cpp)
    long f_venta_siguiente(long pl_ven_pk);      ///< 0 when there is none
    long f_venta_anterior(long pl_ven_pk);
    void f_viewventa(long pl_ven_pk);
    void f_consultar(long ven_pk);               ///< the same, asking first where a sale is in progress
    void f_cambiar_cliente(const ShopKey &cliente);              ///< gives the sale that is looked at another customer
    void f_reimprimir_ticket();
    void f_devolucion();
    void f_numventa();                           ///< loads the receipt that comes back
    void f_otro_numero(const QString &aviso);
    void f_fin_devolucion();

    bool ib_readonly() const { return cabecera.consultada(); }
    bool en_curso() const { return !ib_readonly() && dw_ventadetalle.rowCount() > 0; }

    str_venta cabecera;
    long il_ultima_venta_pk = 0;                 ///< from where Page Up and Down go on: the stored sale on view, or one beyond the newest

    static constexpr int fondo = rgb(235, 238, 243);             // background of boxes that only the program writes

    // The head: who sells, what kind of sale it is, and the sales that wait
    GroupBox     gb_control {*this, {.at = {27, 0, 1563, 372}, .text = "Datos de control", .tag = "I:69#", .size = -9, .bold = true}};
    uo_titulo_usuario uo_1  {*this, {.at = {46, 92, 1527, 104}}};
    StaticText   st_tipoopera {*this, {.at = {55, 244, 507, 68}, .text = "Tipo operación:", .tag = "I:10716#", .bold = true}};
    StaticText   st_1       {*this, {.at = {590, 224, 978, 100}, .size = -14, .bold = true, .background = 16777215, .align = Align::Centre,
                                     .border = Border::Box}};
    GroupBox     gb_abiertas {*this, {.at = {1632, 0, 1541, 372}, .text = "Operaciones abiertas", .tag = "I:72#", .size = -9,
                                      .bold = true}};
    uvo_dw_padre dw_listaventasabiertas {*this, {.at = {1659, 64, 1486, 292}, .layout = "dw_listaventasabiertas", .vscroll = true},
                                         {.il_multiseleccion = Choose::One, .ib_ordenable = false}};
    Picture      p_1        {*this, {.at = {3191, 12, 1417, 348}, .picture = "recursos\\logo.gif"}};

    // The lines, and what the window has to tell
    st_aviso     st_error   {*this, {.at = {1420, 1556, 3160, 76}, .background = 16777215, .align = Align::Centre}};
    uvo_dw_padre dw_ventadetalle {*this, {.at = {27, 380, 4603, 1260}, .layout = "dw_ventadetalle", .vscroll = true},
                                  {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true, .ib_enter_as_tab = true,
                                   .ib_ordenable = false}};

    // What the keys do
    StaticText   st_9          {*this, {.at = {59, 1648, 805, 64}, .text = "OPERACIONES", .tag = "I:11774#", .size = -9, .bold = true,
                                        .color = 16777215, .background = 32768, .align = Align::Centre}};
    Tecla_venta  cb_nueva      {*this, {.text = " F2    Nueva venta", .tag = "I:11524#"}};
    Tecla_venta  cb_cerrar     {*this, {.text = " F3   Cerrar operación", .tag = "I:10979#"}};
    Tecla_venta  cb_posponer   {*this, {.text = " F5   Ir a Ventas Pospuestas", .tag = "I:11515#"}};
    Tecla_venta  cb_cancelar   {*this, {.text = " Ctrl   F2  Borrar Venta Posp", .tag = "I:10981#"}};
    Tecla_venta  pb_reimprimir {*this, {.text = "F11   Reimprimir ticket", .tag = "I:11521#", .visible = false}};
    Tecla_venta  pb_aparte     {*this, {.text = "F11  Ir a Ventas Apartadas", .tag = "I:10982#"}};
    Tecla_venta  pb_gastos     {*this, {.text = " F4   Anotar Gastos", .tag = "I:10983#"}};
    Tecla_venta  pb_precios_libres {*this, {.text = " Ctrl   F7  Precios libres", .tag = "I:11523#"}};
    Tecla_venta  cb_1          {*this, {.text = "F12  Albarán de entrada", .tag = "I:10984#"}};
    Tecla_venta  cb_deuda      {*this, {.text = " Ctrl   F1  Deuda cliente", .tag = "I:10985#"}};
    Tecla_venta  pb_1          {*this, {.text = " Ctrl   F5  Bajas de artículos", .tag = "I:11522#"}};
    Tecla_venta  pb_2          {*this, {.text = "Traspaso de artículos", .tag = "I:11736#", .bold = false}};
    Tecla_venta  pb_3          {*this, {.text = "Impresión de etiquetas", .tag = "I:11753#", .bold = false}};

    // The next article
    GroupBox     gb_2       {*this, {.at = {914, 1648, 2519, 184}, .text = "Nuevo artículo", .tag = "I:10635#", .size = -9, .bold = true}};
    StaticText   st_3       {*this, {.at = {928, 1728, 297, 64}, .text = "Cantidad:", .tag = "I:10545#", .align = Align::Right}};
    SingleLineEdit sle_oculta {*this, {.at = {1235, 1712, 470, 92}, .size = -12, .limit = 30, .tab = 10}};
    StaticText   st_codigo_barras {*this, {.at = {1715, 1728, 343, 64}, .text = "Cód barras:", .tag = "I:10607#", .align = Align::Right}};
    SingleLineEdit sle_refe {*this, {.at = {2068, 1712, 620, 92}, .size = -12, .limit = 30, .tab = 20}};
    PictureButton pb_5      {*this, {.at = {2710, 1704, 710, 108}, .text = " F9   Buscar artículo", .tag = "I:11944#", .size = -9,
                                     .bold = true, .focusable = false}};
    uo_buscaarticulo uo_articulo {*this, {.visible = false}};    // only its search: codes are typed here

    // A voucher that pays, and a receipt that comes back
    GroupBox     gb_1       {*this, {.at = {914, 1840, 969, 284}, .text = "Comprobación de vale", .tag = "I:367#", .size = -9,
                                     .bold = true}};
    StaticText   st_5       {*this, {.at = {928, 1920, 400, 68}, .text = "Código vale:", .tag = "I:10991#"}};
    uvo_editmask em_vale    {*this, {.at = {1330, 1908, 246, 92}, .tab = 70, .mask = "##########", .kind = int(MaskKind::Number)}};
    StaticText   st_7       {*this, {.at = {1590, 1920, 172, 68}, .text = "Días:", .tag = "I:10362#", .align = Align::Right}};
    StaticText   sle_4      {*this, {.at = {1768, 1920, 110, 68}, .bold = true, .color = 255}};
    StaticText   st_6       {*this, {.at = {928, 2020, 224, 68}, .text = "Fecha:", .tag = "I:156#"}};
    StaticText   em_1       {*this, {.at = {1330, 2020, 545, 68}}};
    GroupBox     gt_devolucion {*this, {.at = {1893, 1840, 1541, 284}, .text = "Devolución/Cambio (F8)", .tag = "I:10986#", .size = -9,
                                        .bold = true}};
    StaticText   st_numventa {*this, {.at = {1900, 1920, 505, 68}, .text = "Número de ticket:", .tag = "I:10987#", .align = Align::Right}};
    SingleLineEdit d_numventa {*this, {.at = {2415, 1908, 240, 92}, .enabled = false, .limit = 10, .tab = 140}};
    StaticText   st_fecha   {*this, {.at = {2656, 1920, 206, 68}, .text = "Fecha:", .tag = "I:156#", .align = Align::Right}};
    StaticText   d_fecha    {*this, {.at = {2862, 1920, 565, 68}}};
    StaticText   st_tipoventa {*this, {.at = {1900, 2020, 505, 68}, .text = "Tipo venta:", .tag = "I:10950#", .align = Align::Right}};
    StaticText   d_tipoventa {*this, {.at = {2415, 2020, 560, 68}}};
    StaticText   st_dias    {*this, {.at = {2971, 2020, 206, 68}, .text = "Días:", .tag = "I:10362#", .align = Align::Right}};
    StaticText   d_dias     {*this, {.at = {3186, 2020, 230, 68}, .bold = true, .color = 255}};

    // The customer, how he pays, and what else there is to say
    GroupBox     gb_3       {*this, {.at = {914, 2132, 2519, 312}, .text = "Cliente", .tag = "I:10366#", .size = -9, .bold = true}};
    uo_buscacliente uo_cliente {*this, {.at = {942, 2200, 1166, 212}, .tab = 75}};
    StaticText   st_forma_pago {*this, {.at = {2144, 2220, 478, 64}, .text = "Forma Pago:", .tag = "I:10774#", .align = Align::Right}};
    uvo_dropdown uo_fpago   {*this, {.at = {2632, 2208, 787}, .tab = 80}, {"dddw_forma_pago", "forpa_pk", "forpa_desc", "[Sin Datos]"}};
    PictureButton pb_cambiar_cliente {*this, {.at = {1850, 2448, 478, 92}, .text = "Cambiar cliente", .tag = "I:10988#", .visible = false,
                                              .focusable = false}};
    StaticText   st_8       {*this, {.at = {2144, 2332, 478, 64}, .text = "Término:", .tag = "I:10492#", .align = Align::Right}};
    uvo_dropdown uo_tpago   {*this, {.at = {2632, 2320, 787}, .tab = 100},
                             {"dddw_terminos_pago", "pag_term_pk", "pag_term_desc", "[Sin Datos]"}};
    StaticText   st_observaciones {*this, {.at = {932, 2472, 800, 60}, .text = "Observaciones", .tag = "I:10315#", .size = -9,
                                           .bold = true}};
    MultiLineEdit mle_1     {*this, {.at = {928, 2548, 1400, 186}, .size = -12, .upper = true, .limit = 255, .tab = 110}};
    GroupBox     gb_pagotarjeta {*this, {.at = {2350, 2448, 1084, 290}, .text = "Pago Tarjeta", .tag = "I:84#", .size = -9, .bold = true}};
    StaticText   st_banco   {*this, {.at = {2376, 2516, 270, 68}, .text = "Banco:", .tag = "I:10952#"}};
    uvo_dropdown uo_banco   {*this, {.at = {2376, 2596, 1030}, .tab = 120}, {"dddw_banco", "banco_pk", "banco_desc", "[Elija el banco]"}};

    // What there is to pay, and how it is paid
    StaticText   st_pagos   {*this, {.at = {3488, 1648, 1111, 64}, .text = "PAGOS", .tag = "I:11775#", .size = -9, .bold = true,
                                     .color = 16777215, .background = 32768, .align = Align::Centre}};
    StaticText   st_cobrar  {*this, {.at = {3493, 1744, 411, 80}, .text = "Importe:", .tag = "I:10784#", .size = -12, .bold = true}};
    Importe_venta totalventa {*this, 1720, {.color = 16777215, .background = 0, .readOnly = true}};
    StaticText   st_descuento {*this, {.at = {3493, 1880, 421, 80}, .text = "Descuento:", .tag = "I:10566#", .size = -12}};
    Importe_venta em_descuento_porcentual {*this, 1856, {.at = {.width = 571}, .tab = 30, .mask = "##0.00", .range = "0~100"}};
    StaticText   st_10      {*this, {.at = {4498, 1880, 91, 100}, .text = "%", .size = -18, .bold = true}};
    Importe_venta descuento {*this, 1856, {.tab = 40}};
    StaticText   st_vale    {*this, {.at = {3493, 2016, 411, 80}, .text = "Vale:", .tag = "I:321#", .size = -12}};
    Importe_venta vale      {*this, 1992, {.background = fondo, .readOnly = true}};
    StaticText   st_4       {*this, {.at = {3493, 2152, 411, 80}, .text = "A Cuenta:", .tag = "I:10990#", .size = -12}};
    Importe_venta em_3      {*this, 2128, {.background = fondo, .readOnly = true}};
    StaticText   st_totalentrega {*this, {.at = {3493, 2288, 411, 80}, .text = "Efectivo:", .tag = "I:10677#", .size = -12}};
    Importe_venta pago      {*this, 2264, {.tab = 50}};
    StaticText   st_totaltarjeta {*this, {.at = {3493, 2424, 411, 80}, .text = "Tarjeta:", .tag = "I:10679#", .size = -12}};
    Importe_venta tarjeta   {*this, 2400, {.tab = 60}};
    StaticText   st_cambio  {*this, {.at = {3493, 2600, 411, 80}, .text = "Cambio:", .tag = "I:83#", .size = -12, .bold = true}};
    Importe_venta cambio    {*this, 2544, {.at = {.height = 180}, .size = -24, .background = fondo, .readOnly = true}};
    StaticText   st_ayuda   {*this, {.at = {3493, 2736, 1101, 60}, .text = "F1 - Ayuda con las teclas", .tag = "I:12025#", .size = -9,
                                     .align = Align::Right}};

private:
    void f_atender_lineas();                     // what the boxes of the lines do, and those of the payment
    void f_atender_pagos();
    bool f_se_borra(Mensaje pregunta);
    void f_tipoventa(long tipo);                 // 1 sale, 2 on account, 3 return, 4 reserved, 5 money put in or taken out
    void f_mostrar();                            // the head of a sale that was loaded
    void f_mostrar_pagos();
    void f_mostrar_numero(const str_venta &guardada);
    static QString f_nombre_tipo(long tipov_pk) { return gv_dw->f_nombre("dddw_tipoventa", "tipov_pk", "tipov_desc", tipov_pk); }
    void f_leer();
    void f_act_fterm_pago_cliente();
    void f_comprobar_textos();
    QString f_indicacion() const;
    void f_ajustes();
    void f_teclas();
    long f_dame_siguiente_usuario(long pl_usu_pk);

    long fila() const { return dw_ventadetalle.nextSelected(0); }                // the chosen line, 0 for none
    bool f_leido(Key tecla);
    bool f_es_articulo(const QString &codigo, const Control *donde);
    Decimal f_cantidad_escrita() const;
    void f_codigo(SingleLineEdit &casilla);
    Row f_poner_linea(const str_paso_ventana &articulo, const Decimal &cantidad);                // not priced yet
    void f_precio_escrito(long fila);

    void f_tarjeta();
    void f_tope_tarjeta(const Decimal &queda);   // tells that the card pays no more than this
    void f_quitar_vale();
    void f_tras_escribir(const std::function<void()> &accion);
    void f_descuento_escrito();
    bool f_responder(nvo_cobro &cobro, const Pregunta &pregunta);
    bool f_preguntar(nvo_cobro &cobro, const Pregunta &pregunta);
    str_datos_factura f_emisor(const str_venta &cerrada);

    str_datos_factura datos_documento;           // the company that issues all documents that follow, where the cashier says so
    bool ib_dto_modificable = false, ib_descuento_porcentual = false;
    bool ib_desbloqueado = false;                // the password has been given for this sale
    bool ib_dto_linea_activado = false;          // prices and discounts of the lines can be typed
    QString is_precio = "";                      // price or discount as it was before it was typed over
    bool ib_introduce_linea = false;             // Enter has done its work: the focus stays
    bool enventas = false;                       // the arrows choose among the sales that wait
    bool ib_descuento_excesivo = false;          // more was typed as discount than there is to pay
    bool sumando = false;
    bool ib_peticion = false;                    // another shop's question waits for the end of the sale
    Decimal tarjeta_antes;                       // the card payment before a code fell into another amount
    QString dni = "";                            // digits of the identity number typed so far (f_abrir_cajon)
    nvo_lector lector;
};
