#pragma once
#include <QDateTime>

/// The date of a text, day first: "31/12/2026", "31-12-26", "2026/12/31" and "2026-12-31" too. Invalid when the text is no date.
QDate toDate(const QString &text);
QTime toTime(const QString &text);
QDateTime toDateTime(const QString &text);

/// The same day n months on; a day that the month lacks becomes the 1st of the month after: 31/01 and one month is 01/03.
QDate monthsLater(QDate day, int months);
QDate firstOfMonth(QDate day);
QDate lastOfMonth(QDate day);
