#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqprint/papel.h"

namespace {

/// The stock of an article, sizes across and colours and warehouses down.
class w_formato_tallas : public w_raiz {
public:
    w_formato_tallas() {
        change({.width = 3790, .height = 2060, .title = "Stock del artículo por tallas y colores", .tag = "I:11258#",
                .kind = Kind::Response});
        pb_1.clicked = [this] {
            f_imprimir_lista(dw_1, title(), [this](DataStore &hoja) {
                f_papel(hoja, dw_1, {.titulo = title()});
                hoja.child("dw_1").retrieve(valores);            // the rows alone don't know the sizes above them
            });
        };
        pb_2.clicked = [this] { leave(); };
    }
    void open() override {
        w_raiz::open();
        constexpr long columnas = 15;
        const long articulo = parameter().number();
        valores = {articulo};
        DataStore tallas;
        tallas.createFromStatement("SELECT ifnull(tipta_desc, '') AS talla, min(tipta_pk) AS orden FROM tallas"
                                   " LEFT JOIN tipo_talla USING (tipta_pk) GROUP BY 1");
        tallas.retrieve({}, Where().add("art_pk = ?", articulo).orderBy("orden"));
        for (long n = 1; n <= columnas; ++n) valores << (n <= tallas.rowCount() ? tallas.item(n, "talla") : Value());
        dw_1.retrieve(valores);
    }

    uvo_dw_padre dw_1 {*this, {.at = {14, 16, 3730, 1750}, .tab = 10, .layout = "dw_formato_tallas", .vscroll = true}};
    Imprimir     pb_1 {*this, {.at = {2700, 1792, 500, 128}, .tab = 30}};
    Cancelar     pb_2 {*this, {.at = {3220, 1792, 500, 128}, .tab = 20}};
private:
    QList<Value> valores;                        // article and sizes
};

const Opens<w_formato_tallas> opens {"w_formato_tallas"};

}
