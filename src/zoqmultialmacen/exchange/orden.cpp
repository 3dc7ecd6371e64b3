/*
 * Turns statements with :names into text with question marks and a list of values in the same
 * order, and reads their rows. The helpers work on rows whose key columns stand first, as Forma
 * says; marcas() and seguidos() belong together, one giving the marks and the other the values,
 * row by row.
 */
#include "zoqmultialmacen/exchange/orden.h"
#include "sql/cursor.h"
#include "sql/statement.h"
#include "zoqkernel/session.h"
#include <QRegularExpression>
#include <QSet>

Filas claves(const Filas &filas, const Forma &forma) {
    Filas cuales;
    for (const auto &fila : filas) cuales << fila.first(forma.claves.size());
    return cuales;
}

QString nombre(const QList<Value> &fila, const Forma &forma) {
    QString texto;
    // The space keeps keys apart: 1 and 23 give "1 23 ", 12 and 3 give "12 3 ".
    for (qsizetype i = 0; i < forma.claves.size(); ++i) texto += fila[i].text() + ' ';
    return texto;
}

void quitar(Filas &filas, const Forma &forma, const Filas &quitadas) {
    QSet<QString> nombres;
    // Only the key columns count, so quitadas may hold whole rows or just their keys.
    for (const auto &quitada : quitadas) nombres << nombre(quitada, forma);
    filas.removeIf([&](const QList<Value> &fila) { return nombres.contains(nombre(fila, forma)); });
}

QString marcas(qsizetype filas, qsizetype columnas) {
    return QStringList(filas, '(' + QStringList(columnas, "?").join(", ") + ')').join(", ");
}

QList<Value> seguidos(const Filas &filas) {
    QList<Value> valores;
    for (const auto &fila : filas) valores += fila;
    return valores;
}

/// That a row is one of these. A column in which they are all alike, mostly the warehouse, is said once: the server takes long to find its
/// way to some hundred pairs, and finds a single one in no index when it changes rows.
static QString condicion(const Forma &forma, const Filas &filas, QList<Value> &valores) {
    // Without rows this is an empty list, and every column below counts as alike: each gets one
    // mark and a default Value, so text and values still match.
    const QList<Value> primera = filas.value(0);
    QStringList condiciones, distintas;
    QList<qsizetype> lugares;
    for (qsizetype i = 0; i < forma.claves.size(); ++i) {
        if (std::ranges::all_of(filas, [&](const QList<Value> &fila) { return fila[i] == primera[i]; })) {
            condiciones << forma.claves[i] + " = ?";
            valores << primera.value(i);
        } else {
            distintas << forma.claves[i];
            lugares << i;
        }
    }
    // The pairs come last in the text, so their values are added after the single ones. For keys
    // (talla_pk, talla_alm) and rows (7, 3) and (9, 3) this gives "(talla_alm = ? AND (talla_pk)
    // IN ((?), (?)))" with 3, 7, 9.
    if (!lugares.isEmpty()) condiciones << QString("(%1) IN (%2)").arg(distintas.join(", "), marcas(filas.size(), lugares.size()));
    for (const auto &fila : filas) for (const qsizetype i : lugares) valores << fila[i];
    return '(' + condiciones.join(" AND ") + ')';
}

Orden::Orden(const str_lado &lado, const QString &orden, const Forma &forma, const Filas &filas) : en(lado), texto(spelledOut(orden)) {
    static const QRegularExpression nombre(":(aqui|desde|inicio|adelanto|estas|encargados|gente)\\b");
    // Each round takes the leftmost name that is left, so the values line up with the marks, and a
    // name that occurs twice adds its value twice. A question mark already in the statement would
    // get none.
    for (QRegularExpressionMatch hallado; (hallado = nombre.match(texto)).hasMatch();) {
        const QString cual = hallado.captured(1);
        QString lugar = "?";
        if (cual == "estas") {
            lugar = condicion(forma, filas, valores);
        } else if (cual == "encargados") {
            valores += en.encargados;
            // The brackets come with the marks, so a statement says IN :encargados without its
            // own.
            lugar = marcas(1, en.encargados.size());
        } else {
            const std::pair<const char *, Value> conocidos[] = {{"aqui", gi_almacen}, {"desde", en.desde}, {"inicio", en.inicio},
                                                                {"adelanto", en.adelanto}, {"gente", en.toda_la_gente ? 1 : 0}};
            for (const auto &[clave, valor] : conocidos) if (cual == clave) valores << valor;
        }
        texto.replace(hallado.capturedStart(), hallado.capturedLength(), lugar);
    }
}

// Rows are added to those already in filas, and the ones read before a failure stay there, so the
// result must be checked.
bool Orden::leer(Filas &filas) const {
    Cursor halladas(en.bd, texto, valores);
    while (halladas.next()) {
        filas.append(QList<Value>());
        for (int i = 0; i < halladas.columns().size(); ++i) filas.last() << halladas.value(i);
    }
    return !halladas.failed();
}
