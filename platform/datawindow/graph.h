#pragma once

class BandPainter;
class QPainter;
struct Appearance;

/// Draws columns or a line over the categories of all rows; the values of rows of the same category are summed.
void drawGraph(QPainter &painter, const BandPainter &bands, int object, const Appearance &appearance);
