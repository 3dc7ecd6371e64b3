/*
 * Drives the articles page of the supplier window through simulated clicks and keys, then compares
 * the grid and the database with what should have come of them. Each test picks its settings,
 * lists articles through open(), edits or marks rows, and saves or orders them. Answers to message
 * boxes, and what is to happen inside the order window, are lined up before the action that brings
 * them up. The grid, the page's pending changes and the tables are shared state, so the steps of a
 * test depend on their order.
 */
#include "shop.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/w_pedidomanual.h"
#include "zoqproveedores/w_proveedores.h"

// The tab has to be chosen before the code is typed, and F2 then runs the search. An empty
// supplier lists the articles of all suppliers, an unknown one such as 99 lists none. Settings
// that shape the grid, such as TALLAS, are made before this call.
static uo_articulos_proveedor &open(const char *supplier) {
    auto &w = start<w_proveedores>();
    choose(w.tab_1, 4);
    type(w.tabpage_3.uo_3.sle_codigo, supplier);
    press(Key::F2);
    return w.tabpage_3;
}

TEST(SupplierArticles, KeepReferencesAndPrices) {
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("UPDATE articulos SET art_margen = 0");           // of another purchase price
    auto &page = open("2");
    EXPECT_EQ(page.dw_3.rowCount(), 6) << "one has four sizes";
    edit(page.dw_3, page.dw_3.find("talla_pk = 2"), "proa_precio", "6");
    // The row number stays valid through the next two F2 presses and tab change, because both
    // questions are answered with 3, which keeps the page and its edits as they are.
    const long row = page.dw_3.find("proa_pk = 2");
    edit(page.dw_3, row, "proa_precio", "10");
    edit(page.dw_3, row, "proa_ref", "CIN-21");
    answerMessage(3, "sin guardar");
    press(Key::F2);
    EXPECT_EQ(page.dw_3.item(row, "proa_ref"), "CIN-21");
    answerMessage(3, "sin guardar");
    auto &w = *opened<w_proveedores>();
    choose(w.tab_1, 1);
    EXPECT_EQ(w.tab_1.selected(), 4);
    click(page.cb_6);
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', proa_ref, proa_precio) FROM pro_articulo WHERE proa_pk = 2"), "CIN-21 10.000");
    // The margin was set to 0 at the start, so 100.00 proves that saving the new price of 6 worked
    // it out again.
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', proa_precio, art_margen) FROM pro_articulo JOIN articulos USING (art_pk)"
                          " WHERE proa_pk = 1"), "6.000 100.00");
    press(Key::F4);
    EXPECT_EQ(page.dw_3.rowCount(), 0);
    type(page.uo_3.sle_codigo, "99");
    press(Key::F2);
    EXPECT_EQ(page.dw_3.rowCount(), 0);
}

TEST(SupplierArticles, ArePricedOnceAlsoWithTheCursorStillInThePrice) {
    kernel->f_set_descriptor(TALLAS, "1");
    auto &page = open("2");
    // Nothing leaves the cell after the 6 is typed, so the change of tab itself has to take the
    // unfinished entry into account and ask about it.
    click(page.dw_3, page.dw_3.find("talla_pk = 2"), "proa_precio");
    keys("6");
    answerMessage(1, "sin guardar");
    auto &w = *opened<w_proveedores>();
    choose(w.tab_1, 1);
    choose(w.tab_1, 4);
    const auto price = [] { return sqlca.value("SELECT proa_precio FROM pro_articulo WHERE proa_pk = 1"); };
    EXPECT_EQ(price(), 6);
    sqlca.exec("UPDATE pro_articulo SET proa_precio = 7 WHERE proa_pk = 1");     // a delivery brings a newer one
    // Saving a reference on another row must not write the 6 that the page saved earlier over the
    // 7 that is now stored.
    edit(page.dw_3, page.dw_3.find("proa_pk = 2"), "proa_ref", "CIN-21");
    click(page.cb_6);
    EXPECT_EQ(price(), 7);
}

