#pragma once
#include "values/decimal.h"
#include <QByteArray>
#include <QDateTime>
#include <compare>
#include <optional>
#include <variant>

/// A value of a cell, an argument of a statement or the result of an expression: null, a number, a text, a date, a time, both, or bytes.
/// ==, < and > with a null are false, != is the opposite of ==. A text compared with a number compares as a number.
class Value {
public:
    Value() = default;
    Value(Null) {}
    Value(const Decimal &d) { if (!d.isNull()) v = d; }
    template <std::integral T> Value(T n) : v(Decimal(n)) {}
    template <class T> requires std::is_enum_v<T> && std::convertible_to<T, long> Value(T n) : v(Decimal(long(n))) {}
    Value(double) = delete;
    Value(const QString &t) : v(t.isNull() ? QString("") : t) {}      // a text is never null, whatever the toolkit hands back
    Value(const char *t) : v(QString::fromUtf8(t)) {}
    Value(QDate d) { if (d.isValid()) v = d; }
    Value(QTime t) { if (t.isValid()) v = t; }
    Value(const QDateTime &d) { if (d.isValid()) v = d; }
    Value(const QByteArray &b) : v(b) {}
    Value(const Value &) = default;
    Value(Value &&) = default;
    Value &operator=(const Value &) & = default;                      // line["x"] = 1 does not compile: line.set("x", 1)
    Value &operator=(Value &&) & = default;

    bool isNull() const { return v.index() == 0; }
    bool isNumber() const { return std::holds_alternative<Decimal>(v); }
    bool isText() const { return std::holds_alternative<QString>(v); }
    bool isBytes() const { return std::holds_alternative<QByteArray>(v); }
    bool isMoment() const { return v.index() >= 3 && v.index() <= 5; }   ///< a date, a time or both

    Decimal number() const;                      ///< null for null, 0 for a text that is no number
    long toLong() const { return number().toLong(); }
    Decimal orZero() const { return number().orZero(); }         ///< the number, or 0 for null
    bool toBool() const { return number().sign() != 0; }
    QString text() const;                        ///< plain form: "12.5", "31/12/2026"; "" for null
    QDate date() const;                          ///< invalid when it is no date; texts are read day first
    QTime time() const;
    QDateTime dateTime() const;
    QByteArray bytes() const;
    operator Decimal() const { return number(); }
    operator QString() const { return text(); }

    /// Below 0, 0 or above 0; nothing when either value is null.
    static std::optional<int> compare(const Value &a, const Value &b);
    friend std::partial_ordering operator<=>(const Value &a, const Value &b) {
        const auto c = compare(a, b);
        return c ? *c <=> 0 : std::partial_ordering::unordered;
    }
    friend bool operator==(const Value &a, const Value &b) { return compare(a, b) == 0; }
    // Only these two types, or the compiler can't tell whose comparison is meant.
    template <class T> requires std::same_as<T, Decimal> || std::same_as<T, QString>
    friend std::partial_ordering operator<=>(const Value &a, const T &b) { return a <=> Value(b); }
    template <class T> requires std::same_as<T, Decimal> || std::same_as<T, QString>
    friend bool operator==(const Value &a, const T &b) { return a == Value(b); }

private:
    std::variant<std::monostate, Decimal, QString, QDate, QTime, QDateTime, QByteArray> v;
};
