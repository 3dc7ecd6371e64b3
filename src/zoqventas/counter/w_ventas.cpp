/*
 * Runs the counter window: connects its boxes and keys, turns keystrokes and scans into actions on
 * the sale at hand, and decides what may be used at each moment. Input reaches key(), which tries
 * the cash drawer, then a scan, and only then a shortcut. The state lives in `cabecera` and the
 * rows of `dw_ventadetalle`, from which en_curso() and ib_readonly() are derived. reset() empties
 * both and ends in desactiva(), whose enabled flags also govern many of the shortcuts. A request
 * from another shop that arrives during a sale stays in `ib_peticion` until the next reset().
 */
#include "zoqventas/counter/w_ventas.h"
#include "values/mask.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "windows/keypace.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqmain/w_main.h"
#include "zoqmultialmacen/nvo_multialmacen.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqusers/w_logueados.h"
#include "zoqventas/hay_caja.h"

static const Opens<w_ventas> opens {"w_ventas"};

w_ventas::w_ventas() {
    change({.width = 4681, .height = 2808, .title = "TPV", .tag = "I:103#", .kind = Kind::Sheet, .maximised = true});

    const std::pair<CommandButton *, void (w_ventas::*)()> botones[] = {
        {&cb_nueva, &w_ventas::f_nueva_venta}, {&cb_cancelar, &w_ventas::f_boton_cancelar_pospuesta},
        {&pb_reimprimir, &w_ventas::f_reimprimir_ticket}, {&pb_aparte, &w_ventas::f_apartar_esta_venta}, {&pb_gastos, &w_ventas::f_gastos},
        {&cb_1, &w_ventas::f_albaran_entrada}, {&pb_1, &w_ventas::f_boton_baja_articulos}};
    // `hace` is captured by value, because `botones` is gone once the constructor ends while the
    // handlers live on.
    for (const auto &[boton, hace] : botones) boton->clicked = [this, hace] { (this->*hace)(); };
    cb_cerrar.clicked = [this] { f_cerrar(); };
    // One key with three meanings: it parks the sale in progress; with none, it switches the
    // arrows between the list of parked sales and the lines, as `enventas` tells.
    cb_posponer.clicked = [this] {
        if (en_curso()) f_posponer_venta();
        else if (enventas) iralineas();
        else iraventas();
    };
    pb_precios_libres.clicked = [this] { f_habilitar_precios_libres("vendet_imp_unit"); };
    cb_deuda.clicked = [this] {
        ask("w_deuda");
        f_releer();
    };
    pb_2.clicked = [] { ask("w_traspaso"); };
    pb_3.clicked = [] { show("w_etiquetas_masivas"); };
    uo_1.ue_clicked = [this] {                   // where several take turns, one more joins them
        if (!on(VARIOS_USUARIOS)) f_cambio_usuario();
        else if (auto *logueados = opened<w_logueados>()) logueados->f_loguear();
    };
    d_numventa.modified = [this] { f_numventa(); };
    dw_listaventasabiertas.doubleclicked = [this](long linea) { f_recuperar_venta(linea); };
    dw_listaventasabiertas.clicked += [this] { sle_oculta.setFocus(); };
    f_atender_lineas();
    f_atender_pagos();
}

void w_ventas::f_atender_lineas() {
    for (SingleLineEdit *casilla : {&sle_oculta, &sle_refe}) {
        casilla->modified = [this, casilla] { f_codigo(*casilla); };
        // The flag is cleared now but looked at only in the posted call, so whatever this Enter
        // sets off can set it in between and keep the focus from moving on.
        casilla->keyDown = [this](Key tecla, Modifiers) {
            if (tecla != Key::Enter) return;
            ib_introduce_linea = false;
            post([this] { if (!ib_introduce_linea) nextField(); });
        };
    }
    // Works on a copy of the article found, so that the quantity typed at the counter replaces the
    // one from the search without touching `istr`.
    uo_articulo.ue_clicked = [this] {
        str_paso_ventana articulo = uo_articulo.istr;
        articulo.cantidad = f_cantidad_escrita();
        f_introducir_linea(articulo);
    };
    pb_5.clicked = [this] { uo_articulo.f_boton_buscar(); };
    dw_ventadetalle.clicked += [this](long linea, const QString &objeto) {
        if (linea > 0 && (objeto == "vendet_imp_unit" || objeto == "vendet_dto")) f_habilitar_precios_libres(objeto);
        if (!ib_dto_linea_activado) sle_oculta.setFocus();       // the next code goes there
    };
    // The old text is kept only while the list itself has the focus; a row chosen from elsewhere,
    // as with the arrow keys, must not overwrite `is_precio`.
    dw_ventadetalle.itemfocuschanged = [this](long linea) {
        dw_ventadetalle.f_select_row(linea);
        if (dw_ventadetalle.hasFocus()) is_precio = dw_ventadetalle.text();
    };
    dw_ventadetalle.editchanged = [this](long linea, const QString &, const QString &) { f_precio_escrito(linea); };
}

