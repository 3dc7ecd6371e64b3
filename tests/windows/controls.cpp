/*
 * Opens a window full of sample controls, acts on it with simulated clicks, keys, drags and
 * pastes, and checks the texts, selections and events that result. The fixture starts the window;
 * a test hangs small scripts on the controls' events, which append words to happened, and story()
 * returns these joined by blanks and begins anew. So a check of story() covers just what came
 * since the last one, in its order. Many tests also rest on where the controls lie, on their tab
 * numbers and on their first values, so a change to the layout can break them.
 */
#include "sample.h"
#include <QClipboard>
#include <QCoreApplication>
#include <QGuiApplication>
#include <QStyleHints>

// Each kind of control, in its states.

namespace {

// The controls are built by their initialisers in the order of declaration, after the Window base,
// which is why *this can already be handed to them as their host. The fields named in braces must
// keep the order in which their struct declares them, or the code doesn't compile.
class w_kinds : public Window {
public:
    // The body runs once the controls below exist, since members are built before it.
    w_kinds() { change({.width = 4681, .height = 2808, .title = "Controls"}); }

    StaticText    st_plain   {*this, {.at = {40, 40, 700, 64}, .text = "A text that is shown"}};
    StaticText    st_box     {*this, {.at = {40, 130, 700, 84}, .text = "1.234,50", .background = 16777215, .align = Align::Right,
                                      .border = Border::Lowered}};
    StaticText    st_long    {*this, {.at = {40, 240, 700, 130}, .text = "A longer text finds its room on a second line of its own"}};
    StaticText    st_tight   {*this, {.at = {40, 390, 400, 64}, .text = "Too long for its place"}};
    Hyperlink     hl_1       {*this, {.at = {40, 480, 700, 64}, .text = "www.example.com", .underline = true, .color = 16711680},
                              "https://www.example.com"};

    SingleLineEdit sle_1     {*this, {.at = {800, 40, 700, 92}, .text = "Typed text", .tab = 10}};
    SingleLineEdit sle_empty {*this, {.at = {800, 150, 700, 92}, .tab = 20}};
    SingleLineEdit sle_pass  {*this, {.at = {800, 260, 700, 92}, .text = "secret", .password = true, .tab = 30}};
    SingleLineEdit sle_off   {*this, {.at = {800, 370, 700, 92}, .text = "Disabled", .enabled = false, .tab = 40}};
    SingleLineEdit sle_big   {*this, {.at = {800, 480, 700, 224}, .text = "1.234,50 €", .size = -28, .bold = true, .color = 16777215,
                                      .background = 0, .align = Align::Right, .readOnly = true}};

    // The text is given with a decimal point and the mask in the same notation, but the box shows
    // a comma for decimals and points between thousands: "1234.5" appears as "1.234,50".
    EditMask      em_amount  {*this, {.at = {1560, 40, 500, 92}, .text = "1234.5", .align = Align::Right, .tab = 50,
                                      .mask = "###,###,##0.00"}};
    EditMask      em_date    {*this, {.at = {1560, 150, 402, 92}, .tab = 60, .mask = "dd/mm/yyyy", .spin = true}};
    // The range holds the lowest and the highest number with a tilde between them, here 0 and 20.
    // The upper arrow at the right edge counts up, the lower one down, and both stop at these
    // bounds.
    EditMask      em_count   {*this, {.at = {1560, 260, 402, 156}, .text = "4", .size = -20, .bold = true, .align = Align::Centre,
                                      .tab = 70, .mask = "#0", .spin = true, .range = "0~20"}};

    // Has neither mask nor text, so that tests can use it as a plain box or give it the mask and
    // range they need.
    EditMask      em_free    {*this, {.at = {2090, 40, 400, 92}, .tab = 75}};
    MultiLineEdit mle_1      {*this, {.at = {1560, 480, 900, 224}, .text = "Several lines\nof remarks", .upper = true, .tab = 80}};

