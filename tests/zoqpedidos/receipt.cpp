/*
 * Checks how the window w_casarpedido takes in the goods of an order, and what that does to stock,
 * states, prices and labels. The Receipt fixture creates an order for 12 shirts and 4 belts;
 * open() shows it, count() types how many have come of a line, and pb_aceptar saves. The typed
 * number is the total that has come so far, so a later receipt moves the stock by the difference.
 * The Transfer tests at the end do without the fixture and look at goods that go from one
 * warehouse to another.
 */
#include "shop.h"
#include "printing/printer.h"
#include "system/programs.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqpedidos/w_casarpedido.h"
#include <QTemporaryDir>

/// "in all / bought from the supplier / in its size row here" of the shirt in S and white, then of the belt, which has no sizes.
static QString stock() {
    // AND binds tighter than OR, so the conditions on size, colour and warehouse hold for article
    // 1 alone. The LEFT JOIN keeps the belt although it has no size row, and concat_ws drops its
    // NULL, which gives "5/5" beside the shirt's "12/12/3".
    return sqlca.value("SELECT group_concat(concat_ws('/', art_stock_actual + 0, proa_stock + 0, if(art_pk = 1, talla_stock + 0, NULL))"
                       " ORDER BY art_pk SEPARATOR ' ')"
                       " FROM articulos JOIN pro_articulo USING (art_pk) LEFT JOIN tallas USING (art_pk)"
                       " WHERE art_pk = 2 OR art_pk = 1 AND tipta_pk = 1 AND color_pk = 2 AND talla_alm = 1").text().remove(".000");
}
/// State of the order, and of its lines.
static QString states() {
    // Nothing here picks an order, so the result is meaningful while the tables hold a single one.
    // "4: 4,2" is an order received in part, its first line in part and its second still as sent.
    return sqlca.value("SELECT concat(c.estped_pk, ': ', group_concat(d.estped_pk ORDER BY pedet_pk)) FROM pedidos_cab c"
                       " JOIN pedidos_det d USING (pecab_pk, pecab_alm)");
}

class Receipt : public testing::Test {
protected:
    Receipt() {
        kernel->f_set_descriptor(ETIQUETAS, "0");      // no labels
        kernel->f_set_descriptor(TALLAS, "1");
        order.pk = gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO});
        gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 12, .pedet_precio = 5, .talla = {1, 1}, .estped_pk = ENVIADO},
                                                 {.proa_pk = 2, .pedet_cant = 4, .pedet_precio = 8, .estped_pk = ENVIADO}});
    }
    w_casarpedido &open() { return start<w_casarpedido>(order); }
    // Types into the box instead of setting the value, so that the window reacts as it does to a
    // user, for instance by working out the state in uo_2.
    static void count(w_casarpedido &w, long line, const char *came) { edit(w.dw_1, line, "pedidos_det_pedet_cant_real", came); }
    ShopKey order {0, 1};
};

TEST_F(Receipt, MovesWhatHasChangedSinceTheLastOne) {
    ASSERT_EQ(stock(), "12/12/3 5/5");
    auto &first = open();
    type(first.sle_referencia, "ALB-7");
    count(first, 1, "10");
    edit(first.dw_1, 1, "pedidos_det_pedet_precio", "6");
    click(first.pb_aceptar);
    EXPECT_EQ(stock(), "22/22/13 5/5");
    EXPECT_EQ(states(), "4: 4,2");
    const Selected head = sqlca.select("SELECT pecab_referencia, pedet_fechaeen, pecab_importe, pecab_importe_total FROM pedidos_cab");
    EXPECT_EQ(head[0], "ALB-7");
    EXPECT_EQ(head[1], QDate::currentDate());
    // 10 shirts at 6 that came, and 4 belts at 8 that are still to come. The total below covers
    // the shirts alone: 60 x 1.21 = 72.6.
    EXPECT_EQ(head[2], 60 + 32);
    EXPECT_EQ(head[3], Decimal("72.6"));
    const Selected shirt = sqlca.select("SELECT art_preciomedio, art_margen, art_pvp FROM articulos WHERE art_pk = 1");
    EXPECT_EQ(shirt[0], 6);
    // The selling price of 12.1 is 10 without the factor 1.21, and 10 is 66.67 % above the cost of
    // 6.
    EXPECT_EQ(shirt[1].number().round(2), Decimal("66.67"));
    EXPECT_EQ(shirt[2], Decimal("12.1"));

    auto &second = open();
    EXPECT_EQ(second.dw_1.item(1, "pedidos_det_pedet_cant_real"), 10) << "opening changes nothing";
    count(second, 1, "12");
    count(second, 2, "5");
    EXPECT_EQ(second.uo_2.f_get_data(), RECIBIDO);
    click(second.pb_aceptar);
    // Totals of 12 and 5 after 10 and 0 add 2 shirts and 5 belts. The third round goes the other
    // way: 7 after 12 takes 5 shirts out again.
    EXPECT_EQ(stock(), "24/24/15 10/10") << "more than was ordered is taken in too";
    EXPECT_EQ(states(), "3: 3,3");

    auto &third = open();
    count(third, 1, "7");
    click(third.pb_aceptar);
    EXPECT_EQ(stock(), "19/19/10 10/10");
    EXPECT_EQ(states(), "4: 4,3");
}

