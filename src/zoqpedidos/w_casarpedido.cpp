/*
 * Counts the goods that have come for an order against its lines and stores the result. After
 * open() has filled the window, the states of order and lines drive each other: a typed count sets
 * its line's state and, through f_estado_segun_lineas, the order's, while a choice in uo_2 goes
 * through f_estado to the lines. A scanned code ends in f_leido, but editchanged may have taken
 * its characters for a count before that. Nothing is stored until wf_guardar passes dw_1 to
 * f_recibir.
 */
#include "zoqpedidos/w_casarpedido.h"
#include "windows/dialogs.h"
#include "windows/keypace.h"
#include "zoqarticulos/labels/f_imprimir_etiquetas.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqpedidos/nvo_pedidos.h"
#include <QRegularExpression>

static const Opens<w_casarpedido> opens {"w_casarpedido"};

w_casarpedido::w_casarpedido() {
    change({.width = 4282, .height = 2580, .title = "Asociar albarán", .tag = "I:413#", .kind = Kind::Response});
    if (const auto *abierto = parameter().as<ShopKey>()) pedido = *abierto;

    // Without the test of usuario, a selection that the user didn't make could overwrite the
    // counts in the lines.
    uo_2.selectionchanged = [this](long estado, bool usuario) { if (usuario) f_estado(estado); };
    dw_1.editchanged = [this](long fila, const QString &columna, const QString &dato) {
        sin_recibir.clear();
        Row linea = dw_1.row(fila);
        // A new scan().since marks the first change of an input, and only then is the line's state
        // copied, before it is altered below. f_leido needs that copy if the input proves to be a
        // code.
        if (const qint64 desde = scan().since; std::exchange(antes_del_codigo.desde, desde) != desde)
            antes_del_codigo = {desde, dw_1.rowId(fila), linea["estped_pk"]};
        const bool contada = columna == "pedidos_det_pedet_cant_real";
        // Has to be worked out before acceptText, which puts the typed value into the row.
        const bool no_viene = contada && linea[columna] == 0 && dato == "0";     // who types 0 over 0 says that nothing more comes
        if (!dw_1.acceptText()) return;
        // Back at its stored count, a line gets its stored state again: with 2 stored, typing 3
        // and then 2 ends in the state it began with. A 0 typed over 0 is the exception and goes
        // to f_estado_linea.
        if (contada && !no_viene && linea[columna].orZero() == dw_1.original(fila, columna).orZero())
            linea.set("estped_pk", dw_1.original(fila, "estped_pk"));
        else if (contada)
            linea.set("estped_pk", gnvo_pedidos->f_estado_linea(linea["pedidos_det_pedet_cant"], linea[columna]));
        dw_1.f_sin_cambiar(fila);
        if (contada) f_estado_segun_lineas();
    };
    sle_referencia.getfocus = [this] {
        post([this] {                            // a click has set the caret by then
            const QString escrito = sle_referencia.text();
            if (escrito.endsWith(", ")) sle_referencia.selectText(int(escrito.size()) + 1, 0);   // the next number joins the first
        });
    };
    pb_1.clicked = [this] {
        QList<str_etiqueta> contadas;            // what has been counted, though it may not be saved yet
        // Takes in a number that is still being typed, which the loop would otherwise miss.
        if (!dw_1.acceptText()) return;
        for (const Row linea : dw_1)
            if (const long cantidad = linea["pedidos_det_pedet_cant_real"].toLong(); cantidad > 0)
                contadas << str_etiqueta {.art_pk = linea["articulos_art_pk"].toLong(), .pro_pk = linea["pro_articulo_pro_pk"].toLong(),
                                          .talla = {linea["pedidos_det_talla_pk"].toLong(), linea["pedidos_det_talla_alm"].toLong()},
                                          .cantidad = cantidad};
        if (contadas.isEmpty()) showWarning(falta({11328, "No hay nada que imprimir."}));
        else if (confirmed({11595, "¿Desea imprimir las etiquetas del pedido %1?"}, {QString::number(pedido.pk)}))
            printLabels({contadas});
    };
    pb_aceptar.clicked = [this] {
        if (!wf_guardar()) return;
        if (const auto recibidas = gnvo_pedidos->f_etiquetas(pedido);
            on(ETIQUETAS) && !recibidas.isEmpty() && confirmed({11594, "¿Desea imprimir las etiquetas de los artículos recibidos?"}))
            printLabels({recibidas});
        leave(0);
    };
    pb_cancelar.clicked = [this] { leave(0); };
}

