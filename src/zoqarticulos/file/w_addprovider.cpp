#include "windows/dialogs.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"

namespace {

/// One more supplier of an article, with what he has already brought.
class w_addprovider : public w_raiz {
public:
    w_addprovider() {
        change({.width = 1720, .height = 1220, .title = "Añadir proveedor de un artículo", .tag = "I:10610#", .kind = Kind::Response});
        st_titulo.setText(gnvo_articulos->f_nombre_articulo(il_art_pk));
        uo_bprov.f_init(Where().add("pro_activo_sn = 1").add("pro_pk NOT IN (SELECT ifnull(pro_pk, 0) FROM pro_articulo WHERE art_pk = ?)",
                                                             il_art_pk));
        dw_ficha.set("proa_stock.editmask.mask", quantityMask());
        if (ib_por_tallas) dw_ficha.set("proa_stock.tabsequence", 0);            // it is counted there
        dw_ficha.insertRow();
        pb_aceptar.clicked = [this] { f_aceptar(); };
        pb_cerrar.clicked = [this] { leave(); };
    }

    StaticText   st_titulo  {*this, {.at = {32, 24, 1640, 92}, .size = -14, .bold = true}};
    StaticText   st_1       {*this, {.at = {32, 140, 1640, 72}, .text = "1. Elija al proveedor del artículo.", .tag = "I:10611#",
                                     .bold = true}};
    uvo_dropdown uo_bprov   {*this, {.at = {60, 228, 1200, 900}, .tab = 10}, {"dddw_proveedores", "pro_pk", "pro_nombre"}};
    StaticText   st_2       {*this, {.at = {32, 372, 1640, 72}, .text = "2. Rellene esta información.", .tag = "I:10612#", .bold = true}};
    uvo_dw_padre dw_ficha   {*this, {.at = {32, 460, 1640, 380}, .border = Border::None, .tab = 20, .layout = "ds_pro_articulo"},
                             {.ib_enter_as_tab = true}};
    Aceptar      pb_aceptar {*this, {.at = {660, 952, 490, 128}, .tab = 30}};
    Cancelar     pb_cerrar  {*this, {.at = {1170, 952, 490, 128}, .tab = 40}};
private:
    void f_aceptar() {
        const long proveedor = uo_bprov.f_get_data().toLong();
        if (proveedor < 1 || !dw_ficha.acceptText()) return;
        const Row compra = dw_ficha.row(1);
        const Decimal stock = compra["proa_stock"].orZero(), precio = compra["proa_precio"].orZero();
        if (stock == 0 && !ib_por_tallas
            && message(idioma->getitem({10076, "Atención"}), idioma->getitem({451, "No hay stock de este artículo con este proveedor."})
                       + '\n' + idioma->getitem({271, "¿Desea continuar?"}), Icon::Exclamation, Buttons::YesNo) != 1) return;
        const Saved guardado = sqlca.save([&] {
            const long proa_pk = gnvo_articulos->f_pro_articulo(0, il_art_pk, proveedor, 0, 0, precio, stock, compra["proa_ref"]);
            if (proa_pk < 1) return CAMBIOS_NO_GUARDADOS;
            if (stock == 0) return 0;
            sqlca.exec("UPDATE articulos SET art_stock_actual = art_stock_actual + ? WHERE art_pk = ?", stock, il_art_pk);
            if (gnvo_pedidos->f_entrada_manual(proveedor, {.proa_pk = proa_pk, .pedet_cant = stock, .pedet_precio = precio}) < 1)
                return CAMBIOS_NO_GUARDADOS;
            gnvo_articulos->f_ponerpvp(il_art_pk);
            return 0;
        });
        if (guardado) leave();
        else showError({11394, "No se han podido guardar los cambios. Revise los datos."});
    }
    const long il_art_pk = parameter().number();
    const bool ib_por_tallas = porTallas();
};

const Opens<w_addprovider> opens {"w_addprovider"};

}
