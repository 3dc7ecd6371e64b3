#pragma once
#include <QString>
#include <optional>
#include <string>

/// The place of a text in Spanish order: the same as QCollator's, found many times faster.
class SpanishKey {
public:
    /// Nothing where the text has other letters than those of Spanish and its neighbours.
    static std::optional<SpanishKey> of(const QString &text);
    bool operator<(const SpanishKey &other) const { return start != other.start ? start < other.start : rest < other.rest; }
private:
    SpanishKey() = default;
    quint64 start = 0;                           ///< the first 8 bytes decide nearly always
    std::string rest;
};
