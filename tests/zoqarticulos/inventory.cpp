#include "printing/printer.h"
#include "shop.h"
#include "system/programs.h"
#include "zoqarticulos/inventory/w_inventario.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/nvo_descriptor.h"
#include <QTemporaryDir>

/// "5 5 -": what there is of an article in all, with its suppliers, and in its size rows.
static QString stock(long article) {
    return sqlca.value("SELECT concat_ws(' ', art_stock_actual + 0, (SELECT group_concat(proa_stock + 0 ORDER BY proa_pk) FROM pro_articulo p WHERE p.art_pk = a.art_pk),"
                       " ifnull((SELECT group_concat(talla_stock + 0 ORDER BY talla_alm, talla_pk) FROM tallas t WHERE t.art_pk = a.art_pk), '-'))"
                       " FROM articulos a WHERE art_pk = ?", article).text().remove(".000");
}
static QString history() {
    return sqlca.value("SELECT group_concat(concat_ws('/', art_pk, talla_pk, talla_alm, hist_antes + 0, hist_despues + 0) ORDER BY art_pk, talla_pk, talla_alm SEPARATOR ' ')"
                       " FROM historico_inv WHERE hist_fecha = current_date AND hist_alm = 1").text().remove(".000");
}
static long rowOf(const DataWindow &list, long article, long size = 0) {
    return list.find(QString("articulos_art_pk = %1 and tallas_talla_pk = %2").arg(article).arg(size));
}
static void count(DataWindow &list, long article, long size, const char *quantity) { edit(list, rowOf(list, article, size), "tallas_stock", quantity); }

TEST(Inventory, CorrectsWhatWasCountedAndKeepsWhatTillsSellMeanwhile) {
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_ref, proa_stock) VALUES (9, 3, 2, 'MOLIDO', 0)");
    w_inventario &w = start<w_inventario>();
    ASSERT_EQ(w.dw_inventario.rowCount(), 7) << "four sizes, and three articles without, however many suppliers they have";
    nvo_stock till;
    str_stock left;
    till.f_update_stock({.art_pk = 2, .cantidad = -1}, left);    // sold before it is counted: the shelf lacks it already
    count(w.dw_inventario, 2, 0, "4");
    EXPECT_EQ(w.dw_inventario.item(rowOf(w.dw_inventario, 2), "compute_1"), 0);
    count(w.dw_inventario, 1, 1, "5");
    count(w.dw_inventario, 1, 2, "0");
    count(w.dw_inventario, 3, 0, "48,5");
    till.f_update_stock({.art_pk = 1, .cantidad = -1, .talla_pk = 1, .talla_alm = 1}, left);     // and after it
    till.f_update_stock({.art_pk = 2, .cantidad = -2}, left);

    choose(w.uo_1, 2);                           // counts stay, whatever is looked at meanwhile
    click(w.pb_aceptar);
    click(w.pb_1);
    EXPECT_EQ(stock(1), "9 9 4,0,3,2");
    EXPECT_EQ(stock(2), "2 2 -");
    EXPECT_EQ(stock(3), "48.500 50,0 -") << "nobody says which supplier's";
    EXPECT_EQ(history(), "1/1/1/2/4 1/2/1/4/0 2/2/2 3/50/48.500");
    click(w.pb_1);
    EXPECT_EQ(stock(1), "9 9 4,0,3,2") << "once";
    click(w.pb_cerrar);
    EXPECT_FALSE(opened<w_inventario>());
}

TEST(Inventory, GoesWhereTheScannerPoints) {
    kernel->f_set_descriptor(32, "1");
    w_inventario &w = start<w_inventario>();
    scan("2000000000022");
    keys("7");
    usleep(60000);                            // he takes the scanner again
    scan("020000103");
    keys("1\n");
    scan("00003");
    EXPECT_EQ(w.dw_inventario.currentRow(), rowOf(w.dw_inventario, 3));
    usleep(60000);
    scan("8400000000000");
    EXPECT_TRUE(w.uo_articulo.sle_codigo.hasFocus());
    scan("2000000000039");
    EXPECT_TRUE(w.dw_inventario.hasFocus());
    answerMessage(1, "sin guardar");
    press(Key::Esc);
    EXPECT_EQ(stock(2), "7 7 -");
    EXPECT_EQ(stock(1), "11 11 3,4,3,1");
    EXPECT_EQ(stock(3), "50 50 -");
}
