/*
 * Turns customer keys into codes and back, and tells which warehouses have a database of their
 * own.
 */
#include "zoqkernel/shopkey.h"
#include "sql/connection.h"
#include "zoqkernel/session.h"

bool f_con_base_propia(long pl_almacen) {
    // This installation's own warehouse never counts; an unknown one gives null, as one without
    // the column's value does, and so false.
    return pl_almacen != gi_almacen && !sqlca.value("SELECT alm_parc_actualiz FROM almacenes WHERE alm_pk = ?", pl_almacen).isNull();
}

QString customerCode(const ShopKey &customer) {
    return QString("%1%2").arg(customer.alm, 2, 10, QChar('0')).arg(customer.pk, 4, 10, QChar('0'));
}

ShopKey customerOf(const QString &code) {
    QString digits = code.trimmed();
    // In warehouse 3, "12" becomes "03" + "0012"; five digits such as "30001" have only lost their
    // first nought.
    if (digits.size() < 5 && !digits.isEmpty()) digits = customerCode({0, gi_almacen}).left(2) + digits.rightJustified(4, '0');
    else if (digits.size() == 5) digits.prepend('0');
    bool alm = false, pk = false;
    const ShopKey customer {digits.mid(2).toLong(&pk), digits.left(2).toLong(&alm)};
    // Writing the key out again refuses what toLong() would let pass, such as "03+001", and
    // superfluous noughts as in "0300001".
    return alm && pk && customerCode(customer) == digits ? customer : ShopKey();
}
