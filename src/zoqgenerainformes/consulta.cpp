#include "zoqgenerainformes/consulta.h"
#include "sql/statement.h"
#include "values/dates.h"
#include <QRegularExpression>

namespace {

constexpr const char *clausulas[] = {"where", "group", "having", "order", "limit", "union", "except", "intersect", "procedure", "for",
                                     "lock"};

/// A query by its words: the fields behind the first SELECT, the tables behind its FROM, and where these end.
struct Consulta {
    explicit Consulta(const QString &texto) : sql(texto), palabras(tokens(texto)) {
        while (select < palabras.size() && !palabras[select].is("select")) ++select;
        if (select == palabras.size()) return;
        from = buscar(select + 1, {"from"});
        final_from = buscar(from + 1, clausulas);
    }
    /// The place of the first of these words that stands at the level of SELECT, outside of inner brackets; the end when there is none.
    template <size_t n> qsizetype buscar(qsizetype desde, const char *const (&cuales)[n]) const {
        for (qsizetype i = desde; i < palabras.size(); ++i) {
            if (palabras[i].depth < palabras[select].depth || (palabras[i].is(";") && i)) return i;
            if (palabras[i].depth == palabras[select].depth
                && std::any_of(cuales, cuales + n, [&](const char *cual) { return palabras[i].is(cual); })) return i;
        }
        return palabras.size();
    }
    bool completa() const { return from < palabras.size() && palabras[from].is("from"); }

    /// The parts between commas, from one place to another.
    QList<QList<Token>> elementos(qsizetype desde, qsizetype hasta) const {
        QList<QList<Token>> todos {{}};
        for (const Token &palabra : palabras.sliced(desde, hasta - desde)) {
            if (palabra.is(",") && palabra.depth == palabras[select].depth) todos += QList<Token>();
            else todos.last() += palabra;
        }
        return todos;
    }
    QList<QList<Token>> campos() const {
        qsizetype primero = select + 1;
        while (primero < from && (palabras[primero].is("distinct") || palabras[primero].is("all"))) ++primero;
        return elementos(primero, from);
    }
    /// The query with a text put in behind the word before `antes_de`, so that line breaks stay where they are.
    QString con(qsizetype antes_de, const QString &texto) const {
        const qsizetype donde = palabras[antes_de - 1].end();
        return sql.left(donde) + texto + sql.mid(donde);
    }

