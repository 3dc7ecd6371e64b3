/*
 * Types, clicks and scrolls in a list of a hundred rows and checks its cells, its focus and the
 * order of its events. Typed text stays in the field first, with editchanged told along the way;
 * when the field is left, itemchanged may accept or refuse it, and only then does it reach the
 * row. The window's scripts write their events through tell() into happened, and story() reads and
 * empties that record, so tests also call it just to discard earlier events. Two numbers in the
 * window steer what the scripts answer.
 */
#include "sample.h"
#include "windows/datawindow.h"
#include <QImage>
#include <QTemporaryDir>

/// A list that can be typed into, and tells all its events.
class w_lines : public Window {
public:
    w_lines();
    SingleLineEdit sle_before {*this, {.at = {40, 40, 800, 92}, .tab = 10}};
    DataWindow     dw_lines   {*this, {.at = {40, 160, 2400, 900}, .tab = 20}};
    SingleLineEdit sle_after  {*this, {.at = {40, 1100, 800, 92}, .tab = 30}};
    // Rows count from 1, so 0 refuses none. The answer goes back from itemchanged: 0 accepts the
    // value, 1 refuses it and keeps the user in the field, 2 refuses it and lets the user go on
    // with the old value.
    long refusesRow = 0, answer = 0;
};
static const Opens<w_lines> opens {"w_lines"};

// In the values of kind a tab parts the shown text from the stored number and a slash ends the
// entry, so the tabs must survive editing. The computed field has no tabsequence and can't be
// typed into.
static const QString layout = R"layout(
datawindow(processing=1)
table(column=(name=name type=char(12)) column=(name=price type=decimal(2)) column=(name=day type=date) column=(name=active type=long)
      column=(name=kind type=long values="Small	1/Large	2/"))
column(name=name label="Name" width=600 tabsequence=10)
column(name=price label="Price" width=400 tabsequence=20 alignment=right editmask.mask="###,##0.00")
column(name=day label="Day" width=400 tabsequence=30)
column(name=active label="Active" width=200 tabsequence=40 checkbox.on=1 checkbox.off=0)
column(name=kind label="Kind" width=400 tabsequence=50 ddlb.limit=0)
compute(name=double label="Double" width=300 expression="price * 2")
)layout";

// The comma appears only where something follows the row: "row(3)", but "item(3,price)".
static void tell(const char *event, long row, const QString &more = {}) {
    happened << QString("%1(%2%3%4)").arg(event).arg(row).arg(more.isEmpty() ? "" : ",", more);
}

w_lines::w_lines() {
    change({.width = 2600, .height = 1400});
    // The columns must exist before rows are filled. Row n gets the name "row n" and the price n,
    // on which the numbers in the tests rest.
    dw_lines.create(layout);
    for (int i = 1; i <= 100; ++i)
        dw_lines.row(dw_lines.insertRow()).set("name", QString("row %1").arg(i)).set("price", i).set("active", 0).set("kind", 1);
    dw_lines.clicked = [](long row, const QString &object) { tell("clicked", row, object); };
    dw_lines.doubleclicked = [](long row, const QString &object) { tell("doubleclicked", row, object); };
    dw_lines.rowfocuschanging = [this](long, long to) { tell("changing", to); return to == refusesRow ? 1 : 0; };
    dw_lines.rowfocuschanged = [](long row) { tell("row", row); };
    dw_lines.itemfocuschanged = [](long row, const QString &column) { tell("item", row, column); };
    dw_lines.itemchanged = [this](long row, const QString &column, const QString &data) {
        tell("changed", row, column + '=' + data);
        return answer;
    };
    dw_lines.itemerror = [](long row, const QString &column, const QString &data) { tell("error", row, column + '=' + data); return 1; };
    dw_lines.editchanged = [](long row, const QString &column, const QString &data) { tell("typed", row, column + '=' + data); };
}

class List : public Story {
protected:
    w_lines &window = start<w_lines>();
    DataWindow &list = window.dw_lines;
    // Runs after the window has been started, and throws away what was told while it opened.
    List() { happened.clear(); }
};

