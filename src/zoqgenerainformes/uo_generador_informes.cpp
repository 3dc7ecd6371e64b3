/*
 * Runs the panel where queries are clicked together or typed, saved and run, and where designed
 * reports are opened. The constructor ties the controls to the methods, and ue_open connects the
 * lists and reads the tables. A chosen table is kept in `tabla`, and f_elegir_campo uses it with
 * `tablas` to extend the query text. Queries and designed reports both end in f_mostrar, which
 * keeps the report in `informe` for turning, printing and exporting. With `il_modo` 0 only the
 * saved lists and the pages remain.
 */
#include "zoqgenerainformes/uo_generador_informes.h"
#include "datawindow/worksheet.h"
#include "sql/cursor.h"
#include "sql/statement.h"
#include "system/files.h"
#include "system/programs.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "windows/window.h"
#include "zoqgenerainformes/explicacion.h"
#include "zoqgenerainformes/nvo_lectura.h"
#include "zoqkernel/messages.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqprint/papel.h"
#include "zoqprint/vista.h"

static constexpr int MAL_NOMBRE = numeroDe(13415, "«%1» no sirve como nombre. Escriba otro.");
static const QString disenador = "INFORMES.EXE";

/// The queries that a shop starts with, as resources/informes.ini calls them, and the texts under which they are shown.
static const std::pair<const char *, long> iniciales[] = {
    {"Camisetas por talla, el mes pasado", 15650}, {"Lo más vendido este mes", 15651}, {"Ventas por familia, mes a mes", 15652},
    {"Base e IVA por tipo, el mes pasado", 15653}};

// An empty text stays without a message: the user has stopped the query himself, or has been told
// already.
static void avisar(const QString &fallo) {
    if (!fallo.isEmpty())
        message(idioma->getitem({10077, "ERROR"}), idioma->getitem({11362, "La consulta tiene errores:"}) + '\n' + fallo,
                Icon::Exclamation);
}

/// The columns and the key of every table, by which queries join them.
static Tablas f_tablas() {
    Tablas todas;
    // Read through `sqlca`, from the tables themselves, because views show no keys.
    Cursor columnas(sqlca, "SELECT table_name, column_name, column_key = 'PRI' FROM information_schema.columns"
                           " WHERE table_schema = DATABASE()"
                           " ORDER BY table_name, ordinal_position");
    while (columnas.next()) {
        Tabla &tabla = todas[columnas.value(0).text()];
        tabla.columnas += columnas.value(1).text();
        if (columnas.value(2).toBool()) tabla.clave += columnas.value(1).text();
    }
    // This has to come before the loop below, which removes `usuarios`.
    todas["empleados"].clave = todas["usuarios"].clave;          // a view of the users has no key of its own
    for (const QString &oculta : lectura->f_sin_ofrecer()) todas.remove(oculta);
    return todas;
}

uo_generador_informes::uo_generador_informes(Container &donde, const Face &face) : Panel(donde, {.at = {.width = 4594, .height = 2752}}) {
    change(face);
    // Posted, so that ue_open runs later from the message queue and not within the construction.
    constructor = [this] { post([this] { ue_open(); }); };
    lb_1.constructor = [this] { lb_1.setItems(f_consultas()); };
    lb_2.constructor = [this] { lb_2.setItems(f_informes()); };
    pb_1.setText(idioma->getitem({13, "Guardar"}) + "\nSQL");
    pb_2.setText(idioma->getitem({11569, "Ejecutar"}) + "\nSQL");
    pb_15.setText(idioma->getitem({10966, "Importar"}) + '\n' + idioma->getitem({11567, "informe"}));
    pb_16.setText(idioma->getitem({11566, "Diseñador de"}) + '\n' + idioma->getitem({11156, "Informes"}));
    pb_4.setText(idioma->getitem({11570, "Exportar a Excel"}));

    dw_4.clicked += [this](long fila) { f_elegir_tabla(fila); };
    dw_3.clicked += [this] { mle_1.setFocus(); };
    dw_3.doubleclicked += [this](long fila) { if (fila > 0) f_elegir_campo(dw_3.item(fila, "field").text()); };
    pb_2.clicked = [this] { f_ejecutar(); };
    mle_1.changed = [this] { if (mle_1.text().trimmed().size() < 2) is_informe = ""; };          // an emptied box begins a new query
    pb_9.clicked = [this] {
        mle_1.setText("");
        mle_1.setFocus();
    };
    pb_10.clicked = [this] { window()->leave(); };

    lb_1.selectionchanged = [this] { f_elegir_consulta(); };
    lb_1.doubleclicked = [this] { f_ejecutar(); };
    pb_1.clicked = [this] { if (!mle_1.text().trimmed().isEmpty()) f_nombrar(true); };
    pb_7.clicked = [this] { f_guardar(); };
    pb_8.clicked = [this] { f_nombrar(false); };

    lb_2.selectionchanged = [this] { f_elegir_informe(); };
    // The layout is loaded anew for each set of values, since f_mostrar takes over the report it
    // is given. Where loading fails, f_disenado has shown the message, and the empty Fallo keeps
    // avisar quiet.
    uo_argumentos.ue_dw1 = [this](const QStringList &valores) {
        auto nuevo = f_disenado(informes.f_leer(lb_2.text()));
        const auto fallo = nuevo ? nuevo->f_recuperar(valores) : nvo_informe::Fallo("");
        fallo ? avisar(*fallo) : f_mostrar(std::move(nuevo));
    };
    pb_15.clicked = [this] { f_importar(); };
    pb_16.clicked = [] {
        if (!startProgram(diskPath(disenador))) showWarning({13417, "No se ha podido abrir el programa %1."}, {disenador});
    };

    pb_3.clicked = [this] { f_imprimir(); };
    pb_4.clicked = [this] { f_exportar(); };
    pb_13.clicked = [this] { dw_1.nextPage(); };
    pb_14.clicked = [this] { dw_1.previousPage(); };
    pb_5.clicked = [this] { f_zoom(Decimal("1.05")); };
    pb_6.clicked = [this] { f_zoom(Decimal("0.95")); };
    pb_11.clicked = [this] { f_orientar(1); };
    pb_12.clicked = [this] { f_orientar(2); };
}

