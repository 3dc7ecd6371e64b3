#include "zoqkernel/windows/w_raiz.h"
#include "system/files.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultileng/nvo_multileng.h"

w_raiz::w_raiz() {
    change({.centred = true, .icon = "recursos\\icono.ico"});
    const QString numero = kernel->f_get_descriptor(COLOR_DEL_FOCO);
    focusColour = numero.isEmpty() ? Unset : int(toLong(numero));
}

void w_raiz::open() {
    if (ib_imagen_fondo && fileExists(is_imagen_fondo)) {
        fondo = std::make_unique<Picture>(*this, Face {.at = {0, 0, width(), height()}});        // the youngest lies behind the others
        fondo->setFile(is_imagen_fondo);
    }
    idioma->f_formatear(*this);
}

bool w_raiz::closequery() { return !wf_cambios_pendientes() || savedOrGivenUp([this] { return wf_guardar(); }); }
