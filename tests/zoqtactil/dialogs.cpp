/*
 * Drives the touch dialogs as a finger would: open a window, find controls by label or class, tap
 * keys, then check the answer handed back or the rows booked. The helpers at the top throw a Fault
 * when something can't be found, which ends the test with a readable reason. For nested dialogs a
 * handler is registered with drive before the click that opens them. Settings are written with
 * f_set_descriptor before the windows that depend on them are opened.
 */
#include "shop.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqtactil/uo_salon.h"
#include "zoqtactil/uo_teclado.h"
#include "zoqventas/nvo_ventas.h"
#include "zoqventas/touch/str_especial.h"
#include "zoqventas/touch/uo_boton_tactil.h"

/// Opens one of the dialogs that have no header, with what the sale window would give it.
static Window &begin(const char *name, const Any &parameter = {}) {
    // A window that closes during its own opening leaves no pointer. That becomes a Fault here, so
    // callers can use the reference without checking it.
    Window *window = show(name, parameter);
    if (!window) throw Fault("it closed itself while opening");
    settle();
    return *window;
}

/// A button by what it says, anywhere in a window.
static Control &button(const Container &in, const QString &text) {
    // Searches visible command buttons of the window and visible controls one level down in its
    // panels. The keyboard is skipped, as its keys could match a short label. Comparing the
    // beginning lets "MESA 2" match "MESA 2\n12,50 €"; the first match wins, so the text must be
    // long enough to tell buttons apart.
    for (Control *control : in.controls) {
        if (control->visible() && dynamic_cast<CommandButton *>(control) && control->text().remove('&').startsWith(text)) return *control;
        if (auto *panel = dynamic_cast<Panel *>(control); panel && control->visible() && !dynamic_cast<uo_teclado *>(control))
            for (Control *inner : panel->controls) if (inner->visible() && inner->text().remove('&').startsWith(text)) return *inner;
    }
    throw Fault("no button " + text.toStdString());
}
// Returns the first control of class C in the window's order and doesn't look into panels. Where a
// window has several of a class, the others must be found by a loop.
template <class C> static C &part(const Container &in) {
    for (Control *control : in.controls) if (auto *found = dynamic_cast<C *>(control)) return *found;
    throw Fault("it has no such control");
}
// The taps go to whatever control has the focus, so the caller has to see to that first.
static void touch(const Window &window, const QString &keys) { for (QChar key : keys) click(part<uo_teclado>(window).f_tecla(key)); }

TEST(TouchDrawer, BooksWhatIsPutInAndTakenOut) {
    // The sign is the direction of the money: 12.5 put in is booked as 12.5, taken out as -12.5.
    const struct { const char *dialog; int kind, sign; } cases[] = {{"w_entrada_tactil", A_CUENTA, 1}, {"w_gastos_tactil", GASTO, -1}};
    // Compared again after both dialogs, when 12.5 and -12.5 must have cancelled out.
    const Decimal before = gnvo_caja->f_resumencaja({gi_numcaja, 1}).en_caja();
    for (const auto &c : cases) {
        SCOPED_TRACE(c.dialog);
        Window &w = begin(c.dialog);
        EXPECT_TRUE(part<DropDownList>(w).hasFocus());
        click(button(w, "Aceptar"));             // no amount yet
        EXPECT_TRUE(opened(c.dialog));
        type(part<DropDownList>(w), QString(300, 'x'));          // as long as it can be stored
        EXPECT_EQ(part<DropDownList>(w).text().size(), 255);
        part<DropDownList>(w).setText("");
        // Keys are looked up by their capital letters, but the keyboard writes small ones, so
        // "pan" is what gets stored.
        touch(w, "PAN");
        type(part<EditMask>(w), "-12,5");
        click(button(w, "Aceptar"));             // nothing below 0 is booked
        EXPECT_TRUE(opened(c.dialog));
        // The refused amount is still in the field; selecting it makes the tapped digits replace
        // it.
        part<EditMask>(w).selectAll();
        touch(w, "12,5");
        click(button(w, "Aceptar"));
        EXPECT_FALSE(opened(c.dialog));
        // The join finds a row just when the booking is in both tables under the same key and
        // warehouse.
        const Selected line = sqlca.select("SELECT venca_importe, venca_efectivo, venca_obs, tipooc_pk, cajad_importe FROM ventas_cab"
                                           " JOIN caja_det USING (ven_pk, venca_alm)"
                                           " WHERE tipov_pk = ?", c.kind);
        ASSERT_EQ(line.status(), SqlDone);
        EXPECT_EQ(line[0], Decimal("12.5") * c.sign);
        EXPECT_EQ(line[1], line[0]);
        EXPECT_EQ(line[2].text(), "pan");
        EXPECT_EQ(line[3], c.kind + 2);
        EXPECT_EQ(line[4], line[0]);
        Window &again = begin(c.dialog);
        // The earlier text is offered again in the dialog it was entered in. The second dialog
        // would list two if they shared their texts.
        EXPECT_EQ(part<DropDownList>(again).totalItems(), 1);    // each its own
        EXPECT_EQ(part<DropDownList>(again).text(), "");
        again.leave();
    }
    EXPECT_EQ(gnvo_caja->f_resumencaja({gi_numcaja, 1}).en_caja(), before);
}

