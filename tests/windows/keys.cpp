/*
 * Checks which window and control a key reaches, in what order its events run, and how scanned
 * codes differ from typed keys. A key goes to the window's key event first, and an answer other
 * than 0 there ends its way; otherwise the focused control or the default or cancel button acts on
 * it. keys() and press() stand for a user, scan() for a scanner that sends a code and Enter. Scans
 * wait while a script or dialog is busy, and they act on text boxes but not on buttons or lists.
 */
#include "sample.h"
#include <unistd.h>

// The way of keys to controls, and scanners at full speed.

using Keys = Story;
using Scanning = Story;

TEST_F(Keys, ReachTheWindowFirstAndActOnce) {
    struct Case { Key key; Modifiers modifiers; int focus; const char *expected; };    // focus: 1 box, 2 button
    // The log shows the key's code and, after a slash, the modifiers if there are any: 1 for
    // Shift, 2 for Ctrl, 3 for both. The rows depend on their order: PadPlus leaves a "+" in the
    // box, and the Tab after it reports "code=+". Placed before the first Enter, it would add that
    // word there, too.
    const Case cases[] = {
        {Key::F3, Modifiers::None, 1, "key114"},
        {Key::F3, Modifiers::None, 2, "key114"},
        {Key::PageDown, Modifiers::None, 2, "key34"},
        {Key::F2, Modifiers::Ctrl, 1, "key113/2"},
        {Key::F7, Modifiers::ShiftCtrl, 2, "key118/3"},
        {Key::Enter, Modifiers::None, 1, "key13 accept"},
        {Key::Enter, Modifiers::None, 2, "key13 cancel closequery"},
        {Key::Esc, Modifiers::None, 1, "key27 cancel closequery"},
        {Key::Up, Modifiers::None, 1, "key38"},
        {Key::Down, Modifiers::None, 2, "key40"},
        {Key::PadPlus, Modifiers::None, 1, "key107"},
        {Key::Tab, Modifiers::None, 1, "key9 code=+ code- name+"},
        {Key::Tab, Modifiers::Shift, 2, "key9/1"},
    };
    auto &w = start<w_talking>();
    w.tellsKeys = true;
    w.leaves = false;
    for (const Case &c : cases) {
        (c.focus == 1 ? static_cast<Control &>(w.sle_code) : w.cb_cancel).setFocus();
        story();
        press(c.key, c.modifiers);
        EXPECT_EQ(story(), c.expected) << int(c.key);
    }
    w.keyAnswer = 1;                             // nothing further
    // Removes the "+" left by the rows above, so that the last check proves the swallowed "a" was
    // never typed.
    w.sle_code.setText("");
    w.sle_code.setFocus();
    story();
    keys("a");
    press(Key::Enter);
    press(Key::Esc);
    EXPECT_EQ(story(), "key65 key13 key27");
    EXPECT_EQ(w.sle_code.text(), "");
}

TEST_F(Keys, ComeInTheirOrderAtABox) {
    auto &w = start<w_talking>();
    // The text in brackets shows when each event runs. At the 7 (code 55) the box is still empty
    // here, and `changed` sees the new text afterwards.
    w.sle_code.keyDown = [&w](Key key, Modifiers) { happened << QString("down%1(%2)").arg(int(key)).arg(w.sle_code.text()); return 0; };
    w.sle_code.changed = [&w] { happened << QString("changed(%1)").arg(w.sle_code.text()); };
    w.sle_code.keyUp = [] { happened << "up"; };
    w.sle_name.keyUp = [] { happened << "name's up"; };
    // Added with += to keep the handler that logs "code=7", which runs first. Moving the focus
    // here sends the release of Enter to sle_name.
    w.sle_code.modified += [&w] { w.sle_name.setFocus(); };
    story();
    keys("7");
    EXPECT_EQ(story(), "down55() changed(7) up");
    keys("\n");
    EXPECT_EQ(story(), "down13(7) code=7 code- name+ accept name's up") << "the release goes where the focus is by then";
}

TEST_F(Keys, ATextSetByCodeIsNotModified) {
    auto &w = start<w_talking>();
    w.sle_code.changed = [] { happened << "changed"; };
    story();
    w.sle_code.setText("7");
    // The same text again raises no second `changed`. Leaving the box then logs no "code=7", as
    // only the user's typing counts as a modification.
    w.sle_code.setText("7");
    press(Key::Tab);
    EXPECT_EQ(story(), "changed code- name+");
}

TEST_F(Keys, AltLettersPressButtonsAndLeadToBoxes) {
    auto &w = start<w_talking>();
    w.sle_name.setFocus();
    story();
    pressAlt(Key::A);
    EXPECT_EQ(story(), "name- accept");
    pressAlt(Key::N);
    EXPECT_EQ(story(), "code+");
    w.cb_accept.setEnabled(false);
    pressAlt(Key::A);
    press(Key::Enter);
    EXPECT_EQ(story(), "");
}