    CommandButton cb_1       {*this, {.at = {40, 760, 402, 100}, .text = "&Aceptar", .tab = 90, .isDefault = true}};
    CommandButton cb_long    {*this, {.at = {460, 760, 402, 100}, .text = "Recuperar ventas aplazadas", .tab = 100}};
    CommandButton cb_off     {*this, {.at = {880, 760, 402, 100}, .text = "Disabled", .enabled = false, .tab = 110}};
    PictureButton pb_low     {*this, {.at = {1300, 740, 366, 128}, .text = "&Buscar", .tab = 120, .picture = "AppIcon!"}};
    PictureButton pb_high    {*this, {.at = {1690, 740, 379, 300}, .text = "&Cobrar con ticket", .tab = 130, .picture = "AppIcon!"}};
    PictureButton pb_off     {*this, {.at = {2090, 740, 379, 300}, .text = "&Cobrar", .enabled = false, .tab = 140, .picture = "AppIcon!"}};
    PictureButton pb_only    {*this, {.at = {2490, 740, 180, 128}, .tab = 150, .picture = "AppIcon!"}};

    CheckBox      cbx_1      {*this, {.at = {40, 900, 700, 72}, .text = "Imprimir ticket", .tab = 160, .checked = true}};
    CheckBox      cbx_2      {*this, {.at = {40, 990, 700, 72}, .text = "Text on the left", .tab = 170, .textLeft = true}};
    CheckBox      cbx_3      {*this, {.at = {40, 1080, 700, 72}, .text = "Disabled", .enabled = false, .tab = 180, .checked = true}};
    // Nothing in the code ties rb_1 and rb_2 to gb_1; they belong to it by lying inside its
    // rectangle, which spans 800 to 1500 across and 900 to 1160 down. rb_3 begins at 1560 and so
    // stays out of their choice. Moving one of them over that edge changes the groups.
    RadioButton   rb_1       {*this, {.at = {840, 980, 600, 72}, .text = "Todos", .tab = 190, .checked = true}};
    RadioButton   rb_2       {*this, {.at = {840, 1060, 600, 72}, .text = "Desde una fecha", .tab = 200}};
    GroupBox      gb_1       {*this, {.at = {800, 900, 700, 260}, .text = "Filtrar", .bold = true, .color = 255}};
    RadioButton   rb_3       {*this, {.at = {1560, 1080, 500, 72}, .text = "Apart", .tab = 210}};

    // The height counts for the opened list: from 40 it reaches down to 540, over ddlb_2, which
    // begins at 160. The test of the double click needs this overlap.
    DropDownList  ddlb_1     {*this, {.at = {2560, 40, 700, 500}, .tab = 220}};
    DropDownList  ddlb_2     {*this, {.at = {2560, 160, 700, 500}, .editable = true, .tab = 230}};
    ListBox       lb_1       {*this, {.at = {3320, 40, 700, 500}, .tab = 240}};
    // Lies on the lower part of p_1, as a caption does: it spans 470 to 530 down, the picture 300
    // to 540. It has no script for clicks, and a touch on it has to reach the picture.
    StaticText    st_over    {*this, {.at = {2560, 470, 300, 60}, .text = "Mesa 1", .bold = true, .color = 255, .align = Align::Centre}};
    Picture       p_1        {*this, {.at = {2560, 300, 300, 240}, .border = Border::Raised, .picture = "AppIcon!"}};
    Picture       p_2        {*this, {.at = {2900, 300, 300, 240}, .picture = "AppIcon!", .originalSize = true}};
    ProgressBar   hpb_1      {*this, {.at = {3320, 580, 700, 72}}};
    TrackBar      htb_1      {*this, {.at = {3320, 680, 700, 100}, .tab = 250}};
    Drawing       ln_1       {*this, Shape::Line, {.at = {40, 1200, 2600, 0}}};
    Drawing       r_1        {*this, Shape::RoundRectangle, {.at = {3320, 800, 700, 200}, .background = 16777215}};