    const QString &sql;
    const QList<Token> palabras;
    qsizetype select = 0, from = 0, final_from = 0;
};

/// The last part of a name: "art_pk" of "articulos.art_pk" and of "`art_pk`".
QString nombre(const Token &palabra) {
    if (palabra.kind == Token::Mark) return "";
    return palabra.text.toString().section('.', -1).remove('`').toLower();
}

bool es_texto(const Token &palabra) { return palabra.kind == Token::Quoted && !palabra.text.startsWith('`'); }

bool es_nombre(const Token &palabra) {
    return palabra.kind != Token::Mark && !es_texto(palabra) && !palabra.text[0].isDigit() && !palabra.is("null");
}

/// Whether a star stands for all fields; others multiply.
bool es_todo(const QList<Token> &palabras, qsizetype i) {
    return palabras[i].is("*") && i > 0 && (palabras[i - 1].is("select") || palabras[i - 1].is("distinct") || palabras[i - 1].is("all")
                                            || palabras[i - 1].is(",") || palabras[i - 1].is("("));
}

/// The place behind the bracket that closes the one at `abre`
qsizetype tras_parentesis(const QList<Token> &campo, qsizetype abre) {
    qsizetype i = abre + 1;
    while (i < campo.size() && campo[i].depth > campo[abre].depth) ++i;
    return i + 1;
}

/// Whether a field sums rows up. A sum in a SELECT of the field's own, or over a window, leaves every row as it is.
bool suma(const QList<Token> &campo) {
    static const QStringList funciones {"sum", "count", "avg", "min", "max", "group_concat", "std", "stddev", "variance"};
    for (qsizetype i = 0; i + 1 < campo.size(); ++i) {
        if (campo[i].is("(") && campo[i + 1].is("select")) i = tras_parentesis(campo, i) - 1;
        else if (campo[i + 1].is("(") && funciones.contains(campo[i].text, Qt::CaseInsensitive)) {
            const qsizetype detras = tras_parentesis(campo, i + 1);
            if (detras >= campo.size() || !campo[detras].is("over")) return true;
        }
    }
    return false;
}

/// The name of a field in the result, "talla" of "tipta_desc AS talla"; otherwise the field as it stands.
QString titulo(const QList<Token> &campo, const QString &sql) {
    const qsizetype como = campo.size() - 2;
    if (como > 0 && campo[como].is("as")) return campo.last().text.toString();
    return sql.sliced(campo.first().at, campo.last().end() - campo.first().at);
}

/// The tables that lead from one of `desde` to the one wanted, each having the key of the next.
QStringList camino(const QStringList &desde, const QString &hasta, const Tablas &tablas) {
    QList<QStringList> caminos;
    for (const QString &tabla : desde) caminos += QStringList(tabla);
    QSet<QString> vistas(desde.begin(), desde.end());
    for (qsizetype i = 0; i < caminos.size(); ++i) {
        const QStringList hecho = caminos[i];
        const Tabla ultima = tablas[hecho.last()];
        for (auto siguiente = tablas.begin(); siguiente != tablas.end(); ++siguiente) {
            const QStringList &clave = siguiente->clave;
            const bool lleva = !clave.isEmpty()
                && std::all_of(clave.begin(), clave.end(), [&](const QString &c) { return ultima.columnas.contains(c); });
            if (!lleva || vistas.contains(siguiente.key())) continue;
            vistas += siguiente.key();
            caminos += hecho + QStringList(siguiente.key());
            if (siguiente.key() == hasta) return caminos.last();
        }
    }
    return {};
}

QString unida(const QString &tabla, const QString &con, const QStringList &clave) {
    QStringList iguales;
    for (const QString &columna : clave) iguales += QString("%1.%3 = %2.%3").arg(tabla, con, columna);
    return " LEFT JOIN " + tabla + " ON " + iguales.join(" AND ");
}

} // namespace

QString f_add_campo(const QString &pl_sql, const QString &pl_campo) {
    const Consulta consulta(pl_sql);
    const QList<Token> &palabras = consulta.palabras;
    if (pl_campo.isEmpty()) return pl_sql;
    for (qsizetype i = 0; i < palabras.size(); ++i)
        if (es_todo(palabras, i)) return pl_sql.left(palabras[i].at) + pl_campo + pl_sql.mid(palabras[i].end());
    if (!consulta.completa()) return pl_sql;
    const QList<Token> nuevas = tokens(pl_campo);
    for (const QList<Token> &campo : consulta.campos())
        for (const Token &palabra : campo) if (nombre(palabra) == nombre(nuevas.last()) && es_nombre(palabra)) return pl_sql;
    return consulta.con(consulta.from, (consulta.campos().first().isEmpty() ? " " : ", ") + pl_campo);
}

QString f_add_tabla(const QString &pl_sql, const QString &tabla, const Tablas &tablas) {
    const Consulta consulta(pl_sql);
    if (!consulta.completa()) return pl_sql;
    QStringList usadas;
    for (const Token &palabra : consulta.palabras.sliced(consulta.from, consulta.final_from - consulta.from))
        if (tablas.contains(nombre(palabra)) && !palabra.text.contains('.')) usadas += nombre(palabra);
    if (usadas.contains(tabla) || !tablas.contains(tabla)) return pl_sql;
    QString uniones;
    const QStringList pasos = camino(usadas, tabla, tablas);
    for (qsizetype i = 1; i < pasos.size(); ++i) uniones += unida(pasos[i], pasos[i - 1], tablas[pasos[i]].clave);
    if (pasos.isEmpty())                         // no way there: rows of the new table may belong to one that is there
        for (const QString &usada : usadas)
            if (uniones.isEmpty() && camino({tabla}, usada, tablas).size() == 2) uniones = unida(tabla, usada, tablas[usada].clave);
    return uniones.isEmpty() ? QString("") : consulta.con(consulta.final_from, uniones);
}

