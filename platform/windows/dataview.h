#pragma once
#include "datawindow/pages.h"
#include "datawindow/painter.h"
#include "windows/celleditor.h"
#include "windows/datawindow.h"
#include <QAbstractScrollArea>
#include <QBasicTimer>

/// The widget of a data window: it shows and scrolls the rows, and holds the one field that is being edited.
class DataView : public QAbstractScrollArea {
public:
    explicit DataView(DataWindow &control);
    ~DataView() override;

    // What has changed
    void outdate();                              ///< something to paint anew
    void rowsChanged();                          ///< other rows, or another order of them
    void leaveRow();                             ///< what is being typed has no place any more
    void rowMoved();                             ///< another row is the current one
    void leavePages() { pages.reset(); }         ///< their store goes

    // The field at hand
    int object() const { return field; }         ///< -1 none
    bool isEditable(int object, long row) const;
    bool enter(long row, int object);            ///< false when the field before doesn't let go, or the row refuses
    void resume();                               ///< typing, where the list has the focus
    bool accept();                               ///< the typed text into the row
    CellEditor *editor();                        ///< null when there is nothing to type in
    bool keepsEnter() const { return typing && typing->keepsLines(); }

    bool key(Key key, Modifiers modifiers);      ///< true when it has done its work
    void showRow(long row);
    void showPage(int by);
    long firstRow() const;
    Hit at(const QPointF &point) const;          ///< in the viewport
    QRect placeOf(int object, long row) const;
    QImage marker;                               ///< in front of the current row
    const DataStore *previewed = nullptr;        ///< whose pages are shown; null: its own, where the layout says so
protected:
    bool event(QEvent *event) override;
    bool eventFilter(QObject *receiver, QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void scrollContentsBy(int across, int down) override;
    void timerEvent(QTimerEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *) override { viewport()->update(); }         // the frame round a check box goes
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
private:
    void renew();                                ///< scroll bars, and the editor's place
    void outdateScrolling();
    double general(const char *path, double otherwise) const;    ///< a number of the layout itself
    QPointF scrolled() const;
    QRect rowsArea() const;                      ///< of the viewport, between headings and footer
    QList<int> fields(long row) const;           ///< that Tab reaches, in its order
    void agree();
    void stand(long in);                         ///< on this row
    void closeEditor();
    void placeEditor();
    bool take(const QString &typed);
    void typedSomething();
    void showWrong(bool wrong);
    bool moveField(int by);
    bool moveRow(long to);
    void toggle(const QPointF &at);
    int edgeAt(const QPointF &at) const;         ///< the grid's column whose right edge is there, -1 none
    bool isPreview() const;
    void paintPages(QPainter &painter);
    double pageScale() const;

    DataWindow &of;
    Painter painter;
    std::unique_ptr<Pages> pages;                ///< of a preview
    bool stale = true;
    QSizeF content;                              ///< as the scroll bars know it
    QBasicTimer clock;                           ///< of a layout that shows the time

    int field = -1;
    long row = 0;                                ///< of the field
    qint64 id = 0;                               ///< of the row, wherever it moves
    std::unique_ptr<CellEditor> typing;
    Value known;                                 ///< what the field held when its editor last agreed with it
    QString taken;                               ///< the text that stood for it
    bool accepting = false, closing = false;

    Hit pressed;
    /// x and y as they were, or the width
    struct Drag { int object = -1; QPointF from; double x = 0, y = 0; bool width = false; } drag;
};
