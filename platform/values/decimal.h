#pragma once
#include <QHashFunctions>
#include <QString>
#include <compare>
#include <concepts>

struct Null {};
inline constexpr Null null;

/// An exact decimal number of up to 34 digits, or null. Money, prices and quantities are never anything else.
/// Null is the not-a-number of the format: it travels through arithmetic by itself, and dividing by zero gives it.
/// ==, <, > with a null are false and != is the opposite of ==; where a null must not count as "different", ask isNull().
class Decimal {
public:
    Decimal() : Decimal(0) {}
    Decimal(Null) : w{0, notANumber} {}
    template <std::integral T> Decimal(T n)
        : w{n < 0 ? 0 - quint64(n) : quint64(n),
            n < 0 ? minus | whole : whole} {}
    Decimal(double) = delete;
    /// The number of a text: "12.5", "-3", "1E3"; null when it is none. For literals: Decimal("0.21").
    explicit Decimal(const char *text);
    /// A whole number with a decimal point: scaled(1234, 2) is 12.34.
    static Decimal scaled(qint64 n, int places) { Decimal d(n); d.w[1] -= quint64(places) * exponentUnit; return d; }

    bool isNull() const { return (w[1] & notANumber) == notANumber; }
    /// -1, 0 or 1; 0 for null.
    int sign() const {
        if (isNull() || !(w[0] | (w[1] & (exponentUnit - 1)))) return 0;
        return w[1] & minus ? -1 : 1;
    }
    Decimal abs() const;
    Decimal round(int places) const;             ///< halves away from zero: 10.125 is 10.13
    Decimal truncate(int places) const;          ///< toward zero: -1.5 is -1
    Decimal floor() const;                       ///< down: -2.5 is -3
    Decimal orZero() const { return isNull() ? Decimal(0) : *this; }
    long toLong() const;                       ///< toward zero; 0 for null and for what does not fit
    double toDouble() const;                     ///< for drawing only
    qint64 unscaled(int places) const;           ///< 12.34.unscaled(2) is 1234, rounded; 0 for null and for what does not fit
    /// Plain digits with a point and only the places the value has: "12.5", "-0.05", "1000"; "" for null.
    QString toString() const;

    Decimal operator-() const;
    Decimal &operator+=(const Decimal &o) { return *this = *this + o; }
    Decimal &operator-=(const Decimal &o) { return *this = *this - o; }
    Decimal &operator*=(const Decimal &o) { return *this = *this * o; }
    Decimal &operator/=(const Decimal &o) { return *this = *this / o; }
    friend Decimal operator+(const Decimal &a, const Decimal &b) { return a.plus(b); }
    friend Decimal operator-(const Decimal &a, const Decimal &b) { return a.plus(-b); }
    friend Decimal operator*(const Decimal &a, const Decimal &b) { return a.times(b); }
    friend Decimal operator/(const Decimal &a, const Decimal &b) { return a.over(b); }
    friend Decimal operator%(const Decimal &a, const Decimal &b) { return a.remainder(b); }   ///< has the sign of a

    /// -1, 0 or 1; both must hold a number.
    static int compare(const Decimal &a, const Decimal &b);
    friend std::partial_ordering operator<=>(const Decimal &a, const Decimal &b) {
        return a.isNull() || b.isNull() ? std::partial_ordering::unordered : compare(a, b) <=> 0;
    }
    friend bool operator==(const Decimal &a, const Decimal &b) { return (a <=> b) == 0; }
    friend size_t qHash(const Decimal &d, size_t seed = 0) { return qHash(d.toString(), seed); }

private:
    Decimal plus(const Decimal &b) const;
    Decimal times(const Decimal &b) const;
    Decimal over(const Decimal &b) const;
    Decimal remainder(const Decimal &b) const;
    // The format's own 128 bits: 113 of digits, then the exponent, then the sign.
    static constexpr quint64 exponentUnit = 1ull << 49;
    static constexpr quint64 whole = 6176 * exponentUnit;
    static constexpr quint64 minus = 1ull << 63;
    static constexpr quint64 notANumber = 31ull << 58;
    quint64 w[2];
    friend struct DecimalBits;
};

/// The larger and the smaller of two; null when either is.
inline Decimal larger(const Decimal &a, const Decimal &b) {
    if (a.isNull() || b.isNull()) return null;
    return a < b ? b : a;
}
inline Decimal smaller(const Decimal &a, const Decimal &b) {
    if (a.isNull() || b.isNull()) return null;
    return a < b ? a : b;
}
