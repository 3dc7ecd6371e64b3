/*
 * Checks how cal turns an article, a quantity and a sale into the price, discount, net price and
 * amount of a line, and how suma gets the total and the change from the lines. Tests set the
 * shop's settings and articles first, since calculo reads them, then fill lines through add() and
 * compare the figures. A Row is a handle on its line in the DataStore, so what is set through it
 * counts in later calculations and sums. The last test also stores a sale and loads it again.
 */
#include "shop.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_ventas.h"

static const ShopKey walkIn {1, 1}, maria {2, 1}, luna {3, 1};                   // luna pays the surcharge

static Row add(DataStore &lines, long article, const char *quantity, const str_venta &sale = {}) {
    Row line = lines.row(lines.insertRow()).set("art_pk", article).set("vendet_cant", Decimal(quantity));
    EXPECT_TRUE(cal->calculo(line, sale));
    return line;
}

static void expectLine(const Row &line, const char *price, const char *discount, const char *net, const char *amount) {
    EXPECT_EQ(line["vendet_imp_unit"], Decimal(price));
    EXPECT_EQ(line["vendet_dto"], Decimal(discount));
    EXPECT_EQ(line["vendet_unidad"], Decimal(net));
    EXPECT_EQ(line["vendet_importe"], Decimal(amount));
}

TEST(Line, HasThePriceOfItsArticle) {
    kernel->f_set_descriptor(REGLAS_DE_MARGEN, "0");
    sqlca.exec("UPDATE articulos SET art_dto = 10 WHERE art_pk = 1");            // 12.10 - 1.21 = 10.89; / 1.21 = 9
    // The sign of the quantity goes into the net price too, -9 for -2 pieces, while the price
    // stays positive. Amounts keep three decimals. The margin rules are off so that they can't cap
    // the 10 %.
    const struct { long article; const char *quantity; ShopKey customer; const char *price, *discount, *net, *amount; } cases[] = {
        {1, "2",     walkIn, "12.1", "10", "9",  "21.78"},
        {1, "-2",    walkIn, "12.1", "10", "-9", "-21.78"},
        {1, "0",     walkIn, "12.1", "10", "0",  "0"},
        {3, "0.333", walkIn, "1.1",  "0",  "1",  "0.366"},                       // 0.3663
        {1, "2",     luna,   "12.1", "10", "9",  "22.716"},                      // 10.89 + 9 * 5.2% = 11.358
        {4, "1",     walkIn, "6.05", "0",  "5",  "6.05"},                        // withdrawn, but on the counter
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(testing::Message() << c.article << " x " << c.quantity);
        DataStore lines("dw_ventadetalle");
        expectLine(add(lines, c.article, c.quantity, {.cliente = c.customer, .recargo = c.customer == luna}),
                   c.price, c.discount, c.net, c.amount);
    }
}

TEST(Line, KeepsWhatWasTyped) {
    DataStore lines("dw_ventadetalle");
    Row line = add(lines, 1, "3");
    cal->calculo(line.set("vendet_imp_unit", Decimal("24.2")).set("vendet_dto", 10).set("modificado_manualmente", 1), {});
    expectLine(line, "24.2", "10", "18", "65.34");                               // 24.20 - 2.42 = 21.78; / 1.21 = 18

    // For an unknown article calculo returns false and leaves the figures of the line as they
    // were.
    EXPECT_FALSE(cal->calculo(line.set("art_pk", 99), {}));
    expectLine(line, "24.2", "10", "18", "65.34");
}

TEST(Line, HasNoDiscountInTheRangeWithoutAny) {
    kernel->f_set_descriptor(REGLAS_DE_MARGEN, "0");
    kernel->f_set_descriptor(SIN_DESCUENTO_DESDE, "2");
    kernel->f_set_descriptor(SIN_DESCUENTO_HASTA, "3");
    // Both ends of the range belong to it: articles 2 and 3 lose their 50 %, while article 1 keeps
    // it, 12.10 / 2 = 6.05.
    sqlca.exec("UPDATE articulos SET art_dto = 50");
    DataStore lines("dw_ventadetalle");
    expectLine(add(lines, 1, "1"), "12.1", "50", "5", "6.05");
    expectLine(add(lines, 2, "1"), "24.2", "0", "20", "24.2");
    expectLine(add(lines, 3, "1"), "1.1", "0", "1", "1.1");
}

