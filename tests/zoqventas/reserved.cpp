/*
 * Works the windows for reserved sales with keys and answered messages, then checks the database,
 * the stock and the papers. reserve() stores a sale with its document, and the tests choose,
 * cancel or announce it from there. Answers and handlers are set up before the key press that
 * needs them. What has been paid decides most outcomes: whether a sale is listed, how much is
 * given back, and what is still due at the counter.
 */
#include "printing/printer.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqfacturas/selling.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/counter/w_ventas.h"
#include "zoqventas/dialog.h"
#include <QDir>
#include <QTemporaryDir>

/// Two belts for 48.40 that wait for a customer who has paid something.
static long reserve(int paid, long customer = 2, long kind = ALBARAN) {
    const long sale = sell({.cliente = {customer, 1}, .tipov_pk = APARTADA, .pago = paid}, {{"00002", "2"}});
    EXPECT_GT(nvo_fac().add({sale, 1}, kind), 0);
    return sale;
}

TEST(ReservedSales, AreChosenFromThoseWithSomethingLeftToPay) {
    const long first = reserve(20);
    const long second = reserve(10, 3);
    reserve(100);                                // paid
    sqlca.exec("UPDATE ventas_cab SET venca_fecha = '2020-01-01' WHERE ven_pk = ?", second);     // the oldest stands first
    // The paid sale isn't listed, so there are two rows: the second Down finds no further one, and
    // first is chosen again.
    const struct { QList<Key> keys; long sale; } cases[] = {
        {{Key::Enter}, second}, {{Key::Down, Key::Enter}, first}, {{Key::Down, Key::Down, Key::Enter}, first}, {{Key::Esc}, 0},
    };
    for (const auto &c : cases) {
        Window &list = begin("w_recuperar_venta_apartada");
        for (const Key key : c.keys) press(key);
        const Reply answer = answerOf(list);
        const auto *chosen = answer.as<ShopKey>();
        ASSERT_EQ(bool(chosen), c.sale > 0);
        if (!chosen) continue;
        EXPECT_EQ(*chosen, (ShopKey {c.sale, 1}));
    }
    Window &list = begin("w_recuperar_venta_apartada");
    // The date drops second, which is from 2020, so first is now the top row.
    keys("\t01012021\n\n");                     // since 2021
    ASSERT_TRUE(answerOf(list));
    EXPECT_EQ(answerOf(list).as<ShopKey>()->pk, first);
}

TEST(ReservedSales, AreCancelledForCashOrAVoucher) {
    QTemporaryDir papers;
    setPdfFolder(papers.path());
    lsi_ticket = lsi_facturas = pdfPrinter;
    for (int setting : {DIAS_APARTADA, VALE_SIN_PREGUNTAR}) kernel->f_set_descriptor(setting, "0");
    // Taken before anything is reserved: once both sales are cancelled, the stock has to be back
    // at this value.
    const QString stock = one("SELECT art_stock_actual, proa_stock FROM articulos JOIN pro_articulo USING (art_pk) WHERE art_pk = 2");
    for (const bool voucher : {false, true}) {
        SCOPED_TRACE(voucher);
        const long kept = reserve(10, 3);
        const long sale = reserve(20, 2, voucher ? FACTURA : ALBARAN);
        const long document = nvo_fac().f_dame_factura_pk({sale, 1}).pk;
        Window &list = begin("w_recuperar_venta_apartada");
        // kept was stored first and stands on top, so Down is needed to reach sale.
        press(Key::Down);
        // The first attempt is declined with answer 2. The next one is accepted and leads to the
        // question about the voucher, where 1 takes it and 2 takes cash.
        answerMessage(2, "García López, María");
        pressAlt(Key::V);
        EXPECT_TRUE(venta->f_venta_apartada());
        answerMessage(1, "devuelven 20,00 €");
        answerMessage(voucher ? 1 : 2, "vale por ese importe");
        pressAlt(Key::V);
        // The return carries the whole 48.40, net 40, as negative amounts, but the till entry is
        // the 20 that had been paid. With a voucher they stand in venca_valeout too.
        EXPECT_EQ(one("SELECT tipov_pk, venca_importe, venca_base, venca_efectivo, venca_valeout, cli_pk, emp_pk, tipooc_pk, cajad_importe,"
                      " vendet_cant, vendet_importe"
                      " FROM ventas_cab JOIN ventas_det USING (ven_pk, venca_alm) JOIN caja_det USING (ven_pk, venca_alm)"
                      " ORDER BY ven_pk DESC LIMIT 1"),
                  voucher ? "3 -48.4 -40 0 20 2 1 5 -20 -2 -48.4" : "3 -48.4 -40 0 0 2 1 5 -20 -2 -48.4");
        // Both rounds print into the same folder: 2 papers for cash, then 4 more with the voucher.
        EXPECT_EQ(QDir(papers.path()).entryList({"*.pdf"}).size(), voucher ? 6 : 2) << "document, receipt, and a voucher with its copy";
        // The cancelled document counts as fully paid and gets a negative counterpart. Starting at
        // its number leaves out that of kept, which was added earlier.
        EXPECT_EQ(one(QString("SELECT group_concat(concat_ws(' ', fracab_num, fracab_importe, fracab_entregado) ORDER BY fracab_pk)"
                              " FROM fra_cab WHERE fracab_pk >= %1").arg(document)),
                  voucher ? "F1 48.40 48.40,R1 -48.40 -48.40" : " 48.40 48.40, -48.40 -48.40") << "nothing is owed, and both can be seen";
        EXPECT_EQ(venta->f_anular_apartada(sale, false).aviso, VENTA_CAMBIADA) << "twice";
        str_venta again;
        DataStore lines("dw_ventadetalle");
        venta->f_cargar_venta({sale, 1}, again, lines);
        EXPECT_EQ(lines.rowCount(), 0) << "nothing is left that could come back";

        press(Key::Enter);                       // the other one is still there
        ASSERT_TRUE(answerOf(list));
        EXPECT_TRUE(venta->f_anular_apartada(kept, false));
        EXPECT_EQ(one("SELECT art_stock_actual, proa_stock FROM articulos JOIN pro_articulo USING (art_pk) WHERE art_pk = 2"), stock);
        EXPECT_FALSE(venta->f_venta_apartada());
    }
    answerMessage(1, "No hay ventas apartadas");
    EXPECT_FALSE(show("w_recuperar_venta_apartada"));
    lsi_ticket = lsi_facturas = "";
}

