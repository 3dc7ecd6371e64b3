#pragma once
#include "datawindow/datastore.h"
#include <QPageLayout>
#include <QSizeF>

class QPainter;
class QImage;

/// Where something of a layout stands on the screen, in pixels of the painted surface.
struct Hit {
    long row = 0;                                ///< 0 on headings, footers and empty ground
    int object = -1;                             ///< its number in the layout; -1 none
    QString name;
    QRectF at;
};

/// The one painter: it draws a store's layout as a scrolled screen, or page by page for preview, printer, PDF and picture.
/// Screen and paper share every object; only who asks for which part differs.
class Painter {
public:
    explicit Painter(const DataStore &store);
    ~Painter();

    // Screen: work and time depend on what is seen, whatever the number of rows.
    void setZoom(double factor);                 ///< 1 is the design size
    QSizeF contentSize() const;                  ///< the whole of it, header and footer included
    double headerHeight() const;
    double footerHeight() const;
    QRectF rowRect(long row) const;              ///< before scrolling
    long rowAt(double y) const;
    /// Draws what a view of this size shows when it is scrolled to `from`.
    void paintScreen(QPainter &painter, const QPointF &from, const QSizeF &view) const;
    Hit hit(const QPointF &at, const QPointF &from, const QSizeF &view) const;
    QRectF objectRect(int object, long row) const;               ///< where an editor goes, before scrolling

    // Paper
    struct Paper { QSizeF millimetres {210, 297}; QMarginsF margins {0, 0, 0, 0}; bool landscape = false; bool roll = false; };   ///< a roll is as long as its content
    int layPages(const Paper &paper);            ///< how many there are
    QSizeF pageSize(int page) const;             ///< millimetres
    void paintPage(QPainter &painter, int page, double dotsPerMillimetre) const;

    void changed();                              ///< the store's rows or attributes are others now
private:
    struct Inside;
    std::unique_ptr<Inside> in;
};
