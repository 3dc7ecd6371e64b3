/*
 * Maintains countries on one tab and their provinces on the other, over a base window that does
 * the listing and saving. Both tabs work through dw_1, so the methods ask f_segunda() which of the
 * two is meant and pick the column or message accordingly. Deleting first looks for uses in other
 * tables, while postcodes are put right when saving.
 */
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/windows/w_mantenimiento_doble.h"

/// The countries and their provinces. One that stands in somebody's address can't be deleted.
class w_mantenimiento_geografico : public w_mantenimiento_doble {
public:
    w_mantenimiento_geografico() : w_mantenimiento_doble("dw_lista_paises", "dw_lista_provincias", "pais_pk", "pais_desc") {
        change({.height = 2440, .title = "Mantenimientos geográficos", .tag = "I:11798#"});
        dw_1.change({.at = {.height = 2028}});
        tabpage_1.change({.text = "País", .tag = "I:10263#"});
        tabpage_2.change({.text = "Provincia", .tag = "I:10192#"});
        for (Control *boton : std::initializer_list<Control *> {&cb_insertar, &cb_eliminar, &cb_guardar, &pb_1})
            boton->change({.at = {.y = 2180}});
    }
    bool wf_validar_datos() override { return f_completa(f_segunda() ? "prov_desc" : "pais_desc", FALTA_DATO, 10375); }
    void open() override;
    long wf_borrar() override;
    void wf_guardar_ademas() override;
private:
    // Converting to a number first makes the search a plain numeric comparison, such as "pais_pk =
    // 34", whatever text was passed.
    void f_ir(const QString &columna, const QString &valor) {
        dw_1.scrollToRow(dw_1.find(columna + " = " + QString::number(toLong(valor))));
    }
};

static const Opens<w_mantenimiento_geografico> opens {"w_mantenimiento_geografico"};

/// Opened with a country and any second text it shows the provinces of that country; with country, province and a third text, that
/// province.
void w_mantenimiento_geografico::open() {
    w_raiz::open();
    // With no countries yet, the window begins with a new row to fill in.
    if (!dw_1.retrieve()) wf_insertar();
    const auto *dado = parameter().as<str_parametros_ventana>();
    if (!dado || dado->parametro.size() < 2 || dado->parametro.size() > 3) return;
    // The order matters: the country has to be the current row before the tab changes, because the
    // provinces shown are those of that country. Only then can the province be looked up in dw_1.
    f_ir("pais_pk", dado->parametro[0]);
    tab_1.selectTab(2);
    if (dado->parametro.size() == 3) f_ir("prov_pk", dado->parametro[1]);
}

/// A deleted province is taken out of the postcodes, too.
void w_mantenimiento_geografico::wf_guardar_ademas() {
    // The outer join leaves provincia.prov_pk NULL where the province is gone, so a postcode with
    // province 7 loses it once there is no row 7. Nothing has to remember which provinces were
    // deleted.
    sqlca.exec("UPDATE cp LEFT JOIN provincia USING (prov_pk) SET cp.prov_pk = NULL WHERE cp.prov_pk > 0 AND provincia.prov_pk IS NULL");
}

long w_mantenimiento_geografico::wf_borrar() {
    if (dw_1.currentRow() < 1 || !confirmed({10093, "¿Desea eliminar el elemento elegido?"})) return 0;
    const QString columna = f_segunda() ? "prov_pk" : "pais_pk";
    // Each of these tables is searched by the same column name, pais_pk or prov_pk; a table added
    // here must have both.
    QStringList tablas {"clientes", "proveedores", "usuarios", "dp_dirpostal"};
    // A country is also in use as long as it has provinces, so these have to go first.
    if (!f_segunda()) tablas << "provincia";
    for (const QString &tabla : tablas) {
        if (!inUse(tabla, columna, dw_1.current()[columna])) continue;
        showNotice(f_segunda() ? numeroDe(11871, "No se puede eliminar esta provincia porque se está usando.")
                   : numeroDe(11870, "No se puede eliminar este país porque se está usando."), {}, {10077, "ERROR"});
        // Differs from the 0 above, which stands for no current row or a declined question.
        return -1;
    }
    return w_mantenimiento_simple::wf_borrar();
}
