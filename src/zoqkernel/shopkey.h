#pragma once
#include <QString>

/// The key of what every shop makes for itself (sales, customers, sizes...): a number, and the warehouse that gave it. Two shops have the
/// same numbers, so they are compared together, and a statement names both: WHERE ven_pk = ? AND venca_alm = ?
struct ShopKey {
    long pk = 0, alm = 0;
    explicit operator bool() const { return pk > 0; }
    bool operator==(const ShopKey &) const = default;
};

/// Customers are known by warehouse and number in one: "030001" is customer 1 of warehouse 3.
QString customerCode(const ShopKey &customer);
/// Without the noughts in front, too, and in his own warehouse without its number. False for a text that is no such code.
ShopKey customerOf(const QString &code);
