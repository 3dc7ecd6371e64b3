#include "printing/printer.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/cambiar_cliente.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_ventas.h"
#include "zoqventas/touch/nvo_tactil.h"
#include "zoqventas/touch/w_ventas_tactil.h"

// The ticket at hand: its lines, its customer, and what the kitchen is told of them.

// ---- Storing it

/// Changes the ticket and stores it, or does neither. Where another screen was quicker, the change is made to what that one has left; and
/// where that one has closed the ticket, to the next one of its table.
bool w_ventas_tactil::f_anotar(const std::function<void()> &cambio) {
    const str_venta antes = cabecera;
    const Anadido ultimo_antes = ultimo;
    const long elegida_antes = elegida, retirados = pedido.rowCount();
    DataStore lineas_antes(lineas.layoutName());
    lineas.copyRows(1, lineas.rowCount(), lineas_antes);

    const auto intentar = [&] {
        cambio();
        return f_guardar_comanda();
    };
    Mensaje aviso = !antes.aparcada() && f_ticket_de(antes.mesa) ? VENTA_CAMBIADA : intentar();
    while (aviso == VENTA_CAMBIADA) {
        pedido.deleteRows(retirados + 1, pedido.rowCount());
        aviso = f_cargar_comanda(antes.aparcada() ? antes.il_temporal : f_ticket_de(antes.mesa));
        if (!aviso) aviso = intentar();
    }
    if (aviso == VENTA_YA_CERRADA) f_nuevo(antes.mesa);
    else if (aviso) {
        cabecera = antes;
        lineas.reset();
        lineas_antes.copyRows(1, lineas_antes.rowCount(), lineas);
        pedido.deleteRows(retirados + 1, pedido.rowCount());
        ultimo = ultimo_antes;
        elegida = elegida_antes;
    }
    const Decimal cobrado = cabecera.cobrado();
    const bool vacio = !aviso && lineas.rowCount() == 0;
    if (vacio) {                                 // the next guests have paid nothing yet; what the kitchen has to be told stays
        if (cabecera.reabierta()) invo_log.f_add_log(QString("ANULO Ticket Reabierto [%1]").arg(cabecera.il_reabierta));
        cabecera = {.tactil = true, .mesa = cabecera.mesa};
        f_tarifa(il_tarifa_inicial);
    }
    f_mostrar();
    if (vacio) f_devolver(cobrado);
    if (aviso) showWarning(aviso);
    if (aviso == VENTA_YA_CERRADA) f_anotar(cambio);
    return !aviso;
}

/// A further round goes to the table's next guests, a correction doesn't: they may have ordered the same.
void w_ventas_tactil::f_anotar_en(long ticket, const std::function<void()> &cambio) {
    f_anotar([=, this] { if (cabecera.il_temporal == ticket) cambio(); });
}

/// Stores the ticket at hand. One without lines is deleted.
Mensaje w_ventas_tactil::f_guardar_comanda() {
    cal->suma(lineas, cabecera);
    if (lineas.rowCount() > 0) return venta->f_posponer_venta(cabecera, lineas);
    if (const Mensaje aviso = venta->f_retirar_temp(cabecera)) return aviso;
    cabecera.il_temporal = cabecera.il_ultima_linea = 0;
    return {};
}

/// Loads a ticket in place of the one at hand. 0, or the text that says why that one stays.
Mensaje w_ventas_tactil::f_cargar_comanda(long pl_ticket) {
    str_venta leida;
    DataStore leidas(lineas.layoutName());
    if (const Mensaje aviso = venta->f_cargar_venta_temporal(pl_ticket, leida, leidas)) return aviso;
    cabecera = leida;
    lineas.reset();
    leidas.copyRows(1, leidas.rowCount(), lineas);
    return {};
}

// ---- Lines

/// The line of an article at that price: the one added last, where each addition has a line of its own
long w_ventas_tactil::f_linea(long art_pk, const Decimal &precio, long hasta) const {
    long fila = std::min(hasta, lineas.rowCount());
    while (fila > 0 && !f_es(fila, art_pk, precio)) --fila;
    return fila;
}

/// Whether a line is of that article at that price. What costs less than the article does now, for whatever reason, is another line.
bool w_ventas_tactil::f_es(long fila, long art_pk, const Decimal &precio) const {
    return fila > 0 && fila <= lineas.rowCount() && lineas.item(fila, "art_pk") == art_pk && lineas.item(fila, "preciodto") == precio;
}

/// Whether an article is ordered from the kitchen: cooked or poured elsewhere, where a printer stands.
static bool se_pide(const Row &linea) {
    return on(IMPRESORA_COCINA) && sqlca.value("SELECT art_impresora FROM articulos WHERE art_pk = ?", linea["art_pk"]) == 1;
}

