#include "shop.h"
#include "zoqarticulos/nvo_escandallo.h"
#include "zoqkernel/nvo_descriptor.h"

static QString sizeStocks() { return sqlca.value("SELECT group_concat(talla_stock + 0 ORDER BY talla_pk SEPARATOR ' ') FROM tallas WHERE talla_pk >= 10"); }

TEST(Recipe, TakesFromTheWarehouseThatSells) {
    for (const int setting : {26, 92}) kernel->f_set_descriptor(setting, "1");
    sqlca.exec("INSERT INTO escandallo (esca_pk, art_pk1, art_pk2, esca_cantidad) VALUES (1, 2, 3, 0.5)");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (10, 1, 2, 1), (11, 2, 2, 1), (12, 1, 3, 5), (13, 2, 3, 5)");
    const auto sell = [](const Decimal &quantity, long size, long warehouse) {
        return nvo_escandallo().f_add_producto_escandallo({.art_pk = 2, .cantidad = -quantity, .talla_pk = size, .talla_alm = warehouse});
    };
    EXPECT_EQ(sell(3, 10, 1), 1);
    EXPECT_EQ(sizeStocks(), "0.000 1.000 4.000 5.000");
    EXPECT_EQ(sell(5, 11, 2), 1);
    EXPECT_EQ(sizeStocks(), "0.000 0.000 4.000 3.000");
    kernel->f_set_descriptor(32, "1");
    EXPECT_EQ(sell(1, 10, 1), 1);
    EXPECT_EQ(sizeStocks(), "-1.000 0.000 4.000 3.000") << "nobody knows of which size its components would be";
    EXPECT_EQ(nvo_escandallo().f_add_producto_escandallo({.cantidad = -1}), 0);
}
