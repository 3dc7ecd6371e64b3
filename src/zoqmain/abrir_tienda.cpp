#include "printing/printer.h"
#include "system/files.h"
#include "system/ini.h"
#include "windows/dialogs.h"
#include "zoqarticulos/completar_tallas.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/printers.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqlogin/w_login.h"
#include "zoqmultialmacen/nvo_multialmacen.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqventas/nvo_ventas.h"

// What happens when the shop opens: before somebody logs in, and once he has.

static Connection sqlcb, sqlcc;                  // two more databases that a shop may keep at hand (setting PRESUPUESTOS)

static void preparar() {
    gnvo_articulos->f_comprobar_articulos_sin_proveedor();
    if (porTallas()) completarTallas(sqlca, gi_almacen, Tallas::Faltan);
}

/// Offers to choose the printers when there is none for listings. A shop that goes on without any is told where its PDF files are, until
/// there are some.
static void elegirImpresoras() {
    if (!lsi_listados.isEmpty()) choosePrinter(lsi_listados);
    else if (confirmed({11339, "No hay ninguna impresora elegida para los listados. ¿Desea elegir ahora las impresoras?"}))
        for (const char *papel : {"18", "19", "20"}) ask("w_impresoras", papel);     // receipts, listings, invoices
    const bool tampoco_de_tickets = lsi_ticket.isEmpty() || lsi_ticket.section('\t', 0, 0) == pdfPrinter;
    if (currentPrinter() == pdfPrinter && tampoco_de_tickets && !folderExists("pdf"))
        showNotice({14611, "No hay ninguna impresora. Los tickets y los demás papeles se guardan como PDF en %1"}, {diskPath("pdf")});
}

/// Shows the notices for somebody who has just logged in, one below the other at the left edge.
static void avisar() {
    int y = 2;
    auto si_hay = [&](const char *ventana, auto hay_algo) {
        if (!exists(ventana) || !hay_algo()) return;
        Window *aviso = show(ventana);
        if (!aviso) return;
        aviso->move(2, y);
        y += aviso->height();
    };
    si_hay("w_aviso",
           [] { return on(AVISO_PEDIDOS) && nvologin->f_grant(gv_key, "prov_prov") && gnvo_pedidos->f_pedidospendientes() > 0; });
    si_hay("w_aviso_cambio_precios",
           [] { return on(AVISO_PRECIOS) && nvologin->f_grant(gv_key, "arti_arti") && gnvo_articulos->f_hay_cambio_precios(); });
    si_hay("w_aviso_ventas_apartadas", [] { return on(AVISO_APARTADAS) && venta->f_venta_apartada(); });
}

static void conectarAuxiliares() {
    const struct { Connection &bd; const char *seccion; long titulo; } auxiliares[] = {{sqlcb, "BBDD2", 11337}, {sqlcc, "BBDD3", 11338}};
    for (const auto &[bd, seccion, titulo] : auxiliares) {
        const QString donde = iniRead(fconfig, seccion, "DBParm");
        if (donde.isEmpty()) continue;
        const ConnectionData servidor = ConnectionData::parse(donde);
        if (!bd.connect(servidor) && !bd.connect(servidor)) return void(message(idioma->getitem(titulo), bd.error().text, Icon::Stop));
    }
}

static void abrirPrimera(bool caja_abierta) {
    if (!on(ABRIR_VENTA) && !on(TACTIL)) return;
    if (!nvologin->f_grant(gv_key, "tpv_tpv") && (caja_abierta || !nvologin->f_grant(gv_key, "aper_caja"))) return;
    QString primera = caja_abierta ? "w_ventas" : "w_abrircaja";
    if (on(TACTIL)) primera += "_tactil";
    if (exists(primera)) show(primera);
}

static void abrir() {
    gb_tpv_central = !on(INTERCAMBIO) || nvologin->f_soy_almacen_central(gi_almacen);
    if (!gb_tpv_central) reserva->f_numeros_propios();
    const bool caja_abierta = gnvo_caja->f_cajaabierta(gi_numcaja) > 0;
    show("w_main");
    elegirImpresoras();
    if (on(VARIOS_USUARIOS) && exists("w_logueados")) show("w_logueados");
    if (on(PRESUPUESTOS)) conectarAuxiliares();
    abrirPrimera(caja_abierta);
    avisar();                                    // on top of the first window
}

static const bool asignadas = (prepararTienda = preparar, abrirTienda = abrir, true);
