/*
 * Drives the order window as its user would, by keys, clicks and scans, and then reads the tables
 * to see what was kept. Many tests first put an order in through gnvo_pedidos, open it with
 * change(), alter its lines, click pb_2 to save and compare the text from stored(). The fixture
 * switches warehouses and sizes off, so a test about either switches it on before it opens the
 * window. An expected message is announced with answerMessage() ahead of the action that raises
 * it, in the order in which they come.
 */
#include "shop.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqpedidos/w_casarpedido.h"
#include "zoqpedidos/w_pedidomanual.h"

/// "supplier state: article quantity price size-row/warehouse", line by line.
static QString stored(long order) {
    // A line without a size has a NULL in its last concat, which concat_ws leaves out, so nothing
    // trails behind the price. Supplier and state are repeated for each line: "2 1: 2 4 7.500" is
    // supplier 2, state 1, article 2, four at 7.5. Whole numbers lose their ".000", other decimals
    // stay as the column gives them.
    return sqlca.value("SELECT group_concat(c.pro_pk, ' ', c.estped_pk, ': ', concat_ws(' ', proa_pk, pedet_cant, pedet_precio,"
                       " concat(talla_pk, '/', talla_alm))"
                       " ORDER BY pedet_pk SEPARATOR ', ') FROM pedidos_det JOIN pedidos_cab c USING (pecab_pk, pecab_alm)"
                       " WHERE pecab_pk = ?", order).text().remove(".000");
}

// What the tests have in common: a shop with one warehouse and no sizes, and two short ways to
// open an order and to type a quantity.
class WritingAnOrder : public testing::Test {
protected:
    WritingAnOrder() {
        kernel->f_set_descriptor(VARIOS_ALMACENES, "0");
        kernel->f_set_descriptor(TALLAS, "0");
        // With the table empty, a size row is either one that the test put in or one that saving
        // has made.
        sqlca.exec("DELETE FROM tallas");
    }
    // Wants the whole key, number and warehouse. The window reads the order when it opens, so
    // whatever a test does to the tables afterwards is unknown to it until it saves.
    static w_pedidomanual &change(const ShopKey &order) {
        return start<w_pedidomanual>(str_pedidomanual {.caso = str_pedidomanual::Cambiar, .pedido = order});
    }
    // Lines count from 1. The quantity is text because it is typed like any other, "0" and "-3"
    // included.
    static void count(w_pedidomanual &w, long line, const char *ordered) { edit(w.dw_detalle, line, "pedet_cant", ordered); }
};

TEST_F(WritingAnOrder, TakesTheSuppliersArticlesByKeyboard) {
    auto &w = start<w_pedidomanual>();
    keys("2\n");
    w.sle_filtro.setFocus();
    // After the filter text two Enters lead on to the quantity; then come the price, with a
    // decimal comma, and the way back to the filter. 4 x 7.5 makes 30, and with 21 % tax 36.3.
    keys("cin\n\n4\n7,5\n");
    EXPECT_EQ(w.dw_detalle.value("importe"), 30);
    EXPECT_EQ(w.dw_detalle.value("total_iva"), Decimal("36.3"));
    EXPECT_TRUE(w.sle_filtro.hasFocus()) << "for the next one";
    type(w.sle_filtro, "");
    w.sle_filtro.setText("");
    click(w.dw_lista, w.dw_lista.find("art_pk = 1"));
    click(w.cb_1);                               // nobody says how many
    click(w.dw_lista, w.dw_lista.find("art_pk = 2"));
    click(w.cb_1);
    // Article 2 was added before, so choosing it again leads to the line it has. The other line is
    // that of article 1, which has no quantity and is therefore missing from the stored order
    // below.
    EXPECT_EQ(w.dw_detalle.rowCount(), 2) << "an article has one line";
    click(w.pb_2);
    const long order = answerOf(w).number();
    EXPECT_EQ(stored(order), "2 1: 2 4 7.500");
    EXPECT_EQ(sqlca.value("SELECT pecab_importe FROM pedidos_cab WHERE pecab_pk = ?", order), 30);
    // Saving also writes the price that was typed to the supplier's article, where the next order
    // finds it.
    EXPECT_EQ(sqlca.value("SELECT proa_precio FROM pro_articulo WHERE proa_pk = 2"), Decimal("7.5"));
}

