#pragma once
#include "datawindow/layout.h"
#include <limits>
#include <string_view>
#include <vector>

/// The cells of one column, 8 bytes each: numbers as whole ones scaled by the column's places, dates and times by their digits
/// (20261231235959), texts as a place among the column's letters. Values that don't fit are kept beside them.
class Cells {
public:
    using Packed = qint64;
    static constexpr Packed nothing = std::numeric_limits<Packed>::min();    ///< null

    explicit Cells(const LayoutColumn &column) : type(column.type), places(column.places < 0 ? 6 : column.places) {}

    Value operator[](int row) const { return unpacked(cells[row]); }
    Packed packed(int row) const { return cells[row]; }
    void set(int row, Packed cell) { cells[row] = cell; }
    void append(Packed cell) { cells.push_back(cell); }
    void reserve(size_t rows) { cells.reserve(rows); }
    void clear();

    /// The value must be of the column's type, or null.
    Packed pack(const Value &value);
    Packed pack(std::string_view text);
    Value unpacked(Packed cell) const;
    std::string_view text(Packed cell) const;                    ///< UTF-8, of a text that isn't kept beside
    static bool isBeside(Packed cell) { return cell < -largest && cell != nothing; }
    static bool fits(Packed number) { return number > -largest && number < largest; }

    LayoutColumn::Type type;
    int places;

private:
    static constexpr Packed largest = Packed(1) << 62;
    std::vector<Packed> cells;
    QByteArray letters;
    std::vector<Value> beside;
};
