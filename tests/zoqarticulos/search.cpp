/*
 * Exercises the ways to find an article: the box in which a code is typed or scanned, the search
 * window w_buscaarticulo, and w_buscaarticulo2, which lists size rows instead of articles. The box
 * opens a search window and takes over the str_paso_ventana that it answers with, while
 * w_anfitrion stands in for a window that owns such a box and records its notices. Handlers set
 * with drive or answer have to be in place before the click or key that opens the window. With
 * BUSQUEDA_ABIERTA set, the size search is hidden after use and not closed, so state can carry
 * over from one search to the next.
 */
#include "shop.h"
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqarticulos/w_buscaarticulo2.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmain/w_main.h"

namespace {
/// A window with an article box, which writes down what that tells.
class w_anfitrion : public w_raiz {
public:
    w_anfitrion() {
        change({.width = 2500, .height = 700});
        // Notes one key for each notice, so a test can see both a notice too many and one that did
        // not come.
        uo_articulo.ue_clicked = [this] { told << QString::number(uo_articulo.get_pk()); };
    }
    uo_buscaarticulo uo_articulo {*this, {.at = {32, 32}, .tab = 10}, Where().add("art_escandallo = 0")};
    SingleLineEdit   sle_otro    {*this, {.at = {32, 300, 400, 92}, .tab = 20}};
    QStringList told;
};
const Opens<w_anfitrion> opens {"w_anfitrion"};
}

TEST(ArticleFinder, FollowsTheCodeThatIsTyped) {
    // Makes the reference of article 3 the beginning of 00002, so typing the longer code passes
    // through a full match that must not stick.
    sqlca.exec("UPDATE articulos SET art_ref = '0000' WHERE art_pk = 3");
    auto &w = start<w_anfitrion>();
    uo_buscaarticulo &box = w.uo_articulo;
    const QString prompt = box.sle_razonsocial.text();
    const struct { const char *code; long article; QString shown; } cases[] = {
        {"0000", 3, "CAFÉ CON LECHE"}, {"00002", 2, "CINTURÓN"}, {"000022", 0, "No se ha encontrado"}, {"2000000000015", 1, "CAMISETA"},
        {"00004", 0, "No se ha encontrado"},     // withdrawn
        {"", 0, prompt},
    };
    for (const auto &c : cases) {
        // Emptied first so that the next code is not typed behind the last one.
        box.sle_codigo.setText("");
        type(box.sle_codigo, c.code);
        EXPECT_EQ(box.get_pk(), c.article) << c.code;
        EXPECT_EQ(box.sle_razonsocial.text(), c.shown) << c.code;
    }
    EXPECT_TRUE(box.init("00002"));
    EXPECT_EQ(box.istr.pro_pk, 2);
    EXPECT_EQ(box.istr.iva, 21);
    EXPECT_EQ(box.istr.modelo, "CIN-20");
    // The filter given to the box asks for art_escandallo = 0, so a code that is right in itself
    // is now refused.
    sqlca.exec("UPDATE articulos SET art_escandallo = 1 WHERE art_pk = 3");
    EXPECT_FALSE(box.init("0000")) << "the window wants no composite ones";
    box.reset();
    EXPECT_EQ(box.sle_razonsocial.text(), prompt);
}

TEST(ArticleFinder, ReadsTheLabelOfASize) {
    kernel->f_set_descriptor(TALLAS, "1");
    uo_buscaarticulo &box = start<w_anfitrion>().uo_articulo;
    // Both labels lead to row 4, which is size 2 of article 1 in colour 3: 02, 00001, 03 in the
    // short one, and 002, 000001, 003 with a closing digit in the long one.
    for (const char *label : {"020000103", "0020000010038"}) {
        EXPECT_TRUE(box.init(label)) << label;
        EXPECT_EQ(box.istr.talla.pk, 4) << label;
    }
    EXPECT_FALSE(box.init("020000203")) << "no belt has that size";
}