TEST(SpecialOperations, NeedATicketOrNot) {
    // Opened without a sale: what needs a ticket is disabled, while taking money out stays
    // possible.
    Window &empty = begin("w_especial");
    EXPECT_FALSE(button(empty, "ANULAR").enabled());
    EXPECT_TRUE(button(empty, "SALIDA").enabled());
    click(button(empty, "Salir"));
    EXPECT_FALSE(answerOf(empty));

    Window &w = begin("w_especial", str_venta {.total = 10});
    click(button(w, "IMPAGADO"));
    const Reply reply = answerOf(w);
    ASSERT_TRUE(reply.as<str_especial>());
    EXPECT_EQ(reply.as<str_especial>()->operacion, str_especial::Impagado);

    Window &cancelled = begin("w_especial", str_venta {.total = 10});
    // The click on APUNTE opens the debt dialog, so its handler must be waiting. Cancelling there
    // closes the outer dialog too, with an empty answer.
    drive("w_deuda_cliente_tactil", [](Window &debt) { click(button(debt, "Cancelar")); });
    click(button(cancelled, "APUNTE"));
    EXPECT_FALSE(opened("w_especial"));
    EXPECT_FALSE(answerOf(cancelled));
}

TEST(TouchScreens, LetNobodySellWhoMayNot) {
    // Takes the permission from every profile, so it doesn't matter who is logged in.
    sqlca.exec("DELETE FROM perm_perf WHERE per_pk = (SELECT per_pk FROM permisos WHERE per_nombre = 'tpv_tpv')");
    answerMessage(1, "No tiene permisos");
    click(button(begin("w_fondo_tactil"), "PANTALLA"));
    EXPECT_FALSE(opened("w_ventas_tactil"));
}

TEST(TouchScreens, BringAKeyboardForWhatIsTyped) {
    // With this setting on, the dialogs must contain a keyboard; otherwise touch throws for lack
    // of one.
    kernel->f_set_descriptor(TACTIL, "1");
    for (const char *dialog : {"w_encargado", "w_cambio_usuario", "w_limitecaja", "w_buscacliente"}) {
        Window &w = begin(dialog);
        touch(w, "7");
        // Looks at the window's own controls and not inside the keyboard, whose key 7 would
        // otherwise make the check pass.
        EXPECT_TRUE(std::ranges::any_of(w.controls, [](const Control *control) { return control->text().contains('7'); })) << dialog;
        w.leave();
        settle();
    }
}

TEST(TouchScreens, TakeTheChosenCustomerWithAButton) {
    kernel->f_set_descriptor(TACTIL, "1");
    Window &w = begin("w_buscacliente");
    touch(w, "LUNA");
    click(button(w, "Buscar"));
    // No row is picked by hand: after the search the customer found is already the chosen one. The
    // answer is text because its leading zero matters.
    click(button(w, "Aceptar"));
    EXPECT_EQ(answerOf(w).text(), "010003");
}

