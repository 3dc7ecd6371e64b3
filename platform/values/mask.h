#pragma once
#include "values/value.h"
#include <memory>

/// A mask turns values into text and back, for text boxes, layouts and code alike.
///   #  a digit if there is one        0  a digit always            ,  between digits: thousands marks
///   .  the decimal mark               +  -  the sign as written    ;  parts for positive; negative; zero; null
///   x  any character                  a  a letter or digit         !  any character, made upper case
///   dd mm yyyy hh mm ss               parts of date and time; [general] [date] [time] [shortdate] the plain forms
/// Anything else is shown and not stored. Shown numbers have Spanish marks: "1.234,50".
enum class MaskKind { None, Number, Decimal, Text, Date, Time, DateTime };

/// A text box after a key; a key that isn't accepted changes nothing. Full: the caret stands behind the last character that fits.
struct Edited { QString text; int caret = 0; bool accepted = true; bool full = false; };

class MaskRules;

class Mask {
public:
    Mask() : Mask(QString("")) {}
    /// Without a kind, the kind follows from the mask.
    explicit Mask(const QString &mask, MaskKind kind = MaskKind::None);

    QString show(const Value &value) const;      ///< "" for null, unless the mask has a part for it
    Value read(const QString &shown) const;      ///< null for an empty date; 0 for an empty amount; plain forms are read too
    bool fits(const QString &shown) const;       ///< false for a text that is no number or no date; "" fits

    // For text boxes, whose text is always as the mask shows it
    QString field(const QString &text) const;    ///< the text for a value from code: "12.5" becomes "12,50", "" an empty date "00/00/0000"
    Edited typed(const QString &text, int caret, int selected, QChar character) const;
    Edited erased(const QString &text, int caret, int selected, bool forward) const;      ///< Delete is forward, Backspace not
    Edited pasted(const QString &text, int caret, int selected, const QString &copied) const;

    MaskKind kind() const;
    const QString &text() const { return mask; }
    int places() const;                          ///< decimal places that the mask keeps; -1 for any

private:
    QString mask;
    std::shared_ptr<const MaskRules> rules;
};

/// A value as the user reads it, through a mask, which is read once and remembered; without one in its plain form, "12,5". Code uses
/// text(): "12.5".
QString shown(const Value &value, const QString &mask = {});
