/*
 * Lists the installed printers with the current one selected, and stores another choice for the
 * role whose code was passed in. Accepting the same printer, or none, writes nothing and just
 * closes; if storing fails, the window stays open.
 */
#include "zoqconfiguracion/w_impresoras.h"
#include "printing/printer.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_impresoras> opens {"w_impresoras"};

w_impresoras::w_impresoras() : papel(printerRole(toLong(parameter().text()))) {
    change({.width = 1320, .height = 790, .kind = Kind::Response});
    lb_1.doubleclicked = [this](int) { f_aceptar(); };
    cb_2.clicked = [this] { f_aceptar(); };
    cb_1.clicked = [this] { f_salir(); };
}

void w_impresoras::open() {
    // Without a known role there is nothing to choose for, and the lines below dereference it.
    if (!papel) return leave();
    w_raiz::open();
    setTitle(idioma->getitem(papel->text));
    antes = installedPrinter(*papel);
    lb_1.setItems(printers());
    lb_1.selectItem(lb_1.findItem(antes));
    lb_1.setFocus();
}

long w_impresoras::key(Key tecla, Modifiers) {
    if (tecla != Key::F2) return 0;
    // Posted so that the window doesn't close while its key is still being handled.
    post([this] { f_aceptar(); });
    return 1;
}

void w_impresoras::f_aceptar() {
    if (lb_1.selected() && lb_1.text() != antes && !setPrinter(*papel, lb_1.text()))
        return showError({10085, "No se han podido guardar los datos"});
    leave();
}

void w_impresoras::f_salir() {
    if (!lb_1.selected() || lb_1.text() == antes) return leave();
    const auto guardar = answered({11376, "¿Desea guardar la impresora elegida?"}, {}, {10078, "Aviso"});
    // Without an answer the window stays open.
    if (guardar) *guardar ? f_aceptar() : leave();
}
