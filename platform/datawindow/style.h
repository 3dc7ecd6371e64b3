#pragma once
#include <QColor>
#include <QFont>

// Colours and fonts by their names and numbers in windows and layouts.

/// A colour: red + 256 * green + 65536 * blue, or one of the numbers above that, which stand for parts of the program's look. Transparent
/// ones have alpha 0.
QColor colour(qint64 number);

/// A font. Faces are replaced by others of the same widths, Arial by Liberation Sans, so that texts are as wide on every machine. Weights
/// count as in layouts: 400 normal, 700 bold.
QFont font(const QString &face, double pixels, int weight = 400, bool italic = false, bool underline = false);

/// Height of a text in pixels at 96 to the inch. A layout gives it in points, below 0, or in its own units.
constexpr double textPixels(double height) { return height < 0 ? -height * 96 / 72 : height / 4; }