void uo_generador_informes::ue_open() {
    hourglass();
    // Done before connecting, so that the controls stand in their places even when the server
    // can't be reached.
    if (il_modo == 0) f_solo_informes();
    pb_16.setVisible(il_modo != 0 && fileExists(disenador));
    if (!lectura->f_abrir()) return showWarning(SIN_CONEXION);
    for (DataWindow *lista : {&dw_4, &dw_3}) lista->connect(lectura->conexion);
    // The list leaves out the same tables that f_tablas removes, so each table clicked here can be
    // looked up for joining.
    dw_4.retrieve({}, Where().add("table_name NOT IN (?)", lectura->f_sin_ofrecer()));
    tablas = f_tablas();
    if (il_modo != 0) mle_1.setFocus();
}

/// Only lists and pages: what is saved on the left, its pages on the right.
void uo_generador_informes::f_solo_informes() {
    showAll(false, {&pb_1, &pb_2, &pb_15, &mle_1, &pb_9});
    const struct { Control &control; Place at; } sitios[] = {
        {pb_13, {1463, 16}}, {pb_14, {1463, 112}}, {pb_11, {1774, 16}},
        {pb_12, {1774, 112}}, {pb_5, {2160, 16}}, {pb_6, {2160, 112}}, {st_4, {1463, 224}},
        {dw_1, {1463, 300, 3058, 2396}}};
    for (const auto &[control, at] : sitios) control.change({.at = at});
    f_argumentos(false);
}

// The query

void uo_generador_informes::f_elegir_tabla(long fila) {
    // A click beside the rows only gives the focus back to the query.
    if (fila > 0) {
        f_argumentos(false);
        tabla = dw_4.item(fila, "tablas").text();
        dw_3.retrieve({tabla});
    }
    mle_1.setFocus();
}

void uo_generador_informes::f_elegir_campo(const QString &campo) {
    // Counted over all the tables of the shop and not just those in the query, so that the field
    // stays clear when another table joins later.
    const auto lo_tienen = std::ranges::count_if(tablas, [&](const Tabla &leida) { return leida.columnas.contains(campo); });
    const QString inequivoco = lo_tienen > 1 ? tabla + '.' + campo : campo;      // each table of the query may have one
    // From `iva_ventas`, "base" becomes "sum(base) AS base", or "sum(iva_ventas.base) AS base" if
    // another table has such a column too. The alias keeps the plain name in the result.
    const QString escrito = sumas[tabla].contains(campo) ? QString("sum(%1) AS %2").arg(inequivoco, campo) : inequivoco;
    const QString consulta = mle_1.text();
    if (firstWord(consulta).text.isEmpty()) return mle_1.setText("SELECT " + escrito + " FROM " + tabla);
    // The text goes into the box only when the table can be joined; otherwise the query stays as
    // it was.
    const QString unida = f_add_tabla(consulta, tabla, tablas);
    if (unida.isEmpty())
        return showWarning({15654, "Nada une la tabla «%1» con las de la consulta: sus campos no pueden entrar en ella."}, {tabla});
    // Grouping comes last because it has to see the new field: a sum added to plain fields makes
    // GROUP BY necessary.
    mle_1.setText(f_agrupar(f_add_campo(unida, escrito)));
}

