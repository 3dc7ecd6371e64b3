/*
 * Runs the page of orders to suppliers and transfers between warehouses, from the filtered list to
 * what can be done with the chosen order. f_mostrar is its centre: it shows the chosen order,
 * remembers in visto how it looked and sets the buttons by its state. Deleting, issuing and
 * sending hand visto on, so that an order changed by somebody else can be told apart. Actions on
 * an existing order end in f_seguir, which reads the list again and, through f_mostrar, renews
 * visto.
 */
#include "zoqproveedores/uo_pedidos_proveedor.h"
#include "windows/dialogs.h"
#include "zoqarticulos/labels/f_imprimir_etiquetas.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqlogin/nvo_login.h"
#include "zoqpedidos/nvo_pedidos.h"

uo_pedidos_proveedor::uo_pedidos_proveedor(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    const Where almacenes = nvologin->f_sus_almacenes();
    dd_origen.f_init(almacenes);
    dd_destino.f_init(almacenes);
    const bool varios = dd_origen.totalItems() > 2;              // a second warehouse beside "all"
    showAll(varios, {&st_1, &dd_origen, &st_3, &dd_destino});
    for (const char *almacen : {"origen.width", "destino.width"}) if (!varios) dw_lista.set(almacen, 0);
    uo_4.f_init(Where().add("estped_pk <> ?", AUTOMATICO));      // to the user such an order is one more that hasn't been sent
    cb_imprimiretiquetas.setVisible(on(ETIQUETAS));
    cb_2.setVisible(on(ALBARANES_PDA));

    cb_listar.clicked = [this] { f_abrirlo(); };
    cb_limpiar.clicked = [this] { f_limpiar(); };
    dw_lista.ue_accion = [this](long) { f_mostrar(); };
    dw_lista.clicked += [this](long fila) { if (fila > 0) f_mostrar(); };
    cb_nuevopedido.clicked = [this] { f_escribir({.caso = str_pedidomanual::Nuevo}); };
    // An order that is on an invoice isn't opened for changes, as the invoice's amount and due
    // dates were settled with it.
    cb_modificarpedido.clicked = [this] {
        if (dw_lista.current()["pedidos_cab_frp_pk"] > 0)
            showError({11327, "Este pedido ya está en una factura de proveedor. No se puede modificar."});
        else f_escribir({.caso = str_pedidomanual::Cambiar, .pedido = f_elegido()});
    };
    cb_eliminarpedido.clicked = [this] { f_eliminar(); };
    cb_emitir.clicked = [this] { f_emitir(); };
    cb_enviar.clicked = [this] { f_enviar(); };
    cb_asociar_alb.clicked = [this] { f_asociar(); };
    cb_print.clicked = [this] { if (const Mensaje aviso = gnvo_pedidos->f_imprimir(f_elegido())) showWarning(aviso); };
    cb_imprimiretiquetas.clicked = [this] { f_etiquetas(); };
    cb_1.clicked = [this] { f_importar(); };
    // The list is read again whatever the window answers.
    cb_2.clicked = [this] {
        ask("w_pedidos_pda");
        f_abrirlo();
    };
    f_mostrar();
}

long uo_pedidos_proveedor::f_tecla(Key tecla) {
    if (tecla == Key::F4) f_limpiar();
    else if (tecla == Key::F6) uo_2.cb_buscar.clicked.post();
    else if (tecla == Key::F9) uo_buscaart.cb_buscar.clicked.post();
    else return 0;
    return 1;
}

// ---- The list

long uo_pedidos_proveedor::f_abrirlo() {
    // The chosen order is read before the new search replaces the rows. If it is no longer listed,
    // the first row takes its place.
    if (!f_listar(f_elegido())) dw_lista.f_select_row(1);
    f_mostrar();
    return 1;
}

void uo_pedidos_proveedor::f_seguir() {
    // The two columns together identify an order, since numbers may repeat between warehouses.
    // f_mostrar must follow, or the next action would go by an outdated visto.
    dw_lista.f_releer({"pedidos_cab", "pedidos_cab_pecab_alm"}, f_filtro());
    f_mostrar();
}

