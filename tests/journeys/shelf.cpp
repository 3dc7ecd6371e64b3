/*
 * Runs a long, repeatable series of shop work on one article and compares the stock in the
 * database with a model in memory. `shelf` holds the pieces that really lie at each place,
 * `inInventory` and `inFile` the counts typed into the two windows but not saved, and `exact` the
 * places where the database has to agree. `act` picks a step, which changes the database and the
 * model alike, and `work` compares them after it. At the end `countAll` counts the article once
 * more and `expectTheSameEverywhere` compares sizes, total and windows. Settings, second warehouse
 * and its sizes must be there before a Staff is made, because making one opens the windows.
 */
#include "shop.h"
#include "zoqarticulos/file/w_articulos.h"
#include "zoqarticulos/inventory/w_inventario_multialmacen.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqimportar/nvo_importar.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_ventas.h"
#include <random>

/// Two people in a clothes shop, in the same order each time: one counts in the inventory, the other in the article's window, and both
/// sell, receive and send away the same shirts in between. They count what really lies on the shelf.
class Staff {
public:
    Staff() {
        show("w_articulos");
        click(file.dw_listaarticulos, file.dw_listaarticulos.find("art_pk = 1"));
        show("w_inventario_multialmacen");
        choose(inventory.uo_2, 1);               // all warehouses
        click(inventory.pb_aceptar);
        // Set once for the whole run, so that a step need not know what it will be asked.
        answerAll([](const QString &) { return Reply(); }, [](const QString &) { return 2; });
    }
    void work(int times) {
        // Stops at the first failure: model and database differ from then on, and later messages
        // would only repeat that.
        while (times-- > 0 && !testing::Test::HasFailure()) {
            act();
            // The article's own stock has to be the sum of its sizes in use after each step, even
            // while the books can't know in which size the goods lie.
            EXPECT_EQ(article(), sqlca.value("SELECT sum(talla_stock) FROM tallas WHERE art_pk = 1 AND talla_activo_sn = 1")) << did;
            for (const Place &place : exact)
                EXPECT_EQ(stored(place), shelf[place]) << did << " size " << place.first << " in " << place.second;
        }
    }
    void countAll() {
        // Counts still open in both windows are saved first, so that none of them can be written
        // over the final count.
        saveFile();
        saveInventory();
        click(inventory.pb_aceptar);
        for (const Row row : inventory.dw_inventario)
            if (row["articulos_art_pk"] == 1)
                count(inventory.dw_inventario, row.number(), "tallas_stock",
                      {row["tallas_talla_pk"].toLong(), row["tallas_talla_alm"].toLong()}, inInventory);
        saveInventory();
    }
    void expectTheSameEverywhere() {
        Decimal all;
        for (const auto &[place, pieces] : shelf) {
            // Pieces of a size that is switched off stay in `shelf`, but neither its stock is
            // compared nor do they enter the total.
            if (!inUse(place)) continue;         // nobody counts those
            EXPECT_EQ(stored(place), pieces);
            all += pieces;
        }
        EXPECT_EQ(article(), all);
        show("w_articulos");
        click(file.pb_filtrar);
        EXPECT_EQ(file.dw_articulo.item(1, "art_stock_actual"), all);
        EXPECT_EQ(file.tabpage_7.dw_2.value("stock"), all);
    }
    int counted = 0;
private:
    using Place = std::pair<long, long>;         // size row and warehouse
    /// Counts that aren't saved yet. Those in `old` lack goods that have come since and that the books have elsewhere.
    struct Counts { std::set<Place> right, old; };
    // Gives 0 to `below` - 1. The numbers of mt19937 are laid down by the standard and the
    // remainder is plain arithmetic, so the same seed leads to the same steps with another
    // library; a standard distribution wouldn't promise that.
    int any(int below) { return int(dice() % unsigned(below)); }
    // Values in braces are worked out from left to right, so the size is drawn before the
    // warehouse.
    Place anywhere() { return {1 + any(4), 1 + any(2)}; }
    static Decimal article() { return sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 1"); }
    static Decimal stored(const Place &place) {
        return sqlca.value("SELECT talla_stock FROM tallas WHERE talla_pk = ? AND talla_alm = ?", place.first, place.second);
    }
    static bool inUse(const Place &place) {
        return sqlca.value("SELECT talla_activo_sn FROM tallas WHERE talla_pk = ? AND talla_alm = ?", place.first, place.second) == 1;
    }

    void act() {
        // Of 14 equal chances four are sales and three are counts. The others have one each.
        switch (any(14)) {
            case 0: case 1: case 2: case 3: return sell();
            case 4: return receive();
            case 5: return receiveUnsorted("from a terminal", [&](int pieces) { readByTerminal(pieces); });
            case 6: return receiveUnsorted("from a file", [&](int pieces) { readFile(pieces); });
            case 7: return send();
            case 8: return sellOff();
            case 9: case 10: return countInInventory();
            case 11: return saveInventory();
            case 12: return countInFile();
            default: return saveFile();
        }
    }

    void sell() {
        const Place place {1 + any(4), 1};
        // Nothing there to sell. The step ends before it sets `did`, so a failure would still name
        // the step before.
        if (shelf[place] < 1) return;
        did = "sold";
        // A count that is typed but not saved stays right. If 5 were counted and one is sold
        // before the window saves, the shelf has 4, and after saving the books must say 4 and not
        // 5.
        shelf[place] -= 1;
        DataStore lines("dw_ventadetalle");
        str_venta sale;
        cal->calculo(lines.row(lines.insertRow()).set("art_pk", 1).set("vendet_cant", 1).set("ventas_det_estado", VENDIDA)
                         .set("ventas_det_talla_pk", place.first).set("ventas_det_talla_alm", place.second), sale);
        sale.pago = 100;
        EXPECT_TRUE(venta->f_guardar_venta(sale, lines));
    }

    /// Receives an order, which names the sizes.
    void receive() {
        did = "received";
        const Place place = anywhere();
        const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO}), 1};
        gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 5, .pedet_precio = 5, .talla = {place.first, place.second},
                                                  .estped_pk = ENVIADO}});
        DataStore lines("dw_casarpedido");
        lines.retrieve({order.pk, order.alm});
        // Five were ordered and four come, so the line is received in part and the shelf gains 4.
        lines.row(1).set("pedidos_det_pedet_cant_real", 4).set("estped_pk", EN_PARTE);
        EXPECT_EQ(gnvo_pedidos->f_recibir({.pedido = order}, lines), 0);
        shelf[place] += 4;
    }

    /// Receives goods from a terminal or a file, which name no sizes. The goods go to their places on the shelf all the same.
    template <class Read> void receiveUnsorted(const char *how, Read read) {
        did = how;
        const int pieces = 1 + any(4);
        read(pieces);
        // Drawn only after the goods are booked: nothing that was read says where they go.
        const Place place {1 + any(4), 1};
        shelf[place] += pieces;
        // The books can't know this size, so the place is not compared until a new count of it is
        // saved.
        exact.erase(place);
        // A count typed before the goods came lacks them. With 3 counted and 2 more put there the
        // shelf has 5, so the count moves from `right` to `old`, and saving it won't make the
        // place exact.
        for (Counts *counts : {&inInventory, &inFile}) if (counts->right.erase(place)) counts->old.insert(place);
    }
    static void readByTerminal(int pieces) {
        const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO}), 1};
        sqlca.exec("INSERT INTO pda_ped_pedidos (ped_pk, num_albaran, alm_pk) VALUES (1, 'T', 1)");
        sqlca.exec("INSERT INTO pda_ped_articulos (ped_art_pk, ped_pk, art_pk, ped_art_cantidad) VALUES (1, 1, 1, ?)", pieces);
        DataStore read("dw_entrada_detalles_pda");
        read.retrieve({1, order.pk, order.alm});
        EXPECT_EQ(gnvo_pedidos->f_recibir_pda(1, order, read), 0);
    }
    static void readFile(int pieces) {
        nvo_importar service;
        DataStore lines("dw_importar_articulos");
        str_importacion delivery {.pro_pk = 2, .albaran = "F", .repetir = true};
        // One line for each piece: 3 pieces are three lines of the same article with a stock of 1.
        for (int line = 0; line < pieces; ++line)
            lines.row(lines.insertRow()).set("proa_ref", "CAM-10").set("proa_stock", 1).set("proa_precio", 5);
        service.f_revisar(lines, delivery);
        EXPECT_EQ(service.f_guardar(delivery, lines), 0);
    }

    void send() {
        // The warehouses are 1 and 2, so 3 - `from` is the other one.
        const long size = 1 + any(4), from = 1 + any(2), to = 3 - from;
        if (shelf[{size, from}] < 1) return;
        did = "sent";
        const ShopKey transfer {gnvo_pedidos->f_crearpedidos_cab({.estped_pk = TRASPASO_PENDIENTE, .pecab_alm = from}), from};
        gnvo_pedidos->f_crearpedidos_det(transfer, {{.proa_pk = gnvo_articulos->f_dame_proa_pk(1, TRASPASOS), .pedet_cant = 1,
                                                     .talla = {size, to}, .estped_pk = TRASPASO_PENDIENTE}});
        // A transfer has two halves. The goods leave the first warehouse here and reach the second
        // with f_recibir below, and the model follows each half. Size and warehouse are named in
        // both, so the two places stay exact if they were.
        EXPECT_EQ(gnvo_pedidos->f_restar_traspaso(transfer), 0);
        shelf[{size, from}] -= 1;
        DataStore lines("dw_casarpedido");
        lines.retrieve({transfer.pk, transfer.alm});
        lines.row(1).set("pedidos_det_pedet_cant_real", 1).set("estped_pk", RECIBIDO);
        EXPECT_EQ(gnvo_pedidos->f_recibir({.pedido = transfer}, lines), 0);
        shelf[{size, to}] += 1;
    }

    /// Sells what is left of a size, and orders no more of it.
    void sellOff() {
        did = "sold off";
        const long size = 1 + any(2), colour = 2 + any(2);
        sqlca.save([&] {
            // The last argument is 0 or 1, so a size may also come back into use. `shelf` doesn't
            // change, because the pieces still lie there.
            gnvo_articulos->f_poner_talla_activo(1, size, colour, any(2));
            // Switching a size changes which rows make up the article's stock, so the total is
            // summed again in the same save.
            nvo_stock().f_sumar_tallas(1);
        });
    }

    /// Counts a row of a list. Goods that lie without a size are counted into the sizes.
    void count(DataWindow &list, long row, const char *column, const Place &place, Counts &by) {
        // `contains` comes first because [] would add the place to the model. A row without a
        // known size counts as 0 pieces.
        const Decimal pieces = shelf.contains(place) ? shelf[place] : 0;
        // A number that already fits isn't typed, so it is no count either: it makes no place
        // exact, and an old count stays old.
        if (list.item(row, column) == pieces) return;
        edit(list, row, column, pieces.toString());
        // A new count includes the goods that have come since the last one, so the place moves
        // from `old` to `right`.
        if (shelf.contains(place)) by.right.insert(place);
        by.old.erase(place);
        ++counted;
    }
    void countInInventory() {
        did = "counted";
        show("w_inventario_multialmacen");
        const Place place = anywhere();
        const long row = inventory.dw_inventario.find(QString("tallas_talla_pk = %1 and tallas_talla_alm = %2")
                                                          .arg(place.first).arg(place.second));
        // `find` may come back without a row, for the list need not show each size. Nothing is
        // counted then.
        if (row > 0) count(inventory.dw_inventario, row, "tallas_stock", place, inInventory);
    }
    void saveInventory() {
        did = "saved the inventory";
        show("w_inventario_multialmacen");
        click(inventory.pb_1);
        saved(inInventory);
    }
    void countInFile() {
        did = "typed";
        show("w_articulos");
        const Place place = anywhere();
        DataWindow &list = file.tabpage_7.dw_2;
        const long row = list.find(QString("talla_pk = %1 and talla_alm = %2").arg(place.first).arg(place.second));
        if (row > 0) count(list, row, "talla_stock", place, inFile);
    }
    void saveFile() {
        did = "saved the article";
        show("w_articulos");
        click(file.cb_guardar);
        saved(inFile);
    }
    // Called after a window has saved. Its right counts make their places exact and its old ones
    // take that away again. The second matters with two windows: a place counted anew in the
    // article's window and saved there is exact, until the inventory saves an older count of it.
    void saved(Counts &counts) {
        exact.merge(counts.right);
        for (const Place &place : counts.old) exact.erase(place);
        // `merge` leaves behind what `exact` already had, so the rest has to be cleared here.
        counts = {};
    }

    std::mt19937 dice {7};
    // The stock at the start, which must be that of the test data: 12 pieces in the first
    // warehouse, none in the second.
    std::map<Place, Decimal> shelf {{{1, 1}, 3}, {{2, 1}, 4}, {{3, 1}, 3}, {{4, 1}, 2}, {{1, 2}, 0}, {{2, 2}, 0}, {{3, 2}, 0}, {{4, 2}, 0}};
    Counts inInventory, inFile;
    std::set<Place> exact;                       // places where the books have to say what is on the shelf
    const char *did = "";
    // Members are made in the order in which they are declared, so both windows are open when the
    // constructor's body runs.
    w_articulos &file = start<w_articulos>();
    w_inventario_multialmacen &inventory = start<w_inventario_multialmacen>();
};

TEST(Shelf, HoldsWhatTheBooksSayAfterAWeek) {
    for (const int setting : {TALLAS, VARIOS_ALMACENES}) kernel->f_set_descriptor(setting, "1");
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA')");
    sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (1, 2)");
    // The copies keep their talla_pk, so a size is known only by number and warehouse together.
    // The stock isn't copied.
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk) SELECT talla_pk, 2, art_pk, tipta_pk, color_pk"
               " FROM tallas WHERE talla_alm = 1");
    Staff staff;
    staff.work(400);
    staff.countAll();
    staff.expectTheSameEverywhere();
    // Without enough counts `exact` would stay nearly empty, and the run would pass with little
    // compared.
    EXPECT_GT(staff.counted, 40);
}
