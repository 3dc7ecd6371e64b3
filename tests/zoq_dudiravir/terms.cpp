/*
 * Drives the window of payment terms and checks what it stores in pag_terminos and
 * pag_condiciones. One grid, dw_1, holds the terms on the first tab and the instalments of the
 * chosen term on the second, so a column name has to fit the tab that is open. Answers to messages
 * are queued before the step that asks.
 */
#include "shop.h"
#include "zoq_dudiravir/nvo_seg_cobpag.h"
#include "zoqkernel/windows/w_mantenimiento_doble.h"

class PaymentTerms : public testing::Test {
protected:
    w_mantenimiento_doble &w = startAs<w_mantenimiento_doble>(show("w_terminos_cobpag"));
    PaymentTerms() { settle(); }
    void at(const char *code) { click(w.dw_1, w.dw_1.find(QString("pag_term_cod = '%1'").arg(code)), "pag_term_desc"); }
    // Joins code, number, offset, unit (1 for months, 2 for days), percentage and fixed day of
    // each instalment; concat_ws leaves out what is NULL.
    static QString instalments(const char *code) {
        return sqlca.value("SELECT group_concat(concat_ws(' ', pag_cond_cod, pag_cond_nplazo, pag_cond_venca, pag_cond_tvenc,"
                           " pag_cond_valor, pag_cond_diafijo)"
                           " ORDER BY pag_cond_nplazo) FROM pag_condiciones JOIN pag_terminos USING (pag_term_pk) WHERE pag_term_cod = ?",
                           code).text();
    }
};

TEST_F(PaymentTerms, ANewOneGetsItsInstalments) {
    pressAlt(Key::I);
    keys("30-90\t30 y 90 días\t2\t");
    answerMessage(1, "sin guardar");
    // Changing the tab asks to save first. The grid then has as many rows as the term has
    // instalments, here 2, and these don't count as changes yet.
    choose(w.tab_1, 2);
    EXPECT_EQ(w.dw_1.rowCount(), 2);
    EXPECT_FALSE(w.wf_cambios_pendientes());
    // 40 and 50 make 90, so saving is refused until the second becomes 60. M turns B's 3 into
    // months, while A keeps days.
    keys("A\t30\t\t40\t\t\tB\t3\tM\t50\t");
    answerMessage(1, "sumar 100");
    pressAlt(Key::G);
    edit(w.dw_1, 2, "pag_cond_valor", "60");
    pressAlt(Key::G);
    EXPECT_EQ(instalments("30-90"), "A 1 30 2 40.00 0,B 2 3 1 60.00 0");
}

TEST_F(PaymentTerms, WithoutAllItsInstalmentsAreNotOffered) {
    sqlca.exec("INSERT INTO pag_terminos (pag_term_pk, pag_term_cod, pag_term_desc, pag_term_plazos, pag_term_activo)"
               " VALUES (8, 'SIN', 'SIN PLAZOS', 1, 1), (9, 'MEDIO', 'A MEDIAS', 2, 1)");
    sqlca.exec("INSERT INTO pag_condiciones (pag_cond_pk, pag_term_pk, pag_cond_tvenc, pag_cond_venca, pag_cond_valor)"
               " VALUES (9, 9, 2, 30, 50)");
    // Two of the five terms are left out: 8 has none of its one instalment, and 9 has one of its
    // two.
    EXPECT_EQ(DataStore("dddw_terminos_pago").retrieve(), 3);
    // Whoever had chosen one before still owes all of it on some day
    for (const long term : {8, 9}) EXPECT_TRUE(nvo_seg_cobpag().f_genera_vencimiento(term, 100, QDate(2026, 1, 1), {term, 1}));
    // Without instalments the whole 100 is due on the invoice's day; with one of 50 % after 30
    // days, the other half falls on that same day.
    EXPECT_EQ(sqlca.value("SELECT group_concat(concat_ws(' ', fracab_pk, vf_fecha, vf_importe) ORDER BY vf_pk) FROM vf_vencimiento"),
              "8 2026-01-01 100.000,9 2026-01-31 50.000,9 2026-01-31 50.000");
}

