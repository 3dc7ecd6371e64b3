#pragma once
#include <QByteArray>
#include <QString>

class QColor;
class QPainter;
class QRectF;

/// Labels hold texts that were made for bar code fonts, "8ELCNOF*ghijaf+" in the face "Code EAN13". The bars are drawn from the text, so
/// no machine needs the fonts. The text itself tells which code it is, whatever the face: "*...*" is Code 39.
struct Barcode {
    QByteArray bars;                             ///< widths in modules: bar, space, bar...
    QString digits;                              ///< printed under an EAN-13

    static bool isFont(const QString &face);
    static Barcode read(const QString &text);    ///< without bars when the text is none
    explicit operator bool() const { return !bars.isEmpty(); }
    /// In the middle of the place, as wide as it allows but no wider than the nominal size.
    void draw(QPainter &painter, const QRectF &at, const QColor &ink, double dotsPerMillimetre) const;
};
