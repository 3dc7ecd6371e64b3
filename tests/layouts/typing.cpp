/*
 * Types, scans and pastes into the fields of the windows that `forEveryWindow` opens.
 * `forEveryControl` and `forEveryColumn` lead to the places, and each test hands them a function
 * that acts there and checks the result. Such a function may move the focus or close the window,
 * so the code asks again where it stands before it relies on it. The tests cover scanned codes in
 * numbers and dates, Enter in a grid, typing over a value, and text with awkward characters.
 */
#include "everywindow.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/nvo_descriptor.h"
#include <QClipboard>
#include <QGuiApplication>
#include <QSet>

/// Every control that the user can reach, page after page.
static void forEveryControl(Container &in, const std::function<void(Control &)> &look) {
    auto *tab = dynamic_cast<Tab *>(&in);
    for (size_t i = 0; i < in.controls.size(); ++i) {
        Control &control = *in.controls[i];
        // The page is opened before its visibility is asked, and pages count from 1.
        if (tab) tab->selectTab(int(i) + 1);
        if (!control.visible() || !control.enabled()) continue;
        if (auto *inner = dynamic_cast<Container *>(&control)) forEveryControl(*inner, look);
        else look(control);
    }
}

/// The columns of a list into which something is typed, and those for numbers alone.
enum class Typed { Anything, Numbers };
static QStringList columnsOf(const DataWindow &list, Typed what) {
    QStringList names;
    for (const LayoutObject &object : list.layout().objects) {
        const bool typed = object.kind == LayoutObject::Column && (object.edit == EditStyle::Edit || object.edit == EditStyle::Mask);
        // The tab sequence is asked of the list itself and not of its layout, because a window may
        // have changed it. Columns with 0 can't be reached and are left out.
        if (typed && (what == Typed::Anything || list.layout().columns[object.field].type == LayoutColumn::Number)
            && list.get(object.name + ".tabsequence").toBool()) names << object.name;
    }
    return names;
}

/// Puts the focus into each column, in the first row.
static void forEveryColumn(Control &control, Typed what, const std::function<void(DataWindow &, const QString &)> &look) {
    auto *list = dynamic_cast<DataWindow *>(&control);
    for (const QString &column : list ? columnsOf(*list, what) : QStringList()) {
        SCOPED_TRACE((list->layoutName() + '.' + column).toStdString());
        while (list->rowCount() < 2 && list->layout().style == Layout::Grid) list->insertRow();
        // A form gets one row. A grid has two by now, so that Enter in the first has somewhere to
        // go.
        if (list->rowCount() == 0) list->insertRow();
        list->setFocus();
        // A list may refuse the row or the column, which is then skipped.
        if (list->setRow(1) && list->setColumn(column)) look(*list, column);
    }
}

// A mask of nothing but # is for a code: ##### is one, while #,##0 leaves a comma and a zero and
// is a number.
static bool isCode(const QString &mask) { return !mask.isEmpty() && QString(mask).remove('#').isEmpty(); }

TEST(EveryWindow, TakesNoScannedCodeForANumberOrADate) {
    const char *code = "2000000000022";
    const auto scanIntoBox = [&](EditMask &box) {
        const MaskKind kind = box.mask().kind();
        box.setFocus();
        // The window may have refused the focus, and then the scan would go somewhere else. Texts
        // and codes may take what is scanned.
        if (box.readOnly() || !box.hasFocus() || kind == MaskKind::None || kind == MaskKind::Text || isCode(box.mask().text())) return;
        const QString before = box.text();
        scan(code);
        EXPECT_EQ(box.text(), before) << box.mask().text().toStdString();
    };
    const auto scanIntoList = [&](DataWindow &list, const QString &column) {
        if (isCode(list.get(column + ".editmask.mask").text())) return;
        scan(code);                              // a scan may lead to another row, but not into the number
        // Without the dots between the thousands, 2.000.000.000.022 starts like the code again.
        // Comparing only the start also finds a code that was cut short.
        EXPECT_FALSE(list.text().remove('.').startsWith("200")) << list.text().toStdString();
    };
    forEveryWindow([&](Window &window) {
        forEveryControl(window, [&](Control &control) {
            if (auto *box = dynamic_cast<EditMask *>(&control)) scanIntoBox(*box);
            forEveryColumn(control, Typed::Numbers, scanIntoList);
        });
    });
}

TEST(EveryWindow, GoesDownAColumnOfNumbersWithEnter) {
    // Lists whose rows are typed one by one, from the first column to the last.
    const QSet<QString> across {"dw_codbarra", "dw_listadoproveedores", "dw_escandallo_ra", "dw_mant_terminos", "dw_tipos_iva",
                                "dw_tipocliente"};
    const auto goDown = [&](DataWindow &list, const QString &column) {
        // Enter is tried from the first row, where `forEveryColumn` has put the cursor, and has to
        // keep the column.
        if (list.layout().style != Layout::Grid || across.contains(list.layoutName())) return;
        press(Key::Enter);
        EXPECT_EQ(list.currentRow(), 2);
        EXPECT_EQ(list.columnName(), column);
    };
    forEveryWindow([&](Window &window) {
        forEveryControl(window, [&](Control &control) { forEveryColumn(control, Typed::Numbers, goDown); });
    });
}

