/*
 * Drives the window w_pedidos_pda like a user, on deliveries recorded with a PDA, and checks what
 * becomes of orders, stock and prices. The fixture inserts an order and two deliveries: ALB-1
 * belongs to that order, ALB-2 to none. A test opens the window, picks a delivery in dw_1, edits
 * its lines in dw_2 and takes the goods in with pb_1. Answers to messages and dialogs are set up
 * before the click or key that brings them up, in the order in which they will be asked.
 */
#include "shop.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqpedidos/w_pedidos_pda.h"

/// "article ordered received state", line by line.
static QString received(long order) {
    // An order line holds the supplier's article, so the join is needed to name the article
    // itself. Article 1 with 5 ordered, 3 received and state EN_PARTE gives "1 5 3 4"; a 3 at the
    // end is RECIBIDO. concat_ws leaves out a NULL, which would move the numbers after it to the
    // left.
    return sqlca.value("SELECT group_concat(concat_ws(' ', art_pk, pedet_cant, pedet_cant_real, estped_pk)"
                       " ORDER BY pedet_pk SEPARATOR ', ')"
                       " FROM pedidos_det JOIN pro_articulo USING (proa_pk) WHERE pecab_pk = ?", order).text().remove(".000");
}
static Value stock(long article) { return sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = ?", article); }

class Terminals : public testing::Test {
protected:
    // Two order lines for the same article, 3 and 5 pieces in different sizes, meet 4 + 2 scanned
    // pieces: enough to fill the first line and to leave the second at 3 of 5. Article 2 comes
    // with ALB-1 without being on the order.
    Terminals() {
        gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5, .talla = {1, 1}, .estped_pk = ENVIADO},
                                                 {.proa_pk = 1, .pedet_cant = 5, .pedet_precio = 5, .talla = {2, 1},
                                                  .estped_pk = ENVIADO}});
        sqlca.exec("INSERT INTO pda_ped_pedidos (ped_pk, num_albaran, num_pedido, alm_pk) VALUES (1, 'ALB-1', ?, 0),"
                   " (2, 'ALB-2', NULL, NULL)", order.pk);
        sqlca.exec("INSERT INTO pda_ped_articulos (ped_art_pk, ped_pk, art_pk, ped_art_cantidad) VALUES (1, 1, 1, 4), (2, 1, 2, 6),"
                   " (3, 1, 1, 2), (4, 2, 3, 10)");
    }
    // Initialized before the constructor's body runs, although it is declared below it. The body
    // needs order.pk for the order lines and for ALB-1.
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO}), 1};
};

TEST_F(Terminals, BringGoodsForAnOrderOnce) {
    auto &w = start<w_pedidos_pda>();
    EXPECT_EQ(w.dw_2.rowCount(), 2);
    EXPECT_FALSE(w.cb_1.enabled());
    edit(w.dw_2, w.dw_2.find("art_pk = 2"), "leido", "-7");
    EXPECT_EQ(w.dw_2.item(w.dw_2.find("art_pk = 2"), "leido"), -7) << "goods that go back";
    edit(w.dw_2, w.dw_2.find("art_pk = 2"), "leido", "7");
    edit(w.dw_2, w.dw_2.find("art_pk = 2"), "precio", "9");
    answerMessage(1, "recibido correctamente");
    click(w.pb_1);
    // The 6 pieces of article 1 fill its lines in turn: 3 of 3 gives state 3, the other 3 of 5
    // give state 4. Article 2 gets a new line with 7 ordered and 7 received.
    EXPECT_EQ(received(order.pk), "1 3 3 3, 1 5 3 4, 2 7 7 3");
    EXPECT_EQ(stock(1), 18);
    EXPECT_EQ(stock(2), 12);
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', pecab_referencia, estped_pk) FROM pedidos_cab").text(), "ALB-1 4");
    EXPECT_EQ(sqlca.value("SELECT proa_precio FROM pro_articulo WHERE proa_pk = 2"), 9);
    EXPECT_EQ(w.dw_1.rowCount(), 1) << "it comes in once";
    // Called directly, because the window no longer lists delivery 1 and can't bring it in again.
    EXPECT_EQ(gnvo_pedidos->f_recibir_pda(1, order, w.dw_2), 11970);
}

