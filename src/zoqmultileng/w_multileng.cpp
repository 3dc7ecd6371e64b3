/*
 * Runs the window for correcting texts: a list with one language's texts, changed by a drop-down
 * and narrowed by a search. Both go through guardadoSiQuiere() first, so that pending changes are
 * dealt with before other rows are shown.
 */
#include "zoqmultileng/w_multileng.h"
#include "datawindow/expression.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_multileng> opens {"w_multileng"};

w_multileng::w_multileng() {
    change({.width = 3067, .height = 1932, .title = "Mantenimiento de textos", .tag = "I:11513#", .kind = Kind::Response,
            .controlMenu = false});
    // Reacts to the user alone, since f_cambia_idioma() itself sets the drop-down at its end.
    uo_1.selectionchanged = [this](long elegido, bool porUsuario) { if (porUsuario) f_cambia_idioma(elegido); };
    f_buscar_con_enter(sle_1, [this] { f_filtrar(); });
    pb_2.clicked = [this] { f_filtrar(); };
    dw_1.setRowMarker("recursos\\icono_derecha.jpg");
    cb_guardar.clicked = [this] { wf_guardar(); };
    pb_1.clicked = [this] {
        dw_1.reset();
        leave();
    };
}

void w_multileng::open() {
    w_raiz::open();
    uo_1.f_init();
    f_cambia_idioma(gl_idioma);
}

bool w_multileng::wf_guardar() {
    if (!saveList(dw_1)) return false;
    // f_init() has to come first: f_formatear() writes what it has read.
    if (il_idioma == gl_idioma && idioma->f_init(gl_idioma) > 0)
        for (Window *ventana : openWindows()) idioma->f_formatear(*ventana);
    return true;
}

// A typed value that the list won't accept counts as a change too.
bool w_multileng::wf_cambios_pendientes() { return !dw_1.acceptText() || dw_1.changedCount() > 0; }

bool w_multileng::guardadoSiQuiere() {
    return !wf_cambios_pendientes() || savedOrGivenUp([this] { return wf_guardar(); });
}

void w_multileng::f_cambia_idioma(long pl_idioma_pk) {
    if (guardadoSiQuiere()) {
        // Remembers the current text's code, to show the same text in the new language, or else
        // row 1.
        const QString texto = dw_1.current()["multil_codigo"].text();
        il_idioma = pl_idioma_pk;
        dw_1.setSort("multil_codigo A");
        dw_1.retrieve({il_idioma});
        dw_1.scrollToRow(texto.isEmpty() ? 1 : std::max(1L, dw_1.find("multil_codigo = " + texto)));
        dw_1.setFocus();
    }
    // After a refusal too, so that the drop-down returns to the language still shown.
    uo_1.f_find_item(il_idioma);
}

/// Shows the texts that hold what was typed. The others keep their changes, and are saved too.
void w_multileng::f_filtrar() {
    if (!guardadoSiQuiere()) return;
    const QString buscado = upper(sle_1.text().trimmed());
    dw_1.setFilter(buscado.isEmpty() ? "" : "upper(multil_desc) like " + quoted('%' + buscado + '%'));
}
