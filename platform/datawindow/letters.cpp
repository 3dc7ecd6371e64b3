/*
 * Hands out one shared Letters for each kind of font, which keeps laid out and shortened texts for
 * the next painting.
 */
#include "datawindow/letters.h"
#include "datawindow/style.h"
#include <QPainter>
#include <memory>
#include <vector>

Letters &Letters::of(const QString &face, double pixels, int weight, bool italic, bool underline) {
    struct Known { QString face; int pixels, weight; bool italic, underline; std::unique_ptr<Letters> letters; };
    static auto &all = *new std::vector<Known>;  // never destroyed, like the toolkit's own fonts
    // Sizes that round to the same pixel share one entry.
    const int whole = qRound(pixels);
    for (const Known &k : all)
        if (k.pixels == whole && k.weight == weight && k.italic == italic && k.underline == underline && k.face == face) return *k.letters;
    all.push_back({face, whole, weight, italic, underline,
                   std::unique_ptr<Letters>(new Letters(::font(face, pixels, weight, italic, underline)))});
    // The entry is held by pointer, so this reference stays good when the vector grows.
    return *all.back().letters;
}

static constexpr int many = 4000;                // texts that are kept, enough for some screens

const QStaticText &Letters::laid(const QString &text) {
    // Emptied before the lookup, as the reference returned leads into the hash. It is good only
    // until the next call.
    if (texts.size() > many) texts.clear();
    QStaticText &known = texts[text];
    if (known.text().isEmpty() && !text.isEmpty()) {
        // Otherwise a text that looks like markup could be drawn as rich text.
        known.setTextFormat(Qt::PlainText);
        known.setText(text);
        known.prepare({}, font);
    }
    return known;
}

QString Letters::shortened(const QString &text, double width) {
    if (cut.size() > many) cut.clear();
    QString &known = cut[{text, int(width)}];
    if (known.isEmpty()) known = metrics.elidedText(text, Qt::ElideRight, width);
    return known;
}

void Letters::draw(QPainter &painter, const QPointF &baseline, const QString &text) {
    // drawStaticText() wants the top left corner, hence the ascent is taken off the baseline.
    painter.drawStaticText(baseline - QPointF(0, metrics.ascent()), laid(text));
}
