/*
 * Adds row choice by mouse and keys, Enter handling and rereads that keep the choice to a
 * DataWindow. The constructor wires the default handlers, which read the manners at each event.
 * Moving by keys takes two steps: pressed() lets the base class move and then marks the current
 * row, and keyUp reports it through ue_accion. The anchor of a Shift range,
 * il_primera_multiseleccion, is set by f_select_row() and f_multiseleccion() and cleared by
 * f_releer(), which then chooses again through f_select_row().
 */
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "windows/controls.h"
#include "windows/window.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_dw.h"
#include <QHash>

static bool leadsToRow(Key key) {
    return key == Key::Up || key == Key::Down || key == Key::PageUp || key == Key::PageDown || key == Key::Home || key == Key::End;
}

uvo_dw_padre::uvo_dw_padre(Container &donde, const Face &face, const ListManners &manners) : DataWindow(donde, face), ListManners(manners) {
    enter = [this] {
        if (ib_enter_baja && f_bajar()) return 1;
        if (ib_enter_as_tab) window()->type(Key::Tab);
        else setColumn(columnName());            // there is no row below: the next number replaces this one
        return 1;
    };
    keyUp = [this](Key key, Modifiers) {
        if (ib_teclas_cursores && leadsToRow(key) && currentRow() > 0) ue_accion(currentRow());
    };
    clicked = [this](long fila) {
        if (fila < 1) return;
        if (il_multiseleccion == Choose::One) f_select_row(fila);
        if (il_multiseleccion == Choose::Several) f_multiseleccion(fila);
    };
    doubleclicked = [this](long fila) { if (fila == 0 && ib_ordenable) gv_dw->ordenar(*this); };
    itemerror = [this](long, const QString &columna, const QString &escrito) {
        const QString campo = f_titulo(columna);
        if (campo.isEmpty()) showWarning({15773, "«%1» no vale aquí. Corríjalo para seguir."}, {escrito});
        else showWarning({15774, "%2: «%1» no vale aquí. Corríjalo para seguir."}, {escrito, campo});
        return 1;
    };
}

/// The name of a field as the user reads it; "" for one without.
QString uvo_dw_padre::f_titulo(const QString &columna) {
    const int campo = layout().objectNumber(columna);
    const QString rotulo = campo < 0 ? QString("") : layout().objects[campo].label;
    QString titulo = rotulo.isEmpty() ? QString("") : get(rotulo + ".text").text().trimmed();
    if (titulo.endsWith(':')) titulo.chop(1);
    return titulo;
}

/// While a key is held down the marked row follows it; what depends on the row waits until it is released.
/// Where the chosen row has left the list, Down leads to the one that has taken its place, unless somebody types there already.
long uvo_dw_padre::pressed(Key key, Modifiers modifiers) {
    const bool en_su_sitio = key == Key::Down && ib_teclas_cursores && !marksCurrentRow() && columnName().isEmpty() && currentRow() > 0
        && !nextSelected(0);
    const long hecho = en_su_sitio ? 1 : DataWindow::pressed(key, modifiers);
    // Runs also after a Down that was held back above: the current row hasn't moved, and this
    // marks it.
    if (ib_teclas_cursores && leadsToRow(key)) f_select_row(currentRow());
    return hecho;
}

bool uvo_dw_padre::f_escribir(long fila, QAnyStringView columna) {
    if (fila < 1 || fila > rowCount() || !acceptText()) return false;
    scrollToRow(fila);
    // Checked before the focus moves: when the list hasn't gone to the row, whoever has the focus
    // keeps it.
    if (currentRow() != fila) return false;
    setFocus();
    return setColumn(columna);
}

bool uvo_dw_padre::f_bajar() {
    const long fila = currentRow();
    const QString columna = columnName();
    if (columna.isEmpty() || fila >= rowCount()) return false;
    if (acceptText() && setRow(fila + 1)) {
        scrollToRow(fila + 1);
        setColumn(columna);
    }
    // True also when the entry was refused and the cursor stays: Enter is dealt with, and the
    // caller must not go on to Tab.
    return true;
}

