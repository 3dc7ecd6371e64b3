#include "zoqarticulos/labels/uo_seleccion_etiquetas.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

namespace {

/// Asks for the model of labels. For a single article without a number of labels it also asks how many, and of which size. Answers with the
/// str_etiquetas that it was opened with, completed.
class w_tipo_etiqueta : public w_raiz {
public:
    w_tipo_etiqueta() {
        change({.width = 1847, .height = 1524, .title = "Elija el tipo de etiqueta", .tag = "I:11253#", .kind = Kind::Response});
        dw_1.ue_accion = [this](long fila) {
            const Row talla = dw_1.row(fila);
            primera().talla = {talla["talla_pk"].toLong(), talla["talla_alm"].toLong()};
            uo_1.f_init(primera());
        };
        dw_1.clicked += [this](long fila) { if (fila > 0) dw_1.ue_accion(fila); };
        dw_1.enter = [this] { pb_1.clicked(); return 1; };
        pb_1.clicked = [this] {
            que.modelo = uo_1.il_tipo_etiqueta();
            if (uo_1.sle_2.visible()) primera().cantidad = uo_1.il_copias();
            leave(que);
        };
        pb_2.clicked = [this] { leave(); };
    }
    void open() override {
        const bool una_sola = que.lista.size() == 1 && primera().cantidad < 1;
        const bool tallas = una_sola && on(TALLAS) && dw_1.retrieve({primera().art_pk, gi_almacen}) > 0;
        uo_1.f_copias(una_sola);
        if (!una_sola)                           // without these questions the buttons move up to the preview
            for (Control *boton : std::initializer_list<Control *> {&pb_1, &pb_2}) boton->move(boton->x(), 924);
        uo_1.resize(uo_1.width(), pb_1.y() - 8);
        dw_1.setVisible(tallas);
        dw_1.set("talla_stock.width", 0);        // no room for it
        resize(tallas ? width() : 1160,
               una_sola ? height() : height() - 164);
        centre();
        w_raiz::open();
        if (tallas) dw_1.f_select_row(1);
        if (tallas) dw_1.ue_accion(1);
        else uo_1.f_init(primera());
    }

    uo_seleccion_etiquetas uo_1 {*this, {.at = {0, 0}, .tab = 10}};
    uvo_dw_padre    dw_1 {*this, {.at = {1134, 16, 660, 1364}, .tab = 20, .layout = "dw_impresion_tallas", .vscroll = true},
                          {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    Aceptar_tactil  pb_1 {*this, {.at = {32, 1088, 500, 300}, .tab = 30}};
    Cancelar_tactil pb_2 {*this, {.at = {597, 1088, 500, 300}, .tab = 40}};
private:
    str_etiqueta &primera() { return que.lista[0]; }
    str_etiquetas que = *parameter().as<str_etiquetas>();
};

const Opens<w_tipo_etiqueta> opens {"w_tipo_etiqueta"};

}
