/*
 * Looks for active customers by name and tax number on top of the general search window. The
 * constructor hands that window its layout and both search boxes, and for touch screens goes on to
 * rearrange buttons and rows and add a keyboard. The condition for a search comes from f_filtro,
 * which joins what both boxes hold.
 */
#include "zoqclientes/w_buscacliente.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqkernel/cif.h"
#include "zoqkernel/nvo_descriptor.h"

static const Opens<w_buscacliente> opens {"w_buscacliente"};

w_buscacliente::w_buscacliente() : w_buscador("compute_3") {
    change({.title = "Buscador de clientes", .tag = "I:11821#"});
    gb_1.change({.text = "Búsqueda de clientes", .tag = "I:10803#"});
    dw_listado.change({.layout = "dw_listadoresumen"});
    f_cajas({&sle_nombre, &sle_cif});
    if (on(TACTIL)) f_para_dedos();
}

void w_buscacliente::f_para_dedos() {
    // Has to exist before the loop below, which places it among the others.
    pb_2 = std::make_unique<Aceptar_tactil>(*this, Face {.size = -11, .tab = 165});
    pb_2->clicked = [this] { f_aceptar(); };
    int x = 1780;
    for (CommandButton *boton : std::initializer_list<CommandButton *> {&cb_1, &cb_2, pb_2.get(), &pb_1}) {
        // A width of 410 and a step of 424 leave 14 between buttons: they begin at 1780, 2204,
        // 2628 and 3052.
        boton->change({.at = {x, 52, 410, 268}});
        x += 424;
    }
    teclado = f_teclado(*this);
    dw_listado.set("DataWindow.Detail.Height", 140);             // rows for a finger
    for (const char *columna : {"compute_3", "compute_2", "cli_cif", "cli_dir", "cli_poblacion", "tcli_desc"})
        dw_listado.set(QString("%1.y").arg(columna), 36);
}

Where w_buscacliente::f_filtro() {
    return gnvo_clientes->f_visibles().add("cli_activo_sn = 1").add(conCif("cli_cif", sle_cif.text()))
        .add(gnvo_clientes->f_palabras(sle_nombre.text()));
}
