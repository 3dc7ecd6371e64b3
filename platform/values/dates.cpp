/*
 * Reads dates and times by letting numbersIn split the text and leaving the ranges to QDate and
 * QTime, so that 31/02/2026 comes back as an invalid date.
 */
#include "values/dates.h"

/// The whole numbers of a text such as "31/12/2026"; none when anything else than one mark stands between them.
static QList<int> numbersIn(const QString &text, const QString &marks) {
    QList<int> numbers {0};
    bool digitBefore = false;
    for (QChar c : text) {
        // The limit is checked before multiplying, so the int can't overflow: 99999999 still takes
        // one more digit, and a digit after that falls through to the empty list.
        if (c >= '0' && c <= '9' && numbers.last() < 100'000'000) numbers.last() = numbers.last() * 10 + c.digitValue();
        else if (digitBefore && marks.contains(c)) numbers.append(0);
        else return {};
        digitBefore = c.isDigit();
    }
    return digitBefore ? numbers : QList<int>();
}

QDate toDate(const QString &text) {
    const QList<int> n = numbersIn(text.trimmed(), "/-.");
    if (n.size() != 3) return {};
    if (n[0] > 99) return QDate(n[0], n[1], n[2]);
    // 49 becomes 2049 and 50 becomes 1950; a year of three or more digits is taken as written.
    int century = n[2] < 50 ? 2000 : 1900;
    if (n[2] >= 100) century = 0;
    return QDate(century + n[2], n[1], n[0]);
}

QTime toTime(const QString &text) {
    // Fractions of a second are cut off first, because numbersIn would refuse the point.
    const QString wholeSeconds = text.section('.', 0, 0).trimmed();
    const QList<int> n = numbersIn(wholeSeconds, ":");
    if (n.size() < 2 || n.size() > 3) return {};
    return QTime(n[0], n[1], n.value(2));
}

QDateTime toDateTime(const QString &text) {
    const QString trimmed = text.trimmed();
    const QDate day = toDate(trimmed.section(' ', 0, 0));
    const QTime time = trimmed.contains(' ') ? toTime(trimmed.section(' ', 1)) : QTime(0, 0);
    return day.isValid() && time.isValid() ? QDateTime(day, time) : QDateTime();
}

QDate monthsLater(QDate day, int months) {
    const QDate same = day.addMonths(months);                    // in a short month the last day
    // addMonths stops at the last day of a short month, so a changed day number shows that the day
    // was lacking.
    return same.day() == day.day() ? same : same.addDays(1);
}

QDate firstOfMonth(QDate day) { return QDate(day.year(), day.month(), 1); }
QDate lastOfMonth(QDate day) { return QDate(day.year(), day.month(), day.daysInMonth()); }
