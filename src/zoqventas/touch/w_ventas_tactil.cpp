/*
 * Builds the touch sale, wires its buttons to the operations on the ticket and keeps the display
 * in step with it. The constructor creates the grids of families, articles and tickets; open()
 * then applies the shop's settings, fills the grids and may load a waiting ticket. From there on,
 * touches change cabecera and lineas, and f_mostrar() redraws the ticket from these two. A timer
 * brings in what other screens have done, except while stored sales are looked at.
 */
#include "zoqventas/touch/w_ventas_tactil.h"
#include "system/files.h"
#include "values/mask.h"
#include "values/text.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/hay_caja.h"
#include "zoqventas/nvo_ventas.h"

static const Opens<w_ventas_tactil> opens {"w_ventas_tactil"};

static constexpr int verde = rgb(0, 122, 61), noche = rgb(33, 43, 54);

/// Whether a caption of this colour is lost on white and has to stand on blue. The eye takes green for the lightest, blue for the darkest.
static bool clara(int color) {
    // Red is in the lowest byte, then green, then blue.
    const int r = color & 255, g = color >> 8 & 255, b = color >> 16 & 255;
    // The sum runs from 0 to 2550 for white. Pure green gives 1785 and counts as light; pure red
    // gives 510 and pure blue 255, which don't.
    return 2 * r + 7 * g + b > 1500;
}

w_ventas_tactil::w_ventas_tactil() {
    change({.title = "TPV", .tag = "I:103#", .kind = Kind::Popup, .titleBar = false, .maximised = true});

    for (int n = 0; n < Columnas; ++n) {
        familias.push_back(std::make_unique<Mando>(*this, Face {.at = {1490 + n * 454, 8, 446, 344}, .size = -10, .color = 16777215}));
        familias[n]->clicked = [this, n] { f_familia(n); };
    }
    for (int n = 0; n < Columnas * Filas; ++n) {
        // Remainder and quotient turn the number into column and row: button 9 is in column 2 of
        // row 1, at 1490 + 2 * 454 = 2398 and 360 + 456 = 816. The last row begins at 2184, where
        // uo_2 lies over it.
        articulos.push_back(std::make_unique<uo_boton_tactil>(*this, Face {.at = {1490 + n % Columnas * 454, 360 + n / Columnas * 456, 446,
                                                                                  448}}));
        // The reference stays valid while the vector grows, because the vector moves only the
        // pointers and not the buttons. A button without an article that can be touched is the one
        // that leads to the next page.
        articulos[n]->ue_clicked = [this, &boton = *articulos[n]] {
            uo_1.f_beep();
            boton.il_art_pk > 0 ? f_tocar_articulo(boton.il_art_pk) : f_botonera_articulos(il_familia_actual, il_siguiente);
        };
    }
    // One button more than Tickets is made; the extra one is narrower and leads on to further
    // tickets.
    for (int n = 0; n <= Tickets; ++n) {
        const bool sigue = n == Tickets;
        tickets.push_back(std::make_unique<Mando>(*this, Face {.at = {9 + n * 320, 1464, sigue ? 178 : 312, 264}, .size = -10}));
        if (sigue) tickets[n]->setFile("recursos\\botontpvsiguiente.gif");
        tickets[n]->clicked = [this, n] { f_ticket(n); };
    }
    uo_2.ue_articulo = [this](long art_pk, bool en_su_lugar) { f_relacionado(art_pk, en_su_lugar); };

    const std::pair<Mando *, void (w_ventas_tactil::*)()> mandos[] = {
        {&p_9, &w_ventas_tactil::f_mesa}, {&p_tarifa, &w_ventas_tactil::f_cambia_tarifa}, {&p_reabrir, &w_ventas_tactil::f_reabrir},
        {&p_reimprimir, &w_ventas_tactil::f_reimprimir}, {&p_6, &w_ventas_tactil::f_deshacer}, {&p_7, &w_ventas_tactil::f_especiales},
        {&p_3, &w_ventas_tactil::f_cliente}};
    for (const auto &[mando, hace] : mandos) mando->clicked = [this, hace] { (this->*hace)(); };
    p_8.clicked = [this] { leave(); };
    // A new ticket is begun only if the old one could be left; otherwise it stays on the screen.
    p_aparcar.clicked = [this] { if (f_aparcar_ticket()) f_nuevo(); };
    p_ultimas.clicked = [this] { f_muestra_tickets(Lista::Ultimos); };
    p_bloc.clicked = [this] { f_muestra_tickets(Lista::Abiertos); };
    p_web.clicked = [this] {
        uo_3.setVisible(!uo_3.visible());
        uo_3.toFront();                          // over the related articles, too
    };
    p_1.clicked = [this] { f_cobrar(Papel::Ninguno); };
    p_2.clicked = [this] { f_cobrar(Papel::Ticket); };
    p_cambiar.clicked = [this] { f_cambiar_precio(); };
    // This assigns mouseDown, while the next loop adds to it. The other way round, the marking of
    // the functions would be lost. Buttons created after this loop would stay silent.
    for (Control *control : controls)            // each touch is heard
        if (auto *mando = dynamic_cast<Mando *>(control)) mando->mouseDown = [this] { uo_1.f_beep(); };
    for (Mando *mando : {&p_cambiar, &p_reabrir, &p_aparcar, &p_reimprimir, &p_6, &p_7, &p_3, &p_2, &p_1, &p_tarifa, &p_web})
        mando->mouseDown += [this, mando] { f_marcar(*mando); };

    dw_comanda.clicked = [this](long linea) {
        if (linea < 1) return;                   // beside the lines: what the keypad holds stays
        elegida = linea == elegida ? 0 : linea;                  // a line that is touched again isn't chosen any more
        dw_comanda.selectRow(0, false);
        dw_comanda.f_select_row(elegida);
        uo_1.f_set_modo(elegida > 0);
    };
    // The pending operation is cleared as it is read, so that it can't count again for a later
    // key. Anything but Sumar takes one away.
    uo_1.ue_actualiza = [this] { f_cantidad(std::exchange(uo_1.ll_operacion, uo_numerico::Ninguna) == uo_numerico::Sumar ? 1 : -1); };
    uo_1.ue_cambio_precio = [this] { f_precio(uo_1.id_resultado); };
    uo_1.ue_importe_entregado = [this] { f_importe_entregado(uo_1.id_resultado); };
    uo_1.ue_abrir_cajon = [this] { invo_log.f_add_log("Apertura del cajón"); };
}

