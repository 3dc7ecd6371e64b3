#include "zoqarticulos/completar_tallas.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"
#include "zoqmultialmacen/nvo_multialmacen.h"

/// The warehouses, that is the shops of the business, with the numbers that each till's zoqtpv.ini wants. None is deleted: whatever was
/// sold or counted there names it.
class w_mantenimiento_almacenes : public w_mantenimiento_simple {
public:
    w_mantenimiento_almacenes();
    bool wf_guardar() override;                  ///< a new warehouse gets all sizes, with nothing in stock, and its first register
};

static const Opens<w_mantenimiento_almacenes> opens {"w_mantenimiento_almacenes"};

w_mantenimiento_almacenes::w_mantenimiento_almacenes() {
    change({.width = 2770, .height = 1620, .title = "Mantenimiento de almacenes", .tag = "I:11652#"});
    dw_1.change({.at = {.width = 2674, .height = 1292}, .layout = "dw_mantenimiento_multialmacen"});
    cb_insertar.change({.at = {.y = 1352}, .text = "&Añadir", .tag = "I:11656#"});
    cb_eliminar.setVisible(false);
    cb_guardar.change({.at = {443, 1352}});
    pb_1.change({.at = {2290, 1352}});
    f_preguntar_al_salir();
}

bool w_mantenimiento_almacenes::wf_guardar() {
    QList<long> nuevos;
    long primera_caja = 0;
    const auto vale = [&] {
        if (!f_completa("alm_nombre")) return false;
        for (const Row almacen : dw_1) if (dw_1.status(almacen.number()) == RowStatus::NewChanged) nuevos << almacen.number();
        if (!nuevos.isEmpty()) primera_caja = indices->f_get_pk("cajas", nuevos.size());
        if (primera_caja < 0) showUnsaved();
        return primera_caja >= 0;
    };
    const auto resto = [&] {
        for (int i = 0; i < nuevos.size(); i++) {
            const Value almacen = dw_1.item(nuevos[i], "alm_pk");
            sqlca.exec("INSERT INTO emp_alm (emp_pk, alm_pk) SELECT min(emp_pk), ? FROM empresa HAVING count(*) = 1", almacen);
            sqlca.exec("INSERT INTO cajas (caja_pk, caja_desc, caja_alm) VALUES (?, ?, ?)", primera_caja + i,
                       QString("CAJA %1").arg(primera_caja + i), almacen);
        }
    };
    if (!f_quitar_vacias() || !saveList(dw_1, vale, resto)) return false;
    if (nuevos.isEmpty()) return true;
    const bool sin_base_propia = std::ranges::any_of(nuevos, [&](long fila) {
        return dw_1.item(fila, "alm_pk") >= TOPE_CON_BASE_PROPIA;
    });
    if (porTallas()) completarTallas(sqlca, gi_almacen, Tallas::Faltan);
    dw_1.retrieve();                             // read anew, with the first registers of new warehouses
    dw_1.scrollToRow(dw_1.rowCount());
    if (sin_base_propia) showNotice(SIN_BASE_PROPIA);
    return true;
}