TEST(ParkedTickets, ShowWhatTheyAreMadeOf) {
    // The lines hold prices for one piece: 2 x 12.10 + 2 x 1.10 = 26.40, the amount of the ticket.
    sqlca.exec("INSERT INTO ventas_temp (ven_pk2, vente_mesa, vente_importe) VALUES (7, 4, 26.40)");
    sqlca.exec("INSERT INTO ventas_det_temp (ventemp_pk, ven_pk2, art_pk, ventemp_cant, ventemp_importe) VALUES (1, 7, 1, 2, 12.10),"
               " (2, 7, 3, 2, 1.10)");
    Window &w = begin("w_tickets_aparcados");
    std::vector<uvo_dw_padre *> lists;
    // Both lists have the same class, so they are told apart by their order: tickets first, then
    // the lines of the chosen ticket.
    for (Control *control : w.controls) if (auto *list = dynamic_cast<uvo_dw_padre *>(control)) lists.push_back(list);
    ASSERT_EQ(lists.size(), 2);
    click(*lists[0], 1);
    const auto total = [&](const char *name) { return lists[1]->value(name).number(); };
    EXPECT_EQ(total("total"), Decimal("26.4"));
    // 24.20 less 21 percent tax is 20 and 2.20 less 10 percent is 2, together 22, which leaves
    // 4.40 of tax.
    EXPECT_EQ(total("base"), 22);
    EXPECT_EQ(total("iva"), Decimal("4.4"));
    click(button(w, "Aceptar"));
    EXPECT_EQ(answerOf(w).number(), 7);
}

TEST(ReceiptQuestion, IsAnsweredWithAKeyToo) {
    for (const Key key : {Key::Enter, Key::Esc}) {
        Window &w = begin("w_pregunta_imprimir");
        press(key);
        EXPECT_EQ(answerOf(w).number(), key == Key::Enter);
    }
}

TEST(CustomerDebt, AsksForACustomerWhoMayOweIt) {
    kernel->f_set_descriptor(VIGILAR_DEUDA, "1");
    // Of 30.25 at most 20 may stay unpaid. Paying nothing is refused; paying 10.25 leaves exactly
    // 20, which is still allowed.
    kernel->f_set_descriptor(DEUDA_MAXIMA, "20");
    kernel->f_set_descriptor(DEUDA_SIN_LIMITE, "0");
    Window &w = begin("w_deuda_cliente_tactil", str_venta {.total = Decimal("30.25")});
    answerMessage(1, "Elija un cliente");
    click(button(w, "Aceptar"));
    keys("maría garcía");                        // in any order
    answerMessage(1, "límite de deuda");
    click(button(w, "Aceptar"));
    touch(w, "10,25");
    click(button(w, "Aceptar"));
    const Reply reply = answerOf(w);
    ASSERT_TRUE(reply.as<str_especial>());
    EXPECT_EQ(reply.as<str_especial>()->cliente, (ShopKey {2, 1}));
    EXPECT_EQ(reply.as<str_especial>()->entrega, Decimal("10.25"));
}

TEST(FloorPlan, IsLaidOutByHandAndShowsWhatEachTableOwes) {
    // Runs inside the click on "Aceptar" further down, which opens the designer. The 5 places it
    // expects are the 3 tables and 2 bar seats entered there.
    drive("w_config_salon", [](Window &designer) {
        auto &room = part<uo_salon>(designer);
        long shown = 0;
        for (const auto &place : room.sitios) shown += place->visible();
        EXPECT_EQ(shown, 5);
        room.sitios.back()->setVisible(false);
        room.sitios[10]->f_poner(1003, 1500);    // table 1
        click(button(designer, "Aceptar"));
    });
    Window &w = begin("w_config_salon_previo");
    int next = 0;
    // The first field counts tables and the second bar seats, so their order among the controls
    // matters.
    for (Control *control : w.controls) if (auto *count = dynamic_cast<EditMask *>(control)) count->setText(next++ ? "2" : "3");
    click(button(w, "Aceptar"));
    EXPECT_FALSE(opened("w_config_salon_previo"));
    // Bar seats are stored with negative keys and tables with positive ones, which keeps both in
    // one table.
    EXPECT_EQ(sqlca.value("SELECT group_concat(salon_pk ORDER BY salon_pk) FROM salon").text(), "-2,-1,1,2,3");
    // The position may differ by less than 3 units from the one that was set.
    EXPECT_EQ(sqlca.value("SELECT abs(x - 1003) < 3 AND abs(y - 1500) < 3 FROM salon WHERE salon_pk = 1"), 1);

    // A ticket belongs to a place by the same signed number: 2 is table 2, -1 the first bar seat.
    // A place without a ticket shows its name alone.
    sqlca.exec("INSERT INTO ventas_temp (ven_pk2, vente_mesa, vente_importe) VALUES (1, 2, 12.5), (2, -1, 3)");
    Window &room = begin("w_salon");
    EXPECT_EQ(button(room, "MESA 2").text(), "MESA 2\n12,50 €");
    EXPECT_EQ(button(room, "MESA 3").text(), "MESA 3");
    click(button(room, "BARRA 1"));
    EXPECT_EQ(answerOf(room).number(), -1);
}