TEST(Line, HasTheCustomersOwnPrice) {
    for (const int setting : {VARIAS_TARIFAS, PRECIOS_POR_CLIENTE}) kernel->f_set_descriptor(setting, "1");
    kernel->f_set_descriptor(REGLAS_DE_MARGEN, "0");
    sqlca.exec("UPDATE articulos SET art_dto = 20");
    // A row for an article holds a price, one for a family a percentage: 10 raises the price, -10
    // is a discount. Row 4 is for customer 2 of shop 2 and must not touch maria. Rows 6 and 7 have
    // no value, so luna falls back to the -10 of the family, and maria to the ordinary price of
    // article 3.
    sqlca.exec("INSERT INTO tarifas (tari_pk, cli_pk, cli_alm, famart_pk, art_pk, tari_pvp) VALUES"
               " (1, 2, 1, 2, NULL, 10), (2, 2, 1, NULL, 1, 6.05), (3, 3, 1, 2, NULL, -10), (4, 2, 2, NULL, 2, 1), (5, 2, 1, 2, 4, 99),"
               " (6, 3, 1, NULL, 1, NULL), (7, 2, 1, 3, NULL, NULL)");       // left empty
    // The article's row beats the family's: maria pays 6.05 for article 1, not 12.10 + 10 % =
    // 13.31. A row that applies also replaces the article's own 20 %. Luna has no surcharge here,
    // because calculo goes by recargo in the sale, not by the customer.
    const struct { ShopKey customer; long article; const char *price, *discount, *net, *amount; } cases[] = {
        {maria,  1, "6.05",  "0",  "5",  "6.05"},
        {maria,  2, "26.62", "0",  "22", "26.62"},                               // 10% more than 24.20
        {luna,   2, "24.2",  "10", "18", "21.78"},
        {luna,   1, "12.1",  "10", "9",  "10.89"},
        {maria,  3, "1.1",   "20", "0.8", "0.88"},
        {walkIn, 1, "12.1",  "20", "8",  "9.68"},
    };
    DataStore lines("dw_ventadetalle");
    for (const auto &c : cases) {
        SCOPED_TRACE(testing::Message() << c.customer.pk << " " << c.article);
        expectLine(add(lines, c.article, "1", {.cliente = c.customer}), c.price, c.discount, c.net, c.amount);
    }
    Row line = add(lines, 1, "-1", {.cliente = maria});
    // calculo_old passes over the customer's row: 12.10 less 20 % is 9.68. Unlike calculo it
    // leaves the net price positive when the quantity is negative.
    EXPECT_TRUE(cal->calculo_old(line, {.cliente = maria}));
    expectLine(line, "12.1", "20", "8", "-9.68");                // what others pay
    kernel->f_set_descriptor(PRECIOS_POR_CLIENTE, "0");
    expectLine(add(lines, 1, "1", {.cliente = maria}), "12.1", "20", "8", "9.68");
}

TEST(Discount, IsTheLargestThatTheMarginBears) {
    // Without margin rules the largest of the three discounts wins, and null counts as none. With
    // them it is capped at 100 / (100 + margin): a margin of 25 allows 80 %, so 90 becomes 80, and
    // 80 stays. A margin of 0 allows no discount.
    const struct { const char *setting; Value article, family, customer, margin; const char *expected; } cases[] = {
        {"0", 10,   5,    15, 100, "15"},
        {"0", 10,   10,   0,  100, "10"},
        {"0", 12,   5,    0,  -5,  "12"},
        {"0", 12,   null, 0,  100, "12"},
        {"1", 90,   0,    0,  25,  "80"},         // 100 / 125
        {"1", 80,   0,    0,  25,  "80"},
        {"1", 0,    0,    70, 50,  "66.67"},      // 100 / 150
        {"1", 40,   0,    0,  0,   "0"},
        {"1", 0,    0,    0,  100, "0"},
    };
    for (const auto &c : cases) {
        kernel->f_set_descriptor(REGLAS_DE_MARGEN, c.setting);
        sqlca.exec("UPDATE articulos SET art_dto = ?, art_margen = ? WHERE art_pk = 1", c.article, c.margin);
        sqlca.exec("UPDATE fam_articulo SET famart_dto = ? WHERE famart_pk = 2", c.family);
        sqlca.exec("UPDATE tipo_cliente SET tcli_dto = ? WHERE tcli_pk = 1", c.customer);
        EXPECT_EQ(cal->getdto(1, maria), Decimal(c.expected));
    }
}