// A supplier whose order has not gone out yet gets that order back instead of a second one. The
// same window then shows what saving does with an emptied line and with an article that is new to
// the supplier.
TEST_F(WritingAnOrder, GoesOnWithTheOneThatWaits) {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5},
                                             {.proa_pk = 2, .pedet_cant = 1, .pedet_precio = 8}});
    auto &w = start<w_pedidomanual>();
    answerMessage(1, "ya tiene un pedido pendiente");
    keys("2\n");
    ASSERT_EQ(w.dw_detalle.rowCount(), 2);
    // A line at zero is dropped on saving, which is why article 1 is absent from the stored text.
    count(w, 1, "0");
    type(w.uo_articulo.sle_codigo, "00003\n");   // he has never sold coffee
    keys("9");
    // Moves the order from state 1 to state 2, the second figure in the text expected below.
    click(w.rb_2);
    click(w.pb_2);
    EXPECT_EQ(answerOf(w).number(), order.pk);
    // The supplier's article did not exist before, so saving has to create it, and its key can
    // only be asked for afterwards.
    const long coffee = sqlca.value("SELECT proa_pk FROM pro_articulo WHERE art_pk = 3 AND pro_pk = 2").toLong();
    EXPECT_EQ(stored(order.pk), QString("2 2: 2 1 8, 2 2: %1 9 0.400").arg(coffee));

    auto &late = change(order);
    EXPECT_FALSE(late.uo_proveedor.enabled());
    count(late, 1, "5");
    // The state changes behind the open window. Saving must notice this, write nothing over it and
    // keep what was typed, so the window still has changes pending.
    sqlca.exec("UPDATE pedidos_cab SET estped_pk = 3");
    answerMessage(1, "ha cambiado mientras tanto");
    click(late.pb_2);
    EXPECT_TRUE(late.wf_cambios_pendientes());
}

// The second line is added after the window has read the order and before it saves. An order that
// fills by itself would be refused all day long, so there the edit and the new line are both kept;
// elsewhere the save is refused as a whole.
TEST_F(WritingAnOrder, NobodyChangesLinesThatHeHasNotSeen) {
    const str_linea_pedido shirts {.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5};
    const str_linea_pedido belts {.proa_pk = 2, .pedet_cant = 1, .pedet_precio = 8};
    for (const bool automatic : {true, false}) { // which gets what tills run short of all day
        const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = automatic ? AUTOMATICO : NO_ENVIADO}), 1};
        gnvo_pedidos->f_crearpedidos_det(order, {shirts});
        auto &w = change(order);
        count(w, 1, "5");
        gnvo_pedidos->f_crearpedidos_det(order, {belts});
        if (!automatic) answerMessage(1, "ha cambiado mientras tanto");
        click(w.pb_2);
        // With the automatic one the 3 has become 5 and the belt is untouched. With the other the
        // 3 remains, since the typed 5 was not written.
        EXPECT_EQ(stored(order.pk), automatic ? "2 7: 1 5 5, 2 7: 2 1 8" : "2 1: 1 3 5, 2 1: 2 1 8");
    }
}

TEST_F(WritingAnOrder, HasALineForEachSizeInTheChosenColour) {
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    kernel->f_set_descriptor(TALLAS, "1");
    // The second warehouse and the user's right to it have to be there before the window opens, or
    // it could not be chosen as the destination.
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'OTRA')");
    sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (1, 2)");
    // This size row belongs to warehouse 1, while the order goes to warehouse 2. The window shows
    // the 7 in stock here, yet the saved line must point to a row of the other warehouse.
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock) VALUES (4, 1, 1, 2, 3, 7)");
    auto &w = start<w_pedidomanual>();
    keys("2\n");
    w.uo_color.f_find_desc("AZUL");
    w.uo_destino.f_find_desc("OTRA");
    click(w.dw_lista, w.dw_lista.find("art_pk = 1"));
    press(Key::Enter);
    ASSERT_EQ(w.dw_detalle.rowCount(), 2);
    EXPECT_EQ(w.dw_detalle.item(1, "stock"), 0);
    EXPECT_EQ(w.dw_detalle.item(2, "stock"), 7) << "its own";
    count(w, 2, "6");
    click(w.pb_2);
    // Size 2, colour 3, warehouse 2, six pieces. The join finds a row only if saving has made the
    // size in warehouse 2, as the test put none there.
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', tipta_pk, color_pk, pedidos_det.talla_alm, pedet_cant) FROM pedidos_det"
                          " JOIN tallas USING (talla_pk, talla_alm)"), "2 3 2 6.000");
}

