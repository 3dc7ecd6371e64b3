/*
 * Works w_mantenimiento_simple with keys and clicks, then reads tipo_iva directly to see what has
 * really been saved. Changes collect in dw_1 until cb_guardar writes them, or until the question
 * on leaving is answered; pb_1 drops them. Four types are stored at the start, and the tests count
 * from there. Expected messages have to be lined up with answerMessage before the step that brings
 * them.
 */
#include "shop.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"
#include "zoqmultileng/nvo_multileng.h"

// The maintenance window of small tables, as users meet it: the VAT types.

class Maintenance : public testing::Test {
protected:
    w_mantenimiento_simple &w = startAs<w_mantenimiento_simple>(show("w_tipos_iva"));
    Maintenance() { settle(); }
    bool isOpen() { return opened("w_tipos_iva"); }
    // The first argument goes into the statement as an SQL expression, the key as a bound value. A
    // row that doesn't exist gives an empty text, which is how the tests recognize a deleted one.
    static QString stored(const QString &what, long key) {
        return sqlca.value("SELECT " + what + " FROM tipo_iva WHERE iva_pk = ?", key).text();
    }
    static long count() { return sqlca.value("SELECT count(*) FROM tipo_iva").toLong(); }
};

TEST_F(Maintenance, WorksWithTheKeyboardAlone) {
    for (int row = 1; row <= 9; ++row) press(Key::Down);         // past the last row a new one begins, and no other while it is empty
    // Enter leads from field to field, and the comma is the decimal sign. The surcharge is reached
    // but left empty.
    keys("LUJO\n33,00\n");
    // Two presses, from row 5 to row 3. Alt+E deletes that row, and Alt+G saves the deletion
    // together with the new type, so the count is 4 again.
    for (int row = 5; row > 3; --row) press(Key::Up);
    pressAlt(Key::E);
    pressAlt(Key::G);
    EXPECT_EQ(stored("concat_ws(' ', iva_desc, iva_valor, iva_recargo)", 5), "LUJO 33.000 0.000") << "what has no surcharge has one of 0";
    EXPECT_EQ(stored("iva_desc", 3), "");
    EXPECT_EQ(count(), 4);
    w.dw_1.setFocus();
    pressAlt(Key::V);                            // leads nowhere, and types nothing
    press(Key::Esc);
    EXPECT_FALSE(isOpen());
}

TEST_F(Maintenance, WorksWithTheMouseAlone) {
    click(w.dw_1, 2, "iva_desc");
    click(w.cb_eliminar);
    // Row 1 is still type 1; the deleted row was below it. The Delete key empties the surcharge,
    // which is then saved as 0.
    click(w.dw_1, 1, "iva_recargo");
    press(Key::Delete);
    click(w.cb_insertar);
    keys("LUJO");
    click(w.cb_insertar);
    answerMessage(1, "siguen con el IVA de antes");
    click(w.cb_guardar);
    EXPECT_EQ(stored("iva_desc", 5), "LUJO");
    EXPECT_EQ(stored("round(iva_recargo)", 1), "0");
    EXPECT_EQ(count(), 4) << "a row into which nothing was typed is none";
    EXPECT_EQ(stored("iva_pk", 2), "");
    click(w.pb_1);
    EXPECT_FALSE(isOpen());
}

TEST_F(Maintenance, AsksBeforeChangesAreLost) {
    // Button 3 stays, 2 leaves without saving, 1 saves and leaves. Saving comes last because it
    // empties the table, and the other rounds need its four rows.
    const struct { int answer; bool stays; long rows; } cases[] = {{3, true, 4}, {2, false, 4}, {1, false, 0}};
    for (const auto &c : cases) {
        auto &window = startAs<w_mantenimiento_simple>(show("w_tipos_iva"));
        while (window.dw_1.rowCount()) click(window.cb_eliminar);                // a list that has become empty asks like any other
        answerMessage(c.answer, idioma->getitem(10133));
        window.leave();
        EXPECT_EQ(isOpen(), c.stays);
        EXPECT_EQ(count(), c.rows);
    }
}

