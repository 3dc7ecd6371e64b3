#include "zoqgenerainformes/nvo_informe.h"
#include "datawindow/pages.h"
#include "sql/question.h"
#include "system/files.h"
#include "values/text.h"
#include "windows/program.h"
#include "zoqgenerainformes/consulta.h"
#include "zoqgenerainformes/explicacion.h"
#include "zoqgenerainformes/nvo_lectura.h"
#include "zoqmultileng/nvo_multileng.h"
#include <QFile>

/// Why a statement may not run, in words for the user: it does more than read, or asks for something secret. "" for one that may.
static QString prohibido(const QString &sql) {
    const QString palabra = forbiddenIn(sql, lectura->ocultas);
    if (palabra.isEmpty()) return "";
    const bool secreta = lectura->ocultas.contains(palabra, Qt::CaseInsensitive);
    return secreta ? idioma->getitem({13412, "«%1» guarda contraseñas y no se puede consultar."}, palabra)
                   : idioma->getitem({13411, "«%1» no se puede usar aquí: las consultas empiezan por SELECT, y solo leen."}, palabra);
}

/// The same for a layout: its own statement, and those of the reports in it.
QString nvo_informe::f_prohibida(DataStore &de) {
    QString palabra = prohibido(de.select());
    for (const LayoutObject &objeto : de.layout().objects)
        if (palabra.isEmpty() && de.hasChild(objeto.name)) palabra = f_prohibida(de.child(objeto.name));
    return palabra;
}

/// Creates the report on the reading connection, and connects it once more, since creating binds it to the shop's own.
nvo_informe::Fallo nvo_informe::f_crear(const std::function<QString()> &crear) {
    connect(lectura->conexion);
    const QString error = crear();
    connect(lectura->conexion);
    if (error.isEmpty()) return {};
    if (const SqlError &fallo = lectura->conexion.error(); fallo && error.contains(fallo.text)) return f_explicar(fallo);
    // The message without the statement in it
    return rejilla ? idioma->getitem({13406, "Hay algo que no se entiende cerca de «%1»."}, ":") : error.section(" in: ", 0, 0);
}

nvo_informe::Fallo nvo_informe::f_de_consulta(const QString &sql) {
    if (!lectura->f_abrir()) return f_explicar(lectura->conexion.error());
    if (const QString palabra = prohibido(sql); !palabra.isEmpty()) return palabra;
    rejilla = true;
    return f_crear([&] { return createFromStatement(f_fechas(sql)); });
}

nvo_informe::Fallo nvo_informe::f_de_fichero(const QString &fichero) {
    if (!lectura->f_abrir()) return f_explicar(lectura->conexion.error());
    QFile disco(diskPath(fichero));
    if (!disco.open(QFile::ReadOnly)) return disco.errorString();
    if (const Fallo fallo = f_crear([&] { return create(textOf(disco.readAll())); })) return fallo;
    const QString palabra = f_prohibida(*this);
    return palabra.isEmpty() ? Fallo() : palabra;
}

nvo_informe::Fallo nvo_informe::f_recuperar(const QStringList &argumentos) {
    if (!lectura->f_abrir()) return f_explicar(lectura->conexion.error());
    if (retrieve(QList<Value>(argumentos.begin(), argumentos.end())) < 0) {
        const SqlError &error = lectura->conexion.error();
        return error.code == GivenUp ? QString("") : f_explicar(error);
    }
    if (rejilla) f_vestir();
    return {};
}

/// Grey headings, and columns as wide as what stands in them. With many columns the paper lies across.
void nvo_informe::f_vestir() {
    constexpr long bastan = 1000;                // so many rows show how long the texts get
    constexpr int maximo = 2500, hueco = 60;
    constexpr double vertical = 190;             // millimetres of width on upright paper
    QStringList columnas;
    for (const LayoutColumn &columna : layout().columns) columnas += columna.field.isEmpty() ? columna.name : columna.field;
    const QList<bool> cantidades = f_cantidades(select(), columnas);
    for (int n = 0; n < layout().objects.size(); ++n) {
        const LayoutObject &objeto = layout().objects[n];
        if (objeto.kind != LayoutObject::Column) continue;
        const QString titulo = objeto.name + "_t";
        const LayoutColumn &columna = column(objeto.field);
        const bool suma = columna.field.isEmpty() || columna.field.endsWith("importe");  // what is worked out has more decimals than cents
        const QString dinero = suma ? "###,###,##0.00" : "###,###,##0.00#";
        if (columna.type == LayoutColumn::Number && columna.places > 0)
            set(objeto.name + ".format", cantidades[objeto.field] ? QString("###,###,##0.###") : dinero);
        int ancho = textWidth(get(titulo + ".text").text(), -10) + hueco;
        for (long fila = 1; fila <= std::min(rowCount(), bastan); ++fila) ancho = std::max(ancho, textWidth(shown(n, fila), -10) + hueco);
        set(objeto.name + ".width", std::min(ancho, maximo));
        set(titulo + ".background.mode", 0);
        set(titulo + ".background.color", rgb(200, 200, 200));
        set(titulo + ".border", 6);
    }
    if (Pages::widthOf(*this) > vertical) set("DataWindow.Print.Orientation", 1);
}