TEST_F(Terminals, BringGoodsAtThePricesOfTheirSupplier) {
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_precio) VALUES (90, 3, 2, 5), (91, 2, 1, 7)");
    sqlca.exec("INSERT INTO pda_ped_articulos (ped_art_pk, ped_pk, art_pk, ped_art_cantidad) VALUES (5, 2, 2, 1), (6, 2, 1, 1)");
    const auto prices = [] {
        return sqlca.value("SELECT group_concat(concat_ws(' ', proa_pk, pedet_precio + 0) ORDER BY art_pk DESC) FROM pedidos_det"
                           " JOIN pedidos_cab USING (pecab_pk, pecab_alm) JOIN pro_articulo USING (proa_pk)"
                           " WHERE pecab_referencia = 'ALB-2'").text().remove(".000").replace("00,", ",");
    };
    auto &w = start<w_pedidos_pda>();
    click(w.dw_1, 2);
    // The typed 6 has to outlive both the choice of supplier 1, who asks 7 for this article, and
    // the change to supplier 2.
    edit(w.dw_2, w.dw_2.find("art_pk = 2"), "precio", "6");
    answerMessage(1, "Elija el proveedor");
    answer("w_buscaproveedor", 1);
    click(w.cb_1);
    answerMessage(1, "cambiar el proveedor");
    answer("w_buscaproveedor", 2);
    click(w.cb_5);
    EXPECT_EQ(w.dw_2.item(w.dw_2.find("art_pk = 3"), "precio"), 5);
    answerMessage(1, "recibido correctamente");
    click(w.pb_1);
    // Article 3 comes first, through row 90 at its supplier's 5, then article 2 at the typed 6 and
    // article 1 at 5.
    EXPECT_EQ(prices(), "90 5,2 6,1 5") << "what was typed stays";
    EXPECT_EQ(sqlca.value("SELECT proa_precio FROM pro_articulo WHERE proa_pk = 3"), Decimal("0.4"));

    press(Key::Esc);
    // prices() finds the lines through the head of their order, so deleting the head keeps the
    // first ALB-2 out of the next check. The delivery is inserted again under the same key, as
    // receiving it has used it up.
    sqlca.exec("DELETE FROM pedidos_cab WHERE pecab_referencia = 'ALB-2'");
    sqlca.exec("INSERT INTO pda_ped_pedidos (ped_pk, num_albaran) VALUES (2, 'ALB-2')");
    sqlca.exec("INSERT INTO pda_ped_articulos (ped_art_pk, ped_pk, art_pk, ped_art_cantidad) VALUES (4, 2, 3, 10)");
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_precio) VALUES (92, 1, 1, 4)");
    ASSERT_TRUE(gnvo_pedidos->f_cambiar_proveedor(order, 1));
    EXPECT_EQ(sqlca.value("SELECT group_concat(proa_pk, ' ', pedet_precio) FROM pedidos_det WHERE pecab_pk = ?", order.pk),
              "92 4.000,92 4.000");
    auto &direct = start<w_pedidos_pda>();
    click(direct.dw_1, 2);
    // Here cb_1 was not clicked, so pb_1 has to ask for the supplier itself.
    answerMessage(1, "Elija el proveedor");
    answer("w_buscaproveedor", 2);
    answerMessage(1, "recibido correctamente");
    click(direct.pb_1);
    EXPECT_EQ(prices(), "90 5");
}