/// What has come may stand on the supplier's invoice
TEST_F(Receipt, MoreGoodsAtAnotherPriceGetALineOfTheirOwn) {
    const auto lines = [] {
        return sqlca.value("SELECT group_concat(concat_ws(' ', pedet_cant + 0, pedet_cant_real + 0, pedet_precio + 0, estped_pk)"
                           " ORDER BY pedet_pk) FROM pedidos_det WHERE proa_pk = 1").text().remove(".000");
    };
    // The rounds build on one another. A total of 8 after 5, at another price, splits the 12 into
    // the 5 that came at 5 and a line of 7, of which 3 came at 7. The empty count types no number,
    // so the last round changes the price of those 3 in place.
    const struct { const char *count, *price, *lines; } deliveries[] = {
        {"5", "5", "12 5 5 4"},
        {"8", "7", "5 5 5 3,7 3 7 4"},
        {"", "6", "5 5 5 3,7 3 6 4"},            // a price that is corrected
    };
    for (const auto &[count, price, expected] : deliveries) {
        auto &w = open();
        const long line = w.dw_1.find("articulos_art_pk = 1 and pedidos_det_pedet_cant > pedidos_det_pedet_cant_real");
        scan("010000102");
        EXPECT_EQ(w.dw_1.currentRow(), line) << "of two lines the one that waits for more";
        // Needs the class name because the loop's own count hides the fixture's function.
        if (*count) Receipt::count(w, line, count);
        edit(w.dw_1, line, "pedidos_det_pedet_precio", price);
        click(w.pb_aceptar);
        EXPECT_EQ(lines(), expected);
    }
    EXPECT_EQ(stock(), "20/20/11 5/5");
    auto &w = open();
    count(w, w.dw_1.find("pedidos_det_pedet_cant = 5"), "9");    // more than was ordered
    // The line is still found by what was ordered, which the typed 9 hasn't changed. The 4 pieces
    // beyond its old total of 5 go to a new line at 4.
    edit(w.dw_1, w.dw_1.find("pedidos_det_pedet_cant = 5"), "pedidos_det_pedet_precio", "4");
    click(w.pb_aceptar);
    EXPECT_EQ(lines(), "5 5 5 3,7 3 6 4,4 4 4 3");
}

TEST_F(Receipt, TakesAllLinesAtOnceByTheStateOfTheOrder) {
    const auto state = [](w_casarpedido &w, long wanted) { choose(w.uo_2, int(w.uo_2.ids.find(QString("estped_pk = %1").arg(wanted)))); };
    auto &all = open();
    state(all, RECIBIDO);
    answerMessage(2, "sin guardar");
    click(all.pb_cancelar);
    EXPECT_EQ(stock(), "12/12/3 5/5");
    auto &again = open();
    state(again, RECIBIDO);
    click(again.pb_aceptar);
    EXPECT_EQ(stock(), "24/24/15 9/9");
    EXPECT_EQ(states(), "3: 3,3");
    auto &nothing = open();
    // Calling the order off after everything has come takes the goods out again: 24 - 12 shirts
    // and 9 - 4 belts.
    state(nothing, ANULADO);
    click(nothing.pb_aceptar);
    EXPECT_EQ(stock(), "12/12/3 5/5");
    EXPECT_EQ(states(), "5: 5,5");
}