    // A page is a container itself, so its controls take the page as their host. They may bear the
    // names of controls in the window, such as sle_1, because they are members of another struct.
    struct uo_page : Panel {
        uo_page(Container &host, const Face &face) : Panel(host, face) {}
        StaticText     st_1 {*this, {.at = {40, 40, 500, 64}, .text = "Nombre"}};
        SingleLineEdit sle_1 {*this, {.at = {40, 120, 800, 92}, .tab = 10}};
    };
    // Pages are numbered from 1 in the order of declaration, and the disabled third and the hidden
    // fourth keep their numbers. So "Tarifas" is page 5, although it is the fourth heading that
    // can be seen.
    struct uo_tab : Tab {
        uo_tab(Container &host, const Face &face) : Tab(host, face) {}
        uo_page tabpage_1 {*this, {.text = "Ficha"}};
        uo_page tabpage_2 {*this, {.text = "Proveedores"}};
        uo_page tabpage_3 {*this, {.text = "Histórico", .enabled = false}};
        uo_page tabpage_4 {*this, {.text = "Hidden", .visible = false}};
        uo_page tabpage_5 {*this, {.text = "Tarifas"}};
    } tab_1 {*this, {.at = {40, 1240, 2600, 1100}, .tab = 300}};
};
const Opens<w_kinds> kinds {"w_kinds"};

/// Fits a window to its screen by code, as the shop's windows do.
void scale(Container &in, double across, double down) {
    // Sizes and places are cut to whole numbers by int(), towards zero: a text size of -28 at a
    // factor of 1.875 gives -52.5 and becomes -52. Calling this twice on a window multiplies the
    // factors.
    for (Control *c : in.controls) {
        c->move(int(c->x() * across), int(c->y() * down));
        c->resize(int(c->width() * across), int(c->height() * down));
        c->setTextSize(int(c->textSize() * across));
        // The cast gives null for a plain control, where the descent ends. A container such as a
        // tab or a page is resized first, and then what lies in it by the same factors.
        if (auto *inner = dynamic_cast<Container *>(c)) scale(*inner, across, down);
    }
}

// GoogleTest builds a new fixture for each test, so this initialiser opens a window anew and no
// test sees what another one typed or chose.
class Controls : public Story { protected: w_kinds &w = start<w_kinds>(); };

} // namespace

TEST_F(Controls, AreThereAtEveryScreenSize) {
    for (QSize screen : {QSize(1024, 768), QSize(1920, 1080)}) {
        w.leave();
        screenSize(screen.width(), screen.height());
        auto &window = start<w_kinds>();
        // The layout is drawn for 1024 by 768. With 1920 by 1080 the factors are 1.875 and
        // 1.40625, and the window of 4681 by 2808 becomes 8776 by 3948.
        const double across = screenWidth() / 1024.0;
        const double down = screenHeight() / 768.0;
        window.resize(int(4681 * across), int(2808 * down));
        // The line before sizes only the window; scale() leaves its argument alone and changes
        // just what is in it.
        scale(window, across, down);
        // The pictures land beside the test program, one for each screen width. The test only asks
        // that they can be written; how they look is left to whoever opens them.
        EXPECT_TRUE(savePicture(window, QString("%1/controls-%2.png").arg(QCoreApplication::applicationDirPath()).arg(screen.width())));
        window.leave();
    }
}

// --- Boxes

TEST_F(Controls, LimitsAreForTyping) {
    // Goes through the common base class, so that three kinds of box must behave alike. The
    // comparisons use capitals because mle_1 turns typed letters into capitals and the others
    // don't.
    for (TextBox *box : std::initializer_list<TextBox *> {&w.sle_1, &w.em_free, &w.mle_1}) {
        box->setText("0123456789");
        box->setLimit(4);
        // A limit of 4 doesn't shorten the ten digits that code has put there before.
        EXPECT_EQ(box->text(), "0123456789");
        box->setText("");
        type(*box, "abcdef");
        EXPECT_EQ(box->text().toUpper(), "ABCD");
        // Positions count from 1: this marks "bc" in "abcd", x takes their place, and the caret
        // stands before the d, at 3. A full box has to admit a key that replaces something.
        box->selectText(2, 2);
        keys("x");
        EXPECT_EQ(box->text().toUpper(), "AXD");
        EXPECT_EQ(box->position(), 3);
    }
}

TEST_F(Controls, WhatIsPastedIsOneLine) {
    // A break or blanks at the ends, as a scanner or a copied cell may bring them, are dropped. A
    // tab or a break in the middle becomes a blank, so that words don't run together.
    for (auto [copied, pasted] : {std::pair("8412345678905\r\n", "8412345678905"), std::pair(" 8412345678905 ", "8412345678905"),
                                  std::pair("Calle Mayor\t7\n28001 Madrid", "Calle Mayor 7 28001 Madrid")}) {
        QGuiApplication::clipboard()->setText(copied);
        w.sle_1.setText("");
        w.sle_1.setFocus();
        press(Key::V, Modifiers::Ctrl);
        EXPECT_EQ(w.sle_1.text(), pasted);
    }
}

