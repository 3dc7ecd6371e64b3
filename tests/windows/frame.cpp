/*
 * Checks how a menu frame and the sheets inside it share size, focus, title, shortcut keys and
 * closing. The windows append a word to `happened` for their events; story() returns those words
 * in order and empties the log, so a bare story() drops what came before the step under test. The
 * frame shows a w_sheet from its own open(), so a test that starts the frame has one sheet already
 * and gets a second one from another class.
 */
#include "sample.h"
#include <QGuiApplication>
#include <QWindow>

using Frames = Story;

namespace {

class w_frame : public Frame {
public:
    w_frame() {
        setMenu(menu);
        m_tpv.clicked = [] { happened << "tpv"; };
        m_list.clicked = [] { happened << "list"; };
        m_user.clicked = [] { happened << "user"; };
        m_hidden.clicked = [] { happened << "hidden"; };
    }
    void resized(int type, int width, int height) override { happened << QString("resized%1").arg(type); room = {width, height}; }
    void open() override { happened << "open"; show("w_sheet"); }
    bool closequery() override { happened << "exit?"; return true; }

    Menu menu;
    // Items are built with their parent, so the order of declaration counts: `menu` first, then
    // the two headings, each before what hangs below it. m_user and m_hidden share F10, which lets
    // a test see who gets the key when the first is disabled.
    MenuItem m_sales {menu, "m_sales", {.text = "&Ventas"}}, m_tpv {m_sales, "m_tpv", {.text = "TPV\tAlt+F1", .shortcut = "Alt+F1"}},
             m_list {m_sales, "m_list", {.text = "Lista", .shortcut = "Alt+F4"}}, m_main {menu, "m_main", {.text = "Principal"}},
             m_user {m_main, "m_user", {.text = "Usuario", .shortcut = "F10"}},
             m_hidden {m_main, "m_hidden", {.shortcut = "F10", .visible = false}};
    QSize room;
};
const Opens<w_frame> frame_ {"w_frame"};

class w_sheet : public w_talking { public: w_sheet() { change({.kind = Kind::Sheet}); } };
// A class of its own, because showing a class that is already open brings its window to the front
// and makes no second one.
class w_sheet2 : public w_sheet {};
const Opens<w_sheet> sheet {"w_sheet"};
const Opens<w_sheet2> sheet2 {"w_sheet2"};

/// A sheet with a button that types a key.
class w_keypad : public w_sheet {
public:
    w_keypad() { key.clicked = [this] { type(Key(u'7'), "7"); }; }
    CommandButton key {*this, {.at = {860, 240, 120, 92}, .focusable = false}};
};
const Opens<w_keypad> keypad {"w_keypad"};

} // namespace

TEST_F(Frames, HaveTheirSizeBeforeTheirFirstSheetOpens) {
    screenSize(1024, 768);
    auto &f = start<w_frame>();
    EXPECT_EQ(story(), "resized2 open open activate code+");
    EXPECT_EQ(f.room.width(), unitsAcross(1024));
    EXPECT_GT(f.room.height(), unitsDown(640));
    EXPECT_LT(f.room.height(), unitsDown(768));
    const w_sheet &sheet = *opened<w_sheet>();
    EXPECT_EQ(pixelsAcross(sheet.cb_cancel.screenX() - sheet.cb_accept.screenX()), pixelsAcross(420)) << "as planned";
}

TEST_F(Frames, KnowTheirSheets) {
    auto &f = start<w_frame>();
    auto &second = start<w_sheet2>();
    EXPECT_EQ(f.activeSheet(), &second);
    EXPECT_EQ(f.firstSheet(), opened<w_sheet>());
    EXPECT_EQ(f.nextSheet(f.firstSheet()), &second);
    EXPECT_EQ(f.nextSheet(&second), nullptr);
    story();
    opened<w_sheet>()->toFront();
    EXPECT_EQ(story(), "deactivate activate");
    EXPECT_EQ(f.activeSheet(), opened<w_sheet>());
    f.arrange(Frame::Arrange::TileDown);
    EXPECT_LT(opened<w_sheet>()->y(), second.y());
}

TEST_F(Frames, LeaveTheFocusToSheetsWhoseKeysTakeNone) {
    start<w_frame>();
    auto &sheet = start<w_keypad>();
    sheet.sle_name.setText("old");
    sheet.sle_name.setFocus();
    // This selects all of "old", so the first 7 replaces it and the second is appended, giving
    // "77". The clicks must move neither focus nor selection for that.
    sheet.sle_name.selectText(1, 3);
    click(sheet.key);
    click(sheet.key);
    EXPECT_EQ(sheet.sle_name.text(), "77");
}