TEST_F(List, AClickFindsItsRowCurrent) {
    click(list, 3, "price");
    // The current row and field are settled before clicked is told, so a script for the click
    // finds them in place. A click on a heading has row 0 and moves nothing.
    EXPECT_EQ(story(), "changing(3) row(3) item(3,price) clicked(3,price)");
    click(list, 3, "name");
    EXPECT_EQ(story(), "item(3,name) clicked(3,name)");
    click(list, 0, "price_t");
    EXPECT_EQ(story(), "clicked(0,price_t)");
    doubleClick(list, 4, "double");
    // The computed field can't take the focus, so the row changes and the column stays at name.
    EXPECT_EQ(story(), "changing(4) row(4) item(4,name) clicked(4,double) doubleclicked(4,double)");
    window.refusesRow = 5;
    click(list, 5, "name");
    // Where the row is refused, the click itself isn't told either.
    EXPECT_EQ(story(), "changing(5)");
    EXPECT_EQ(list.currentRow(), 4);
}

TEST_F(List, WhatIsTypedReachesItsRowWhenTheFieldIsLeft) {
    click(list, 2, "price");
    story();
    keys("12,5");
    // The comma changes no value and tells nothing. The data comes with a point, whatever the user
    // typed.
    EXPECT_EQ(story(), "typed(2,price=1) typed(2,price=12) typed(2,price=12.5)");
    EXPECT_EQ(list.item(2, "price"), 2);
    keys("\t");
    EXPECT_EQ(story(), "changed(2,price=12.5) item(2,day)");
    EXPECT_EQ(list.item(2, "double"), 25);
    click(list, 3, "price");
    keys("7");
    window.sle_after.setFocus();                 // moves the focus by code, as a script does
    EXPECT_EQ(list.item(3, "price"), 7);
}

TEST_F(List, WhateverLeadsToANumberTheNextOneReplacesIt) {
    // Each way follows a fresh click into the price of row 2 and must leave the whole number
    // marked, so that 8,5 replaces it.
    const std::pair<const char *, std::function<void()>> ways[] = {
        {"a click", [] {}},
        {"a click on what has been typed", [&] { keys("5"); click(list, 2, "price"); }},
        {"a click beside the fields", [&] { click(list, 2, "double"); }},
        {"a script that leads there", [&] { keys("5"); list.setColumn("price"); }},
        {"a script that gives the list its focus", [&] { list.setFocus(); }},
        {"a value that comes from elsewhere", [&] { list.setItem(2, "price", 3); }},
        {"a message", [&] {
            keys("5");
            drive("message", [](Window &) { press(Key::Enter); });
            message("Precio", "¿Seguro?");
        }},
    };
    for (const auto &[what, lead] : ways) {
        click(list, 2, "name");
        click(list, 2, "price");
        lead();
        keys("8,5");
        EXPECT_EQ(list.text(), "8,50") << what;
    }
}

TEST_F(List, AnArrowWithoutAFurtherRowEndsANumberButNoText) {
    // Up in the first row and Down in the last lead nowhere. The number is stored all the same and
    // the next one replaces it, while text goes on: "TAZA" and " ROJA" make nine of the twelve
    // characters that fit.
    for (const auto &[row, arrow] : {std::pair {1, Key::Up}, {100, Key::Down}}) {
        list.scrollToRow(row);
        click(list, row, "price");
        keys("10");
        press(arrow);
        EXPECT_EQ(list.item(row, "price"), 10);
        keys("11");
        EXPECT_EQ(list.text(), "11,00");
        click(list, row, "name");
        keys("TAZA");
        press(arrow);
        keys(" ROJA");
        EXPECT_EQ(list.text(), "TAZA ROJA");
    }
    click(list, 100, "price");
    window.answer = 1;
    keys("12");
    press(Key::Down);
    EXPECT_EQ(list.text(), "12,00") << "what a script refuses stays to be put right";
    // The 11 was stored in the loop, when the click on the name left the price.
    EXPECT_EQ(list.item(100, "price"), 11);
}

TEST_F(List, WhatIsBeingTypedStaysAsItIs) {
    click(list, 2, "price");
    keys("1");
    // Neither a click beside the fields nor a focus set anew ends a number that is half typed, so
    // the 2 joins the 1.
    click(list, 2, "double");
    list.setFocus();
    keys("2");
    EXPECT_EQ(list.text(), "12,00");
    click(list, 2, "price");
    click(list, 2, "price");                     // the second click sets the caret
    keys("3");
    // With the caret set, the 3 joins 12,00 and makes six characters; where exactly the caret fell
    // is left open.
    EXPECT_EQ(list.text().size(), 6) << list.text().toStdString();
}

