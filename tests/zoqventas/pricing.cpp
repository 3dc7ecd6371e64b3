#include "shop.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_ventas.h"

static const ShopKey walkIn {1, 1}, maria {2, 1}, luna {3, 1};                   // luna pays the surcharge

static long add(DataStore &lines, const char *reference, const char *quantity, const str_venta &sale = {}) {
    const long row = lines.insertRow();
    EXPECT_TRUE(cal->calculo(reference, Decimal(quantity), lines, row, sale));
    cal->actfila(lines, row);
    return row;
}

static void expectLine(DataStore &lines, long row, const char *price, const char *discount, const char *net, const char *amount) {
    EXPECT_EQ(lines.item(row, "vendet_imp_unit"), Decimal(price));
    EXPECT_EQ(lines.item(row, "vendet_dto"), Decimal(discount));
    EXPECT_EQ(lines.item(row, "vendet_unidad"), Decimal(net));
    EXPECT_EQ(lines.item(row, "vendet_importe"), Decimal(amount));
}

TEST(Line, HasThePriceOfItsArticle) {
    kernel->f_set_descriptor(20, "0");
    sqlca.exec("UPDATE articulos SET art_dto = 10 WHERE art_pk = 1");            // 12.10 - 1.21 = 10.89; / 1.21 = 9
    const struct { const char *reference, *quantity; ShopKey customer; const char *price, *discount, *net, *amount; } cases[] = {
        {"00001", "2",     walkIn, "12.1", "10", "9",  "21.78"},
        {"00001", "-2",    walkIn, "12.1", "10", "-9", "-21.78"},
        {"00001", "0",     walkIn, "12.1", "10", "0",  "0"},
        {"00003", "0.333", walkIn, "1.1",  "0",  "1",  "0.366"},                 // 0.3663
        {"00001", "2",     luna,   "12.1", "10", "9",  "22.716"},                // 10.89 + 9 * 5.2% = 11.358
        {"00004", "1",     walkIn, "6.05", "0",  "5",  "6.05"},                  // withdrawn, but on the counter
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(testing::Message() << c.reference << " x " << c.quantity);
        DataStore lines("dw_ventadetalle");
        expectLine(lines, add(lines, c.reference, c.quantity, {.cliente = c.customer, .recargo = c.customer == luna}),
                   c.price, c.discount, c.net, c.amount);
    }
}

TEST(Line, KeepsWhatWasTypedOrFixed) {
    kernel->f_set_descriptor(20, "0");
    sqlca.exec("UPDATE articulos SET art_dto = 20 WHERE art_pk = 1");
    DataStore lines("dw_ventadetalle");
    const long row = add(lines, "00001", "1");
    lines.row(row).set("vendet_dto", 10).set("fijo", 1);
    cal->calculo("00001", 1, lines, row, {});
    cal->actfila(lines, row);
    expectLine(lines, row, "12.1", "10", "9", "10.89");

    lines.row(row).set("vendet_imp_unit", Decimal("24.2")).set("modificado_manualmente", 1);
    cal->calculo("00001", 3, lines, row, {});
    cal->actfila(lines, row);
    expectLine(lines, row, "24.2", "10", "18", "65.34");                         // 24.20 - 2.42 = 21.78; / 1.21 = 18

    EXPECT_FALSE(cal->calculo("NOPE", 1, lines, row, {}));
    EXPECT_FALSE(cal->calculo("", 1, lines, row, {}));
    expectLine(lines, row, "24.2", "10", "18", "65.34");
}

TEST(Line, HasNoDiscountInTheRangeWithoutAny) {
    kernel->f_set_descriptor(20, "0");
    kernel->f_set_descriptor(64, "2");
    kernel->f_set_descriptor(65, "3");
    sqlca.exec("UPDATE articulos SET art_dto = 50");
    DataStore lines("dw_ventadetalle");
    expectLine(lines, add(lines, "00001", "1"), "12.1", "50", "5", "6.05");
    expectLine(lines, add(lines, "00002", "1"), "24.2", "0", "20", "24.2");
    expectLine(lines, add(lines, "00003", "1"), "1.1", "0", "1", "1.1");
}

