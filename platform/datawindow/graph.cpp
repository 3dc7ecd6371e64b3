/*
 * Draws a graph for a report: adds up the values of the rows by category, picks a value axis with
 * round steps, and paints texts, grid and either columns or a line. A Chart holds the state of a
 * single drawing. The order of steps in `draw` is fixed: the axis needs the sums, the plot area
 * needs the width of the axis numbers, and x() and y() need the plot area, the room of a category
 * and both ends of the axis.
 */
#include "datawindow/graph.h"
#include "datawindow/bandpainter.h"
#include "datawindow/style.h"
#include "values/mask.h"
#include <QPainter>
#include <cmath>

namespace {

struct Category { Value name; double sum = 0; };

/// Distance between two lines of the value axis: 1, 2 or 5 of some power of ten, so that there are about six lines.
double stepOf(double span) {
    // The span must be above 0 for the logarithm; chooseAxis calls this only then.
    const double rough = span / 6;
    const double power = std::pow(10, std::floor(std::log10(rough)));
    for (int factor : {1, 2, 5}) if (factor * power >= rough) return factor * power;
    // A span of 1000 gives rough 166.7 and power 100, so the step is 200. A span of 4500 gives
    // 750, for which even 500 is too small, so the step is 1000.
    return 10 * power;
}

class Chart {
public:
    Chart(QPainter &canvas, const BandPainter &report, int number, const Appearance &look);
    void draw();
private:
    void sumUp();
    void chooseAxis();
    void drawTexts();
    void drawAxis();
    void drawNames();
    void drawColumns();
    void drawLine();
    // The rectangle only places the text; a longer one runs over its edges instead of being cut.
    void write(const QRectF &at, Qt::Alignment align, const QString &text) { painter.drawText(at, int(align) | Qt::TextDontClip, text); }
    // The half puts the point in the middle of the category's room.
    double x(int category) const { return plot.left() + (category + 0.5) * room; }
    // Larger values lie higher, while the canvas counts downwards. `most` must be above `least`,
    // which chooseAxis ensures.
    double y(double value) const { return plot.bottom() - (value - least) / (most - least) * plot.height(); }
    // Rounds to whole hundredths first, so that a sum of 0.30000000000000004 is shown as 0.3 would
    // be.
    QString amount(double value) const { return amounts.show(Decimal::scaled(qRound64(value * 100), 2)); }

    QPainter &painter;
    const BandPainter &bands;
    const int object;
    const LayoutObject &graph;
    const Appearance &appearance;
    // Members are initialised in the order of declaration: `gap` is worked out from `scale`, and
    // `metrics` from `small`, so these must stay in front.
    const double scale, gap;
    const Mask names, amounts;                   ///< formats of the categories and of the values
    const QFont small, big;
    const QFontMetricsF metrics;                 ///< of the small letters
    const QColor quiet {0x60, 0x6b, 0x7a}, lines {0xdd, 0xe2, 0xe8}, mark {0x2f, 0x6d, 0xb5};

