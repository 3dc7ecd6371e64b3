/*
 * Checks purchasing from the automatic order to the delivery note. The automatic run looks for
 * articles below their minimum, leaves out what is already on its way to this warehouse and orders
 * the rest from the cheapest active supplier. Other tests cover amounts, the printed order,
 * colours read from references and the import of a notes file. Most set up their data by SQL, call
 * gnvo_pedidos and read back the order tables, so the order of the steps within a test matters.
 */
#include "shop.h"
#include "printing/printer.h"
#include "sql/cursor.h"
#include "system/files.h"
#include "system/programs.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqpedidos/w_importar_albaranes.h"
#include <QTemporaryDir>

/// "supplier article quantity size row", order by order.
static QStringList ordered() {
    QStringList lines;
    // Orders made by hand or by import lack this reference and don't appear. concat_ws skips a
    // NULL size row, which leaves three numbers, as in "2 2 20".
    Cursor rows(sqlca, "SELECT concat_ws(' ', c.pro_pk, proa_pk, pedet_cant + 0, talla_pk) FROM pedidos_det"
                       " JOIN pedidos_cab c USING (pecab_pk, pecab_alm)"
                       " WHERE pecab_referencia = 'PEDIDO AUTOMATICO' ORDER BY pecab_pk, proa_pk, talla_pk");
    while (rows.next()) lines << rows.value(0).text().remove(".000");
    return lines;
}

class AutomaticOrders : public testing::Test {
protected:
    AutomaticOrders() {
        kernel->f_set_descriptor(VARIOS_ALMACENES, "0");
        kernel->f_set_descriptor(TALLAS, "0");
        sqlca.exec("UPDATE articulos SET art_stock_min = 6, art_stock_max = 20 WHERE art_pk IN (2, 4)");       // 4 is withdrawn
        // Supplier 1 offers article 2 at price 0. That means no price, not the cheapest one, so
        // the first order goes to supplier 2.
        sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_precio) VALUES (90, 2, 1, 0)");
    }
};

TEST_F(AutomaticOrders, TakeWhatIsShortToItsCheapestSupplierOnce) {
    gnvo_pedidos->f_pedidoautomatico();
    // The quantity is art_stock_max itself, not the difference to the present stock.
    EXPECT_EQ(ordered(), QStringList {"2 2 20"});
    const Selected order = sqlca.select("SELECT estped_pk, pecab_importe, (SELECT sum(pedet_cant_real) FROM pedidos_det) FROM pedidos_cab"
                                        " WHERE pro_pk = 2");
    EXPECT_EQ(order[0], AUTOMATICO);
    EXPECT_EQ(order[1], 160);
    EXPECT_EQ(order[2], 0);                      // nothing has come yet

    sqlca.exec("UPDATE pro_articulo SET proa_precio = 1 WHERE proa_pk = 90");    // another supplier is cheaper by now
    sqlca.exec("UPDATE articulos SET art_stock_min = 20, art_stock_max = 30 WHERE art_pk = 1");
    gnvo_pedidos->f_pedidoautomatico();
    // Article 2 stays with supplier 2 because it is already ordered. Article 1 joins that same
    // order: in a later order it would be listed after "2 2 20".
    EXPECT_EQ(ordered(), (QStringList {"2 1 30", "2 2 20"}));

    sqlca.exec("UPDATE pedidos_cab SET estped_pk = 2");
    // The received line no longer counts as on its way, and as no stock was booked article 2 is
    // still short. It is ordered anew, now from supplier 1 at price 1.
    sqlca.exec("UPDATE pedidos_det SET estped_pk = if(proa_pk = 1, 2, 3)");      // one is under way, one has been received
    gnvo_pedidos->f_pedidoautomatico();
    EXPECT_EQ(ordered(), (QStringList {"2 1 30", "2 2 20", "1 90 20"}));

    sqlca.exec("UPDATE pedidos_det SET estped_pk = 3");
    sqlca.exec("UPDATE pedidos_cab SET estped_pk = 3");
    sqlca.exec("UPDATE proveedores SET pro_activo_sn = 0 WHERE pro_pk = 1");     // the shop doesn't buy from him any more
    gnvo_pedidos->f_pedidoautomatico();
    // Skips the three lines from before. With supplier 1 inactive both articles go to supplier 2,
    // in a new order.
    EXPECT_EQ(ordered().mid(3), (QStringList {"2 1 30", "2 2 20"}));
}

