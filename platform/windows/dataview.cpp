/*
 * Shows the rows of a DataWindow in a scroll area, edits one field at a time, or lays the rows out
 * as pages in a preview. A change in the store only marks the measurements as stale; a posted
 * LayoutRequest or the next paint then runs renew, which works out content size, scroll ranges and
 * the editor's place. Typed text goes from the cell editor through accept and take into the store,
 * and enter asks for that before it moves to another field. Scripts called on the way may close
 * the editor or move the row, so the code looks at its members again after such calls.
 */
#include "windows/dataview.h"
#include "datawindow/style.h"
#include "printing/printer.h"
#include "windows/controls.h"
#include "windows/toolkit/events.h"
#include "windows/toolkit/state.h"
#include <QApplication>
#include <QComboBox>
#include <QMouseEvent>
#include <QPainter>
#include <QScopedValueRollback>
#include <QScrollBar>
#include <QScroller>

static const QColor accent(0x2f, 0x6d, 0xb5), desk(0xd5, 0xda, 0xe0);
static constexpr int pageGap = 12;               // between the pages of a preview
// At 96 pixels to the inch this is about 3.78, so a page 210 mm wide takes about 794 pixels at 100
// percent.
static constexpr double pixelsPerMillimetre = 96 / 25.4;

DataView::DataView(DataWindow &control) : of(control), painter(control) {
    setFocusPolicy(Qt::StrongFocus);
    viewport()->setMouseTracking(true);
    QScroller::grabGesture(viewport(), QScroller::TouchGesture);
    QObject::connect(qApp, &QApplication::focusChanged, this, [this] {
        const QWidget *now = QApplication::focusWidget();
        // The viewport and the editor inside it are descendants of this view, so focus moving
        // among them closes nothing.
        if (typing && now && now->window() == window() && !isAncestorOf(now)) closeEditor();     // a dialog or an open list leaves it open
    }, Qt::QueuedConnection);                    // after the typed text was taken in
}
DataView::~DataView() = default;

// ---------------------------------------------------------------------------------------------------------------- changes in the store

static bool isSame(const Value &a, const Value &b) { return a.isNull() ? b.isNull() : a == b; }

// Drops what was measured and paginated, since a change may alter heights and page breaks. While
// take is storing a value, the editor isn't compared with the store: take itself brings known and
// taken up to date afterwards.
void DataView::outdate() {
    painter.changed();
    pages.reset();
    outdateScrolling();
    if (typing && !accepting) agree();
    viewport()->update();
    Toolkit::changed();
}

// The flag lets many changes in a row cost one event: after ten calls to setItem a single
// LayoutRequest is waiting, until renew clears the flag.
void DataView::outdateScrolling() { if (!std::exchange(stale, true)) QCoreApplication::postEvent(this, new QEvent(QEvent::LayoutRequest)); }

/// Shows in the editor what a script has made of its field.
void DataView::agree() {
    // A script may have hidden or protected the field, or the row may be out of range; then the
    // editor goes and -1 stands for no field.
    if (!isEditable(field, row)) {
        closeEditor();
        field = -1;
        return;
    }
    const Value now = of.field(of.layout().objects[field].field, row);
    // Two nulls count as the same, so a field that stays empty leaves the half-typed text alone.
    if (isSame(now, known)) return;
    known = now;
    // Sets taken together with the shown text, so that accept sees nothing typed and doesn't write
    // the script's own value back.
    typing->setText(taken = editedText(of, field, row));
    written = false;
}

// Text still in the editor is dropped here, not taken in. Field -1 and row 0 are the values that
// isEditable and paintEvent treat as none.
void DataView::leaveRow() {
    closeEditor();
    field = -1;
    row = 0;
}

/// Lets the user go on typing in the same row, wherever that has moved.
void DataView::rowsChanged() {
    // Row numbers shift while the id stays: when row 2 is deleted, row 5 is found again as 4. A
    // result of 0 means that the row is gone.
    row = of.rowOf(id);
    if (!row) leaveRow();
    outdate();
}

// Row and id have to change together, because rowsChanged and take find the row again by its id.
void DataView::stand(long in) {
    row = in;
    id = of.rowId(row);
}