void uvo_dw_padre::f_sin_cambiar(long fila) {
    const auto igual = [&](const LayoutColumn &columna) {
        const Value ahora = item(fila, columna.name), antes = original(fila, columna.name);
        return !changed(fila, columna.name) || ahora == antes || (ahora.isNull() && antes.isNull());
    };
    // A quantity read as 5, changed to 7 and typed back to 5 equals its original, so the row
    // becomes Clean if its other columns match too. Rows in another status, such as New, are left
    // alone.
    if (status(fila) == RowStatus::Changed && std::ranges::all_of(layout().columns, igual)) setStatus(fila, RowStatus::Clean);
}

void uvo_dw_padre::f_select_row(long pl_row) {
    if (pl_row < 1 || pl_row > rowCount()) return;
    scrollToRow(pl_row);
    if (currentRow() != pl_row) return;
    selectRow(0, false);
    selectRow(pl_row, true);
    il_primera_multiseleccion = pl_row;
}

void uvo_dw_padre::f_releer(const QStringList &clave, const Where &filtro, const QList<Value> &argumentos) {
    const auto claves = [&] {
        QStringList filas;
        for (const Row fila : *this) {
            QStringList suya;
            for (const QString &columna : clave) suya << fila[columna].text();
            filas << suya.join(' ');
        }
        return filas;
    };
    const QStringList antes = claves();
    QList<long> elegidas;
    for (long fila = 0; (fila = nextSelected(fila)) > 0;) elegidas << fila;
    retrieve(argumentos, filtro);
    il_primera_multiseleccion = 0;
    if (elegidas.isEmpty()) return;

    const QStringList despues = claves();
    QHash<QString, long> ahora;
    // Goes from the bottom up, because insert() replaces: of several rows with the same key the
    // topmost remains.
    for (long fila = despues.size(); fila > 0; --fila) ahora.insert(despues[fila - 1], fila);
    const auto sitio = [&](long fila) { return ahora.value(antes[fila - 1]); };
    long primera = 0;
    for (const long fila : elegidas) if (!primera) primera = sitio(fila);
    // For a list A, B, C, D with C chosen and now gone, this loop tries D, and the next one B and
    // then A. If none is left, `primera` stays 0, which f_select_row() ignores.
    for (long fila = elegidas[0]; !primera && ++fila <= antes.size();) primera = sitio(fila);
    for (long fila = elegidas[0]; !primera && --fila > 0;) primera = sitio(fila);
    f_select_row(primera);
    for (const long fila : elegidas) if (const long suya = sitio(fila)) selectRow(suya, true);
}

void uvo_dw_padre::f_multiseleccion(long pl_fila) {
    const bool hasta = isDown(Key::Shift);
    const bool alternar = isDown(Key::Ctrl) && !hasta;
    // Shift keeps the anchor: after a click on row 3, Shift on row 6 marks 3 to 6, and Shift on
    // row 1 then marks 1 to 3.
    if (!hasta || !il_primera_multiseleccion) il_primera_multiseleccion = pl_fila;
    if (alternar) return selectRow(pl_fila, !isSelected(pl_fila));
    selectRow(0, false);
    if (!hasta) setRow(pl_fila);
    const auto [primera, ultima] = std::minmax(il_primera_multiseleccion, pl_fila);
    for (long fila = primera; fila <= std::min(ultima, rowCount()); ++fila) selectRow(fila, true);
}

void uvo_dw_padre::f_seguir_con(CommandButton &nueva) {
    // Accepting the text comes first, since it may take the last row out of status New, which
    // blocks another row.
    const auto una_mas = [this, &nueva] { if (acceptText() && (!rowCount() || status(rowCount()) != RowStatus::New)) nueva.clicked(); };
    keyDown = [this, una_mas](Key tecla, Modifiers) {
        const long filas = rowCount();
        if (tecla == Key::Down && currentRow() >= filas) una_mas();
        return long(rowCount() > filas);         // where none can follow, the arrow ends the number
    };
    // Replaces the Enter handler of the constructor, so ib_enter_baja and ib_enter_as_tab no
    // longer count here. A row is added only if the Tab has taken the focus out of the list.
    enter = [this, una_mas] {
        window()->type(Key::Tab);
        if (window()->focused() != this) una_mas();
        return 1;
    };
}