TEST_F(Receipt, TakesBackWhatAStateHasFilledInUntilSomebodyTypes) {
    const auto state = [](w_casarpedido &w, long wanted) { choose(w.uo_2, int(w.uo_2.ids.find(QString("estped_pk = %1").arg(wanted)))); };
    auto &w = open();
    w.uo_2.setFocus();
    for (const Key key : {Key::Down, Key::Up, Key::Down, Key::Up}) press(key);
    const Value before = w.dw_1.value("total_recibido");
    state(w, RECIBIDO);
    EXPECT_NE(w.dw_1.value("total_recibido"), before);
    // Sorting gives the lines other row numbers, so what is taken back has to follow the lines and
    // not their positions.
    doubleClick(w.dw_1, 0, "articulos_art_desc_t");              // in another order
    state(w, ENVIADO);
    EXPECT_EQ(w.dw_1.value("total_recibido"), before);
    EXPECT_FALSE(w.wf_cambios_pendientes());

    state(w, RECIBIDO);
    edit(w.dw_1, 1, "pedidos_det_pedet_cant_real", "1");
    const Value typed = w.dw_1.value("total_recibido");
    state(w, ENVIADO);
    EXPECT_EQ(w.dw_1.value("total_recibido"), typed);
    answerMessage(2, "sin guardar");
    click(w.pb_cancelar);
}

TEST_F(Receipt, IsTypedDownwards) {
    auto &w = open();
    click(w.dw_1, 1, "pedidos_det_pedet_cant_real");
    // Enter leads to the same box of the next line, which makes 2 + 4 = 6. The price of 8 checked
    // below shows that the 4 didn't land in another box.
    keys("2\n4\n");
    EXPECT_EQ(w.dw_1.value("total_recibido"), 6);
    EXPECT_EQ(w.dw_1.item(2, "pedidos_det_pedet_precio"), 8);
    click(w.pb_aceptar);
    EXPECT_EQ(states(), "4: 4,3");
}

TEST_F(Receipt, AScannedArticleLeadsToItsLine) {
    auto &w = open();
    scan("ALB-2026-17");                         // a delivery note has a code, too
    scan("2000000000022", 400);
    keys("3");
    scan("010000102");                           // the shirt's own label
    keys("12");
    // Counts the belts again from another box. The 4 replaces the earlier 3, as the stock ends at
    // 5 + 4, and the scanned code must not stay in the box for the delivery note.
    w.sle_referencia.setFocus();
    scan("2000000000022");
    keys("4");
    // Digits typed while the message is up, and those that follow it, must not reach the line that
    // was scanned last.
    drive("message", [](Window &) { keys("9\n"); });
    scan("2000000000039");                       // coffee, which nobody has ordered: nor does the number belong to anything
    keys("9");
    drive("message", [](Window &) { keys("9\n"); });
    scan("020000103");                           // the shirt in another size and colour
    keys("9");
    EXPECT_TRUE(messages()[0].contains("Café Con Leche", Qt::CaseInsensitive)) << qPrintable(messages()[0]);
    EXPECT_EQ(w.sle_referencia.text(), "ALB-2026-17");
    click(w.pb_aceptar);
    EXPECT_EQ(stock(), "24/24/15 9/9");
}

TEST_F(Receipt, AScanAloneReceivesNothing) {
    auto &w = open();
    for (const char *box : {"pedidos_det_pedet_cant_real", "pedidos_det_pedet_precio"}) {
        click(w.dw_1, 2, box);
        answerMessage(1, "no está en este pedido");
        for (const char *code : {"2000000000015", "2000000000022", "2000000000039"}) scan(code);
    }
    // With the focus on the list of states, the digits of an unknown code must not choose a state.
    w.uo_2.setFocus();
    answerMessage(1, "ningún artículo");
    scan("99999");
    EXPECT_EQ(w.dw_1.item(2, "estped_pk"), ENVIADO);
    EXPECT_EQ(w.uo_2.f_get_data(), ENVIADO);
    click(w.pb_cancelar);                        // nothing to save, nothing to ask
    EXPECT_FALSE(w.visible());
}