// Follows the store to its current row. The field that enter has chosen stays if it can be edited
// there; otherwise the first in tab order replaces it, provided a field was current or the view
// has the focus.
void DataView::rowMoved() {
    closeEditor();
    stand(of.currentRow());
    if (!isEditable(field, row) && (field >= 0 || hasFocus())) field = fields(row).value(0, -1);
    showRow(row);
    resume();
    viewport()->update();
}

bool DataView::event(QEvent *event) {
    if (event->type() == QEvent::LayoutRequest) renew();
    return QAbstractScrollArea::event(event);
}

void DataView::renew() {
    // Cleared first, so that a change arising during the work below can post a new request.
    stale = false;
    const Scale scale = Toolkit::scale(of);
    const QSize whole = maximumViewportSize();
    // The zoom attribute is a percentage: 150 with a text scale of 1.2 gives 1.8. The second
    // argument is the ratio by which widths differ from that, so zoom times stretch gives the
    // scale across. The width leaves out the scroll bar whether it is shown or not, so it doesn't
    // change when the bar comes or goes.
    painter.setZoom(general("zoom", 100) / 100 * scale.text(), scale.across / scale.text(),
                    whole.width() - verticalScrollBar()->sizeHint().width());
    // Measures the rows down to those in sight: with fewer the list might count as shorter than it is, and would jump up
    if (!isPreview() && verticalScrollBar()->value() > 0) painter.rowAt(painter.headerHeight() + scrolled().y() + rowsArea().height());
    content = painter.contentSize();
    if (isPreview()) {
        const DataStore &shown = previewed ? *previewed : of;
        // Pages are built again only after outdate has dropped them; a resize keeps them.
        if (!pages) pages = std::make_unique<Pages>(shown, paperOf(currentPrinter(), shown));
        const QSizeF page = pages->size() * pageScale();
        // A gap stands above the first page and below each one: three pages 1000 pixels high need
        // 3 * 1012 + 12 = 3048.
        content = QSizeF(page.width() + 2 * pageGap, pages->count() * (page.height() + pageGap) + pageGap);
    }
    // Whether all fits without scroll bars, each of which would make the other necessary
    const bool fits = content.width() <= whole.width() && content.height() <= whole.height();
    // The viewport may still be reduced by bars shown earlier. With 400 by 300 in all, a content
    // of 395 by 290 and a viewport of 385 by 285, measuring by the viewport would leave ranges of
    // 10 and 5, and both bars would stay.
    const QSize room = fits ? whole : viewport()->size();
    verticalScrollBar()->setRange(0, std::max(0, int(std::ceil(content.height())) - room.height()));
    verticalScrollBar()->setPageStep(std::max(1, rowsArea().height()));
    verticalScrollBar()->setSingleStep(std::max(20, int(painter.rowRect(1).height())));
    horizontalScrollBar()->setRange(0, std::max(0, int(std::ceil(content.width())) - room.width()));
    horizontalScrollBar()->setPageStep(room.width());
    horizontalScrollBar()->setSingleStep(40);
    placeEditor();

    // The ticks only repaint the viewport, and each renew starts the interval afresh.
    const int interval = int(general("timer_interval", 0));      // milliseconds
    interval > 0 ? clock.start(interval, this) : clock.stop();
}

// The default counts only where the attribute isn't given at all; one that is given but null reads
// as 0.
double DataView::general(const char *path, double otherwise) const {
    const Attribute &attribute = of.general(QLatin1String(path));
    return attribute.given() ? attribute.constant.orZero().toDouble() : otherwise;
}

void DataView::timerEvent(QTimerEvent *event) {
    event->timerId() == clock.timerId() ? viewport()->update() : QAbstractScrollArea::timerEvent(event);
}
void DataView::resizeEvent(QResizeEvent *) { renew(); }
// No pixels are shifted here: the viewport is painted anew, and the editor, a child widget with
// its own geometry, has to be moved along.
void DataView::scrollContentsBy(int, int) {
    placeEditor();
    viewport()->update();
}

QPointF DataView::scrolled() const { return QPointF(horizontalScrollBar()->value(), verticalScrollBar()->value()); }

// -------------------------------------------------------------------------------------------------------------------- painting

