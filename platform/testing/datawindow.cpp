#include "testing/mouse.h"
#include "testing/testing.h"
#include "windows/dataview.h"
#include "windows/toolkit.h"
#include <QComboBox>
#include <QListView>

// The user's part in lists and forms over data.

static void click(DataWindow &list, long row, const QString &object, bool twice) {
    auto &view = static_cast<DataView &>(*Toolkit::widget(list));
    view.showRow(row);
    int number = list.layout().objectNumber(object);
    if (object.isEmpty()) while (++number < list.layout().objects.size() && (list.layout().objects[number].band != "detail") == (row > 0)) {}
    if (number < 0 || number >= list.layout().objects.size()) throw Fault(list.layoutName().toStdString() + " has no object " + object.toStdString());
    const QRect place = view.placeOf(number, row);
    clickAt(*view.viewport(), {place.left() + std::min(place.width() / 2, 20), place.center().y()}, twice);
}
void click(DataWindow &list, long row, const QString &object) { click(list, row, object, false); }
void doubleClick(DataWindow &list, long row, const QString &object) { click(list, row, object, true); }

void edit(DataWindow &list, long row, const QString &column, const QString &text) {
    click(list, row, column);
    auto &view = static_cast<DataView &>(*Toolkit::widget(list));
    CellEditor *editor = view.editor();
    if (!editor) throw Fault(column.toStdString() + " can't be typed into");
    if (!editor->isList()) {
        list.selectText(1, int(list.text().size()));
        keys(text);
        list.acceptText();
        return;
    }
    auto *box = static_cast<QComboBox *>(editor->widget());
    const int entry = box->findText(text);
    if (entry < 0) throw Fault("the list of " + column.toStdString() + " has no " + text.toStdString());
    const QModelIndex index = box->model()->index(entry, 0);
    box->view()->scrollTo(index);
    clickAt(*box->view()->viewport(), box->view()->visualRect(index).center());
}