void w_ventas::f_atender_pagos() {
    for (TextBox *casilla : std::initializer_list<TextBox *> {&descuento, &em_descuento_porcentual, &pago, &tarjeta, &em_vale,
                                                              &uo_cliente.sle_codigo})
        casilla->keyDown = [this](Key tecla, Modifiers) { if (tecla == Key::Enter) post([this] { nextField(); }); };
    for (TextBox *casilla : std::initializer_list<TextBox *> {&descuento, &em_descuento_porcentual, &tarjeta})
        casilla->changed = [this] { recalcula(); };
    // Cash has its own handler because more cash can leave less for the card. The card amount is
    // read before recalcula() and compared after it: if it falls from 20.00 to 15.00, the cashier
    // is told the limit of 15.00. Swapping the first two steps would hide the drop.
    pago.changed = [this] {
        const Decimal con_tarjeta = cabecera.tarjeta;            // it may have been charged already
        recalcula();
        if (en_curso() && cabecera.tarjeta < con_tarjeta) f_tope_tarjeta(cabecera.tarjeta);
    };
    tarjeta.modified = [this] { f_tarjeta(); };
    for (Importe_venta *casilla : {&descuento, &em_descuento_porcentual})
        casilla->modified = [this] { post([this] { f_descuento_escrito(); }); };
    em_vale.modified = [this] { f_vale(); };
    f_enter(uo_banco, uo_tpago);
    f_enter(uo_tpago, uo_fpago);
    f_enter(uo_fpago, em_vale);
    f_enter(mle_1, sle_oculta);
    uo_cliente.ib_estoy_en_venta = true;
    uo_cliente.ue_keyup = [this] { f_cliente(); };
    // Calls the handler of `cb_buscar` directly, since desactiva() disables that button while a
    // stored sale is on view, which is just when this one is shown.
    pb_cambiar_cliente.clicked = [this] { uo_cliente.cb_buscar.clicked(); };
}

void w_ventas::open() {
    // Without a till the window leaves before anything is prepared, so the steps below can count
    // on one.
    if (!f_hay_caja()) return leave();
    w_raiz::open();
    venta->f_preparar_lineas(dw_ventadetalle);

    uo_banco.is_opcional = idioma->getitem({11492, "[Elija el banco]"});
    uo_fpago.is_opcional = uo_tpago.is_opcional = idioma->getitem({11493, "[Sin Datos]"});
    for (uvo_dropdown *lista : {&uo_banco, &uo_fpago, &uo_tpago}) lista->f_init();

    // Comes after the lists are initialised, because reset() selects the usual bank in `uo_banco`,
    // and before f_viewventa(), whose sale it would otherwise wipe out.
    reset();
    il_ultima_venta_pk = f_venta_anterior(LONG_MAX) + 1;
    if (on(PETICIONES)) startTimer(30);
    if (parameter().number() > 0) f_viewventa(parameter().number());
}

bool w_ventas::closequery() { return f_se_borra({271, "¿Desea continuar?"}); }

/// Whether the sale in progress may go: the cashier is asked.
bool w_ventas::f_se_borra(Mensaje pregunta) {
    // A stored sale that is only looked at doesn't count as in progress, so it is left without a
    // question. Otherwise only the first button, answer 1, lets the sale go.
    return !en_curso() || message(idioma->getitem({10078, "Aviso"}), idioma->getitem({11482, "Hay una venta en curso y se va a borrar."})
                                  + "\n\n" + idioma->getitem(pregunta), Icon::Question, Buttons::YesNo, 2) == 1;
}