TEST(ArticleFinder, TellsOnlyWhatTheUserDoes) {
    auto &w = start<w_anfitrion>();
    uo_buscaarticulo &box = w.uo_articulo;
    // Filled by the program, not by the user, so nothing may be told. Passing through the field
    // unchanged and leaving the search without a choice must be silent too.
    box.init("00002");
    click(box.sle_codigo);
    click(w.sle_otro);
    answer("w_buscaarticulo");
    click(box.cb_buscar);
    EXPECT_EQ(w.told.join(' '), "") << "left without a choice";
    EXPECT_EQ(box.get_pk(), 2);

    type(box.sle_codigo, "x");
    drive("w_buscaarticulo", [](Window &search) {
        // The stray x in the box does not narrow the list. The first Enter then searches for cin
        // and the second takes the article found.
        EXPECT_EQ(static_cast<w_buscaarticulo &>(search).dw_listadoarticulos.rowCount(), 3);
        keys("cin\n\n");
    });
    press(Key::F9);
    click(w.sle_otro);
    type(box.sle_codigo, "00003");
    click(w.sle_otro);
    // The choice from the search is told once, not again when the box is left; the typed code is
    // told on leaving.
    EXPECT_EQ(w.told.join(' '), "2 3");
}

// Gives the keys in the order shown, so comparisons check the sorting as well as the selection.
static QString found(w_buscaarticulo &w) {
    QStringList references;
    for (Row row : w.dw_listadoarticulos) references << QString::number(row["art_pk"].toLong());
    return references.join(' ');
}

TEST(ArticleSearch, ShowsWhatIsTypedSoFar) {
    sqlca.exec("INSERT INTO articulos (art_pk, art_ref, art_desc, famart_pk, art_stock_actual) VALUES (10, 'CIN', 'BOLSO', NULL, 0),"
               " (11, '00011', 'MINI CINTURÓN D''OR', 2, -1), (12, '100%', 'CINTA', 3, 4)");
    auto &w = start<w_buscaarticulo>();
    // Words may stand in any order and without accents: " or  cinturon " finds only MINI CINTURÓN
    // D'OR. A name search ignores references, so article 10 with reference CIN does not answer to
    // cin. A percent sign in the reference works as a wildcard: 00% also finds 00011. The stock
    // box drops article 11, which stands at -1.
    const struct { const char *name, *reference; bool inStock; const char *found; } cases[] = {
        {"", "", false, "10 3 1 12 2 11"},
        {"cin", "", false, "12 2 11"},        // first what begins with it
        {" or  cinturon ", "", false, "11"}, {"d'or", "", false, "11"},
        {"cin", "0", false, "12 2 11"}, {"cin", "001", false, "11"}, {"", "00%", false, "3 1 12 2 11"},
        {"c", "", true, "3 1 12 2"}, {"gorra", "", false, ""},             // withdrawn
    };
    for (const auto &c : cases) {
        // Clears the texts and the stock box of the case before.
        press(Key::F5);
        type(w.sle_nombre, c.name);
        type(w.sle_ref, c.reference);
        if (c.inStock) click(w.cbx_1);
        // The search runs from a timer while somebody types; calling it directly spares the test
        // the wait.
        w.timer();
        EXPECT_EQ(found(w), c.found) << c.name << "/" << c.reference;
    }
    press(Key::F5);
    w.uo_1.f_find_desc("ROPA");
    press(Key::F6);
    EXPECT_EQ(found(w), "1 2 11");
}

TEST(ArticleSearch, ShowsTheFirstOfManyAndTheExactOneAmongThem) {
    // Uses MariaDB's sequence tables to make 1500 articles, more than the 1000 rows that the list
    // will take.
    sqlca.exec("INSERT INTO articulos (art_pk, art_ref, art_desc, famart_pk) SELECT seq, seq, CONCAT('CAMISA ', seq), 2"
               " FROM seq_100001_to_101500");
    // By name this one sorts last and would fall outside the first 1000. A reference equal to the
    // typed text has to bring it to the top.
    sqlca.exec("UPDATE articulos SET art_ref = 'CAMISA' WHERE art_pk = 101500");
    auto &w = start<w_buscaarticulo>();
    keys("camisa");
    w.timer();
    EXPECT_EQ(w.dw_listadoarticulos.rowCount(), 1000);
    EXPECT_EQ(w.dw_listadoarticulos.item(1, "art_pk"), 101500);
}

