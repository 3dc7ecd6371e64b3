/*
 * Checks what the layouts of a sale compute and print against figures worked out by hand. The
 * first test types its lines straight into a DataStore. The other two call `storeSale` first and
 * then retrieve the receipt and the closing of the register, whose nested reports they reach with
 * `child`. Their expected numbers come from that sale, so a change to its amounts has to be
 * followed in both.
 */
#include "datawindow/datastore.h"
#include "datawindow/pages.h"
#include "testing/database.h"
#include <gtest/gtest.h>

TEST(SaleLines, ComputeWhatTheSaleIsMadeOf) {
    DataStore lines("dw_ventadetalle");
    // `net` is the unit price after the discount and without the 21 % tax: 12.1 less 10 % is
    // 10.89, and 10.89 / 1.21 is 9. `charged` adds tax and surcharge again, in the third case 20 *
    // 1.262 = 25.24. The figures are texts because a double can't hold 12.1 exactly.
    const struct { int state; const char *quantity, *price, *discount, *net, *surcharge, *charged, *amount; } cases[] = {
        {0, "2",  "12.1", "10", "9",   "0",   "10.89", "21.78"},
        {1, "-1", "24.2", "0",  "-20", "0",   "-24.2", "-24.2"},                 // returned
        {0, "1",  "24.2", "0",  "20",  "5.2", "25.24", "25.24"},                 // with surcharge
        {3, "1",  "6.05", "0",  "5",   "0",   "6.05",  "6.05"},                  // broken: counted, not charged
        {0, "3",  "0",    "0",  "0",   "0",   "0",     "0"},                     // a gift
    };
    for (const auto &c : cases) {
        // The lines stay in the store, as the totals below run over all of them and the looks are
        // asked by row: 2 is the return, 3 has the surcharge, 5 is the gift.
        const long row = lines.insertRow();
        lines.row(row).set("articulos_art_desc", "X").set("ventas_det_estado", c.state).set("vendet_cant", Decimal(c.quantity))
            .set("vendet_imp_unit", Decimal(c.price))
            .set("vendet_dto", Decimal(c.discount)).set("vendet_unidad", Decimal(c.net)).set("vendet_iva", 21)
            .set("vendet_requiv", Decimal(c.surcharge)).set("tiene_recargo", 0);
        EXPECT_EQ(lines.item(row, "preciodtoiva"), Decimal(c.charged)) << row;
        EXPECT_EQ(lines.item(row, "importe"), Decimal(c.amount)) << row;
    }
    // The broken piece stays out of the amounts. Without tax that is 2 * 9 - 20 + 20 = 18, the tax
    // on it 3.78 and the surcharge 20 * 0.052 = 1.04, together 22.82. The discount is 2 * 1.21.
    const std::pair<const char *, const char *> totals[] = {
        {"compute_1", "5"}, {"total_sin_iva", "18"}, {"total_con_iva", "22.82"},
        {"total_descuentos", "2.42"}, {"total_iva", "3.78"}, {"total_recargo", "1.04"},
    };
    for (const auto &[name, expected] : totals) EXPECT_EQ(lines.value(name), Decimal(expected)) << name;

    const auto look = [&](const char *object, Look which, long row) {
        return lines.look(lines.layout().objectNumber(object), which, row).toLong();
    };
    // A gift shows `p_regalo` in place of `estado`.
    EXPECT_EQ(look("p_regalo", Look::Visible, 5), 1);
    EXPECT_EQ(look("estado", Look::Visible, 5), 0);
    EXPECT_EQ(look("p_regalo", Look::Visible, 1), 0);
    EXPECT_EQ(look("estado", Look::BrushColor, 2), 255);
    // The discount's column is narrower in the line with a surcharge than in the first.
    EXPECT_LT(look("vendet_dto", Look::Width, 3), look("vendet_dto", Look::Width, 1));
}

/// Sale 7: two shirts with a discount, a belt, and a broken cap that the receipt leaves out. Booked in the open register.
static void storeSale() {
    sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, usu_pk, cli_pk, cli_alm, tipov_pk, venca_importe, venca_efectivo, venca_fecha,"
               " venca_hora) VALUES (7, 1, 2, 2, 1, 1, 45.98, 45.98, '2026-05-04', '18:05:09')");
    // The amounts must add up to the head of the sale and to the entry in the register, for all
    // three are written by hand: 21.78 + 24.2 + 0 = 45.98.
    sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, art_pk, tdet_pk, vendet_cant, vendet_imp_unit, vendet_dto,"
               " vendet_unidad, vendet_iva, vendet_importe)"
               " VALUES (1, 7, 1, 1, 0, 2, 12.1, 10, 9, 21, 21.78), (2, 7, 1, 2, 0, 1, 24.2, 0, 20, 21, 24.2),"
               " (3, 7, 1, 4, 3, 1, 0, 0, 0, 21, 0)");
    sqlca.exec("INSERT INTO caja_det (cajad_pk, cajac_pk, cajac_alm, tipooc_pk, cajad_importe, ven_pk, venca_alm)"
               " VALUES (2, 1, 1, 3, 45.98, 7, 1)");
}

