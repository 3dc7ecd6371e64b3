/*
 * Runs the supplier search and the box that uses it against rows inserted into the database. The
 * first test fills three filters and compares the keys listed; the second puts the box into a
 * small window that logs what it reports. Answers for dialogs are queued before the click that
 * opens them.
 */
#include "shop.h"
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqproveedores/w_buscaproveedor.h"

TEST(SupplierSearch, AnswersWithTheActiveSupplierThatFits) {
    sqlca.exec("INSERT INTO proveedores (pro_pk, pro_nombre, pro_cif, pro_poblacion, pro_activo_sn) VALUES"
               " (12, 'LANAS O''NEILL', 'B12-0000012345', 'RONDA', 1), (13, 'LANAS VIEJAS', 'B13', 'RONDA', 0),"
               " (14, 'HILOS', 'B14', 'RONDA', 1)");
    // Filters combine with AND, so "lanas" with "b14" finds nothing. Case and hyphens don't count:
    // B-120000012345 and B12-0000012345 both reduce to B120000012345. Town alone gives 14 before
    // 12, HILOS before LANAS.
    const struct { const char *name, *tax, *town; QString found; } cases[] = {
        {"lanas", "", "", "12"}, {"o'n", "b1", "", "12"}, {"", "", "ronda", "14 12"}, {"lanas", "b14", "", ""},
        {"", "B-120000012345", "", "12"},
    };
    auto &w = start<w_buscaproveedor>();
    for (const auto &c : cases) {
        press(Key::F5);
        // Two suppliers already there plus 12 and 14; the inactive 13 is left out.
        EXPECT_EQ(w.dw_listado.rowCount(), 4);
        type(w.sle_nombre, c.name);
        type(w.sle_cif, c.tax);
        type(w.sle_poblacion, c.town);
        press(Key::F6);
        QStringList found;
        for (const Row row : w.dw_listado) found << row["pro_pk"].text();
        EXPECT_EQ(found.join(' '), c.found);
    }
    press(Key::F5);
    keys("lanas\n\n");
    EXPECT_EQ(answerOf(w).number(), 12);
}

namespace {
class w_pedido : public w_raiz {
public:
    w_pedido() {
        change({.width = 2500, .height = 700});
        uo_1.modified = [this] { told << QString::number(uo_1.get_pk()); };
    }
    uo_buscaproveedor uo_1     {*this, {.at = {32, 32}, .tab = 10}};
    SingleLineEdit    sle_otro {*this, {.at = {32, 300, 400, 92}, .tab = 20}};
    QStringList told;
};
const Opens<w_pedido> opens {"w_pedido"};
}

TEST(SupplierBox, ShowsWhoIsMeantAndTellsWhatTheUserDoes) {
    sqlca.exec("INSERT INTO proveedores (pro_pk, pro_nombre, pro_activo_sn) VALUES (3, 'VIEJO', 0)");
    auto &w = start<w_pedido>();
    uo_buscaproveedor &box = w.uo_1;
    const QString prompt = box.sle_razonsocial.text();
    // Supplier 3 exists but is inactive, so it is treated like the unknown code "x": key 0. An
    // empty code brings back the prompt instead of the error.
    const struct { const char *code; long supplier; QString shown; } cases[] = {
        {"2", 2, "TEXTILES LEVANTE, S.A."}, {"3", 0, "No se ha encontrado"}, {"x", 0, "No se ha encontrado"}, {"", 0, prompt},
    };
    for (const auto &c : cases) {
        box.sle_codigo.setText("");
        type(box.sle_codigo, c.code);
        EXPECT_EQ(box.get_pk(), c.supplier) << c.code;
        EXPECT_EQ(box.sle_razonsocial.text(), c.shown) << c.code;
    }
    // The loop above has logged its own changes. From here init and a dialog left without an
    // answer must log nothing.
    w.told.clear();
    EXPECT_TRUE(box.init(1));
    click(w.sle_otro);
    answer("w_buscaproveedor");
    click(box.cb_buscar);
    EXPECT_EQ(box.get_pk(), 1);
    EXPECT_EQ(w.told.join(' '), "");
    answer("w_buscaproveedor", 2);
    click(box.cb_buscar);
    type(box.sle_codigo, "1\n");
    EXPECT_EQ(w.told.join(' '), "2 1");
}
