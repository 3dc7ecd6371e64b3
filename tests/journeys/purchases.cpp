/*
 * Follows one purchase through the supplier windows: order, delivery note from a CSV file,
 * supplier's invoice, and payment out of the register. Each step works on what the previous one
 * stored, so the order can't be changed. Handlers and answers for dialogs are set up before the
 * click that opens them.
 */
#include "shop.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/w_pedidomanual.h"
#include "zoqproveedores/invoices/w_facturas_proveedor.h"
#include "zoqproveedores/w_proveedores.h"
#include "zoqventas/billing/w_seg_cobros_cli.h"
#include <QFile>
#include <QTemporaryDir>

TEST(Purchase, IsOrderedDeliveredInvoicedAndPaid) {
    for (const int setting : {VARIOS_ALMACENES, TALLAS}) kernel->f_set_descriptor(setting, "0");
    auto &w = start<w_proveedores>();
    choose(w.tab_1, 4);
    type(w.tabpage_3.uo_3.sle_codigo, "2");
    press(Key::F2);
    click(w.tabpage_3.dw_3, w.tabpage_3.dw_3.find("art_pk = 2"), "marcado");
    drive("w_pedidomanual", [](Window &dialog) {
        auto &order = static_cast<w_pedidomanual &>(dialog);
        keys("10\n");
        click(order.rb_2);                       // the supplier knows already
        click(order.pb_2);
    });
    click(w.tabpage_3.cb_crearpedido);

    const QTemporaryDir folder;
    QFile note(folder.filePath("ALB-1.csv"));
    ASSERT_TRUE(note.open(QFile::WriteOnly));
    // The second article wasn't ordered and comes in with the delivery. The amounts return in the
    // invoice: 10 * 7.99 + 3 * 4.15 = 92.35, and with 21 % that makes 111.74.
    note.write("CIN-20;CINTURON;10;7,99\nBUF-1;BUFANDA;3;4,15\n");
    note.close();
    choose(w.tab_1, 6);
    type(w.tabpage_5.uo_proveedor.sle_codigo, "2\t");
    choose(w.tabpage_5.uo_pedido, 2);
    choose(w.tabpage_5.uo_familia, w.tabpage_5.uo_familia.findItem("ROPA"));
    answerFile(note.fileName());
    click(w.tabpage_5.cb_1);
    click(w.tabpage_5.cb_4);
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', art_stock_actual, art_preciomedio) FROM articulos WHERE art_pk = 2"), "15.000 7.99");
    EXPECT_EQ(sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_desc = 'BUFANDA'"), 3);

    choose(w.tab_1, 3);
    drive("w_facturas_proveedor", [](Window &dialog) {
        auto &invoice = static_cast<w_facturas_proveedor &>(dialog);
        keys("2\n ");                            // ticks the order
        EXPECT_EQ(invoice.em_imp_tpv.amount(), Decimal("111.74")) << "(79.90 + 12.45) and 21 %";
        type(invoice.sle_num_factura, "77\n");
        // Date and amount are typed in one run: the eight digits of 15-01-2026, then 111,74.
        keys("15012026111,74\n");
        click(invoice.pb_aceptar);
    });
    click(w.tabpage_6.cb_factura);

    auto &due = start<w_seg_cobros_cli>("PROV");
    // Both date limits are emptied, so the list isn't narrowed to a period.
    due.em_fechad.setDate({});
    due.em_fechah.setDate({});
    press(Key::F2);
    answer("w_seleccion_fecha", QDate(2026, 2, 14));
    answerMessage(1, "111,74 €");
    answerMessage(1, "salida de dinero");
    answerMessage(1, "se ha guardado");
    click(due.cb_rpago);
    // The register starts with 100, and 100 - 111.74 leaves -11.74: a payment may exceed the cash
    // at hand.
    EXPECT_EQ(gnvo_caja->f_resumencaja({1, 1}).en_caja(), Decimal("-11.74"));
}
