/*
 * Converts a value to whichever type is asked for, and compares two values of possibly different
 * types. The conversions look at what the variant holds and read texts through toDecimal(),
 * toDateTime() and toTime(). What can't be converted gives 0, an invalid date or time, or "", and
 * compare() relies on that to choose its way.
 */
#include "values/value.h"
#include "values/dates.h"
#include "values/text.h"

static QString plain(QDate d) { return QString::asprintf("%02d/%02d/%04d", d.day(), d.month(), d.year()); }
static QString plain(QTime t) { return QString::asprintf("%02d:%02d:%02d", t.hour(), t.minute(), t.second()); }

Decimal Value::number() const {
    if (auto number = std::get_if<Decimal>(&v)) return *number;
    if (auto text = std::get_if<QString>(&v)) return toDecimal(*text);
    // Dates, times and bytes count as 0; null stays null.
    return isNull() ? Decimal(null) : Decimal(0);
}

QString Value::text() const {
    if (auto text = std::get_if<QString>(&v)) return *text;
    if (auto number = std::get_if<Decimal>(&v)) return number->toString();
    if (auto date = std::get_if<QDate>(&v)) return plain(*date);
    if (auto time = std::get_if<QTime>(&v)) return plain(*time);
    if (auto both = std::get_if<QDateTime>(&v)) return plain(both->date()) + ' ' + plain(both->time());
    if (auto bytes = std::get_if<QByteArray>(&v)) return QString::fromUtf8(*bytes);
    return QString("");
}

QDate Value::date() const {
    if (auto date = std::get_if<QDate>(&v)) return *date;
    if (isText() || std::holds_alternative<QDateTime>(v)) return dateTime().date();
    return {};
}

QTime Value::time() const {
    if (auto time = std::get_if<QTime>(&v)) return *time;
    if (auto both = std::get_if<QDateTime>(&v)) return both->time();
    // A space marks a text with date and time; without one the whole text is read as a time.
    if (auto text = std::get_if<QString>(&v)) return text->contains(' ') ? toDateTime(*text).time() : toTime(*text);
    return {};
}

QDateTime Value::dateTime() const {
    if (auto both = std::get_if<QDateTime>(&v)) return *both;
    // A date alone is midnight here, though time() gives an invalid time for it.
    if (auto date = std::get_if<QDate>(&v)) return QDateTime(*date, QTime(0, 0));
    if (auto text = std::get_if<QString>(&v)) return toDateTime(*text);
    return {};
}

QByteArray Value::bytes() const {
    if (auto bytes = std::get_if<QByteArray>(&v)) return *bytes;
    return text().toUtf8();
}

template <class T> static int order(const T &a, const T &b) { return a < b ? -1 : b < a; }

std::optional<int> Value::compare(const Value &a, const Value &b) {
    // Must come first: the cases below take for granted that both hold something.
    if (a.isNull() || b.isNull()) return {};
    if (a.isNumber() && b.isNumber()) return Decimal::compare(std::get<Decimal>(a.v), std::get<Decimal>(b.v));
    if (a.isText() && b.isText()) return std::get<QString>(a.v).compare(std::get<QString>(b.v));
    // The other side is converted, so the text "12,5" equals 12.5 and a text that is no number
    // compares as 0.
    if (a.isNumber() || b.isNumber()) return Decimal::compare(a.number(), b.number());
    if (a.isMoment() || b.isMoment()) {
        // With a lone time on either side just the time of day counts, and the date of the other
        // is ignored.
        const bool times = std::holds_alternative<QTime>(a.v) || std::holds_alternative<QTime>(b.v);
        if (times && a.time().isValid() && b.time().isValid()) return order(a.time(), b.time());
        if (!times && a.date().isValid() && b.date().isValid()) {
            const int days = order(a.date(), b.date());
            // dateTime() and not time(), so that a date alone counts as midnight: 31/12/2026 comes
            // before 31/12/2026 10:00.
            return days ? days : order(a.dateTime().time(), b.dateTime().time());
        }
    }
    // Nulls and numbers have returned above, so both hold bytes here. Placed earlier, std::get
    // could throw.
    if (!a.isText() && !b.isText() && !a.isMoment() && !b.isMoment()) return order(std::get<QByteArray>(a.v), std::get<QByteArray>(b.v));
    // Also reached by a moment whose partner can't be read as one, such as a date and the text
    // "abc".
    return a.text().compare(b.text());
}
