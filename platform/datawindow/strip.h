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
        int object;                              ///< one object of a growing band, its Ground, or the Whole band
        QRectF at;
        double keep;                             ///< no page ends between its top and this edge
        void draw(QPainter &painter) const;
    };
    /// A heading that stands again at the top of each page that begins between `from` and `to`.
    struct Heading { QList<Piece> pieces; double height, from, to; };

    void addBand(QAnyStringView name, long row);
    /// Adds rows with the headers and trailers of their groups, and the summary behind the last one. Rows that are there already stay as
    /// they are.
    void addRows(long upTo, double downTo = 1e15);
    void addAll();                               ///< adds everything of a nested report, its header and footer too
    long rowsDone() const { return done; }

    double height() const { return bottom; }
    QRectF lineAt(long row) const;               ///< place of the line with this row, group headers left out
    QList<Piece> between(double from, double to) const;

    QList<Piece> pieces;                         ///< in drawing order
    QList<Heading> headings;
    QList<double> newPages;

private:
    void addLine(long row);
    void addGrown(const BandPainter::Band &band, long row);
    void addHeading(QAnyStringView band, long row);
    void closeHeading();
    void append(const Strip &nested, const QPointF &at, double keep);      ///< no page ends between its top and `keep`
    void keepTogether(int first);

    struct Line { double top; int piece, detail; };
    QList<Line> lines;
    QList<int> open;                             ///< headings whose rows are still coming
    const BandPainter *bands;
    long done = 0;
    bool complete = false;
    double bottom = 0;
    int loose = -1;                              ///< first piece of a heading without a row yet
};