/// Shows what the shop uses by its settings. What is changed meanwhile counts from the next sale on.
void w_ventas::f_ajustes() {
    ib_dto_modificable = on(DESCUENTO_GLOBAL);
    ib_descuento_porcentual = on(DESCUENTO_EN_PORCENTAJE);
    // `descuento` and `em_descuento_porcentual` lie at the same place, so their conditions must
    // stay opposite: exactly one of them is shown.
    const std::pair<Control *, bool> segun_ajustes[] = {
        {&pb_precios_libres, on(PRECIOS_LIBRES)}, {&cb_1, on(BOTON_ALBARANES)}, {&cb_deuda, on(VIGILAR_DEUDA)},
        {&pb_1, on(BAJAS_Y_CAMBIOS)}, {&pb_2, on(VARIOS_ALMACENES) && !on(TALLAS)}, {&pb_3, on(ETIQUETAS)},
        {&pb_aparte, on(VENTAS_APARTADAS)}, {&em_descuento_porcentual, ib_descuento_porcentual}, {&st_10, ib_descuento_porcentual},
        {&descuento, !ib_descuento_porcentual}, {&gb_pagotarjeta, on(ELEGIR_BANCO)},
        {&st_banco, on(ELEGIR_BANCO)}, {&uo_banco, on(ELEGIR_BANCO)},
        {&cb_posponer, on(VENTAS_EN_ESPERA)}, {&cb_cancelar, on(VENTAS_EN_ESPERA)}, {&gb_abiertas, on(VENTAS_EN_ESPERA)},
        {&dw_listaventasabiertas, on(VENTAS_EN_ESPERA)}};
    for (const auto &[control, se_usa] : segun_ajustes) control->setVisible(se_usa);
    // Has to follow the loop above, as f_teclas() leaves out the keys that are hidden.
    f_teclas();
}

/// Places the keys without gaps, and closer where the shop uses many.
void w_ventas::f_teclas() {
    std::vector<Control *> teclas;
    // `pb_aparte` gets a place even when hidden, because `pb_reimprimir` is laid over it below.
    // This also keeps the list from being empty, so the division that follows never divides by
    // zero.
    for (Control *tecla : std::initializer_list<Control *> {&cb_nueva, &cb_cerrar, &cb_posponer, &cb_cancelar, &pb_aparte, &pb_gastos,
                                                            &pb_precios_libres, &cb_1, &cb_deuda, &pb_1, &pb_2, &pb_3})
        if (tecla->visible() || tecla == &pb_aparte) teclas.push_back(tecla);
    int y = st_9.y() + st_9.height() + 8;
    // With the heading at 1648 and 64 high, y starts at 1720 and 1032 units remain. Eight keys
    // would get 129 each and are held to 116; tweve keys get 86 each. Four units of every step
    // stay free between two keys.
    const int paso = std::min(116, (2752 - y) / int(teclas.size()));
    for (Control *tecla : teclas) {
        tecla->resize(tecla->width(), paso - 4);
        tecla->move(tecla->x(), y);
        y += paso;
    }
    pb_reimprimir.resize(pb_aparte.width(), paso - 4);
    pb_reimprimir.move(pb_aparte.x(), pb_aparte.y());
}

void w_ventas::activate() {
    w_raiz::activate();
    maximise();
    if (uo_1.il_usu_pk != gv_key) uo_1.f_init(gv_key);           // the menu can change the user
}

/// Looks whether another shop asks for goods. A window would swallow the next scan, so it waits until the sale is done, and any dialog.
void w_ventas::timer() {
    const auto pregunta = [](const Window *ventana) { return ventana->kind() == Kind::Response && ventana->visible(); };
    if (!en_curso() && std::ranges::none_of(openWindows(), pregunta)) {
        reserva->f_hay_reserva();
        return;
    }
    const QString pide = reserva->f_que_hay();
    if (pide.isEmpty()) return;
    // Remembered because the text vanishes after a while. reset() clears the flag and posts
    // timer() again, which can then open the window if no dialog is in the way.
    ib_peticion = true;
    st_error.f_aviso(pide, 30);
}

