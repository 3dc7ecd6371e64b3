#include "zoqkernel/shopkey.h"

QString customerCode(const ShopKey &customer) {
    return QString("%1%2").arg(customer.alm, 2, 10, QChar('0')).arg(customer.pk, 4, 10, QChar('0'));
}

ShopKey customerOf(const QString &code) {
    const QString digits = code.trimmed();
    bool alm = false, pk = false;
    const ShopKey customer {digits.mid(2).toLong(&pk), digits.left(2).toLong(&alm)};
    return alm && pk && customerCode(customer) == digits ? customer : ShopKey();
}
