/*
 * Turns a family, a direction and a percentage into one answer with a sign. The window opens with
 * lowering chosen; f_aceptar then checks the input, has it confirmed and closes with the result. A
 * failed check or a refusal leaves the window open.
 */
#include "zoqclientes/w_multitarifa_familia.h"
#include "zoqkernel/messages.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_multitarifa_familia> opens {"w_multitarifa_familia"};

// Positions of the entries in ddlb_1, counted from 1: they must keep the order given to setItems.
enum { Incrementar = 1, Decrementar };

w_multitarifa_familia::w_multitarifa_familia() {
    change({.width = 1550, .height = 820, .title = "Multitarifa por familia de artículos", .tag = "I:10809#", .kind = Kind::Response});
    pb_1.clicked = [this] { f_aceptar(); };
    pb_2.clicked = [this] { leave(); };
}

void w_multitarifa_familia::open() {
    w_raiz::open();
    uo_1.is_opcional = idioma->getitem({11501, "Elija la familia"});
    uo_1.f_init();
    ddlb_1.setItems({idioma->getitem({11623, "Incrementar"}), idioma->getitem({11624, "Decrementar"})});
    ddlb_1.selectItem(Decrementar);
}

void w_multitarifa_familia::f_aceptar() {
    const long familia = uo_1.f_get_data().toLong();
    if (familia < 1) return showNotice({11388, "Elija una familia."}, {}, {10077, "ERROR"});
    // Exactly 100 is allowed and brings a price down to 0; raising has no upper limit here.
    if (ddlb_1.selected() == Decrementar && em_1.amount() > 100) {
        showWarning({15570, "Un precio no puede bajar más de un 100 %."});
        return em_1.setFocus();
    }
    if (!confirmed({11607, "Cambio de precios: %1~nFamilia: %2~n¿Desea continuar?"},
                   {ddlb_1.text() + ' ' + em_1.text() + " %", uo_1.f_get_desc()})) return;
    // With 15 entered, Decrementar gives -15 and Incrementar 15.
    leave(str_tarifa_familia {.famart_pk = familia, .porcentaje = ddlb_1.selected() == Decrementar ? -em_1.amount() : em_1.amount()});
}
