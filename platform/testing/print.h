/*
 * GoogleTest picks these overloads by the type of a value. Text stands in quotes, so the text "12"
 * differs from the number 12, and "null" from null.
 */
#pragma once
#include "values/value.h"
#include <ostream>

// Shows values in the messages of failed tests.
inline void PrintTo(const QString &text, std::ostream *out) { *out << '"' << text.toStdString() << '"'; }
inline void PrintTo(const Decimal &number, std::ostream *out) { *out << (number.isNull() ? "null" : number.toString().toStdString()); }
inline void PrintTo(const Value &value, std::ostream *out) {
    if (value.isText()) PrintTo(value.text(), out);
    else *out << (value.isNull() ? "null" : value.text().toStdString());
}
