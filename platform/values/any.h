#pragma once
#include "values/value.h"
#include <any>

/// The parameter or the answer of a window: nothing, or one thing: a number, a text, a structure, a shared object.
class Any {
public:
    Any() = default;
    template <class T> Any(const T &t) {
        static_assert(!std::is_floating_point_v<T>, "amounts are Decimals");
        if constexpr (std::is_constructible_v<Value, const T &>) held = Value(t);
        else if constexpr (std::is_enum_v<T> && std::is_convertible_v<T, int>) held = Value(int(t));
        else held = t;
    }
    Any(const Any &) = default;
    explicit operator bool() const { return held.has_value(); }
    /// 0 and "" when something else is in it; numbers are cut to whole ones.
    long number() const { auto v = as<Value>(); return v ? v->toLong() : 0; }
    QString text() const { auto v = as<Value>(); return v ? v->text() : QString(""); }
    Value value() const { auto v = as<Value>(); return v ? *v : Value(); }
    /// The structure or object, or null when something else is in it.
    template <class T> const T *as() const { return std::any_cast<T>(&held); }
private:
    std::any held;
};