TEST_F(List, NothingIsTypedIntoAColumnWithoutWidth) {
    list.set("price.width", 0);
    click(list, 2, "name");
    keys("\t");
    EXPECT_EQ(list.columnName(), "day");
}

TEST_F(List, TextThatFitsNoValueStays) {
    click(list, 1, "day");
    // 31 alone gives 31/00/0000, which is no date. Neither another row nor another control gets
    // the focus, the cell stays empty, and the missing digits 122026 complete the entry.
    keys("31");
    story();
    press(Key::Down);
    EXPECT_EQ(story(), "error(1,day=31/00/0000)");
    EXPECT_EQ(list.currentRow(), 1);
    click(window.sle_after);
    EXPECT_TRUE(list.hasFocus());
    EXPECT_TRUE(list.item(1, "day").isNull());
    keys("122026\t");
    EXPECT_EQ(list.item(1, "day").text(), "31/12/2026");
}

static bool showsRed(Window &window) {
    const QTemporaryDir folder;
    const QString file = folder.filePath("window.png");
    EXPECT_TRUE(savePicture(window, file));
    // The image is read while the temporary folder still exists; it is removed when the function
    // returns. If the picture couldn't be saved, the image has no size, the loops don't run and
    // the answer is false.
    const QImage seen(file);
    for (int y = 0; y < seen.height(); ++y)
        for (int x = 0; x < seen.width(); ++x)
            if (const QColor dot = seen.pixelColor(x, y); dot.red() > 200 && dot.green() < 80 && dot.blue() < 80) return true;
    return false;
}

TEST_F(List, AScriptMayRefuseAValue) {
    click(list, 1, "name");
    window.answer = 1;
    keys("a");
    EXPECT_FALSE(showsRed(window));
    keys("\t");
    EXPECT_EQ(list.columnName(), "name");
    EXPECT_EQ(list.text(), "a");
    EXPECT_TRUE(showsRed(window)) << "one sees what is wrong";
    EXPECT_EQ(list.item(1, "name"), "row 1");
    window.answer = 2;
    keys("\t");
    EXPECT_EQ(list.columnName(), "price");
    EXPECT_EQ(list.item(1, "name"), "row 1");
}

TEST_F(List, TellsOfANumberThatIsTypedThoughItStandsThereAlready) {
    // Sets the count of changes to nothing, so that the 0 further down speaks of this test only.
    list.resetUpdate();
    click(list, 2, "price");
    list.selectText(1, 9);
    story();
    keys("2\t");
    // The user typed a number, so itemchanged is told even though it equals the stored 2; the row
    // doesn't count as changed.
    EXPECT_EQ(story(), "typed(2,price=2) changed(2,price=2) item(2,day)");
    EXPECT_EQ(list.changedCount(), 0);
    click(list, 3, "price");
    keys("7");
    // Code restores the stored value 3 before the field is left, and then no change is told.
    list.setText("3,00");                        // a scanned code fell into it, and is taken out again
    story();
    keys("\t");
    EXPECT_EQ(story(), "item(3,day)");
}

TEST_F(List, WholeNumbersEndAtTheComma) {
    list.create("datawindow(processing=1)\ntable(column=(name=pieces type=long))\ncolumn(name=pieces tabsequence=10)");
    list.insertRow();
    click(list, 1, "pieces");
    keys("7,5");
    EXPECT_TRUE(list.acceptText());
    EXPECT_EQ(list.item(1, "pieces"), 7);
}

TEST_F(List, AcceptingAtEachKeyKeepsWhatIsTyped) {
    // Stores the text from within the event of each key. The field must keep its text and caret,
    // or the next letter would replace the earlier ones.
    list.editchanged = [this](long, const QString &, const QString &) { list.acceptText(); };
    click(list, 1, "name");
    keys("abc");
    EXPECT_EQ(list.text(), "abc");
    EXPECT_EQ(list.item(1, "name"), "abc");
    keys("defghijklmnopq");
    EXPECT_EQ(list.item(1, "name"), "abcdefghijkl");     // cut to the length of its column
}

