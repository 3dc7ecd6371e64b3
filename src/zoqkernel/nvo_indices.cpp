#include "zoqkernel/nvo_indices.h"
#include "datawindow/datastore.h"
#include "zoqkernel/messages.h"

Service<nvo_indices> indices;

Connection &nvo_indices::contadores() {
    if (!propia.connected()) propia.connect(sqlca.data());
    return propia;
}

QString nvo_indices::columna(const QString &tabla) {
    return contadores().value("SELECT indi_tabla_pk FROM indices WHERE indi_tabla = ?", tabla).text();
}

long nvo_indices::f_get_pk(const QString &pl_tabla, long pl_numero_indices) {
    const QString clave = columna(pl_tabla);
    if (clave.isEmpty() || pl_numero_indices < 1) return -1;
    // Rows that came from another warehouse or an import may have keys that the counter still holds.
    const QString ocupadas = QString("SELECT max(%1) FROM %2 WHERE %1 BETWEEN ? AND ?").arg(clave, pl_tabla);
    const QString libre = QString("SELECT %1 + 1 FROM %2 a WHERE %1 >= ? AND NOT EXISTS (SELECT * FROM %2 b WHERE b.%1 = a.%1 + 1) ORDER BY %1 LIMIT 1")
                              .arg(clave, pl_tabla);
    for (;;) {
        if (propia.exec("UPDATE indices SET indi_pk = last_insert_id(indi_pk) + ? WHERE indi_tabla = ?", pl_numero_indices, pl_tabla) != SqlDone) return -1;
        const long primera = long(propia.lastInsertId());
        const Selected ocupada = propia.select(ocupadas, primera, primera + pl_numero_indices - 1);
        if (ocupada.status() != SqlDone) return -1;
        if (ocupada[0].isNull()) return primera;
        const Value siguiente = propia.value(libre, ocupada[0]);
        if (propia.exec("UPDATE indices SET indi_pk = greatest(indi_pk, ?) WHERE indi_tabla = ?", siguiente, pl_tabla) != SqlDone) return -1;
    }
}

bool nvo_indices::giveKeys(DataStore &lista) {
    const QString tabla = lista.layout().updateTable, clave = columna(tabla);
    QString columna;
    for (const LayoutColumn &una : lista.layout().columns)
        if (una.table.compare(tabla, Qt::CaseInsensitive) == 0 && una.field.compare(clave, Qt::CaseInsensitive) == 0) columna = una.name;
    if (columna.isEmpty()) return true;          // a table whose keys don't come from a counter

    QList<std::pair<Buffer, long>> nuevas;
    for (const Buffer buffer : {Buffer::Shown, Buffer::Filtered}) {
        const long filas = buffer == Buffer::Shown ? lista.rowCount() : lista.filteredCount();
        for (long fila = 1; fila <= filas; ++fila)
            if (lista.status(fila, buffer) == RowStatus::NewChanged && lista.item(fila, columna, buffer).isNull()) nuevas.append({buffer, fila});
    }
    if (nuevas.isEmpty()) return true;
    long siguiente = f_get_pk(tabla, nuevas.size());
    if (siguiente < 0) return false;
    for (const auto &[buffer, fila] : nuevas) lista.setItem(fila, columna, siguiente++, buffer);
    return true;
}

void nvo_indices::f_set_pk(const QString &pl_tabla, long pl_indice) {
    contadores().exec("UPDATE indices SET indi_pk = ? WHERE indi_tabla = ?", pl_indice, pl_tabla);
}

int nvo_indices::f_init_indices() {
    struct Contador { QString tabla; long antes, ahora; };
    QList<Contador> cambian;
    QString iguales, distintos;
    DataStore contadores;
    contadores.createFromStatement("SELECT indi_tabla, indi_pk, indi_tabla_pk FROM indices ORDER BY indi_tabla");
    contadores.retrieve();
    for (Row contador : contadores) {
        const QString tabla = contador["indi_tabla"], clave = contador["indi_tabla_pk"];
        const Selected mayor = sqlca.select(QString("SELECT ifnull(max(%1), 0) FROM %2").arg(clave, tabla));
        if (mayor.status() != SqlDone) continue;
        const long antes = long(contador["indi_pk"].toLong()), ahora = std::max(0L, long(mayor[0].toLong())) + 1;
        (antes == ahora ? iguales : distintos) += QString("\n%1 (%2) Valor anterior: %3 --> Valor nuevo: %4").arg(tabla, clave).arg(antes).arg(ahora);
        if (antes != ahora) cambian.append({tabla, antes, ahora});
    }
    if (!confirmed(11608, {QString::number(cambian.size()), distintos, iguales}, 10078)) return 1;
    sqlca.save([&] {
        for (const Contador &uno : cambian)      // one from which a key was taken meanwhile stays
            sqlca.exec("UPDATE indices SET indi_pk = ? WHERE indi_tabla = ? AND indi_pk = ?", uno.ahora, uno.tabla, uno.antes);
    });
    return 1;
}