TEST_F(Keys, TabGoesByNumberPastWhatTakesNone) {
    auto &w = start<w_talking>();
    w.sle_name.setVisible(false);
    w.cb_accept.setEnabled(false);
    story();
    press(Key::Tab);
    EXPECT_EQ(w.focused(), &w.cb_cancel);
    press(Key::Tab);
    EXPECT_EQ(w.focused(), &w.sle_code) << "round again";
    // Puts the box right behind cb_accept, so Shift+Tab leads there. In its old place at the
    // start, going back would have wrapped round to cb_cancel.
    w.sle_code.tab = 35;
    w.cb_accept.setEnabled(true);
    press(Key::Tab, Modifiers::Shift);
    EXPECT_EQ(w.focused(), &w.cb_accept);
    w.cb_accept.setEnabled(false);
    settle();
    EXPECT_EQ(w.focused(), &w.sle_code) << "what has been disabled gives it to the next";
}

TEST_F(Keys, AnOnScreenKeyboardTypesWhereTheUserWas) {
    auto &w = start<w_talking>();
    // The button's script types an Enter itself; as the default button it would be pressed by that
    // Enter and start over.
    w.cb_accept.setDefault(false);
    w.sle_name.keyUp = [] { happened << "up"; };
    w.cb_accept.clicked = [&w] {
        // The click has moved the focus to the button, so the script must give it back before
        // typing. 7, Backspace and 8 leave "8", which the Enter reports.
        w.lastFocused()->setFocus();
        w.type(Key::D7, "7");
        w.type(Key::Backspace);
        w.type(Key::D8, "8");
        w.type(Key::Enter);
        happened << "end";
    };
    w.sle_name.setFocus();
    story();
    click(w.cb_accept);
    EXPECT_EQ(story(), "name- name+ up up up name=8 up end");
}

TEST_F(Keys, TheKeyEventAndTheCancelButtonCloseOnce) {
    // Returning 0 lets Esc go on to the cancel button as well, so the click is asked for twice and
    // must run once.
    struct w_twice : w_talking { long key(Key key, Modifiers) override { if (key == Key::Esc) cb_cancel.clicked.post(); return 0; } };
    static const Opens<w_twice> twice {"w_twice"};
    auto &w = start<w_twice>();
    w.leaves = false;
    story();
    press(Key::Esc);
    EXPECT_EQ(story(), "cancel closequery");
}

// --- Scanners

namespace {

/// Takes codes as the sale window does: a line at Enter, the box emptied by a posted call, the focus moved on at the release.
class w_scanned : public w_talking {
public:
    w_scanned() {
        cb_accept.setDefault(false);
        // The box is emptied only after this script, by a posted call. Keys of the next code have
        // to wait for that call: typed earlier, they would be appended to the old code or wiped
        // with it.
        sle_code.modified = [this] {
            lines << sle_code.text();
            if (onLine) onLine();
            post([this] { sle_code.setText(""); sle_code.setFocus(); });
        };
        sle_code.keyUp = [this](Key key, Modifiers) { if (key == Key::Enter) sle_name.setFocus(); };
    }
    QStringList lines;
    std::function<void()> onLine;
};
const Opens<w_scanned> scanned {"w_scanned"};

QStringList codes(int count) {
    QStringList all;
    // Numbers rise by 7919, so codes are distinct and a mix-up shows: the first is
    // 84100000000000ABCDEF, the second 84100000007919ABCDEF. A shorter list is the start of a
    // longer one, which the tests below rely on.
    for (int n = 0; n < count; ++n) all << QString("%1").arg(84100000000000LL + n * 7919LL) + "ABCDEF";
    return all;
}

} // namespace

TEST_F(Scanning, LosesAndMixesNothing) {
    auto &w = start<w_scanned>();
    for (const QString &code : codes(200)) {
        if (!w.sle_code.hasFocus()) w.sle_code.setFocus();
        scan(code);
    }
    EXPECT_EQ(w.lines, codes(200));
}

TEST_F(Scanning, GoesOnWhileAScriptIsSlow) {
    auto &w = start<w_scanned>();
    w.sle_code.keyUp = [] {};
    w.onLine = [&w] {
        // The waiting codes run this script again when their turn comes. Without the guard each of
        // them would scan the other 19 once more.
        if (w.lines.size() > 1) return;
        for (const QString &code : codes(20).mid(1)) scan(code);     // all of them wait before the script ends
        usleep(20000);
    };
    scan(codes(1)[0]);
    EXPECT_EQ(w.lines, codes(20));
}