TEST(Line, HasTheCustomersOwnPrice) {
    for (const int setting : {69, 123}) kernel->f_set_descriptor(setting, "1");
    kernel->f_set_descriptor(20, "0");
    sqlca.exec("UPDATE articulos SET art_dto = 20");
    sqlca.exec("INSERT INTO tarifas (tari_pk, cli_pk, cli_alm, famart_pk, art_pk, tari_pvp) VALUES"
               " (1, 2, 1, 2, NULL, 10), (2, 2, 1, NULL, 1, 6.05), (3, 3, 1, 2, NULL, -10), (4, 2, 2, NULL, 2, 1), (5, 2, 1, 2, 4, 99)");
    const struct { ShopKey customer; const char *reference, *price, *discount, *net, *amount; } cases[] = {
        {maria,  "00001", "6.05",  "0",  "5",  "6.05"},
        {maria,  "00002", "26.62", "0",  "22", "26.62"},                         // 10% more than 24.20
        {luna,   "00002", "24.2",  "10", "18", "21.78"},
        {maria,  "00003", "1.1",   "20", "0.8", "0.88"},
        {walkIn, "00001", "12.1",  "20", "8",  "9.68"},
    };
    DataStore lines("dw_ventadetalle");
    for (const auto &c : cases) {
        SCOPED_TRACE(testing::Message() << c.customer.pk << " " << c.reference);
        expectLine(lines, add(lines, c.reference, "1", {.cliente = c.customer}), c.price, c.discount, c.net, c.amount);
    }
    kernel->f_set_descriptor(123, "0");
    expectLine(lines, add(lines, "00001", "1", {.cliente = maria}), "12.1", "20", "8", "9.68");
}

TEST(Line, ShowsTheTextOfItsBarcode) {
    sqlca.exec("INSERT INTO cod_barras (cod_pk, art_pk, cod_barra, cod_desc)"
               " VALUES (1, 2, 'X''1', 'OTRO'), (2, 1, 'X''1', 'CAJA DE 6')");
    DataStore lines("dw_ventadetalle");
    const long row = lines.insertRow();
    for (const char *setting : {"0", "1"}) {
        kernel->f_set_descriptor(34, setting);
        cal->calculo("00001", 1, lines, row, {}, "X'1");
        EXPECT_EQ(lines.item(row, "articulos_art_desc").text(), on(34) ? "CAJA DE 6" : "CAMISETA");
    }
}

TEST(Discount, IsTheLargestThatTheMarginBears) {
    const struct { const char *setting; Value article, family, customer, margin; const char *expected; } cases[] = {
        {"0", 10,   5,    15, 100, "15"},
        {"0", 10,   10,   0,  100, "10"},
        {"0", 12,   5,    0,  -5,  "12"},
        {"0", 12,   null, 0,  100, ""},
        {"1", 90,   0,    0,  25,  "-80"},       // 100 / 125
        {"1", 80,   0,    0,  25,  "80"},
        {"",  0,    0,    70, 50,  "-66.67"},    // 100 / 150
        {"1", 40,   0,    0,  0,   "-1"},
        {"1", 0,    0,    0,  100, "-1"},
    };
    for (const auto &c : cases) {
        kernel->f_set_descriptor(20, c.setting);
        sqlca.exec("UPDATE articulos SET art_dto = ?, art_margen = ? WHERE art_pk = 1", c.article, c.margin);
        sqlca.exec("UPDATE fam_articulo SET famart_dto = ? WHERE famart_pk = 2", c.family);
        sqlca.exec("UPDATE tipo_cliente SET tcli_dto = ? WHERE tcli_pk = 1", c.customer);
        EXPECT_EQ(cal->getdto(1, 2, 1).toString(), c.expected);
    }
    EXPECT_EQ(cal->getmargen(1), 100);
    EXPECT_EQ(cal->getmargen(999), 0);
}

TEST(Gift, GetsItsPriceBack) {
    kernel->f_set_descriptor(20, "0");
    sqlca.exec("UPDATE articulos SET art_dto = 10 WHERE art_pk = 1");
    DataStore lines("dw_ventadetalle");
    for (const char *quantity : {"2", "-2"}) {
        const long row = add(lines, "00001", quantity);
        const Value amount = lines.item(row, "vendet_importe"), net = lines.item(row, "vendet_unidad");
        cal->regalo(lines, row);
        cal->calculo("00001", Decimal(quantity), lines, row, {});                // after a change of customer
        expectLine(lines, row, "0", "10", "0", "0");
        cal->regalo(lines, row);
        EXPECT_EQ(lines.item(row, "vendet_importe"), amount);
        EXPECT_EQ(lines.item(row, "vendet_unidad"), net);
    }
}