TEST(Gift, GetsItsPriceBack) {
    kernel->f_set_descriptor(REGLAS_DE_MARGEN, "0");
    sqlca.exec("UPDATE articulos SET art_dto = 10 WHERE art_pk = 1");
    DataStore lines("dw_ventadetalle");
    for (const char *quantity : {"2", "-2"}) {
        const Row line = add(lines, 1, quantity);
        const Value amount = line["vendet_importe"], net = line["vendet_unidad"];
        // regalo works as a switch: the first call makes the line free, the second restores its
        // amount and net price, sign included. The calculo in between must not bring the price
        // back.
        cal->regalo(line);
        cal->calculo(line, {});                  // after a change of customer
        expectLine(line, "0", "10", "0", "0");
        cal->regalo(line);
        EXPECT_EQ(line["vendet_importe"], amount);
        EXPECT_EQ(line["vendet_unidad"], net);
    }
}

TEST(Totals, SayWhatIsLeftToPay) {
    kernel->f_set_descriptor(REGLAS_DE_MARGEN, "0");
    kernel->f_set_descriptor(DESCUENTO_GLOBAL, "0");
    sqlca.exec("UPDATE articulos SET art_dto = 10 WHERE art_pk = 1");
    DataStore lines("dw_ventadetalle");
    str_venta sale {.devolucion = 5, .pago = 20, .tarjeta = Decimal("0.1")};
    // Without lines the change is all that was paid, 20 + 0.1; the devolucion of 5 adds nothing
    // here.
    cal->suma(lines, sale);
    EXPECT_EQ(sale.total, 0);
    EXPECT_EQ(sale.cambio, Decimal("20.1"));

    add(lines, 1, "2");                          // 21.78, 2.42 less than its price
    add(lines, 3, "0.333");                      // 0.3663
    add(lines, 2, "1").set("ventas_det_estado", 3);                    // broken goods are not charged
    // 21.78 + 0.366 = 22.146 becomes 22.15, and 20.1 - 22.15 = -2.05. A negative change is money
    // still to be paid.
    cal->suma(lines, sale);
    EXPECT_EQ(sale.total, Decimal("22.15"));
    EXPECT_EQ(sale.descuento, Decimal("2.42"));
    EXPECT_EQ(sale.cambio, Decimal("-2.05"));

    // With consulta set to 7, total and discount stay as given, although the lines are still
    // there. The change is 1 + 4 + 2 + 5 - 10 = 2.
    sale = {.total = 10, .descuento = 1, .devolucion = 4, .vale = 2, .a_cuenta = 5, .consulta = 7};
    cal->suma(lines, sale);
    EXPECT_EQ(sale.total, 10);
    EXPECT_EQ(sale.descuento, 1);
    EXPECT_EQ(sale.cambio, 2);
}

TEST(Totals, AreTheSameOnceStored) {
    for (const bool surcharge : {false, true}) {
        str_venta sale {.cliente = surcharge ? luna : maria, .recargo = surcharge, .pago = 1000}, again;
        DataStore lines("dw_ventadetalle"), loaded("dw_ventadetalle");
        // The lines are those that rounding or storing could spoil: a fraction, a return, typed
        // figures and a gift. They get the sale as well, since its recargo decides about the
        // surcharge.
        add(lines, 3, "0.333", sale);
        add(lines, 1, "-1", sale);
        Row typed = add(lines, 2, "3", sale);
        cal->calculo(typed.set("vendet_imp_unit", Decimal("19.99")).set("vendet_dto", Decimal("12.5")).set("modificado_manualmente", 1),
                     sale);
        cal->regalo(add(lines, 1, "1", sale));
        cal->suma(lines, sale);

        const str_guardada stored = venta->f_guardar_venta(sale, lines);
        ASSERT_TRUE(venta->f_cargar_venta({stored.ven_pk, 1}, again, loaded, Cargar::Ver));
        EXPECT_EQ(again.total, sale.total);
        for (const char *total : {"total_con_iva", "total_sin_iva", "total_iva", "total_recargo"})
            EXPECT_EQ(loaded.value(total), lines.value(total)) << total;
        again.consulta = -1;
        cal->suma(loaded, again);
        EXPECT_EQ(again.total, sale.total);
    }
}