void w_ventas_tactil::open() {
    // This comes before anything is set up or logged. close() relies on it: a window that was
    // never visible logs no closing either.
    if (!f_hay_caja()) return leave();
    w_raiz::open();
    invo_log.f_add_log("ABRO Ventas Tactil");

    const int color_fondo = int(numberOf(COLOR_DE_FONDO));
    const int color_letra = int(numberOf(COLOR_DE_LETRA));
    setBackground(color_fondo);
    uo_1.setBackground(color_fondo);
    for (Mando *mando : {&p_8, &p_9, &p_ultimas, &p_bloc, &p_tarifa, &p_web, &p_cambiar, &p_reabrir, &p_aparcar, &p_reimprimir, &p_6, &p_7,
                         &p_3}) {
        mando->setColor(color_letra);
        if (clara(color_letra)) mando->setBackground(Azul);
    }
    for (Mando *cobro : {&p_1, &p_2}) cobro->change({.color = 16777215, .background = verde});
    uo_1.il_frecuencia_beep = numberOf(TONO_TECLAS);
    // Without several price lists, or with a negative setting, tickets begin with 0, which means
    // none.
    il_tarifa_inicial = on(VARIAS_TARIFAS) ? std::max(0L, numberOf(TARIFA_TACTIL)) : 0;

    p_tarifa.setVisible(on(VARIAS_TARIFAS));
    p_web.setVisible(on(BOTON_WEB));
    ds_familias.setFilter("isnull(famart_visible) or famart_visible <> 0");
    ds_familias.setSort("famart_pk A");
    ds_familias.retrieve();
    f_botonera_familias();
    // This has to be known before the articles are laid out, since the best sellers take the first
    // row from them.
    ib_mas_vendidos = on(MAS_VENDIDOS);
    if (ib_mas_vendidos) f_botonera_primera();
    // Begins with the lowest-numbered visible family that has at least one article with estart_pk
    // 1, so that the first page isn't an empty family.
    f_botonera_articulos(sqlca.value("SELECT min(famart_pk) FROM articulos JOIN fam_articulo USING (famart_pk)"
                                          " WHERE estart_pk = 1 AND ifnull(famart_visible, 1) <> 0").toLong());

    f_muestra_tickets(Lista::Abiertos);
    // The list must be loaded first, as its rows tell whether anything waits. After the warning
    // the first of them is put on the screen.
    if (on(AVISO_TICKETS) && ids_tickets.rowCount() > 0) {
        showWarning({11424, "Hay tickets pendientes de cobro."});
        f_cargar_venta(ids_tickets.item(1, "ticket").toLong());
    }
    startTimer(10);
}