TEST_F(Frames, SheetsThatMaximiseThemselvesStaySo) {
    struct w_greedy : w_sheet { void activate() override { maximise(); } };
    struct w_greedier : w_greedy {};
    static const Opens<w_greedy> greedy {"w_greedy"};
    static const Opens<w_greedier> greedier {"w_greedier"};
    start<w_frame>();
    auto &first = start<w_greedy>();
    auto &second = start<w_greedier>();
    // The first window comes round twice, hence "77" in its box and "7" in the other's. Each
    // toFront() leads to an activate() that maximises the sheet again.
    for (w_greedy *sheet : {&first, static_cast<w_greedy *>(&second), &first}) {
        sheet->toFront();
        settle();
        EXPECT_TRUE(sheet->maximised());
        EXPECT_EQ(sheet->clientWidth(), frame()->areaWidth());
        EXPECT_EQ(sheet->focused(), &sheet->sle_code);
        keys("7");
    }
    second.leave();
    EXPECT_EQ(frame()->activeSheet(), &first);
    EXPECT_EQ(first.sle_code.text(), "77");
    EXPECT_EQ(second.sle_code.text(), "7");
}

TEST_F(Frames, GiveTheKeyboardBackWhenTheirMenuIsLeft) {
    start<w_frame>();
    w_sheet &sheet = *opened<w_sheet>();
    sheet.sle_name.setFocus();
    glanceAtMenu();
    keys("7");
    EXPECT_EQ(sheet.sle_name.text(), "7");
}

TEST_F(Frames, ShowTheirTitleWithTheSheetThatFillsThem) {
    auto &f = start<w_frame>();
    f.setTitle("Ana");
    for (w_sheet *sheet : {opened<w_sheet>(), static_cast<w_sheet *>(&start<w_sheet2>())}) {
        sheet->setTitle(sheet->name());
        sheet->maximise();
    }
    settle();
    f.setTitle("Luis");
    opened<w_sheet>()->toFront();
    settle();
    QStringList titles;
    for (const QWindow *window : QGuiApplication::topLevelWindows()) titles << window->title();
    EXPECT_TRUE(titles.contains("Luis - [w_sheet]")) << qPrintable(titles.join(", "));
}

TEST_F(Frames, RunMenuCommandsByTheirKeys) {
    auto &f = start<w_frame>();
    opened<w_sheet>()->toFront();
    // A refusing sheet logs that it was asked and stays open. If Alt+F4 closed the sheet instead
    // of running m_list, the story would show a closequery.
    opened<w_sheet>()->leaves = false;
    struct Case { std::function<void()> set; bool alt; Key key; const char *expected; };
    // The changes add up, since no row undoes its own. With m_user disabled, F10 passes to
    // m_hidden, which answers although it can't be seen; a disabled or hidden heading, however,
    // silences the items below it.
    const Case cases[] = {
        {[] {}, true, Key::F1, "tpv"},
        {[] {}, true, Key::F4, "list"},
        {[] {}, false, Key::F10, "user"},
        {[&] { f.m_user.setEnabled(false); }, false, Key::F10, "hidden"},
        {[&] { f.m_main.setEnabled(false); }, false, Key::F10, ""},
        {[&] { f.m_sales.setVisible(false); }, true, Key::F1, ""},
    };
    for (const Case &c : cases) {
        c.set();
        story();
        if (c.alt) pressAlt(c.key); else press(c.key);
        EXPECT_EQ(story(), c.expected) << int(c.key);
    }
}

TEST_F(Frames, CloseOneSheetWithADoubleClick) {
    start<w_frame>();
    auto &upper = start<w_sheet2>();
    // Both sheets fill the frame, so their cancel buttons lie in the same place. Once the first
    // press has closed the upper sheet, the second one falls on the button below and must do
    // nothing there.
    for (w_sheet *sheet : {opened<w_sheet>(), static_cast<w_sheet *>(&upper)}) sheet->maximise();
    settle();
    doubleClick(upper.cb_cancel);
    EXPECT_FALSE(opened<w_sheet2>());
    ASSERT_TRUE(opened<w_sheet>());
    click(opened<w_sheet>()->cb_cancel);
    EXPECT_FALSE(opened<w_sheet>()) << "a later click means what it meets";
}

TEST_F(Frames, CloseTheirSheetsOneByOne) {
    auto &f = start<w_frame>();
    start<w_sheet2>();
    start<w_talking>();                          // a window of its own
    // w_sheet2 closes before this sheet refuses, and the refusal keeps the frame and the separate
    // window open. The second leave() meets no refusal and takes them all.
    opened<w_sheet>()->leaves = false;
    story();
    f.leave();
    EXPECT_EQ(opened<w_sheet2>(), nullptr);
    EXPECT_TRUE(opened<w_sheet>() && opened<w_frame>() && opened<w_talking>()) << "one that refuses stops it";
    opened<w_sheet>()->leaves = true;
    f.leave();
    EXPECT_TRUE(openWindows().empty());
}
