/*
 * Uses one list for both pages of a tab. f_terminar() runs before the page changes: it settles
 * unsaved changes and, for the second page, keeps key and name of the chosen row. f_mostrar() runs
 * afterwards, swaps the layout and reads the rows with that key.
 */
#include "zoqkernel/windows/w_mantenimiento_doble.h"
#include "zoqkernel/messages.h"
#include "zoqmultileng/nvo_multileng.h"

w_mantenimiento_doble::w_mantenimiento_doble(const char *padres, const char *hijos, const char *columna_clave,
                                             const char *columna_nombre)
    : primera(padres), segunda(hijos), clave(columna_clave), nombre(columna_nombre) {
    dw_1.change({.at = {.y = 120, .height = 1276}, .front = true, .layout = padres});
    tab_1.selectionchanging = [this](int, int pagina) { return f_terminar(pagina) ? 0 : 1; };
    tab_1.selectionchanged = [this](int antes, int pagina) { if (antes > 0) f_mostrar(pagina); };
}

bool w_mantenimiento_doble::f_terminar(int pagina) {
    if (wf_cambios_pendientes() && !savedOrGivenUp([this] { return wf_guardar(); })) return false;
    if (pagina == 1) return true;
    const long fila = dw_1.currentRow();
    const Value padre = dw_1.item(fila, clave);
    if (padre.isNull()) {                        // no row is chosen, or a new one that was given up
        dw_1.retrieve();
        return false;
    }
    il_padre = padre.toLong();
    st_padre.setText(dw_1.original(fila, nombre));
    return true;
}

void w_mantenimiento_doble::f_mostrar(int pagina) {
    dw_1.setLayout(pagina == 1 ? primera : segunda);
    idioma->f_formatear(dw_1);
    dw_1.retrieve({il_padre});
    // Coming back, the user finds the row he had left from.
    if (pagina == 1) dw_1.scrollToRow(dw_1.find(QString("%1 = %2").arg(clave).arg(il_padre)));
    st_padre.setVisible(pagina == 2);
    dw_1.setFocus();
}

bool w_mantenimiento_doble::wf_guardar() {
    if (!dw_1.acceptText()) return false;
    // New rows of the second page get their parent here, before the ancestor writes them: with
    // il_padre 34, each is saved under 34. Rows still New are passed over, since f_quitar_vacias()
    // removes them.
    if (f_segunda()) for (Row fila : dw_1) if (dw_1.status(fila.number()) == RowStatus::NewChanged) fila.set(clave, il_padre);
    return w_mantenimiento_simple::wf_guardar();
}
