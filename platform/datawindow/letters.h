#pragma once
#include <QFont>
#include <QFontMetricsF>
#include <QHash>
#include <QStaticText>

class QPainter;

/// A font to draw with, and the texts lately drawn in it. A list shows the same texts at every painting: laying them out only once halves
/// its time.
class Letters {
public:
    static Letters &of(const QString &face, double pixels, int weight, bool italic, bool underline);
    const QFont font;
    const QFontMetricsF metrics;
    double widthOf(const QString &text) { return laid(text).size().width(); }
    QString shortened(const QString &text, double width);        ///< "Chaqueta de pun..."
    void draw(QPainter &painter, const QPointF &baseline, const QString &text);  ///< the painter has to have this font already
private:
    explicit Letters(const QFont &drawnIn) : font(drawnIn), metrics(drawnIn) {}
    const QStaticText &laid(const QString &text);
    QHash<QString, QStaticText> texts;
    QHash<std::pair<QString, int>, QString> cut;
};