void DataView::paintEvent(QPaintEvent *) {
    // A paint may arrive before the posted LayoutRequest, and would otherwise use old ranges or,
    // in a preview, pages already dropped.
    if (stale) renew();
    QPainter p(viewport());
    if (isPreview()) return paintPages(p);
    painter.paint(p, scrolled(), viewport()->size());
    // Asks for new ranges by an event, since setting them here could scroll in the middle of the
    // painting.
    if (painter.contentSize() != content) outdateScrolling();    // rows of different heights are measured as they come into sight
    p.setClipRect(rowsArea());
    const bool grid = of.layout().style == Layout::Grid;
    const QRectF current = painter.rowRect(of.currentRow()).translated(-scrolled());
    if (grid && (of.marksCurrentRow() || of.isSelected(of.currentRow())))
        p.fillRect(QRectF(0, current.top(), std::round(3 * painter.zoom()), current.height() - 1), accent);
    if (!marker.isNull() && !current.isEmpty()) p.drawImage(QPointF(0, current.center().y() - marker.height() / 2.), marker);
    // An open editor keeps its frame even when the focus is elsewhere, for instance in a dialog.
    if (field < 0 || row < 1 || !(hasFocus() || (typing && typing->widget()->isVisible()))) return;
    p.setPen(accent);
    const int inset = grid ? 0 : 1;
    // A one-pixel pen draws an outline one pixel wider and higher than its rectangle, hence the
    // -1: in a grid a field of 100 by 20 gets an outline of just that size. Other styles leave a
    // pixel free above and below.
    p.drawRect(placeOf(field, row).adjusted(0, inset, -1, -1 - inset));
}

bool DataView::isPreview() const { return previewed || general("print.preview", 0) != 0; }
double DataView::pageScale() const { return pixelsPerMillimetre * general("print.preview.zoom", 100) / 100; }

// Needs pages to exist. When outdate drops them it also marks the view stale, and paintEvent
// renews before it comes here.
void DataView::paintPages(QPainter &p) {
    p.fillRect(viewport()->rect(), desk);
    const QSizeF size = pages->size() * pageScale();
    // Centres a page while there is room: 794 pixels in a viewport of 1000 start at 103, in one of
    // 600 at the gap of 12.
    const double left = std::max<double>(pageGap, (viewport()->width() - size.width()) / 2) - scrolled().x();
    for (int page = 1; page <= pages->count(); ++page) {
        const QRectF sheet(QPointF(left, pageGap + (page - 1) * (size.height() + pageGap) - scrolled().y()), size);
        if (!sheet.intersects(viewport()->rect())) continue;
        p.fillRect(sheet, Qt::white);
        // Clip and origin are set for one page and must be undone before the next, whose place is
        // reckoned from the viewport's corner.
        p.save();
        p.setClipRect(sheet);
        p.translate(sheet.topLeft());
        pages->paint(p, page, pageScale());
        p.restore();
    }
}

// ----------------------------------------------------------------------------------------------------------------- the field

bool DataView::isEditable(int object, long at) const {
    // Checks object and row first, because the lookups below use them as indexes. The looks are
    // asked for this very row, so a field may be open in one row and protected in another.
    if (object < 0 || at < 1 || at > of.rowCount() || of.layout().objects[object].kind != LayoutObject::Column) return false;
    return of.look(object, Look::TabSequence, at).toBool() && of.look(object, Look::Visible, at).toBool()
        && !of.look(object, Look::Protect, at).toBool() && of.look(object, Look::Width, at).number() > 0;
}

QList<int> DataView::fields(long at) const {
    QList<int> all;
    for (int i = 0; i < of.layout().objects.size(); ++i) if (isEditable(i, at)) all += i;
    // Fields with equal tab numbers keep their order in the layout: 20, 10, 10 for objects 0, 1, 2
    // gives 1, 2, 0.
    std::stable_sort(all.begin(), all.end(),
                     [&](int a, int b) { return of.look(a, Look::TabSequence, at) < of.look(b, Look::TabSequence, at); });
    return all;
}