// ---- Keys

/// Whether a code that was scanned into this box means goods. Customers' cards, vouchers and receipts have short ones, and so have the
/// labels of some articles. The notes may tell a serial number, and a receipt's number can be read as well.
bool w_ventas::f_es_articulo(const QString &codigo, const Control *donde) {
    // From eight characters on, a code counts as goods even if no article has it, except in the
    // notes and the receipt number, where an article must be found. A shorter one must belong to
    // an article and is left alone in the notes, receipt, customer and voucher boxes. So
    // "12345678" scanned into the cash box is goods at once, "12345" only if f_referencia() knows
    // it, and in the voucher box "12345" never is.
    constexpr qsizetype largo = 8;
    const bool admite_codigos = donde == &mle_1 || donde == &d_numventa;
    if (codigo.size() >= largo) return !admite_codigos || f_referencia(codigo);
    return !admite_codigos && donde != &uo_cliente.sle_codigo && donde != &em_vale && f_referencia(codigo);
}

/// Takes up a scan wherever the focus is. What the cashier had typed there before stays, and so does the card payment, which follows it.
bool w_ventas::f_leido(Key tecla) {
    Control *donde = focused();
    if (donde == &sle_oculta || donde == &sle_refe) return false;
    // Taken anew as long as at most one character has been gathered, then held. The digits of a
    // scan that fall into the cash box run recalcula() and may lower the card payment; this is the
    // amount to go back to once the code is recognised.
    if (tecla != Key::Shift && scan().text.size() <= 1) tarjeta_antes = tarjeta.amount();
    const QString codigo = lector.f_leido(tecla, donde, [&](const QString &leido) { return f_es_articulo(leido, donde); });
    if (codigo.isEmpty()) return false;
    if (donde == &dw_ventadetalle && ib_dto_linea_activado) f_precio_escrito(fila());
    if (tarjeta.amount() != tarjeta_antes) {
        tarjeta.setValue(tarjeta_antes);
        // Digits that fell into the cash box may have brought up the notice about the card's
        // limit, which no longer applies.
        st_error.f_callar();
    }
    if (!sle_oculta.enabled()) {                 // a stored sale is looked at, or a receipt's lines are marked
        beep();
        return true;
    }
    sle_oculta.setFocus();
    sle_oculta.setText(codigo);
    f_codigo(sle_oculta);
    return true;
}

