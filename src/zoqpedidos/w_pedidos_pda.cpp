/*
 * Takes in deliveries that were read with a handheld device and books them as received orders. The
 * upper list holds the deliveries and the lower one the articles of the chosen one, with il_leido
 * remembering whose articles are shown. A delivery needs an order before it is received: it is
 * linked to an existing one or gets a new one, at the latest in wf_guardar(). Most actions end in
 * f_listar(), which reads the deliveries again, refreshes the articles and closes the window once
 * none is left.
 */
#include "zoqpedidos/w_pedidos_pda.h"
#include "windows/dialogs.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/lists/releer.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqlogin/nvo_login.h"
#include "zoqlogin/w_seleccion.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"

static const Opens<w_pedidos_pda> opens {"w_pedidos_pda"};

w_pedidos_pda::w_pedidos_pda() {
    change({.width = 4600, .height = 2380, .title = "Entrada de pedidos por PDA", .tag = "I:11111#", .kind = Kind::Response});
    dw_1.ue_accion = [this](long) { f_otra_entrega(); };
    dw_1.clicked += [this](long fila) { if (fila > 0) f_otra_entrega(); };
    dw_2.editchanged = [this](long fila, const QString &columna, const QString &) {
        if (!dw_2.acceptText()) return;
        // The state follows the quantity read, so typing a quantity replaces a state that was
        // chosen by hand before.
        if (columna == "leido") dw_2.setItem(fila, "estado", gnvo_pedidos->f_estado_leido(dw_2.row(fila)));
        dw_2.f_sin_cambiar(fila);
    };
    cb_1.clicked = [this] { if (f_crear()) f_listar(); };
    cb_2.clicked = [this] { f_elegir(); };
    cb_5.clicked = [this] { f_cambiar_proveedor(); };
    cb_7.clicked = [this] { f_borrar(); };
    cb_4.clicked = [this] { f_borrar_articulos(); };
    pb_1.clicked = [this] { wf_guardar(); };
    pb_2.clicked = [this] { leave(); };
}

void w_pedidos_pda::open() {
    w_raiz::open();
    for (const char *cantidad : {"pedido", "recibido"}) dw_2.set(QString(cantidad) + ".format", quantityMask());
    dw_2.set("leido.editmask.mask", quantityMask());
    // Only received and partly received can be chosen for a line.
    dw_2.child("estado").setFilter(QString("estped_pk = %1 or estped_pk = %2").arg(RECIBIDO).arg(EN_PARTE));
    if (dw_1.retrieve({gi_almacen}) < 1) showNotice(falta({11549, "No hay pedidos recogidos por la PDA."}));
    f_listar();
}

long w_pedidos_pda::f_leido() const { return dw_1.item(dw_1.nextSelected(0), "ped_pk").toLong(); }

// Read from the selected row each time, so it fits the list at that moment. An empty key means
// that the delivery has no order yet.
ShopKey w_pedidos_pda::f_pedido() const {
    const long fila = dw_1.nextSelected(0);
    return {dw_1.item(fila, "pecab_pk").toLong(), dw_1.item(fila, "pecab_alm").toLong()};
}

void w_pedidos_pda::f_listar() {
    dw_1.f_releer({"ped_pk"}, {}, {gi_almacen});
    if (dw_1.rowCount() < 1) {
        dw_2.reset();
        return leave();
    }
    // The delivery chosen before may be gone, for instance after it was received; then the first
    // one takes its place.
    if (!dw_1.nextSelected(0)) dw_1.f_select_row(1);
    f_ver_detalles();
}

// The click has already moved the selection, while wf_guardar() works on whatever is selected. The
// old delivery is therefore selected again for saving, and stays selected if the user doesn't go
// on. Saving may also have emptied the list and closed the window, in which case there is nothing
// left to select.
void w_pedidos_pda::f_otra_entrega() {
    const long otra = f_leido();
    if (otra != il_leido && wf_cambios_pendientes()) {
        const auto elegir = [this](long leido) { dw_1.f_select_row(dw_1.find(QString("ped_pk = %1").arg(leido))); };
        elegir(il_leido);                        // what is saved goes to the chosen one
        if (!savedOrGivenUp([this] { return wf_guardar(); }) || dw_1.rowCount() < 1) return;
        elegir(otra);
    }
    f_ver_detalles();
}

void w_pedidos_pda::f_ver_detalles() {
    // Typed values are carried over by article when the same delivery is read again. Another
    // delivery may hold the same articles, so its predecessor's rows are removed first.
    if (il_leido != f_leido()) dw_2.reset();
    il_leido = f_leido();
    const ShopKey pedido = f_pedido();
    const Row entrega = dw_1.row(dw_1.nextSelected(0));
    const long proveedor = entrega["pro_pk"].toLong();
    releer(dw_2, "art_pk", {"leido", "precio", "estado"}, [&] {
        dw_2.retrieve({il_leido, pedido.pk, pedido.alm});
        for (Row linea : dw_2) {
            if (linea["precio"].isNull()) linea.set("precio", gnvo_articulos->f_dame_precio_compra(linea["art_pk"].toLong(), proveedor));
            linea.set("estado", gnvo_pedidos->f_estado_leido(linea));
        }
        // The prices and states filled in above are not the user's changes. Without this, merely
        // looking at a delivery would lead to the question whether to save.
        dw_2.resetUpdate();
    });
    cb_1.setEnabled(!pedido);
    // The supplier can be changed while the order has no invoice and does not come from another
    // warehouse. The negated comparison also lets a null invoice through.
    cb_5.setEnabled(pedido && !(entrega["frp_pk"] > 0) && !gnvo_pedidos->f_viene_de_almacen(pedido));
}