/// Shows the tickets that other screens have opened, changed or closed.
void w_ventas_tactil::timer() {
    // The buttons show past sales then, and a refresh would put the open tickets in their place.
    if (ib_ultimas) return;
    f_refrescar();
    f_listar();
}

// The window stays open when something of the ticket couldn't be stored.
bool w_ventas_tactil::closequery() { return f_aparcar_ticket(); }
void w_ventas_tactil::close() { if (visible()) invo_log.f_add_log("CIERRO Ventas Tactil"); }    // not when it left while opening

/// Shows the second picture of the function touched last, where the shop has one.
void w_ventas_tactil::f_marcar(Mando &mando) {
    // The old picture goes back before the new one is remembered. When the same button is touched
    // twice, its second picture would otherwise be kept as its first.
    if (marcado) marcado->setFile(is_sin_marcar);
    marcado = &mando;
    is_sin_marcar = mando.file();
    if (const QString segunda = QString(is_sin_marcar).replace(".gif", "n.gif"); fileExists(segunda)) mando.setFile(segunda);
}

/// Shares the upper edge among the functions that the shop uses.
void w_ventas_tactil::f_repartir() {
    std::vector<Control *> arriba;
    for (Control *mando : std::initializer_list<Control *> {&p_8, &p_9, &p_ultimas, &p_bloc, &p_tarifa, &p_web})
        if (mando->visible()) arriba.push_back(mando);
    // With six visible buttons each gets 1466 / 6 = 244, of which 8 are the gap; with four it is
    // 366. At least one has to be visible, or this divides by zero.
    const int ancho = 1466 / int(arriba.size());
    int x = 9;
    for (Control *mando : arriba) {
        mando->resize(ancho - 8, mando->height());
        mando->move(x, mando->y());
        x += ancho;
    }
}

void w_ventas_tactil::f_aviso(Mensaje texto, const QString &valor) {
    uo_1.f_set_cero();                           // digits that nobody sees would count for the next article
    uo_1.sle_1.setText(idioma->f_get_item(texto, valor.isEmpty() ? QStringList() : QStringList {valor}));
}

void w_ventas_tactil::f_total(Mensaje rotulo, const Decimal &importe, Total como) {
    st_total.setText(idioma->getitem(rotulo));
    sle_1.setText(shown(importe, "###,##0.00") + " €");
    // The background alone tells the states apart: green for money received or to be given back,
    // dark for what is still to be paid.
    st_fondo.setBackground(como == Total::Cobrado ? verde : noche);
}

/// Shows what has to be given back of a ticket that had been paid before it was reopened
void w_ventas_tactil::f_devolver(const Decimal &cobrado) {
    if (cobrado > 0) f_total({15530, "Devolver"}, cobrado, Total::Cobrado);
}

/// Shows the ticket at hand as it stands.
void w_ventas_tactil::f_mostrar() {
    dw_comanda.reset();
    // Starts anew with each redraw and goes through the lines in order. The amount shown is what
    // sumar() returns, not the line's own importe.
    Centimos hasta;
    for (const Row linea : lineas)
        dw_comanda.row(dw_comanda.insertRow()).set("cantidad", linea["vendet_cant"]).set("articulo", linea["descripcion"])
            .set("precio", linea["preciodto"]).set("importe", hasta.sumar(linea["importe"]));
    // The reset above has dropped the selection, so the chosen line is marked again.
    dw_comanda.f_select_row(elegida);
    f_total({11076, "TOTAL"}, cabecera.total, Total::Pendiente);
    p_9.setText(ib_ultimas ? f_lugar(0) : f_lugar(cabecera.mesa));
    const QString cliente = registrado(cabecera.cliente) ? gnvo_clientes->f_nombre_cliente(cabecera.cliente) : QString("");
    // A single ampersand in a button's caption marks a shortcut key and isn't shown; doubled, "A &
    // B" appears as written. A customer without a name gets the same caption as none.
    p_3.setText(cliente.isEmpty() ? idioma->getitem({11618, "ASIGNAR CLIENTE"}) : QString(cliente).replace('&', "&&"));
    f_listar();
}
