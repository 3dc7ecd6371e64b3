/*
 * Works small dialogs of the counter with keys, as a cashier does, and checks what they show,
 * answer or store. begin() opens one by name, keys(), press() and scan() drive it, and answerOf(),
 * opened() or a query tells how it ended. Settings, rows and the answers to messages have to be in
 * place before the step that makes a dialog need them.
 */
#include "printing/printer.h"
#include "system/password.h"
#include "system/programs.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/dialog.h"
#include <QTemporaryDir>

/// What the window shows of a text, anywhere in it.
static bool shows(const Window &w, const QString &text) {
    // Hidden controls don't count, so a line that is only made invisible is as good as left out.
    return std::any_of(w.controls.begin(), w.controls.end(),
                       [&](const Control *control) { return control->visible() && control->text().contains(text); });
}

TEST(CounterHelp, LeavesOutTheKeysOfParkedSalesWhereThereAreNone) {
    for (const char *setting : {"0", "1", ""}) {
        kernel->f_set_descriptor(VENTAS_EN_ESPERA, setting);
        Window &w = begin("w_ayuda_ventas");
        for (const char *key : {"F4 - Anotar Gastos", "F12 - Entrada de albaranes"}) EXPECT_TRUE(shows(w, key)) << key;
        // Only "1" brings up the keys for parked sales; the other keys are expected under each
        // setting.
        EXPECT_EQ(shows(w, "F5 - "), QString("1") == setting);
        EXPECT_EQ(shows(w, "Ctrl + F2 - "), QString("1") == setting);
        press(Key::Esc, Modifiers::Shift);
        EXPECT_FALSE(opened("w_ayuda_ventas"));
    }
}

TEST(DocumentQuestion, IsAnsweredWithOneKey) {
    const struct { Key key; Modifiers with; long answer; } cases[] = {
        {Key::Esc, Modifiers::None, 0}, {Key::Enter, Modifiers::None, 0}, {Key::F1, Modifiers::None, 1}, {Key::F2, Modifiers::Ctrl, 2},
    };
    for (const auto &c : cases) {
        Window &w = begin("w_pregunta_facturar");
        // If the scan closed the question, the key after it would come too late to give 1 or 2.
        scan("2000000000015");                   // no answer
        press(c.key, c.with);
        EXPECT_EQ(answerOf(w).number(), c.answer);
    }
}

TEST(PriceKey, UnlocksHoweverItIsTyped) {
    const struct { QString stored; const char *typed; bool fits; } cases[] = {
        {hashPassword("OCHO Y MEDIA"), " Ocho y Media ", true},
        {hashPassword("OCHO Y MEDIA"), "ocho y  media", false},
        {hashPassword("OCHO Y MEDIA"), "", false},
        {"Ocho", "OCHO", true},                  // from before they were hashed
        {"Ocho", "ochos", false},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(c.typed);
        kernel->f_set_descriptor(CLAVE_PRECIOS, c.stored);
        Window &w = begin("w_cambiar_descuento");
        keys(QString(c.typed) + '\n');
        // A wrong key leaves the dialog waiting with the error, so it takes Esc to get the answer
        // 0. A right one has answered 1 with the line break alone.
        EXPECT_EQ(shows(w, "* ERROR *"), !c.fits);
        if (!c.fits) press(Key::Esc);
        EXPECT_EQ(answerOf(w).number(), c.fits);
    }
}