TEST_F(Controls, ARangeIsForTypingAndPasting) {
    w.em_free.setMask("##0.00", MaskKind::Decimal);
    w.em_free.setFocus();
    keys("5-");
    EXPECT_EQ(w.em_free.text(), "5,00") << "a number begins at 0";
    // A tilde without numbers leaves both ends open. The minus then turns the sign of the whole
    // number, although the caret stands behind the 5.
    w.em_free.change({.range = "~"});
    keys("-");
    EXPECT_EQ(w.em_free.text(), "-5,00") << "unless somebody says otherwise";
    w.em_free.change({.range = "0~100"});
    // A key that would lead out of 0 to 100 is passed over and the rest goes on: of "150" the 0 is
    // dropped and 15 stays, of "-5" the minus. The bound itself, 100, is allowed.
    const struct { const char *keys, *shown; } cases[] = {{"150", "15,00"}, {"100", "100,00"}, {"-5", "5,00"}, {"99,99", "99,99"}};
    for (const auto &[typed, shown] : cases) {
        w.em_free.setValue(0);
        w.em_free.setFocus();
        // Marks the four characters of "0,00", so that the first key replaces them.
        w.em_free.selectText(1, 4);
        keys(typed);
        EXPECT_EQ(w.em_free.text(), shown) << typed;
    }
    // A pasted number is taken or refused as a whole: 101 is too large, and what the last case
    // left, 99,99, stays.
    QGuiApplication::clipboard()->setText("101");
    w.em_free.selectText(1, 10);
    press(Key::V, Modifiers::Ctrl);
    EXPECT_EQ(w.em_free.text(), "99,99");
}

TEST_F(Controls, CommandsWriteNothing) {
    w.em_free.setMask("dd/mm/yyyy", MaskKind::Date);
    w.em_free.setValue(QDate(2026, 12, 31));
    w.em_free.setFocus();
    for (TextBox *box : std::initializer_list<TextBox *> {&w.em_free, &w.mle_1}) {
        const QString before = box->text();
        box->setFocus();
        // With Ctrl held, the plus of the number pad is a command and no character. Both a masked
        // date and free text must come through it unchanged.
        press(Key::PadPlus, Modifiers::Ctrl);
        EXPECT_EQ(box->text(), before);
    }
}

TEST_F(Controls, CapitalsAreForTyping) {
    w.mle_1.setText("Notas");
    // What code has set keeps its small letters; only the typed ñ and b are raised, also beyond
    // ASCII and after a line break.
    type(w.mle_1, "ñ\nb");
    EXPECT_EQ(w.mle_1.text(), "NotasÑ\nB");
}

TEST_F(Controls, WhatAScriptTidiesWhileTypingStaysTyped) {
    for (TextBox *box : std::initializer_list<TextBox *> {&w.sle_1, &w.em_free, &w.mle_1}) {
        box->modified = [box] { happened << "modified=" + box->text(); };
        // Takes the plus out again by code as soon as its key is released. The 12 before it was
        // typed by the user, so leaving the box must still tell modified, once and with the tidied
        // text.
        box->keyUp = [box](Key key, Modifiers) { if (key == Key::PadPlus) box->setText(box->text().remove('+')); };
        box->setText("");
        type(*box, "12");
        press(Key::PadPlus);
        w.cb_1.setFocus();
        EXPECT_EQ(story(), "modified=12");
        type(*box, "3");
        // Here code puts in another text altogether, and leaving the box tells nothing.
        box->setText("by code");
        w.cb_1.setFocus();
        EXPECT_EQ(story(), "");
    }
}

TEST_F(Controls, AClickKeepsWhatAScriptSelects) {
    // The script marks the whole text when the box gains the focus. The click that brought the
    // focus must not then set a caret and undo this, or the 7 would be added to "Typed text".
    w.sle_1.getfocus = [this] { w.sle_1.selectText(1, int(w.sle_1.text().size())); };
    w.sle_pass.setFocus();
    type(w.sle_1, "7");
    EXPECT_EQ(w.sle_1.text(), "7");
}

