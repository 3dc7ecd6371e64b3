#include "zoqclientes/w_buscacliente.h"
#include "zoqclientes/nvo_clientes.h"

static const Opens<w_buscacliente> opens {"w_buscacliente"};

w_buscacliente::w_buscacliente() : w_buscador("compute_3") {
    change({.title = "Buscador de clientes", .tag = "I:11821#"});
    gb_1.change({.text = "Búsqueda de clientes", .tag = "I:10803#"});
    dw_listado.change({.layout = "dw_listadoresumen"});
    f_cajas({&sle_nombre, &sle_cif});
    teclado = f_teclado(*this);
    if (!teclado) return;
    dw_listado.set("DataWindow.Detail.Height", 140);             // rows for a finger
    for (const char *columna : {"compute_3", "compute_2", "cli_cif", "cli_dir", "cli_poblacion", "tcli_desc"})
        dw_listado.set(QString("%1.y").arg(columna), 36);
}

Where w_buscacliente::f_filtro() {
    Where filtro = gnvo_clientes->f_visibles().add("cli_activo_sn = 1").given("cli_cif LIKE ?", like(sle_cif.text()));
    for (const QString &palabra : sle_nombre.text().split(' '))
        filtro.given("concat_ws('\n', cli_nombre, cli_ape1, cli_ape2, cli_obs) LIKE ?", like(palabra));
    return filtro;
}
