#include "datawindow/graph.h"
#include "datawindow/bandpainter.h"
#include "datawindow/style.h"
#include "values/mask.h"
#include <QFontMetricsF>
#include <QPainter>
#include <cmath>

namespace {

struct Category { Value name; double sum = 0; };

QList<Category> categories(const BandPainter &bands, const LayoutObject &graph) {
    QList<Category> all;
    QHash<QString, int> places;
    for (long row = 1; row <= bands.store.rowCount(); ++row) {
        const Value name = graph.category(bands.store, row);
        int &place = places[name.text()];        // 0 is none yet
        if (!place) {
            all += Category {name};
            place = int(all.size());
        }
        all[place - 1].sum += graph.values(bands.store, row).number().orZero().toDouble();
    }
    std::stable_sort(all.begin(), all.end(), [](const Category &a, const Category &b) { return a.name < b.name; });
    return all;
}

/// Between two lines of the value axis: 1, 2 or 5 of some power of ten, so that about six lines stand.
double stepOf(double span) {
    const double rough = span / 6, power = std::pow(10, std::floor(std::log10(rough)));
    for (int factor : {1, 2, 5}) if (factor * power >= rough) return factor * power;
    return 10 * power;
}

}

void drawGraph(QPainter &painter, const BandPainter &bands, int object, const Appearance &appearance) {
    const LayoutObject &graph = bands.layout.objects[object];
    const QList<Category> all = categories(bands, graph);
    const double scale = bands.scale, gap = 8 * scale;
    const QColor quiet(0x60, 0x6b, 0x7a), lines(0xdd, 0xe2, 0xe8), mark(0x2f, 0x6d, 0xb5);
    const QFont small = font(appearance.face, 12 * scale), big = font(appearance.face, 18 * scale, 700);
    const QFontMetricsF metrics(small);

    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(appearance.ink);
    painter.setFont(big);
    const double titleHeight = QFontMetricsF(big).height() + gap;
    painter.drawText(QRectF(appearance.at.topLeft() + QPointF(0, gap), QSizeF(appearance.at.width(), titleHeight)), Qt::AlignHCenter, bands.store.look(object, Look::Text, 1).text());

    double least = 0, most = 0;
    for (const Category &c : all) { least = std::min(least, c.sum); most = std::max(most, c.sum); }
    const double step = most > least ? stepOf(most - least) : 1;
    least = std::floor(least / step) * step;
    most = std::max(least + step, std::ceil(most / step) * step);

    const Mask names(graph.other.value("category.format")), amounts(graph.other.value("values.format", "###,##0.##"));
    const auto amount = [&](double value) { return amounts.show(Decimal::scaled(qRound64(value * 100), 2)); };
    const double numbers = std::max(metrics.horizontalAdvance(amount(most)), metrics.horizontalAdvance(amount(least)));
    const QRectF plot = appearance.at.adjusted(metrics.height() + numbers + 3 * gap, titleHeight + 2 * gap, -2 * gap, -2 * metrics.height() - 3 * gap);
    const auto y = [&](double value) { return plot.bottom() - (value - least) / (most - least) * plot.height(); };

    painter.setFont(small);
    for (double value = least; value <= most + step / 2; value += step) {
        painter.setPen(QPen(lines, scale));
        painter.drawLine(QPointF(plot.left(), y(value)), QPointF(plot.right(), y(value)));
        painter.setPen(quiet);
        painter.drawText(QRectF(plot.left() - numbers - gap, y(value) - metrics.height() / 2, numbers, metrics.height()), Qt::AlignRight, amount(value));
    }
    painter.drawText(QRectF(plot.left(), plot.bottom() + metrics.height() + 2 * gap, plot.width(), metrics.height()), Qt::AlignHCenter, graph.other.value("category.label"));
    painter.save();
    painter.translate(appearance.at.left() + gap, plot.center().y());
    painter.rotate(-90);
    painter.drawText(QRectF(-plot.height() / 2, 0, plot.height(), metrics.height()), Qt::AlignHCenter, graph.other.value("values.label"));
    painter.restore();

    const double room = all.isEmpty() ? 0 : plot.width() / double(all.size());
    double widest = 0;
    for (const Category &c : all) widest = std::max(widest, metrics.horizontalAdvance(names.show(c.name)));
    const int every = room > 0 ? std::max(1, int(std::ceil((widest + gap) / room))) : 1;          // names that would touch are left out
    QPolygonF points;
    for (int i = 0; i < all.size(); ++i) {
        const double middle = plot.left() + (i + 0.5) * room;
        points += QPointF(middle, y(all[i].sum));
        painter.setPen(quiet);
        if (i % every == 0)
            painter.drawText(QRectF(middle - widest, plot.bottom() + gap / 2, 2 * widest, metrics.height()), Qt::AlignHCenter, names.show(all[i].name));
    }
    constexpr int line = 12;
    if (bands.store.look(object, Look::GraphType, 1).toLong() == line) {
        painter.setPen(QPen(mark, 2 * scale, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        painter.drawPolyline(points);
        painter.setBrush(mark);
        for (const QPointF &point : points) painter.drawEllipse(point, 2.5 * scale, 2.5 * scale);
    } else {
        const double width = std::min(room * 0.7, 60 * scale);
        for (const QPointF &point : points) painter.fillRect(QRectF(QPointF(point.x() - width / 2, point.y()), QPointF(point.x() + width / 2, y(0))).normalized(), mark);
    }
    painter.restore();
}