TEST_F(Controls, WhateverLeadsToANumberTheNextOneReplacesIt) {
    const int arrow = w.em_count.width() - 30;
    // Each way starts from em_date with a 4 in em_count, ends in em_count and is followed by an 8.
    // If the 8 were added instead, 1 would become 18, and 48 would be refused by the range.
    const std::pair<const char *, std::function<void()>> ways[] = {
        {"a click", [&] { click(w.em_count); }},
        {"a click on what has been typed", [&] { click(w.em_count); keys("1"); click(w.em_count); }},
        {"its arrows", [&] { click(w.em_count, arrow, 30); }},
        {"Tab", [] { press(Key::Tab); }},
        {"Enter", [&] { click(w.em_count); keys("1\n"); }},
        {"a script that sets it", [&] { w.em_count.setFocus(); w.em_count.setValue(3); }},
        {"a script that sets what has been typed", [&] { click(w.em_count); keys("1"); w.em_count.setValue(3); }},
        {"a message", [&] {
            // The answer to the message is arranged before message() is called, since that call
            // has to meet somebody who presses Enter.
            click(w.em_count);
            keys("1");
            drive("message", [](Window &) { press(Key::Enter); });
            message("Copias", "¿Seguro?");
        }},
    };
    // Puts em_date right before em_count in the order of Tab, as the way by Tab starts in em_date.
    w.em_date.tab = w.em_count.tab - 1;
    for (const auto &[what, lead] : ways) {
        w.em_date.setFocus();
        w.em_count.setValue(4);
        lead();
        keys("8");
        EXPECT_EQ(w.em_count.text(), "8") << what;
    }
}

TEST_F(Controls, ADragSelectsTheDigitsThatItPasses) {
    w.em_count.setText("12");
    drag(w.em_count, -150, 0);
    EXPECT_EQ(w.em_count.selectedText(), "1");
    // The focus goes elsewhere first, so that the next drag also enters the field, where a mere
    // click would mark the whole number.
    w.sle_1.setFocus();
    drag(w.em_count, 10, 50);
    EXPECT_EQ(w.em_count.selectedText(), "12") << "a finger that slides a little selects no part";
}

// --- Masks

TEST_F(Controls, AmountsFollowTheirMask) {
    EXPECT_EQ(w.em_amount.text(), "1.234,50");
    EXPECT_EQ(w.em_amount.amount(), Decimal("1234.5"));
    w.em_amount.changed = [this] { happened << w.em_amount.text(); };
    // The same number in another notation changes no text and tells nothing. The emptied box then
    // shows 0,00, the keys give 1,00 and 12,00, the comma alters nothing, and the 5 gives 12,50:
    // four events in all.
    w.em_amount.setValue(Decimal("1234.50"));
    w.em_amount.setText("");
    w.em_amount.setFocus();
    keys("12,5");
    EXPECT_EQ(story(), "0,00 1,00 12,00 12,50") << "once for each change, never for the same text";
    // A mask without decimals rounds what is there: 12,50 becomes 13.
    w.em_amount.setMask("#,##0");
    EXPECT_EQ(w.em_amount.text(), "13");
}

TEST_F(Controls, ACommaEndsAWholeNumber) {
    // Under a mask without decimals, digits behind the comma are dropped, not added to the number:
    // "7,5" must not become 75. Deleting lifts this: "12,50" leaves 12, the backspace takes the 2,
    // and the 3 makes 13. The point of the number pad serves as the comma, and without a mask it
    // stays a point.
    const struct { const char *mask; QStringList typed; const char *text; } cases[] = {
        {"###,##0", {"7,5"}, "7"}, {"###,##0", {"1.234,56"}, "1.234"}, {"###,##0", {",5"}, "0"}, {"#####", {"12,50", "\b", "3"}, "13"},
        {"###,##0", {"7", "pad", "5"}, "7"}, {"###,##0.00", {"7", "pad", "5"}, "7,50"}, {"", {"7", "pad", "5"}, "7.5"},
    };
    for (const auto &c : cases) {
        w.em_amount.setMask(c.mask, *c.mask ? MaskKind::Decimal : MaskKind::None);
        w.em_amount.setText(*c.mask ? "12" : "");
        w.em_amount.setFocus();
        w.em_amount.selectText(1, 10);
        for (const QString &part : c.typed) part == "pad" ? press(Key::PadDecimal) : keys(part);
        EXPECT_EQ(w.em_amount.text(), c.text) << c.mask << ' ' << c.typed.join(' ').toStdString();
    }
    w.em_amount.setMask("##0");
    w.em_amount.selectText(1, 10);
    // The comma closes the number, but only until the box is left. After the return a 5 behind the
    // 7 counts again.
    keys("7,");
    w.sle_1.setFocus();
    w.em_amount.setFocus();
    w.em_amount.selectText(2, 0);
    keys("5");
    EXPECT_EQ(w.em_amount.text(), "75") << "the user is here anew";
}

