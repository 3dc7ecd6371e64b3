#include "everywindow.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include <QClipboard>
#include <QGuiApplication>
#include <QSet>

/// Every control that the user can reach, page after page.
static void forEveryControl(Container &in, const std::function<void(Control &)> &look) {
    auto *tab = dynamic_cast<Tab *>(&in);
    for (size_t i = 0; i < in.controls.size(); ++i) {
        Control &control = *in.controls[i];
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
        if (list->rowCount() == 0) list->insertRow();
        list->setFocus();
        if (list->setRow(1) && list->setColumn(column)) look(*list, column);
    }
}

static bool isCode(const QString &mask) { return !mask.isEmpty() && QString(mask).remove('#').isEmpty(); }

TEST(EveryWindow, TakesNoScannedCodeForANumberOrADate) {
    const char *code = "2000000000022";
    const auto scanIntoBox = [&](EditMask &box) {
        const MaskKind kind = box.mask().kind();
        box.setFocus();
        if (box.readOnly() || !box.hasFocus() || kind == MaskKind::None || kind == MaskKind::Text || isCode(box.mask().text())) return;
        const QString before = box.text();
        scan(code);
        EXPECT_EQ(box.text(), before) << box.mask().text().toStdString();
    };
    const auto scanIntoList = [&](DataWindow &list, const QString &column) {
        if (isCode(list.get(column + ".editmask.mask").text())) return;
        scan(code);                              // a scan may lead to another row, but not into the number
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
        if (list.layout().style != Layout::Grid || across.contains(list.layoutName())) return;
        press(Key::Enter);
        EXPECT_EQ(list.currentRow(), 2);
        EXPECT_EQ(list.columnName(), column);
    };
    forEveryWindow([&](Window &window) {
        forEveryControl(window, [&](Control &control) { forEveryColumn(control, Typed::Numbers, goDown); });
    });
}

TEST(EveryWindow, TakesWhateverIsPasted) {
    const auto paste = [] {
        faults();
        dataErrors();
        QGuiApplication::clipboard()->setText("O'Neill \"7\"\t%_\\;--\n28001 Ñu");
        press(Key::V, Modifiers::Ctrl);
        press(Key::Enter);
        for (const QString &fault : faults() + dataErrors()) ADD_FAILURE() << fault.toStdString();
    };
    forEveryWindow([&](Window &window) {
        forEveryControl(window, [&](Control &control) {
            if (dynamic_cast<TextBox *>(&control)) control.setFocus();
            if (control.hasFocus() && dynamic_cast<TextBox *>(&control)) paste();
            forEveryColumn(control, Typed::Anything, [&](DataWindow &, const QString &) { paste(); });
        });
    });
}
