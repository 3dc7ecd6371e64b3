#include "zoqlogin/w_login.h"
#include "printing/printer.h"
#include "system/files.h"
#include "system/ini.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqarticulos/completar_tallas.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_system.h"
#include "zoqkernel/printers.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmain/nvo_datos.h"
#include "zoqmultialmacen/nvo_multialmacen.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqventas/nvo_ventas.h"

static const Opens<w_login> opens {"w_login"};

static Connection sqlcb, sqlcc;                  // two more databases that a shop may keep at hand (setting PRESUPUESTOS)

w_login::w_login() {
    change({.width = 1888, .height = 1140, .kind = Kind::Main, .minimise = false, .maximise = false});
    cb_aceptar.clicked = [this] { f_aceptar(); };
    cb_cancelar.clicked = [this] { leave(); };
    cb_idioma.clicked = [this] {
        ask("w_idioma");
        sle_version.setText(idioma->getitem({10058, "Versión"}) + ' ' + appversion);
        sle_usuario.setFocus();
    };
    sle_usuario.keyUp = [this](Key key, Modifiers) { if (key == Key::Enter) sle_clave.setFocus(); };
    sle_clave.keyUp = [this](Key key, Modifiers) { if (key == Key::Enter) f_aceptar(); };
}

void w_login::open() {
    w_raiz::open();
    sistema->f_entrada_aplicacion();
    gnvo_articulos->f_comprobar_articulos_sin_proveedor();
    if (porTallas()) completarTallas(sqlca, gi_almacen, Tallas::Faltan);

    readPrinters();
    caja = toLong(iniRead(fconfig, "Caja", "Caja"));

    setTitle(app_name);
    st_appname.setText(app_name);
    p_1.setVisible(fileExists(p_1.file()));
    st_tienda.setVisible(!p_1.visible());
    st_tienda.setText(datos->f_nombre());
    st_1.setText(st_1.address = iniRead(fconfig, "INSTALACION", "Web"));
    st_1.setVisible(!st_1.address.isEmpty());
    sle_version.setText(sle_version.text() + ' ' + appversion);
    cb_idioma.setVisible(on(VARIOS_IDIOMAS));
    dw_1.set("almacen.text", reserva->f_nombre_almacen(gi_almacen));
    dw_1.set("caja.text", gnvo_caja->f_nombre_caja(caja));
}

void w_login::close() {
    // In the language chosen here, for a start at which the texts can't be asked for
    iniWrite(fconfig, "BBDD", "SinRespuesta", idioma->getitem({14276, "La base de datos no responde:"}));
    if (!ib_entrando) sistema->f_salida_aplicacion();
}

void w_login::f_rechazar(Mensaje texto) {
    sle_usuario.setText("");
    sle_clave.setText("");
    st_error.f_aviso(idioma->getitem(texto), 5);
    sle_usuario.setFocus();
}

/// Who has none is told where his papers are, until there are some.
static void elegirImpresoras() {
    if (!lsi_listados.isEmpty()) choosePrinter(lsi_listados);
    else if (confirmed({11339, "No hay ninguna impresora elegida para los listados. ¿Desea elegir ahora las impresoras?"}))
        for (const char *papel : {"18", "19", "20"}) ask("w_impresoras", papel);     // receipts, listings, invoices
    const bool tampoco_de_tickets = lsi_ticket.isEmpty() || lsi_ticket.section('\t', 0, 0) == pdfPrinter;
    if (currentPrinter() == pdfPrinter && tampoco_de_tickets && !folderExists("pdf"))
        showNotice({14611, "No hay ninguna impresora. Los tickets y los demás papeles se guardan como PDF en %1"}, {diskPath("pdf")});
}

void w_login::f_aceptar() {
    gv_key = nvologin->verify(sle_usuario.text(), sle_clave.text());
    if (const Mensaje motivo = nvologin->f_rechazo(gv_key)) return f_rechazar(motivo);

    hourglass();
    ib_entrando = true;
    gb_tpv_central = !on(INTERCAMBIO) || nvologin->f_soy_almacen_central(gi_almacen);
    if (!gb_tpv_central) reserva->f_numeros_propios();
    const bool caja_abierta = gnvo_caja->f_cajaabierta(gi_numcaja) > 0;
    show("w_main");
    elegirImpresoras();
    if (on(VARIOS_USUARIOS) && exists("w_logueados")) show("w_logueados");
    if (on(PRESUPUESTOS)) f_conectar_bds_auxiliares();
    f_primera_ventana(caja_abierta);
    f_avisos();                                  // over it
    leave();
}

/// What somebody should know before he begins, one below the other at the left edge.
void w_login::f_avisos() {
    int y = 2;
    auto avisar = [&](const char *ventana, auto hay_algo) {
        if (!exists(ventana) || !hay_algo()) return;
        Window *aviso = show(ventana);
        if (!aviso) return;
        aviso->move(2, y);
        y += aviso->height();
    };
    avisar("w_aviso",
           [] { return on(AVISO_PEDIDOS) && nvologin->f_grant(gv_key, "prov_prov") && gnvo_pedidos->f_pedidospendientes() > 0; });
    avisar("w_aviso_cambio_precios",
           [] { return on(AVISO_PRECIOS) && nvologin->f_grant(gv_key, "arti_arti") && gnvo_articulos->f_hay_cambio_precios(); });
    avisar("w_aviso_ventas_apartadas", [] { return on(AVISO_APARTADAS) && venta->f_venta_apartada(); });
}

void w_login::f_conectar_bds_auxiliares() {
    const struct { Connection &bd; const char *seccion; long titulo; } auxiliares[] = {{sqlcb, "BBDD2", 11337}, {sqlcc, "BBDD3", 11338}};
    for (const auto &[bd, seccion, titulo] : auxiliares) {
        const QString donde = iniRead(fconfig, seccion, "DBParm");
        if (donde.isEmpty()) continue;
        const ConnectionData servidor = ConnectionData::parse(donde);
        if (!bd.connect(servidor) && !bd.connect(servidor)) return void(message(idioma->getitem(titulo), bd.error().text, Icon::Stop));
    }
}

void w_login::f_primera_ventana(bool caja_abierta) {
    if (!on(ABRIR_VENTA) && !on(TACTIL)) return;
    if (!nvologin->f_grant(gv_key, "tpv_tpv") && (caja_abierta || !nvologin->f_grant(gv_key, "aper_caja"))) return;
    const char *primera = caja_abierta ? (on(TACTIL) ? "w_ventas_tactil" : "w_ventas") : on(TACTIL) ? "w_abrircaja_tactil" : "w_abrircaja";
    if (exists(primera)) show(primera);
}