TEST_F(Receipt, NothingMoreComesOfALineWhere0IsTypedOver0) {
    for (const char *wholeUnits : {"0", "1"}) {
        kernel->f_set_descriptor(SOLO_ENTEROS, wholeUnits);
        sqlca.exec("UPDATE pedidos_det SET estped_pk = 2");
        auto &w = open();
        click(w.dw_1, 1, "pedidos_det_pedet_cant_real");
        keys("3");
        press(Key::Backspace);                   // typed back
        keys("0\n0\n");
        click(w.pb_aceptar);
        EXPECT_EQ(states(), "4: 2,4") << wholeUnits;
    }
    sqlca.exec("UPDATE pedidos_det SET estped_pk = 2");
    auto &w = open();
    scan("2000000000022");
    keys("0");
    // The label itself begins with 0, which must not be read as a 0 typed for the shirts: their
    // line stays in state 2.
    scan("010000102");                           // the next article changes nothing about that
    answerMessage(1, "ningún artículo");
    scan("0ABCDE");                              // nor does a code that begins with 0 say that its line's goods don't come
    click(w.pb_aceptar);
    EXPECT_EQ(states(), "4: 2,4");
    EXPECT_EQ(stock(), "12/12/3 5/5");
}

TEST_F(Receipt, TheNextDeliveryNoteJoinsTheFirst) {
    // The note is typed without a click, so its box must have the focus when the window opens. The
    // counts passed in rise from call to call because they are totals.
    const auto receive = [this](const char *came, const char *note) {
        auto &w = open();
        keys(note);
        count(w, 1, came);
        click(w.pb_aceptar);
        return sqlca.value("SELECT pecab_referencia FROM pedidos_cab");
    };
    EXPECT_EQ(receive("5", "A-1"), "A-1");
    EXPECT_EQ(receive("6", ""), "A-1");
    EXPECT_EQ(receive("7", "A-2"), "A-1, A-2");
    auto &w = open();
    scan("2000000000022");
    keys("1");
    click(w.sle_referencia);
    keys("A-3");                                 // typed after the goods were counted
    EXPECT_EQ(w.sle_referencia.text(), "A-1, A-2, A-3");
    click(w.pb_aceptar);
    sqlca.exec("UPDATE pedidos_cab SET pecab_referencia = ?", PEDIDO_AUTOMATICO);
    EXPECT_EQ(open().sle_referencia.text(), PEDIDO_AUTOMATICO);
}

TEST_F(Receipt, TeachesTheSuppliersPriceUnlessHeHasAnotherOne) {
    // The supplier's price stays at 8 if nothing came, if the price is 0 or if the goods are a
    // transfer. Then 2 belts at 9 teach him 9. The last case builds on that one: 10 corrects the
    // price of belts already received, and his price follows.
    const struct { const char *came, *price; int suppliers; bool transfer; } cases[] = {
        {"0", "9", 8, false}, {"2", "0", 8, false}, {"2", "9", 8, true}, {"2", "9", 9, false}, {"2", "10", 10, false}};  // a correction
    const auto receive = [this](const char *came, const char *price) {
        auto &w = open();
        edit(w.dw_1, 2, "pedidos_det_pedet_precio", price);
        count(w, 2, came);
        click(w.pb_aceptar);
        return sqlca.value("SELECT proa_precio FROM pro_articulo WHERE proa_pk = 2");
    };
    for (const auto &[came, price, suppliers, transfer] : cases) {
        sqlca.exec("UPDATE pedidos_cab SET estped_pk = ?", transfer ? TRASPASO_ENVIADO : ENVIADO);
        // Compared as QString because price is a char pointer, and != would compare addresses. The
        // correction skips the reset, since it needs the 2 belts received at 9.
        if (QString(price) != "10")
            sqlca.exec("UPDATE pedidos_det SET pedet_cant_real = 0, pedet_precio = 8, estped_pk = 2 WHERE proa_pk = 2");
        EXPECT_EQ(receive(came, price), suppliers) << came << " at " << price;
    }
    // The supplier's price no longer equals the 10 of the line, so correcting that line to 11 must
    // leave it alone.
    sqlca.exec("UPDATE pro_articulo SET proa_precio = 12 WHERE proa_pk = 2");
    EXPECT_EQ(receive("2", "11"), 12) << "newer than the delivery that is corrected";
}

