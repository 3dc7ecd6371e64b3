#include "zoqkernel/contadores.h"

void subirContador(Connection &contadores, const QString &tabla, long clave) {
    contadores.exec("UPDATE indices SET indi_pk = greatest(indi_pk, ?) WHERE indi_tabla = ?", clave, tabla);
}

long tomarClaves(Connection &contadores, const QString &tabla, long cuantas) {
    const QString clave = contadores.value("SELECT indi_tabla_pk FROM indices WHERE indi_tabla = ?", tabla).text();
    if (clave.isEmpty() || cuantas < 1) return -1;
    const QString tomar = "UPDATE indices SET indi_pk = last_insert_id(indi_pk) + ? WHERE indi_tabla = ?";
    // Rows that came from another warehouse or an import may have keys that the counter hasn't reached.
    const QString mayorOcupada = QString("SELECT max(%1) FROM %2 WHERE %1 BETWEEN ? AND ?").arg(clave, tabla);
    const QString libreDesde = QString("SELECT %1 + 1 FROM %2 a WHERE %1 >= ? AND NOT EXISTS (SELECT * FROM %2 b WHERE b.%1 = a.%1 + 1)"
                                       " ORDER BY %1 LIMIT 1").arg(clave, tabla);
    // Tried twice, since the server may have broken off: a number that nobody got is only a gap.
    const auto toma = [&] { return contadores.exec(tomar, cuantas, tabla) == SqlDone; };
    while (toma() || toma()) {
        const long primera = long(contadores.lastInsertId());
        const Selected ocupada = contadores.select(mayorOcupada, primera, primera + cuantas - 1);
        if (ocupada.status() != SqlDone) break;
        if (ocupada[0].isNull()) return primera;
        subirContador(contadores, tabla, contadores.value(libreDesde, ocupada[0]).toLong());
    }
    return -1;
}