/// White shirts were ordered at 5, blue ones at 6, and the supplier asks for 7 by now.
TEST_F(Terminals, BringGoodsAtThePricesThatWereOrdered) {
    sqlca.exec("UPDATE pedidos_det SET pedet_precio = 6 WHERE talla_pk = 2");
    sqlca.exec("UPDATE pro_articulo SET proa_precio = 7 WHERE proa_pk = 1");
    const auto bought = [] {
        return sqlca.value("SELECT group_concat(pedet_cant + 0, '/', pedet_cant_real + 0, ' x ', pedet_precio + 0 ORDER BY pedet_pk"
                           " SEPARATOR ', ') FROM pedidos_det WHERE proa_pk = 1").text().remove(".000");
    };
    const auto price = [] { return sqlca.value("SELECT proa_precio FROM pro_articulo WHERE proa_pk = 1"); };
    auto &w = start<w_pedidos_pda>();
    answerMessage(1, "recibido correctamente");
    click(w.pb_1);
    EXPECT_EQ(bought(), "3/3 x 5, 5/3 x 6");
    EXPECT_EQ(price(), 7);

    sqlca.exec("INSERT INTO pda_ped_pedidos (ped_pk, num_albaran, num_pedido, alm_pk) VALUES (1, 'ALB-3', ?, 1)", order.pk);
    sqlca.exec("INSERT INTO pda_ped_articulos (ped_art_pk, ped_pk, art_pk, ped_art_cantidad) VALUES (1, 1, 1, 4)");
    press(Key::Esc);
    auto &later = start<w_pedidos_pda>();
    edit(later.dw_2, 1, "precio", "8");
    answerMessage(1, "recibido correctamente");
    click(later.pb_1);
    EXPECT_EQ(bought(), "3/3 x 5, 3/3 x 6, 2/4 x 8") << "what came before keeps its price";
    EXPECT_EQ(price(), 8);
}

TEST_F(Terminals, BringGoodsToTheWarehouseThatTheyWereOrderedFor) {
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock) VALUES (1, 2, 1, 1, 2, 0)");
    sqlca.exec("UPDATE pedidos_det SET talla_alm = 2 WHERE talla_pk = 1");
    const auto here = [] { return sqlca.value("SELECT group_concat(talla_stock + 0 ORDER BY talla_alm) FROM tallas WHERE talla_pk = 1"); };
    const QString before = here().text();
    // Leaves 3 pieces in all, just what the line for warehouse 2 takes, so that nothing spills
    // over to the other size in warehouse 1.
    sqlca.exec("UPDATE pda_ped_articulos SET ped_art_cantidad = 3 WHERE ped_art_pk = 1");
    sqlca.exec("DELETE FROM pda_ped_articulos WHERE ped_art_pk = 3");
    auto &w = start<w_pedidos_pda>();
    answerMessage(1, "recibido correctamente");
    click(w.pb_1);
    // Takes everything after the first comma, so it also shows that the size has exactly two rows,
    // the second one empty.
    EXPECT_EQ(before.section(',', 1), "0.000");
    EXPECT_EQ(here().text(), before.section(',', 0, 0) + ",3.000");
}

TEST_F(Terminals, BringWhatTheUserLeavesOfIt) {
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc, emp_activa_sn) VALUES (7, 'OTRA', 1)");
    sqlca.exec("INSERT INTO pda_ped_articulos (ped_art_pk, ped_pk, art_pk, ped_art_cantidad) VALUES (5, 2, 2, 1), (6, 2, 1, 1)");
    auto &w = start<w_pedidos_pda>();
    click(w.dw_1, 2);
    click(w.dw_2, w.dw_2.find("art_pk = 2"), "art_desc");
    click(w.cb_4);
    ASSERT_EQ(w.dw_2.rowCount(), 2);
    // Goods can be left out in two ways: article 2 was removed with cb_4, article 1 stays with 0
    // pieces. Neither gets an order line.
    edit(w.dw_2, w.dw_2.find("art_pk = 1"), "leido", "0");
    EXPECT_EQ(w.dw_2.child("estado").rowCount(), 2);
    w.dw_2.setItem(w.dw_2.find("art_pk = 3"), "estado", EN_PARTE);
    answerMessage(1, "Elija el proveedor");
    answer("w_buscaproveedor", 1);
    answerMessage(1, "Elija la empresa");
    answer("w_seleccion", 7);
    answerMessage(1, "recibido correctamente");
    click(w.pb_1);
    const Selected order_of = sqlca.select("SELECT pecab_pk, emp_pk FROM pedidos_cab WHERE pecab_referencia = 'ALB-2'");
    // The chosen state wins over the one that the numbers suggest: 10 of 10 came, yet the line is
    // saved as 4.
    EXPECT_EQ(received(order_of[0].toLong()), "3 10 10 4");
    EXPECT_EQ(order_of[1], 7);
}