// Article 1 comes in two sizes, so each time it is added two lines appear. They share the price in
// em_1 at first, but remain separate lines that can be corrected one by one.
TEST_F(WritingAnOrder, HasOnePriceForAllSizesThatAreAdded) {
    kernel->f_set_descriptor(TALLAS, "1");
    auto &w = start<w_pedidomanual>();
    keys("2\n");
    click(w.dw_lista, w.dw_lista.find("art_pk = 1"));
    EXPECT_EQ(w.em_1.amount(), 5);
    press(Key::Enter);
    // The price typed after the last quantity goes to both new lines, hence 7 twice.
    keys("2\n4\n7\n");                          // down the quantities, and then the price
    // Reads the lines anew at each call, in the order in which the window has them.
    const auto lines = [&] {
        QStringList all;
        for (const Row line : w.dw_detalle) all << shown(line["pedet_cant"]) + " x " + shown(line["pedet_precio"]);
        return all.join(", ");
    };
    EXPECT_EQ(lines(), "2 x 7, 4 x 7");
    edit(w.dw_detalle, 1, "pedet_precio", "8");
    EXPECT_EQ(lines(), "2 x 8, 4 x 7") << "one that differs can be corrected";
    click(w.dw_lista, w.dw_lista.find("art_pk = 1"));
    type(w.em_1, "6");
    type(w.sle_filtro, "cin");
    // A price typed for one article must not stick to the next: when the filter brings up another,
    // its own price replaces the 6.
    EXPECT_EQ(w.em_1.amount(), 8) << "that of the belt";
    type(w.sle_filtro, "");
    w.sle_filtro.setText("");
    click(w.dw_lista, w.dw_lista.find("art_pk = 1"));
    type(w.em_1, "6");
    click(w.cb_1);
    // The focus is on the first of the new lines after adding, so the digit is its quantity.
    keys("1");
    EXPECT_EQ(lines(), "2 x 8, 4 x 7, 1 x 6, 0 x 6") << "at another price it has a line of its own";
    // 2 x 8 + 4 x 7 + 1 x 6 = 16 + 28 + 6; the line without a quantity adds nothing.
    EXPECT_EQ(w.dw_detalle.value("importe"), 50);
    type(w.em_1, "5");
    click(w.cb_1);
    EXPECT_EQ(lines(), "2 x 8, 4 x 7, 1 x 6, 0 x 6, 0 x 5, 0 x 5") << "at the usual one, too";
}

TEST_F(WritingAnOrder, KeepsTheLineInSightThatIsTyped) {
    kernel->f_set_descriptor(TALLAS, "1");
    // How many lines fit depends on the size of the screen, so it is fixed. Fifteen prices with
    // two sizes each are far more than can be seen at once.
    screenSize(1024, 768);
    auto &w = start<w_pedidomanual>();
    keys("2\n");
    for (int price = 1; price <= 15; ++price) {  // with the totals of their sizes the lines take more room than by themselves
        click(w.dw_lista, w.dw_lista.find("art_pk = 1"));
        type(w.em_1, QString::number(price));
        click(w.cb_1);
    }
    click(w.dw_lista, w.dw_lista.find("art_pk = 2"));
    click(w.cb_1);
    // Taken after the new line has been scrolled into view. The digit that follows changes the
    // totals, which must not move the list under the line that is being typed.
    const long first = w.dw_detalle.firstVisibleRow();
    keys("1");
    settle();
    EXPECT_EQ(w.dw_detalle.firstVisibleRow(), first);
}