// Makes a row and field current, and returns false where the typed text or the store doesn't allow
// it. A script run by accept may change the current row, so that is read only afterwards.
bool DataView::enter(long to, int object) {
    if (!accept()) return false;
    const int before = field;
    const bool led = isEditable(object, to);     // a click beside the fields leads to none
    // Set before setRow, so that rowMoved finds the wanted field already in place; if the row is
    // refused, the old one is put back.
    if (led) field = object;
    if (to != of.currentRow()) {                 // setRow moves the field, too, and raises both rows' events
        if (of.setRow(to)) return true;
        field = before;
        return false;
    }
    if (field == before && row == to) {
        // Entering the field one is already in selects its text, so the next key replaces it.
        if (led && typing) typing->select(0, int(typing->text().size()));
        return true;
    }
    closeEditor();
    stand(to);
    if (field >= 0) of.itemfocuschanged(row, of.columnName());
    viewport()->update();
    return true;
}

// Returns the open editor or makes one for the current field. The result is null where the field
// can't be edited, the control is disabled or the field has no cell editor, as with those that
// toggle serves.
CellEditor *DataView::editor() {
    if (typing || !isEditable(field, row) || !of.enabled()) return typing.get();
    typing = CellEditor::of(of, field, row, painter.fontOf(field, row), painter.alignmentOf(field, row), viewport());
    if (!typing) return nullptr;
    known = of.field(of.layout().objects[field].field, row);
    taken = typing->text();
    written = false;
    typing->typed = [this] { Toolkit::event(of, [this] { typedSomething(); }); };
    typing->chosen = [this] { Toolkit::event(of, [this] { accept(); }); };
    typing->select(0, int(taken.size()));
    if (focusColour != Unset && !typing->isList()) {
        QPalette palette = typing->widget()->palette();
        palette.setColor(QPalette::Base, colour(focusColour));
        typing->widget()->setPalette(palette);
    }
    // Clicks into the editor go to its own widget and not to the viewport, so eventFilter picks
    // them up.
    typing->widget()->installEventFilter(this);
    placeEditor();
    typing->widget()->show();
    setFocusProxy(typing->widget());             // a click beside the fields, or a script, takes no focus from what is typed here
    // By now typing must be set: resume calls editor again, which then returns at once instead of
    // making a second one.
    resume();
    return typing.get();
}

void DataView::setText(const QString &text) {
    if (!editor()) return;
    // Leaves taken as it was, so accept sees a difference and takes the new text like typed text.
    typing->setText(text);
    written = false;
}

bool DataView::rereadLists() {
    const bool choosing = typing && typing->isList();
    // The text is kept over the reading and put back once the entries have changed.
    const QString chosen = choosing ? typing->text() : "";
    const bool read = of.DataStore::rereadLists();
    if (!choosing || !typing) return read;
    const bool same = chosen == taken;
    typing->entriesChanged();
    typing->setText(chosen);
    // A choice not yet taken in leaves taken alone, so accept still sees it as new.
    if (same) taken = typing->text();            // nothing, when the list has lost what the field holds
    return read;
}

/// Ends the editor; the list keeps the focus while one field gives it to the next.
void DataView::closeEditor() {
    if (!typing) return;
    // Emptied before the focus moves, so that handlers called meanwhile find no editor; the widget
    // itself lives until this function ends.
    const std::unique_ptr<CellEditor> old = std::move(typing);
    setFocusProxy(nullptr);
    update();                                    // the list's own frame shows the focus
    viewport()->update();                        // the field's frame stands around the editor
    // Where the focus was outside the editor, it is left there.
    if (!old->widget() || !(old->widget()->hasFocus() || old->widget()->isAncestorOf(QApplication::focusWidget()))) return;
    // Keeps focusInEvent from entering a field or opening a new editor while this one is going.
    QScopedValueRollback<bool> now(closing, true);
    setFocus();
}

// The focus is tested first, so a view without it opens no editor.
void DataView::resume() { if (hasFocus() && editor()) typing->widget()->setFocus(); }

QRect DataView::rowsArea() const {
    return viewport()->rect().adjusted(0, int(painter.headerHeight()), 0, -int(painter.footerHeight()));
}

QRect DataView::placeOf(int object, long at) const { return painter.objectRect(object, at).translated(-scrolled()).toRect(); }