TEST_F(Terminals, AskBeforeWhatWasTypedIsLost) {
    gnvo_pedidos->f_borrar_pda(2);
    auto &w = start<w_pedidos_pda>();
    for (const long line : {1, 2}) edit(w.dw_2, line, "leido", "0");
    answerMessage(1, "no tiene artículos");
    click(w.pb_1);
    edit(w.dw_2, w.dw_2.find("art_pk = 1"), "leido", "6");
    edit(w.dw_2, w.dw_2.find("art_pk = 2"), "leido", "7");
    // The answers are 1 to save, 2 to discard and 3 to go on editing. The 3 keeps the window open;
    // the 1 further down receives the goods before it closes.
    answerMessage(3, "sin guardar");
    press(Key::Esc);
    EXPECT_TRUE(w.visible());
    answerMessage(1, "sin guardar");
    answerMessage(1, "recibido correctamente");
    press(Key::Esc);
    EXPECT_FALSE(opened<w_pedidos_pda>());
    EXPECT_EQ(received(order.pk), "1 3 3 3, 1 5 3 4, 2 7 7 3");
}

TEST_F(Terminals, AskBeforeAnotherDeliveryIsShown) {
    auto &w = start<w_pedidos_pda>();
    const auto shown = [&] { return w.dw_1.item(w.dw_1.nextSelected(0), "num_albaran").text() + ' ' + w.dw_2.item(1, "leido").text(); };
    edit(w.dw_2, 1, "leido", "5");
    answerMessage(3, "sin guardar");
    click(w.dw_1, 2);
    EXPECT_EQ(shown(), "ALB-1 5");
    answerMessage(2, "sin guardar");
    w.dw_1.setFocus();
    press(Key::Down);
    EXPECT_EQ(shown(), "ALB-2 10");
    press(Key::Up);
    edit(w.dw_2, 1, "leido", "5");
    answerMessage(1, "sin guardar");
    answerMessage(1, "recibido correctamente");
    click(w.dw_1, 2);
    EXPECT_EQ(w.dw_1.rowCount(), 1);
    // With ALB-1 gone from the list, ALB-2 has moved from row 2 to row 1 since the click. The
    // selection has to follow the delivery, not the row number.
    EXPECT_EQ(shown(), "ALB-2 10");
    EXPECT_EQ(sqlca.value("SELECT pecab_referencia FROM pedidos_cab WHERE pecab_pk = ?", order.pk), "ALB-1");
}

TEST_F(Terminals, AreNotChangedByAScan) {
    // The order lines now cost 5 and 6, while the window shows one price box for the article. If a
    // scan counted as typing there, one price could replace both.
    sqlca.exec("UPDATE pedidos_det SET pedet_precio = 6 WHERE talla_pk = 2");
    auto &w = start<w_pedidos_pda>();
    for (const char *box : {"leido", "precio"}) {
        click(w.dw_2, w.dw_2.find("art_pk = 1"), box);
        scan("2000000000022");
    }
    EXPECT_FALSE(w.wf_cambios_pendientes());
    answerMessage(1, "recibido correctamente");
    click(w.pb_1);
    EXPECT_EQ(sqlca.value("SELECT group_concat(pedet_precio ORDER BY pedet_pk) FROM pedidos_det WHERE proa_pk = 1"), "5.000,6.000")
        << "each line keeps its price";
}

