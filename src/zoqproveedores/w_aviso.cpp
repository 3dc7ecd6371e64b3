#include "zoqkernel/windows/w_aviso_entrada.h"
#include "zoqproveedores/w_proveedores.h"

namespace {

/// Tells at the start that orders wait to be sent, and leads to them.
class w_aviso : public w_aviso_entrada {
public:
    w_aviso() : w_aviso_entrada(rgb(214, 230, 250)) {
        st_1.change({.text = "Existen PEDIDOS pendientes en la bandeja de pedidos. ¿Desea verlos ahora?", .tag = "I:370#"});
        cb_1.clicked = [this] {
            show("w_proveedores");
            if (auto *proveedores = opened<w_proveedores>()) proveedores->post([proveedores] { proveedores->f_pedidos(); });
            leave();
        };
    }
};

const Opens<w_aviso> opens {"w_aviso"};

}
