#include "zoqventas/w_traspaso_generico.h"
#include "values/mask.h"
#include "zoqarticulos/labels/imprimir.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/lists/w_seleccion.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmain/str_paso_ventana.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_traspaso_generico> opens {"w_traspaso_generico"};

namespace {
/// The articles that fulfil the condition it is opened with.
class w_seleccion_baja : public w_seleccion {
public:
    void open() override {
        setTitle(idioma->getitem(11646));
        w_raiz::open();
        dw_1.setLayout("dw_seleccion_articulos");
        dw_1.retrieve({}, *parameter().as<Where>());
    }
};
const Opens<w_seleccion_baja> opensSeleccion {"w_seleccion_baja"};
}

// ---- An article

uo_articulo_baja::uo_articulo_baja(Container &donde, const Face &face, const char *tecla, const char *familia)
    : uo_contenedor(donde, {.at = {.width = 2680, .height = 108}}), filtro(Where().add(familia)) {
    change(face);
    cb_buscar.change({.text = tecla});
    cb_buscar.clicked = [this] { f_elegir(); };
    em_1.modified = [this] {
        const str_articulo hallado = gnvo_articulos->f_cod_barras(em_1.text(), filtro);
        f_mostrar(hallado ? hallado : gnvo_articulos->init(em_1.text(), filtro));
    };
}

void uo_articulo_baja::f_elegir() {
    const long elegido = ask("w_seleccion_baja", filtro).number();
    if (elegido < 1) return;
    const QString referencia = sqlca.value("SELECT art_ref FROM articulos WHERE art_pk = ?", elegido);
    f_mostrar(gnvo_articulos->init(referencia, Where().add("articulos.art_pk = ?", elegido)));
}

void uo_articulo_baja::f_mostrar(const str_articulo &hallado) {
    articulo = hallado;
    if (em_1.text() != articulo.art_codbar) em_1.setText(articulo.art_ref);
    sle_razonsocial.setText(articulo ? articulo.art_desc : idioma->getitem(250));
    st_pvp.setText(articulo ? shown(articulo.art_pvp, "###,##0.00") : "");
    if (articulo) ue_elegido();
}

void uo_articulo_baja::reset() {
    articulo = {};
    for (Control *control : std::initializer_list<Control *> {&em_1, &sle_razonsocial, &st_pvp}) control->setText("");
}

// ---- The window

w_traspaso_generico::w_traspaso_generico() {
    change({.width = 2830, .height = 960, .title = "BAJA DE ARTÍCULOS", .tag = "I:10992#", .kind = Kind::Response});
    uo_1.ue_elegido = [this] { uo_2.em_1.setFocus(); };
    uo_2.ue_elegido = [this] { pb_4.setFocus(); };
    pb_1.clicked = [this] {
        if (!f_guardar()) return;
        p_1.setVisible(true);
        startTimer(3);
    };
    pb_2.clicked = [this] {
        const str_articulo &alta = uo_2.articulo;
        const long cantidad = long(em_2.value().toLong());
        if (alta && cantidad > 0 && confirmed(11611, {QString::number(cantidad), alta.art_desc}, 10078))
            printLabels({.lista = {{.art_pk = alta.art_pk, .talla = {alta.talla_pk, alta.talla_alm}, .cantidad = cantidad}}, .modelo = ETIQUETA_NORMAL});
    };
    pb_3.clicked = [this] { leave(); };
    pb_4.clicked = [this] {
        if (!f_guardar()) return;
        str_paso_ventana linea = uo_2.articulo.linea();
        linea.cantidad = em_2.amount();
        linea.art_pk = uo_1.articulo.art_pk;
        leave(linea);
    };
    pb_5.clicked = [this] { f_reset(); };
}

void w_traspaso_generico::open() {
    w_raiz::open();
    em_2.setMask(quantityMask(), MaskKind::Decimal);
    pb_2.setVisible(on(116));
    f_reset();
}

long w_traspaso_generico::key(Key tecla, Modifiers) {
    if (tecla != Key::F8 && tecla != Key::F9) return 0;
    post([this, tecla] { (tecla == Key::F8 ? uo_1 : uo_2).f_elegir(); });
    return 1;
}

void w_traspaso_generico::timer() {
    p_1.setVisible(false);
    stopTimer();
}

void w_traspaso_generico::f_reset() {
    uo_1.reset();
    uo_2.reset();
    uo_1.sle_razonsocial.setText(idioma->getitem(11519));
    uo_2.sle_razonsocial.setText(idioma->getitem(10590));
    em_2.setValue(1);
    uo_1.em_1.setFocus();
}

bool w_traspaso_generico::f_guardar() {
    const Saved guardado = nvo_stock().f_traspaso(uo_1.articulo.art_pk, uo_2.articulo.art_pk, em_2.amount());
    if (guardado) return true;
    showNotice(guardado.why ? guardado.why : 11312);
    if (guardado.why == 11309) uo_1.em_1.setFocus();
    if (guardado.why == 11310) uo_2.em_1.setFocus();
    if (guardado.why == 11311) em_2.setFocus();
    return false;
}