Where uo_pedidos_proveedor::f_filtro() {
    // A line goes to its own warehouse talla_alm or, where that is NULL, to the order's: in an
    // order of warehouse 3, a line with NULL counts as going to 3 and a line with 5 as going to 5.
    // The article is looked up through pro_articulo because the lines hold proa_pk, not art_pk.
    Where filtro = Where().given("pedidos_cab.pecab_alm = ?", dd_origen.f_get_data())
        .given("ifnull(pedidos_det.talla_alm, pedidos_cab.pecab_alm) = ?", dd_destino.f_get_data())
        .given("pedet_fechasal >= ?", em_fdesdeemi.date()).given("pedet_fechasal <= ?", em_fhastaemi.date())
        .add(uo_2.f_filtro("pedidos_cab.pro_pk = ?"))
        .add(uo_buscaart.f_filtro("pedidos_det.proa_pk IN (SELECT proa_pk FROM pro_articulo WHERE art_pk = ?)"));
    // Who receives the goods sees the order, whoever has sent or written it.
    return filtro.add(gnvo_pedidos->f_en_estado(uo_4.f_get_data()))
        .add(nvologin->f_sus_almacenes("ifnull(pedidos_det.talla_alm, pedidos_cab.pecab_alm)"));
}

// Tells whether the order is among the rows found; each caller decides what to do when it isn't.
bool uo_pedidos_proveedor::f_listar(const ShopKey &elegido) {
    dw_lista.retrieve({}, f_filtro());
    const long fila = dw_lista.find(QString("pedidos_cab = %1 and pedidos_cab_pecab_alm = %2").arg(elegido.pk).arg(elegido.alm));
    dw_lista.f_select_row(fila);
    return fila > 0;
}

void uo_pedidos_proveedor::f_limpiar() {
    for (uo_mask_fecha *fecha : {&em_fdesdeemi, &em_fhastaemi}) fecha->setText("");
    uo_4.f_select_row(1);                        // the chosen warehouses stay
    uo_2.reset();
    uo_buscaart.reset();
    // Doesn't search again: the list stays empty, and f_mostrar clears the detail and greys the
    // buttons.
    dw_lista.reset();
    f_mostrar();
}

// Without a selected row both numbers are 0, and such a key tests as false.
ShopKey uo_pedidos_proveedor::f_elegido() {
    const Row pedido = dw_lista.row(dw_lista.nextSelected(0));
    return {pedido["pedidos_cab"].toLong(), pedido["pedidos_cab_pecab_alm"].toLong()};
}

void uo_pedidos_proveedor::f_mostrar() {
    const ShopKey pedido = f_elegido();
    // Taken before the lines are shown, so a change that falls in between is noticed later rather
    // than missed.
    visto = pedido ? gnvo_pedidos->f_ver(pedido) : Seen();
    dw_detalle.f_mostrar(pedido);

    // 0 when nothing is chosen, which belongs to none of the groups below.
    const long estado = dw_lista.item(dw_lista.nextSelected(0), "pedidos_cab_estped_pk").toLong();
    const bool sin_enviar = estado == NO_ENVIADO || estado == AUTOMATICO;
    const bool traspaso = estado == TRASPASO_PENDIENTE || estado == DE_TIENDA;
    // Issuing and sending take turns: a transfer still to be sent shows cb_enviar, anything else
    // cb_emitir. An order without lines can be neither issued nor sent.
    cb_emitir.setVisible(!traspaso);
    cb_enviar.setVisible(traspaso);
    cb_emitir.setEnabled(sin_enviar && dw_detalle.rowCount());
    cb_enviar.setEnabled(dw_detalle.rowCount());
    // Once sent, an order can be neither changed nor deleted here.
    enableAll(sin_enviar || traspaso, {&cb_modificarpedido, &cb_eliminarpedido});
    // Transfers are received where they go.
    const bool llega = estado == TRASPASO_ENVIADO && dw_detalle.find(QString("destino = %1").arg(gi_almacen)) > 0;
    // An order that is merely sent can be matched with a delivery only where gb_tpv_central is
    // set. A sent transfer needs a line whose destination is this warehouse: one going from 1 to 4
    // enables the button in 4, not in 1.
    cb_asociar_alb.setEnabled((estado == ENVIADO && gb_tpv_central) || estado == RECIBIDO || estado == EN_PARTE || estado == DE_CENTRAL
                              || llega);
    enableAll(bool(pedido), {&cb_print, &cb_imprimiretiquetas});
}

// ---- What is done with an order

bool uo_pedidos_proveedor::f_hecho(Mensaje aviso) {
    if (aviso) showError(aviso);
    // The list is read again after a refusal too, as the reason may be that somebody else has
    // changed the order.
    f_seguir();
    return !aviso;
}