TEST(SupplierArticles, GetLabelsAndAnOrder) {
    kernel->f_set_descriptor(ETIQUETAS, "1");
    auto &page = open("");
    EXPECT_EQ(page.dw_3.rowCount(), 4) << "of all suppliers";
    click(page.cb_7);
    EXPECT_EQ(page.sle_paginas.text(), "1 hojas completas, 23 etiquetas sueltas.");
    // With articles of several suppliers marked the order is refused, and after cb_8 it is refused
    // because none is marked any more.
    answerMessage(1, "mismo proveedor");
    click(page.cb_crearpedido);
    click(page.cb_8);
    answerMessage(1, "Marque");
    click(page.cb_crearpedido);
    for (const char *article : {"CIN-20", "GOR-5"}) click(page.dw_3, page.dw_3.find(QString("proa_ref = '%1'").arg(article)), "marcado");
    drive("w_pedidomanual", [](Window &dialog) {
        auto &w = static_cast<w_pedidomanual &>(dialog);
        EXPECT_EQ(w.dw_detalle.rowCount(), 2);
        // Two articles reach the order but one gets a quantity. The other leaves no line behind,
        // hence the single "2 5.000" below.
        edit(w.dw_detalle, 1, "pedet_cant", "5");
        click(w.pb_2);
    });
    click(page.cb_crearpedido);
    EXPECT_EQ(sqlca.value("SELECT group_concat(concat_ws(' ', proa_pk, pedet_cant)) FROM pedidos_det"), "2 5.000");
}

TEST(SupplierArticles, AreOrderedAtThePriceThatWasTyped) {
    auto &page = open("2");
    const long row = page.dw_3.find("proa_pk = 2");
    click(page.dw_3, row, "proa_precio");
    keys("9,50");
    const auto price = [] { return sqlca.value("SELECT proa_precio FROM pro_articulo WHERE proa_pk = 2"); };
    // Without a marked article the order stops before the typed 9,50 is stored, so the price is
    // still 8.
    answerMessage(1, "Marque");
    click(page.cb_crearpedido);
    EXPECT_EQ(price(), 8) << "nothing was ordered";
    click(page.dw_3, row, "marcado");
    drive("w_pedidomanual", [](Window &dialog) {
        auto &w = static_cast<w_pedidomanual &>(dialog);
        EXPECT_EQ(w.dw_detalle.item(1, "pedet_precio"), Decimal("9.5"));
        // The order is dropped here, yet the price is 9.5 afterwards: it is stored on the way to
        // the order and not with it.
        answerMessage(2, "sin guardar");
        press(Key::Esc);
    });
    click(page.cb_crearpedido);
    EXPECT_EQ(price(), Decimal("9.5"));
}

/// Also in a shop that orders everything else from the centre, and from one who has been withdrawn
TEST(SupplierArticles, AreOrderedFromTheirSupplier) {
    gb_tpv_central = false;
    // In SQL the first equals sign assigns and the second compares: supplier 1 becomes central and
    // active (1, 1), supplier 2 neither (0, 0). The order must still go to supplier 2.
    sqlca.exec("UPDATE proveedores SET pro_central_sn = pro_pk = 1, pro_activo_sn = pro_pk = 1");
    auto &page = open("");
    click(page.dw_3, page.dw_3.find("proa_ref = 'CIN-20'"), "marcado");
    drive("w_pedidomanual", [](Window &dialog) {
        auto &w = static_cast<w_pedidomanual &>(dialog);
        EXPECT_EQ(w.uo_proveedor.get_nombre(), "TEXTILES LEVANTE, S.A.");
        ASSERT_EQ(w.dw_detalle.rowCount(), 1);
        edit(w.dw_detalle, 1, "pedet_cant", "5");
        click(w.pb_2);
    });
    click(page.cb_crearpedido);
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', pro_pk, proa_pk) FROM pedidos_det JOIN pedidos_cab USING (pecab_pk, pecab_alm)"), "2 2");
}

TEST(SupplierArticles, AreOrderedInTheirSizeAndColour) {
    kernel->f_set_descriptor(TALLAS, "1");
    auto &page = open("2");
    click(page.dw_3, page.dw_3.find("tipta_desc = 'M' and color_desc = 'AZUL'"), "marcado");
    drive("w_pedidomanual", [](Window &dialog) {
        auto &w = static_cast<w_pedidomanual &>(dialog);
        ASSERT_EQ(w.dw_detalle.rowCount(), 1);
        // Size and colour are joined so that one comparison covers both: "M" and "AZUL" give
        // "MAZUL".
        EXPECT_EQ(w.dw_detalle.item(1, "tipta_desc").text() + w.dw_detalle.item(1, "color_desc").text(), "MAZUL");
        answerMessage(2, "sin guardar");
        press(Key::Esc);
    });
    click(page.cb_crearpedido);
}
