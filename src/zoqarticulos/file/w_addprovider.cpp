/*
 * Links a supplier to an article and books the goods he has brought along in the same step. The
 * window takes the article's key as its parameter, offers the active suppliers that the article
 * doesn't have yet, and collects price, stock and reference in one inserted row. Accepting writes
 * the link, the stock and the purchase within one save, so a failure in any of them leaves the
 * window open with what was typed.
 */
#include "values/mask.h"
#include "windows/dialogs.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"

namespace {

/// Adds a supplier to an article, with the goods that he has already brought.
class w_addprovider : public w_raiz {
public:
    w_addprovider() {
        change({.width = 1734, .height = 1300, .title = "Añadir proveedor de un artículo", .tag = "I:10610#", .kind = Kind::Response});
        f_describir();
        // A null inside NOT IN would make the condition unknown for each supplier and empty the
        // list, hence the ifnull.
        uo_bprov.f_init(Where().add("pro_activo_sn = 1").add("pro_pk NOT IN (SELECT ifnull(pro_pk, 0) FROM pro_articulo WHERE art_pk = ?)",
                                                             il_art_pk));
        uo_bprov.f_find_item(0);                 // nobody is chosen: a supplier can't be taken away again
        dw_ficha.set("proa_stock.editmask.mask", quantityMask());
        dw_ficha.insertRow();
        pb_aceptar.clicked = [this] { f_aceptar(); };
        pb_cerrar.clicked = [this] { leave(); };
    }

    StaticText   st_titulo  {*this, {.at = {32, 24, 1640, 92}, .size = -14, .bold = true}};
    StaticText   st_1       {*this, {.at = {32, 220, 1640, 72}, .text = "1. Elija al proveedor del artículo.", .tag = "I:10611#",
                                     .bold = true}};
    uvo_dropdown uo_bprov   {*this, {.at = {60, 308, 1200, 900}, .tab = 10}, {"dddw_proveedores", "pro_pk", "pro_nombre"}};
    StaticText   st_2       {*this, {.at = {32, 452, 1640, 72}, .text = "2. Rellene esta información.", .tag = "I:10612#", .bold = true}};
    uvo_dw_padre dw_ficha   {*this, {.at = {32, 540, 1640, 380}, .border = Border::None, .tab = 20, .layout = "ds_pro_articulo"},
                             {.ib_enter_as_tab = true}};
    Aceptar      pb_aceptar {*this, {.at = {660, 1032, 490, 128}, .tab = 30}};
    Cancelar     pb_cerrar  {*this, {.at = {1170, 1032, 490, 128}, .tab = 40}};
    StaticText   st_articulo {*this, {.at = {32, 120, 1640, 72}}};
private:
    void f_describir() {
        QString referencia;
        Decimal pvp, stock;
        sqlca.select("SELECT art_ref, art_pvp, art_stock_actual FROM articulos WHERE art_pk = ?", il_art_pk)
            .into(referencia, pvp, stock);
        st_titulo.setText(gnvo_articulos->f_nombre_articulo(il_art_pk));
        st_articulo.setText(QString("%1: %2     %3: %4     %5: %6")
                                .arg(idioma->getitem({10976, "Referencia"}), referencia, idioma->getitem({10524, "PVP"}),
                                     shown(pvp, "###,##0.00"), idioma->getitem({10518, "Stock actual"}), shown(stock, "###,##0.###")));
    }

    void f_aceptar() {
        const long proveedor = uo_bprov.f_get_data().toLong();
        // Below 1 no supplier is chosen. The window then stays as it is, without a message.
        if (proveedor < 1 || !dw_ficha.acceptText()) return;
        const Row compra = dw_ficha.row(1);
        // An empty field counts as 0 from here on, so the tests on stock and price needn't think
        // of null.
        const Decimal stock = compra["proa_stock"].orZero();
        const Decimal precio = compra["proa_precio"].orZero();
        // A supplier without stock is allowed, but a forgotten quantity would look the same, so
        // the user has to say yes.
        if (stock == 0
            && message(idioma->getitem({10076, "Atención"}), idioma->getitem({451, "No hay stock de este artículo con este proveedor."})
                       + '\n' + idioma->getitem({271, "¿Desea continuar?"}), Icon::Exclamation, Buttons::YesNo) != 1) return;
        const Saved guardado = sqlca.save([&] {
            // The article is locked before anything is written, since its stock is changed further
            // down.
            nvo_stock().f_bloquear({il_art_pk});
            const long proa_pk = gnvo_articulos->f_pro_articulo(
                {.art_pk = il_art_pk, .pro_pk = proveedor, .proa_precio = precio, .proa_ref = compra["proa_ref"]});
            if (proa_pk < 1) return CAMBIOS_NO_GUARDADOS;
            // Without goods the link to the supplier is all there is to store: stock, purchase and
            // selling price are left alone.
            if (stock == 0) return 0;
            str_stock queda;
            // The goods go to the warehouse of this session, under the size row that
            // f_talla_por_contar names for it.
            nvo_stock().f_update_stock({.art_pk = il_art_pk, .cantidad = stock, .pro_pk = proveedor,
                                        .talla_pk = gnvo_articulos->f_talla_por_contar(il_art_pk, gi_almacen),
                                        .talla_alm = gi_almacen}, queda);
            // Twelve pieces at price 0 raise the stock by twelve but leave no purchase. At a price
            // of 3 the entry is made too, under the proa_pk obtained above, and if it fails the
            // save is given up.
            if (precio > 0                       // goods that cost nothing don't count as bought
                && !gnvo_pedidos->f_entrada_manual(proveedor, {.proa_pk = proa_pk, .pedet_cant = stock, .pedet_precio = precio}))
                return CAMBIOS_NO_GUARDADOS;
            // Comes last, when the purchase is already entered, and runs for goods without a price
            // as well.
            gnvo_articulos->f_ponerpvp(il_art_pk);
            return 0;
        });
        if (guardado) leave();
        else showUnsaved();
    }
    // Members are initialised in the order of their declaration, so the controls above can't use
    // this key in their initialisers. The constructor's body and the clicks can.
    const long il_art_pk = parameter().number();
};

const Opens<w_addprovider> opens {"w_addprovider"};

}
