/*
 * Shows what hand-held terminals have counted, lets the user correct it and turns it into stock.
 * Rows that share the same "lecturas" come from the same readings, and wf_guardar accepts or
 * leaves out such a group as a whole. The correction and the mark on the readings are saved
 * together; deleting the readings is a separate step that the user may decline. Afterwards the
 * list is read again.
 */
#include "zoqarticulos/inventory/w_inventario_pda.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqarticulos/columnas.h"
#include "zoqarticulos/inventory/w_inventario.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include <QSet>

static const Opens<w_inventario_pda> opens {"w_inventario_pda"};

w_inventario_pda::w_inventario_pda() {
    change({.width = 4439, .height = 2600, .title = "Cuadrar inventario por PDA", .tag = "I:11256#", .kind = Kind::Response});
    uo_1.f_init();
    uo_2.f_init(nvologin->f_sus_almacenes());
    pb_aceptar.clicked = [this] {
        QStringList condiciones;
        // Only a key above 0 becomes a condition: family 3 and warehouse 2 give
        // "articulos_famart_pk = 3 and tallas_talla_alm = 2".
        for (const auto &[lista, columna] : {std::pair {&uo_1, "articulos_famart_pk"}, {&uo_2, "tallas_talla_alm"}})
            if (const Value clave = lista->f_get_data(); clave > 0) condiciones << QString("%1 = %2").arg(columna, clave.text());
        if (dw_inventario.acceptText()) dw_inventario.setFilter(condiciones.join(" and "));
    };
    pb_imprimir.clicked = [this] { if (dw_inventario.acceptText()) f_imprimir_recuento(dw_inventario); };
    pb_1.clicked = [this] { wf_guardar(); };
    pb_cerrar.clicked = [this] { leave(); };
    dw_inventario.itemchanged = [this](long fila, const QString &columna, const QString &texto) {
        if (!nvo_inventario().f_es_cantidad(toDecimal(texto))) return 1;
        // wf_guardar looks at this mark to tell a confirmed number from an untouched one.
        dw_inventario.setChanged(fila, columna, true);           // the number that the list has shown is a count, too
        return 0;
    };
}

void w_inventario_pda::open() {
    w_raiz::open();
    f_columnas(dw_inventario);
    dw_inventario.set("tallas_stock.editmask.mask", quantityMask());
    f_listar();
    // Without rows there is nothing to do here, so the window tells the user and closes.
    if (dw_inventario.rowCount() > 0) return dw_inventario.setFocus();
    showNotice(falta({11403, "No hay datos de inventario recogidos por la PDA."}));
    leave();
}

void w_inventario_pda::f_listar() {
    dw_inventario.retrieve({}, nvologin->f_sus_almacenes("talla_alm"));
    // The notice depends on at least one row whose reading stands for several sizes.
    st_aviso2.f_reposo(dw_inventario.find("tallas > 1") > 0
                       ? idioma->getitem({12060, "Lo contado en rojo es de varias tallas: escriba cuántas hay de cada una."}) : "");
}

bool w_inventario_pda::wf_guardar() {
    if (!dw_inventario.acceptText()) return false;
    QHash<QString, Decimal> sumas;
    // Adds up each group first, as the next loop compares the total with what was read. An empty
    // cell adds 0.
    for (const Row linea : dw_inventario) sumas[linea["lecturas"]] += linea["tallas_stock"].orZero();
    QSet<QString> repartidas;                    // counts that can be saved: of one size, or shared out among several
    // One fitting row admits its whole group. For 10 pieces read, sizes with 4, 6 and 0 make 10
    // and go in, even if only some rows were touched. A group of several sizes with something
    // pending, another total and no typed row stays out.
    for (const Row linea : dw_inventario)
        if (linea["tallas"] == 1 || linea["pendiente"] == 0 || linea["stp_stock_pda_stp_cantidad"] == sumas[linea["lecturas"]]
            || dw_inventario.changed(linea.number(), "tallas_stock"))
            repartidas << linea["lecturas"].text();
    QList<str_recuento> recuentos;
    for (const Row linea : dw_inventario)
        if (repartidas.contains(linea["lecturas"].text()))
            recuentos << str_recuento {.art_pk = linea["articulos_art_pk"].toLong(),
                                       .talla = {linea["tallas_talla_pk"].toLong(), linea["tallas_talla_alm"].toLong()},
                                       .habia = linea["tallas_talla_stock"], .hay = linea["tallas_stock"],
                                       .corregido = linea["corregido"]};
    if (recuentos.isEmpty()) return false;
    hourglass();
    const QString lecturas = repartidas.values().join(',');      // only these: terminals may have counted more meanwhile
    const Saved guardado = sqlca.save([&] {
        // Any result but 0 gives up the save. Correction and mark belong in one save: a correction
        // without its mark would leave readings that look unsaved.
        if (!nvo_inventario().f_corregir(recuentos)) return CAMBIOS_NO_GUARDADOS;
        sqlca.exec("UPDATE stp_stock_pda SET stp_guardado = 1 WHERE stp_pk IN (" + lecturas + ')');
        return 0;
    });
    if (!guardado) {
        showUnsaved();
        return false;
    }
    // The stock is already saved at this point. Answering no, or a failed deletion, leaves the
    // readings in the table with stp_guardado = 1, and the method still returns true.
    if (message(idioma->getitem({10626, "ATENCIÓN"}), idioma->getitem({11404, "El inventario se ha guardado."}) + '\n'
                + idioma->getitem({11405, "¿Desea borrar los datos recogidos por la PDA?"}), Icon::Question, Buttons::YesNo) == 1
        && sqlca.exec("DELETE FROM stp_stock_pda WHERE stp_pk IN (" + lecturas + ')') != SqlDone)
        showUnsaved();
    f_listar();
    // Has to follow f_listar, which writes to the same notice line.
    st_aviso2.f_hecho(idioma->getitem({11454, "El nuevo inventario se guardó correctamente."}));
    return true;
}
