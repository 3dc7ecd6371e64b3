/*
 * Does the arithmetic, rounding, comparing and printing of Decimal by passing its 128 bits to the
 * BID decimal library. Operands are copied out through DecimalBits and results come back the same
 * way. Arithmetic that ends in an infinity or not-a-number becomes null there, so callers test
 * isNull() and not an error flag.
 */
#include "values/decimal.h"
#include <cstring>

extern "C" {
// These must stand before the library's headers, which take their signatures from them: operands
// by value, with rounding mode and flags as arguments of the call.
#define DECIMAL_CALL_BY_REFERENCE 0
#define DECIMAL_GLOBAL_ROUNDING 0
#define DECIMAL_GLOBAL_EXCEPTION_FLAGS 0
#include <bid_conf.h>
#include <bid_functions.h>
}

// The only way to the private words of Decimal. memcpy copies them without needing the alignment
// of the library's type. finite() is needed because isNull() doesn't recognise an infinity, which
// would otherwise pass as a number.
struct DecimalBits {
    static BID_UINT128 of(const Decimal &d) { BID_UINT128 b; std::memcpy(&b, d.w, sizeof b); return b; }
    static Decimal to(BID_UINT128 b) { Decimal d(null); std::memcpy(d.w, &b, sizeof b); return d; }
    static Decimal finite(BID_UINT128 b) { return bid128_isFinite(b) ? to(b) : Decimal(null); }
};

static constexpr int nearest = 4;                // rounding: halves away from zero
static constexpr unsigned outOfRange = 1;        // the library's "invalid operation"
static unsigned flags;                           // errors from the library, which nobody reads: every result is checked by itself
static BID_UINT128 bits(const Decimal &d) { return DecimalBits::of(d); }

Decimal::Decimal(const char *text) : Decimal(null) {
    if (text && *text) *this = DecimalBits::finite(bid128_from_string(const_cast<char *>(text), nearest, &flags));
}

Decimal Decimal::abs() const { return isNull() ? *this : DecimalBits::to(bid128_abs(bits(*this))); }
// Zero is returned as it is, so that negating it doesn't set the sign bit.
Decimal Decimal::operator-() const { return isNull() || sign() == 0 ? *this : DecimalBits::to(bid128_negate(bits(*this))); }

static Decimal quantized(const Decimal &d, int places, int mode) {
    if (d.isNull()) return d;
    // The second operand lends only its exponent: scaled(1, 2) asks for two places, so 10.125
    // becomes 10.13 and 5 becomes 5.00.
    BID_UINT128 r = bid128_quantize(bits(d), bits(Decimal::scaled(1, places)), mode, &flags);
    return bid128_isFinite(r) ? DecimalBits::to(r) : d;          // too many digits for so many places: it has none there
}
Decimal Decimal::round(int places) const { return quantized(*this, places, nearest); }
Decimal Decimal::truncate(int places) const { return quantized(*this, places, 3); }
Decimal Decimal::floor() const { return quantized(*this, 0, 1); }

qint64 Decimal::unscaled(int places) const {
    if (isNull()) return 0;
    // The library sets flags and doesn't clear them, so the check needs a word of its own; the
    // shared one may hold an earlier error.
    unsigned failed = 0;
    // Moving the exponent loses no digits, and rounding comes once, at the end: 12.345 with 2
    // places is 1234.5, then 1235.
    const qint64 n = bid128_to_int64_rninta(bid128_scalbn(bits(*this), places, nearest, &flags), &failed);
    return failed & outOfRange ? 0 : n;
}
long Decimal::toLong() const {
    if (isNull()) return 0;
    unsigned failed = 0;
    const qint64 n = bid128_to_int64_int(bits(*this), &failed);
    return failed & outOfRange ? 0 : n;
}
double Decimal::toDouble() const { return isNull() ? 0 : bid128_to_binary64(bits(*this), nearest, &flags); }

Decimal Decimal::plus(const Decimal &b) const { return DecimalBits::finite(bid128_add(bits(*this), bits(b), nearest, &flags)); }
Decimal Decimal::times(const Decimal &b) const { return DecimalBits::finite(bid128_mul(bits(*this), bits(b), nearest, &flags)); }
Decimal Decimal::over(const Decimal &b) const { return DecimalBits::finite(bid128_div(bits(*this), bits(b), nearest, &flags)); }
Decimal Decimal::remainder(const Decimal &b) const {
    return isNull() || b.isNull() || !b.sign() ? Decimal(null) : DecimalBits::finite(bid128_fmod(bits(*this), bits(b), &flags));
}
int Decimal::compare(const Decimal &a, const Decimal &b) {
    // The quick way for digits of up to 64 bits, as nearly all have, and equal places: they compare as whole numbers.
    if (!((a.w[1] | b.w[1]) & (exponentUnit - 1)) && !(a.w[1] >> 63) && !(b.w[1] >> 63)) {
        // The value with the larger exponent is multiplied up to the other's places: for 12.5 and
        // 12.50, 125 becomes 1250 and they are equal. If that overflows 64 bits, the library
        // decides below.
        const int more = int(a.w[1] >> 49) - int(b.w[1] >> 49);
        quint64 left = a.w[0], right = b.w[0];
        bool fits = std::abs(more) < 19;
        for (int i = 0; fits && i < more; ++i) fits = !__builtin_mul_overflow(left, 10, &left);
        for (int i = 0; fits && i < -more; ++i) fits = !__builtin_mul_overflow(right, 10, &right);
        if (fits) return left < right ? -1 : left > right;
    }
    if (bid128_quiet_less(bits(a), bits(b), &flags)) return -1;
    return bid128_quiet_greater(bits(a), bits(b), &flags);
}

QString Decimal::toString() const {
    if (isNull()) return QString("");
    char buffer[80];
    bid128_to_string(buffer, bits(*this), &flags);               // the library writes "+1234E-2"
    QString digits = QString::fromLatin1(buffer + 1);
    const int mark = int(digits.indexOf('E'));
    const int exponent = digits.mid(mark + 1).toInt();
    digits.truncate(mark);
    // Zero leaves early, since with an exponent it would otherwise gain a row of zeros or a sign.
    if (digits == "0") return digits;
    if (exponent > 0) digits += QString(exponent, '0');
    if (exponent < 0) {
        // The padding leaves a digit before the point: "5" with exponent -2 becomes "005", then
        // "0.05". Closing zeros go afterwards, so 12.50 and 12.5 give the same text, which qHash
        // needs for equal values.
        digits = digits.rightJustified(1 - exponent, '0');
        digits.insert(digits.size() + exponent, '.');
        while (digits.endsWith('0')) digits.chop(1);
        if (digits.endsWith('.')) digits.chop(1);
    }
    return buffer[0] == '-' ? '-' + digits : digits;
}