void w_ventas_tactil::f_quitar(long fila) {
    const Row linea = lineas.row(fila);
    const Decimal pedidas = linea["cocina"].orZero();
    if (pedidas != 0 && se_pide(linea)) pedido.row(pedido.insertRow()).set("articulo", linea["descripcion"]).set("cantidad", -pedidas);
    lineas.deleteRow(fila);
    elegida = std::min(fila, lineas.rowCount());
}

void w_ventas_tactil::f_poner_articulo(long pl_art_pk) {
    if (ib_ultimas) f_muestra_tickets(Lista::Abiertos);
    // What is typed as money handed over, or as another price, is no quantity.
    const bool es_cantidad = uo_1.ll_operacion != uo_numerico::ImporteEntregado && uo_1.ll_operacion != uo_numerico::CambioPrecio;
    Decimal cantidad = es_cantidad ? toDecimal(uo_1.f_get_valor()) : Decimal(0);
    cantidad = on(SOLO_ENTEROS) ? cantidad.truncate(0) : cantidad.round(3);      // as many as the line will hold
    if (!(cantidad > 0)) cantidad = 1;
    uo_1.ll_operacion = uo_numerico::Ninguna;
    uo_1.f_set_modo(1);
    if (cantidad >= 100000) return f_aviso({10077, "ERROR"});                // a barcode, typed with the finger

    f_anotar([=, this] { f_anadir(pl_art_pk, cantidad); });
}

void w_ventas_tactil::f_anadir(long art_pk, const Decimal &cantidad, const Decimal &precio) {
    const auto hallado = nvotactil->f_articulos({art_pk}, il_tarifa_actual);
    if (hallado.isEmpty()) return f_aviso({10077, "ERROR"});
    const str_articulo_tactil &articulo = *hallado.begin();
    const long nueva = lineas.insertRow();
    Row linea = lineas.row(nueva);
    linea.set("art_pk", art_pk).set("articulos_art_desc", articulo.descripcion).set("vendet_cant", cantidad)
        .set("ventas_det_estado", VENDIDA).set("modificado_manualmente", 1)
        .set("vendet_imp_unit", precio.isNull() ? articulo.pvp : precio).set("vendet_dto", 0);
    const long talla_pk = porTallas() ? gnvo_articulos->f_dame_talla_pk(art_pk, gi_almacen) : 0;
    if (talla_pk > 0) linea.set("ventas_det_talla_pk", talla_pk).set("ventas_det_talla_alm", gi_almacen);
    cal->calculo(linea, cabecera);
    ultimo = {art_pk, cantidad, linea["preciodto"]};
    elegida = nueva;
    const long igual = on(AGRUPAR_LINEAS) ? f_linea(art_pk, ultimo.precio, nueva - 1) : 0;
    if (!igual) return;
    elegida = igual;
    lineas.deleteRow(nueva);
    f_sumar(elegida, cantidad);
}

void w_ventas_tactil::f_sumar(long fila, const Decimal &cantidad) {
    Row linea = lineas.row(fila);
    const Decimal queda = linea["vendet_cant"].number() + cantidad;
    if (!(queda > 0)) {
        uo_2.f_cambia(false);                    // it would replace what another guest has
        return f_quitar(fila);
    }
    linea.set("vendet_cant", queda);
    cal->calculo(linea, cabecera);
}

void w_ventas_tactil::f_cambiar_ultimo_articulo(long pl_art_pk) {
    if (!en_curso() || elegida < 1) return f_poner_articulo(pl_art_pk);
    uo_1.ll_operacion = uo_numerico::Ninguna;
    uo_1.f_set_modo(1);
    f_en_linea([=, this](long fila) {
        const Decimal cantidad = lineas.item(fila, "vendet_cant");
        const long cambiado = lineas.item(fila, "art_pk").toLong();
        const Decimal su_precio = lineas.item(fila, "preciodto");
        f_quitar(fila);
        ultimo = {};
        f_anadir(pl_art_pk, cantidad);
        ultimo.en_lugar_de = cambiado;
        ultimo.su_precio = su_precio;
    });
}

void w_ventas_tactil::f_relacionado(long pl_art_pk, bool en_su_lugar) {
    uo_1.f_beep();
    en_su_lugar ? f_cambiar_ultimo_articulo(pl_art_pk) : f_poner_articulo(pl_art_pk);
}

void w_ventas_tactil::f_deshacer() {
    if (!en_curso() || !f_linea(ultimo.art_pk, ultimo.precio)) return;
    const Anadido quitado = ultimo;
    f_anotar_en(cabecera.il_temporal, [this, quitado] {
        const long fila = f_linea(quitado.art_pk, quitado.precio);
        if (!fila) return;
        const Decimal quedaban = smaller(quitado.cantidad, lineas.item(fila, "vendet_cant"));        // some may have been taken off since
        f_sumar(fila, -quitado.cantidad);
        if (!quitado.en_lugar_de) return;
        f_anadir(quitado.en_lugar_de, quedaban, quitado.su_precio);
        ultimo = {};                             // it had been there before: there is nothing more to take back
    });
    if (quitado.en_lugar_de && !ultimo.art_pk) uo_2.f_cambia(true);              // the next touch is the right one
}

