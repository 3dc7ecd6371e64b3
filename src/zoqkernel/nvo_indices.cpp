/*
 * Hands out keys from the counters in table `indices`, over a second connection with the login of
 * sqlca. Single keys and those that giveKeys() puts into a list's new rows both come from
 * f_get_pk(). The other public methods deal with the counters themselves: f_set_pk() puts in
 * whatever value it is given, and f_init_indices() goes by the keys found in the tables.
 */
#include "zoqkernel/nvo_indices.h"
#include "datawindow/datastore.h"
#include "zoqkernel/contadores.h"
#include "zoqkernel/messages.h"

Service<nvo_indices> indices;

Connection &nvo_indices::contadores() {
    const bool nueva = propia.data().database.isEmpty();         // after the first time the connection opens itself again
    // A closed connection first gets the chance to open itself with "SELECT 1". If that fails too,
    // it is connected anew with the data that sqlca has now.
    if (nueva || (!propia.connected() && propia.select("SELECT 1").status() != SqlDone)) propia.connect(sqlca.data());
    return propia;
}

QString nvo_indices::columna(const QString &tabla) {
    return contadores().value("SELECT indi_tabla_pk FROM indices WHERE indi_tabla = ?", tabla).text();
}

long nvo_indices::f_get_pk(const QString &pl_tabla, long pl_numero_indices) {
    // Only single keys come from a block. A request for several goes to the counter, since its
    // keys must follow each other and a block may hold too few.
    if (!por_cientos || pl_numero_indices != 1) return tomarClaves(contadores(), pl_tabla, pl_numero_indices);
    Taco &taco = tacos[pl_tabla];
    if (!taco.quedan) {
        const long primera = tomarClaves(contadores(), pl_tabla, 100);
        if (primera < 0) return -1;
        taco = {primera, 100};
    }
    --taco.quedan;
    // A block that begins at 501 gives 501 to 600; then `quedan` is 0 and the next call takes a
    // new block.
    return taco.siguiente++;
}

void nvo_indices::f_por_cientos(bool si) {
    por_cientos = si;
    // Both the start and the end of a run drop what is left of the blocks; those keys stay unused.
    tacos.clear();
}

/// The list's name for the key column of the table that it updates; "" for a table without a counter.
static QString nombreEn(const DataStore &lista, const QString &clave) {
    for (const LayoutColumn &columna : lista.layout().columns) {
        // Table and field are compared instead of the name, since a list may call the column
        // otherwise, or show a field of that name from another table.
        const bool guardada = columna.table.compare(lista.layout().updateTable, Qt::CaseInsensitive) == 0;
        if (guardada && columna.field.compare(clave, Qt::CaseInsensitive) == 0) return columna.name;
    }
    return "";
}

bool nvo_indices::giveKeys(DataStore &lista) {
    const QString tabla = lista.layout().updateTable;
    const QString columna = nombreEn(lista, this->columna(tabla));
    if (columna.isEmpty()) return true;

    // The rows are gathered first, so that their keys come from one taking and a failure leaves no
    // list half filled. Rows hidden by a filter count too; those with another status or a key of
    // their own are passed over.
    QList<std::pair<Buffer, long>> nuevas;
    for (const Buffer buffer : {Buffer::Shown, Buffer::Filtered}) {
        const long filas = buffer == Buffer::Shown ? lista.rowCount() : lista.filteredCount();
        for (long fila = 1; fila <= filas; ++fila)
            if (lista.status(fila, buffer) == RowStatus::NewChanged && lista.item(fila, columna, buffer).isNull())
                nuevas.append({buffer, fila});
    }
    if (nuevas.isEmpty()) return true;
    long siguiente = f_get_pk(tabla, nuevas.size());
    if (siguiente < 0) return false;
    // With three rows and 501 as the first key they get 501, 502 and 503.
    for (const auto &[buffer, fila] : nuevas) lista.setItem(fila, columna, siguiente++, buffer);
    return true;
}

void nvo_indices::f_set_pk(const QString &pl_tabla, long pl_indice) {
    contadores().exec("UPDATE indices SET indi_pk = ? WHERE indi_tabla = ?", pl_indice, pl_tabla);
}

void nvo_indices::f_al_menos(const QString &pl_tabla, long pl_indice) {
    subirContador(contadores(), pl_tabla, pl_indice);
}

int nvo_indices::f_init_indices() {
    struct Contador { QString tabla; long antes, ahora; };
    QList<Contador> cambian;
    QString distintos, iguales;
    DataStore filas;
    filas.createFromStatement("SELECT indi_tabla, indi_tabla_pk, indi_pk FROM indices ORDER BY indi_tabla");
    filas.retrieve();
    for (Row fila : filas) {
        const QString tabla = fila["indi_tabla"];
        const QString clave = fila["indi_tabla_pk"];
        // Names can't be passed as ? values, so they are put into the text. An empty table gives 0
        // and thus a counter of 1; a highest key of 250 gives 251.
        const Selected mayor = sqlca.select(QString("SELECT greatest(0, ifnull(max(%1), 0)) FROM %2").arg(clave, tabla));
        // A table that can't be read keeps its counter and doesn't appear in the question to the
        // user.
        if (mayor.status() != SqlDone) continue;
        const Contador contador {tabla, fila["indi_pk"].toLong(), mayor[0].toLong() + 1};
        const bool cambia = contador.antes != contador.ahora;
        if (cambia) cambian.append(contador);
        (cambia ? distintos : iguales) += QString("\n%1 (%2) Valor anterior: %3 --> Valor nuevo: %4")
                                              .arg(tabla, clave).arg(contador.antes).arg(contador.ahora);
    }
    if (!confirmed({11608, "Contadores que cambian: %1~n~n%2~n~nContadores que no cambian:~n%3~n~n¿Desea guardar los cambios?"},
                   {QString::number(cambian.size()), distintos, iguales}, {10078, "Aviso"})) return 1;
    sqlca.save([&] {
        for (const Contador &contador : cambian) // a counter from which a key was taken meanwhile stays
            sqlca.exec("UPDATE indices SET indi_pk = ? WHERE indi_tabla = ? AND indi_pk = ?", contador.ahora, contador.tabla,
                       contador.antes);
    });
    return 1;
}
