#pragma once
#include "datawindow/datastore.h"
#include <QFont>
#include <QRectF>

class QPainter;

/// The object of a layout at a point of the screen. Measures are pixels of the painted surface.
struct Hit {
    long row = 0;                                ///< 0 on headings, footers and empty ground
    int object = -1;                             ///< number of the object in the layout; -1 for none
    QString name, band;
    QRectF at;
};

/// Draws a store on the screen: headings and footer stay, the rows between them scroll. Work and time depend on what is seen, whatever the
/// number of rows. Paper shows the same objects, see Pages.
class Painter {
public:
    explicit Painter(const DataStore &store);
    ~Painter();
    void changed();                              ///< to be called when the store has other rows, another layout or other attributes

    /// Factor 1 is the design size; `stretch` makes all but the texts wider. The columns of a grid give that back where they don't all fit
    /// into `room`.
    void setZoom(double factor, double stretch = 1, double room = 0);
    double zoom() const;
    double stretch() const;
    QSizeF contentSize() const;                  ///< size of everything, headings and footer included; a graph takes the room there is
    double headerHeight() const;
    double footerHeight() const;
    QRectF rowRect(long row) const;              ///< before scrolling
    long rowAt(double y) const;                  ///< before scrolling; 0 when there is none

    /// Draws what a view of this size shows when it is scrolled to `from`.
    void paint(QPainter &painter, const QPointF &from, const QSizeF &view) const;
    Hit hit(const QPointF &at, const QPointF &from, const QSizeF &view) const;
    QRectF objectRect(int object, long row) const;               ///< place for an editor, before scrolling
    QFont fontOf(int object, long row) const;
    Qt::Alignment alignmentOf(int object, long row) const;
    int recordsPerLine() const;
private:
    struct Inside;
    std::unique_ptr<Inside> in;
};
