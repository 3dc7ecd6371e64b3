#pragma once
#include "datawindow/bandpainter.h"

/// Bands below each other as on an endless roll, nested reports among them. Paper cuts it into pages, a screen shows a part of it.
class Strip {
public:
    explicit Strip(const BandPainter &painter) : bands(&painter) {}

    struct Piece {
        static constexpr int Whole = -1, Ground = -2;            // for `object`

        const BandPainter *bands;
        const BandPainter::Band *band;
        long row;
        int object;                              ///< one object of a growing band; or its Ground; otherwise the Whole band
        QRectF at;
        double keep;                             ///< no page ends between its top and here
        void draw(QPainter &painter) const;
    };
    /// What stands again at the top of a page that begins between `from` and `to`.
    struct Heading { QList<Piece> pieces; double height, from, to; };

    void addBand(QAnyStringView name, long row);
    /// With the headers and trailers of their groups, the summary behind the last one. Those that are there already stay as they are.
    void addRows(long upTo, double downTo = 1e15);
    void addAll();                               ///< of a nested report: its header and footer too
    long rowsDone() const { return done; }

    double height() const { return bottom; }
    QRectF lineAt(long row) const;               ///< of the rows that stand side by side, group headers left out
    QList<Piece> between(double from, double to) const;

    QList<Piece> pieces;                         ///< in drawing order
    QList<Heading> headings;
    QList<double> newPages;

private:
    void addLine(long row);
    void addGrown(const BandPainter::Band &band, long row);
    void addHeading(QAnyStringView band, long row);
    void closeHeading();
    void append(const Strip &nested, const QPointF &at);
    void keepTogether(int first);

    struct Line { double top; int piece, detail; };
    QList<Line> lines;
    QList<int> open;                             ///< headings whose end isn't reached
    const BandPainter *bands;
    long done = 0;
    bool complete = false;
    double bottom = 0;
    int loose = -1;                              ///< first heading piece that waits for its first row
};