TEST(FloorPlan, LeavesATableUnderTheFingerThatDragsIt) {
    screenSize(1920, 1080);
    // One table and no bar seats. Table 1 is still at index 10, so the index doesn't depend on how
    // many seats were asked for.
    Window &designer = begin("w_config_salon", str_parametros_ventana {{"1", "0"}});
    Sitio &table = *part<uo_salon>(designer).sitios[10];
    const int x = table.x(), y = table.y();
    drag(table, 2000, 1000);
    // On this screen size the table must move as far as the finger, within 5 units.
    EXPECT_NEAR(table.x() - x, 2000, 5);
    EXPECT_NEAR(table.y() - y, 1000, 5);
}

namespace {
class w_fila : public Window {
public:
    w_fila() {
        change({.width = 2700, .height = 700});
        // Packs both arguments into one number: -3 means article 3 with cambia set, 3 the same
        // article without it.
        uo_1.ue_articulo = [this](long articulo, bool cambia) { touched << (cambia ? -articulo : articulo); };
    }
    uo_fila_tactil uo_1 {*this, {.at = {20, 20}}};
    QList<long> touched;
};
const Opens<w_fila> opens {"w_fila"};
} // namespace

TEST(ArticleButton, AlwaysSaysWhatItSells) {
    // Counts through the on and off states of three settings, one bit for each. With 5, binary
    // 101, picture and price are on and the name is off, yet the name must still be readable; the
    // same holds for 0, with everything off.
    for (int shown = 0; shown < 8; ++shown) {
        const Descriptor settings[] = {IMAGEN_EN_BOTON, NOMBRE_EN_BOTON, PRECIO_EN_BOTON};
        for (int n = 0; n < 3; ++n) kernel->f_set_descriptor(settings[n], shown >> n & 1 ? "1" : "0");
        uo_boton_tactil &button = start<w_fila>().uo_1.uo_1;
        button.f_init(1);
        EXPECT_TRUE(std::ranges::any_of(button.controls,
                                        [](const Control *part) { return part->visible() && part->text().startsWith("Camiseta"); }))
            << shown;
    }
}

TEST(RelatedArticles, TakeThePlaceOfTheLastOneAndThenFollowIt) {
    kernel->f_set_descriptor(NOMBRE_EN_BOTON, "1");
    kernel->f_set_descriptor(PRECIO_EN_BOTON, "1");
    // A relation works in both directions: article 1 is on the left of the first row and on the
    // right of the second, so it gets 2 and 3. Article 4 has none, and the row stays hidden.
    sqlca.exec("INSERT INTO relacion_articulos (relart_pk, art_pk1, art_pk2) VALUES (1, 1, 2), (2, 3, 1), (3, 2, 3)");
    auto &w = start<w_fila>();
    EXPECT_FALSE(w.uo_1.f_init(4));
    EXPECT_FALSE(w.uo_1.visible());
    ASSERT_TRUE(w.uo_1.f_init(1));
    EXPECT_FALSE(w.uo_1.uo_3.visible());
    click(w.uo_1.uo_2.pb_1);
    click(w.uo_1.uo_1.st_1);
    // The first touch reports article 3 with cambia set, the second article 2 without it.
    EXPECT_EQ(w.touched, (QList<long> {-3, 2}));
    EXPECT_EQ(w.uo_1.uo_1.st_1.text(), shown(sqlca.value("SELECT art_pvp FROM articulos WHERE art_pk = 2"), "###,##0.00") + " €");

    sqlca.exec("INSERT INTO tarifas (tari_pk, titar_pk, art_pk, tari_pvp) VALUES (1, 7, 2, 1.25)");
    w.uo_1.uo_1.f_set_tipo_tarifa(7);
    EXPECT_EQ(w.uo_1.uo_1.st_1.text(), "1,25 €");
    // Article 3 has no price in list 7; the button must not turn that into a price of zero.
    w.uo_1.uo_2.f_set_tipo_tarifa(7);            // not in that list
    EXPECT_NE(w.uo_1.uo_2.st_1.text(), "0,00 €");
}