TEST_F(Scanning, WaitsForADialogAndAnswersNone) {
    struct w_choice : w_talking { w_choice() { change({.kind = Kind::Response}); } };
    static const Opens<w_choice> choice {"w_choice"};
    auto &w = start<w_scanned>();
    w.sle_code.keyUp = [] { happened << "released"; };
    w.onLine = [&w] {
        if (w.lines.size() != 1) return;
        // Three codes are under way before the dialog opens. Neither its box nor `lines` may
        // receive them until it has gone; then they arrive in order, making four.
        for (const QString &code : codes(4).mid(1)) scan(code);
        drive("w_choice", [&w](Window &dialog) {
            EXPECT_EQ(static_cast<w_choice &>(dialog).sle_code.text(), "");
            EXPECT_EQ(w.lines.size(), 1);
            happened.clear();
            keys("7\n");                         // typed by the user, who has seen it by now
            EXPECT_EQ(story(), "code=7 accept");
            dialog.leave();
        });
        ask("w_choice");
    };
    scan(codes(1)[0]);
    EXPECT_EQ(w.lines, codes(4));
}

TEST_F(Scanning, PressesNothingAndEndsNoChoice) {
    struct w_choosing : w_talking {
        w_choosing() {
            change({.width = 2000, .height = 1500});
            // Both entries start with a digit, so a typed 8 could choose "8 OCHO" and a scanned
            // 8400000000017 must not. The check box starts ticked, because a blank that got
            // through would untick it.
            for (ListControl *list : std::initializer_list<ListControl *> {&lb_1, &ddlb_1}) list->setItems({"1 UNO", "8 OCHO"});
        }
        DropDownList ddlb_1 {*this, {.at = {900, 400, 800, 300}, .tab = 80}};
        CheckBox cbx_1 {*this, {.at = {40, 600, 800, 80}, .text = "Imprimir", .tab = 50, .checked = true}};
        ListBox  lb_1  {*this, {.at = {40, 700, 800, 300}, .tab = 60}};
        DataWindow dw_1 {*this, {.at = {900, 40, 800, 300}, .tab = 70}};
    };
    static const Opens<w_choosing> choosing {"w_choosing"};
    auto &w = start<w_choosing>();
    for (Control *where : std::initializer_list<Control *> {&w.cb_accept, &w.cb_cancel, &w.cbx_1, &w.lb_1, &w.dw_1}) {
        where->setFocus();
        ASSERT_TRUE(where->hasFocus());
        story();
        scan("8400000000017");
        scan("AB 1234");                         // a blank presses buttons, too
        scan("8400000000017", 400);              // a radio scanner
        scan("84");
        EXPECT_EQ(story(), "");
        EXPECT_TRUE(w.cbx_1.checked());
    }
    w.lb_1.setFocus();
    keys("8\n");
    EXPECT_EQ(story(), "accept") << "typed, and meant";
    click(w.ddlb_1);                             // opens its list
    scan("8400000000017");
    press(Key::Esc);
    EXPECT_EQ(w.ddlb_1.selected(), 0);
    w.sle_code.setFocus();
    story();
    scan("8400000000017");
    EXPECT_EQ(story(), "code=8400000000017 accept") << "what is searched for is scanned, too";
}

TEST_F(Keys, AreMeantForADialogThatIsAwaited) {
    // With `awaited` set, what is typed before the dialog appears belongs to it and not to its
    // opener, the reverse of the scans above. "cam" therefore ends up in the dialog's box, and the
    // opener's stays empty.
    struct w_search : w_talking { w_search() { change({.kind = Kind::Response, .awaited = true}); } };
    struct w_till : w_talking {
        long key(Key key, Modifiers) override {
            if (key != Key::F9) return 0;
            scan("cam");                         // typed while the dialog is on its way
            drive("w_search", [](Window &dialog) {
                EXPECT_EQ(static_cast<w_search &>(dialog).sle_code.text(), "cam");
                dialog.leave();
            });
            ask("w_search");
            return 1;
        }
    };
    static const Opens<w_search> search {"w_search"};
    static const Opens<w_till> till {"w_till"};
    auto &w = start<w_till>();
    press(Key::F9);
    EXPECT_EQ(w.sle_code.text(), "");
}

TEST_F(Keys, AFingerThatStaysOnItsKeyAnswersNoDialog) {
    struct w_sure : w_talking { w_sure() { change({.kind = Kind::Response}); } };
    static const Opens<w_sure> sure {"w_sure"};
    auto &w = start<w_talking>();
    w.cb_accept.clicked = [] {
        drive("w_sure", [](Window &dialog) {
            story();
            // These are repeats of the Enter that opened the dialog, still held down. They must
            // not press its default button; only a fresh press does.
            repeat(Key::Enter, 3);
            EXPECT_EQ(story(), "");
            press(Key::Enter);
            EXPECT_EQ(story(), "accept");
            dialog.leave();
        });
        ask("w_sure");
    };
    press(Key::Enter);
}
