/*
 * Maintains payment terms on one tab and the instalments of the chosen term on the other, with
 * dw_1 serving both; f_segunda tells which of them it shows. Going to the second tab runs
 * f_plazos, which brings the number of rows in line with the term. Validation then wants the
 * percentages to add up to 100, and closing the window looks once more for active terms that
 * don't.
 */
#include "zoqkernel/messages.h"
#include "zoqkernel/windows/w_mantenimiento_doble.h"

namespace {

/// The terms on which invoices fall due, and the instalments of each. None is deleted, but only active ones are offered.
class w_terminos_cobpag : public w_mantenimiento_doble {
public:
    w_terminos_cobpag();
    // Instalments can't be added by hand, because their number comes from pag_term_plazos.
    long wf_insertar() override { return f_segunda() ? 0 : w_mantenimiento_doble::wf_insertar(); }
    bool wf_validar_datos() override;
    bool closequery() override;
private:
    void f_plazos();                             // shows as many instalments as the term says
};

const Opens<w_terminos_cobpag> opens {"w_terminos_cobpag"};

w_terminos_cobpag::w_terminos_cobpag() : w_mantenimiento_doble("dw_mant_terminos", "dw_mant_cond", "pag_term_pk", "pag_term_desc") {
    change({.width = 2514, .height = 1712, .title = "Mantenimiento Términos de Pago", .tag = "I:10493#"});
    dw_1.change({.at = {.width = 2418}});
    tab_1.change({.at = {.width = 2418}});
    st_padre.change({.at = {.x = 1200, .width = 1250}});
    tabpage_1.change({.text = "Términos", .tag = "I:10495#"});
    tabpage_2.change({.text = "Condiciones", .tag = "I:10400#"});
    cb_eliminar.setVisible(false);
    cb_guardar.change({.at = {.x = 443}});
    pb_1.change({.at = {.x = 2034}});
    f_preguntar_al_salir();
    tab_1.selectionchanged += [this](int, int pagina) {
        cb_insertar.setEnabled(pagina == 1);
        dw_1.ib_ordenable = pagina == 1;         // instalments stay in the order in which they fall due
        if (pagina == 2) f_plazos();
    };
    dw_1.doubleclicked += [this](long fila) { if (fila > 0 && !f_segunda()) tab_1.selectTab(2); };
    // Month end and a fixed day exclude each other: after the end of March, a fixed day 5 would
    // move the due date on to 5 April.
    dw_1.itemchanged = [this](long fila, const QString &columna, const QString &dato) {
        if (columna == "pag_cond_fmes" && dato == "1") dw_1.setItem(fila, "pag_cond_diafijo", 0);
    };
}

void w_terminos_cobpag::f_plazos() {
    // Read from the table and not from the list, so the number that counts is the stored one.
    const long plazos = sqlca.value("SELECT pag_term_plazos FROM pag_terminos WHERE pag_term_pk = ?", il_padre).toLong();
    if (dw_1.rowCount() > plazos) {
        if (!confirmed({11616, "Hay más plazos de los indicados. ¿Desea borrar los que sobran?"})) return tab_1.selectTab(1);
        // With 2 instalments in the term and 4 rows, rows 3 and 4 go. Whoever refuses is sent back
        // to the terms, where the number can be changed.
        dw_1.deleteRows(plazos + 1, dw_1.rowCount());
    }
    while (dw_1.rowCount() < plazos) {           // empty ones, which are stored once something is typed into them
        const long nuevo = dw_1.insertRow();
        if (plazos == 1) dw_1.setItem(nuevo, "pag_cond_valor", 100);
        // Comes after setItem, so that a row with the prefilled 100 also counts as untouched.
        dw_1.setStatus(nuevo, RowStatus::New);
    }
}

bool w_terminos_cobpag::wf_validar_datos() {
    if (!f_segunda())
        return f_completa("pag_term_cod", FALTA_DATO, 11613) && f_completa("pag_term_desc") && f_completa("pag_term_plazos", 11614);
    if (!f_completa("pag_cond_cod") || !f_completa("pag_cond_valor")) return false;
    if (dw_1.rowCount() && dw_1.value("suma_total") != 100) {
        showNotice({11615, "Los porcentajes de los plazos deben sumar 100."}, {}, {10077, "ERROR"});
        return false;
    }
    // Numbers only the rows that have none, by their place in the list. The due dates are worked
    // out in the order of this number.
    for (Row plazo : dw_1) if (plazo["pag_cond_nplazo"].isNull()) plazo.set("pag_cond_nplazo", plazo.number());
    return true;
}

bool w_terminos_cobpag::closequery() {
    if (!w_mantenimiento_doble::closequery()) return false;
    long primero = 0;
    QString incompletos;
    // A term without instalments has a sum of NULL. The null-safe <=> makes that a plain "not
    // 100", so the term is found; with = it would drop out of the result. If every active term is
    // complete, primero stays below 1 and the window may close.
    sqlca.select("SELECT min(pag_term_pk), group_concat(pag_term_desc ORDER BY pag_term_pk SEPARATOR ', ') FROM pag_terminos"
                 " WHERE pag_term_activo = 1 AND NOT (SELECT sum(pag_cond_valor) FROM pag_condiciones"
                 " WHERE pag_condiciones.pag_term_pk = pag_terminos.pag_term_pk) <=> 100").into(primero, incompletos);
    if (primero < 1
        || !confirmed({15713, "Estos términos de pago no se ofrecen, porque les faltan los plazos: %1.~n~n¿Desea completarlos ahora?"},
                      {incompletos})) return true;
    dw_1.retrieve({il_padre});                   // without what the user has just given up
    // The term has to be found in the list of the first tab before the second can show its
    // instalments.
    tab_1.selectTab(1);
    dw_1.scrollToRow(dw_1.find(QString("pag_term_pk = %1").arg(primero)));
    tab_1.selectTab(2);
    return false;
}

}
