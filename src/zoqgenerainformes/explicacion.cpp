/*
 * Turns an SQL error into a sentence for the user. The name that the server quotes is cut out of
 * its message, and the error code picks the sentence. For an unknown field or table, the names in
 * the database are read over the connection of `lectura` and the nearest one is proposed. A code
 * without a sentence here leaves the server's text alone.
 */
#include "zoqgenerainformes/explicacion.h"
#include "sql/cursor.h"
#include "sql/question.h"
#include "zoqgenerainformes/nvo_lectura.h"
#include "zoqmultileng/nvo_multileng.h"
#include <QRegularExpression>

/// How many letters have to change until one word is the other.
static int diferencia(const QString &palabra, const QString &parecida) {
    // One row of the edit distance table: fila[j] is the cost of turning the letters of `palabra`
    // read so far into the first j letters of `parecida`. Before any letter is read, that takes j
    // insertions.
    std::vector<int> fila(size_t(parecida.size()) + 1);
    for (size_t i = 0; i < fila.size(); ++i) fila[i] = int(i);
    for (qsizetype i = 0; i < palabra.size(); ++i) {
        int diagonal = std::exchange(fila[0], int(i) + 1);
        for (qsizetype j = 0; j < parecida.size(); ++j) {
            int &aqui = fila[size_t(j) + 1];
            const int cambiada = diagonal + (palabra[i] != parecida[j]);
            // The old value of `aqui` has to be kept before it is overwritten: it is the diagonal
            // of the next column. From "tala" to "talla" the row ends in 1, one letter put in.
            diagonal = std::exchange(aqui, std::min({aqui + 1, fila[size_t(j)] + 1, cambiada}));
        }
    }
    return fila.back();
}

/// "¿Quería decir «talla»?", or nothing where no name is alike.
static QString parecido(const QString &escrito, const QStringList &nombres) {
    QString mejor;
    // A name must stay below this limit: "tala" gives 4 / 3 + 1 = 2, so one letter may differ, and
    // six letters allow two. Among equally near names the first one stays.
    int menos = int(escrito.size()) / 3 + 1;
    for (const QString &nombre : nombres) {
        const int cuanto = diferencia(escrito.toLower(), nombre.toLower());
        if (cuanto < menos) menos = cuanto, mejor = nombre;
    }
    return mejor.isEmpty() ? QString("") : ' ' + idioma->getitem({13404, "¿Quería decir «%1»?"}, mejor);
}

static QString sin_campo(const QString &escrito) {
    // A field written as "ventas.tala" is looked up as "tala".
    const QString campo = escrito.section('.', -1);
    QStringList campos;
    Cursor columnas(lectura->conexion, "SELECT column_name, table_name FROM information_schema.columns WHERE table_schema = DATABASE()");
    while (columnas.next()) {
        // Tables that aren't offered are skipped, so their columns are neither pointed to nor
        // proposed.
        if (lectura->f_sin_ofrecer().contains(columnas.value(1).text())) continue;
        campos += columnas.value(0).text();
        // The field exists after all, so the fault lies in the tables of the query. The first
        // table that has it is named.
        if (campos.last().compare(campo, Qt::CaseInsensitive) == 0)
            return idioma->f_get_item({13403, "El campo «%1» está en la tabla «%2», que no está en la consulta."
                                              " Elija esa tabla y haga doble clic en el campo."}, {campo, columnas.value(1).text()});
    }
    return idioma->getitem({13402, "No hay ningún campo «%1» en las tablas de la consulta."}, escrito) + parecido(campo, campos);
}

static QString sin_tabla(const QString &escrita) {
    const QString tabla = escrita.section('.', -1);
    QStringList tablas;
    Cursor nombres(lectura->conexion, "SHOW TABLES");
    while (nombres.next()) tablas += nombres.value(0).text();
    return idioma->getitem({13405, "No hay ninguna tabla «%1»."}, tabla) + parecido(tabla, tablas);
}

/// The name that the server's message quotes, or the text from which on it understands nothing.
static QString citado(const QString &texto) {
    static const QRegularExpression lugar("'(.*?)'( at line|$|[^'])", QRegularExpression::DotMatchesEverythingOption);
    return lugar.match(texto).captured(1).left(40);
}

static QString en_palabras(int error, const QString &citado) {
    switch (error) {
    case NoSuchField: return sin_campo(citado);
    case NoSuchTable: return sin_tabla(citado);
    case NotUnderstood:
        return citado.isEmpty() ? idioma->getitem({13407, "La consulta está sin terminar."})
            : idioma->getitem({13406, "Hay algo que no se entiende cerca de «%1»."}, citado);
    case Unfinished: return idioma->getitem({13407, "La consulta está sin terminar."});
    case FieldOfSeveralTables:
        return idioma->getitem({13408, "El campo «%1» está en varias tablas. Escriba delante el nombre de la suya y un punto."}, citado);
    case TooLong: case TooBigOnDisk:
        return idioma->getitem({13409, "La consulta tarda demasiado y se ha parado para no molestar a las cajas. Pida menos: un mes,"
                                       " una familia..."});
    case TooManyRows:
        return idioma->getitem({13410, "La consulta da demasiadas filas. Elija los campos con el ratón: así las tablas quedan unidas."});
    case NoServer: case ServerGone: case ServerLost:
        return idioma->getitem(SIN_CONEXION);
    default: return "";
    }
}

QString f_explicar(const SqlError &error) {
    const SqlError original = error;             // a copy: looking for names asks the same connection
    const QString dicho = en_palabras(original.code, citado(original.text));
    return dicho.isEmpty() ? original.text : dicho + "\n\n" + original.text;
}