TEST(Expense, LeavesTheDrawerWithWhatItWasFor) {
    kernel->f_set_descriptor(CAJON_EN_GASTO, "0");
    begin("w_gastos");
    keys("Cinta de embalar\n\n\n");              // no amount yet
    EXPECT_TRUE(opened("w_gastos"));
    // The refused amount keeps the dialog open, and Shift+Tab goes back to the field to type
    // another.
    press(Key::Tab, Modifiers::Shift);
    keys("-12.5\n\n");                           // nor one below 0
    EXPECT_TRUE(opened("w_gastos"));
    press(Key::Tab, Modifiers::Shift);
    keys("12.5\n\n");
    EXPECT_FALSE(opened("w_gastos"));

    // The join finds a row only if the sale and its movement in the register were stored under the
    // same key.
    const Selected stored = sqlca.select(
        "SELECT tipov_pk, venca_importe, venca_efectivo, venca_base, venca_obs, tipooc_pk, cajad_importe, cajac_pk"
        " FROM ventas_cab JOIN caja_det USING (ven_pk, venca_alm) WHERE venca_alm = 1");
    ASSERT_EQ(stored.status(), SqlDone);
    // The 12.5 that was typed is booked as -12.5, and the base is the whole amount, so no tax is
    // split off.
    const Value expected[] = {5, Decimal("-12.5"), Decimal("-12.5"), Decimal("-12.5"), "Cinta de embalar", 7, Decimal("-12.5"), 1};
    for (int i = 0; i < 8; ++i) EXPECT_EQ(stored[i], expected[i]) << i;
}

TEST(Expense, IsntStoredWithoutAnOpenRegister) {
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:00'");
    begin("w_gastos");
    // The answer is prepared before the keys, because the message comes up while they are being
    // handled.
    answerMessage(1, "ninguna caja abierta");
    keys("Taxi\n8\n\n");
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab"), 0);
    press(Key::Esc);
    EXPECT_FALSE(opened("w_gastos"));
}

TEST(DeliveryNote, IsThatOfAnOrderSentToThisWarehouse) {
    // Two of the five are listed, 11 and 12. Order 13 goes to warehouse 2, 14 is still in state 1,
    // and 15 is kept out by its reference. Order 12 was placed by warehouse 2 but is sent to 1,
    // which is what counts.
    const struct { int order, warehouse, state; const char *reference; Value destination; } orders[] = {
        {11, 1, 2, "A-11", null},                // articles without sizes go to who ordered them
        {12, 2, 11, "A-12", 1},
        {13, 1, 4, "A-13", 2},
        {14, 1, 1, "A-14", 1},
        {15, 1, 2, "PEDIDO DE ARTICULOS MANUALES", 1},
    };
    for (const auto &o : orders) {
        sqlca.exec("INSERT INTO pedidos_cab (pecab_pk, pecab_alm, pro_pk, estped_pk, pecab_referencia, pedet_fechasal)"
                   " VALUES (?, ?, 2, ?, ?, '2026-05-04')", o.order, o.warehouse, o.state, o.reference);
        for (int line : {1, 2})
            sqlca.exec("INSERT INTO pedidos_det (pedet_pk, pecab_pk, pecab_alm, proa_pk, pedet_cant, pedet_precio, talla_pk, talla_alm)"
                       " VALUES (?, ?, ?, 2, 3, 8, 1, ?)", line, o.order, o.warehouse, o.destination);
    }
    QTemporaryDir papers;
    setPdfFolder(papers.path());
    Window &w = begin("w_pre_asociar_albaran");
    pressAlt(Key::I);
    const QString paper = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified();
    // Two lines of 3 pieces at 8 make 48,00 €. Counting exactly one match also catches a text that
    // is printed twice.
    for (const char *words : {"pedido 12", "TEXTILES LEVANTE, S.A.", "48,00 €"}) EXPECT_EQ(paper.count(words), 1) << qPrintable(paper);
    EXPECT_EQ(listOf(w).rowCount(), 2);
    answer("w_casarpedido");
    press(Key::Enter);
    EXPECT_EQ(answerOf(w).number(), 1);

    sqlca.exec("UPDATE pedidos_cab SET estped_pk = 3");
    answerMessage(1, "pendientes de recibir");
    // Called without begin(), which throws when no window is left; here that is the expected
    // outcome, as no order is in a state that gets listed.
    EXPECT_FALSE(show("w_pre_asociar_albaran"));
}
