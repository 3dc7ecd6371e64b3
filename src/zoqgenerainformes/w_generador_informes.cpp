/*
 * Opens the generator in one of two modes, which also decides the title. Any parameter but 1 gives
 * mode 0, so the restricted one is the default.
 */
#include "zoqgenerainformes/w_generador_informes.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_generador_informes> opens {"w_generador_informes"};

w_generador_informes::w_generador_informes() { change({.width = 4681, .height = 2808, .kind = Kind::Sheet, .maximised = true}); }

void w_generador_informes::open() {
    w_raiz::open();
    uo_1.il_modo = parameter().value() == 1 ? 1 : 0;
    setTitle(idioma->getitem(uo_1.il_modo ? numeroDe(11641, "Generador de informes") : numeroDe(11642, "Informes")));
}