TEST(ArticleSearch, NeedsNoMouse) {
    auto &w = start<w_buscaarticulo>();
    // The first Enter searches and the second would choose, but with nothing found the cursor
    // stays in the name for another try.
    keys("zzz\n\n");
    EXPECT_TRUE(w.sle_nombre.hasFocus());
    press(Key::F5);
    keys("c");
    // Pressed before the timer has run, so Down itself has to start the search; it stops on the
    // first row, CAFÉ CON LECHE.
    press(Key::Down);                            // the list has not been seen yet
    EXPECT_EQ(w.dw_listadoarticulos.item(w.dw_listadoarticulos.currentRow(), "art_pk"), 3);
    press(Key::Down);
    // A character typed in the list goes to the name field and replaces the old text, giving 2 and
    // not c2.
    keys("2");
    EXPECT_EQ(w.sle_nombre.text(), "2") << "another search";
    press(Key::F6);
    keys("c");
    EXPECT_EQ(w.sle_nombre.text(), "c") << "and one more";
    press(Key::F5);
    // After F5 the list is already there with its first row current, so two presses reach the
    // third row.
    press(Key::Down);
    press(Key::Down);
    press(Key::Enter);
    const Reply answer = answerOf(w);
    const auto *article = answer.as<str_paso_ventana>();
    ASSERT_TRUE(article);
    EXPECT_EQ(article->pk, 2) << "the last one";
    EXPECT_EQ(article->referencia, "00002");
    EXPECT_EQ(article->pro_pk, 2);
    EXPECT_EQ(article->pvp, Decimal("24.2"));
    EXPECT_EQ(article->iva, 21);

    auto &mouse = start<w_buscaarticulo>();
    // The first double click on the heading sorts upwards, the second downwards.
    for (int n = 0; n < 2; ++n) doubleClick(mouse.dw_listadoarticulos, 0, "compute_1_t");         // down from Z
    EXPECT_EQ(found(mouse), "2 1 3");
    doubleClick(mouse.dw_listadoarticulos, 1);
    EXPECT_EQ(answerOf(mouse).as<str_paso_ventana>()->pk, 2);

    auto &nobody = start<w_buscaarticulo>();
    press(Key::Esc);
    // Leaving with Esc gives an empty reply, which tests as false.
    EXPECT_FALSE(answerOf(nobody));
}

class SizeSearch : public testing::Test {
protected:
    SizeSearch() {
        kernel->f_set_descriptor(TALLAS, "1");
        sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA')");
        // Size rows 1 and 2 also exist in warehouse 2, one empty and one with 9 pieces, to tell
        // the stock filter and the warehouse filter apart. Row 5 is out of use and must stay
        // hidden.
        sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock, talla_activo_sn) VALUES"
                   " (1, 2, 1, 1, 2, 0, 1), (2, 2, 1, 2, 2, 9, 1), (5, 1, 1, 2, 1, 0, 0)");
        sqlca.exec("UPDATE articulos SET art_etiqueta = 'VERANO' WHERE art_pk = 1");
    }
    /// Size rows with their warehouses.
    static QString found(w_buscaarticulo2 &w) {
        QStringList sizes;
        for (Row row : w.dw_listadoarticulos) sizes << row["talla_pk"].text() + '/' + row["talla_alm"].text();
        return sizes.join(' ');
    }
};

TEST_F(SizeSearch, ShowsTheSizesOfThisShopOrAll) {
    auto &w = start<w_buscaarticulo2>();
    EXPECT_EQ(found(w), "1/1 2/1 3/1 4/1") << "no inactive ones, and nothing without size rows";
    // Lifts the limit to this shop. The words may then match different fields: verano is on the
    // label and 0001 in the reference.
    press(Key::F5);
    keys("verano 0001\n");
    EXPECT_EQ(found(w), "1/1 2/1 3/1 4/1 1/2 2/2");
    click(w.cbx_1);
    EXPECT_EQ(found(w), "1/1 2/1 3/1 4/1 2/2");
}

