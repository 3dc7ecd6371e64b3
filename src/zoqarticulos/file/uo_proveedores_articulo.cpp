/*
 * Keeps the suppliers of an article and prints labels for it. A label is put together by
 * f_etiqueta() from the current supplier, the current size and the copies asked for in uo_1. Each
 * change of supplier or size therefore hands a new one to uo_1, and f_imprimir() builds it once
 * more when printing. f_guardar() saves the supplier list after f_comprobar() has looked for
 * repeated suppliers.
 */
#include "zoqarticulos/file/uo_proveedores_articulo.h"
#include "windows/dialogs.h"
#include "zoqarticulos/labels/f_imprimir_etiquetas.h"
#include "zoqkernel/lists/releer.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

uo_proveedores_articulo::uo_proveedores_articulo(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    showAll(on(ETIQUETAS), {&gb_2, &cb_11, &uo_1});
    dw_9.setVisible(on(TALLAS));
    dw_9.set("talla_stock.format", quantityMask());
    // A tab sequence of 0 keeps the cursor out of a column, so a shop can read these values but
    // not type in them.
    if (!gb_tpv_central)                         // a shop gets these prices from the centre
        for (const char *columna : {"pro_pk", "proa_ref", "proa_precio", "proa_stock"})
            dw_listadoproveedores.set(QString(columna) + ".tabsequence", 0);
    cb_add.setVisible(on(VARIOS_PROVEEDORES));
    uo_13.setVisible(on(ARTICULOS_RELACIONADOS));
    // Independent of the setting above: in a shop the button for adding may be visible, but it
    // can't be pressed.
    enableAll(gb_tpv_central, {&cb_add, &cb_modificar});
    dw_listadoproveedores.set("proa_stock.editmask.mask", quantityMask());

    dw_listadoproveedores.rowfocuschanged = [this] { uo_1.f_init(f_etiqueta()); };
    dw_9.ue_accion = [this] { uo_1.f_init(f_etiqueta()); };
    dw_9.clicked += [this] { uo_1.f_init(f_etiqueta()); };
    cb_add.clicked = [this] {
        // A supplier can only be added to an article that has a key.
        if (il_art_pk < 1) return;
        ask("w_addprovider", il_art_pk);
        releer(dw_listadoproveedores, "proa_pk", {"pro_pk", "proa_ref", "proa_precio", "proa_stock"}, [this] { f_init(il_art_pk); });
    };
    cb_modificar.clicked = [this] { f_guardar(); };
    cb_11.clicked = [this] { f_imprimir(); };
}

void uo_proveedores_articulo::f_init(long pl_art_pk) {
    il_art_pk = pl_art_pk;
    // Size and supplier are noted by their keys before the lists are retrieved, since row numbers
    // may differ afterwards.
    const long talla = dw_9.current()["talla_pk"].toLong();
    const long proveedor = dw_listadoproveedores.current()["proa_pk"].toLong();
    if (dw_9.visible()) dw_9.retrieve({il_art_pk, gi_almacen});
    // When the size isn't found, as with another article, the first row is chosen.
    dw_9.f_select_row(std::max(1L, dw_9.find(QString("talla_pk = %1").arg(talla))));
    if (uo_13.visible()) uo_13.f_init(il_art_pk);
    dw_listadoproveedores.retrieve({}, Where().add("art_pk = ?", il_art_pk));
    dw_listadoproveedores.scrollToRow(dw_listadoproveedores.find(QString("proa_pk = %1").arg(proveedor)));
    // Comes last, because the label is made from the rows that have just been chosen in both
    // lists.
    uo_1.f_init(f_etiqueta());
}

str_etiqueta uo_proveedores_articulo::f_etiqueta() {
    const Row talla = dw_9.current();
    // The copies are read from uo_1, so a label handed back to it carries the number it already
    // had.
    return {.art_pk = il_art_pk, .pro_pk = dw_listadoproveedores.current()["pro_pk"].toLong(),
            .talla = {talla["talla_pk"].toLong(), talla["talla_alm"].toLong()}, .cantidad = uo_1.il_copias()};
}

bool uo_proveedores_articulo::f_comprobar() {
    QList<long> proveedores;
    for (const Row fila : dw_listadoproveedores) {
        const long proveedor = fila["pro_pk"].toLong();
        // Suppliers 7, 9 and 7 end the check at the third row. The check sees the rows as they
        // stand in the list, saved or not.
        if (proveedores.contains(proveedor)) {
            showError({11441, "Hay un proveedor repetido en la lista."});
            return false;
        }
        proveedores << proveedor;
    }
    return true;
}

bool uo_proveedores_articulo::f_guardar() { return saveList(dw_listadoproveedores, [this] { return f_comprobar(); }); }

long uo_proveedores_articulo::f_imprimir() {
    const str_etiqueta etiqueta = f_etiqueta();
    // Without copies nothing is printed and no message appears.
    if (etiqueta.cantidad < 1) return 0;
    // A size is asked for only when the size list has rows. With the setting TALLAS off that list
    // is hidden and f_init() doesn't fill it, so a supplier is enough.
    if (etiqueta.pro_pk < 1 || (dw_9.rowCount() && !etiqueta.talla)) {
        message(idioma->getitem({10077, "ERROR"}), idioma->getitem({11439, "No se pueden imprimir las etiquetas."}) + '\n'
                + idioma->getitem({11440, "Elija un proveedor de la lista y compruebe que el artículo tiene tallas."}), Icon::Information);
        return 0;
    }
    printLabels({.lista = {etiqueta}, .modelo = uo_1.il_tipo_etiqueta()});
    return 1;
}
