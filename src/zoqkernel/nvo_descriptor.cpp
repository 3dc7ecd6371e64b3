/*
 * Reads and writes the settings of one warehouse, and builds on them the typed readers, the
 * quantity mask and the handling of two passwords. The readers go through f_get_descriptor(),
 * which asks the database each time and falls back on what it remembers. The price password is
 * only ever compared, while the central one must be readable again and is sealed with a key that
 * centralKey() makes.
 */
#include "zoqkernel/nvo_descriptor.h"
#include "sql/cursor.h"
#include "system/password.h"
#include "values/text.h"
#include "zoqkernel/session.h"
#include <QUuid>
#include <map>

Service<nvo_descriptor> kernel;

QString nvo_descriptor::f_get_descriptor(long pk) {
    static std::map<std::pair<long, long>, QString> leidos;      // as last read, by number and warehouse; all at first, for a failure later
    if (leidos.empty())
        for (Cursor todos(sqlca, "SELECT desc_pk, desc_alm, desc_codigo FROM descriptores"); todos.next();)
            leidos[{todos[0].number, todos[1].number}] = todos.value(2).text();
    const Selected fila = sqlca.select("SELECT desc_codigo FROM descriptores WHERE desc_pk = ? AND desc_alm = ?", pk, gi_almacen);
    QString &leido = leidos[{pk, gi_almacen}];
    // Only a failed statement leaves the remembered value. When the row is missing, "" replaces
    // it, so that a deleted setting doesn't come back during a later failure.
    if (fila.status() != SqlFailed) leido = fila.status() == SqlDone ? fila[0].text() : QString("");
    return leido;
}

// Relies on a unique key over desc_pk and desc_alm; without it each saving would add a row. The
// remembered value isn't touched, as the next f_get_descriptor() brings the new text.
bool nvo_descriptor::f_set_descriptor(long pk, const QString &cadena) {
    return sqlca.exec("INSERT INTO descriptores (desc_pk, desc_alm, desc_codigo) VALUES (?, ?, ?)"
                      " ON DUPLICATE KEY UPDATE desc_codigo = VALUES(desc_codigo)", pk, gi_almacen, cadena) == SqlDone;
}

bool on(Descriptor setting) { return kernel->f_get_descriptor(setting) == "1"; }
long numberOf(Descriptor setting) { return toLong(kernel->f_get_descriptor(setting)); }
Decimal amountOf(Descriptor setting) { return toDecimal(kernel->f_get_descriptor(setting)); }

QString quantityMask() { return on(SOLO_ENTEROS) ? "###,###,##0" : "###,###,##0.0##"; }

static QString plainKey(const QString &text) { return upper(text.trimmed()); }

bool fitsPriceKey(const QString &typed) {
    const QString stored = kernel->f_get_descriptor(CLAVE_PRECIOS);
    // The prefix tells a hash from plain text. Both sides are brought to the same form: " abc " is
    // compared as "ABC".
    return stored.startsWith("$argon2") ? passwordFits(plainKey(typed), stored) : plainKey(typed) == plainKey(stored);
}
QString priceKeyHash(const QString &password) { return hashPassword(plainKey(password)); }

/// The key for the password of the central database, made when it is first needed. When two tills make one at the same time, the first
/// counts.
static QString centralKey() {
    if (const QString key = kernel->f_get_descriptor(CENTRAL_LLAVE); !key.isEmpty()) return key;
    // Fills only a missing or empty key. Replacing one in use would make the password sealed with
    // it unreadable.
    sqlca.exec("INSERT INTO descriptores (desc_pk, desc_alm, desc_codigo) VALUES (?, ?, ?) ON DUPLICATE KEY UPDATE"
               " desc_codigo = if(ifnull(desc_codigo, '') = '', VALUES(desc_codigo), desc_codigo)", CENTRAL_LLAVE, gi_almacen,
               QUuid::createUuid().toString(QUuid::Id128));
    // Reads the key back instead of returning the new one, as another till's may have been stored
    // first.
    return sqlca.value("SELECT desc_codigo FROM descriptores WHERE desc_pk = ? AND desc_alm = ?", CENTRAL_LLAVE, gi_almacen).text();
}

// Takes the key as it is stored, without centralKey(): one made now could not open a password that
// was sealed before.
QString centralPassword() { return unsealed(kernel->f_get_descriptor(CENTRAL_CLAVE), kernel->f_get_descriptor(CENTRAL_LLAVE)); }
QString sealedCentralPassword(const QString &password) { return sealed(password, centralKey()); }