void uo_generador_informes::f_ejecutar() {
    const QString consulta = mle_1.text();
    if (consulta.trimmed().isEmpty()) return;
    hourglass();
    auto nuevo = std::make_unique<nvo_informe>();
    // The query is first built as written. Only when this works, and it has no GROUP BY, is
    // grouping considered.
    auto fallo = nuevo->f_de_consulta(consulta);
    const QString agrupada = fallo || !f_grupos(consulta).isEmpty() ? consulta : f_agrupar(consulta);
    // There are three outcomes: no value when the question is given up, false to run the query as
    // written, true to group it. An unchanged text needs no question and counts as false, so the
    // test below stops only for a missing answer.
    const auto agrupar = agrupada == consulta ? false
        : answered({13418, "La consulta suma, y también muestra otros campos. ¿Quiere una fila por cada %1?"}, {f_grupos(agrupada)});
    if (!agrupar) return;
    if (*agrupar) {
        mle_1.setText(agrupada);
        // The report is built again from the grouped text, and this result replaces the earlier
        // one. Rows are retrieved only afterwards, for the text that was settled on.
        fallo = nuevo->f_de_consulta(agrupada);
    }
    if (!fallo) fallo = nuevo->f_recuperar();
    fallo ? avisar(*fallo) : f_mostrar(std::move(nuevo));
}

QStringList uo_generador_informes::f_consultas() const {
    QStringList titulos;
    // Titles keep the number and order of f_nombres, because f_guardada goes from one list to the
    // other by position. The starting queries are kept under their Spanish names but shown in the
    // language of the user.
    for (const QString &guardada : consultas.f_nombres()) {
        titulos += guardada;
        for (const auto &[nombre, texto] : iniciales) if (guardada == nombre) titulos.last() = idioma->getitem(texto);
    }
    return titulos;
}

// The way back from a shown title to the name in the file. A title that isn't in the list is a new
// name and comes back unchanged.
QString uo_generador_informes::f_guardada(const QString &titulo) const {
    const QStringList titulos = f_consultas();
    for (qsizetype n = 0; n < titulos.size(); ++n)
        if (titulos[n].compare(titulo, Qt::CaseInsensitive) == 0) return consultas.f_nombres()[n];
    return titulo;
}

void uo_generador_informes::f_elegir_consulta() {
    f_argumentos(false);
    mle_1.setText(consultas.f_leer(f_guardada(lb_1.text())));
    // Set after the text, because the `changed` handler clears it when the box holds fewer than
    // two characters.
    is_informe = lb_1.text();
    mle_1.setFocus();
}

void uo_generador_informes::f_nombrar(bool si) {
    showAll(si, {&sle_1, &pb_7, &pb_8});
    // The query is locked while its name is asked for, so it can't change before f_guardar reads
    // it.
    mle_1.setEnabled(!si);
    pb_8.setCancel(si);                          // Esc gives up the name, not the query
    pb_10.setCancel(!si);
    if (!si) return;
    // Proposes the name under which the query was last opened or saved.
    sle_1.setText(is_informe);
    sle_1.setFocus();
}

void uo_generador_informes::f_guardar() {
    const QString nombre = sle_1.text().trimmed();
    if (!consultas.f_puede_llamarse(nombre)) return showWarning(MAL_NOMBRE, {nombre});
    // Saving again under the query's present name needs no question; taking the name of another
    // does. The comparison is with the shown titles, since those are what the user knows.
    const bool sustituye = nombre.compare(is_informe, Qt::CaseInsensitive) != 0 && f_consultas().contains(nombre, Qt::CaseInsensitive);
    if (sustituye && !confirmed({13419, "Ya hay una consulta «%1». ¿Quiere sustituirla?"}, {nombre})) return;
    // A translated title is turned back into its stored name, so that a starting query is replaced
    // and doesn't appear a second time.
    if (!consultas.f_guardar(f_guardada(nombre), mle_1.text())) return showWarning(NO_ESCRITO, {consultas.fichero});
    is_informe = nombre;
    lb_1.setItems(f_consultas());
    f_nombrar(false);
}

// Reports that somebody has designed

void uo_generador_informes::f_argumentos(bool si) {
    // Only hiding clears the values. Showing the rows again leaves what was typed.
    if (!si) uo_argumentos.f_limpia_arg();
    uo_argumentos.setVisible(si);
    showAll(!si && il_modo != 0, {&dw_4, &st_1, &dw_3});
    const bool solas = !si && il_modo == 0;      // the lists fill the left side by themselves; else they keep their size
    lb_2.change({.at = {.height = solas ? 2112 : 424}});
}