/// The type of what is typed where the caret stands; text where nothing is, or something is chosen from a list.
static LayoutColumn::Type typeAt(Control *here) {
    // `here` may be null, as the cast then gives null as well and the answer is Text. A box that
    // is read only ends there too.
    if (auto *box = dynamic_cast<EditMask *>(here); box && !box->readOnly()) {
        const MaskKind kind = box->mask().kind();
        if (kind == MaskKind::Date || kind == MaskKind::DateTime) return LayoutColumn::Date;
        return kind == MaskKind::Number || kind == MaskKind::Decimal ? LayoutColumn::Number : LayoutColumn::Text;
    }
    auto *list = dynamic_cast<DataWindow *>(here);
    if (!list || !columnsOf(*list, Typed::Anything).contains(list->columnName())) return LayoutColumn::Text;
    // The object's `field` is the index of its column, and the type belongs to the column.
    return list->layout().columns[list->layout().objects[list->layout().objectNumber(list->columnName())].field].type;
}

/// Types into the number or date that the cursor has reached, and expects nothing else there.
static void replace(Window &window, const char *way) {
    // The way here may have closed the window, and then there is nothing to type into.
    Control *here = window.visible() ? window.focused() : nullptr;
    const LayoutColumn::Type type = typeAt(here);
    if (type != LayoutColumn::Number && type != LayoutColumn::Date) return;
    const bool number = type == LayoutColumn::Number;
    // Digits alone, since the mask of a date puts in the slashes itself.
    keys(number ? "7" : "01022026");
    const QString text = here->text();
    // The old value must be gone entirely. Had a 15 not been selected, the 7 would make 157 or 715
    // of it.
    EXPECT_TRUE(number ? toDecimal(text) == 7 : text == "01/02/2026") << way << ": " << text.toStdString();
}

TEST(EveryWindow, ReplacesTheNumberThatTheCursorReaches) {
    for (const long setting : {VARIAS_TARIFAS, PRECIOS_POR_CLIENTE, VARIOS_CODIGOS}) kernel->f_set_descriptor(setting, "1");
    const std::pair<const char *, std::function<void()>> ways[] = {
        {"a click", [] {}},
        {"Tab", [] { press(Key::Tab); }},
        {"Shift+Tab", [] { press(Key::Tab, Modifiers::Shift); }},
        {"a message", [] {
            // The Enter that answers the message is arranged before the message opens.
            drive("message", [](Window &) { press(Key::Enter); });
            message("Aviso", "¿Seguro?");
        }},
        {"Enter", [] { press(Key::Enter); }},    // the last one: it may close the window
    };
    const auto reach = [&](Window &window, const std::function<void()> &clickThere) {
        for (const auto &[name, lead] : ways) {
            if (!window.visible()) return;
            // Each way starts from a fresh click, because the one before has typed something and
            // may have moved the cursor.
            clickThere();
            lead();
            replace(window, name);
        }
    };
    forEveryWindow([&](Window &window) {
        forEveryControl(window, [&](Control &control) {
            if (dynamic_cast<EditMask *>(&control)) reach(window, [&] { click(control); });
            forEveryColumn(control, Typed::Anything, [&](DataWindow &list, const QString &column) {
                reach(window, [&] { click(list, 1, column); });
            });
        });
    });
}

TEST(EveryWindow, TakesWhateverIsPasted) {
    const auto paste = [] {
        // Both lists are emptied first, so that what they hold after the paste comes from this
        // field.
        faults();
        dataErrors();
        // Quotes, a tab, wildcards, a backslash, dashes, a line break and a letter beyond ASCII:
        // each could upset a statement or a filter into which the text is put as it is.
        QGuiApplication::clipboard()->setText("O'Neill \"7\"\t%_\\;--\n28001 Ñu");
        press(Key::V, Modifiers::Ctrl);
        // Enter makes the field take over the text, which is when it may reach a filter or the
        // database.
        press(Key::Enter);
        for (const QString &fault : faults() + dataErrors()) ADD_FAILURE() << fault.toStdString();
    };
    forEveryWindow([&](Window &window) {
        forEveryControl(window, [&](Control &control) {
            if (dynamic_cast<TextBox *>(&control)) control.setFocus();
            // The focus is checked again because a box may not have accepted it, and the paste
            // would land in another control.
            if (control.hasFocus() && dynamic_cast<TextBox *>(&control)) paste();
            forEveryColumn(control, Typed::Anything, [&](DataWindow &, const QString &) { paste(); });
        });
    });
}