TEST(Totals, SayWhatIsLeftToPay) {
    kernel->f_set_descriptor(20, "0");
    kernel->f_set_descriptor(70, "0");
    sqlca.exec("UPDATE articulos SET art_dto = 10 WHERE art_pk = 1");
    DataStore lines("dw_ventadetalle");
    str_venta sale {.devolucion = 5, .pago = 20, .tarjeta = Decimal("0.1")};
    cal->suma(lines, sale);
    EXPECT_EQ(sale.total, 0);
    EXPECT_EQ(sale.cambio, Decimal("20.1"));

    add(lines, "00001", "2");                                                    // 21.78, 2.42 less than its price
    add(lines, "00003", "0.333");                                                // 0.3663
    lines.row(add(lines, "00002", "1")).set("ventas_det_estado", 3);             // broken goods are not charged
    cal->suma(lines, sale);
    EXPECT_EQ(sale.total, Decimal("22.15"));
    EXPECT_EQ(sale.descuento, Decimal("2.42"));
    EXPECT_EQ(sale.cambio, Decimal("-2.05"));

    sale = {.total = 10, .descuento = 1, .devolucion = 4, .vale = 2, .a_cuenta = 5, .consulta = 7};
    cal->suma(lines, sale);
    EXPECT_EQ(sale.total, 10);
    EXPECT_EQ(sale.descuento, 1);
    EXPECT_EQ(sale.cambio, 1);
}

TEST(Totals, AreTheSameOnceStored) {
    for (const bool surcharge : {false, true}) {
        str_venta sale {.cliente = surcharge ? luna : maria, .recargo = surcharge, .pago = 1000}, again;
        DataStore lines("dw_ventadetalle"), loaded("dw_ventadetalle");
        add(lines, "00003", "0.333", sale);
        add(lines, "00001", "-1", sale);
        const long typed = add(lines, "00002", "3", sale);
        lines.row(typed).set("vendet_imp_unit", Decimal("19.99")).set("vendet_dto", Decimal("12.5")).set("modificado_manualmente", 1);
        cal->calculo("00002", 3, lines, typed, sale);
        cal->regalo(lines, add(lines, "00001", "1", sale));
        cal->suma(lines, sale);

        const str_guardada stored = venta->f_guardar_venta(sale, lines);
        ASSERT_EQ(venta->f_cargar_venta(stored.ven_pk, 1, again, loaded), 1);
        EXPECT_EQ(again.total, sale.total);
        for (const char *total : {"total_con_iva", "total_sin_iva", "total_iva", "total_recargo"})
            EXPECT_EQ(loaded.value(total), lines.value(total)) << total;
        cal->suma(loaded, again);
        EXPECT_EQ(again.total, sale.total);
    }
}

TEST(Sizes, AreFoundByReference) {
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk) VALUES (9, 2, 1, 2, 1)");
    EXPECT_EQ(cal->existe(2, "00001", 2), 1);
    EXPECT_EQ(cal->existe(3, "00001", 2), -1);
    EXPECT_EQ(cal->existe(2, "00001", 1), -1);
    EXPECT_EQ(cal->existe_talla(2, "00001", 3), 1);
    EXPECT_EQ(cal->existe_talla(2, "00002", 3), -1);
    EXPECT_EQ(cal->f_dame_tipta_desc(cal->f_dame_talla(2, 1)), "M");
    EXPECT_EQ(cal->f_dame_color(2, 1), 2);
    EXPECT_EQ(cal->f_dame_color(0, 0), -1);

    const struct { Value size, colour; long expected; } cases[] = {{1, 3, 3}, {1, null, 3}, {2, 1, 9}, {null, 1, -1}};
    for (const auto &c : cases) EXPECT_EQ(cal->f_set_talla_pk(c.size, "00001", c.colour), c.expected);
}
