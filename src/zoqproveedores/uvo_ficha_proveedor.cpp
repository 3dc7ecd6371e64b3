/*
 * Checks and stores the record of one supplier, and keeps its title in step with his name.
 * f_guardar hands saveList two parts: the checks f_correcta and f_central_compras_unico, and the
 * further work that goes with a saved record. The record is read from row 1 throughout, so a row
 * must be there before f_guardar is called.
 */
#include "zoqproveedores/uvo_ficha_proveedor.h"
#include "zoqarticulos/suppliers/nvo_proveedores.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/saving.h"
#include "zoqmultileng/nvo_multileng.h"

static constexpr long POR_BANCO = 3;
// Stands for no account, and its length is also the length that f_correcta demands of a real one.
static const QString SIN_CUENTA = QString(20, '0');

uvo_ficha_proveedor::uvo_ficha_proveedor(Container &donde, const Face &face)
    : uvo_ficha_direccion(donde, {.at = {.width = 3080, .height = 1330}, .layout = "dw_proveedor"}, "pro") {
    change(face);
    f_pagos();
    f_titulo("");
    retrieveend = [this] { f_titulo(current()["pro_nombre"]); };
    editchanged = [this](long, const QString &campo, const QString &escrito) { if (campo == "pro_nombre") f_titulo(escrito); };
}

void uvo_ficha_proveedor::f_titulo(const QString &nombre) {
    set("titulo_t.text", nombre.isEmpty() ? idioma->getitem({185, "Nuevo proveedor"})
        : idioma->getitem({180, "Ficha comercial de "}) + nombre.left(30).trimmed());
}

bool uvo_ficha_proveedor::f_guardar() {
    const auto resto = [this] {
        // Leaves one central supplier at most: if 7 is stored with the mark and 4 had it, 4 loses
        // it here.
        if (item(1, "pro_central_sn") == 1)
            sqlca.exec("UPDATE proveedores SET pro_central_sn = 0, pro_acceso = pro_acceso WHERE pro_central_sn = 1 AND pro_pk <> ?",
                       item(1, "pro_pk"));
        f_incluir_codigo_postal();
        nvo_proveedores().f_equivalencias();
    };
    // The order matters: the user is asked about replacing the central supplier only when the
    // record itself is in order.
    return saveList(*this, [this] { return f_correcta() && f_central_compras_unico(); }, resto);
}

bool uvo_ficha_proveedor::f_correcta() {
    Row ficha = row(1);
    if (ficha["pro_nombre"].text().trimmed().isEmpty()) {
        showNotSaved({474, "Escriba el nombre del proveedor."});
        return false;
    }
    if (ficha["pro_central_sn"] == 1 && ficha["pro_activo_sn"] == 0) {
        showError({11832, "Un proveedor de BAJA no puede ser central de compras."}, {}, {10076, "Atención"});
        return false;
    }
    const QString cuenta = ficha["pro_ccc"];
    // Only with this way of paying is the typed account kept and checked; with another it is
    // overwritten by SIN_CUENTA.
    if (ficha["forpa_pk"] != POR_BANCO) {
        if (cuenta != SIN_CUENTA) ficha.set("pro_ccc", SIN_CUENTA);
    } else if (ficha["pro_ccc"].isNull()) {
        return true;                             // the account isn't known yet
    } else if (cuenta.size() != SIN_CUENTA.size() || cuenta.contains(' ')) {
        showError({475, "La cuenta bancaria debe tener 20 cifras, sin espacios."}, {}, {10076, "Atención"});
        return false;
    }
    return true;
}

// Compares the stored central supplier with this record. Say 4 is stored: saving 4 with the mark
// or 7 without it passes, saving 7 with the mark asks first, and saving 4 without it is refused.
// When none is stored, 0, both marked and unmarked records pass.
bool uvo_ficha_proveedor::f_central_compras_unico() {
    const Value proveedor = item(1, "pro_pk");
    const long central = nvo_proveedores().f_dame_central_compras();
    if (item(1, "pro_central_sn") == 1)
        return !central || proveedor == central
            || confirmed({11750, "Ya hay otro proveedor marcado como central de compras. ¿Desea cambiarlo por este?"}, {},
                         {10078, "Aviso"});
    if (central && proveedor == central)
        showNotice({11751, "Este es el único proveedor marcado como central de compras. No puede quitarle la marca."}, {},
                   {10077, "ERROR"});
    return !central || proveedor != central;
}