void w_casarpedido::open() {
    if (dw_1.retrieve({pedido.pk, pedido.alm}) < 1) return leave(0);
    const Row primera = dw_1.row(1);
    long proveedor = 0, empresa = 0;
    QString referencia;
    sqlca.select("SELECT pro_pk, estped_pk, emp_pk, pecab_referencia FROM pedidos_cab WHERE pecab_pk = ? AND pecab_alm = ?",
                 pedido.pk, pedido.alm)
        .into(proveedor, il_estado, empresa, referencia);
    pb_1.setVisible(on(ETIQUETAS));
    dw_cabecera.retrieve({}, Where().add("proveedores.pro_pk = ?", proveedor));
    st_2.setText(QString::number(pedido.pk));
    // The comma makes room for the number of a further delivery note: "A12" is shown as "A12, ",
    // and wf_guardar cuts the ending off if nothing is added.
    const bool otro_albaran = il_estado == EN_PARTE && !referencia.isEmpty() && referencia != PEDIDO_AUTOMATICO;
    sle_referencia.setText(referencia + (otro_albaran ? ", " : ""));
    const bool anulable = !gnvo_pedidos->f_viene_de_almacen(pedido);
    // EN_PARTE in the place of ANULADO only repeats a value, so an order that comes from a
    // warehouse isn't offered for cancelling. il_estado is included so that the stored state can
    // be shown, whatever it is.
    uo_2.f_init(Where().add("estped_pk IN (?)", QList<long> {RECIBIDO, EN_PARTE, anulable ? ANULADO : EN_PARTE, il_estado}));
    uo_2.f_find_item(il_estado);
    uo_empre.f_empresa(empresa);

    // Only the central warehouse sends goods elsewhere, and once some have come, the rest follows them.
    destino = primera["pedidos_det_talla_alm"].isNull() ? Value(pedido.alm) : primera["pedidos_det_talla_alm"];
    const bool elegible = gb_tpv_central && dw_1.value("total_recibido") == 0;
    // Where there is no choice, the list holds destino alone, and wf_guardar then passes 0 as the
    // warehouse.
    uo_almacen_recep.f_init(!elegible ? Where().add("alm_pk = ?", destino)
                            : nvologin->f_sus_almacenes());
    uo_almacen_recep.f_find_item(destino);
    uo_almacen_recep.setEnabled(elegible);

    for (const char *cantidad : {"pedidos_det_pedet_cant", "pedidos_det_pedet_cant_real"})
        dw_1.set(QString(cantidad) + ".editmask.mask", quantityMask());
    if (!on(TALLAS)) {                           // the description gets the room of size and colour
        Decimal ancho = dw_1.get("articulos_art_desc.width");
        for (const char *columna : {"tipta_desc.width", "color_desc.width"}) {
            ancho += dw_1.get(columna).number();
            dw_1.set(columna, 0);
        }
        dw_1.set("articulos_art_desc.width", ancho);
    }
    w_raiz::open();
    sle_referencia.setFocus();
}

void w_casarpedido::f_estado_segun_lineas() {
    // find answers 0 if no line has another state than RECIBIDO, so a single such line makes the
    // order EN_PARTE.
    const long segun_lineas = dw_1.find(QString("estped_pk <> %1").arg(RECIBIDO)) ? EN_PARTE : RECIBIDO;
    // Without changed lines the stored state is shown again, which may be neither of the two.
    uo_2.f_find_item(dw_1.changedCount() ? segun_lineas : il_estado);
}

