#pragma once
#include <QSizeF>
#include <memory>

class DataStore;
class QPainter;

/// The paper of a printer. A roll is as long as its content.
struct Paper {
    QSizeF millimetres {210, 297};
    bool roll = false;
    double edge = 0;                             ///< millimetres at either side that the printer doesn't reach
};

/// A store on paper: headers and footers on every page, totals once, nested reports flowing from page to page, labels in their places.
/// Preview, printer, PDF and picture show the same pages. The store must not change as long as they are used.
class Pages {
public:
    Pages(const DataStore &store, const Paper &paper);
    ~Pages();
    int count() const;                           ///< at least 1
    QSizeF size() const;                         ///< millimetres, turned as the layout says
    void paint(QPainter &painter, int page, double dotsPerMillimetre) const;     ///< pages count from 1

    static double widthOf(const DataStore &store);               ///< width of its content in millimetres
    static constexpr int resolution = 1200;      ///< dots to the inch for all measures
private:
    struct Inside;
    std::unique_ptr<Inside> in;
};
