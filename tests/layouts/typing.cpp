#include "everywindow.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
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

/// The columns of a list into which numbers are typed.
static QStringList numbersIn(const DataWindow &list) {
    QStringList names;
    for (const LayoutObject &object : list.layout().objects) {
        const bool typed = object.kind == LayoutObject::Column && (object.edit == EditStyle::Edit || object.edit == EditStyle::Mask);
        if (typed && list.layout().columns[object.field].type == LayoutColumn::Number && list.get(object.name + ".tabsequence").toBool())
            names << object.name;
    }
    return names;
}

static bool isCode(const QString &mask) { return !mask.isEmpty() && QString(mask).remove('#').isEmpty(); }

static void expectNoCode(Control &control) {
    const char *code = "2000000000022";
    if (auto *box = dynamic_cast<EditMask *>(&control)) {
        const MaskKind kind = box->mask().kind();
        box->setFocus();
        if (box->readOnly() || !box->hasFocus() || kind == MaskKind::None || kind == MaskKind::Text || isCode(box->mask().text())) return;
        const QString before = box->text();
        scan(code);
        EXPECT_EQ(box->text(), before) << box->mask().text().toStdString();
    }
    auto *list = dynamic_cast<DataWindow *>(&control);
    for (const QString &column : list ? numbersIn(*list) : QStringList()) {
        SCOPED_TRACE(column.toStdString());
        if (isCode(list->get(column + ".editmask.mask").text())) continue;
        if (list->rowCount() == 0) list->insertRow();
        list->setFocus();
        if (!list->setColumn(column)) continue;
        scan(code);                              // it may lead to another row, but not into the number
        EXPECT_FALSE(list->text().remove('.').startsWith("200")) << list->text().toStdString();
    }
}

TEST(EveryWindow, TakesNoScannedCodeForANumberOrADate) {
    forEveryWindow([](Window &window) { forEveryControl(window, expectNoCode); });
}

/// Lists whose rows are typed one by one, from their first column to the last. In all others Enter goes on in the next row.
static const QSet<QString> across {"dw_codbarra", "dw_listadoproveedores", "dw_escandallo_ra", "dw_mant_terminos", "dw_tipos_iva",
                                   "dw_tipocliente"};

static void expectDown(Control &control) {
    auto *list = dynamic_cast<uvo_dw_padre *>(&control);
    if (!list || list->layout().style != Layout::Grid || across.contains(list->layout().name)) return;
    for (const QString &column : numbersIn(*list)) {
        SCOPED_TRACE((list->layout().name + '.' + column).toStdString());
        while (list->rowCount() < 2) list->insertRow();
        list->setFocus();
        list->setRow(1);
        if (!list->setColumn(column)) continue;
        press(Key::Enter);
        EXPECT_EQ(list->currentRow(), 2);
        EXPECT_EQ(list->columnName(), column);
    }
}

TEST(EveryWindow, GoesDownAColumnOfNumbersWithEnter) { forEveryWindow([](Window &window) { forEveryControl(window, expectDown); }); }