TEST_F(AutomaticOrders, LeaveOutWhatIsOnItsWay) {
    const struct { long state; int warehouse; bool again; } cases[] = {
        {SUBIDO, 1, false}, {TRASPASO_ENVIADO, 1, false}, {DE_CENTRAL, 1, false}, {TRASPASO_ENVIADO, 2, true}, {RECIBIDO, 1, true}};
    for (const auto &c : cases) {
        // Orders of the case before would count as being on their way. Lines go before their
        // heads.
        for (const char *table : {"pedidos_det", "pedidos_cab"}) sqlca.exec(QString("DELETE FROM %1").arg(table));
        const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = c.state}), 1};
        gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 2, .pedet_cant = 20, .talla = {9, c.warehouse}, .estped_pk = c.state}});
        gnvo_pedidos->f_pedidoautomatico();
        EXPECT_EQ(ordered().size(), c.again) << c.state;
    }
}

TEST_F(AutomaticOrders, FollowSizeRowsOfThisWarehouse) {
    sqlca.exec("UPDATE articulos SET art_stock_min = 3, art_stock_max = 8 WHERE art_pk = 1");
    // Row 1 of warehouse 1 has 2 pieces and is short of the minimum of 3. Row 2 has exactly 3 and
    // isn't, as only less than the minimum counts. Without a size row the pieces of the article
    // are added up, which is well above 3.
    sqlca.exec("UPDATE tallas SET talla_stock = talla_stock - 1");               // 2, 3, 2, 1
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (2, 2, 1, 0)");
    sqlca.exec("UPDATE tallas SET talla_activo_sn = 0 WHERE talla_pk = 4");
    EXPECT_TRUE(gnvo_pedidos->f_bajo_stock(1, {1, 1}));
    EXPECT_FALSE(gnvo_pedidos->f_bajo_stock(1, {2, 1}));
    EXPECT_TRUE(gnvo_pedidos->f_bajo_stock(1, {2, 2}));
    EXPECT_FALSE(gnvo_pedidos->f_bajo_stock(1));
    EXPECT_TRUE(gnvo_pedidos->f_bajo_stock(2));
    EXPECT_FALSE(gnvo_pedidos->f_bajo_stock(4));

    kernel->f_set_descriptor(TALLAS, "1");
    gnvo_pedidos->f_pedidoautomatico();
    gnvo_pedidos->f_pedidoautomatico();
    // Only rows 1 and 3 are below 3 and active. The second run finds them ordered and adds
    // nothing.
    EXPECT_EQ(ordered(), (QStringList {"2 1 8 1", "2 1 8 3"}));

    sqlca.exec("UPDATE pedidos_det SET talla_alm = 2");          // somebody sends that order to the other warehouse
    gnvo_pedidos->f_pedidoautomatico();
    gnvo_pedidos->f_pedidoautomatico();
    EXPECT_EQ(ordered(), (QStringList {"2 1 8 1", "2 1 8 3", "2 1 8 1", "2 1 8 3"}));
    EXPECT_EQ(sqlca.value("SELECT count(DISTINCT pecab_pk) FROM pedidos_det"), 2) << "what is short here doesn't go there, too";
}

TEST_F(AutomaticOrders, AreMadeOnceBySeveralTills) {
    // The comma drops the result of the run and returns 0. All six tills see the same shortage,
    // but only one may order it.
    EXPECT_EQ(answers(openTills(6, [](int) { return gnvo_pedidos->f_pedidoautomatico(), 0; })), 0);
    EXPECT_EQ(ordered(), QStringList {"2 2 20"});
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM pedidos_cab"), 1);
}