TEST_F(List, TypingGoesOnWhileRowsComeAndGo) {
    click(list, 2, "name");
    keys("ab");
    // The row being typed into moves from 2 to 3, and back to 2 when the row above it goes. The
    // text must follow its row, not its number.
    list.insertRow(1);
    list.insertRow(0);
    list.deleteRow(2);
    list.setSort("price D");
    list.setFilter("price > 1");
    EXPECT_EQ(list.text(), "ab");
    // Moves the rows while the value is on its way, and "abc" must still land in the row whose
    // price is 2.
    list.itemchanged = [this] { list.insertRow(1); return 0; };  // a script that adds a line above
    keys("c\t");
    const long row = list.find("price = 2");
    EXPECT_EQ(list.item(row, "name"), "abc");
    EXPECT_EQ(list.find("name = 'abc'"), row);
    EXPECT_EQ(list.currentRow(), row);

    // The row vanishes before its value is stored; the text must then be dropped and not fall into
    // a neighbour.
    list.itemchanged = [this] { list.deleteRow(list.currentRow()); return 0; };
    click(list, 5, "name");
    keys("gone\t");
    EXPECT_EQ(list.find("name = 'gone'"), 0);
}

TEST_F(List, KeysMoveThroughRowsAndFields) {
    type(window.sle_before, "\t");
    EXPECT_TRUE(list.hasFocus());
    EXPECT_EQ(list.columnName(), "name");
    press(Key::Down);
    press(Key::Down);
    EXPECT_EQ(list.currentRow(), 3);
    press(Key::Up);
    EXPECT_EQ(list.currentRow(), 2);
    press(Key::PageDown);
    EXPECT_GT(list.currentRow(), 5);
    EXPECT_GT(list.firstVisibleRow(), 1);
    press(Key::End, Modifiers::Ctrl);
    EXPECT_EQ(list.currentRow(), 100);
    // Going back from the first field of row 100 leads to the last field of row 99. Five tabs then
    // pass name, price, day and active and reach kind in row 100; the sixth finds no further field
    // and leaves the list.
    press(Key::Tab, Modifiers::Shift);
    EXPECT_EQ(list.currentRow(), 99);
    EXPECT_EQ(list.columnName(), "kind");
    keys("\t\t\t\t\t");
    EXPECT_EQ(list.columnName(), "kind");
    keys("\t");
    EXPECT_TRUE(window.sle_after.hasFocus());
}

TEST_F(List, AScriptLeadsToARowWithItsNeighbours) {
    list.scrollToRow(50);
    EXPECT_EQ(list.currentRow(), 50);
    const long first = list.firstVisibleRow();
    for (const long beside : {48, 52}) list.scrollToRow(beside);
    EXPECT_EQ(list.firstVisibleRow(), first) << "they were in sight already";
    list.scrollToRow(first);
    // One row above the first visible one moves the view by just that row, where a far target such
    // as 100 moves it altogether.
    list.scrollToRow(first - 1);                 // the next one isn't far: the others stay nearly where they are
    EXPECT_EQ(list.firstVisibleRow(), first - 1);
    list.scrollToRow(100);
    EXPECT_GT(list.firstVisibleRow(), 80);
    list.scrollToRow(1);
    EXPECT_EQ(list.firstVisibleRow(), 1);
}

TEST_F(List, EnterIsTheListsFirst) {
    int entered = 0;
    long answer = 1;
    // An answer of 1 means that the script has dealt with the key: the typed text isn't stored
    // yet. With 0 the list does its own part and stores it. This answer is a local variable, not
    // the window's.
    list.enter = [&] { ++entered; return answer; };
    click(list, 1, "name");
    keys("a\n");
    EXPECT_EQ(entered, 1);
    EXPECT_EQ(list.item(1, "name"), "row 1");
    answer = 0;
    keys("\n");
    EXPECT_EQ(list.item(1, "name"), "a");
    EXPECT_EQ(list.currentRow(), 1);
}

TEST_F(List, BoxesToggleAfterTheClick) {
    // Adds a script beside the one that records the click. Both still find the old value 0, as the
    // box toggles after them.
    list.clicked += [this](long row) { EXPECT_EQ(list.item(row, "active"), 0); };
    click(list, 2, "active");
    EXPECT_EQ(list.item(2, "active"), 1);
    EXPECT_EQ(story(), "changing(2) row(2) item(2,active) clicked(2,active) changed(2,active=1)");
    // An assignment, unlike the += above, replaces both scripts.
    list.clicked = [] {};
    press(Key::Space);
    EXPECT_EQ(list.item(2, "active"), 0);
}