// A negative quantity is a return and is saved like any other. An order whose lines are all at
// zero has nothing to save: it can be deleted or filled in again.
TEST_F(WritingAnOrder, TakesWhatGoesBackToTheSupplier) {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5},
                                             {.proa_pk = 2, .pedet_cant = 1, .pedet_precio = 8},
                                             {.proa_pk = 4, .pedet_cant = 1, .pedet_precio = 8}});
    // An old date, so that it shows whether saving puts today's in its place.
    sqlca.exec("UPDATE pedidos_cab SET pedet_fechasal = '2026-01-02'");
    auto &w = change(order);
    for (const long line : {1, 2, 3}) count(w, line, "0");
    // Declining to delete leads to the second message, because an order without articles is not
    // saved either. The zeros stay in the list and can be overwritten.
    answerMessage(2, "eliminar este pedido");
    answerMessage(1, "no tiene artículos");
    click(w.pb_2);
    EXPECT_EQ(w.dw_detalle.rowCount(), 3) << "the list stays";
    count(w, 1, "-3");
    for (const long line : {2, 3}) w.dw_detalle.selectRow(line, true);
    // With lines selected in the list, Esc takes them out and leaves the window open.
    press(Key::Esc);
    EXPECT_EQ(w.dw_detalle.rowCount(), 1);
    click(w.pb_2);
    EXPECT_EQ(stored(order.pk), "2 1: 1 -3 5");
    EXPECT_EQ(sqlca.value("SELECT pedet_fechasal FROM pedidos_cab"), QDate::currentDate());
}

TEST_F(WritingAnOrder, IsNotLostByAccident) {
    auto &w = start<w_pedidomanual>();
    // The supplier is asked for before the articles: without one there is nothing to choose from.
    answerMessage(1, "falta elegir el proveedor");
    click(w.pb_2);
    keys("2\n");
    answerMessage(1, "no tiene artículos");
    click(w.pb_2);
    click(w.dw_lista, 1);
    press(Key::Enter);
    keys("4");
    // The lines belong to the supplier, so another one would clear them. The answer 2 brings back
    // supplier 2 along with the line.
    answerMessage(2, "se perderán");
    type(w.uo_proveedor.sle_codigo, "1\n");
    EXPECT_EQ(w.uo_proveedor.get_pk(), 2);
    EXPECT_EQ(w.dw_detalle.rowCount(), 1);
    // The third answer stays in the window, neither saving nor discarding.
    answerMessage(3, "sin guardar");
    press(Key::Esc);
    EXPECT_TRUE(opened<w_pedidomanual>());
}

// A transfer has no supplier, which shows as 0 in the stored text, and its lines name the size row
// of the warehouse they go to. Saving a new quantity must leave that row alone, as well as the
// purchase price.
TEST_F(WritingAnOrder, LeavesATransferWhereItGoes) {
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    gb_tpv_central = false;
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'OTRA')");
    // The same article has row 7 in warehouse 2 and row 8 in warehouse 1, so the row tells which
    // way a line goes.
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk) VALUES (7, 2, 2), (8, 1, 2)");
    const ShopKey transfer {gnvo_pedidos->f_crearpedidos_cab({.estped_pk = TRASPASO_PENDIENTE}), 1};
    gnvo_pedidos->f_crearpedidos_det(transfer, {{.proa_pk = 2, .pedet_cant = 3, .pedet_precio = 8, .talla = {7, 2},
                                                 .estped_pk = TRASPASO_PENDIENTE}});
    auto &w = change(transfer);
    EXPECT_FALSE(w.uo_proveedor.enabled());
    count(w, 1, "4");
    // Differs from the 8 on the line; were they equal, nobody would see whether saving had written
    // the price back.
    sqlca.exec("UPDATE pro_articulo SET proa_precio = 9 WHERE proa_pk = 2");
    click(w.pb_2);
    EXPECT_EQ(sqlca.value("SELECT proa_precio FROM pro_articulo WHERE proa_pk = 2"), 9) << "nobody has bought anything";
    EXPECT_EQ(stored(transfer.pk), "0 13: 2 4 8 7/2");

    gb_tpv_central = true;                       // there it can be chosen: it changes when somebody does
    sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (1, 2)");
    gnvo_pedidos->f_crearpedidos_det(transfer, {{.proa_pk = 2, .pedet_cant = 1, .pedet_precio = 8, .talla = {8, 1},
                                                 .estped_pk = TRASPASO_PENDIENTE}});
    // The order of the cases matters, as both work on the same transfer. Choosing 2 changes
    // nothing and leaves the second line in warehouse 1; choosing 1 then moves the first line from
    // 7/2 to 8/1.
    const struct { long chosen; const char *lines; } cases[] = {
        {2, "0 13: 2 4 8 7/2, 0 13: 2 1 8 8/1"}, {1, "0 13: 2 4 8 8/1, 0 13: 2 1 8 8/1"}};
    for (const auto &c : cases) {
        auto &central = change(transfer);
        central.uo_destino.f_find_item(c.chosen);
        click(central.pb_2);
        EXPECT_EQ(stored(transfer.pk), c.lines);
    }
}

