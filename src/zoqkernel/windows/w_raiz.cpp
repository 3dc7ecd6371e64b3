#include "zoqkernel/windows/w_raiz.h"
#include "system/files.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "windows/keypace.h"
#include "zoqkernel/lists/releer.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/nvo_lector.h"
#include "zoqmultileng/nvo_multileng.h"

/// What is scanned is no amount, no date and no choice: a window that lists scanned goods gets it, and others lose it.
static bool codigoLeido(Window &ventana, Key tecla) {
    static nvo_lector lector;
    auto *lista = dynamic_cast<ConLector *>(&ventana);
    const QString codigo = lector.f_leido(tecla, ventana.focused(), [&](const QString &leido) {
        return takenBy(ventana) != Takes::Text || (lista && !lista->f_se_queda(leido));
    });
    if (codigo.isEmpty()) return false;
    auto *filas = dynamic_cast<DataWindow *>(ventana.focused());
    if (!lista) beep();
    else if (!filas || filas->acceptText()) lista->f_leido(codigo);              // with a wrong count nobody goes on
    return true;
}

w_raiz::w_raiz() {
    unusedKey = codigoLeido;
    change({.centred = true, .icon = "recursos\\icono.ico"});
    const QString numero = kernel->f_get_descriptor(COLOR_DEL_FOCO);
    focusColour = numero.isEmpty() ? Unset : int(toLong(numero));
}

void w_raiz::open() {
    if (ib_imagen_fondo && fileExists(is_imagen_fondo)) {
        fondo = std::make_unique<Picture>(*this, Face {.at = {0, 0, width(), height()}}); // the control made last lies behind the others
        fondo->setFile(is_imagen_fondo);
    }
    idioma->f_formatear(*this);
}

void w_raiz::activate() {
    const bool vuelve = std::exchange(ib_vista, true);
    if (vuelve && kind() != Kind::Response) releerDesplegables(*this);           // beside a dialog nobody makes anything
}

bool w_raiz::closequery() { return !wf_cambios_pendientes() || savedOrGivenUp([this] { return wf_guardar(); }); }

void w_raiz::f_otra_busqueda() { if (auto *casilla = dynamic_cast<TextBox *>(focused())) casilla->selectAll(); }