// ---- The order of a delivery

bool w_pedidos_pda::f_crear() {
    showNotice({11545, "Elija el proveedor del pedido."});
    const long proveedor = ask("w_buscaproveedor").number();
    DataStore empresas("dddw_empresa");
    // Company 1 stands in when no current company is set. The user is asked only if he may use
    // more than one.
    long empresa = std::max(1L, empresaActual());
    if (proveedor > 0 && empresas.retrieve({}, nvologin->f_sus_empresas()) > 1) {
        showNotice({11546, "Elija la empresa que hace el pedido."});
        empresa = ask("w_seleccion", w_seleccion::Companies).number();
    }
    if (proveedor < 1 || empresa < 1) {
        showWarning({11548, "No se ha creado el pedido: falta elegir el proveedor o la empresa."});
        return false;
    }
    Row leido = dw_1.row(dw_1.nextSelected(0));
    long pedido = 0;
    // The header and its link to the delivery are written in one save, so a failure does not leave
    // an order behind that no delivery points to.
    const Saved creado = sqlca.save([&] {
        pedido = gnvo_pedidos->f_crearpedidos_cab({.pro_pk = proveedor, .estped_pk = ENVIADO,
                                                   .pecab_referencia = leido["num_albaran"].text(), .emp_pk = empresa});
        if (pedido < 0) return PEDIDO_NO_CREADO;
        sqlca.exec("UPDATE pda_ped_pedidos SET num_pedido = ?, alm_pk = ? WHERE ped_pk = ?", pedido, gi_almacen, leido["ped_pk"]);
        return 0;
    });
    // The row on the screen is updated too, because f_pedido() reads the order from it and
    // wf_guardar() goes on without reading the list again.
    if (creado) leido.set("pecab_pk", pedido).set("pecab_alm", gi_almacen).set("pro_pk", proveedor);
    else showError({11547, "No se ha podido crear el pedido."});
    return bool(creado);
}

void w_pedidos_pda::f_elegir() {
    const Reply elegido = ask("w_elegir_pedido");
    const auto *pedido = elegido.as<ShopKey>();
    if (!pedido || !*pedido) return;
    if (sqlca.exec("UPDATE pda_ped_pedidos SET num_pedido = ?, alm_pk = ? WHERE ped_pk = ?", pedido->pk, pedido->alm, f_leido()) != SqlDone)
        showError(NO_GUARDADO);
    // Read again even after an error, so the list shows what is really stored.
    f_listar();
    for (Row linea : dw_2)                       // the state was chosen beside other quantities
        if (dw_2.changed(linea.number(), "estado")) linea.set("estado", gnvo_pedidos->f_estado_leido(linea));
}

void w_pedidos_pda::f_cambiar_proveedor() {
    if (!confirmed({11551, "¿Desea cambiar el proveedor del pedido %1?"}, {QString::number(f_pedido().pk)})) return;
    const long proveedor = ask("w_buscaproveedor").number();
    if (proveedor < 1) return;
    if (!gnvo_pedidos->f_cambiar_proveedor(f_pedido(), proveedor)) showError({11552, "No se ha podido cambiar el proveedor del pedido."});
    f_listar();
}

void w_pedidos_pda::f_borrar() {
    if (!confirmed({11550, "¿Desea borrar el pedido de la PDA?"})) return;
    if (!gnvo_pedidos->f_borrar_pda(f_leido())) showError({11543, "No se ha podido borrar el pedido de la PDA."});
    f_listar();
}

void w_pedidos_pda::f_borrar_articulos() {
    QList<long> articulos;
    // The articles are collected first and deleted in one call; the rows disappear when the
    // details are read again.
    for (long fila = 0; (fila = dw_2.nextSelected(fila)) > 0;) articulos << dw_2.item(fila, "art_pk").toLong();
    if (!gnvo_pedidos->f_borrar_leidos(f_leido(), articulos)) showError(NO_GUARDADO);
    f_ver_detalles();
}

// ---- Into the stock

bool w_pedidos_pda::wf_guardar() {
    if (!dw_2.acceptText()) return false;
    if (dw_2.find("leido <> 0") < 1) {           // nothing was read: such a delivery needs no order either
        showWarning(PEDIDO_VACIO);
        return false;
    }
    // The order is made on the way if it is missing. If the user breaks off there, nothing is
    // received.
    if (!f_pedido()) {
        if (!f_crear()) return false;
        f_ver_detalles();                        // shows the prices of the supplier that has just been chosen
    }
    hourglass();
    // After an error the delivery and the typed quantities stay as they are, so the user can try
    // again.
    if (const Mensaje aviso = gnvo_pedidos->f_recibir_pda(f_leido(), f_pedido(), dw_2)) {
        showError(aviso);
        return false;
    }
    showNotice({11553, "El pedido se ha recibido correctamente."});
    f_listar();
    return true;
}