// Returns 1 when the key is used up and 0 when the focused box should still get it. The drawer and
// the scanner come first, since their digits and letters must not be taken for anything else.
long w_ventas::key(Key tecla, Modifiers con) {
    if ((con == Modifiers::Ctrl && f_abrir_cajon(tecla)) || f_leido(tecla)) return 1;
    const bool sola = con == Modifiers::None;
    const bool ctrl = con == Modifiers::Ctrl;
    const auto hace = [this](auto accion) {      // after this key, as it may open a dialog
        post(accion);
        return 1;
    };
    // A key whose action isn't allowed now is used up as well, so it does nothing instead of
    // reaching the box.
    const auto si_puede = [&](bool puede, auto accion) { return puede ? hace(accion) : 1; };
    // The button is held by reference until the posted call runs, so pass only buttons that are
    // members of the window. Whether it is enabled is decided when the key is struck.
    const auto pulsa = [&](CommandButton &boton) { return si_puede(boton.enabled(), [&boton] { boton.clicked(); }); };
    if (enventas && tecla != Key::Up && tecla != Key::Down && tecla != Key::Enter && tecla != Key::F5)
        iralineas();                             // any other key goes on with the sale
    switch (tecla) {
        case Key::PageUp:   return hace([this] { f_consultar(f_venta_siguiente(il_ultima_venta_pk)); });
        // From a new sale to the last one stored, whoever has stored it
        case Key::PageDown: return hace([this] { f_consultar(f_venta_anterior(ib_readonly() ? il_ultima_venta_pk : LONG_MAX)); });
        // Goes back one step at a time: first out of a price being typed, then out of a reserved
        // sale or a return still without its receipt, then line by line through the sale, and out
        // of the window only when nothing is in progress.
        case Key::Esc:
            if (ib_dto_linea_activado && dw_ventadetalle.hasFocus()) return hace([this] { f_dejar_precio(); });
            if (cabecera.apartada() || d_numventa.enabled()) return hace([this] { f_nueva_venta(); });    // nothing comes back after all
            return hace([this] { en_curso() ? f_borrar_linea() : leave(); });
        case Key::F1:  return ctrl ? pulsa(cb_deuda) : si_puede(sola, [] { ask("w_ayuda_ventas"); });
        case Key::F2:  return ctrl ? pulsa(cb_cancelar) : si_puede(sola, [this] { f_nueva_venta(); });
        case Key::F3:  return pulsa(cb_cerrar);
        case Key::F4:  return pulsa(pb_gastos);
        case Key::F5:  return ctrl ? pulsa(pb_1) : pulsa(cb_posponer);
        case Key::F6:  return pulsa(uo_cliente.cb_buscar);
        case Key::F7:  return ctrl ? pulsa(pb_precios_libres) : si_puede(sola && !ib_readonly(), [this] { f_estado(); });
        case Key::F8:  return si_puede(sola, [this] { cabecera.marcando() ? f_fin_devolucion() : f_devolucion(); });
        case Key::F9:  return pulsa(pb_5);
        case Key::F10: return si_puede(sola, [this] { f_cambio_usuario(); });    // also for those who don't see it in the menu
        case Key::F11: return pulsa(pb_aparte.visible() ? pb_aparte : pb_reimprimir);
        case Key::F12: return pulsa(cb_1);
        case Key::Up: case Key::Down: {
            uvo_dw_padre &lista = enventas ? dw_listaventasabiertas : dw_ventadetalle;
            const long elegida = lista.nextSelected(0);
            lista.f_select_row(tecla == Key::Down ? elegida + 1 : elegida - 1);
            return 1;
        }
        case Key::Enter:
            if (!enventas || !sle_oculta.hasFocus()) return ctrl;                // the drawer has opened, and the focus stays
            return hace([this] { f_recuperar_venta(dw_listaventasabiertas.nextSelected(0)); });
        case Key::Plus: case Key::PadPlus: case Key::Minus: case Key::PadMinus: {
            if (mle_1.hasFocus() || d_numventa.hasFocus()) return 0;            // "-1" is typed for a receipt that got lost
            // Within a code that is scanned into an amount. Quick fingers type "3+" where codes are typed
            if (scan().text.size() > 1 && !sle_oculta.hasFocus() && !sle_refe.hasFocus()) return 0;
            const bool sumar = tecla == Key::Plus || tecla == Key::PadPlus;
            for (SingleLineEdit *casilla : {&sle_oculta, &sle_refe})
                if (!sumar && casilla->hasFocus() && !casilla->text().isEmpty()) return 0;       // a reference such as CAM-1000
            f_cantidad(sumar ? 1 : -1);
            return 1;                            // no code begins with such a sign, and no amount has one
        }
        case Key::Comma: case Key::Period: case Key::PadDecimal: {               // struck twice: 0,,35 is 0,35
            // With the cursor behind "0," the text before it ends in a comma, and a second comma
            // or point is swallowed. With text selected the sign passes, because it replaces the
            // selection.
            const QString antes = sle_oculta.text().left(sle_oculta.position() - 1);
            return sle_oculta.hasFocus() && sle_oculta.selectedText().isEmpty() && (antes.endsWith(',') || antes.endsWith('.'));
        }
        default: return 0;
    }
}

// ---- The sale at hand

void w_ventas::f_nueva_venta() {
    if (!f_se_borra({11290, "¿Desea empezar una venta nueva?"})) return;
    // Looked up again, because sales may have been stored since. If the newest is 500 this becomes
    // 501, and Page Up searches beyond it.
    il_ultima_venta_pk = f_venta_anterior(LONG_MAX) + 1;
    reset();
}

