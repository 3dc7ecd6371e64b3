/*
 * Joins a store of rows to the widget that shows them. The store's hooks for changed rows, items
 * and row focus are passed on to the view or raised as events, while commands go to the view,
 * which also owns the field being edited. Hence typed text has to be accepted before another row
 * becomes current, and scrollToRow() as well as setRow() gives up when the view refuses it.
 */
#include "windows/datawindow.h"
#include "datawindow/pictures.h"
#include "windows/dataview.h"
#include "windows/toolkit.h"
#include <QScrollBar>

DataView &DataWindow::view() const { return *static_cast<DataView *>(widget); }

DataWindow::DataWindow(Container &host, const Face &face) : Control(host, new DataView(*this)) { change(face); }
// DataStore is destroyed before Control, the base that was given the widget, so the view has to
// let go of its field and pages while the rows still exist.
DataWindow::~DataWindow() {
    view().leaveRow();
    view().leavePages();
}

void DataWindow::apply(const Face &face) {
    // A border of Own, a flag not given and a null layout each leave the present state alone.
    const auto bar = [](Flag on) { return on.on() ? Qt::ScrollBarAsNeeded : Qt::ScrollBarAlwaysOff; };
    if (face.border != Border::Own) view().setFrameShape(face.border == Border::None ? QFrame::NoFrame : QFrame::StyledPanel);
    if (face.hscroll.given()) view().setHorizontalScrollBarPolicy(bar(face.hscroll));
    if (face.vscroll.given()) view().setVerticalScrollBarPolicy(bar(face.vscroll));
    if (face.layout) setLayout(QString::fromUtf8(face.layout));
}

// Rows

bool DataWindow::setRow(long row) { return (row == currentRow() || view().accept()) && DataStore::setRow(row); }
void DataWindow::scrollToRow(long row) {
    // The inner max keeps the range valid for an empty list: with 0 rows, row 5 becomes 1.
    row = std::clamp(row, 1L, std::max(1L, rowCount()));
    // Text that is refused stops the move before anything has scrolled.
    if (row != currentRow() && !view().accept()) return;
    view().showRow(row, true);                   // before it becomes the current one, which would bring it to the edge
    if (setRow(row)) view().showRow(row);
}
bool DataWindow::rereadLists() { return view().rereadLists(); }
long DataWindow::firstVisibleRow() const { return view().firstRow(); }
void DataWindow::preview(const DataStore &store) {
    // Stores are told apart by address, so showing the same one again keeps the scroll position.
    if (std::exchange(view().previewed, &store) != &store)       // another report begins at its top
        for (QScrollBar *bar : {view().horizontalScrollBar(), view().verticalScrollBar()}) bar->setValue(0);
    view().outdate();
}
void DataWindow::nextPage() { view().showPage(1); }
void DataWindow::previousPage() { view().showPage(-1); }
void DataWindow::setZoom(int percent) { set("DataWindow.Zoom", percent); }
void DataWindow::setRowMarker(const QString &file) {
    view().marker = picture(file);
    view().outdate();
}

QString DataWindow::objectAtPointer(long *row) const {
    const Hit hit = view().at(view().viewport()->mapFromGlobal(QCursor::pos()));
    if (row) *row = hit.row;
    return hit.name;
}

void DataWindow::rowsChanged() { view().rowsChanged(); }
void DataWindow::itemsChanged() { view().outdate(); }
bool DataWindow::rowFocusChanging(long from, long to) { return rowfocuschanging(from, to) != 1; }
void DataWindow::rowFocusChanged(long row) {
    view().rowMoved();
    rowfocuschanged(row);
    // A script of rowfocuschanged may have gone on to another row; the event for this one would
    // then come too late.
    if (row == currentRow() && view().object() >= 0) itemfocuschanged(row, columnName());
}
void DataWindow::retrieved(long rows) { retrieveend(rows); }

// The field at hand

bool DataWindow::acceptText() { return view().accept(); }
QString DataWindow::columnName() const { return view().object() < 0 ? QString("") : layout().objects[view().object()].name; }

QString DataWindow::text() const {
    CellEditor *editor = view().editor();
    return editor ? editor->text() : QString("");
}
void DataWindow::setText(const QString &text) { view().setText(text); }
void DataWindow::selectText(int from, int length) {
    // Positions count from 1 here and from 0 in the editor: 3 becomes 2, and 0 stays 0.
    if (CellEditor *editor = view().editor()) editor->select(std::max(0, from - 1), length);
}

bool DataWindow::setColumn(QAnyStringView column) {
    const int object = layout().objectNumber(column);
    // isEditable() is asked first, so that an unsuitable column doesn't make the present field
    // give up its text.
    if (!view().isEditable(object, currentRow()) || !view().enter(currentRow(), object)) return false;
    view().resume();
    return true;
}

// Keys

bool DataWindow::types() const { return view().object() >= 0; }
bool DataWindow::uses(Key key) const { return key == Key::Up || key == Key::Down || (key == Key::Enter && view().keepsEnter()); }
long DataWindow::pressed(Key key, Modifiers modifiers) {
    // The scripts come before the view, and a 1 from either ends the matter. The enter event is
    // left out while the editor keeps Enter for a new line.
    if (keyDown(key, modifiers) == 1 || (key == Key::Enter && !uses(key) && enter() == 1)) return 1;
    return view().key(key, modifiers);
}
void DataWindow::released(Key key, Modifiers modifiers) { keyUp(key, modifiers); }
void DataWindow::finished() {
    if (!acceptText()) setFocus();
    else if (hasFocus()) setColumn(columnName());                // after Enter: what is typed next replaces it
}