TEST_F(Controls, ACommaTellsWhatThePointsWere) {
    // A point is first taken for the decimal sign, so "1.234" shows 1,23 and drops the 4. A later
    // comma proves that it stood between thousands, and the dropped digit comes back: 1.234,50.
    // This works for one point only, and no longer once something was deleted.
    const struct { const char *typed, *text; } cases[] = {
        {"1.234,50", "1.234,50"}, {"12.5", "12,50"}, {"1.234", "1,23"}, {"1.234.567,8", "1,23"}, {"1.234\b.567,8", "1,25"},
    };
    w.em_amount.setMask("###,##0.00");
    for (const auto &[typed, text] : cases) {
        w.em_amount.setFocus();
        w.em_amount.selectText(1, 10);
        keys(typed);
        EXPECT_EQ(w.em_amount.text(), text) << typed;
    }
}

TEST_F(Controls, OfSeveralCopiedNumbersTheFirstIsPasted) {
    // Line breaks and tabs part the copied values, and empty ones before the first are skipped. A
    // blank inside a number only groups its digits, and a currency sign is ignored.
    const struct { const char *copied, *mask, *text; } cases[] = {
        {"12\n15\n", "###,##0", "12"}, {"12,50 €\t-15 €", "###,##0.00", "12,50"}, {"\r\n15", "###,##0", "15"},
        {"1 234,50", "###,##0.00", "1.234,50"}, {"31/12/2026\n1", "dd/mm/yyyy", "31/12/2026"},
    };
    for (const auto &[copied, mask, text] : cases) {
        w.em_amount.setMask(mask);
        w.em_amount.setText("");
        w.em_amount.setFocus();
        QGuiApplication::clipboard()->setText(copied);
        press(Key::V, Modifiers::Ctrl);
        EXPECT_EQ(w.em_amount.text(), text) << copied;
    }
}

TEST_F(Controls, AFullMaskLeadsOn) {
    w.em_date.change({.autoSkip = true});
    w.em_date.setFocus();
    // The mask has room for eight digits. Seven leave the focus where it is; the eighth moves it
    // to the next box in the order of Tab, and the date is complete.
    keys("3112202");
    EXPECT_TRUE(w.em_date.hasFocus());
    keys("6");
    EXPECT_TRUE(w.em_count.hasFocus());
    EXPECT_EQ(w.em_date.value().date(), QDate(2026, 12, 31));
}

TEST_F(Controls, ArrowsStepWithinTheirRange) {
    w.em_count.setText("19");
    const int right = w.em_count.width() - 30;
    // The first click goes from 19 to 20, the second one stays there, as 20 is the end of the
    // range.
    for (int expected : {20, 20}) {
        click(w.em_count, right, 30);
        EXPECT_EQ(w.em_count.amount(), Decimal(expected));
    }
    click(w.em_count, right, 120);
    EXPECT_EQ(w.em_count.amount(), Decimal(19));
}

// --- Buttons

TEST_F(Controls, CheckBoxesToggleBeforeTheyTell) {
    // The box starts checked, so the click gives off and the space bar on. Without automatic the
    // click is still told, but the state stays on until a script changes it.
    w.cbx_1.clicked = [this] { happened << (w.cbx_1.checked() ? "on" : "off"); };
    click(w.cbx_1);
    press(Key::Space);
    w.cbx_1.change({.automatic = false});
    click(w.cbx_1);
    EXPECT_EQ(story(), "off on on") << "the last one is left to its script";
}

TEST_F(Controls, RadioButtonsOfAGroupBoxBelongTogether) {
    w.rb_2.clicked = [] { happened << "clicked"; };
    click(w.rb_3);
    click(w.rb_2);
    // A click on the chosen button is told once more and doesn't take the choice back.
    click(w.rb_2);
    EXPECT_EQ(story(), "clicked clicked");
    EXPECT_TRUE(w.rb_2.checked() && w.rb_3.checked());
    EXPECT_FALSE(w.rb_1.checked());
    w.rb_1.setChecked(true);
    EXPECT_FALSE(w.rb_2.checked());
}