void DataView::placeEditor() {
    if (!typing) return;
    // The editor lies within the frame that paintEvent draws, which outside a grid is set in by
    // one more pixel above and below.
    const int frame = of.layout().style == Layout::Grid ? 1 : 2;
    const QRect place = placeOf(field, row).adjusted(1, frame, -1, -frame);
    typing->widget()->setGeometry(place);
    // The mask counts in the editor's own coordinates: under a heading 30 pixels high, an editor
    // whose top is at 20 shows only from its tenth pixel down.
    typing->widget()->setMask(QRegion(rowsArea()).translated(-place.topLeft()));  // it scrolls under the heading, as the row does
}

// True when nothing stands in the way: no editor, a take already running whose script asks again,
// or a text unchanged since it was last taken. With written set, even an unchanged text is taken.
bool DataView::accept() { return !typing || accepting || (typing->text() == taken && !written) || take(typing->text()); }

/// Takes a typed or chosen text into the row; a script may refuse it.
bool DataView::take(const QString &typed) {
    // Stops a script that calls accept from starting a second take, and outdate from resetting the
    // editor when setItem changes the row.
    QScopedValueRollback<bool> now(accepting, true);
    const LayoutObject &object = of.layout().objects[field];
    // Field and row id are remembered because the script in itemchanged may change both before the
    // value is stored.
    const int column = field;
    const qint64 taking = id;
    const bool same = typing && typed == taken;
    const std::optional<Value> value = typedValue(of, field, row, typed);
    if (!value) return refuse(typed);
    enum { Accept, Stay, GoOn };
    // The script answers 1 to refuse the text and 2 to leave the store's value and let the user go
    // on; any other answer takes the value.
    const long answer = of.itemchanged(row, object.name, value->text());
    if (answer == Stay) return refuse(typed);
    written = false;
    const long at = of.rowOf(taking);            // the script may have moved or deleted the row
    if (at && answer != GoOn && !same) of.setItem(at, of.column(object.field).name, *value);
    // From here on known and taken may belong to another field's editor, which must not get this
    // value. Check boxes and radio buttons, having no editor, end here too.
    if (!typing || field != column || id != taking) return true;
    known = of.field(object.field, at);
    if (answer == GoOn) typing->setText(editedText(of, field, at));
    taken = typing->text();
    return true;
}

/// Marks a text that can't stay, and says so: never while the user is still typing, and once for each of his keys and clicks, since a save
/// may ask several times. Who leaves the window is first asked whether he wants to keep what he has typed.
bool DataView::refuse(const QString &typed) {
    if (!typing) return false;                   // a check box shows what it was
    showWrong(true);
    const Window::State &window = Toolkit::of(*of.window());
    if (window.closing && window.answersBefore == Toolkit::Events::answers) return false;
    // The test of writing comes first, so a refusal during typing doesn't use up the one message.
    // The exchange notes the present count of keys and clicks; a second refusal at the same count
    // ends here.
    if (writing || std::exchange(told, Toolkit::Events::hands) == Toolkit::Events::hands) return false;
    const int before = Toolkit::Events::answers;
    // An answer other than 0 from the script suppresses the standard message. Either may close the
    // editor, so typing is tested again below.
    if (of.itemerror(row, of.columnName(), typed) == 0) message({}, QString("«%1» no es un valor válido.").arg(typed), Icon::Exclamation);
    if (typing && Toolkit::Events::answers != before) typing->select(0, int(typing->text().size()));       // what is typed next replaces it
    return false;
}

/// Marks a wrong text in red, until something else is typed.
void DataView::showWrong(bool wrong) {
    // Starts from the editor's own palette, which keeps the background that editor may have given
    // it.
    QPalette palette = typing->widget()->palette();
    palette.setColor(QPalette::Text, wrong ? Qt::red : QApplication::palette().color(QPalette::Text));
    typing->widget()->setPalette(palette);
}

void DataView::typedSomething() {
    // While this is set, refuse only marks the text, should the script in editchanged cause it to
    // be taken.
    QScopedValueRollback<bool> now(writing, true);
    showWrong(false);
    // A number that has been typed in counts as written even if its text ends up as it began, so
    // accept still raises itemchanged for it.
    written = of.column(of.layout().objects[field].field).type == LayoutColumn::Number;
    const std::optional<Value> value = typedValue(of, field, row, typing->text());
    of.editchanged(row, of.columnName(), value ? value->text() : typing->text());
}

