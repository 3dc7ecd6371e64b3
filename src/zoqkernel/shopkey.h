#pragma once
#include <QString>

/// The key of what each shop makes for itself (sales, customers, sizes...): a number, and the warehouse that gave it. Two shops use the
/// same numbers, so both parts are compared, and a statement names both: WHERE ven_pk = ? AND venca_alm = ?
struct ShopKey {
    long pk = 0, alm = 0;
    explicit operator bool() const { return pk > 0; }
    bool operator==(const ShopKey &) const = default;
};

/// Whether another warehouse works on a database of its own, which exchanges with this one. What lies there and what it has sold is its own
/// affair: the next exchange brings that as the shop has it.
bool f_con_base_propia(long pl_almacen);

/// Customers are known by warehouse and number in one: "030001" is customer 1 of warehouse 3.
QString customerCode(const ShopKey &customer);
/// The customer of such a code, also without the noughts in front, and in his own warehouse without its number. False for other texts.
ShopKey customerOf(const QString &code);