/// Changes the chosen line, wherever it stands by then.
void w_ventas_tactil::f_en_linea(const std::function<void(long)> &cambio) {
    if (ib_ultimas || elegida < 1) return;
    const Row linea = lineas.row(elegida);
    const long art_pk = linea["art_pk"].toLong();
    const Decimal precio = linea["preciodto"];
    f_anotar_en(cabecera.il_temporal, [=, this] {
        if (!f_es(elegida, art_pk, precio)) elegida = f_linea(art_pk, precio);
        if (elegida > 0) cambio(elegida);
    });
}

void w_ventas_tactil::f_cantidad(int mas) { f_en_linea([=, this](long fila) { f_sumar(fila, mas); }); }

void w_ventas_tactil::f_cambiar_precio() {
    if (elegida < 1) return f_aviso({11529, "Elija antes una línea"});
    uo_1.f_set_modo(0);
    uo_1.ll_operacion = uo_numerico::CambioPrecio;
    f_aviso({11528, "Escriba el nuevo precio"});
}

void w_ventas_tactil::f_precio(const Decimal &precio) {
    const bool escrito = !uo_1.f_get_valor().isEmpty();
    uo_1.f_set_modo(1);
    if (escrito && precio == 0 && elegida > 0 && lineas.item(elegida, "preciodto") > 0 && !nvologin->f_grant(gv_key, "rega_rega"))
        return f_aviso(PRECIO_A_CERO);
    if (escrito) f_en_linea([=, this](long fila) {
        Row linea = lineas.row(fila);
        linea.set("modificado_manualmente", 1).set("vendet_imp_unit", precio).set("vendet_dto", 0);
        cal->calculo(linea, cabecera);
        elegida = fila;
    });
}

// ---- The customer

void w_ventas_tactil::f_cliente() {
    if (lineas.rowCount() < 1) return;
    const long ticket = cabecera.il_temporal;
    const ShopKey cliente = customerOf(ask("w_buscacliente").text());
    if (!cliente) return;
    if (ib_ultimas) {
        const long ven_pk = cabecera.consulta;
        ::f_cambiar_cliente({ven_pk, gi_almacen}, cliente, cabecera.visto, Precios::Iguales);
        return f_cargar_venta(ven_pk);
    }
    f_anotar_en(ticket, [=, this] { cabecera.cliente = cliente; });
}

// ---- The kitchen

/// How many of a line the kitchen doesn't know of yet; below 0 how many it needn't make.
static Decimal por_pedir(const Row &linea) {
    const Decimal cantidad = linea["vendet_cant"].number() - linea["cocina"].orZero();
    return cantidad != 0 && se_pide(linea) ? cantidad : Decimal(0);
}

void w_ventas_tactil::f_pedir() {
    for (Row linea : lineas) {
        const Decimal cantidad = por_pedir(linea);
        if (cantidad == 0) continue;
        pedido.row(pedido.insertRow()).set("articulo", linea["descripcion"]).set("cantidad", cantidad)
            .set("art_pk", linea["art_pk"]).set("precio", linea["preciodto"]);
        linea.set("cocina", linea["cocina"].orZero() + cantidad);
    }
}

bool w_ventas_tactil::f_imprimir_pedido() {
    if (pedido.rowCount() == 0) return true;
    for (Row plato : pedido) plato.set("mesa", f_lugar(cabecera.mesa));
    idioma->f_formatear(pedido);
    if (print(pedido, {.printer = lsi_cocina, .name = idioma->getitem({11073, "PEDIDO DE COCINA"})})) return true;
    showWarning({11406, "No se ha podido imprimir."});
    return false;
}

bool w_ventas_tactil::f_cocina() {
    bool hay_pedido = pedido.rowCount() > 0;
    for (const Row linea : lineas) hay_pedido = hay_pedido || por_pedir(linea) != 0;
    if (!hay_pedido) return true;
    if (!f_anotar([this] { f_pedir(); })) return false;
    if (!f_imprimir_pedido()) {                  // so that they are ordered again the next time
        QList<Anadido> platos;
        for (const Row plato : pedido) platos << Anadido {plato["art_pk"].toLong(), plato["cantidad"], plato["precio"]};
        f_anotar([=, this] {
            for (const Anadido &plato : platos)
                if (const long fila = f_linea(plato.art_pk, plato.precio))
                    lineas.setItem(fila, "cocina", lineas.item(fila, "cocina").number() - plato.cantidad);
        });
    }
    pedido.reset();
    return true;
}
