#pragma once
#include "datawindow/datastore.h"
#include "datawindow/letters.h"
#include <QColor>
#include <QRectF>

class QImage;
class QPainter;

/// An object as it stands on one row. Its place is in dots from the corner of its band.
struct Appearance {
    bool visible = true, grows = false;
    bool inColumn = true;                        ///< gets narrower with the columns of its grid; a total below them doesn't
    bool framed = false;                         ///< has a frame: a field of a form on the screen, to type into
    QRectF at;                                   ///< its place; of a line the two ends
    QColor ink = Qt::black, ground = Qt::transparent, fill = Qt::transparent, pen = Qt::black;
    double penWidth = 1;
    Letters *letters = nullptr;                  ///< the object's font
    Qt::Alignment align = Qt::AlignLeft;
    enum Border { None, Shadowed, Box, Resizable, Underlined, Lowered, Raised };
    int border = None;

    // The same in the layout's measures
    QRectF units;
    QString face;
    double height = -10;
    int weight = 400;
    bool italic = false, underline = false, opaque = true;
};

/// The objects of one store, made ready to be drawn with so many dots for each design pixel (96 to the inch), and `stretch` times as wide.
/// What is the same on every row is worked out once.
class BandPainter {
public:
    enum class On { Screen, Paper };
    BandPainter(const DataStore &painted, double dotsPerPixel, On surface, double timesWider = 1);

    struct Band {
        QString name;
        double height = 0;
        bool visible = false;                    ///< whether it has a height, or grows into one
        bool growing = false;                    ///< whether its height follows its texts and nested reports
        QList<int> objects;
    };
    const Band &band(QAnyStringView name) const; ///< an invisible one for an unknown name
    double width() const { return right; }       ///< right edge of everything that has a fixed place
    const BandPainter *nested(int object) const;     ///< painter of a nested report; null when it has no layout
    int recordsPerLine() const { return perLine; }
    QSizeF labelSize() const { return label; }
    QSizeF labelStep() const { return step; }    ///< distance from one label to the next
    void turnTo(const DataStore::Page &page) const;              ///< sets page numbers and totals, of nested reports too

    Appearance appearance(int object, long row) const;
    double textHeight(int object, const Appearance &appearance, long row) const;           ///< height that the text needs at this width
    void drawGround(QPainter &painter, const Band &band, long row, const QRectF &at) const;
    void draw(QPainter &painter, const Band &band, long row, const QPointF &corner) const;
    void draw(QPainter &painter, int object, const Appearance &appearance, long row) const;
    bool drawGraph(QPainter &painter, const QRectF &whole) const;                ///< false unless the layout is nothing but a graph

    double across(double units) const;           ///< units of the layout in dots
    double down(double units) const;
    double general(const QString &name, double otherwise = 0) const;             ///< a number of the layout itself

    const DataStore &store;
    const Layout &layout;
    const double scale;
    const bool paper;
    const double stretch;

private:
    struct Prepared { Appearance always; QList<Look> varying; };
    struct Widened { double edge, by; }; ///< column with another width: its right edge in the layout, and how much further that is now
    void widen();
    void apply(Appearance &appearance, Look look, const Value &value) const;
    void measure(Appearance &appearance) const;
    long rowOf(int object, long row) const;
    void drawField(QPainter &painter, int object, const Appearance &appearance, long row) const;
    enum class Words { Label, Field };
    void drawText(QPainter &painter, const Appearance &appearance, const QString &text, Words kind) const;
    void drawPicture(QPainter &painter, const QRectF &at, const QString &file, Qt::Alignment align) const;
    void drawCheckBox(QPainter &painter, const Appearance &appearance, bool on, const QString &text, bool textLeft) const;
    void drawRadioButtons(QPainter &painter, int object, const Appearance &appearance, const QString &chosen) const;
    void drawButton(QPainter &painter, int object, const Appearance &appearance, long row) const;
    void drawGroupBox(QPainter &painter, const Appearance &appearance, const QString &text) const;
    void drawFrame(QPainter &painter, const Appearance &appearance, bool list) const;
    void drawBorder(QPainter &painter, const Appearance &appearance) const;

    QList<Prepared> prepared;
    QList<Band> bands;
    QList<Widened> wider;
    std::map<int, std::unique_ptr<BandPainter>> reports;
    double right = 0;
    int perLine = 1;
    QSizeF label, step;
};
