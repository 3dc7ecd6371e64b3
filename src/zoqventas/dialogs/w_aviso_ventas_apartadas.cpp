#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/w_aviso_entrada.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/counter/w_ventas.h"

namespace {

/// Tells at the start that sales have been reserved for too long, and leads to them.
class w_aviso_ventas_apartadas : public w_aviso_entrada {
public:
    w_aviso_ventas_apartadas() : w_aviso_entrada(rgb(222, 240, 240)) {
        cb_1.clicked = [this] {
            const Reply elegida = ask("w_recuperar_venta_apartada", venta->f_limite_apartadas());
            leave();
            if (!elegida) return;
            show("w_ventas");
            if (auto *ventas = opened<w_ventas>()) ventas->f_recuperar_apartada(elegida); // no counter opens while the register is closed
        };
    }
    void open() override {
        w_raiz::open();
        st_1.setText(idioma->getitem({11520, "Existen ventas APARTADAS que llevan más de %1 días en el almacén."
                                             " ¿Desea ver estas ventas ahora?"}, kernel->f_get_descriptor(DIAS_APARTADA)));
    }
};

const Opens<w_aviso_ventas_apartadas> opens {"w_aviso_ventas_apartadas"};

}
