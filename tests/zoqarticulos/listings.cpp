/*
 * Checks the sales listings: which rows a search finds, in which order, and what goes on the
 * printed sheet. The fixture books a few sales whose sums can be worked out by hand, and listed()
 * runs the search and writes each row as article/supplier/warehouse:quantity, so one string shows
 * filters and order together. An article with two suppliers has a row for each, while the total
 * counts a sale once. f_hoja() fills the sheet, which must match the last search and not what was
 * typed since.
 */
#include "shop.h"
#include "windows/program.h"
#include "zoqarticulos/listings/w_listado_articulos.h"
#include "zoqarticulos/listings/w_ventas_tallas.h"
#include "zoqkernel/nvo_descriptor.h"

/// T-shirts (1) and belts (2) were sold in two warehouses, on sales that have the same numbers. T-shirts come from two suppliers;
/// the first belts came from another warehouse.
class Listings : public testing::Test {
protected:
    void SetUp() override {
        for (const long setting : {VARIOS_ALMACENES, TALLAS, TEMPORADAS, ETIQUETAS}) kernel->f_set_descriptor(setting, "1");
        sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA')");
        sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (1, 2)");
        sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk) VALUES (1, 2, 1, 1, 2)");
        sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_ref) VALUES (90, 1, 1, 'OTRA'), (0, 2, 0, NULL)");
        sqlca.exec("INSERT INTO pedidos_det (pedet_pk, pecab_pk, pecab_alm, proa_pk, pedet_cant_real) VALUES (1, 1, 1, 1, 2.5),"
                   " (2, 1, 1, 1, 0.9), (3, 1, 1, 2, 7), (4, 1, 1, 2, NULL)");
        // Sale 1 exists in both warehouses, so it takes number and warehouse together to tell the
        // two apart.
        sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, usu_pk, cli_pk, cli_alm, tipov_pk, venca_fecha, venca_hora)"
                   " VALUES (1, 1, 2, 2, 1, 1, '2026-03-01', '10:00'),"
                   " (1, 2, 1, 2, 1, 1, '2026-03-02', '11:00'), (2, 1, 1, 2, 1, 4, '2026-03-31', '12:00'),"
                   " (3, 1, 1, 2, 1, 4, '2026-03-31', '13:00')");
        // Detail 5 pays for the reservation that ven_pk2 points to, so its 3 belts count once.
        // Detail 2 hands out article 2 for the written-off article 1 in art_pk2. The sum is 24.2 +
        // 20.006 + 60.5 + 72.6 = 177.306.
        sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, ven_pk2, art_pk, art_pk2, talla_pk, talla_alm, vendet_cant,"
                   " vendet_importe) VALUES"
                   " (1, 1, 1, NULL, 1, NULL, 1, 1, 2, 24.2), (2, 1, 1, NULL, 2, 1, NULL, NULL, 1, 20.006),"
                   " (3, 1, 2, NULL, 1, NULL, 1, 2, 5, 60.5),"
                   " (4, 2, 1, NULL, 2, NULL, NULL, NULL, 3, 72.6), (5, 3, 1, 2, 2, NULL, NULL, NULL, 3, 72.6)"); // reserved, and paid for
    }
    static QString listed(w_listado_articulos &w) {
        click(w.cb_6);
        QStringList found;
        for (const Row row : w.dw_1)
            found << QString("%1/%2/%3:%4").arg(row["art_pk"].text(), row["pro_pk"].text(), row["almacen"].text(),
                                                row["cantidad"].text());
        return found.join(' ');
    }
    static QString total(const w_listado_articulos &w) { return w.dw_1.value("total").text(); }
};

TEST_F(Listings, SayWhatSellsBest) {
    auto &w = start<w_listado_articulos>();
    EXPECT_EQ(w.dw_1.rowCount(), 0);
    EXPECT_EQ(listed(w), "1/2/2:5 1/1/2:5 2/2/1:4 1/2/1:2 1/1/1:2");
    // Adding up the rows would give 262.006, because T-shirts appear under two suppliers. What
    // follows the second decimal is cut off: 177.30.
    EXPECT_EQ(total(w), "177.3") << "of 177.306, each sale once";
    // Received were 2.5 + 0.9 = 3.4, which gives 3; the fraction goes after adding, not before. 2
    // sold of 3 is 66.66, not rounded up.
    EXPECT_EQ(w.dw_1.item(4, "historico"), 3);
    EXPECT_EQ(w.dw_1.item(4, "compute_3"), Decimal("66.66"));
    EXPECT_TRUE(w.dw_1.item(5, "historico").isNull());
    EXPECT_EQ(w.dw_1.item(5, "compute_3"), 0);

    w.em_1.setDate({2026, 3, 2});
    w.em_2.setDate({2026, 3, 30});
    EXPECT_EQ(listed(w), "1/2/2:5 1/1/2:5");
    // Clears the filters, dates included, as sales of 1 and 31 March are found again.
    click(w.cb_12);
    w.uo_7.f_find_item(1);
    EXPECT_EQ(listed(w), "2/2/1:4 1/2/1:2 1/1/1:2");
    answer("w_buscaproveedor", 1);
    press(Key::F6);
    EXPECT_EQ(listed(w), "1/1/1:2");
    EXPECT_EQ(total(w), "24.2");
    click(w.cb_12);
    w.ddlb_1.selectItem(5);                      // <=
    EXPECT_EQ(listed(w).count(' '), 4) << "than nothing yet";
    type(w.sle_stock, "5");
    // The limit applies to the stock and not to the quantity sold: belts have 5, T-shirts 12.
    EXPECT_EQ(listed(w), "2/2/1:4");
    for (const char *none : {"0", "-1", "2,5"}) {
        click(w.sle_stock);
        keys(none);                              // over the one before
        EXPECT_EQ(listed(w), "") << none;
    }
    keys("\n5");
    click(w.cbx_1);
    EXPECT_EQ(listed(w), "");
    EXPECT_EQ(total(w), "0");
    w.em_1.setDate({2099, 1, 1});
    answerMessage(1, "no puede ser posterior");
    click(w.cb_6);

    sqlca.exec("UPDATE articulos SET art_modificado = 1 WHERE art_pk = 2");
    // Lists the articles marked as modified without regard to the dates, even a start in 2099 that
    // the search refuses.
    w.f_cambio_precios();
    EXPECT_EQ(w.dw_1.rowCount(), 1);
    EXPECT_EQ(w.dw_1.item(1, "art_pk"), 2);
    auto &writtenOff = startAs<w_listado>(show("w_listado_bajas"));
    writtenOff.em_1.setDate({2099, 1, 1});
    writtenOff.f_cambio_precios();
    EXPECT_EQ(writtenOff.dw_1.rowCount(), 1);
}