// In each of these states the window refuses to open: show() fails after the message, before
// anything can be edited.
TEST_F(WritingAnOrder, IsOverOnceItsGoodsHaveMoved) {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5}});
    for (const long state : {EN_PARTE, RECIBIDO, TRASPASO_ENVIADO}) {
        gnvo_pedidos->f_cambiar_estado_pedido(order, state);
        answerMessage(1, "ha cambiado mientras tanto");
        EXPECT_FALSE(show("w_pedidomanual", str_pedidomanual {.caso = str_pedidomanual::Cambiar, .pedido = order}));
    }
}

// The company is no longer active, so it would not be chosen for a new order, but this one already
// has it. Saving, receiving by hand and receiving what was scanned all write to the order, and the
// company is checked after each.
TEST_F(WritingAnOrder, KeepsItsCompany) {
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc, emp_activa_sn) VALUES (7, 'ANTIGUA', 0)");
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5}});
    sqlca.exec("UPDATE pedidos_cab SET emp_pk = 7");
    const auto company = [] { return sqlca.value("SELECT emp_pk FROM pedidos_cab"); };
    auto &w = change(order);
    EXPECT_EQ(w.uo_empre.text(), "ANTIGUA");
    click(w.pb_2);
    EXPECT_EQ(company(), 7);
    auto &receipt = start<w_casarpedido>(order);
    edit(receipt.dw_1, 1, "pedidos_det_pedet_cant_real", "3");
    answerMessage(2, "etiquetas");
    click(receipt.pb_aceptar);
    EXPECT_EQ(company(), 7);
    // Returns 0 when it has gone through; otherwise the check after it would prove nothing.
    ASSERT_EQ(gnvo_pedidos->f_recibir_leidos(order, "A-1", {{.art_pk = 1, .cantidad = 1, .precio = 5}}), 0);
    EXPECT_EQ(company(), 7);
}

TEST_F(WritingAnOrder, IsScannedWhereverTheFocusIs) {
    auto &w = start<w_pedidomanual>();
    answerMessage(1, "Elija primero un proveedor");
    // Without a supplier the scan ends in the message and adds no line, so the saved order begins
    // with the next one.
    scan("2000000000022");
    keys("2\n");
    w.sle_filtro.setFocus();
    scan("2000000000022");
    keys("7");
    scan("2000000000039");
    keys("3");
    // No article has this code. The focus goes to the code field and the lines stay as they were,
    // at 2:7 and 3:3.
    scan("8400000000000");
    EXPECT_TRUE(w.uo_articulo.sle_codigo.hasFocus());
    click(w.pb_2);
    EXPECT_EQ(sqlca.value("SELECT group_concat(art_pk, ':', pedet_cant + 0 ORDER BY pedet_pk) FROM pedidos_det"
                          " JOIN pro_articulo USING (proa_pk)").text().remove(".000"), "2:7,3:3");
}

TEST_F(WritingAnOrder, BeginsWithASupplier) {
    // An article with supplier 0 would turn up in the list if no supplier were taken for number 0.
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk) VALUES (80, 2, 0)");          // has come from another warehouse
    auto &w = start<w_pedidomanual>();
    type(w.sle_filtro, "cin");
    EXPECT_EQ(w.dw_lista.rowCount(), 0);
    type(w.uo_proveedor.sle_codigo, "1\n");
    EXPECT_EQ(w.dw_lista.rowCount(), 1) << "all that he sells";
    click(w.pb_1);

    gb_tpv_central = false;                      // shops order from the centre alone
    sqlca.exec("UPDATE proveedores SET pro_central_sn = 1 WHERE pro_pk = 1");
    auto &shop = start<w_pedidomanual>();
    // The supplier marked as the centre is chosen on opening, but only as a suggestion: F6 can
    // still fetch another.
    EXPECT_EQ(shop.uo_proveedor.get_pk(), 1);
    EXPECT_EQ(shop.dw_lista.rowCount(), 1);
    answer("w_buscaproveedor", 2);
    press(Key::F6);
    EXPECT_EQ(shop.uo_proveedor.get_pk(), 2);
    EXPECT_GT(shop.dw_lista.rowCount(), 1);
}

