#include "zoqpedidos/w_pedidos_pda.h"
#include "windows/dialogs.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"

static const Opens<w_pedidos_pda> opens {"w_pedidos_pda"};

w_pedidos_pda::w_pedidos_pda() {
    change({.width = 4200, .height = 2380, .title = "Entrada de pedidos por PDA", .tag = "I:11111#", .kind = Kind::Response});
    dw_1.ue_accion = [this](long) { f_ver_detalles(); };
    dw_1.clicked += [this](int, int, long fila, const QString &) { if (fila > 0) f_ver_detalles(); };
    dw_2.editchanged = [this](long, const QString &, const QString &) { dw_2.acceptText(); };
    cb_1.clicked = [this] { if (f_crear()) f_listar(f_leido()); };
    cb_5.clicked = [this] { f_cambiar_proveedor(); };
    cb_7.clicked = [this] { f_borrar(); };
    pb_1.clicked = [this] { wf_guardar(); };
    pb_2.clicked = [this] { leave(); };
}

void w_pedidos_pda::open() {
    w_raiz::open();
    for (const char *cantidad : {"pedido", "recibido"}) dw_2.set(QString(cantidad) + ".format", quantityMask());
    dw_2.set("leido.editmask.mask", quantityMask());
    if (dw_1.retrieve({gi_almacen}) < 1) showNotice({11549, "No hay pedidos recogidos por la PDA."});
    f_listar();
}

long w_pedidos_pda::f_leido() const { return dw_1.item(dw_1.nextSelected(0), "ped_pk").toLong(); }

ShopKey w_pedidos_pda::f_pedido() const {
    const long fila = dw_1.nextSelected(0);
    return {dw_1.item(fila, "pecab_pk").toLong(), dw_1.item(fila, "pecab_alm").toLong()};
}

void w_pedidos_pda::f_listar(long pl_ped_pk) {
    if (dw_1.retrieve({gi_almacen}) < 1) return leave();
    dw_1.f_select_row(std::max(1L, dw_1.find(QString("ped_pk = %1").arg(pl_ped_pk))));
    f_ver_detalles();
}

void w_pedidos_pda::f_ver_detalles() {
    const ShopKey pedido = f_pedido();
    dw_2.retrieve({f_leido(), pedido.pk, pedido.alm});
    const long proveedor = dw_1.item(dw_1.nextSelected(0), "pro_pk").toLong();
    for (Row linea : dw_2)
        if (linea["precio"].isNull()) linea.set("precio", gnvo_articulos->f_dame_precio_compra(linea["art_pk"].toLong(), proveedor));
    cb_1.setEnabled(!pedido);
    cb_5.setEnabled(bool(pedido));
}

// ---- Its order

bool w_pedidos_pda::f_crear() {
    const long proveedor = ask("w_buscaproveedor").number();
    if (proveedor < 1) return false;
    Row leido = dw_1.row(dw_1.nextSelected(0));
    long pedido = 0;
    const Saved creado = sqlca.save([&] {
        pedido = gnvo_pedidos->f_crearpedidos_cab({.pro_pk = proveedor, .estped_pk = ENVIADO,
                                                   .pecab_referencia = leido["num_albaran"].text()});
        if (pedido < 0) return PEDIDO_NO_CREADO;
        sqlca.exec("UPDATE pda_ped_pedidos SET num_pedido = ?, alm_pk = ? WHERE ped_pk = ?", pedido, gi_almacen, leido["ped_pk"]);
        return 0;
    });
    if (creado) leido.set("pecab_pk", pedido).set("pecab_alm", gi_almacen);
    else showError({11547, "No se ha podido crear el pedido."});
    return bool(creado);
}

void w_pedidos_pda::f_cambiar_proveedor() {
    if (!confirmed({11551, "¿Desea cambiar el proveedor del pedido %1?"}, {QString::number(f_pedido().pk)})) return;
    const long proveedor = ask("w_buscaproveedor").number();
    if (proveedor < 1) return;
    if (!gnvo_pedidos->f_cambiar_proveedor(f_pedido(), proveedor)) showError({11552, "No se ha podido cambiar el proveedor del pedido."});
    f_listar(f_leido());
}

void w_pedidos_pda::f_borrar() {
    if (!confirmed({11550, "¿Desea borrar el pedido de la PDA?"})) return;
    if (!gnvo_pedidos->f_borrar_pda(f_leido())) showError({11543, "No se ha podido borrar el pedido de la PDA."});
    f_listar();
}

// ---- Into the stock

long w_pedidos_pda::wf_guardar() {
    if (!dw_2.acceptText() || (!f_pedido() && !f_crear())) return -1;
    hourglass();
    if (const Saved recibido = gnvo_pedidos->f_recibir_pda(f_leido(), f_pedido(), dw_2); !recibido) {
        showError(recibido.why ? recibido.why : LINEA_NO_GUARDADA);
        return -1;
    }
    showNotice({11553, "El pedido se ha recibido correctamente."});
    f_listar();
    return 1;
}
