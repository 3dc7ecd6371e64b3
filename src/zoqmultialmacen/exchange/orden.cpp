#include "zoqmultialmacen/exchange/orden.h"
#include "sql/cursor.h"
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
    for (qsizetype i = 0; i < forma.claves.size(); ++i) texto += fila[i].text() + ' ';
    return texto;
}

void quitar(Filas &filas, const Forma &forma, const Filas &otras) {
    QSet<QString> nombres;
    for (const auto &otra : otras) nombres << nombre(otra, forma);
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
static QString condicion(const Forma &forma, const Filas &estas, QList<Value> &valores) {
    const QList<Value> primera = estas.value(0);
    QStringList condiciones, distintas;
    QList<qsizetype> lugares;
    for (qsizetype i = 0; i < forma.claves.size(); ++i) {
        if (std::ranges::all_of(estas, [&](const QList<Value> &una) { return una[i] == primera[i]; })) {
            condiciones << forma.claves[i] + " = ?";
            valores << primera.value(i);
        } else {
            distintas << forma.claves[i];
            lugares << i;
        }
    }
    if (!lugares.isEmpty()) condiciones << QString("(%1) IN (%2)").arg(distintas.join(", "), marcas(estas.size(), lugares.size()));
    for (const auto &una : estas) for (const qsizetype i : lugares) valores << una[i];
    return '(' + condiciones.join(" AND ") + ')';
}

Orden::Orden(const str_lado &lado, const QString &orden, const Forma &forma, const Filas &estas) : en(lado), texto(orden) {
    static const QRegularExpression nombre(":(aqui|desde|inicio|adelanto|estas|encargados|gente)\\b");
    for (QRegularExpressionMatch uno; (uno = nombre.match(texto)).hasMatch();) {
        const QString cual = uno.captured(1);
        QString lugar = "?";
        if (cual == "estas") {
            lugar = condicion(forma, estas, valores);
        } else if (cual == "encargados") {
            valores += en.encargados;
            lugar = marcas(1, en.encargados.size());
        } else {
            const std::pair<const char *, Value> suyos[] = {{"aqui", gi_almacen}, {"desde", en.desde}, {"inicio", en.inicio},
                                                            {"adelanto", en.adelanto}, {"gente", en.toda_la_gente ? 1 : 0}};
            for (const auto &[suyo, valor] : suyos) if (cual == suyo) valores << valor;
        }
        texto.replace(uno.capturedStart(), uno.capturedLength(), lugar);
    }
}

bool Orden::leer(Filas &filas) const {
    Cursor halladas(en.bd, texto, valores);
    while (halladas.next()) {
        filas.append(QList<Value>());
        for (int i = 0; i < halladas.columns().size(); ++i) filas.last() << halladas.value(i);
    }
    return !halladas.failed();
}