TEST(OrderAmounts, CountWhatCameWhereSomethingCame) {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 10, .pedet_precio = Decimal("2.5")},
                                             {.proa_pk = 2, .pedet_cant = 10, .pedet_precio = Decimal("2.5")}});
    // NULL means nothing was recorded as received and 4 that a part came. The first amount takes
    // 10 x 2.5 for the one and 4 x 2.5 for the other, 35 in all. The total takes just what came,
    // with VAT: 10 x 1.21 = 12.1.
    sqlca.exec("UPDATE pedidos_det SET pedet_cant_real = if(proa_pk = 2, 4, NULL)");
    gnvo_pedidos->f_actualiza_importes_cabecera(order);
    const Selected amounts = sqlca.select("SELECT pecab_importe, pecab_importe_total FROM pedidos_cab");
    EXPECT_EQ(amounts[0], 35);
    EXPECT_EQ(amounts[1], Decimal("12.1"));
}

TEST(OrderPaper, SaysWhoOrdersWhatAndForHowMuch) {
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 12, .pedet_precio = 5, .talla = {1, 1}},
                                             {.proa_pk = 2, .pedet_cant = 4, .pedet_precio = 10}});
    sqlca.exec("UPDATE proveedores SET pro_poblacion = 'LISBOA', pais_pk = (SELECT pais_pk FROM pais WHERE pais_desc = 'PORTUGAL')");
    for (const char *sizes : {"0", "1"}) {
        kernel->f_set_descriptor(TALLAS, sizes);
        ASSERT_EQ(gnvo_pedidos->f_imprimir(order), 0);
        // simplified() turns the column gaps of the layout into single blanks, which the expected
        // words rely on. 12 x 5 + 4 x 10 gives 100, and 121 with VAT.
        const QString paper = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified();
        for (const char *words : {"Mi tienda", "TEXTILES LEVANTE, S.A.", "LISBOA, PORTUGAL", "CIN-20 Cinturón 5 4 0 10,00 40,00",
                                  "100,00 €", "Total + IVA: 121,00 €"})
            EXPECT_TRUE(paper.contains(words)) << words << qPrintable(paper);
        // With sizes the line shows the stock of that size row, 3; without them that of the whole
        // article, 12.
        EXPECT_TRUE(paper.contains(*sizes == '1' ? "Camiseta S BLANCO 3 12 0" : "Camiseta 12 12 0")) << qPrintable(paper);
    }
}

TEST(ReferenceColour, IsFoundByItsCodeOrMade) {
    sqlca.exec("UPDATE color SET color_codigo = '45' WHERE color_pk = 3");
    const struct { const char *reference; long colour; const char *called; } cases[] = {
        {"CAMISA.001", 2, "BLANCO"}, {"CAMISA,045", 3, "AZUL"}, {"CAMISA-045", 0, ""}, {"CAMISA.45", 0, ""}, {"", 0, ""}};
    QString called;
    for (const auto &c : cases) {
        EXPECT_EQ(gnvo_pedidos->f_color(c.reference, called), c.colour) << c.reference;
        EXPECT_EQ(called, c.called);
    }
    const long made = gnvo_pedidos->f_color("CAMISA.A45", called);
    EXPECT_GT(made, 3);
    EXPECT_EQ(called, "NUEVO COLOR");
    // Another article with the same code must find the colour just made instead of making a second
    // one.
    EXPECT_EQ(gnvo_pedidos->f_color("FALDA.A45", called), made);
}