void w_ventas::reset() {
    // Settings are read first, so that the new sale follows them from its start. desactiva() comes
    // near the end because it judges by the emptied header and lines; called earlier, it would
    // enable controls for the sale before.
    f_ajustes();
    cabecera = {};
    dw_ventadetalle.reset();
    f_tipoventa(VENTA);
    dw_ventadetalle.set("vendet_imp_unit.tabsequence", 0);
    dw_ventadetalle.set("vendet_dto.tabsequence", 0);
    // The password holds for one sale, so the next one starts with prices and discounts locked
    // again.
    ib_desbloqueado = ib_dto_linea_activado = false;
    if (on(VENTAS_EN_ESPERA)) dw_listaventasabiertas.retrieve({caja, gi_almacen});
    iralineas();
    for (Control *texto : std::initializer_list<Control *> {&sle_oculta, &sle_refe, &sle_4, &em_1, &d_numventa, &d_fecha, &d_tipoventa,
                                                            &d_dias, &mle_1})
        texto->setText("");
    em_vale.setValue(null);
    uo_banco.f_find_item(numberOf(BANCO_HABITUAL));
    uo_cliente.init(customerCode(cabecera.cliente));
    f_act_fterm_pago_cliente();
    f_mostrar_pagos();
    desactiva();
    sle_oculta.setFocus();
    // The flag is cleared before timer() runs, which may set it again. Posting lets reset() finish
    // before a window opens.
    if (std::exchange(ib_peticion, false)) post([this] { timer(); });
}

// Derives what can be used from the state alone, so it can be called again after any change. Goods
// returned from a receipt and reserved sales keep articles and customer fixed, yet can still be
// paid. While lines are being marked for return, closing, parking and reserving stay off until F8
// ends it.
void w_ventas::desactiva() {
    const bool editable = !ib_readonly();
    const bool del_ticket = cabecera.il_tipo_devolucion == str_venta::DeUnTicket;
    const bool vende = editable && !cabecera.marcando();
    const bool cambia = !del_ticket && !cabecera.apartada();     // articles and customer can change
    enableAll(editable, {&pago, &tarjeta, &mle_1, &uo_fpago, &uo_tpago, &uo_banco});
    enableAll(editable && ib_dto_modificable && !cabecera.apartada(), {&descuento, &em_descuento_porcentual});
    // One voucher per sale: once `vale_pk` is set, the box stays closed.
    em_vale.setEnabled(editable && on(VALES) && cabecera.vale_pk == 0);
    enableAll(editable && cambia, {&sle_oculta, &sle_refe, &pb_5});
    // Returned goods that stand on a document belong to the customer who has it
    enableAll(editable && cambia && !cabecera.con_documento(), {&uo_cliente.sle_codigo, &uo_cliente.cb_buscar, &uo_cliente.cb_1});
    pb_cambiar_cliente.setEnabled(cabecera.tipov_pk != GASTO);
    enableAll(vende, {&cb_cerrar, &pb_aparte, &pb_gastos, &cb_1});
    cb_posponer.setEnabled(vende && cambia && on(VENTAS_EN_ESPERA));
    cb_cancelar.setEnabled(vende && cabecera.aparcada());
    pb_1.setEnabled(vende && cambia && on(BAJAS_Y_CAMBIOS));
    pb_precios_libres.setEnabled(vende && cabecera.tipov_pk == VENTA && on(PRECIOS_LIBRES));
    cb_deuda.setEnabled(!cabecera.marcando() && on(VIGILAR_DEUDA));
    // Open only for a return that has no lines yet. key() reads this same flag to let Esc drop
    // such a return, so a change here also changes Esc.
    d_numventa.setEnabled(vende && cabecera.tipov_pk == DEVOLUCION && !en_curso());
    pb_cambiar_cliente.setVisible(!editable);
    // Exactly one of these two is visible, and F11 presses whichever it is.
    pb_aparte.setVisible(editable && on(VENTAS_APARTADAS));
    pb_reimprimir.setVisible(!pb_aparte.visible());
    gt_devolucion.setColor(cabecera.tipov_pk == DEVOLUCION ? rgb(255, 0, 0) : rgb(128, 128, 128));
    st_error.f_reposo(f_indicacion());
}

