/*
 * Maintains the families of articles, with their sizes and picture. f_mostrar() loads the family
 * of il_clave, or a blank one when it is 0, and remembers in visto the rates and discount it began
 * with. wf_guardar() hands saveList() a check, the dependent writes and a way to show the family
 * again; those writes carry a changed VAT rate, and on request the discount, over to the articles.
 * The picture is a file named after the key and is stored apart from that save.
 */
#include "zoqfamilia/w_familias.h"
#include "system/files.h"
#include "windows/dialogs.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/precios.h"
#include "zoqkernel/imagenes.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/saving.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_familias> opens {"w_familias"};

w_familias::w_familias() : w_fichas("famart_pk") {
    const bool tactil = on(TACTIL);
    const bool tallas = on(TALLAS);
    // Picture and sizes share a column that ends at 2415 + 620 = 3035, so either option needs the
    // wide window.
    change({.width = tactil || tallas ? 3085 : 2435, .height = 1452, .title = "Familias de artículos", .tag = "I:341#"});
    dw_lista.change({.at = {27, 128, 1100, 1180}, .layout = "dw_listafamilias"});
    dw_ficha.change({.at = {1155, 128, 1220, 760}, .layout = "dw_fichafamilia"});
    cb_nueva.change({.at = {1155, 1196, 453, 112}, .text = "&Nueva familia", .tag = "I:11192#"});
    cb_guardar.change({.at = {1620, 1196, 371, 112}});
    cb_salir.change({.at = {2003, 1196, 371, 112}});
    showAll(tactil, {&gb_1, &p_1, &cbx_2});
    showAll(tallas, {&dw_tallas, &cb_1});
    // With both options on, the sizes go below cbx_2, which ends at 584 + 80 = 664. From 680 with
    // a height of 500 the list still ends at 1180, above cb_1.
    if (tactil) dw_tallas.change({.at = {.y = 680, .height = 500}});

    dw_ficha.itemchanged = [this](long, const QString &columna, const QString &dato) { if (columna == "tipo_iva") f_poner_iva(dato); };
    cbx_2.clicked = [this] { dw_ficha.setItem(1, "famart_visible", cbx_2.checked()); };
    p_1.clicked = [this] { f_elegir_imagen(); };
    cb_1.clicked = [this] {
        dw_tallas.scrollToRow(dw_tallas.insertRow());
        dw_tallas.setFocus();
    };
    dw_tallas.f_seguir_con(cb_1);
}

void w_familias::f_mostrar() {
    const Where familia = Where().add("famart_pk = ?", il_clave);
    visto = il_clave ? Seen("SELECT famart_iva, famart_recargo, famart_dto FROM fam_articulo WHERE famart_pk = ?", {il_clave}) : Seen();
    dw_ficha.retrieve({}, familia);
    if (!il_clave) dw_ficha.insertRow();
    // A family keeps rates, not a VAT type: the form shows the type with these rates. A new family begins with the first type.
    const Row ficha = dw_ficha.row(1);
    const Value tipo = il_clave ? sqlca.value("SELECT iva_pk FROM tipo_iva WHERE iva_valor = ? AND iva_recargo = ? ORDER BY iva_pk LIMIT 1",
                                              ficha["famart_iva"], ficha["famart_recargo"])
                                : sqlca.value("SELECT iva_pk FROM tipo_iva ORDER BY iva_pk LIMIT 1");
    dw_ficha.setItem(1, "tipo_iva", tipo);
    // Setting tipo_iva marks the row as changed; without this reset a family just opened would
    // count as having pending changes.
    if (il_clave) dw_ficha.resetUpdate();
    else f_poner_iva(tipo);
    dw_tallas.retrieve({}, familia);
    cbx_1.setChecked(false);
    cbx_2.setChecked(!(ficha["famart_visible"] == 0));
    // The file name comes from the key, so a new family must be saved before it can get a picture.
    p_1.setEnabled(il_clave > 0);
    p_1.setFile(fileExists(f_fichero_imagen()) ? f_fichero_imagen() : "recursos\\familias\\nofoto.jpg");
}

