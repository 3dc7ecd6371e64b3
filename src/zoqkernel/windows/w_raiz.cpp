#include "zoqkernel/windows/w_raiz.h"
#include "system/files.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "windows/keypace.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/nvo_lector.h"
#include "zoqmultileng/nvo_multileng.h"

/// Keeps scanned codes out of boxes for quantities, prices and dates. A window that uses such codes has a nvo_lector of its own.
static bool codigoPerdido(Window &ventana, Key tecla) {
    static nvo_lector lector;
    if (lector.f_leido(tecla, ventana.focused(), [&](const QString &) { return measuring(ventana); }).isEmpty()) return false;
    beep();
    return true;
}

w_raiz::w_raiz() {
    unusedKey = codigoPerdido;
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

bool w_raiz::closequery() { return !wf_cambios_pendientes() || savedOrGivenUp([this] { return wf_guardar(); }); }
