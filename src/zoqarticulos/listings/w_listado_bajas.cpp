#include "zoqarticulos/listings/w_listado.h"

namespace {

/// Goods that were written off and taken by a customer instead of being thrown away.
class w_listado_bajas : public w_listado {
public:
    w_listado_bajas() : w_listado(10585) {
        change({.title = "Listado de bajas", .tag = "I:11161#"});
        dw_1.change({.layout = "dw_listado_bajas"});
    }
private:
    void f_leer() override {
        const auto [desde, hasta] = f_periodo();
        dw_1.retrieve({}, Where().add("venca_fecha BETWEEN ? AND ?", desde, hasta));
    }
};

const Opens<w_listado_bajas> opens {"w_listado_bajas"};

}
