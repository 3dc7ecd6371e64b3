/*
 * Edits a company together with its address and the warehouses ticked for it. f_mostrar loads the
 * three parts and remembers the ticks in almacenes_antes, which later tells whether the warehouses
 * have changed. Saving hands two steps to saveList: vale checks the data and links the address to
 * the company, resto writes the address and the warehouses.
 */
#include "zoq_empresa/w_mnt_empresa.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/saving.h"

static const Opens<w_mnt_empresa> opens {"w_mnt_empresa"};

w_mnt_empresa::w_mnt_empresa() : w_fichas("emp_pk") {
    change({.width = 3804, .height = 1950, .title = "Mantenimiento de Empresa", .tag = "I:10168#"});
    dw_lista.change({.at = {27, 24, 1030, 1620}, .layout = "dw_lista_empresas"});
    dw_ficha.change({.at = {1085, 24, 2660, 880}, .layout = "dw_ficha_empresa"});
    cb_nueva.change({.at = {1085, 1684, 600, 112}, .text = "Nueva empresa", .tag = "I:11660#"});
    cb_guardar.change({.at = {2820, 1684, 430, 112}});
    cb_salir.change({.at = {3275, 1684, 430, 112}});
    cb_nueva.setVisible(on(VARIAS_EMPRESAS));
    dw_almacenes.setVisible(on(VARIOS_ALMACENES));
}

void w_mnt_empresa::f_mostrar() {
    if (!dw_ficha.retrieve({}, Where().add("emp_pk = ?", il_clave))) dw_ficha.insertRow();
    // The address is looked up by the dp_pk of the company, so the company has to be loaded first.
    // Either part gets an empty row when nothing is found, because the other methods read row 1.
    if (!dw_direccion.retrieve({}, Where().add("dp_pk = ?", dw_ficha.item(1, "dp_pk")))) dw_direccion.insertRow();
    dw_almacenes.retrieve({il_clave});
    almacenes_antes = f_almacenes();
}

QList<long> w_mnt_empresa::f_almacenes() const {
    QList<long> elegidos;
    for (long fila = 1; fila <= dw_almacenes.rowCount(); fila++)
        if (dw_almacenes.item(fila, "elegido") == 1) elegidos << dw_almacenes.item(fila, "alm_pk").toLong();
    return elegidos;
}

/// The highest number of a series, "fact" or "abo", when the next one that has been typed would repeat it or one before it; otherwise 0.
long w_mnt_empresa::f_repetido(const QString &serie) const {
    const auto columna = [&](const char *parte) { return "emp_" + serie + parte; };
    const auto ahora = [&](const char *parte) { return dw_ficha.item(1, columna(parte)); };
    // Compares the loaded value with the one on screen, as text.
    const auto igual = [&](const char *parte) { return dw_ficha.original(1, columna(parte)).text() == ahora(parte).text(); };
    // An untouched series is not checked, so other data of the company can be saved whatever its
    // counter says.
    if (igual("_pre") && igual("_num") && igual("_suf")) return 0;
    // The highest number is looked up for the prefix and suffix as typed now. If that is 120, a
    // counter of 120 is refused and 120 is returned; 121 passes and gives 0.
    const long ultimo = nvo_fac().f_ultimo_numero(dw_ficha.item(1, "emp_pk").toLong(), ahora("_pre"), ahora("_suf"));
    return ahora("_num") > ultimo ? 0 : ultimo;
}

/// Whether invoices and credit notes would get the same numbers.
bool w_mnt_empresa::f_misma_serie() const {
    const auto igual = [this](const char *factura, const char *abono) {
        const auto texto = [this](const char *columna) { return dw_ficha.item(1, columna).text().trimmed(); };
        return texto(factura).compare(texto(abono), Qt::CaseInsensitive) == 0;
    };
    // Prefix and suffix must both match for a clash, regardless of case and outer spaces: "A" and
    // " a " are the same. The counters play no part, since one series could reach the numbers of
    // the other later.
    return igual("emp_fact_pre", "emp_abo_pre") && igual("emp_fact_suf", "emp_abo_suf");
}

bool w_mnt_empresa::wf_cambios_pendientes() {
    // acceptText takes over what is still being typed, so it must run before the changes are
    // counted; input that is refused counts as pending. Ticks are compared with almacenes_antes,
    // so ticking a warehouse and unticking it again leaves nothing to save.
    return !dw_ficha.acceptText() || !dw_direccion.acceptText() || !dw_almacenes.acceptText()
        || dw_ficha.changedCount() + dw_direccion.changedCount() > 0 || f_almacenes() != almacenes_antes;
}

bool w_mnt_empresa::wf_guardar() {
    const auto vale = [this] {
        const Row empresa = dw_ficha.row(1);
        // Holds the number of the first message that applies; the user is told of one problem at a
        // time.
        int falta = 0;
        if (empresa["emp_desc"].text().trimmed().isEmpty()) falta = numeroDe(11994, "Escriba la razón social de la empresa.");
        else if (!(empresa["emp_fact_num"] > 0)) falta = numeroDe(11420, "Escriba el contador de facturas.");
        else if (!(empresa["emp_abo_num"] > 0)) falta = numeroDe(11421, "Escriba el contador de abonos.");
        else if (f_misma_serie()) falta = numeroDe(15771, "Las facturas y los abonos tendrían los mismos números. Cambie el prefijo o el"
                                                          " sufijo de unas u otros.");
        // The used numbers are looked up only once the fields are complete. If both series repeat
        // a number, the invoices are reported first.
        const long factura = falta ? 0 : f_repetido("fact");
        const long abono = falta ? 0 : f_repetido("abo");
        if (falta) showWarning(falta);
        else if (factura || abono)
            showWarning(factura ? numeroDe(14404, "El contador de facturas tiene que ser mayor que %1, el último número utilizado.")
                        : numeroDe(14405, "El contador de abonos tiene que ser mayor que %1, el último número utilizado."),
                        {QString::number(factura ? factura : abono)});
        else if (!indices->giveKeys(dw_direccion)) showUnsaved();
        else {
            // The address has its key by now, and the company takes it over. The comparison keeps
            // a company whose address key is the same from being marked as changed.
            if (empresa["dp_pk"] != dw_direccion.item(1, "dp_pk")) dw_ficha.setItem(1, "dp_pk", dw_direccion.item(1, "dp_pk"));
            return true;
        }
        return false;
    };
    const auto resto = [this] {
        dw_direccion.update();
        dw_direccion.f_incluir_codigo_postal();
        // Unchanged ticks leave the rows of emp_alm, and with them their time, as they are.
        if (f_almacenes() == almacenes_antes) return;
        // The company's warehouses are all written anew: another shop takes over the whole list, by the time of its rows.
        const Value empresa = dw_ficha.item(1, "emp_pk");
        sqlca.exec("DELETE FROM emp_alm WHERE emp_pk = ?", empresa);
        for (const long almacen : f_almacenes()) sqlca.exec("INSERT INTO emp_alm (emp_pk, alm_pk) VALUES (?, ?)", empresa, almacen);
    };
    // saveList is given only the company's own control, so the text still being typed in the
    // address is taken over here; if it is refused, nothing is saved.
    if (!dw_direccion.acceptText() || !saveList(dw_ficha, vale, resto)) return false;
    f_guardado();
    return true;
}
