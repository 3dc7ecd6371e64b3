#pragma once
#include <QByteArray>
#include <QString>

class QColor;
class QPainter;
class QRectF;

/// A bar code, for texts in the face of a bar code font, "Code EAN13": drawn as bars, so that no machine needs the fonts. The text itself
/// tells which code it is: thirteen digits are an EAN-13, "*...*" is Code 39. Texts made for such fonts are read too.
struct Barcode {
    QByteArray bars;                             ///< widths in modules: bar, space, bar...
    QString digits;                              ///< text under the bars

    static bool isFont(const QString &face);
    static Barcode read(const QString &text);    ///< has no bars when the text is no code
    explicit operator bool() const { return !bars.isEmpty(); }
    /// Draws it in the middle of the place, as wide as that allows but no wider than the nominal size.
    void draw(QPainter &painter, const QRectF &at, const QColor &ink, double dotsPerMillimetre) const;
};