TEST_F(Controls, TwoQuickTouchesCountTwice) {
    w.p_1.clicked = [] { happened << "touched"; };
    w.p_1.setVisible(false);
    w.p_1.setVisible(true);
    // Without a script for double clicks, both touches count as clicks, so quick fingers lose
    // none. With one, the second touch is told as double instead.
    doubleClick(w.p_1);
    EXPECT_EQ(story(), "touched touched");
    w.p_1.doubleclicked = [] { happened << "double"; };
    doubleClick(w.p_1);
    EXPECT_EQ(story(), "touched double");
    // This point lies at 2660 across and 500 down in the window, within st_over.
    click(w.p_1, 100, 200);
    EXPECT_EQ(story(), "touched") << "its caption lies there, and lets it through";
}

// --- Lists

TEST_F(Controls, ListsTellOfTheUsersChoiceOnly) {
    for (ListControl *list : std::initializer_list<ListControl *> {&w.ddlb_1, &w.ddlb_2, &w.lb_1}) {
        list->selectionchanged = [list](int number) { happened << QString("%1=%2").arg(number).arg(list->text()); };
        for (const char *entry : {"Zumo", "", "Agua", "Agua"}) list->addItem(entry);
        EXPECT_EQ(list->selected(), 0);
        // The search ignores case and gives the first of two equal entries. Numbers count from 1,
        // and 0 means that nothing is chosen.
        EXPECT_EQ(list->findItem("agua"), 3);
        list->selectItem(2);
        // The choice stays with its entry, not with its number: the empty entry moves from 2 to 3
        // as "Pan" comes in before it.
        list->insertItem("Pan", 1);
        EXPECT_EQ(list->selected(), 3);
        EXPECT_EQ(story(), "");
        choose(*list, 5);
        EXPECT_EQ(story(), "5=Agua");
        press(Key::Up);
        w.sle_1.setFocus();                      // in a closed list the choice ends when the box is left
        EXPECT_EQ(story(), "4=Agua");
        list->deleteItem(4);
        EXPECT_EQ(list->selected(), 0);
        list->reset();
        EXPECT_EQ(list->totalItems(), 0);
        EXPECT_EQ(story(), "");
    }
}

TEST_F(Controls, EntriesThatKeysPassAreNotChosen) {
    w.ddlb_1.setItems({"Zumo", "Agua", "Pan"});
    w.ddlb_1.selectItem(1);
    w.ddlb_1.selectionchanged = [this](int number) { happened << QString("%1=%2").arg(number).arg(w.ddlb_1.text()); };
    // The cases build on each other, starting at 1. The first passes 2 and 3 and ends at 2; the
    // second returns to 2 and so tells nothing. Tab, Enter or F6 ends the choice, and only Tab
    // takes the focus away.
    const struct { QList<Key> keys; const char *told; } cases[] = {
        {{Key::Down, Key::Down, Key::Up, Key::Tab}, "2=Agua"}, {{Key::Down, Key::Up, Key::Tab}, ""},
        {{Key::P, Key::Enter}, "3=Pan"}, {{Key::Up, Key::Space, Key::Enter}, "2=Agua"},          // in the open list
        {{Key::Down, Key::F6}, "3=Pan"},         // which may search with it
        {{Key::Space, Key::Up, Key::Tab}, "2=Agua"},
    };
    for (const auto &c : cases) {
        w.ddlb_1.setFocus();
        for (const Key key : c.keys) key == Key::P ? keys("p") : press(key);
        EXPECT_EQ(story(), c.told);
        EXPECT_EQ(w.ddlb_1.hasFocus(), c.keys.last() != Key::Tab);
    }
    EXPECT_TRUE(w.ddlb_2.hasFocus()) << "Tab leads on from the open list, too";
}

TEST_F(Controls, ADoubleClickOnAnEntryReachesNothingUnderTheList) {
    w.ddlb_1.setItems({"Zumo", "Agua", "Pan"});
    // The first press chooses and closes the list; the second then falls where ddlb_2 lies and
    // must not give it the focus.
    choose(w.ddlb_1, 1, true);                   // over the next box
    EXPECT_EQ(w.ddlb_1.text(), "Zumo");
    EXPECT_TRUE(w.ddlb_1.hasFocus());
}

TEST_F(Controls, AnArrowKeyChoosesTheFirstEntryWhereNoneIsChosen) {
    w.lb_1.addItem("Agua");
    w.lb_1.setFocus();
    EXPECT_EQ(w.lb_1.selected(), 0);
    press(Key::Down);
    EXPECT_EQ(w.lb_1.text(), "Agua");
    w.ddlb_2.setItems({"Zumo", "Pan"});
    w.ddlb_2.selectItem(1);
    // Emptying the text also drops the choice. Were entry 1 still chosen, the arrow would lead on
    // to "Pan".
    w.ddlb_2.setText("");
    w.ddlb_2.setFocus();
    press(Key::Down);
    EXPECT_EQ(w.ddlb_2.text(), "Zumo");
}

