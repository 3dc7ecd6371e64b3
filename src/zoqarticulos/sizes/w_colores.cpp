#include "zoqkernel/windows/st_aviso.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"
#include "zoqmultileng/nvo_multileng.h"

/// The colours. None can be deleted: sizes of articles name them.
class w_colores : public w_mantenimiento_simple {
public:
    w_colores() {
        change({.height = 1800, .title = "Mantenimiento de colores", .tag = "I:10645#"});
        dw_1.change({.layout = "dw_colores"});
        cb_insertar.change({.at = {.width = 790}, .text = "Nuevo color", .tag = "I:11207#"});
        cb_eliminar.setVisible(false);
    }
    void open() override {
        w_mantenimiento_simple::open();
        if (dw_1.rowCount() == 1) wf_insertar();                 // a new shop has "SIN COLOR" only, which keeps its name
    }
    bool wf_guardar() override {
        const bool guardados = w_mantenimiento_simple::wf_guardar();
        if (guardados) st_1.f_hecho(idioma->getitem({11455, "Los colores se guardaron correctamente"}));
        return guardados;
    }

    st_aviso st_1 {*this, {.at = {32, 1576, 1646, 80}, .align = Align::Centre}};
};

static const Opens<w_colores> opens {"w_colores"};
