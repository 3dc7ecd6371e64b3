/*
 * Tests the window of payment methods through its keys and clicks: what is in use can't be
 * deleted, and a row without a name can't be saved. Expected messages are announced before the
 * action that raises them.
 */
#include "shop.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"

TEST(PaymentMethods, InUseStay) {
    sqlca.exec("INSERT INTO forma_pago (forpa_pk, forpa_desc) VALUES (20, 'SIN USO'), (21, 'PEDIDOS')");
    sqlca.exec("INSERT INTO pedidos_cab (pecab_pk, pecab_alm, forpa_pk) VALUES (1, 1, 21)");
    auto &w = startAs<w_mantenimiento_simple>(show("w_tipos_cobpag"));
    settle();
    // Customers use 4, the order inserted above uses 21, and 20 is free: its empty refusal means
    // that no second message is expected.
    for (const auto &[method, refusal] : {std::pair {4, "Clientes"}, {21, "Pedidos"}, {20, ""}}) {
        click(w.dw_1, w.dw_1.find(QString("forpa_pk = %1").arg(method)), "forpa_desc");
        answerMessage(1, "eliminar");
        if (*refusal) answerMessage(1, refusal);
        click(w.cb_eliminar);
    }
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT group_concat(forpa_pk ORDER BY forpa_pk) FROM forma_pago"), "1,2,3,4,21");
}

TEST(PaymentMethods, HaveANameBeforeAnyIsSaved) {
    auto &w = startAs<w_mantenimiento_simple>(show("w_tipos_cobpag"));
    settle();
    EXPECT_EQ(w.dw_1.value("compute_1").text(), "Total: 4 formas de cobro/pago");
    pressAlt(Key::I);
    // The blank leaves the first new row without a name; Enter goes on to the next one, which
    // becomes BIZUM.
    keys(" \nBIZUM\n");
    answerMessage(1, "descripción");
    pressAlt(Key::G);
    keys("VALE REGALO\t");                       // where the name was missing
    pressAlt(Key::G);
    // The row that got its name last has the lower key, as it was added first.
    EXPECT_EQ(sqlca.value("SELECT group_concat(forpa_desc ORDER BY forpa_pk) FROM forma_pago WHERE forpa_pk > 4"), "VALE REGALO,BIZUM");
    EXPECT_FALSE(w.wf_cambios_pendientes());
}
