/*
 * Checks price lists through the windows that maintain them and through the service that looks
 * prices up. Each test stores rows by SQL or by typing, acts, and compares the table tarifas
 * afterwards with prices(). Expected questions are answered in advance, since the click that
 * raises them comes after.
 */
#include "shop.h"
#include "zoqarticulos/file/w_articulos.h"
#include "zoqarticulos/nvo_tarifa.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"

static QString prices() {
    // concat_ws leaves out NULL columns, so the shape of a row depends on what it applies to: '1 2
    // 10.000' is article, list and price, '3 3 -7.000' customer, family and price.
    return sqlca.value("SELECT group_concat(concat_ws(' ', art_pk, titar_pk, cli_pk, famart_pk, tari_pvp) ORDER BY tari_pk) FROM tarifas");
}

TEST(PriceLists, AreTypedAndDeletedWithTheirPrices) {
    sqlca.exec("INSERT INTO tipo_tarifa (titar_pk, titar_desc) VALUES (1, 'BARRA'), (2, 'TERRAZA')");
    sqlca.exec("INSERT INTO tarifas (tari_pk, art_pk, titar_pk, tari_pvp) VALUES (1, 1, 1, 9), (2, 1, 2, 10), (3, 2, 1, 11)");
    auto &w = startAs<w_mantenimiento_simple>(show("w_mantenimiento_tarifas"));
    settle();
    click(w.cb_insertar);
    keys("FIESTA\t");
    click(w.dw_1, 1);
    // Answer 2 keeps all three lists, the new one included. Answer 1 deletes BARRA with prices 1
    // and 3, which leaves article 1 on list 2.
    answerMessage(2, "todos sus precios");
    click(w.cb_eliminar);
    EXPECT_EQ(w.dw_1.rowCount(), 3);
    answerMessage(1, "todos sus precios");
    answerMessage(1, "se ha eliminado");
    click(w.cb_eliminar);
    EXPECT_EQ(sqlca.value("SELECT group_concat(titar_desc ORDER BY titar_pk) FROM tipo_tarifa"), "TERRAZA,FIESTA");
    EXPECT_EQ(prices(), "1 2 10.000");
}

TEST(PriceLists, HoldOnlyWhatWasTyped) {
    kernel->f_set_descriptor(VARIAS_TARIFAS, "1");
    sqlca.exec("INSERT INTO tipo_tarifa (titar_pk, titar_desc) VALUES (1, 'BARRA'), (2, 'TERRAZA')");
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 3"));
    auto &lists = w.tabpage_5.dw_2;
    ASSERT_EQ(lists.rowCount(), 2);
    // No price is stored yet: the row shows the article's own price, and that alone is no pending
    // change.
    EXPECT_EQ(lists.item(2, "tari_pvp"), Decimal("1.1"));
    EXPECT_FALSE(w.wf_cambios_pendientes());
    edit(lists, 2, "tari_pvp", "1,5");
    click(w.cb_guardar);
    EXPECT_EQ(prices(), "3 2 1.500");
    edit(w.dw_articulo, 1, "art_pvp", "1,2");
    edit(lists, 2, "tari_pvp", "1,6");
    click(w.cb_guardar);
    // List 1 shows 1.2 but gets no row, as nobody typed a price there; list 2 had its row updated.
    EXPECT_EQ(prices(), "3 2 1.600");
    EXPECT_EQ(lists.item(1, "tari_pvp"), Decimal("1.2")) << "follows the article";
    edit(lists, 1, "tari_pvp", "1,20");           // today's price, to be kept
    click(w.cb_guardar);
    EXPECT_EQ(prices(), "3 2 1.600,3 1 1.200");
    EXPECT_EQ(lists.item(1, "titar_desc"), "BARRA");
    sqlca.exec("INSERT INTO tipo_tarifa (titar_pk, titar_desc) VALUES (3, 'FIESTA')");
    show("w_mantenimiento_tarifas");
    settle();
    opened("w_mantenimiento_tarifas")->leave();
    settle();
    EXPECT_EQ(lists.rowCount(), 3) << "also one that is made meanwhile";
}

TEST(PriceLists, HaveOneService) {
    nvo_tarifa lists;
    EXPECT_EQ(lists.f_retrieve_tipo_tarifa(), 0);
    sqlca.exec("INSERT INTO tipo_tarifa (titar_pk, titar_desc) VALUES (4, 'BARRA'), (7, 'TERRAZA')");
    sqlca.exec("INSERT INTO tarifas (tari_pk, art_pk, titar_pk, tari_pvp) VALUES (1, 1, 4, 12.345), (2, 2, 4, NULL), (3, 1, 7, 9)");
    ASSERT_EQ(lists.f_retrieve_tipo_tarifa(), 2);
    EXPECT_EQ(lists.f_get_tipo_tarifa_pk(2), 7);
    EXPECT_EQ(lists.f_get_desc_tipo_tarifa(2), "TERRAZA");
    EXPECT_EQ(lists.f_pvp_tarifa_articulo(4, 1), Decimal("12.345"));
    // -1 stands for no price, be it NULL as for article 2 or no row as for article 3.
    for (const long article : {2, 3}) EXPECT_EQ(lists.f_pvp_tarifa_articulo(4, article), -1);
    EXPECT_TRUE(lists.f_borra_tarifa(4));
    // Deleting once more, with nothing left to delete, still succeeds.
    EXPECT_TRUE(lists.f_borra_tarifa(4));
    EXPECT_EQ(prices(), "1 7 9.000");
}

TEST(PriceLists, GiveSingleCustomersTheirOwnPrice) {
    kernel->f_set_descriptor(VARIAS_TARIFAS, "1");
    kernel->f_set_descriptor(PRECIOS_POR_CLIENTE, "1");
    sqlca.exec("INSERT INTO tarifas (tari_pk, cli_pk, cli_alm, famart_pk, tari_pvp) VALUES (1, 3, 1, 2, 5), (2, 3, 1, 3, -7)");
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 2"));
    auto &customers = w.tabpage_5.dw_2;
    ASSERT_EQ(customers.rowCount(), 1) << "of its family";
    EXPECT_EQ(customers.shown(customers.layout().objectNumber("tari_pvp"), 1), "+5,00");
    // The empty code stands for no customer chosen and adds no row: 1 + 2 = 3.
    for (const char *customer : {"010003", "010002", ""}) {
        answer("w_buscacliente", customer);
        click(w.tabpage_5.pb_1);
    }
    ASSERT_EQ(customers.rowCount(), 3) << "what one has on the family stays beside his own price";
    EXPECT_EQ(customers.item(3, "cliente"), "García López, María");
    EXPECT_EQ(customers.item(3, "tari_pvp"), Decimal("24.2")) << "until another one is typed";
    edit(customers, 2, "tari_pvp", "18");
    edit(customers, 3, "tari_pvp", "20");
    // Deletes the family row, tari_pk 1. The price with tari_pk 2, for family 3, was never shown
    // here and must survive the save, so it leads the result.
    click(customers, 1);
    click(w.tabpage_5.pb_2);
    click(w.cb_guardar);
    EXPECT_EQ(prices(), "3 3 -7.000,2 3 18.000,2 2 20.000");
}
