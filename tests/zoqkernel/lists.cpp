/*
 * Drives uvo_dw_padre with simulated clicks and keys inside w_lineas, a small window defined here.
 * The window records what reaches it: acciones collects the rows that the list passes to
 * ue_accion, and pulsado counts presses of the default button. ShopList opens it for each test and
 * turns the chosen rows and the order of the rows into short strings. Tests set the list's options
 * before the input that these are to affect.
 */
#include "shop.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"

// What every list of the shop does with clicks, keys and headings.

class w_lineas : public w_raiz {
public:
    w_lineas();
    // Nothing is stored anywhere here, so a change is pending just while the field being edited
    // holds text that its column can't take. Asking has a side effect: text that fits is accepted.
    bool wf_cambios_pendientes() override { return !dw_1.acceptText(); }
    bool wf_guardar() override { return dw_1.acceptText(); }
    uvo_dw_padre  dw_1  {*this, {.at = {40, 40, 1600, 900}, .tab = 10, .vscroll = true}};
    CommandButton cb_ok {*this, {.at = {40, 1000, 400, 100}, .text = "OK", .tab = 20, .isDefault = true}};
    Cancelar      pb_1  {*this, {.at = {500, 1000, 400, 100}, .tab = 30}};
    QList<long> acciones;
    int pulsado = 0;
};
static const Opens<w_lineas> opens {"w_lineas"};

w_lineas::w_lineas() {
    change({.width = 1700, .height = 1300});
    // The columns are 1200 wide together and the three extra header items stand to the right of
    // them. Their names are near misses for a heading: words_t ends like one but has no column,
    // and price_todo begins with price_t.
    dw_1.create(R"(
        datawindow(processing=1)
        table(column=(name=art_total type=char(20)) column=(name=price type=decimal(2)))
        column(name=art_total label="Article" width=800 tabsequence=10)
        column(name=price label="Price" width=400 tabsequence=20)
        text(name=title text="Articles" band=header x=1210 y=0 width=100)
        text(name=words_t text="Words" band=header x=1320 y=0 width=100)
        compute(name=price_todo expression="price * 2" band=header x=1430 y=0 width=70)
    )");
    // Names and prices are both out of order, but sorting by either gives the same sequence, A1 to
    // E5. A test that has to tell the two apart must change a price first.
    dw_1.importText("C\t3\nA\t1\nE\t5\nB\t2\nD\t4\n");
    dw_1.ue_accion = [this](long fila) { acciones << fila; };
    cb_ok.clicked = [this] { ++pulsado; };
    pb_1.clicked = [this] { leave(); };
}

class ShopList : public testing::Test {
protected:
    // Has to stay above list, which is initialized from it.
    w_lineas &w = start<w_lineas>();
    uvo_dw_padre &list = w.dw_1;
    QString chosen() {
        QString rows;
        // nextSelected looks behind the given row and returns 0 at the end. Rows are strung
        // together as digits, so "245" means rows 2, 4 and 5; this works up to row 9.
        for (long row = 0; (row = list.nextSelected(row)) > 0;) rows += QString::number(row);
        return rows;
    }
    QString order() {
        QString names;
        for (Row row : list) names += row["art_total"].text();
        return names;
    }
};

TEST_F(ShopList, ShiftAndCtrlChooseSeveralRows) {
    list.il_multiseleccion = Choose::Several;
    // Each click builds on the one before. `from` is the row where a range starts: a plain or Ctrl
    // click moves it, even when Ctrl takes the row out, and Shift leaves it. So Shift on 2 after a
    // click on 5 gives 2 to 5, Ctrl on 3 takes out 3 and starts there, and Shift on 5 replaces the
    // choice with 3 to 5. Shift with Ctrl acts as Shift alone.
    const struct { long row; Modifiers with; const char *chosen; long from; } clicks[] = {
        {4, Modifiers::Shift, "4", 4},                           // the first click ever
        {5, Modifiers::None, "5", 5},
        {2, Modifiers::Shift, "2345", 5},
        {3, Modifiers::Ctrl, "245", 3},
        {5, Modifiers::Shift, "345", 3},
        {1, Modifiers::Ctrl, "1345", 1},
        {2, Modifiers::ShiftCtrl, "12", 1},
        {0, Modifiers::None, "12", 1},                           // a heading
    };
    for (const auto &c : clicks) {
        click(list, c.row, {}, c.with);
        EXPECT_EQ(chosen(), c.chosen);
        EXPECT_EQ(list.il_primera_multiseleccion, c.from);
    }
}

TEST_F(ShopList, AClickChoosesAsTheListAllows) {
    // Unless il_multiseleccion allows it, a click chooses nothing.
    click(list, 2);
    EXPECT_EQ(chosen(), "");
    list.il_multiseleccion = Choose::One;
    click(list, 2);
    // With Choose::One, Shift makes no range; row 4 takes the place of row 2.
    click(list, 4, {}, Modifiers::Shift);
    EXPECT_EQ(chosen(), "4");
    EXPECT_TRUE(w.acciones.isEmpty());
}

TEST_F(ShopList, ArrowsChooseTheRowTheyReachAndTellOfIt) {
    click(list, 3);
    press(Key::Down);
    EXPECT_EQ(chosen(), "");
    EXPECT_TRUE(w.acciones.isEmpty());
    list.ib_teclas_cursores = true;
    // The Down before has led to row 4, so these go to 3, 4 and 5. The third Down can't move but
    // reports 5 again; Left and Tab report nothing.
    for (Key key : {Key::Up, Key::Down, Key::Down, Key::Down, Key::Left, Key::Tab}) press(key);
    EXPECT_EQ(chosen(), "5");
    EXPECT_EQ(w.acciones, (QList<long> {3, 4, 5, 5}));
    press(Key::PageUp);
    EXPECT_EQ(chosen(), "1") << "what is highlighted is what buttons work on";
    list.reset();
    press(Key::Down);
    // PageUp and the Down in the emptied list have added one entry between them.
    EXPECT_EQ(w.acciones.mid(4), QList<long> {1});
}

