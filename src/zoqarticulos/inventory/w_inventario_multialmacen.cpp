/*
 * Extends the count to several warehouses, with a box to choose one, a way to the terminals'
 * counts and a button that sets listed stock to 0. Listing, typing and saving run through the base
 * class, which calls the f_leer of this class to read the rows. After a save, articles whose
 * suppliers don't add up are handed to a further window.
 */
#include "zoqarticulos/inventory/w_inventario_multialmacen.h"
#include "windows/dialogs.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/progreso.h"
#include "zoqlogin/nvo_login.h"
#include <QSet>

static const Opens<w_inventario_multialmacen> opens {"w_inventario_multialmacen"};

w_inventario_multialmacen::w_inventario_multialmacen() {
    change({.title = "Realizar inventario", .tag = "I:111#"});
    st_12.change({.at = {2200, 88, 340, 64}});
    uo_12.change({.at = {2545, 76, 760, 900}});
    dw_inventario.change({.layout = "dw_inventario_multialmacen"});
    uo_2.f_init(nvologin->f_sus_almacenes());
    // Begins with the warehouse of this till; the box has to be filled before an item can be found
    // in it.
    uo_2.f_find_item(gi_almacen);
    pb_3.setVisible(on(INVENTARIO_PDA));
    pb_3.clicked = [this] {
        ask("w_inventario_pda");
        f_filtrar();                             // shows what the terminals' counts have corrected
    };
    cb_1.clicked = [this] { f_cuadrar_a_cero(); };
}

void w_inventario_multialmacen::f_leer(const Where &condiciones) {
    // The user's own warehouses limit the list even when none is chosen in the box.
    dw_inventario.retrieve({}, Where().add(condiciones).given("talla_alm = ?", uo_2.f_get_data())
                                   .add(nvologin->f_sus_almacenes("talla_alm")));
}

bool w_inventario_multialmacen::f_limpiar() {
    // When the user stays with his counts, the warehouse box must stay as well.
    if (!w_inventario::f_limpiar()) return false;
    uo_2.f_select_row(1);
    return true;
}

bool w_inventario_multialmacen::wf_guardar() {
    // Asked beforehand, since the base class empties contados as it saves.
    const bool contado = wf_cambios_pendientes();
    if (!w_inventario::wf_guardar()) return false;
    // The counts are already saved here, so cancelling that window doesn't turn the result into
    // false.
    if (contado && DataStore("dw_actualizarinventario").retrieve() > 0) ask("w_actualizarinventario");
    return true;
}

/// Sets the stock of all listed rows to 0. Other warehouses keep theirs.
void w_inventario_multialmacen::f_cuadrar_a_cero() {
    if (!dw_inventario.acceptText() || dw_inventario.rowCount() < 1) return;
    QSet<long> articulos;                        // several rows are sizes or warehouses of one
    // An article with 4 sizes in 2 warehouses has 8 rows but counts once in the question.
    for (const Row linea : dw_inventario) articulos << linea["articulos_art_pk"].toLong();
    const QString todos = idioma->getitem({11399, "Se va a poner a 0 el stock de todos los artículos de la lista. ¿Desea continuar?"});
    const QString cuantos = QString("%1: %2").arg(idioma->getitem({10556, "Artículos"})).arg(articulos.size());
    if (message(idioma->getitem({10626, "ATENCIÓN"}), todos + "\n\n" + cuantos, Icon::Question, Buttons::YesNo) != 1) return;
    const QString seguro = idioma->getitem({11401, "¿Está seguro de poner el stock a 0?"});
    // Two further questions follow the first; anything but yes to one of them ends it with nothing
    // changed.
    for (const QString &aviso : {seguro,
                                 idioma->getitem({11402, "ÚLTIMO AVISO: después no podrá recuperar las cantidades."}) + "\n\n" + seguro})
        if (message(idioma->getitem({11400, "CONFIRME LA OPERACIÓN"}), aviso, Icon::Exclamation, Buttons::YesNo, 2) != 1) return;
    hourglass();
    QList<str_recuento> recuentos;
    for (const Row linea : dw_inventario) {
        const auto [articulo, talla, almacen] = f_clave(linea);
        // Without a stock at counting, the correction starts from the stock at saving, so goods
        // sold since the list was read don't matter.
        recuentos << str_recuento {.art_pk = articulo, .talla = {talla, almacen}, .habia = null, .hay = 0};
    }
    constexpr int lote = 2000;                   // rows in one save: tills that sell these articles have to wait for it
    bool guardados = true;
    // 4500 rows are saved as 2000, 2000 and 500. Each lot is a save of its own: if the third
    // fails, the first two stay at 0.
    for (Progreso progreso {11655, long(recuentos.size())}; guardados && !recuentos.isEmpty(); progreso.f_hechos(lote)) {
        guardados = nvo_inventario().f_corregir(recuentos.mid(0, lote));
        recuentos.remove(0, std::min<qsizetype>(lote, recuentos.size()));
    }
    if (!guardados) {
        showUnsaved();
        // Reads the list again, because earlier lots may have been saved.
        return f_filtrar();
    }
    for (Row linea : dw_inventario) {
        // A count left in the map would undo the 0 at the next save. Counts of rows that aren't
        // listed are kept.
        contados.erase(f_clave(linea));
        linea.set("tallas_talla_stock", 0).set("tallas_stock", 0);
    }
    dw_inventario.resetUpdate();
    dw_inventario.setFocus();
    st_aviso2.f_hecho(idioma->getitem({11454, "El nuevo inventario se guardó correctamente."}));
}