// Saving passes prices on to the supplier's articles, with rules for what counts: the uppermost
// line of an article wins, and prices of zero, returns and lines whose price was not touched teach
// nothing.
TEST_F(WritingAnOrder, TeachesThePricesOfItsUpperLines) {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5},
                                             {.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5},
                                             {.proa_pk = 2, .pedet_cant = 1, .pedet_precio = 8},
                                             {.proa_pk = 4, .pedet_cant = 1, .pedet_precio = 2}});
    const auto learned = [] {
        return sqlca.value("SELECT group_concat(proa_precio ORDER BY proa_pk) FROM pro_articulo WHERE pro_pk = 2");
    };
    auto &w = change(order);
    const char *const typed[] = {"6", "7", "0"};                 // and the cap's old price stays on the order alone
    for (int line = 0; line < 3; ++line) edit(w.dw_detalle, line + 1, "pedet_precio", typed[line]);
    click(w.pb_2);
    // Article 1 learns 6 from its upper line, not the 7 below. The belt at 0 keeps its 8, and the
    // cap its 2.5 although the order says 2.
    EXPECT_EQ(learned(), "6.000,8.000,2.500");

    auto &later = change(order);
    edit(later.dw_detalle, 1, "pedet_precio", "0");              // a free one is no price
    edit(later.dw_detalle, 2, "pedet_precio", "9");
    click(later.pb_2);
    // The upper line no longer counts at 0, so the 9 of the line below is learned.
    EXPECT_EQ(learned(), "9.000,8.000,2.500");

    auto &back = change(order);
    edit(back.dw_detalle, 1, "pedet_cant", "-1");                // goes back at what it cost then
    edit(back.dw_detalle, 1, "pedet_precio", "3");
    click(back.pb_2);
    EXPECT_EQ(learned(), "9.000,8.000,2.500");
}

// Taking the last article away deletes the order with its lines, if the user agrees. An order from
// a shop keeps its header and is marked as cancelled instead.
TEST_F(WritingAnOrder, IsDeletedOnceNothingIsLeftOfIt) {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5},
                                             {.proa_pk = 2, .pedet_cant = 1, .pedet_precio = 8}});
    auto &w = change(order);
    click(w.dw_detalle, 1);
    doubleClick(w.cb_2);
    EXPECT_EQ(w.dw_detalle.rowCount(), 1) << "a double click takes one line away";
    click(w.cb_2);
    answerMessage(1, "eliminar este pedido");
    click(w.pb_2);
    EXPECT_FALSE(opened<w_pedidomanual>());
    EXPECT_EQ(sqlca.value("SELECT (SELECT count(*) FROM pedidos_cab) + (SELECT count(*) FROM pedidos_det)"), 0);

    const ShopKey of_a_shop {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 1, .estped_pk = DE_TIENDA}), 1};
    gnvo_pedidos->f_crearpedidos_det(of_a_shop, {{.proa_pk = 3, .pedet_cant = 3, .pedet_precio = 5}});
    auto &other = change(of_a_shop);
    count(other, 1, "0");
    answerMessage(1, "eliminar este pedido");
    click(other.pb_2);
    EXPECT_EQ(sqlca.value("SELECT estped_pk FROM pedidos_cab"), ANULADO) << "the shop hears of it";
}

// The order gets its invoice while the window is open, so the save is refused and the 4 is
// discarded. From then on it no longer counts as waiting: the next order for this supplier gets a
// number of its own.
TEST_F(WritingAnOrder, LeavesWhatIsOnAnInvoice) {
    const ShopKey invoiced {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2}), 1};
    gnvo_pedidos->f_crearpedidos_det(invoiced, {{.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5}});
    auto &open = change(invoiced);
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = 7");
    count(open, 1, "4");
    answerMessage(1, "ha cambiado");
    click(open.pb_2);
    answerMessage(2, "sin guardar");
    click(open.pb_1);
    auto &w = start<w_pedidomanual>();
    keys("2\n");                                 // nothing is offered to be completed
    click(w.dw_lista, w.dw_lista.find("art_pk = 2"));
    click(w.cb_1);
    count(w, 1, "1");
    click(w.pb_2);
    EXPECT_EQ(stored(invoiced.pk), "2 1: 1 3 5");
    EXPECT_EQ(stored(answerOf(w).number()), "2 1: 2 1 8");
}