// ---------------------------------------------------------------------------------------------------------------- keys

void DataView::focusInEvent(QFocusEvent *event) {
    update();                                    // the frame shows the focus
    // When closeEditor hands the focus back, closing is set and nothing is entered or opened.
    if (closing || event->reason() == Qt::MouseFocusReason) return;              // a click says itself where the focus goes
    if (field < 0) Toolkit::event(of, [this] { enter(of.currentRow(), fields(of.currentRow()).value(0, -1)); });
    resume();
    viewport()->update();
}

bool DataView::moveRow(long to) {
    // With ten rows, 15 becomes 10; with none the result is 1, and the test of rowCount below
    // keeps that from being entered.
    to = std::clamp(to, 1L, std::max(1L, of.rowCount()));
    const bool stays = to == of.currentRow();
    if (!stays && of.rowCount() && enter(to, field)) showRow(to);
    const bool counts = typing && !typing->isList() && of.column(of.layout().objects[field].field).type == LayoutColumn::Number;
    if (stays && counts && accept() && typing) typing->select(0, int(typing->text().size()));    // the next number replaces this one
    resume();
    return true;
}

bool DataView::moveField(int by) {
    // A refused text still uses up the key, so Tab doesn't carry the focus out of the view.
    if (!accept()) return true;                  // a choice may show other fields, or hide some
    const QList<int> here = fields(row);
    if (here.isEmpty()) return false;
    // With fields 3, 5, 8, going on from 5 leads to 8, and from 8 to the first field of the next
    // row. If the current field isn't in the list, indexOf gives -1, so a step forward leads to
    // the first. Beyond the last row there are no fields, and false tells the caller that the key
    // wasn't used.
    const qsizetype next = here.indexOf(field) + by;
    if (next >= 0 && next < here.size()) enter(row, here[next]);
    else if (const QList<int> there = fields(row + by); !there.isEmpty()) enter(row + by, by > 0 ? there.first() : there.last());
    else return false;
    resume();
    return true;
}

// Returns whether the key was used; false leaves it to the editor or the caller.
bool DataView::key(Key key, Modifiers modifiers) {
    const bool keepsLines = typing && typing->keepsLines();
    const bool form = of.rowCount() <= 1;
    const bool end = key == Key::End;
    const long now = of.currentRow();
    const int across = painter.recordsPerLine();
    switch (key) {
    case Key::Tab: return moveField(modifiers == Modifiers::Shift ? -1 : 1);
    case Key::Up:
    case Key::Down:
        if (keepsLines || (form && typing && typing->isList())) return false;    // the next entry of its list
        return moveRow(now + (key == Key::Up ? -across : across));
    case Key::PageUp:
    case Key::PageDown: {
        if (keepsLines) return false;
        if (isPreview() || form) {
            showPage(key == Key::PageUp ? -1 : 1);
            return true;
        }
        // Whole lines in sight times the records in each: 300 pixels with rows of 20, two side by
        // side, make 30. At least one line is moved, however high a row is.
        const long rows = std::max(1, int(rowsArea().height() / std::max(1., painter.rowRect(1).height()))) * across;
        return moveRow(now + (key == Key::PageUp ? -rows : rows));
    }
    case Key::Home:
    case Key::End:
        // While typing, Home and End belong to the text; with Ctrl they go to the first and last
        // row.
        if (typing && modifiers != Modifiers::Ctrl) return false;
        return moveRow(end ? of.rowCount() : 1);
    case Key::Left:
    case Key::Right:
        if (typing) return false;
        if (across > 1) return moveRow(now + (key == Key::Left ? -1 : 1));
        horizontalScrollBar()->triggerAction(key == Key::Left ? QScrollBar::SliderSingleStepSub : QScrollBar::SliderSingleStepAdd);
        return true;
    case Key::Space:
        if (typing || !isEditable(field, row)) return false;
        toggle({});
        return true;
    default: return false;
    }
}