    QList<Category> categories;
    double least = 0, most = 0, step = 1;        ///< ends and lines of the value axis
    double numbers = 0;                          ///< width of the numbers beside it
    double room = 0;                             ///< width of a category
    QRectF plot;
};

Chart::Chart(QPainter &canvas, const BandPainter &report, int number, const Appearance &look)
    : painter(canvas), bands(report), object(number), graph(report.layout.objects[number]), appearance(look), scale(report.scale),
      gap(8 * scale), names(graph.other.value("category.format")), amounts(graph.other.value("values.format", "###,##0.##")),
      small(font(look.face, 12 * scale)), big(font(look.face, 18 * scale, 700)), metrics(small) {}

void Chart::draw() {
    sumUp();
    chooseAxis();
    const double above = QFontMetricsF(big).height() + 3 * gap;
    const double below = 2 * metrics.height() + 3 * gap;
    // Leaves room on the left for the turned label and the axis numbers, at the top for the title,
    // and below for the names and the label under them.
    plot = appearance.at.adjusted(metrics.height() + numbers + 3 * gap, above, -2 * gap, -below);
    // The 1 avoids a division by zero when there are no rows.
    room = plot.width() / double(std::max<qsizetype>(1, categories.size()));

    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    drawTexts();
    drawAxis();
    drawNames();
    constexpr int line = 12;                     // any other type is drawn in columns
    bands.store.look(object, Look::GraphType, 1).toLong() == line ? drawLine() : drawColumns();
    painter.restore();
}

void Chart::sumUp() {
    // Maps a category's text to its place in `categories`, counted from 1, so that the 0 of a
    // fresh entry can mean new.
    QHash<QString, int> places;
    for (long row = 1; row <= bands.store.rowCount(); ++row) {
        const Value name = graph.category(bands.store, row);
        int &place = places[name.text()];        // 0: a new category
        if (!place) {
            categories += Category {name};
            place = int(categories.size());
        }
        categories[place - 1].sum += graph.values(bands.store, row).orZero().toDouble();
    }
    // Sorted only after adding up, because the places kept above are no longer right once the list
    // is reordered.
    std::stable_sort(categories.begin(), categories.end(), [](const Category &a, const Category &b) { return a.name < b.name; });
}

void Chart::chooseAxis() {
    for (const Category &c : categories) {
        // Both ends start at 0, so the axis takes in 0 even if all sums lie on one side of it.
        least = std::min(least, c.sum);
        most = std::max(most, c.sum);
    }
    // If all sums are 0, the step stays 1 and the axis runs from 0 to 1.
    if (most > least) step = stepOf(most - least);
    // Moves the ends outwards to whole steps: sums of -130 and 870 have step 200 and give an axis
    // from -200 to 1000.
    least = std::floor(least / step) * step;
    most = std::max(least + step, std::ceil(most / step) * step);
    numbers = std::max(metrics.horizontalAdvance(amount(most)), metrics.horizontalAdvance(amount(least)));
}

void Chart::drawTexts() {
    painter.setPen(appearance.ink);
    painter.setFont(big);
    write(appearance.at.adjusted(0, gap, 0, 0), Qt::AlignHCenter | Qt::AlignTop, bands.store.look(object, Look::Text, 1).text());
    painter.setPen(quiet);
    painter.setFont(small);
    write(plot.adjusted(0, 0, 0, metrics.height() * 2 + 2 * gap), Qt::AlignHCenter | Qt::AlignBottom,
          graph.categoryLabel.on(bands.store, 1).text());
    painter.save();
    // Puts the origin at the middle of the plot's height and turns the canvas, so the label runs
    // upwards and its rectangle is centred on 0.
    painter.translate(appearance.at.left() + gap, plot.center().y());
    painter.rotate(-90);
    write({-plot.height() / 2, 0, plot.height(), metrics.height()}, Qt::AlignHCenter, graph.valuesLabel.on(bands.store, 1).text());
    painter.restore();
}

void Chart::drawAxis() {
    // The half step makes up for rounding: repeated adding may end just above `most`, and the top
    // line would be lost.
    for (double value = least; value <= most + step / 2; value += step) {
        painter.setPen(QPen(lines, scale));
        painter.drawLine(QPointF(plot.left(), y(value)), QPointF(plot.right(), y(value)));
        painter.setPen(quiet);
        write({plot.left() - numbers - gap, y(value) - metrics.height() / 2, numbers, metrics.height()}, Qt::AlignRight, amount(value));
    }
}

/// Writes the names of the categories, leaving some out where they would touch.
void Chart::drawNames() {
    double widest = 0;
    for (const Category &c : categories) widest = std::max(widest, metrics.horizontalAdvance(names.show(c.name)));
    // With names 50 wide, a gap of 8 and 20 for each category, 58 / 20 is rounded up to 3, so
    // every third name is written.
    const int every = std::max(1, int(std::ceil((widest + gap) / std::max(1., room))));
    for (int i = 0; i < categories.size(); i += every)
        write({x(i) - widest, plot.bottom() + gap / 2, 2 * widest, metrics.height()}, Qt::AlignHCenter, names.show(categories[i].name));
}

void Chart::drawColumns() {
    const double width = std::min(room * 0.7, 60 * scale);
    // A column for a negative sum hangs below the zero line; its corners then come in reverse
    // order, which normalized() puts right.
    for (int i = 0; i < categories.size(); ++i)
        painter.fillRect(QRectF(QPointF(x(i) - width / 2, y(categories[i].sum)), QPointF(x(i) + width / 2, y(0))).normalized(), mark);
}

void Chart::drawLine() {
    QPolygonF points;
    for (int i = 0; i < categories.size(); ++i) points += QPointF(x(i), y(categories[i].sum));
    painter.setPen(QPen(mark, 2 * scale, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawPolyline(points);
    // The brush fills the dots, drawn last so that they lie over the line. Pen and brush are put
    // back by the restore in `draw`.
    painter.setBrush(mark);
    for (const QPointF &point : points) painter.drawEllipse(point, 2.5 * scale, 2.5 * scale);
}

}

void drawGraph(QPainter &painter, const BandPainter &bands, int object, const Appearance &appearance) {
    Chart(painter, bands, object, appearance).draw();
}