// A key in que means that an existing order was opened; without one, the answer is the number of a
// new order, or 0 if none was written.
void uo_pedidos_proveedor::f_escribir(const str_pedidomanual &que) {
    const long escrito = ask("w_pedidomanual", que).number();
    if (que.pedido) return f_seguir();           // also where nothing was written: the order may have come in meanwhile
    if (!escrito) return;
    // The window answers with the number alone; the warehouse of a new order is the one working
    // here.
    const ShopKey nuevo {escrito, gi_almacen};
    if (!f_listar(nuevo)) {                      // the boxes hide it
        // f_limpiar keeps the warehouses, so they are set to their first entry separately before
        // the second search.
        f_limpiar();
        for (uvo_dropdown *almacen : {&dd_origen, &dd_destino}) almacen->f_select_row(1);
        f_listar(nuevo);
    }
    f_mostrar();
}

void uo_pedidos_proveedor::f_eliminar() {
    // An order from another shop is withdrawn by a call of its own, and the question warns that
    // the goods won't come. Other orders are deleted.
    if (dw_lista.current()["pedidos_cab_estped_pk"] != DE_TIENDA) {
        if (confirmed({37, "¿Desea eliminar este pedido?"})) f_hecho(gnvo_pedidos->f_eliminar_pedido(f_elegido(), visto));
    } else if (message(idioma->getitem({10076, "Atención"}),
                       idioma->getitem({11863, "Es un pedido de otra tienda: si lo retira, no lo recibirá."}) + '\n'
                       + idioma->getitem({271, "¿Desea continuar?"}), Icon::Question, Buttons::YesNo) == 1) {
        f_hecho(gnvo_pedidos->f_retirar(f_elegido(), visto));
    }
}

void uo_pedidos_proveedor::f_emitir() {
    // visto goes along with the key, so the window can work from the state that the user saw here.
    ask("w_emitirpedido", str_pedido_visto {f_elegido(), visto});
    f_seguir();                                  // as it is now: sent, or changed by somebody else
}

void uo_pedidos_proveedor::f_enviar() {
    // Kept for printing: f_hecho reads the list again, and by then another row may be chosen.
    const ShopKey pedido = f_elegido();
    if (message(idioma->getitem({10076, "Atención"}), idioma->getitem({11855, "Se van a confirmar los traspasos de la lista."}) + '\n'
                + idioma->getitem({11861, "¿Desea continuar?"}), Icon::Question, Buttons::YesNo) != 1) return;
    // Paper comes after the transfer has been booked. If printing fails there is just a warning,
    // and the transfer stays sent.
    if (!f_hecho(gnvo_pedidos->f_restar_traspaso(pedido, visto))) return;
    if (!confirmed({11856, "¿Desea imprimir el traspaso?"}, {}, {10078, "Aviso"})) return;
    if (const Mensaje aviso = gnvo_pedidos->f_imprimir(pedido)) showWarning(aviso);
}

void uo_pedidos_proveedor::f_asociar() {
    // This window gets the key without visto. Its answer isn't used, as the list is read again in
    // either case.
    const ShopKey pedido = f_elegido();
    ask("w_casarpedido", pedido);
    f_seguir();
}

void uo_pedidos_proveedor::f_etiquetas() {
    // Fetched before the question, so the user isn't asked about labels when there are none.
    const auto recibidas = gnvo_pedidos->f_etiquetas(f_elegido());
    if (recibidas.isEmpty()) showWarning(falta({11328, "No hay nada que imprimir."}));
    else if (confirmed({11595, "¿Desea imprimir las etiquetas del pedido %1?"}, {QString::number(f_elegido().pk)}))
        printLabels({recibidas});
}

void uo_pedidos_proveedor::f_importar() {
    QString ruta, nombre;
    // Cancelling the file choice or the import leaves list and boxes untouched.
    if (chooseFileToOpen(idioma->getitem({11807, "Elija el archivo que desea importar"}), ruta, nombre, {},
                         idioma->getitem({11818, "Archivos de texto (*.txt),*.txt"})) != 1 || !ask("w_importar_albaranes", ruta)) return;
    // Dates, state, supplier and article are cleared first, as they could hide what has just been
    // imported; the search then uses the warehouses still chosen.
    f_limpiar();
    f_abrirlo();
}
