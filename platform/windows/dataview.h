#pragma once
#include "datawindow/pages.h"
#include "datawindow/painter.h"
#include "windows/celleditor.h"
#include "windows/datawindow.h"
#include <QAbstractScrollArea>
#include <QBasicTimer>

/// The widget of a data window: shows and scrolls the rows, and holds the one field that is being edited.
class DataView : public QAbstractScrollArea {
public:
    explicit DataView(DataWindow &control);
    ~DataView() override;

    // Changes in the store
    void outdate();                              ///< has to be painted anew
    void rowsChanged();                          ///< other rows, or another order
    void leaveRow();                             ///< gives up the field: its row goes
    void rowMoved();                             ///< another row is the current one
    void leavePages() { pages.reset(); }         ///< drops the pages: their store goes

    // The field that is being edited
    int object() const { return field; }         ///< -1: none
    bool isEditable(int object, long row) const;
    bool enter(long row, int object);            ///< false when the field before doesn't let go, or the row refuses
    void resume();                               ///< opens the editor where the list has the focus
    bool accept();                               ///< takes the typed text into the row
    CellEditor *editor();                        ///< null when nothing is being typed
    void setText(const QString &text);           ///< the editor's, by code
    bool rereadLists();
    bool keepsEnter() const { return typing && typing->keepsLines(); }

    bool key(Key key, Modifiers modifiers);      ///< true when the key has done its work
    /// Scrolls as little as brings the row into view; with `amid` one that was out of sight comes to the middle, its neighbours with it.
    void showRow(long row, bool amid = false);
    void showPage(int by);
    long firstRow() const;
    Hit at(const QPointF &point) const;          ///< what lies at a point of the viewport
    QRect placeOf(int object, long row) const;
    QImage marker;                               ///< picture in front of the current row
    const DataStore *previewed = nullptr;        ///< store whose pages are shown; null: its own, where the layout says so
protected:
    bool event(QEvent *event) override;
    bool eventFilter(QObject *receiver, QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void scrollContentsBy(int across, int down) override;
    void timerEvent(QTimerEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *) override { // takes away the frames round the list and round a check box
        update();
        viewport()->update();
    }
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
private:
    void renew();                                ///< places scroll bars and editor anew
    void outdateScrolling();
    double general(const char *path, double otherwise) const;    ///< a number of the layout itself
    QPointF scrolled() const;
    QRect rowsArea() const;                      ///< part of the viewport between headings and footer
    QList<int> fields(long row) const;           ///< fields of a row in the order of Tab
    void agree();
    void stand(long in);                         ///< makes this row the current one
    void closeEditor();
    void placeEditor();
    bool take(const QString &typed);
    void typedSomething();
    bool refuse(const QString &typed);           ///< always false
    void showWrong(bool wrong);
    bool moveField(int by);
    bool moveRow(long to);
    void toggle(const QPointF &at);
    int edgeAt(const QPointF &at) const;         ///< number of the grid column whose right edge is there; -1 for none
    bool isPreview() const;
    void paintPages(QPainter &painter);
    double pageScale() const;

    DataWindow &of;
    Painter painter;
    std::unique_ptr<Pages> pages;                ///< pages of a preview
    bool stale = true;
    QSizeF content;                              ///< size from which the scroll bars were set
    QBasicTimer clock;                           ///< timer of a layout that shows the time

    int field = -1;
    long row = 0;                                ///< row of the field
    qint64 id = 0;                               ///< id of that row, wherever it moves
    std::unique_ptr<CellEditor> typing;
    Value known;                                 ///< the field's value when its editor last agreed with it
    QString taken;                               ///< the typed text for that value
    bool written = false;                        ///< a number was typed since, be it the same one: that is a count, too
    bool accepting = false, closing = false;
    bool writing = false;                        ///< a key is changing the text
    int told = -1;                               ///< the key or click at which the user heard that the text can't stay

    Hit pressed;
    /// An object that the user drags: its place, or its width, when he began
    struct Drag { int object = -1; QPointF from; double x = 0, y = 0; bool width = false; } drag;
};