TEST_F(Controls, AnEntryIsFoundByAllItsWords) {
    QStyleHints &hints = *QGuiApplication::styleHints();
    const int pause = hints.keyboardInputInterval();
    // Qt starts a search by keys afresh after this pause in milliseconds. A minute keeps a slow
    // machine from splitting "30 y". The setting holds for the whole program, so it is put back at
    // the end.
    hints.setKeyboardInputInterval(60000);
    w.ddlb_1.setItems({"30 días", "30 y 60 días"});
    w.ddlb_1.setFocus();
    keys("30 y\t");
    EXPECT_EQ(w.ddlb_1.text(), "30 y 60 días");
    hints.setKeyboardInputInterval(pause);
}

TEST_F(Controls, AnEditableListIsTypedInto) {
    w.ddlb_2.addItem("Agua");
    w.ddlb_2.changed = [this] { happened << w.ddlb_2.text(); };
    w.ddlb_2.modified = [] { happened << "modified"; };
    w.ddlb_2.selectionchanged = [] { happened << "chosen"; };
    w.ddlb_2.setFocus();
    keys("Ag");
    EXPECT_EQ(w.ddlb_2.position(), 3);
    keys("ua");
    w.cb_1.setFocus();
    // Typing the full text of an entry isn't a choice from the list, so chosen is missing;
    // modified comes when the box is left.
    EXPECT_EQ(story(), "A Ag Agu Agua modified");
}

// --- Tab controls

TEST_F(Controls, PagesChangeWhenTheScriptsAgree) {
    // A true answer forbids the change; here that holds for page 5. The field on the old page is
    // left first, so its modified comes before the question.
    w.tab_1.selectionchanging = [this](int from, int to) { happened << QString("%1>%2?").arg(from).arg(to); return to == 5; };
    w.tab_1.selectionchanged = [this](int from, int to) { happened << QString("%1>%2").arg(from).arg(to); };
    w.tab_1.tabpage_1.sle_1.modified = [] { happened << "modified"; };
    type(w.tab_1.tabpage_1.sle_1, "a");
    choose(w.tab_1, 2);
    EXPECT_EQ(story(), "modified 1>2? 1>2");
    choose(w.tab_1, 5);
    EXPECT_EQ(story(), "2>5?");
    choose(w.tab_1, 3);
    EXPECT_EQ(story(), "") << "disabled";
    EXPECT_EQ(w.tab_1.selected(), 2);
    // A change by code asks and tells the scripts just as the user's does.
    w.tab_1.selectTab(1);
    EXPECT_EQ(story(), "2>1? 2>1");
    type(w.tab_1.tabpage_1.sle_1, "b");
    EXPECT_EQ(w.tab_1.tabpage_1.sle_1.text(), "ab");
}

TEST_F(Controls, ADisabledPageStaysAndAHiddenOneGivesWay) {
    w.tab_1.tabpage_1.setEnabled(false);
    EXPECT_EQ(w.tab_1.selected(), 1);
    choose(w.tab_1, 2);
    choose(w.tab_1, 1);
    EXPECT_EQ(w.tab_1.selected(), 2);
    w.tab_1.setFocus();
    // From page 2 the arrow passes over the disabled third and the hidden fourth page.
    press(Key::Right);
    EXPECT_EQ(w.tab_1.selected(), 5);
    press(Key::Left);
    // Page 1 is disabled as well by now, which leaves only page 5 to take over.
    w.tab_1.tabpage_2.setVisible(false);
    EXPECT_EQ(w.tab_1.selected(), 5) << "the third is disabled, the fourth hidden";
    type(w.tab_1.tabpage_5.sle_1, "a");
}

TEST_F(Controls, ADisabledPanelBlocksWhatLiesInIt) {
    w.tab_1.setEnabled(false);
    EXPECT_THROW(click(w.tab_1.tabpage_1.sle_1), Fault);
    // A control reports its own setting, not that of the panel around it, so true here doesn't
    // mean that it can be clicked.
    EXPECT_TRUE(w.tab_1.tabpage_1.sle_1.enabled());
}