TEST(Receipt, PrintsTheStoredSale) {
    storeSale();
    DataStore receipt("dwc_ticket");
    ASSERT_EQ(receipt.retrieve({"7", "1", "12.349", "1"}), 1);
    EXPECT_EQ(receipt.child("dw_1").value("date_1").text(), "2 GARCÍA LÓPEZ, MARÍA");
    EXPECT_EQ(receipt.child("dw_1").item(1, "caja_desc"), sqlca.value("SELECT caja_desc FROM cajas WHERE caja_pk = 1"));

    DataStore &lines = receipt.child("dw_2");
    ASSERT_EQ(lines.rowCount(), 2);
    EXPECT_EQ(lines.item(1, "compute_1").text(), "00001 Camiseta");
    EXPECT_EQ(lines.value("compute_2"), Decimal(10));            // so the column of discounts shows
    EXPECT_EQ(lines.look(lines.layout().objectNumber("ventas_det_vendet_importe"), Look::X, 1), Decimal(910));

    DataStore &payment = receipt.child("dw_3");
    EXPECT_EQ(payment.value("date_1").text(), "12,34");          // cut, not rounded
    const int change = payment.layout().objectNumber("cambio_t");
    EXPECT_EQ(payment.look(change, Look::Text, 1).text(), "Cambio");
    // Changed in the DataStore alone. Text and font are asked again afterwards, since they depend
    // on this value.
    payment.setItem(1, "ventas_cab_tipov_pk", 2);
    EXPECT_EQ(payment.look(change, Look::FontHeight, 1), Decimal(80)) << "what is owed stands out";
    EXPECT_EQ(payment.look(change, Look::Text, 1).text(), "DEUDA");

    // Without tax 2 * 9 + 20 = 38, and 21 % of that is 7.98. Rounded first, as the computed values
    // may have more decimals.
    EXPECT_EQ(receipt.child("dw_4").item(1, "total").number().round(2), Decimal("38"));
    EXPECT_EQ(receipt.child("dw_4").item(1, "totaldet").number().round(2), Decimal("7.98"));
    EXPECT_EQ(receipt.child("dw_5").value("date_1").text(), "Ruiz Mora, Ana");

    const Paper roll {{72, 0}, true};
    // On this paper the height follows from what is printed, so it can be used to measure the two
    // changes below.
    const double height = Pages(receipt, roll).size().height();
    receipt.child("dw_2").insertRow();
    // The height comes out the same only if both changes work: the new line adds its height, and
    // the hidden report gives its own back.
    receipt.set("dw_4.visible", 0);
    EXPECT_NEAR(Pages(receipt, roll).size().height(), height, 0.5);              // a line more, and no line of taxes
}

TEST(RegisterClosing, ListsWhatWasSold) {
    storeSale();
    // Paid, not sold
    sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, ven_pk2, venca_alm2, art_pk, vendet_cant)"
               " VALUES (4, 7, 1, 5, 1, 1, 9)");
    DataStore closing("dw_cierrecajaprint");
    ASSERT_EQ(closing.retrieve({"1", "1"}), 1);
    DataStore &sold = closing.child("dw_1");
    // The broken cap is listed here, unlike on the receipt.
    ASSERT_EQ(sold.rowCount(), 3);
    EXPECT_EQ(sold.item(1, "articulos_art_desc").text(), "CAMISETA");
    // Both come from sale 7. The line that was only paid has 9 pieces and would make 11 of them.
    EXPECT_EQ(sold.item(1, "compute_1"), Decimal(2));
    // The outer group spans all three rows, the inner one a single article.
    EXPECT_EQ(sold.range(Rows::Range::Group, 1, 1), std::pair(1l, 3l));          // one family
    EXPECT_EQ(sold.range(Rows::Range::Group, 2, 2), std::pair(2l, 2l));
    EXPECT_EQ(closing.child("dw_2").value("compute_1").text(), "Tickets generados: 1");
    EXPECT_EQ(Pages(closing, Paper()).count(), 1);
    // Makes 183 rows. While the list is hidden they take no room, so the count of pages must not
    // change until it is made visible.
    for (int i = 0; i < 60; i++) sold.copyRows(1, 3, sold);      // and when a setting shows the list of articles, it goes on overleaf
    EXPECT_EQ(Pages(closing, Paper()).count(), 1);
    closing.set("dw_1.visible", 1);
    EXPECT_GT(Pages(closing, Paper()).count(), 1);
}
