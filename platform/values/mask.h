#pragma once
#include "values/value.h"

/// A mask turns values into text and back, for edits, layouts and code alike.
///   #  a digit if there is one        0  a digit always            ,  between digits: thousands marks
///   .  the decimal mark               +  -  the sign as written    ;  parts for positive; negative; zero; null
///   x  any character                  a  a letter or digit         !  any character, made upper case
///   dd mm yyyy hh mm ss               parts of date and time; [general] [date] [time] [shortdate] the plain forms
/// Anything else is shown and not stored. Shown numbers have Spanish marks: "1.234,50".
enum class MaskKind { None, Number, Decimal, Text, Date, Time, DateTime };

class Mask {
public:
    Mask() = default;
    /// Without a kind, it follows from the mask.
    explicit Mask(const QString &mask, MaskKind kind = MaskKind::None);

    QString show(const Value &value) const;      ///< "" for null, unless the mask has a part for it
    Value read(const QString &shown) const;      ///< null for an empty date; 0 for an empty amount

    MaskKind kind() const { return is; }
    const QString &text() const { return mask; }
    int places() const { return decimals; }      ///< decimal places that it keeps; -1 for any

private:
    QString mask;
    MaskKind is = MaskKind::None;
    int decimals = -1;
};

/// The value through the mask, which is read once and remembered; without one its plain form.
QString show(const Value &value, const QString &mask = {});