TEST_F(ShopList, DownChoosesWhatHasTakenThePlaceOfAChosenRow) {
    list.il_multiseleccion = Choose::One;
    list.ib_teclas_cursores = true;
    click(list, 3, "price");
    // Row 0 means all rows. Row 3 stays the current one but is no longer highlighted, as when a
    // chosen row is gone and the next has moved up.
    list.selectRow(0, false);
    keys("5");
    press(Key::Down);
    keys("7");
    EXPECT_EQ(chosen(), "4") << "who types a number in each row goes on below";
    EXPECT_EQ(list.item(3, "price"), 5);
    // Without a field to type in, Down behaves differently: it first chooses the current row 3,
    // which isn't highlighted, and moves to 4 only the second time. Above, with a field open, it
    // went straight to 4.
    for (const char *column : {"art_total", "price"}) list.set(QString(column) + ".tabsequence", 0);
    click(list, 3);
    list.selectRow(0, false);
    for (const char *row : {"3", "4"}) {
        press(Key::Down);
        EXPECT_EQ(chosen(), row);
    }
}

TEST_F(ShopList, EnterMovesOnAsTabOrDoesNothing) {
    click(list, 5, "art_total");
    keys("\n");
    EXPECT_EQ(list.columnName(), "art_total");
    list.ib_enter_as_tab = true;
    keys("X\n");
    EXPECT_EQ(list.columnName(), "price");
    EXPECT_EQ(list.item(5, "art_total"), "X");
    // Neither Enter has reached the default button, with ib_enter_as_tab or without.
    EXPECT_EQ(w.pulsado, 0);
    // This is the last field of the last row, so the next stop is the control with the following
    // tab number.
    keys("\n");
    EXPECT_TRUE(w.cb_ok.hasFocus());
}

TEST_F(ShopList, EnterBelowTheLastRowTypesItsNumberAnew) {
    list.ib_enter_baja = true;
    click(list, 4, "price");
    // Enter stores the number and goes a row down. Below row 5 there is none, so the field stays
    // with its text selected and the 4 replaces the 2 instead of making 24; it is only typed so
    // far, and the row still holds 2.
    keys("1\n2\n4");
    EXPECT_EQ(list.item(4, "price"), 1);
    EXPECT_EQ(list.item(5, "price"), 2);
    EXPECT_EQ(list.text(), "4");
}

TEST_F(ShopList, HeadingsSortAndNothingElseDoes) {
    // With E at 0, sorting by price gives EABCD and can be told from sorting by name. The clicks
    // on title, words_t and price_todo change nothing, nor do they make the list forget its last
    // heading: the next price_t turns the order round.
    const struct { const char *clicked, *order; } clicks[] = {
        {"art_total_t", "ABCDE"}, {"art_total_t", "EDCBA"}, {"price_t", "EABCD"}, {"title", "EABCD"}, {"words_t", "EABCD"},
        {"price_todo", "EABCD"}, {"price_t", "DCBAE"}, {"art_total_t", "ABCDE"},
    };
    list.setItem(3, "price", 0);                 // E is the cheapest
    for (const auto &c : clicks) {
        doubleClick(list, 0, c.clicked);
        EXPECT_EQ(order(), c.order) << c.clicked;
    }
    list.ib_ordenable = false;
    doubleClick(list, 0, "price_t");
    doubleClick(list, 2, "price");
    EXPECT_EQ(order(), "ABCDE");
}

TEST_F(ShopList, AValueThatFitsNotIsToldOnceWithTheNameOfItsField) {
    // Tries to accept after each keystroke, which fails at once for the "x". That must stay silent
    // until Tab tries to leave the field.
    list.editchanged = [this](long, const QString &, const QString &) { list.acceptText(); };
    click(list, 1, "price");
    keys("x");                                   // whoever is still typing hears nothing
    answerMessage(1, "Price: «x»");
    press(Key::Tab);
    EXPECT_FALSE(list.acceptText()) << "a save asks again, and says no more";
    EXPECT_EQ(list.columnName(), "price");
    EXPECT_EQ(list.item(1, "price"), 3);
    // Silence lasts for one attempt; the next try to leave the field brings the message again.
    answerMessage(1, "Price: «x»");
    press(Key::Tab);
}

TEST_F(ShopList, AValueThatFitsNotHoldsNobodyWhoLeaves) {
    click(list, 1, "price");
    keys("x");
    // Two messages follow each other on Esc: wf_cambios_pendientes can't accept the "x", which
    // brings the question, and button 1 then calls wf_guardar, which fails for the same reason and
    // keeps the window open.
    answerMessage(1, idioma->getitem(10133));    // he wants to keep it, and hears only now that it can't stay
    answerMessage(1, "Price: «x»");
    press(Key::Esc);
    // Button 3 stays without saving; button 2 below gives the value up, and only then does the
    // window close.
    answerMessage(3, idioma->getitem(10133));
    click(w.pb_1);
    EXPECT_EQ(opened("w_lineas"), &w);
    answerMessage(2, idioma->getitem(10133));
    click(w.pb_1);
    EXPECT_FALSE(opened("w_lineas"));
}