TEST_F(Terminals, LeaveATransferToItsWarehouse) {
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk) VALUES (80, 1, 0)");
    // The lines now point to the article's row for supplier 0, one of them partly received, while
    // the head still names supplier 2. That this is a transfer can be seen from the lines alone.
    sqlca.exec("UPDATE pedidos_det SET proa_pk = 80, estped_pk = if(talla_pk = 1, 4, 10), pedet_cant_real = if(talla_pk = 1, 2, 0)");
    sqlca.exec("UPDATE pedidos_cab SET estped_pk = 4");
    auto &w = start<w_pedidos_pda>();
    EXPECT_FALSE(w.cb_5.enabled());
    EXPECT_FALSE(gnvo_pedidos->f_cambiar_proveedor(order, 1));
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM pedidos_det WHERE proa_pk = 80"), 2);
}

TEST_F(Terminals, LeaveAnInvoicedOrderToItsSupplier) {
    auto &open = start<w_pedidos_pda>();
    EXPECT_TRUE(open.cb_5.enabled());
    press(Key::Esc);
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = 7");
    EXPECT_FALSE(start<w_pedidos_pda>().cb_5.enabled());
    EXPECT_FALSE(gnvo_pedidos->f_cambiar_proveedor(order, 1));
    EXPECT_EQ(sqlca.value("SELECT pro_pk FROM pedidos_cab"), 2);
}

TEST_F(Terminals, BringGoodsWhoseOrderWasMistyped) {
    sqlca.exec("UPDATE pda_ped_pedidos SET num_pedido = 999 WHERE ped_pk = 1");
    sqlca.exec("UPDATE pda_ped_articulos SET ped_art_cantidad = 8 WHERE ped_art_pk = 1");
    sqlca.exec("DELETE FROM pda_ped_articulos WHERE ped_art_pk IN (2, 3)");
    gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO});       // without lines nothing can come
    // An order in state 8 can still be chosen, and ends as RECIBIDO once its 3 + 5 pieces have
    // come.
    sqlca.exec("UPDATE pedidos_cab SET estped_pk = 8 WHERE pecab_pk = ?", order.pk);
    auto &w = start<w_pedidos_pda>();
    edit(w.dw_2, 1, "precio", "6");
    drive("w_elegir_pedido", [](Window &) { press(Key::Enter); });
    click(w.cb_2);
    EXPECT_EQ(w.dw_2.item(1, "pedido"), 8);
    EXPECT_EQ(w.dw_2.item(1, "precio"), 6);
    answerMessage(1, "recibido correctamente");
    click(w.pb_1);
    EXPECT_EQ(received(order.pk), "1 3 3 3, 1 5 5 3");
    EXPECT_EQ(sqlca.value("SELECT estped_pk FROM pedidos_cab WHERE pecab_pk = ?", order.pk), RECIBIDO);
}

TEST_F(Terminals, BringGoodsThatNobodyHasOrdered) {
    auto &w = start<w_pedidos_pda>();
    answerMessage(1, "borrar el pedido de la PDA");
    click(w.cb_7);
    answerMessage(1, "Elija el proveedor");
    answer("w_buscaproveedor", 2);
    click(w.cb_1);
    // The order exists as soon as its supplier is chosen, before anything is received. cb_5 then
    // changes the supplier of this same order, as the check by its key shows.
    const long created = w.dw_1.item(1, "pecab_pk").toLong();
    answerMessage(1, "cambiar el proveedor");
    answer("w_buscaproveedor", 1);
    click(w.cb_5);
    answerMessage(1, "recibido correctamente");
    click(w.pb_1);
    EXPECT_EQ(received(created), "3 10 10 3");
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', pro_pk, estped_pk) FROM pedidos_cab WHERE pecab_pk = ?", created).text(), "1 3");
    EXPECT_EQ(stock(3), 60);
    EXPECT_FALSE(opened<w_pedidos_pda>()) << "nothing waits any more";
    answerMessage(1, "No hay pedidos");
    show("w_pedidos_pda");
}
