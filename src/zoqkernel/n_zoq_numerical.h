#pragma once
#include <QString>

/// For columns that hold several answers in one number: whole numbers of 32 or 16 bits as rows of bits. Bits count from 1, the least
/// significant; one beyond the number is never set.
class n_zoq_numerical {
public:
    /// The 32 bits of a number as "0" and "1", the least significant first: 6 is "011000...".
    QString of_binary(qint32 number) const {
        QString bits;
        for (uint bit = 1; bit <= 32; ++bit) bits += of_getbit(number, bit) ? '1' : '0';
        return bits;
    }
    /// The number of such a text. In a shorter text the last character stands for all bits that follow: "011" is -2.
    qint32 of_decimal(const QString &bits) const {
        quint32 number = 0;
        for (int i = 0; i < 32 && !bits.isEmpty(); ++i)
            number += quint32(std::max(0, (i < bits.size() ? bits[i] : bits.back()).digitValue())) << i;
        return qint32(number);
    }

    template <class T> bool of_getbit(T number, uint bit) const { return number & value<T>(bit); }
    template <class T> T of_setbit(T number, uint bit) const { return T(number | value<T>(bit)); }
    template <class T> T of_clearbit(T number, uint bit) const { return T(number & ~value<T>(bit)); }
    template <class T> T of_flipbit(T number, uint bit) const { return T(number ^ value<T>(bit)); }
    template <class T> T of_bitwiseand(T a, T b) const { return T(a & b); }
    template <class T> T of_bitwiseor(T a, T b) const { return T(a | b); }
    template <class T> T of_bitwisexor(T a, T b) const { return T(a ^ b); }
    template <class T> T of_bitwisenot(T number) const { return T(~number); }

private:
    template <class T> static T value(uint bit) { return bit >= 1 && bit <= 8 * sizeof(T) ? T(1u << (bit - 1)) : T(0); }
};
