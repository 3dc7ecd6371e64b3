/*
 * Tests the orders page of the supplier window: finding orders, the buttons that each state
 * allows, and what sending, deleting, transferring and importing do to orders and stock. The
 * fixture creates orders in different states, open() brings up the page, and chooseState() picks
 * an order by its state. Clicks then run the action, and the tests check the list, the selected
 * row and the tables. The list holds what was read last, so changes made by SQL in between look to
 * the page like those of another user, until it is listed anew.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/files.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqproveedores/w_proveedores.h"
#include <QFile>
#include <QTemporaryDir>

class OrdersPage : public testing::Test {
protected:
    // The four states differ, so each of them identifies one order. The temporary folder is a
    // member and exists before this body runs, so its path can be handed over here.
    OrdersPage() {
        setPdfFolder(folder.path());
        add(2, NO_ENVIADO, 1);
        add(1, ENVIADO, 3);
        add(2, RECIBIDO, 2);
        add(2, TRASPASO_PENDIENTE, 2);
        gnvo_pedidos->f_entrada_manual(2, {.proa_pk = 2, .pedet_cant = 1});
    }
    // Header and line get the same state, and the key is completed with warehouse 1. Each order is
    // for 2 pieces at 5.
    static void add(long supplier, long state, long bought) {
        const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = supplier, .estped_pk = state}), 1};
        gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = bought, .pedet_cant = 2, .pedet_precio = 5, .estped_pk = state}});
    }
    uo_pedidos_proveedor &open() {
        auto &w = start<w_proveedores>();
        choose(w.tab_1, 2);
        return w.tabpage_2;
    }
    // The order has to be in the list already, since this looks through the rows read and doesn't
    // search the database.
    static void chooseState(uo_pedidos_proveedor &page, long state) {
        click(page.dw_lista, page.dw_lista.find(QString("pedidos_cab_estped_pk = %1").arg(state)));
    }
    // Changed search boxes have no effect on the count until the list is read again, hence the
    // click first.
    static long found(uo_pedidos_proveedor &page) {
        click(page.cb_listar);
        return page.dw_lista.rowCount();
    }
    static Value stateOf(long order) { return sqlca.value("SELECT estped_pk FROM pedidos_cab WHERE pecab_pk = ?", order); }
    const QTemporaryDir folder;
};

TEST_F(OrdersPage, FindsOrdersByWhatIsKnownOfThem) {
    auto &page = open();
    EXPECT_EQ(page.dw_lista.rowCount(), 4) << "what was put into the stock by hand is no order";
    type(page.uo_2.sle_codigo, "2");
    // Orders are in states NO_ENVIADO, RECIBIDO and TRASPASO_PENDIENTE for supplier 2. Article
    // 00002 leaves the last two and the state RECIBIDO one, as each box narrows the result of the
    // others.
    EXPECT_EQ(found(page), 3);
    page.uo_buscaart.init("00999");
    EXPECT_EQ(found(page), 0);
    page.uo_buscaart.init("00002");
    EXPECT_EQ(found(page), 2);
    page.uo_4.f_find_item(RECIBIDO);
    EXPECT_EQ(found(page), 1);
    press(Key::F4);
    EXPECT_EQ(page.dw_lista.rowCount(), 0);
    type(page.uo_2.sle_codigo, "99");
    EXPECT_EQ(found(page), 0) << "nor what goes to another warehouse";
    press(Key::F4);
    sqlca.exec("UPDATE pedidos_cab SET pedet_fechasal = '2026-01-10' WHERE estped_pk = 2");
    // The last day counts: an order of 10 January is found with that same day as the end of the
    // range.
    page.em_fhastaemi.setDate(QDate(2026, 1, 10));
    EXPECT_EQ(found(page), 1);
    press(Key::F4);
    sqlca.exec("UPDATE pedidos_cab SET estped_pk = 7 WHERE estped_pk = 2");
    page.uo_4.f_find_item(NO_ENVIADO);
    EXPECT_EQ(found(page), 2) << "automatic ones haven't been sent either";

    press(Key::F4);
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'OTRA')");
    // The lines say where goods go, so moving the one transfer to warehouse 2 takes it from this
    // user's list and leaves three of four.
    sqlca.exec("UPDATE pedidos_det JOIN pedidos_cab USING (pecab_pk, pecab_alm) SET talla_alm = 2 WHERE pedidos_cab.estped_pk = 13");
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    EXPECT_EQ(found(page), 3) << "what goes to a warehouse that isn't the user's";
}

TEST_F(OrdersPage, OffersWhatTheStateOfAnOrderAllows) {
    auto &page = open();
    const struct { long state; bool central, sends, receives, deletes; } cases[] = {
        {NO_ENVIADO, true, true, false, true}, {ENVIADO, true, false, true, false},
        {ENVIADO, false, false, false, false}, {RECIBIDO, false, false, true, false},
    };
    for (const auto &c : cases) {
        // The flag has to be set before the click because choosing a row sets the buttons. The
        // second and third case click the same order, so choosing it again must work them out
        // afresh.
        gb_tpv_central = c.central;
        chooseState(page, c.state);
        EXPECT_EQ(page.dw_detalle.rowCount(), 1);
        EXPECT_EQ(page.cb_emitir.enabled(), c.sends) << c.state;
        EXPECT_EQ(page.cb_asociar_alb.enabled(), c.receives) << c.state;
        EXPECT_EQ(page.cb_eliminarpedido.enabled(), c.deletes) << c.state;
    }
    // For a transfer another button takes the place of the one that sends to a supplier.
    chooseState(page, TRASPASO_PENDIENTE);
    EXPECT_TRUE(page.cb_enviar.visible() && !page.cb_emitir.visible());
}

TEST_F(OrdersPage, LetsOrdersBeWrittenUntilTheyAreInvoiced) {
    auto &page = open();
    // The order window is answered with key 2 instead of being worked through, which is enough to
    // see that the list then selects that order.
    answer("w_pedidomanual", 2);
    click(page.cb_nuevopedido);
    EXPECT_EQ(page.dw_lista.item(page.dw_lista.nextSelected(0), "pedidos_cab"), 2) << "the one that was written";
    chooseState(page, NO_ENVIADO);
    drive("w_pedidomanual", [](Window &w) {
        EXPECT_EQ(w.title(), "Modificar un pedido");
        press(Key::Esc);
    });
    click(page.cb_modificarpedido);
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = 1");
    // Listing anew picks up the invoice that was just written by SQL. The order is then refused
    // before its window opens, so none is driven here.
    click(page.cb_listar);
    answerMessage(1, "factura de proveedor");
    click(page.cb_modificarpedido);
}

TEST_F(OrdersPage, SendsAnOrderOnPaperAndAsAFile) {
    auto &page = open();
    chooseState(page, NO_ENVIADO);
    const long order = page.dw_lista.current()["pedidos_cab"].toLong();
    kernel->f_set_descriptor(CARPETA_PEDIDOS, folder.path());
    kernel->f_set_descriptor(TALLAS, "1");
    const QString name = QString("PEDIDO_%1.txt").arg(order);
    // A folder with the name of the file makes writing fail even for a user with all rights. The
    // order must then stay unsent, and the window stays open until Esc.
    ASSERT_TRUE(QDir(folder.path()).mkdir(name));                // nothing can be written there
    drive("w_emitirpedido", [&](Window &) {
        answerMessage(1, name.toUtf8());
        press(Key::Enter);
        press(Key::Esc);
    });
    click(page.cb_emitir);
    EXPECT_EQ(stateOf(order), NO_ENVIADO);
    ASSERT_TRUE(QDir(folder.path()).rmdir(name));
    const auto send = [&] {
        drive("w_emitirpedido", [](Window &) { press(Key::Enter); });
        click(page.cb_emitir);
    };
    // The quantity changes after the order was listed, so what would be sent isn't what the user
    // saw. Neither the state nor the folder may show any trace of the attempt.
    sqlca.exec("UPDATE pedidos_det SET pedet_cant = pedet_cant + 1 WHERE pecab_pk = ?", order);
    answerMessage(1, "El pedido ha cambiado");
    send();
    EXPECT_EQ(stateOf(order), NO_ENVIADO);
    EXPECT_FALSE(QFile::exists(folder.filePath(name))) << "the supplier's program would fetch it";
    sqlca.exec("UPDATE pedidos_det SET pedet_cant = pedet_cant - 1 WHERE pecab_pk = ?", order);
    // Tab and line break separate the columns and rows of the file, so inside a description they
    // have to become spaces. Otherwise this article would spill into other columns.
    sqlca.exec("UPDATE articulos SET art_desc = 'CAMISETA\tROJA\nM' WHERE art_pk = 1");
    click(page.cb_listar);
    send();
    EXPECT_EQ(stateOf(order), ENVIADO);
    EXPECT_TRUE(lastPdf().contains(QString("Pedido %1 ").arg(order)));
    QFile file(folder.filePath(name));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    EXPECT_EQ(fromCodePage(file.readAll()),
              "Referencia\tCantidad\tArtículo\tPrecio\tTalla\tColor\r\nCAM-10\t2\tCAMISETA ROJA M\t5\t\t\r\n");
    EXPECT_EQ(page.dw_lista.current()["pedidos_cab"], order) << "it stays chosen";
    EXPECT_EQ(gnvo_pedidos->f_emitir({order, 1}), 11970) << "once";
}

TEST_F(OrdersPage, DeletesWhatWasNeverSentAndConfirmsTransfers) {
    kernel->f_set_descriptor(TALLAS, "1");
    auto &page = open();
    chooseState(page, NO_ENVIADO);
    const ShopKey order {page.dw_lista.current()["pedidos_cab"].toLong(), 1};
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = 1 WHERE pecab_pk = ?", order.pk);
    // Both messages belong to one click: the deletion is confirmed first and refused afterwards
    // because of the invoice.
    answerMessage(1, "eliminar este pedido");
    answerMessage(1, "factura de proveedor");
    click(page.cb_eliminarpedido);
    EXPECT_EQ(stateOf(order.pk), NO_ENVIADO);
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = NULL");
    // Another user's receipt of 2 pieces is imitated behind the list. The first deletion finds the
    // order changed and lists it again, and the second goes through.
    sqlca.exec("UPDATE pedidos_det SET pedet_cant_real = 2, talla_pk = 1, talla_alm = 1 WHERE pecab_pk = ?", order.pk);
    for (const char *answer : {"ha cambiado mientras tanto", ""}) {              // then it is listed anew
        answerMessage(1, "eliminar este pedido");
        // An empty text stands for the round in which no second message comes. Lining one up there
        // would leave an answer that nobody uses.
        if (*answer) answerMessage(1, answer);
        click(page.cb_eliminarpedido);
    }
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM pedidos_det WHERE pecab_pk = ?", order.pk), 0);
    // The line was given a received quantity and a size, so the stocks of article, supplier's
    // article and size are all checked after the deletion.
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', art_stock_actual + 0, proa_stock + 0, talla_stock + 0) FROM articulos"
                          " JOIN pro_articulo USING (art_pk)"
                          " JOIN tallas USING (art_pk) WHERE talla_pk = 1 AND talla_alm = 1").text().remove(".000"), "10 10 1");

    chooseState(page, TRASPASO_PENDIENTE);
    const long transfer = page.dw_lista.current()["pedidos_cab"].toLong();
    // The transfer is confirmed with 1 and printing is declined with 2, in the order of the
    // questions.
    answerMessage(1, "confirmar los traspasos");
    answerMessage(2, "imprimir el traspaso");
    click(page.cb_enviar);
    EXPECT_EQ(stateOf(transfer), TRASPASO_ENVIADO);
    EXPECT_EQ(sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 2"), 3);
}

TEST_F(OrdersPage, GoesOnWithTheOrderBelowADeletedOne) {
    // State 12 is left alone so that the manual entry stays out of the list. The other four become
    // orders that may be deleted.
    sqlca.exec("UPDATE pedidos_cab SET estped_pk = ? WHERE estped_pk <> 12", NO_ENVIADO);
    auto &page = open();
    const auto orders = [&] {
        QList<qint64> keys;
        for (const Row order : page.dw_lista) keys << order["pedidos_cab"].toLong();
        return keys;
    };
    QList<qint64> left = orders();
    ASSERT_EQ(left.size(), 4);
    click(page.dw_lista, 3);
    // Of four rows the third goes and the fourth moves up to 3. That one is now the last, so
    // deleting it leads to row 2. Rows count from 1 and the list of keys from 0, hence row - 1.
    for (const long row : {3, 3, 2}) {           // behind the last one comes the one above it
        ASSERT_EQ(page.dw_lista.nextSelected(0), row);
        answerMessage(1, "eliminar este pedido");
        click(page.cb_eliminarpedido);
        left.removeAt(row - 1);
        EXPECT_EQ(orders(), left);
    }
}

TEST_F(OrdersPage, ChoosesANewOrderWhateverElseIsListed) {
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA')");
    sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (1, 2)");
    auto &page = open();
    const auto last = [] { return sqlca.value("SELECT max(pecab_pk) FROM pedidos_cab").toLong(); };
    const auto chosen = [&] { return page.dw_lista.item(page.dw_lista.nextSelected(0), "pedidos_cab").toLong(); };
    const auto write = [&] {
        add(1, NO_ENVIADO, 3);
        // The key is taken before the automatic order is added, since last() returns the highest
        // one. The later order shifts the rows, so the page has to find the new one by key and not
        // by position.
        const long order = last();
        answer("w_pedidomanual", order);
        add(2, AUTOMATICO, 1);                   // one that the program writes comes in above it
        click(page.cb_nuevopedido);
        return chosen() == order;
    };
    type(page.uo_2.sle_codigo, "2");
    ASSERT_TRUE(page.dd_destino.f_find_item(2));
    click(page.cb_listar);
    // The new order is from supplier 1 while the box says 2. The page has to empty its boxes to
    // show it, but keeps the state in the second round because the order fits it.
    EXPECT_TRUE(write()) << "the boxes have hidden it";
    EXPECT_EQ(page.uo_2.sle_codigo.text(), "");
    EXPECT_EQ(page.dd_destino.f_get_row(), 0);
    page.uo_4.f_find_item(NO_ENVIADO);
    EXPECT_TRUE(write());
    EXPECT_EQ(page.uo_4.f_get_data(), NO_ENVIADO);

    const long order = chosen();
    drive("w_emitirpedido", [&](Window &) {
        add(2, AUTOMATICO, 1);
        press(Key::Enter);
    });
    // Once sent, the order no longer fits the filter NO_ENVIADO and drops out, while another one
    // comes in during the sending. The key of the row below is therefore noted beforehand, as row
    // numbers won't hold.
    const long next = page.dw_lista.item(page.dw_lista.nextSelected(0) + 1, "pedidos_cab").toLong();
    click(page.cb_emitir);
    EXPECT_EQ(stateOf(order), ENVIADO);
    EXPECT_EQ(chosen(), next) << "the one below it";

    answer("w_pedidomanual", 999);               // for a warehouse that he may not see
    click(page.cb_nuevopedido);
    EXPECT_GT(page.dw_lista.rowCount(), 0);
    // An order that can't be listed leaves no row selected instead of some other order, and the
    // buttons that need one go off although the list isn't empty.
    EXPECT_EQ(chosen(), 0);
    EXPECT_FALSE(page.cb_emitir.enabled() || page.cb_modificarpedido.enabled() || page.cb_print.enabled());
}

TEST_F(OrdersPage, ShowsATransferWhereItArrives) {
    // The user now works in warehouse 2 and may see that one alone. This has to stand before the
    // page opens, because opening it reads the list.
    gi_almacen = 2;
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA')");
    sqlca.exec("UPDATE usa_usuario_almacen SET alm_pk = 2 WHERE usu_pk = 1");
    sqlca.exec("UPDATE pedidos_cab SET estped_pk = 10 WHERE estped_pk = 13");
    sqlca.exec("UPDATE pedidos_det SET estped_pk = 10, talla_pk = 1, talla_alm = 2 WHERE estped_pk = 13");
    auto &page = open();
    // Of the fixture's orders just the transfer goes to warehouse 2, and it can be received there.
    ASSERT_EQ(page.dw_lista.rowCount(), 1);
    EXPECT_TRUE(page.cb_asociar_alb.enabled());
}

TEST_F(OrdersPage, SendsWhatOtherShopsHaveOrderedHere) {
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'OTRA')");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk) VALUES (1, 2, 1, 1, 2)");
    // Lines go before the headers they belong to. The list then holds nothing but the two orders
    // that follow.
    sqlca.exec("DELETE FROM pedidos_det");
    sqlca.exec("DELETE FROM pedidos_cab");
    for (const long order : {101, 102}) {        // as they come from there
        // The orders belong to warehouse 2, so a header is identified by pecab_pk together with
        // pecab_alm.
        sqlca.exec("INSERT INTO pedidos_cab (pecab_pk, pecab_alm, pro_pk, estped_pk, pecab_referencia, pedet_fechasal)"
                   " VALUES (?, 2, 1, 9, '', current_date)", order);
        sqlca.exec("INSERT INTO pedidos_det (pedet_pk, pecab_pk, pecab_alm, estped_pk, proa_pk, pedet_cant, pedet_precio, talla_pk,"
                   " talla_alm) VALUES (?, ?, 2, 9, 1, 2, 5, 1, 2)", order, order);
    }
    auto &page = open();
    answerMessage(1, "pedido de otra tienda");
    // Opening the page has already selected an order, and it is 102. An order from another shop is
    // marked ANULADO and not removed, which leaves 101 as the one in state DE_TIENDA.
    click(page.cb_eliminarpedido);
    EXPECT_EQ(stateOf(102), ANULADO);
    chooseState(page, DE_TIENDA);
    answerMessage(1, "confirmar los traspasos");
    answerMessage(2, "imprimir el traspaso");
    click(page.cb_enviar);
    EXPECT_EQ(stateOf(101), TRASPASO_ENVIADO);
    // Sorted by warehouse, the first figure is the stock here after sending. The second is still
    // 0, because sending doesn't enter the goods at the other end.
    EXPECT_EQ(sqlca.value("SELECT group_concat(talla_stock + 0 ORDER BY talla_alm) FROM tallas WHERE talla_pk = 1").text().remove(".000"),
              "1,0");
}

TEST_F(OrdersPage, ImportsDeliveryNotes) {
    auto &page = open();
    const QString file = folder.filePath("notes.txt");
    // The empty file comes first and is refused with a message. Opening for writing empties the
    // file, so the second round leaves just the delivery note in it.
    for (const char *line : {"", "001002000001000011600000012A-1\r\n"}) {
        QFile notes(file);
        ASSERT_TRUE(notes.open(QFile::WriteOnly));
        notes.write(line);
        // The content has to be on disk before the click, as the page opens the file by its name.
        notes.close();
        answerFile(file);
        if (*line) drive("w_importar_albaranes", [](Window &w) { click(*w.controls[2]); });
        else answerMessage(1, "no contiene datos");
        click(page.cb_1);
    }
    // The reference A-1 at the end of the line shows up in the first row, so the import has also
    // listed the orders again.
    EXPECT_EQ(page.dw_lista.item(1, "pecab_referencia"), "A-1");
}

TEST_F(OrdersPage, IsWhereTheNoticeOfPendingOrdersLeads) {
    Window *notice = show("w_aviso");
    // Pending events are worked off before and after the click, so that the notice is ready to
    // take it and the supplier window has opened by the time it is checked.
    settle();
    click(*notice->controls[1]);
    settle();
    EXPECT_FALSE(opened("w_aviso"));
    auto &w = *opened<w_proveedores>();
    EXPECT_EQ(w.tab_1.selected(), 2);
    EXPECT_EQ(w.tabpage_2.dw_lista.rowCount(), 4);
}