TEST(DeliveryNotes, BecomeOrdersOnce) {
    QTemporaryDir folder;
    const QString file = folder.filePath("albaranes.txt");
    {
        TextFile notes(file, TextFile::Replace);
        for (const char *line : {"001002000001000011600000012A-1      ", "", "001002     2     125      4A-1      rest",
                                 "001002000003000002320   100A-2      ", "001002000099000011600000012A-1      ",
                                 "001002000001000011600000012", "001002000001000011600000012A-1      longer"})
            notes.write(line);
    }
    // Same note number but another supplier, so the import must neither add to this order nor take
    // the note for imported. It has no lines, which keeps it out of the join below.
    gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .pecab_referencia = "A-1"});
    const auto imported = [] {
        return sqlca.value("SELECT group_concat(concat_ws(' ', pecab_referencia, pro_pk, proa_pk, pedet_cant, pedet_precio, talla_pk)"
                           " ORDER BY pedet_pk)"
                           " FROM pedidos_cab JOIN pedidos_det USING (pecab_pk, pecab_alm)").text();
    };
    drive("w_importar_albaranes", [](Window &dialog) {
        auto &w = static_cast<w_importar_albaranes &>(dialog);
        EXPECT_EQ(w.dw_1.value("errores"), 2) << "an unknown article, no number";
        answerMessage(1, "no se pueden importar");
        click(w.pb_1);
        // The blank line takes no row, so the unknown article stands in row 4 and the line without
        // a note number in row 5. One is corrected and the other unticked; before that the import
        // is refused as a whole.
        edit(w.dw_1, 4, "art_pk", "4");
        settle();
        EXPECT_EQ(w.dw_1.item(4, "art_desc"), "GORRA");
        click(w.dw_1, 5, "marcado");
        click(w.pb_1);
    });
    EXPECT_EQ(ask("w_importar_albaranes", file).number(), 1);
    // Prices come with VAT and are stored without: 116 / 1.21 = 95.868 and 12.5 / 1.21 = 10.331,
    // but 23.2 / 1.10 = 21.091 for article 3. Lines are created note by note, so the corrected one
    // stands before that of A-2.
    const QString once = "A-1 1 1 12.000 95.868,A-1 1 2 4.000 10.331,A-1 1 4 12.000 95.868,A-2 1 3 100.000 21.091";
    EXPECT_EQ(imported(), once) << "without the VAT of each article";
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM pedidos_cab"), 3) << "one for each note, and what was typed stays as it was";

    for (const bool exchanged : {false, true}) {
        drive("w_importar_albaranes", [](Window &dialog) {
            auto &w = static_cast<w_importar_albaranes &>(dialog);
            EXPECT_TRUE(w.dw_1.item(1, "aviso").text().startsWith("Ya importado"));
            // With the two faulty rows unticked as well nothing is left to import, since the
            // others are known already.
            for (const long row : {4, 5}) click(w.dw_1, row, "marcado");
            answerMessage(1, "no contiene datos");
            click(w.pb_1);
            press(Key::Esc);
        });
        ask("w_importar_albaranes", file);
        // After a match the search goes on behind its last blank, so in "A-1 1 1 12" only the
        // supplier becomes 2 and the article stays 1.
        EXPECT_EQ(imported(), QString(once).replace(" 1 ", exchanged ? " 2 " : " 1 "));
        gb_tpv_central = false;                  // a shop, whose orders have gone over to the central purchasing
        // Sets the mark to 1 for supplier 2 and to 0 for all others. In the second pass the notes
        // must still be recognised, although their orders now stand under that supplier.
        sqlca.exec("UPDATE proveedores SET pro_central_sn = pro_pk = 2");
        sqlca.exec("UPDATE pedidos_cab SET pro_pk = 2");
    }

    // A line of the right form opens the window even if its article is unknown, so that it can be
    // corrected. A file without one such line brings a message and no window.
    const std::pair<const char *, int> others[] = {{"001002000099000011600000012A-3      ", 1}, {"Factura de enero de 2026", 0}};
    for (const auto &[line, opens] : others) {
        TextFile(file, TextFile::Replace).write(line);
        if (!opens) answerMessage(1, "no contiene datos");
        Window *const dialog = show("w_importar_albaranes", file);
        EXPECT_EQ(dialog != nullptr, opens) << line;
        if (dialog) dialog->leave();
    }
}