/// "Received" fills in all that was ordered. The next choice takes that back, unless somebody has typed into a line since.
void w_casarpedido::f_estado(long estado) {
    // The list is emptied as it is read, so the undo happens once. With 4 counted of 10, RECIBIDO
    // makes it 10 and the next choice 4 again; choosing RECIBIDO twice restores the 4 before
    // copying it anew, so the first count isn't lost.
    for (const auto &[id, cantidad, estado_antes] : std::exchange(sin_recibir, {})) {
        const long fila = dw_1.rowOf(id);
        dw_1.row(fila).set("pedidos_det_pedet_cant_real", cantidad).set("estped_pk", estado_antes);
        dw_1.f_sin_cambiar(fila);
    }
    if (estado != RECIBIDO) return;
    for (Row linea : dw_1) {
        sin_recibir << Antes {dw_1.rowId(linea.number()), linea["pedidos_det_pedet_cant_real"], linea["estped_pk"]};
        linea.set("pedidos_det_pedet_cant_real", linea["pedidos_det_pedet_cant"]).set("estped_pk", RECIBIDO);
    }
}

bool w_casarpedido::f_se_queda(const QString &codigo) { return !gnvo_articulos->f_codigo(codigo); }

void w_casarpedido::f_leido(const QString &codigo) {
    const auto &[desde, id, estado] = antes_del_codigo;
    // With another since, this input didn't begin in a line, and the copy belongs to an earlier
    // one.
    const long fila = desde == scan().since ? dw_1.rowOf(id) : 0;
    if (fila && dw_1.item(fila, "estped_pk") != estado) {        // the code fell into a line, and is no count
        dw_1.setItem(fila, "estped_pk", estado);
        dw_1.f_sin_cambiar(fila);
        f_estado_segun_lineas();
    }
    const str_paso_ventana articulo = gnvo_articulos->f_codigo(codigo);
    const auto espera = [](const Row &linea) { return linea["estped_pk"] != RECIBIDO; };
    // Must come after the undo above, because espera reads estped_pk: a line that the code's own
    // digits had made RECIBIDO would no longer seem to be waiting.
    if (dw_1.f_escribir(f_fila(dw_1, articulo, espera), "pedidos_det_pedet_cant_real")) return;
    dw_cabecera.setFocus();                      // the number typed next belongs to no line
    if (!articulo) showWarning(falta({155, "No se encuentra ningún artículo con este código."}));
    else showWarning({15662, "%1 %2 no está en este pedido."}, {articulo.referencia, articulo.descripcion});
}

bool w_casarpedido::wf_guardar() {
    if (!dw_1.acceptText()) return false;
    const std::pair<uvo_dropdown *, long> elegidos[] = {{&uo_empre, 11496}, {&uo_almacen_recep, 11503}};
    // A list without entries doesn't block the saving, as nothing could be chosen from it.
    for (const auto &[lista, texto] : elegidos)
        if (lista->f_get_data().isNull() && lista->totalItems()) {
            showWarning(texto);
            lista->setFocus();
            return false;
        }
    // Counts typed before the order was cancelled must not go on to f_recibir.
    if (uo_2.f_get_data() == ANULADO)
        for (Row linea : dw_1) linea.set("pedidos_det_pedet_cant_real", 0).set("estped_pk", ANULADO);
    // Unless somebody chooses another one, each line goes where it was ordered for.
    const long otro_almacen = uo_almacen_recep.f_get_data() == destino ? 0 : uo_almacen_recep.f_get_data().toLong();
    static const QRegularExpression coma_final("\\s*,\\s*$");
    hourglass();
    const Mensaje aviso = gnvo_pedidos->f_recibir({.pedido = pedido, .pecab_referencia = sle_referencia.text().remove(coma_final),
                                                   .emp_pk = uo_empre.f_get_data(), .almacen = otro_almacen}, dw_1);
    if (!aviso) {
        // Clears the change flags, so that wf_cambios_pendientes doesn't take the saved lines for
        // pending ones. After a failure they stay.
        dw_1.resetUpdate();
        return true;
    }
    if (aviso == NO_GUARDADO) showError(aviso);
    else showNotSaved(aviso);
    return false;
}
