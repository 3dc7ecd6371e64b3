#pragma once
#include <QByteArray>
#include <QString>

class QColor;
class QPainter;
class QRectF;

/// What stands in the face of a bar code font, "Code EAN13", is drawn as bars, so no machine needs the fonts. The text itself tells which
/// code it is: thirteen digits are an EAN-13, "*...*" is Code 39. Texts made for such fonts are read too.
struct Barcode {
    QByteArray bars;                             ///< widths in modules: bar, space, bar...
    QString digits;                              ///< printed under it

    static bool isFont(const QString &face);
    static Barcode read(const QString &text);    ///< without bars when the text is none
    explicit operator bool() const { return !bars.isEmpty(); }
    /// In the middle of the place, as wide as it allows but no wider than the nominal size.
    void draw(QPainter &painter, const QRectF &at, const QColor &ink, double dotsPerMillimetre) const;
};
