#include "zoqkernel/shopkey.h"
#include "zoqkernel/session.h"

QString customerCode(const ShopKey &customer) {
    return QString("%1%2").arg(customer.alm, 2, 10, QChar('0')).arg(customer.pk, 4, 10, QChar('0'));
}

ShopKey customerOf(const QString &code) {
    QString digits = code.trimmed();
    if (digits.size() < 5 && !digits.isEmpty()) digits = customerCode({0, gi_almacen}).left(2) + digits.rightJustified(4, '0');
    else if (digits.size() == 5) digits.prepend('0');
    bool alm = false, pk = false;
    const ShopKey customer {digits.mid(2).toLong(&pk), digits.left(2).toLong(&alm)};
    return alm && pk && customerCode(customer) == digits ? customer : ShopKey();
}