/// Toggles a check box, or chooses the radio button at this place; without a place the next one.
void DataView::toggle(const QPointF &at) {
    const LayoutObject &object = of.layout().objects[field];
    const QString now = of.field(object.field, row).text();
    // Whatever isn't the on value, null included, turns on.
    if (object.edit == EditStyle::CheckBox) take(now == object.on ? object.off : object.on);
    if (object.edit != EditStyle::RadioButtons) return;
    // The first of each pair is passed to take as if typed; the second is compared with what the
    // field holds.
    const auto values = of.column(object.field).values;
    const QRectF place = placeOf(field, row);
    const int columns = object.buttonColumns, lines = (int(values.size()) + columns - 1) / columns;
    const auto chosen = std::ranges::find(values, now, &std::pair<QString, QString>::second) - values.begin();
    const int number = at.isNull() ? (chosen < values.size() ? int((chosen + 1) % values.size()) : 0)
        : int((at.y() - place.top()) / place.height() * lines) * columns + int((at.x() - place.left()) / place.width() * columns);
    // Cells of the last line without a button give a number past the end and are ignored, as is
    // the button already chosen.
    if (number >= 0 && number < values.size() && values[number].second != now) take(values[number].first);
}

// --------------------------------------------------------------------------------------------------------------------- scrolling

void DataView::showRow(long to, bool amid) {
    if (stale) renew();
    // The painter counts from the top of the heading, the scroll bar from the first row, so the
    // heading's height comes off.
    const QRectF line = painter.rowRect(to).translated(0, -painter.headerHeight());
    if (line.isEmpty()) return;
    QScrollBar *bar = verticalScrollBar();
    const int room = rowsArea().height();
    if (line.bottom() > bar->maximum() + room) renew();          // the rows down to this one have just been measured
    const bool away = line.bottom() < bar->value() - 1 || line.top() > bar->value() + room + 1;  // the next row only touches the edge
    // A row 20 high at 1000 in a room of 300 puts the bar at 860, which centres it. A row higher
    // than the room is shown from its top, here and below.
    if (amid && away) bar->setValue(int(std::min(line.top(), line.center().y() - room / 2.)));
    else if (line.top() < bar->value()) bar->setValue(int(line.top()));
    else if (line.bottom() > bar->value() + room) bar->setValue(int(std::ceil(line.bottom())) - std::max(room, int(line.height())));
}

void DataView::showPage(int by) {
    if (stale) renew();
    // In a preview one step is a page with its gap, so each page stops at the same height in the
    // view.
    const int step = isPreview() ? int(pages->size().height() * pageScale()) + pageGap : verticalScrollBar()->pageStep();
    verticalScrollBar()->setValue(verticalScrollBar()->value() + by * step);
}

long DataView::firstRow() const { return painter.rowAt(painter.headerHeight() + scrolled().y()); }

// ------------------------------------------------------------------------------------------------------------------------- mouse

Hit DataView::at(const QPointF &point) const { return isPreview() ? Hit {} : painter.hit(point, scrolled(), viewport()->size()); }

int DataView::edgeAt(const QPointF &at) const {
    if (of.layout().style != Layout::Grid || isPreview() || at.y() >= painter.headerHeight()) return -1;
    int found = -1;
    // Runs through to the end, so of two edges within four pixels of the pointer the later object
    // is taken.
    for (int object = 0; object < of.layout().objects.size(); ++object) {
        const LayoutObject &o = of.layout().objects[object];
        const bool column = o.band == "detail" && (o.kind == LayoutObject::Column || o.kind == LayoutObject::Compute);
        if (column && std::abs(painter.objectRect(object, 1).right() - scrolled().x() - at.x()) <= 4
            && of.look(object, Look::Visible, 1).toBool()) found = object;
    }
    return found;
}