TEST_F(PaymentTerms, WithASingleInstalmentNeedItsDaysAlone) {
    pressAlt(Key::I);
    keys("60\t60 días\t1\t");
    click(w.cb_guardar);
    answerMessage(1, "les faltan los plazos: 60 días.");
    // Leaving is refused and leads to the second tab, where the days are missing.
    w.leave();
    ASSERT_TRUE(opened("w_terminos_cobpag"));
    EXPECT_EQ(w.tab_1.selected(), 2) << "where they are typed";
    EXPECT_FALSE(w.wf_cambios_pendientes()) << "100 % of nothing isn't stored";
    keys("\t60\t");
    answerMessage(1, "Falta «Código»");
    pressAlt(Key::G);
    keys("A\t");
    pressAlt(Key::G);
    EXPECT_EQ(instalments("60"), "A 1 60 2 100.00 0");
    w.leave();
    EXPECT_FALSE(opened("w_terminos_cobpag"));
}

TEST_F(PaymentTerms, OpenWithADoubleClick) {
    doubleClick(w.dw_1, w.dw_1.find("pag_term_cod = '30-60'"), "pag_term_desc");
    EXPECT_EQ(w.tab_1.selected(), 2);
    EXPECT_EQ(w.dw_1.rowCount(), 2);
}

TEST_F(PaymentTerms, DownEndsTheNumberWhereNoInstalmentFollows) {
    at("30-60");
    choose(w.tab_1, 2);
    click(w.dw_1, 2, "pag_cond_venca");
    keys("6");
    // Down on the last row adds no row but finishes the 6, so the 7 replaces it instead of making
    // 67.
    press(Key::Down);
    keys("7");
    click(w.cb_guardar);
    EXPECT_EQ(w.dw_1.rowCount(), 2);
    EXPECT_EQ(w.dw_1.item(2, "pag_cond_venca"), 7);
}

TEST_F(PaymentTerms, FewerInstalmentsTakeTheLastOnesAway) {
    at("30-60");
    edit(w.dw_1, w.dw_1.currentRow(), "pag_term_plazos", "1");
    click(w.cb_guardar);
    // The question comes with the change of tab: 2 keeps the first tab open, 1 goes on and lets
    // the surplus instalment go.
    answerMessage(2, "los que sobran");
    choose(w.tab_1, 2);
    EXPECT_EQ(w.tab_1.selected(), 1);
    answerMessage(1, "los que sobran");
    choose(w.tab_1, 2);
    edit(w.dw_1, 1, "pag_cond_valor", "100");
    click(w.cb_guardar);
    EXPECT_EQ(instalments("30-60"), "30 1 30 2 100.00 0");
}

TEST_F(PaymentTerms, AreRefusedWhileSomethingIsMissing) {
    // A code that another term has and a name of blanks are both refused; the corrected text lets
    // the next round start from a valid row.
    const struct { const char *column, *typed, *refusal, *corrected; } cases[] = {
        {"pag_term_cod", "30D", "mismo código", "CT"}, {"pag_term_desc", " ", "Falta «Descripción»", "AL CONTADO"},
    };
    at("CONT");
    for (const auto &c : cases) {
        edit(w.dw_1, 1, c.column, c.typed);
        answerMessage(1, c.refusal);
        click(w.cb_guardar);
        edit(w.dw_1, 1, c.column, c.corrected);
    }
    click(w.cb_insertar);
    keys("60D\t60 DÍAS\t");
    answerMessage(1, "número de plazos");
    click(w.cb_guardar);
    keys("1");                                   // where it was missing
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT group_concat(concat_ws(' ', pag_term_cod, pag_term_plazos) ORDER BY pag_term_pk) FROM pag_terminos"),
              "CT 1,30D 1,30-60 2,60D 1");
}