TEST_F(Receipt, APriceOfGoodsThatHaveNotComeChangesNoCost) {
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 2, .pedet_cant = 6, .pedet_precio = 8, .estped_pk = ENVIADO}});
    auto &first = open();
    count(first, 2, "4");
    click(first.pb_aceptar);
    // A recalculated cost would replace this 7, so it gives away a later save that touches the
    // cost.
    sqlca.exec("UPDATE articulos SET art_preciomedio = 7 WHERE art_pk = 2");     // typed by hand
    auto &later = open();
    edit(later.dw_1, later.dw_1.find("pedidos_det_pedet_cant = 6"), "pedidos_det_pedet_precio", "14");
    click(later.pb_aceptar);
    EXPECT_EQ(sqlca.value("SELECT pedet_precio FROM pedidos_det WHERE pedet_cant = 6"), 14);
    EXPECT_EQ(sqlca.value("SELECT art_preciomedio FROM articulos WHERE art_pk = 2"), 7);
}

TEST_F(Receipt, GoesToAnotherWarehouseWhileNothingHasCome) {
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA')");
    sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (1, 2)");
    auto &w = open();
    EXPECT_TRUE(w.uo_almacen_recep.enabled());
    w.uo_almacen_recep.f_find_item(2);
    count(w, 1, "2");
    click(w.pb_aceptar);
    // The article gains 2 in all while its size row in warehouse 1 stays at 3. The order line now
    // leads to the size row of warehouse 2, which holds those 2.
    EXPECT_EQ(stock().section(' ', 0, 0), "14/14/3");
    EXPECT_EQ(sqlca.value("SELECT talla_stock FROM pedidos_det JOIN tallas USING (talla_pk, talla_alm)"
                          " WHERE art_pk = 1 AND tipta_pk = 1 AND color_pk = 2 AND talla_alm = 2"), 2);
    auto &later = open();
    EXPECT_FALSE(later.uo_almacen_recep.enabled());
    EXPECT_EQ(later.uo_almacen_recep.f_get_data(), 2);
}

TEST_F(Receipt, LeavesAPriceThatTheOfficeCorrectsMeanwhile) {
    auto &w = open();
    count(w, 1, "12");
    edit(w.dw_1, 2, "pedidos_det_pedet_precio", "7");
    sqlca.exec("UPDATE pedidos_det SET pedet_precio = pedet_precio + 1");
    click(w.pb_aceptar);
    EXPECT_EQ(sqlca.value("SELECT group_concat(pedet_precio ORDER BY pedet_pk) FROM pedidos_det"), "6.000,7.000");
}

TEST_F(Receipt, IsNotTakenInTwice) {
    auto &here = open();
    count(here, 1, "12");
    // Receives the same order from a second place while the window still holds the old numbers.
    // The window must then refuse and stay open, or the 12 shirts would be booked twice, giving 36
    // instead of 24.
    DataStore there("dw_casarpedido");
    there.retrieve({order.pk, order.alm});
    there.row(1).set("pedidos_det_pedet_cant_real", 12).set("estped_pk", RECIBIDO);
    ASSERT_EQ(gnvo_pedidos->f_recibir({.pedido = order, .emp_pk = 1, .almacen = 1}, there), 0);
    answerMessage(1, "ha cambiado");
    click(here.pb_aceptar);
    EXPECT_TRUE(here.visible());
    EXPECT_EQ(stock(), "24/24/15 5/5");
}

TEST_F(Receipt, LabelsWhatHasCome) {
    kernel->f_set_descriptor(ETIQUETAS, "1");
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    // There is one label for each piece, so counting a name in the PDF's text counts the labels.
    // The "-" makes pdftotext write to its standard output.
    const auto labels = [] {
        const QString sheet = runProgram("pdftotext", {lastPdf(), "-"}).output;
        return QString("%1 shirts, %2 belts").arg(sheet.count("Camiseta")).arg(sheet.count("Cinturón"));
    };
    const auto agree = [](const char *question) {
        answerMessage(1, question);
        drive("w_tipo_etiqueta", [](Window &) { press(Key::Enter); });
        answer("w_pre_imprimir", 0);
    };
    auto &w = open();
    answerMessage(1, "nada que imprimir");
    click(w.pb_1);
    count(w, 1, "2");
    agree("del pedido " + QByteArray::number(int(order.pk)));
    click(w.pb_1);
    EXPECT_EQ(labels(), "2 shirts, 0 belts");
    count(w, 1, "3");
    agree("recibidos");
    click(w.pb_aceptar);
    EXPECT_EQ(labels(), "3 shirts, 0 belts");
}

