#include "zoqclientes/w_buscacliente.h"
#include "zoqclientes/nvo_clientes.h"

static const Opens<w_buscacliente> opens {"w_buscacliente"};

w_buscacliente::w_buscacliente() {
    change({.width = 3547, .height = 2028, .title = "Buscador de clientes", .tag = "I:11821#", .kind = Kind::Response, .awaited = true});
    for (SingleLineEdit *caja : {&sle_nombre, &sle_cif}) caja->keyDown = [this](Key tecla, Modifiers) {
        if (tecla != Key::Enter && tecla != Key::Up && tecla != Key::Down) return 0;
        if (tecla == Key::Enter) f_filtrar();
        if (dw_listado.rowCount()) dw_listado.setFocus();
        return 1;
    };
    cb_1.clicked = [this] {
        f_filtrar();
        sle_nombre.setFocus();
    };
    cb_2.clicked = [this] {
        sle_nombre.setText("");
        sle_cif.setText("");
        dw_listado.reset();
        sle_nombre.setFocus();
    };
    pb_1.clicked = [this] { leave(); };
    dw_listado.enter = [this] {
        f_elegir(dw_listado.nextSelected(0));
        return 1;
    };
    dw_listado.doubleclicked += [this](int, int, long fila, const QString &) { f_elegir(fila); };
}

void w_buscacliente::open() {
    w_raiz::open();
    f_filtrar();
}

long w_buscacliente::key(Key tecla, Modifiers) {
    if (tecla == Key::F5) cb_2.clicked();
    if (tecla == Key::F6) f_filtrar();
    return tecla == Key::F5 || tecla == Key::F6;
}

void w_buscacliente::f_filtrar() {
    Where filtro = gnvo_clientes->f_visibles().add("cli_activo_sn = 1").given("cli_cif LIKE ?", like(sle_cif.text()));
    for (const QString &palabra : sle_nombre.text().split(' ')) filtro.given("concat_ws('\n', cli_nombre, cli_ape1, cli_ape2, cli_obs) LIKE ?", like(palabra));
    dw_listado.retrieve({}, filtro);
    dw_listado.f_select_row(1);
}

void w_buscacliente::f_elegir(long fila) {
    if (fila > 0) leave(dw_listado.item(fila, "compute_3"));
}