TEST_F(List, SpaceGoesFromOneRoundButtonToTheNext) {
    list.create("table(column=(name=size type=long values=\"Small\t1/Large\t2/\"))\n"
                "column(name=size width=600 tabsequence=10 radiobuttons.columns=2)");
    list.insertRow();
    list.setFocus();
    // The new row has no size yet: space chooses the first button, then the second, and from the
    // last goes round to the first.
    for (const long size : {1, 2, 1}) {
        press(Key::Space);
        EXPECT_EQ(list.item(1, "size"), size);
    }
}

TEST_F(List, AnEntryIsChosenFromAList) {
    // The entry is named by the text that is shown, and the cell receives the number behind it.
    edit(list, 3, "kind", "Large");
    EXPECT_EQ(list.item(3, "kind"), 2);
    EXPECT_TRUE(happened.contains("changed(3,kind=2)"));
}

TEST_F(List, AColumnIsWidenedAtTheEdgeOfItsHeading) {
    widen(list, "name", 320);
    EXPECT_EQ(list.get("name.width"), 920);
    // Pulling the edge is no click on the heading, so nothing is told; 600 and 320 make the new
    // width.
    EXPECT_EQ(story(), "");
    click(list, 1, "price");                     // the column has moved along
    EXPECT_EQ(list.columnName(), "price");
}

TEST_F(List, WhatMayBeMovedIsDragged) {
    list.create("table(column=(name=n type=long)) detail(height=800) text(name=table"
                " text=\"1\" x=100 y=100 width=200 height=200 moveable=1)"
                " text(name=fixed text=\"2\" x=600 y=100 width=200 height=200)");
    list.insertRow();
    // The place moves by the length of the drag: 100 and 320 make 420, 100 and 120 make 220. The
    // other text lacks moveable and stays.
    drag(list, 1, "table", 320, 120);
    EXPECT_EQ(list.get("table.x"), 420);
    EXPECT_EQ(list.get("table.y"), 220);
    drag(list, 1, "fixed", 320, 120);
    EXPECT_EQ(list.get("fixed.x"), 600);
}

TEST_F(List, ALockedFieldIsNoLongerTypedInto) {
    click(list, 1, "name");
    // Locks the field while the caret is in it; the next key must already be ignored.
    list.set("name.tabsequence", 0);
    keys("x");
    EXPECT_EQ(list.item(1, "name"), "row 1");
    EXPECT_FALSE(list.setColumn("name"));
    EXPECT_TRUE(list.setColumn("price"));
    EXPECT_EQ(list.columnName(), "price");
    keys("75\t");
    EXPECT_EQ(list.item(1, "price"), 75) << "the first key counts already";
}

TEST_F(List, APreviewShowsPagesAndNoRows) {
    list.set("DataWindow.Print.Preview", "Yes");
    EXPECT_EQ(list.get("DataWindow.Print.Preview.Zoom"), 100);
    click(list, 3, "name");
    // In the preview a click belongs to no row and names no object, and the current row doesn't
    // move.
    EXPECT_EQ(story(), "clicked(0)");
    list.set("DataWindow.Print.Preview", "No");
    click(list, 3, "name");
    EXPECT_EQ(list.currentRow(), 3);
}

TEST_F(List, AnotherReportBeginsAtItsTop) {
    DataStore reports[2];
    for (DataStore &report : reports) {
        report.create(layout);
        list.copyRows(1, 100, report);
    }
    for (const DataStore &report : reports) {
        list.preview(report);
        EXPECT_EQ(list.firstVisibleRow(), 1);
        list.nextPage();
        // Showing the same report again keeps the place, while another report starts at its first
        // row.
        list.preview(report);                    // after its paper was turned, say
        EXPECT_GT(list.firstVisibleRow(), 1);
    }
    // The reports end with this test, before the window does, so the list goes back to its own
    // rows.
    list.preview(list);
}

TEST_F(List, ScrollBarsGoWhenEverythingFits) {
    // The field ends at 2350 of 2400 and at 870 of 900, so it fits only without scroll bars. At
    // half the size both are needed; back at full size each would take the room that makes the
    // other necessary, unless both go.
    list.create("datawindow(processing=0)\ntable(column=(name=corner type=char(12)))\n"
                "column(name=corner x=2310 y=830 width=40 height=40 tabsequence=10)");
    list.insertRow();
    for (const int part : {2, 1}) {
        list.resize(2400 / part, 900 / part);
        settle();
    }
    click(list, 1, "corner");
    EXPECT_EQ(list.columnName(), "corner");
}
