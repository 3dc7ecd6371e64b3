/*
 * Lets the user add, change and delete rows in one list, which are written together at a save.
 * Adding, saving and the test for changes begin with acceptText(), so that a value still being
 * typed is counted or refused. wf_guardar() drops empty new rows, then hands saveList() the
 * descendant's checks and additional writing.
 */
#include "zoqkernel/windows/w_mantenimiento_simple.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/saving.h"
#include <QSet>

static const Opens<w_mantenimiento_simple> opens {"w_mantenimiento_simple"};

w_mantenimiento_simple::w_mantenimiento_simple() {
    change({.width = 1746, .height = 1684, .kind = Kind::Response});
    cb_insertar.clicked = [this] { if (wf_controla_blancos() == 0) wf_insertar(); };
    cb_eliminar.clicked = [this] { wf_borrar(); };
    cb_guardar.clicked = [this] { wf_guardar(); };
    pb_1.clicked = [this] { wf_cancelar(); };
    dw_1.f_seguir_con(cb_insertar);
}

void w_mantenimiento_simple::open() {
    if (auto *dado = parameter().as<str_parametros_ventana>()) {
        if (const QString titulo = dado->parametro.value(0); !titulo.trimmed().isEmpty()) setTitle(titulo);
        if (const QString lista = dado->parametro.value(1); !lista.trimmed().isEmpty()) dw_1.setLayout(lista);
    }
    w_raiz::open();
    // An empty table opens with a row ready to type in.
    if (!dw_1.retrieve()) wf_insertar();
}

/// Esc leaves the window, too, but asks first when there is something to save.
long w_mantenimiento_simple::key(Key tecla, Modifiers) {
    if (tecla == Key::Esc) leave();
    return tecla == Key::Esc;
}

long w_mantenimiento_simple::wf_insertar() {
    if (!dw_1.acceptText()) return -1;
    const long nueva = dw_1.insertRow();
    dw_1.scrollToRow(nueva);
    for (const LayoutObject &campo : dw_1.layout().objects) if (dw_1.setColumn(campo.name)) break; // the first field that can be typed into
    dw_1.setFocus();
    return 1;
}

long w_mantenimiento_simple::wf_borrar() {
    const bool borrada = dw_1.currentRow() > 0 && dw_1.deleteRow(dw_1.currentRow());
    if (!borrada) showWarning({11343, "Elija primero la fila que desea eliminar."});
    dw_1.setFocus();
    return borrada ? 1 : -1;
}

bool w_mantenimiento_simple::wf_guardar() {
    return f_quitar_vacias() && saveList(dw_1, [this] { return wf_validar_datos(); }, [this] { wf_guardar_ademas(); });
}

bool w_mantenimiento_simple::f_quitar_vacias() {
    if (!dw_1.acceptText()) return false;
    // Goes from the last row up, because a deletion renumbers the rows below it: with 2 and 3
    // empty, 3 goes first and 2 keeps its number.
    for (long fila = dw_1.rowCount(); fila > 0 && cb_insertar.enabled(); --fila)
        if (dw_1.status(fila) == RowStatus::New) dw_1.deleteRow(fila);
    return true;
}

// Text that fits no value counts as a change, so that leaving asks before it is lost.
bool w_mantenimiento_simple::wf_cambios_pendientes() { return !dw_1.acceptText() || dw_1.changedCount() > 0; }

long w_mantenimiento_simple::wf_cancelar() {
    // Without the reset the changes would still be pending, and closequery() could ask about them.
    dw_1.reset();
    leave();
    return 1;
}

void w_mantenimiento_simple::f_preguntar_al_salir() {
    pb_1.change({.text = "&Salir", .tag = "I:10100#", .picture = "recursos\\salir2.gif"});
    // This no longer goes through wf_cancelar(), whose reset would drop the changes before anyone
    // could ask.
    pb_1.clicked = [this] { leave(); };
}

bool w_mantenimiento_simple::f_completa(const char *columna, long pl_falta, long pl_repetido) {
    QSet<QString> anteriores;
    for (const Row fila : dw_1) {
        const Value valor = fila[columna];
        const QString texto = valor.text().trimmed();
        // Texts are compared without outer spaces, and a number of 0 or less counts as missing.
        // The first wrong row ends the check: with A, B, A the third is reported, if repeated ones
        // are refused.
        const bool falta = texto.isEmpty() || (valor.isNumber() && !(valor > 0));
        if (!falta && !(pl_repetido && anteriores.contains(texto))) {
            anteriores << texto;
            continue;
        }
        showNotice(falta ? pl_falta : pl_repetido, {dw_1.get(QString(columna) + "_t.text")}, {10085, "No se han podido guardar los datos"});
        dw_1.f_escribir(fila.number(), columna);
        return false;
    }
    return true;
}
