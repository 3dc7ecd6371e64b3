#pragma once
#include "values/value.h"

// Texts and numbers as the shop reads and writes them.

/// The number of a typed text: a comma is always the decimal mark, a point only where there is no comma. 0 for "" or anything that is not
/// wholly a number; an amount may have its € behind it.
Decimal toDecimal(const QString &text);
/// The same as a whole number, cut toward zero.
long toLong(const QString &text);
bool isNumber(const QString &text);

/// As QString::toUpper() and toLower(), ten times faster for the letters of western Europe.
QString upper(QString text);
QString lower(QString text);
/// Makes the first letter of each word upper, the rest lower.
QString wordcap(const QString &text);
/// "Surname1 Surname2, Name", without the parts that are missing; most layouts wrap it in wordcap.
Value fullname(const Value &surname1, const Value &surname2, const Value &name);

/// The number of a colour: red + 256 * green + 65536 * blue.
constexpr int rgb(int red, int green, int blue) { return red + 256 * green + 65536 * blue; }