TEST_F(Listings, LeaveRoomForTheHeadingOfShortDescriptions) {
    sqlca.exec("UPDATE proveedores SET pro_nombre = 'CONFECCIONES HERMANOS GARCIA DE LA TORRE'");
    auto &w = start<w_listado_articulos>();
    listed(w);
    DataStore sheet;
    w.f_hoja(sheet);
    const DataStore &list = sheet.child("dw_1");
    // A long supplier name takes room, but the article column must stay wider than its own
    // heading.
    EXPECT_GT(list.get("articulo.width").toLong(), textWidth(list.get("articulo_t.text").text(), -9, true));
}

TEST_F(Listings, KeepFamiliesTogetherHoweverTheyAreSorted) {
    sqlca.exec("UPDATE articulos SET famart_pk = 3 WHERE art_pk = 1");
    auto &w = start<w_listado_articulos>();
    w.em_1.setDate({});
    click(w.cbx_2);
    EXPECT_EQ(listed(w), "2/2/1:4 1/2/2:5 1/1/2:5 1/2/1:2 1/1/1:2");
    for (const char *sorted : {"4 2 2 5 5", "4 5 5 2 2"}) {
        // The first double click on the heading sorts upwards, the next one downwards. The 4 stays
        // in front because sorting works within each family.
        doubleClick(w.dw_1, 0, "cantidad_t");
        click(w.cb_6);                           // the next search keeps the order
        QStringList quantities;
        for (const Row row : w.dw_1) quantities << row["cantidad"].text();
        EXPECT_EQ(quantities.join(' '), sorted);
    }
    click(w.cbx_2);
    EXPECT_EQ(listed(w), "1/2/2:5 1/1/2:5 2/2/1:4 1/2/1:2 1/1/1:2") << "without families it begins anew";
    click(w.cbx_2);
    click(w.cb_6);
    DataStore sheet;
    // The sheet belongs to the search that was made without a start date, so the label for that
    // date stays hidden.
    w.em_1.setDate({2026, 3, 1});                // typed after the search
    w.f_hoja(sheet);
    DataStore &list = sheet.child("dw_1");
    EXPECT_EQ(list.rowCount(), 5);
    EXPECT_EQ(list.value("total"), Decimal("177.3"));
    EXPECT_GT(list.get("DataWindow.Header.1.Height"), 0);
    EXPECT_EQ(list.get("num_ventas.text"), w.dw_1.get("num_ventas.text"));
    EXPECT_EQ(sheet.get("fini_t.visible"), 0);
}

TEST_F(Listings, LeadToTheSizesThatWereSoldAndToLabels) {
    auto &w = start<w_listado_articulos>();
    listed(w);
    drive("w_ventas_tallas", [](Window &window) {
        auto &sizes = static_cast<w_ventas_tallas &>(window);
        ASSERT_EQ(sizes.dw_1.rowCount(), 1);
        EXPECT_EQ(sizes.dw_1.item(1, "vendet_cant"), 5);
        // Widens the view from warehouse 2 to both warehouses, so the size has a row for each.
        sizes.uo_1.f_select_row(1);
        EXPECT_EQ(sizes.dw_1.rowCount(), 2);
        press(Key::Esc);
    });
    press(Key::Enter);
    kernel->f_set_descriptor(TALLAS, "0");
    doubleClick(w.dw_1, 1);                      // there is nothing more to say

    press(Key::Down);
    answer("w_tipo_etiqueta");
    click(w.cb_1);
}

TEST_F(Listings, SayWhatWasTakenForWrittenOffGoods) {
    auto &w = static_cast<w_listado &>(*show("w_listado_bajas"));
    settle();
    click(w.cb_6);
    ASSERT_EQ(w.dw_1.rowCount(), 1);
    // Detail 2 is the one with art_pk2 filled in. It was sold on 1 March, so the later search from
    // 2 March finds nothing and there is nothing to print.
    EXPECT_EQ(w.dw_1.item(1, "baja_ref"), "00001");
    EXPECT_EQ(w.dw_1.item(1, "art_ref"), "00002");
    EXPECT_EQ(w.dw_1.item(1, "compute_1"), "García López, María");
    DataStore sheet;
    w.f_hoja(sheet);
    EXPECT_EQ(sheet.child("dw_1").rowCount(), 1);
    w.em_1.setDate({2026, 3, 2});
    click(w.cb_6);
    EXPECT_EQ(w.dw_1.rowCount(), 0);
    answerMessage(1, "nada que imprimir");
    click(w.cb_13);
}