void w_familias::f_poner_iva(const Value &tipo) {
    Decimal iva, recargo;
    // When the type isn't found, the family keeps the rates it has.
    if (sqlca.select("SELECT iva_valor, iva_recargo FROM tipo_iva WHERE iva_pk = ?", tipo).into(iva, recargo) == SqlDone)
        dw_ficha.row(1).set("famart_iva", iva).set("famart_recargo", recargo);
}

bool w_familias::wf_cambios_pendientes() {
    // Text that a form refuses counts as a pending change too, and so does a ticked cbx_1, though
    // it changes no row.
    if (!dw_ficha.acceptText() || !dw_tallas.acceptText() || dw_tallas.changedCount() > 0 || cbx_1.checked()) return true;
    // A new row already holds default rates, so only a name shows that the user has begun.
    return il_clave ? dw_ficha.changedCount() > 0 : !dw_ficha.item(1, "famart_desc").text().isEmpty();
}

bool w_familias::wf_guardar() {
    const auto vale = [this] {
        const bool con_nombre = !dw_ficha.item(1, "famart_desc").text().trimmed().isEmpty();
        // Keys for the sizes are asked for only once there is a name. A false here can therefore
        // mean either failure, which is why the name is tested first below.
        const bool numeradas = con_nombre && indices->giveKeys(dw_tallas);
        if (!con_nombre) showNotice({11366, "Escriba el nombre de la familia."});
        else if (!numeradas) showUnsaved();
        return numeradas;
    };
    // Writes what hangs on the family, whose key must be set by now. If VAT goes from 21 to 10, an
    // article with art_pvp 121 keeps it, and its art_precio becomes 121 / 1.10 = 110.
    const auto resto = [this] {
        const Row familia = dw_ficha.row(1);
        const Value famart_pk = familia["famart_pk"];
        const Decimal antes = familia["iva_old"];
        const Decimal iva = familia["famart_iva"];
        const Decimal dto = familia["famart_dto"];
        // Sizes that were retrieved already carry the key, as they were selected by it; only new
        // ones need it.
        for (Row talla : dw_tallas) if (dw_tallas.status(talla.number()) == RowStatus::NewChanged) talla.set("famart_pk", famart_pk);
        dw_tallas.update();
        // Articles keep the price that the customer pays; their price without VAT follows the new rate.
        if (!antes.isNull() && antes != iva)
            sqlca.exec("UPDATE articulos SET art_precio = art_pvp / (1 + ? / 100),"
                       " art_margen = " + QString(MARGEN_DE_ARTICULO) + " WHERE famart_pk = ?", iva, famart_pk);
        if (cbx_1.checked()) gnvo_articulos->f_cambia_dto_familia(famart_pk.toLong(), dto);
    };
    // Takes over text still being typed, so that the comparison of rates below sees it.
    if (!dw_ficha.acceptText()) return false;
    // The articles are affected by a ticked box or a different VAT rate; only then does visto go
    // along with the save.
    const bool a_sus_articulos = cbx_1.checked() || dw_ficha.item(1, "famart_iva") != dw_ficha.item(1, "iva_old").number();
    if (!saveList(dw_ficha, vale, resto, {a_sus_articulos ? visto : Seen(), [this] { f_mostrar(); }})) return false;
    f_guardado();
    return true;
}

// ---- The picture, which the touch screen shows on the family's button

QString w_familias::f_fichero_imagen() const { return QString("recursos\\familias\\%1.jpg").arg(il_clave, 5, 10, QChar('0')); }

// Copies the chosen picture to the family's own file, 00042.jpg for key 42. This happens at once,
// so leaving the window without saving doesn't undo it.
void w_familias::f_elegir_imagen() {
    QString ruta, nombre;
    const QString titulo = idioma->f_get_item({11812, "Elija la imagen de la familia %1"}, {dw_ficha.item(1, "famart_desc")});
    if (chooseFileToOpen(titulo, ruta, nombre, {},
                         idioma->getitem({11813, "Imágenes,*.jpg;*.jpeg;*.png;*.gif;*.bmp"})) != 1)
        return;
    // Tested before copying, so that a file of another kind can't replace the present picture.
    if (!isPicture(ruta)) return;
    makeFolder("recursos\\familias");
    if (!copyFile(ruta, f_fichero_imagen(), Existing::Replace)) showError({176, "No se han guardado los datos."});
    p_1.setFile(f_fichero_imagen());
}
