#pragma once
#include <QColor>
#include <QFont>

// Colours and fonts as windows and layouts name them.

/// Red + 256 * green + 65536 * blue, or one of the numbers above that, which stand for parts of the program's look. Transparent ones have
/// alpha 0.
QColor colour(qint64 number);

/// Faces are shown with their metric twins, so that widths are the same on every machine: Arial with Liberation Sans.
/// Weights count as in layouts: 400 normal, 700 bold.
QFont font(const QString &face, double pixels, int weight = 400, bool italic = false, bool underline = false);

/// Height of a text in pixels at 96 to the inch: below 0 it is in points, otherwise in layout units.
constexpr double textPixels(double height) { return height < 0 ? -height * 96 / 72 : height / 4; }
