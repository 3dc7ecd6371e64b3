/*
 * Does with mouse and keys what a user does in a DataWindow. A row and an object's name become a
 * point in the view, and clicks and drags go there through the helpers that serve other widgets
 * too. edit() relies on its click to open the editor before it types or picks an entry.
 */
#include "testing/mouse.h"
#include "testing/testing.h"
#include "windows/dataview.h"
#include "windows/toolkit.h"
#include <QComboBox>
#include <QListView>

// The user's part in lists and forms over data.

static DataView &viewOf(DataWindow &list) { return static_cast<DataView &>(*Toolkit::widget(list)); }

/// The place where the user points to: in the object, or in the first one of the row or the heading.
static QPoint placeOf(DataWindow &list, long row, const QString &object) {
    // Scrolled first, since the place is measured as the view then stands.
    viewOf(list).showRow(row);
    const auto &objects = list.layout().objects;
    int number = list.layout().objectNumber(object);
    // Without a name, row 3 takes the first object of the detail band, and row 0 the first of
    // another band. If there is none, number ends at the size and the next line throws.
    if (object.isEmpty()) for (number = 0; number < objects.size() && (objects[number].band == "detail") != (row > 0); ++number) {}
    if (number < 0 || number >= objects.size()) throw Fault(list.layoutName().toStdString() + " has no object " + object.toStdString());
    const QRect place = viewOf(list).placeOf(number, row);
    // At most 20 pixels from the left: a width of 200 gives 20, one of 30 gives 15.
    return {place.left() + std::min(place.width() / 2, 20), place.center().y()};
}

void click(DataWindow &list, long row, const QString &object, Modifiers with) {
    clickAt(*viewOf(list).viewport(), placeOf(list, row, object), false, with);
}
void doubleClick(DataWindow &list, long row, const QString &object) { clickAt(*viewOf(list).viewport(), placeOf(list, row, object), true); }
void drag(DataWindow &list, long row, const QString &object, int across, int down) {
    const QPoint from = placeOf(list, row, object);
    dragAt(*viewOf(list).viewport(), from, from + Toolkit::scale(list).pixels(across, down));
}

void widen(DataWindow &list, const QString &column, int by) {
    // right() is the last pixel inside: a column from 100 that is 50 wide ends at 149 and is
    // grabbed at 150.
    const QPoint edge(viewOf(list).placeOf(list.layout().objectNumber(column), 1).right() + 1, 5);
    dragAt(*viewOf(list).viewport(), edge, edge + Toolkit::scale(list).pixels(by, 0));
}

void edit(DataWindow &list, long row, const QString &column, const QString &text) {
    click(list, row, column);
    CellEditor *editor = viewOf(list).editor();
    if (!editor) throw Fault(column.toStdString() + " can't be typed into");
    if (!editor->isList()) {
        keys(text);
        list.acceptText();
        return;
    }
    auto *box = static_cast<QComboBox *>(editor->widget());
    const int entry = box->findText(text);
    if (entry < 0) throw Fault("the list of " + column.toStdString() + " has no " + text.toStdString());
    const QModelIndex index = box->model()->index(entry, 0);
    // An entry that is scrolled out of sight lies outside the viewport, where clickAt() would
    // throw.
    box->view()->scrollTo(index);
    clickAt(*box->view()->viewport(), box->view()->visualRect(index).center());
}
