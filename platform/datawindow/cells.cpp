/*
 * Packs each value into one 64-bit integer and back. Numbers, dates and times fit into the integer
 * itself; texts and bytes are appended to letters, and the integer holds where they begin and how
 * long they are. What fits neither way goes into beside and is counted upwards from nothing + 1, a
 * range that no other cell reaches. Both stores only grow until clear(), so a packed cell copied
 * elsewhere can still be read after its row was overwritten.
 */
#include "datawindow/cells.h"

static qint64 digits(QDate d) { return d.year() * 10000 + d.month() * 100 + d.day(); }
static qint64 digits(QTime t) { return t.hour() * 10000 + t.minute() * 100 + t.second(); }
static QDate date(qint64 digits) { return {int(digits / 10000), int(digits / 100 % 100), int(digits % 100)}; }
static QTime time(qint64 digits) { return {int(digits / 10000), int(digits / 100 % 100), int(digits % 100)}; }
static constexpr qint64 ofDay = 1000000;         // factor of a date: it stands before the six digits of the time

static constexpr int lengthBits = 24;            // bits for the length of a text; the others say where it begins

// Cells may be mere positions in letters or beside, so the three are only ever emptied together.
void Cells::clear() {
    cells = {};
    letters = {};
    beside = {};
}

Cells::Packed Cells::pack(std::string_view text) {
    if (text.size() >> lengthBits) {
        const auto all = QByteArray::fromRawData(text.data(), qsizetype(text.size()));
        // fromRawData() borrows the caller's bytes, so what is kept has to be a copy.
        beside.push_back(type == LayoutColumn::Bytes ? Value(QByteArray(all.constData(), all.size())) : Value(QString::fromUtf8(all)));
        return nothing + Packed(beside.size());
    }
    // Five bytes packed while letters holds 100 give 100 << 24 | 5.
    const Packed cell = Packed(letters.size()) << lengthBits | Packed(text.size());
    letters.append(text.data(), qsizetype(text.size()));
    return cell;
}

Cells::Packed Cells::pack(const Value &value) {
    if (value.isNull()) return nothing;
    switch (type) {
    case LayoutColumn::Text: {
        const QByteArray text = value.text().toUtf8();
        return pack(std::string_view(text.constData(), text.size()));
    }
    case LayoutColumn::Bytes: {
        const QByteArray bytes = value.bytes();
        return pack(std::string_view(bytes.constData(), bytes.size()));
    }
    case LayoutColumn::Number: {
        const Decimal number = value.number();
        const qint64 whole = number.unscaled(places);
        // Scaling back shows whether decimals were lost: with two places 1.25 becomes 125, but
        // 1.255 doesn't come back equal and goes beside.
        if (fits(whole) && Decimal::scaled(whole, places) == number) return whole;
        beside.push_back(value);
        return nothing + Packed(beside.size());
    }
    case LayoutColumn::Date: return digits(value.date());
    case LayoutColumn::Time: return digits(value.time());
    case LayoutColumn::DateTime: return digits(value.dateTime().date()) * ofDay + digits(value.dateTime().time());
    }
    return nothing;
}

// The view points into letters, so it holds only until the next text is packed or clear() is
// called.
std::string_view Cells::text(Packed cell) const {
    return {letters.constData() + (cell >> lengthBits), size_t(cell & ((Packed(1) << lengthBits) - 1))};
}

Value Cells::unpacked(Packed cell) const {
    if (cell == nothing) return {};
    // The first value beside is nothing + 1, which is index 0.
    if (isBeside(cell)) return beside[cell - nothing - 1];
    switch (type) {
    case LayoutColumn::Text: return QString::fromUtf8(text(cell).data(), qsizetype(text(cell).size()));
    case LayoutColumn::Bytes: return QByteArray(text(cell).data(), qsizetype(text(cell).size()));
    case LayoutColumn::Number: return Decimal::scaled(cell, places);
    case LayoutColumn::Date: return date(cell);
    case LayoutColumn::Time: return time(cell);
    case LayoutColumn::DateTime: return QDateTime(date(cell / ofDay), time(cell % ofDay));
    }
    return {};
}