TEST(ReservedSales, AreCancelledWithTheirFaultyGoods) {
    const long sale = reserve(10);
    sqlca.exec("UPDATE ventas_det SET tdet_pk = 2");
    EXPECT_TRUE(venta->f_anular_apartada(sale, false));
    // The sums are 2 - 2 and 48.40 - 48.40: lines marked as faulty have to be taken back like the
    // others.
    EXPECT_EQ(one("SELECT sum(vendet_cant), sum(vendet_importe) FROM ventas_det"), "0 0");
}

TEST(ReservedSales, AreNotCancelledForLessThanHasBeenPaid) {
    for (int setting : {DIAS_APARTADA, VALE_SIN_PREGUNTAR}) kernel->f_set_descriptor(setting, "0");
    const long sale = reserve(10, 1);
    begin("w_recuperar_venta_apartada");
    // The payment of 5 has to arrive while the question is open, when the 10 to be given back are
    // already settled. The cancellation must then be refused, and no return may be stored.
    drive("message", [&](Window &) {             // whether he shall get his 10 euros back
        nvo_fac().f_actualiza_factura({sale, 1}, 5);             // at another till
        answerMessage(2, "vale por ese importe");
        answerMessage(1, "cobrado o devuelto algo de esta venta");
        press(Key::Enter);
    });
    pressAlt(Key::V);
    EXPECT_EQ(one("SELECT count(*) FROM ventas_cab WHERE tipov_pk = 3"), "0");
    press(Key::Esc);
}

TEST(ReservedSales, AreAnnouncedWhenTheyHaveWaitedTooLong) {
    kernel->f_set_descriptor(DIAS_APARTADA, "30");
    const long old = reserve(20);
    reserve(10);
    // The 30th day is the first that counts. It has to come last in the loop, as the steps below
    // need the sale to be overdue.
    for (const int days : {29, 30}) {
        sqlca.exec("UPDATE ventas_cab SET venca_fecha = current_date - INTERVAL ? DAY WHERE ven_pk = ?", days, old);
        EXPECT_EQ(venta->f_venta_apartada(), days == 30);
    }
    show("w_aviso_ventas_apartadas");
    settle();
    // Opened from the notice, the list holds just the overdue sale and not the one reserved today.
    // Enter takes it to the counter, where 20 - 48.40 = -28.40 is still due.
    drive("w_recuperar_venta_apartada", [&](Window &list) {
        EXPECT_EQ(listOf(list).rowCount(), 1);
        EXPECT_EQ(listOf(list).item(1, "ven_pk"), old);
        press(Key::Enter);
    });
    press(Key::Enter);
    EXPECT_FALSE(opened("w_aviso_ventas_apartadas"));
    auto *counter = opened<w_ventas>();          // where the rest can be paid
    ASSERT_TRUE(counter);
    EXPECT_EQ(counter->cabecera.il_ven_pk, old);
    EXPECT_EQ(counter->cabecera.cambio, Decimal("-28.4"));
}