QStringList uo_generador_informes::f_informes() const {
    QStringList nombres = informes.f_nombres();
    // The ini file keeps just the path of a report. One whose file is gone isn't listed, but its
    // entry remains and shows again when the file is back.
    nombres.removeIf([this](const QString &nombre) { return !fileExists(informes.f_leer(nombre)); });
    return nombres;
}

/// A report from its file; null, with a message to the user, when the file holds none.
std::unique_ptr<nvo_informe> uo_generador_informes::f_disenado(const QString &fichero) {
    hourglass();
    auto nuevo = std::make_unique<nvo_informe>();
    const auto fallo = nuevo->f_de_fichero(fichero);
    if (!fallo) return nuevo;
    message(idioma->getitem({10077, "ERROR"}),
            idioma->getitem({11298, "No se ha podido cargar el diseño del documento."}) + "\n\n" + *fallo, Icon::Exclamation);
    return {};
}

void uo_generador_informes::f_elegir_informe() {
    auto nuevo = f_disenado(informes.f_leer(lb_2.text()));
    if (!nuevo) return;
    // Copied out now, because `nuevo` is empty once f_mostrar has taken it.
    const QStringList argumentos = nuevo->layout().arguments;
    if (argumentos.isEmpty()) {
        f_argumentos(false);
        const auto fallo = nuevo->f_recuperar();
        return fallo ? avisar(*fallo) : f_mostrar(std::move(nuevo));
    }
    // A report with arguments is shown without rows first. It is retrieved when the values are
    // accepted, in the handler of ue_dw1.
    f_mostrar(std::move(nuevo));
    f_argumentos(true);
    uo_argumentos.f_carga_arg(argumentos);
    uo_argumentos.sle[0].setFocus();
}

void uo_generador_informes::f_importar() {
    QString ruta, nombre;
    if (chooseFileToOpen(idioma->getitem({11810, "Elija el informe que desea importar"}), ruta, nombre, {},
                         idioma->getitem({11811, "Informes (*.srd),*.srd,Todos los archivos (*.*),*.*"})) != 1) return;
    // Loaded as a trial before anything is written, so a file that holds no usable layout doesn't
    // enter the list.
    auto nuevo = f_disenado(ruta);
    if (!nuevo) return;
    if (!informes.f_puede_llamarse(nombre)) return showWarning(MAL_NOMBRE, {nombre});
    // Only the path is kept, so the file has to stay where it is. A name that is already listed
    // gets the new path.
    if (!informes.f_guardar(nombre, ruta)) return showWarning(NO_ESCRITO, {informes.fichero});
    lb_2.setItems(f_informes());
    // The new name has to be selected first, since f_elegir_informe takes the report from the text
    // of lb_2.
    lb_2.selectItem(lb_2.findItem(nombre));
    f_elegir_informe();
}

// The report

void uo_generador_informes::f_mostrar(std::unique_ptr<nvo_informe> nuevo) {
    // dw_1 gets the new report while the old one still exists; the assignment below then frees the
    // old one.
    f_vista_previa(dw_1, *nuevo);
    informe = std::move(nuevo);
}

void uo_generador_informes::f_zoom(const Decimal &factor) {
    const QString zoom = "DataWindow.Print.Preview.Zoom";
    const long ahora = dw_1.get(zoom).toLong();
    // From 100 the steps lead to 105 or 95. At the lower limit 20 * 1.05 still gives 21, so
    // rounding doesn't hold the zoom there.
    dw_1.set(zoom, std::clamp((ahora * factor).round(0).toLong(), 20L, 400L));
}

void uo_generador_informes::f_orientar(int orientacion) {
    if (!informe) return;
    // Set on the report itself, so that printing follows it too; the preview then has to be built
    // again from the report.
    informe->set("DataWindow.Print.Orientation", orientacion);
    f_vista_previa(dw_1, *informe);
}

long uo_generador_informes::f_imprimir() {
    // Stands in until a report is shown, since f_imprimir_lista is given a reference and not a
    // pointer.
    static const nvo_informe nada;
    return f_imprimir_lista(informe ? *informe : nada, window()->title());
}

// Answers 1 when the file is written, 0 when there are no rows or no file was chosen, and -1 when
// writing fails.
long uo_generador_informes::f_exportar() {
    if (!informe || informe->rowCount() < 1) {
        showNotice({11363, "El informe no tiene datos que guardar."});
        return 0;
    }
    QString ruta, nombre;
    if (chooseFileToSave(idioma->getitem({11808, "Guardar el informe"}), ruta, nombre, "xlsx",
                         idioma->getitem({13420, "Hojas de cálculo (*.xlsx),*.xlsx"})) != 1) return 0;
    hourglass();
    if (saveWorksheet(*informe, ruta)) return 1;
    showWarning(NO_ESCRITO, {ruta});
    return -1;
}