void DataView::mousePressEvent(QMouseEvent *event) {
    const QPointF point = event->position();
    // Cleared on each press, so a press that leads nowhere leaves nothing for the release to act
    // on.
    drag = {};
    pressed = {};
    if (event->button() == Qt::RightButton)
        return Toolkit::event(of, [&] { const Hit hit = at(point); of.rightDown(hit.row, hit.name); });
    if (event->button() != Qt::LeftButton) return;
    if (const int edge = edgeAt(point); edge >= 0) {
        // Keeps the width and the point at the start of the drag, from which mouseMoveEvent
        // reckons each new width.
        drag = {edge, point, of.look(edge, Look::Width, 1).number().toDouble(), 0, true};
        return;
    }
    Toolkit::event(of, [&] {
        const Hit hit = at(point);
        // If the row or field can't be entered, the press ends here: no clicked event follows, and
        // the focus goes back to the open field.
        if (hit.row > 0 && of.rowCount() && !enter(hit.row, hit.object)) return resume();
        pressed = hit;
        if (hit.object >= 0 && of.look(hit.object, Look::Moveable, hit.row).toBool())
            drag = {hit.object, point, of.look(hit.object, Look::X, hit.row).number().toDouble(),
                    of.look(hit.object, Look::Y, hit.row).number().toDouble()};
        of.clicked(hit.row, hit.name);
        resume();
        // The script in clicked may have moved on, so the editor is told only if it still stands
        // on the field that was hit.
        if (typing && hit.row == row && hit.object == field) typing->noteClick();
    });
}

void DataView::mouseDoubleClickEvent(QMouseEvent *event) {
    const QPointF point = event->position();
    if (event->button() != Qt::LeftButton || edgeAt(point) >= 0) return;
    Toolkit::event(of, [&] {
        // Qt sends this in place of the second press, so the release that follows finds its object
        // here.
        pressed = at(point);
        of.doubleclicked(pressed.row, pressed.name);
    });
}

void DataView::mouseMoveEvent(QMouseEvent *event) {
    const QPointF by = event->position() - drag.from;
    if (drag.object < 0) {
        const Hit hit = at(event->position());
        const bool hand = hit.object >= 0
            && of.look(hit.object, Look::Pointer, hit.row).text().compare("HyperLink!", Qt::CaseInsensitive) == 0;
        if (edgeAt(event->position()) >= 0) viewport()->setCursor(Qt::SplitHCursor);
        else if (hand) viewport()->setCursor(Qt::PointingHandCursor);
        else viewport()->unsetCursor();
        return;
    }
    const QString name = of.layout().objects[drag.object].name;
    const QPoint units = Scale {painter.zoom() * painter.stretch(), painter.zoom()}.units(by);
    // Adds the whole distance to the starting width, so rounding doesn't build up from move to
    // move. A width of 300 dragged by 50 units becomes 350; dragged by -280 it stops at 40.
    if (drag.width) {
        of.set(name + ".width", std::max<qint64>(40, qint64(drag.x) + units.x()));
    } else {
        of.set(name + ".x", std::max<qint64>(0, qint64(drag.x) + units.x()));
        of.set(name + ".y", std::max<qint64>(0, qint64(drag.y) + units.y()));
    }
}

void DataView::mouseReleaseEvent(QMouseEvent *event) {
    // Read before the drag is cleared; a release that ends a widening counts as no click.
    const bool widened = drag.width;
    drag = {};
    if (event->button() != Qt::LeftButton || widened) return;
    const QPointF point = event->position();
    Toolkit::event(of, [&] {
        const Hit hit = at(point);
        // Acts only if the button was pressed on the same object in the same row; pulling off a
        // button before letting go does nothing.
        if (hit.object >= 0 && hit.object == pressed.object && hit.row == pressed.row) {
            const LayoutObject &object = of.layout().objects[hit.object];
            if (object.kind == LayoutObject::Button) of.buttonclicked(hit.row, object.other.value("action"), object.name);
            else if (hit.object != field || hit.row != row) return;
            else if (typing && typing->isList()) static_cast<QComboBox *>(typing->widget())->showPopup();
            else if (!typing && isEditable(field, row)) toggle(point);
        }
    });
}

/// Tells the list, too, of clicks into the field that is being edited.
bool DataView::eventFilter(QObject *receiver, QEvent *event) {
    const bool twice = event->type() == QEvent::MouseButtonDblClick;
    // Only reports the click; the event still goes on to the editor, which places its cursor.
    if (typing && receiver == typing->widget() && (twice || event->type() == QEvent::MouseButtonPress)) {
        Toolkit::event(of, [&] {
            if (!twice) of.clicked(row, of.columnName());
            else of.doubleclicked.post(row, of.columnName());     // a script may end the field, which is still in use here
        });
    }
    return QAbstractScrollArea::eventFilter(receiver, event);
}