TEST_F(SizeSearch, GivesTheChosenSizeToTheBox) {
    uo_buscaarticulo &box = start<w_anfitrion>().uo_articulo;
    // The same steps must give the same result whether the window is made anew or kept.
    for (const char *kept : {"0", "1"}) {        // between searches
        kernel->f_set_descriptor(BUSQUEDA_ABIERTA, kept);
        for (int search = 1; search <= 2; ++search) {
            drive("w_buscaarticulo2", [&](Window &window) {
                EXPECT_EQ(found(static_cast<w_buscaarticulo2 &>(window)), "1/1 2/1 3/1 4/1");
                press(Key::Down);
                // A kept window has to begin at its first row again: one Down gives size 2 and two
                // give size 3, which is search + 1. Had it stayed on the old row, the second
                // search would go too far.
                if (search == 2) press(Key::Down);
                press(Key::Enter);
            });
            click(box.cb_buscar);
            EXPECT_EQ(box.istr.talla, (ShopKey {search + 1, 1}));
        }
        EXPECT_EQ(box.sle_razonsocial.text(), "CAMISETA  S  AZUL");
        drive("w_buscaarticulo2", [&](Window &) { press(Key::Esc); });
        click(box.cb_buscar);
        // Esc leaves the earlier choice in the box.
        EXPECT_EQ(box.istr.talla.pk, 3);
        EXPECT_EQ(bool(opened<w_buscaarticulo2>()), *kept == '1');
    }
    // Esc only hides a kept window; leave() really closes it.
    opened<w_buscaarticulo2>()->leave();
    EXPECT_FALSE(opened<w_buscaarticulo2>()) << "the program could not end";
}

TEST_F(SizeSearch, KeptOpenWaitsBehindTheFrameFromTheBeginning) {
    kernel->f_set_descriptor(BUSQUEDA_ABIERTA, "1");
    start<w_main>();
    // Remembered to prove below that the search shows this very window and not a second one.
    const Window *ready = opened<w_buscaarticulo2>();
    ASSERT_TRUE(ready);
    EXPECT_FALSE(ready->visible());
    drive("w_buscaarticulo2", [&](Window &window) {
        EXPECT_EQ(&window, ready);
        press(Key::Down);
        press(Key::Enter);
    });
    EXPECT_EQ(ask("w_buscaarticulo2").as<str_paso_ventana>()->talla.pk, 2);
}

TEST_F(SizeSearch, KeptOpenForgetsWhatTheLastOneAskedFor) {
    kernel->f_set_descriptor(BUSQUEDA_ABIERTA, "1");
    // The filter of the first search matches no size. Neither an empty Where nor no argument at
    // all may inherit it, so both see the four sizes again.
    const std::pair<Any, int> searches[] = {{Where().add("art_escandallo = 1"), 0}, {Where(), 4}, {Any(), 4}};
    for (const auto &[filter, sizes] : searches) {
        drive("w_buscaarticulo2", [&](Window &window) {
            EXPECT_EQ(static_cast<w_buscaarticulo2 &>(window).dw_listadoarticulos.rowCount(), sizes);
            press(Key::Esc);
        });
        ask("w_buscaarticulo2", filter);
    }
}

TEST_F(SizeSearch, AsksAnotherShopToKeepAnArticle) {
    kernel->f_set_descriptor(PETICIONES, "1");
    auto &w = start<w_buscaarticulo2>();
    // Asking is possible only with a row of another shop chosen, hence F5 and the row of warehouse
    // 2 below.
    EXPECT_FALSE(w.pb_1.enabled());
    press(Key::F5);
    click(w.dw_listadoarticulos, w.dw_listadoarticulos.find("talla_pk = 2 and talla_alm = 2"));
    // Clicked twice in haste, the button must still make a single request.
    doubleClick(w.pb_1);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM reservas"), 1);
    EXPECT_TRUE(w.st_5.visible());
    const Selected asked = sqlca.select("SELECT reserva_ref, reserva_art, reserva_cant, reserva_desde, reserva_hasta, reserva_estado"
                                        " FROM reservas");
    EXPECT_EQ(asked[0], "CAM-10");
    // reserva_art holds the key of the size, 2, and not that of the article, 1. The request goes
    // from shop 1 to shop 2 for one piece.
    for (const auto &[column, value] : {std::pair {1, 2}, {2, 1}, {3, 1}, {4, 2}, {5, 1}}) EXPECT_EQ(asked[column], value) << column;
}