/// What the cashier has to know or do as long as the sale is in this state.
QString w_ventas::f_indicacion() const {
    // The first state that fits wins: a stored sale on view hides the other hints, and a debt is
    // told only when nothing else is asked of the cashier.
    if (ib_readonly()) return idioma->getitem({11518, "CONSULTA DE VENTAS. PULSE F2 PARA UNA VENTA NUEVA."});
    if (cabecera.marcando()) return idioma->getitem({11892, "MARQUE LAS LÍNEAS A DEVOLVER CON F7. F8 PARA TERMINAR."});
    if (cabecera.tipov_pk == DEVOLUCION && !en_curso())
        return idioma->getitem({12020, "ESCRIBA EL NÚMERO DE TICKET, O -1 SI EL CLIENTE NO LO TIENE."});
    if (!(cabecera.deuda > 0)) return "";
    return idioma->f_get_item({14003, "Quedan %1 € por pagar de esta venta. La devolución los descuenta primero."},
                              {shown(cabecera.deuda, "###,##0.00")});
}

void w_ventas::f_tipoventa(long tipo) {
    cabecera.tipov_pk = tipo;
    st_1.setText(f_nombre_tipo(tipo));
    // Red is what remains for types without a colour of their own, returns among them.
    int color = rgb(255, 0, 0);
    if (tipo == VENTA) color = rgb(0, 128, 0);
    if (tipo == APARTADA) color = rgb(0, 0, 255);
    if (tipo == GASTO) color = rgb(255, 255, 255);
    st_1.setColor(color);
    st_1.setBackground(tipo == GASTO ? rgb(0, 0, 0) : rgb(255, 255, 255));
}

/// Captions of F5 and F11: they park or reserve the sale in progress, or open the list of those that wait.
void w_ventas::f_comprobar_textos() {
    if (ib_readonly()) return;
    const auto poner = [](Tecla_venta &tecla, Mensaje texto) {
        tecla.tag = QString("I:%1#").arg(texto.numero);          // for whoever translates the window again
        tecla.setText(idioma->getitem(texto));
    };
    poner(pb_aparte, en_curso() ? numeroDe(11517, "F11  Apartar Venta") : numeroDe(11516, "F11  Ir a Ventas Apartadas"));
    poner(cb_posponer, en_curso() ? numeroDe(11514, " F5   Posponer Venta") : numeroDe(11515, " F5   Ir a Ventas Pospuestas"));
}

void w_ventas::f_aviso(Mensaje texto, const QString &valor) {
    st_error.f_aviso(idioma->f_get_item(texto, valor.isEmpty() ? QStringList() : QStringList {valor}));
}

void w_ventas::f_gastos() {
    if (en_curso()) return f_aviso({11591, "Termine la venta en curso antes de anotar un gasto."});
    ask("w_gastos");
    // Starts afresh without a question, as no sale was in progress, and drops a stored sale that
    // was on view.
    f_nueva_venta();
}

void w_ventas::f_albaran_entrada() {
    if (en_curso()) return f_aviso({11589, "Termine la venta en curso antes de dar entrada a un albarán."});
    // Without a positive number from the dialog the window stays as it was, including a stored
    // sale on view.
    if (ask("w_pre_asociar_albaran").number() > 0) reset();
}

void w_ventas::f_cambio_usuario() {
    // Where several users take turns, the next one logged in follows without a dialog. Below 1
    // nobody was found or chosen, and the same user again needs no change.
    const long usuario = on(VARIOS_USUARIOS) ? f_dame_siguiente_usuario(gv_key) : ask("w_cambio_usuario").number();
    if (usuario < 1 || usuario == gv_key) return;
    opened<w_main>()->f_usuario(usuario);
    uo_1.f_init(gv_key);
}

// Goes once round the list from the place after the given user. With {7, 0, 9} and user 7 it skips
// the 0 and gives 9; from 9 it wraps round to 7. A user who is alone gets himself back, which the
// caller ignores. An unknown user or an empty list gives 0, as `lugar` is then -1 and the loop
// never starts.
long w_ventas::f_dame_siguiente_usuario(long pl_usu_pk) {
    const qsizetype lugar = gla_usupk.indexOf(pl_usu_pk);
    const qsizetype cuantos = gla_usupk.size();
    for (qsizetype i = 1; lugar >= 0 && i <= cuantos; ++i)
        if (const long usuario = gla_usupk[(lugar + i) % cuantos]) return usuario;               // 0 stands for a user who has logged out
    return 0;
}