TEST_F(Maintenance, CancellingDropsChangesWithoutAQuestion) {
    edit(w.dw_1, 1, "iva_desc", "OTRO");
    // No answer is lined up: unlike leave(), the button takes the loss of changes as intended.
    click(w.pb_1);
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(stored("iva_desc", 1), "GENERAL");
}

TEST_F(Maintenance, LeavesAloneWhatAnotherTillChanged) {
    edit(w.dw_1, 1, "iva_desc", "NORMAL");
    click(w.cb_insertar);
    keys("LUJO");
    // Another column of the row that is being edited here. The save has to write just the changed
    // name, or it would put the old rate back.
    sqlca.exec("UPDATE tipo_iva SET iva_valor = 22 WHERE iva_pk = 1");
    // Takes key 5 after LUJO was typed but before it is saved. LUJO gets 6, so the window fetches
    // its keys on saving and not when a row is inserted.
    sqlca.exec("INSERT INTO tipo_iva (iva_pk, iva_desc) VALUES (?, 'DEL OTRO')", indices->f_get_pk("tipo_iva"));
    click(w.cb_guardar);
    EXPECT_EQ(stored("concat_ws(' ', iva_desc, iva_valor)", 1), "NORMAL 22.000");
    EXPECT_EQ(stored("iva_desc", 5), "DEL OTRO");
    EXPECT_EQ(stored("iva_desc", 6), "LUJO");
}

TEST_F(Maintenance, ANewRateNamesTheFamiliesThatKeepTheOldOne) {
    edit(w.dw_1, 1, "iva_valor", "22");
    // Type 1 is used by these three families, which don't follow the change by themselves.
    answerMessage(1, "siguen con el IVA de antes. Elija en cada una el nuevo:\n\nARTÍCULOS DADOS DE BAJA, GENERAL, ROPA");
    click(w.cb_guardar);
    EXPECT_EQ(stored("iva_valor", 1), "22");
    edit(w.dw_1, 1, "iva_desc", "NORMAL");       // no rate
    click(w.cb_guardar);
    EXPECT_EQ(stored("iva_desc", 1), "NORMAL");
}

TEST_F(Maintenance, AFailedSaveIsToldAndKeepsEverythingPending) {
    click(w.cb_insertar);
    keys("LUJO\t");
    edit(w.dw_1, 1, "iva_desc", "NORMAL");
    // Without its counter the new row gets no key, so the whole save fails, including the change
    // of name that would have been possible alone.
    sqlca.exec("DELETE FROM indices WHERE indi_tabla = 'tipo_iva'");
    // Fails first by the button and then by leaving, which asks beforehand. Both times the window
    // stays open with the new and the changed row pending.
    for (bool closing : {false, true}) {
        if (closing) answerMessage(1, idioma->getitem(10133));
        answerMessage(1, idioma->getitem(11394));
        if (closing) w.leave(); else click(w.cb_guardar);
        EXPECT_TRUE(isOpen());
        EXPECT_EQ(count(), 4);
        EXPECT_EQ(stored("iva_desc", 1), "GENERAL");
        EXPECT_EQ(w.dw_1.changedCount(), 2);
    }
    dataErrors();
    // With the counter back, the same pending changes can be saved without typing anything again.
    sqlca.exec("INSERT INTO indices VALUES ('tipo_iva', 5, 'iva_pk')");
    click(w.cb_guardar);
    EXPECT_EQ(stored("iva_desc", 5), "LUJO");
    EXPECT_EQ(stored("iva_desc", 1), "NORMAL");
}

TEST_F(Maintenance, IsOpenedForAnyLayout) {
    w.leave();
    // The first text becomes the title, the second names the layout to show.
    const str_parametros_ventana dado {{"Estaciones", "ds_temporada"}};
    auto &otra = start<w_mantenimiento_simple>(dado);
    EXPECT_EQ(otra.title(), "Estaciones");
    EXPECT_EQ(otra.dw_1.layoutName(), "ds_temporada");
}
