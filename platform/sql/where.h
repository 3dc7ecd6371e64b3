#pragma once
#include "values/value.h"
#include <QList>
#include <QStringList>
#include <type_traits>

/// Conditions for one retrieval: texts with ?, their values bound. The stored statement is left alone.
///     Where w;
///     w.given("clientes.cli_cif LIKE ?", like(sle_4.text()));                    // nothing typed adds nothing
///     if (on(VARIOS_ALMACENES)) w.add("clientes.cli_alm IN (?)", almacenes);     // an empty list finds nothing
/// A list of pairs stands for rows: add("(ven_pk, venca_alm) IN (?)", QList<std::pair<long, long>>{...}).
class Where {
public:
    Where() = default;
    template <class... V> Where &add(const QString &condition, const V &...values) { return put(condition, {argument(values)...}, false); }
    /// Adds a condition with OR to everything before it, the statement's own conditions included.
    template <class... V> Where &orAdd(const QString &condition, const V &...values) { return put(condition, {argument(values)...}, true); }
    /// Adds the condition of a filter box, unless that is empty: null, "", blanks, an invalid date, 0 and below.
    template <class V> Where &given(const QString &condition, const V &value) {
        Value v(value);
        const bool nothing = v.isNull() || (v.isText() && v.text().trimmed().isEmpty()) || (v.isNumber() && v.number().sign() <= 0);
        return nothing ? *this : add(condition, value);
    }
    Where &add(const Where &other);              ///< adds conditions in brackets of their own
    /// Sorts in place of the layout's own ORDER BY.
    template <class... V> Where &orderBy(const QString &columns, const V &...values) {
        order = columns;
        orderBound = {Value(values)...};
        return *this;
    }
    Where &limit(int rows) { most = rows; return *this; }

    bool isEmpty() const { return text.isEmpty() && order.isEmpty() && most < 0; }
    /// The statement with the conditions in their place: behind an existing WHERE or a new one, before GROUP BY and ORDER BY, whatever
    /// sub-selects and quotes hold; in each part of a UNION. `values` are those of the statement and get these among them.
    QString in(const QString &statement, QList<Value> &values) const;

private:
    struct Argument { QList<Value> values; int each = 0; };        ///< each: 0 a single value, 1 a list, 2 a list of pairs
    template <class V> static Argument argument(const V &v) {
        if constexpr (std::is_constructible_v<Value, const V &>) return {{Value(v)}, 0};
        else if constexpr (requires { v.begin()->first; }) {
            Argument a{{}, 2};
            for (auto &p : v) a.values << Value(p.first) << Value(p.second);
            return a;
        }
        else { Argument a{{}, 1}; for (auto &x : v) a.values << Value(x); return a; }
    }
    Where &put(const QString &condition, const QList<Argument> &arguments, bool orInstead);
    Where &join(const QString &condition, const QList<Value> &values, bool orInstead);
    QString text, order;
    QList<Value> bound, orderBound;
    bool orBefore = false;                       ///< joined with OR to the statement's own conditions
    bool alternatives = false;                   ///< the conditions so far are joined with OR
    int most = -1;
};

/// "%typed%" for LIKE; "" stays "", so that given() passes over it. Typed % and _ stay wildcards.
QString like(const QString &typed);
