/*
 * Drives the window for a new customer as a user would, with clicks, keys and edited fields, and
 * checks what ends up in the database, in the window's answer and on the screen. A reply is queued
 * with answerMessage before the action that raises the message, so those two steps can't change
 * places. Postcodes, settings and permissions are prepared before the window that reads them is
 * opened.
 */
#include "shop.h"
#include "zoqclientes/w_nuevocliente.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/shopkey.h"

TEST(NewCustomer, IsStoredAndAnsweredWithHisCode) {
    sqlca.exec("INSERT INTO cp (cp_pk, cp_municipio, prov_pk, cp_distrito) VALUES (8001, 'BARCELONA', 8, 'RAVAL')");
    auto &w = start<w_nuevocliente>();
    // The first click saves a record without a name. It is refused and the window stays open, so
    // the same record is filled in below.
    answerMessage(1, "nombre del cliente");
    click(w.pb_guardar);
    edit(w.dw_ficha, 1, "clientes_cli_nombre", "LOLA");
    edit(w.dw_ficha, 1, "cli_cp", "08001");
    click(w.pb_guardar);
    const ShopKey key = customerOf(answerOf(w).text());
    const Selected stored = sqlca.select("SELECT cli_nombre, cli_cp, cli_poblacion, prov_pk, pais_pk, tcli_pk, forpa_pk, pag_term_pk,"
                                         " cli_activo_sn FROM clientes"
                                         " WHERE cli_pk = ? AND cli_alm = ?", key.pk, key.alm);
    ASSERT_EQ(stored.status(), SqlDone);
    // In the order of the columns selected above, as they are compared by index. The typed 08001
    // is stored as the number 8001, and the town comes from the cp row inserted at the start.
    const Value expected[] = {"LOLA", 8001, "BARCELONA", 8, 1, 1, 1, 1, 1};
    for (int i = 0; i < stored.columns(); ++i) EXPECT_EQ(stored[i], expected[i]) << i;
}

TEST(NewCustomer, IsGivenUpOnlyWhenTheUserAgrees) {
    start<w_nuevocliente>();
    press(Key::Esc);
    EXPECT_FALSE(opened<w_nuevocliente>());
    auto &w = start<w_nuevocliente>();
    keys("LOLA");
    // Reply 2 keeps the window and reply 1 gives the record up. The untouched record above closes
    // without a question.
    answerMessage(2, "se perderán");
    press(Key::Esc);
    EXPECT_TRUE(opened<w_nuevocliente>());
    answerMessage(1, "se perderán");
    press(Key::Esc);
    EXPECT_FALSE(answerOf(w));
}

TEST(NewCustomer, StaysOpenWhenItCannotBeStored) {
    auto &w = start<w_nuevocliente>();
    keys("LOLA");
    // Without this row the customer can't be stored, which shows only after the window has been
    // filled in.
    sqlca.exec("DELETE FROM indices WHERE indi_tabla = 'clientes'");
    answerMessage(1, "No se han guardado");
    click(w.pb_guardar);
    EXPECT_EQ(w.dw_ficha.item(1, "clientes_cli_nombre"), "LOLA");
    EXPECT_TRUE(opened<w_nuevocliente>());
}

TEST(NewCustomer, PaysAsMostDo) {
    kernel->f_set_descriptor(TERMINO_DE_PAGO, "2");
    // Opens a new window for each reading, since the term is proposed when a record begins.
    const auto term = [] {
        auto &w = start<w_nuevocliente>();
        const Value begins = w.dw_ficha.item(1, "pag_term_pk");
        w.leave();
        return begins;
    };
    EXPECT_EQ(term(), 2);
    sqlca.exec("UPDATE pag_terminos SET pag_term_activo = 0 WHERE pag_term_pk = 2");
    EXPECT_TRUE(term().isNull()) << "nobody is offered it any more";
}

TEST(CustomerRecord, ShowsWhatAppliesToTheCustomer) {
    sqlca.exec("INSERT INTO cp (cp_pk, cp_municipio, prov_pk, cp_distrito) VALUES (29001, 'MÁLAGA', 29, 'CENTRO')");
    kernel->f_set_descriptor(PAGOS_Y_COBROS, "0");
    sqlca.exec("DELETE FROM perm_perf WHERE perf_pk = 1");
    auto &ficha = start<w_nuevocliente>().dw_ficha;
    const auto shows = [&](const char *field) { return ficha.look(ficha.layout().objectNumber(field), Look::Visible, 1).toBool(); };
    EXPECT_FALSE(shows("forpa_pk"));
    EXPECT_FALSE(shows("cp_distrito"));
    edit(ficha, 1, "cli_cp", "29001");
    EXPECT_TRUE(shows("cp_distrito"));
    EXPECT_TRUE(shows("prov_pk"));
    // No cp row was added for 50001, so the province can only come from its first two digits: 50.
    edit(ficha, 1, "cli_cp", "50001");
    EXPECT_EQ(ficha.item(1, "prov_pk"), 50) << "a postcode that the shop doesn't know yet";
    edit(ficha, 1, "pais_pk", "ANDORRA");
    EXPECT_FALSE(shows("provincia_t"));
    EXPECT_FALSE(ficha.setColumn("clientes_tcli_pk")) << "the type is for those who may choose it";
    edit(ficha, 1, "cli_cp", "50000");
    EXPECT_EQ(ficha.item(1, "cli_poblacion"), "");
    EXPECT_FALSE(shows("distrito_t"));
}
