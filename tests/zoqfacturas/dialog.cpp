/*
 * Tests how company, payment form and payment term are settled before a document is made. The
 * first two tests drive w_solicitud_emp_fp_tp directly; the other two go through f_facturar, which
 * may or may not need that window. Answers to messages and windows are prepared before the action
 * that brings them up, so their order matters.
 */
#include "selling.h"
#include "zoqfacturas/facturar.h"
#include "zoqfacturas/w_solicitud_emp_fp_tp.h"
#include "zoqkernel/nvo_descriptor.h"

static QStringList chosen(const w_solicitud_emp_fp_tp &w) {
    return {w.uo_empre.f_get_desc(), w.uo_fpago.f_get_desc(), w.uo_tpago.f_get_desc()};
}

TEST(InvoiceData, AreChosenBeforehand) {
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc, emp_activa_sn) VALUES (2, 'OTRA', 1), (3, 'CERRADA', 0)");
    auto &w = start<w_solicitud_emp_fp_tp>(str_solicitud {{2, 4, 3}, "Luna #3"});
    EXPECT_EQ(chosen(w), (QStringList {"OTRA", "TRANSFERENCIA", "30 Y 60 DÍAS"}));
    EXPECT_EQ(w.st_cliente.text(), "Luna #3");
    // choose() goes by position in the list, not by key: position 3 below comes back as forpa_pk
    // 2. Position 1 is refused with a message, and the window stays open for a second try.
    choose(w.uo_fpago, 1);
    answerMessage(1, "forma de pago");
    click(w.pb_1);
    choose(w.uo_fpago, 3);
    click(w.cbx_mantener_datos);
    click(w.pb_1);
    const Reply answer = answerOf(w);
    ASSERT_TRUE(answer.as<str_datos_factura>());
    const str_datos_factura data = *answer.as<str_datos_factura>();
    EXPECT_EQ((QList<long> {data.emp_pk, data.forpa_pk, data.pag_term_pk, data.mantener}), (QList<long> {2, 2, 3, 1}));
}

TEST(InvoiceData, AreTheShopsOwnOtherwise) {
    for (int setting : {VARIAS_EMPRESAS, VARIOS_ALMACENES})
        kernel->f_set_descriptor(setting, "1"); // only the companies of this warehouse
    kernel->f_set_descriptor(TERMINO_DE_PAGO, "");
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc) VALUES (2, 'OTRA')");
    // Company 2 is asked for, but the two settings above keep it out of the list, so the shop's
    // own company stands there instead.
    auto &w = start<w_solicitud_emp_fp_tp>(str_solicitud {.datos = {.emp_pk = 2}, .tipo = ALBARAN, .cancelar = false});
    EXPECT_EQ(chosen(w), (QStringList {"MI TIENDA", "EFECTIVO", "[Sin Datos]"}));
    EXPECT_EQ(w.title(), "Datos del Albarán");
    EXPECT_FALSE(w.pb_2.visible());
    press(Key::Esc);
    EXPECT_TRUE(opened<w_solicitud_emp_fp_tp>()) << "the document has to be made";
    answerMessage(1, "término de pago");
    press(Key::Enter);
}

// No answer is prepared for the window here, only one for the question about printing.
TEST(InvoiceData, AreNoChoiceOfOtherShopsThanTheCentralOne) {
    gb_tpv_central = false;
    answerMessage(2, "Desea imprimirla");
    EXPECT_TRUE(f_facturar({{sell({.cliente = {2, 1}, .pago = 100}, {{"00001", "1"}}), 1}}, {2, 1}));
}

TEST(InvoiceData, AreTheSameForWhatHasComeBack) {
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc, emp_fact_pre, emp_abo_pre) VALUES (2, 'OTRA', 'G', 'S')");
    const QString documents = "SELECT group_concat(concat_ws(' ', emp_pk, fracab_num, fracab_importe) ORDER BY ven_pk SEPARATOR ', ')"
                              " FROM ventas_cab JOIN fra_cab USING (fracab_pk, fracab_alm)";
    const long sale = sell({.cliente = {2, 1}, .pago = 100}, {{"00002", "1"}, {"00001", "1"}});
    bringBack(bringBack(sale, {{"00001", "2"}, {"00002", "1"}}));              // and one of these comes back, too
    for (const long kind : {ALBARAN, FACTURA}) {
        // Only the first pass prepares an answer for the window. The invoices take company 2 from
        // the delivery notes, and the negative one counts in the S series.
        if (kind == ALBARAN) answer("w_solicitud_emp_fp_tp", str_datos_factura {.emp_pk = 2, .forpa_pk = 1, .pag_term_pk = 1});
        answerMessage(2, "Desea imprimirl");
        EXPECT_TRUE(f_facturar({{sale, 1}}, {2, 1}, kind));
        EXPECT_EQ(one(documents), kind == ALBARAN ? "2  36.30, 2  24.20, 2  -24.20" : "2 G1 36.30, 2 G2 24.20, 2 S1 -24.20");
    }
}
