/*
 * Lists the languages, loads the texts of the chosen one, remembers it in the settings file and
 * rewrites the open windows. The texts have to load first: the choice is stored and shown only
 * once f_init has found some.
 */
#include "zoqidioma/w_idioma.h"
#include "system/ini.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_idioma> opens {"w_idioma"};

w_idioma::w_idioma() {
    change({.width = 1253, .height = 1320, .title = "Seleccionar Idioma", .tag = "I:52#", .kind = Kind::Response,
            .background = rgb(99, 117, 214)});
    dw_1.setRowMarker("recursos\\icono_derecha.jpg");
    dw_1.enter = [this] {
        f_aceptar();
        return 1;
    };
    pb_1.clicked = [this] { f_aceptar(); };
    pb_2.clicked = [this] { leave(); };
}

void w_idioma::open() {
    w_raiz::open();
    dw_1.retrieve();
    // If the current language is not in the list, the first row is taken instead.
    dw_1.scrollToRow(std::max(1L, dw_1.find("idi_pk = " + QString::number(gl_idioma))));
}

void w_idioma::f_aceptar() {
    // Without a language in the current row nothing changes and the window just closes.
    if (const long elegido = dw_1.current()["idi_pk"].toLong()) {
        const long textos = idioma->f_init(elegido);
        if (textos < 0) showError({478, "Se ha producido un error en la base de datos."});
        if (textos <= 0) return;                 // a language without texts: the user can choose another
        // A failed write is reported, but the language still changes in the open windows.
        if (!iniWrite(fconfig, "Idioma", "Idioma", QString::number(elegido))) showError({10085, "No se han podido guardar los datos"});
        for (Window *ventana : openWindows()) idioma->f_formatear(*ventana);
    }
    leave();
}