QString f_fechas(const QString &pl_sql) {
    static const QRegularExpression dia(R"(^'\d{1,2}[/-]\d{1,2}[/-]\d{2,4}'$)");
    QString sql;
    qsizetype copiado = 0;
    for (const Token &palabra : tokens(pl_sql)) {
        const QString texto = palabra.text.toString();
        const QDate fecha = dia.match(texto).hasMatch() ? toDate(texto.mid(1, texto.size() - 2)) : QDate();
        if (!fecha.isValid()) continue;
        sql += pl_sql.mid(copiado, palabra.at - copiado) + fecha.toString("''yyyy-MM-dd''");
        copiado = palabra.end();
    }
    return sql + pl_sql.mid(copiado);
}

/// The places where GROUP BY stands and where it ends. Without a GROUP BY both are the place where it would stand.
static std::pair<qsizetype, qsizetype> agrupacion(const Consulta &consulta) {
    static constexpr const char *grupo[] = {"group"},
        *despues[] = {"having", "order", "limit", "union", "except", "intersect", "procedure", "with"};
    const qsizetype final = consulta.buscar(consulta.from, despues);
    return {std::min(consulta.buscar(consulta.from, grupo), final), final};
}

QString f_grupos(const QString &pl_sql) {
    const Consulta consulta(pl_sql);
    const auto [group, final] = agrupacion(consulta);
    if (group + 2 >= final) return "";
    const qsizetype desde = consulta.palabras[group + 2].at;
    return pl_sql.sliced(desde, consulta.palabras[final - 1].end() - desde);
}

QString f_agrupar(const QString &pl_sql) {
    const Consulta consulta(pl_sql);
    if (!consulta.completa()) return pl_sql;
    const QList<QList<Token>> campos = consulta.campos();
    if (std::none_of(campos.begin(), campos.end(), suma)) return pl_sql;

    const auto [group, final] = agrupacion(consulta);
    const bool agrupada = group < final;
    QStringList grupos, faltan;
    if (agrupada) for (const QList<Token> &ya : consulta.elementos(group + 2, final)) if (!ya.isEmpty()) grupos += nombre(ya.last());
    for (const QList<Token> &campo : campos) {
        const bool de_ventana = std::any_of(campo.begin(), campo.end(), [](const Token &palabra) { return palabra.is("over"); });
        const bool cambia = !suma(campo) && !de_ventana && std::any_of(campo.begin(), campo.end(), es_nombre);
        if (cambia && !grupos.contains(nombre(campo.last()))) faltan += titulo(campo, pl_sql);
    }
    if (faltan.isEmpty()) return pl_sql;
    return consulta.con(final, (agrupada ? ", " : " GROUP BY ") + faltan.join(", "));
}

static bool es_cantidad(const QString &columna) {
    static const QRegularExpression cantidad("cant|stock|unidades|defect|rotos|proa_rotura|^hist_",
                                             QRegularExpression::CaseInsensitiveOption);
    return columna.contains(cantidad);
}

/// Whether a field counts goods: "sum(unidades)" does, "sum(unidades * precio)" doesn't.
static bool es_cantidad(const QList<Token> &campo) {
    bool hay_nombre = false;
    for (qsizetype i = 0; i < campo.size() && !campo[i].is("as"); ++i) {
        const bool funcion = i + 1 < campo.size() && campo[i + 1].is("(");
        if (funcion || !es_nombre(campo[i])) continue;
        if (!es_cantidad(nombre(campo[i]))) return false;
        hay_nombre = true;
    }
    return hay_nombre;
}

QList<bool> f_cantidades(const QString &pl_sql, const QStringList &columnas) {
    const Consulta consulta(pl_sql);
    const QList<QList<Token>> campos = consulta.completa() ? consulta.campos() : QList<QList<Token>>();
    const bool escritos = campos.size() == columnas.size();      // with a star the result has more columns than fields are written
    QList<bool> cantidades;
    for (qsizetype i = 0; i < columnas.size(); ++i) cantidades += escritos ? es_cantidad(campos[i]) : es_cantidad(columnas[i]);
    return cantidades;
}