TEST(Transfer, CannotBeCalledOffOnceTheGoodsAreOnTheirWay) {
    const long belts = gnvo_articulos->f_dame_proa_pk(2, TRASPASOS);
    // The last field tells whether ANULADO is on offer. Some cases differ in a single value:
    // EN_PARTE at the centre is locked for the belts of TRASPASOS but not for article 2, and
    // DE_CENTRAL is locked for the shop's own warehouse 2 but not for 1.
    const struct { long state, warehouse, article; bool centre, can; } cases[] = {
        {TRASPASO_ENVIADO, 1, belts, true, false}, {EN_PARTE, 1, belts, true, false}, {EN_PARTE, 1, 2, true, true},
        {ENVIADO, 1, 2, true, true}, {DE_CENTRAL, 2, 2, false, false}, {EN_PARTE, 2, 2, false, false}, {DE_CENTRAL, 1, 2, false, true},
        {RECIBIDO, 2, 2, false, true},
    };
    for (const auto &c : cases) {
        gb_tpv_central = c.centre;
        gi_almacen = c.centre ? 1 : 2;
        const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = c.state, .pecab_alm = c.warehouse}), c.warehouse};
        gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = c.article, .pedet_cant = 3, .pedet_precio = 8, .estped_pk = c.state}});
        auto &w = start<w_casarpedido>(order);
        EXPECT_EQ(w.uo_2.ids.find(QString("estped_pk = %1").arg(ANULADO)) > 0, c.can) << c.state << ' ' << c.warehouse << ' ' << c.centre;
        click(w.pb_cancelar);
    }
}

TEST(Transfer, ArrivesInAWarehouseOfTheSameDatabase) {
    for (const auto &[setting, value] : {std::pair {VARIOS_ALMACENES, "1"}, {TALLAS, "0"}, {ETIQUETAS, "0"}})
        kernel->f_set_descriptor(setting, value);
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA')");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (20, 1, 2, 5), (20, 2, 2, 0)");
    const ShopKey transfer {gnvo_pedidos->f_crearpedidos_cab({.estped_pk = TRASPASO_PENDIENTE}), 1};
    // {20, 2} is the size row where the belts will arrive, while f_restar_traspaso takes them from
    // warehouse 1. On their way they count nowhere: 5 - 3 leaves 2 in all until they are received.
    gnvo_pedidos->f_crearpedidos_det(transfer, {{.proa_pk = 2, .pedet_cant = 3, .pedet_precio = 8, .talla = {20, 2},
                                                 .estped_pk = TRASPASO_PENDIENTE}});
    ASSERT_EQ(gnvo_pedidos->f_restar_traspaso(transfer), 0);
    const auto belts = [] {
        return sqlca.value("SELECT concat_ws(' ', art_stock_actual + 0, (SELECT group_concat(talla_stock + 0 ORDER BY talla_alm)"
                           " FROM tallas WHERE art_pk = 2)) FROM articulos WHERE art_pk = 2").text().remove(".000");
    };
    EXPECT_EQ(belts(), "2 2,0");
    DataStore arriving("dw_pedidosemitidos");
    // The transfer is listed for the warehouse it goes to, not for the one it has left.
    EXPECT_EQ(arriving.retrieve({1}), 0);
    EXPECT_EQ(arriving.retrieve({2}), 1);
    gi_almacen = 2;
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (1, 2)");
    auto &w = start<w_casarpedido>(transfer);
    edit(w.dw_1, 1, "pedidos_det_pedet_cant_real", "3");
    click(w.pb_aceptar);
    EXPECT_EQ(belts(), "5 2,3");
    EXPECT_EQ(gnvo_articulos->f_preciomedio(2), Decimal(0)) << "nothing was bought";
}
