/*
 * Shows the banks in a list and edits one of them in a form beside it. The base class keeps the
 * chosen key in il_clave, f_mostrar loads that bank, and wf_guardar checks and stores it.
 */
#include "zoqkernel/messages.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/windows/w_fichas.h"

/// The banks that take the card payments, with their commission. None is deleted: sales name them.
class w_bancos : public w_fichas {
public:
    w_bancos();
    long key(Key tecla, Modifiers) override;
    // acceptText comes first, since it takes over the field still being typed in; changedCount
    // would miss that otherwise. A value that is refused also counts as pending.
    bool wf_cambios_pendientes() override { return !dw_ficha.acceptText() || dw_ficha.changedCount() > 0; }
    bool wf_guardar() override;
protected:
    // Without a bank for the key an empty row is added, so that wf_guardar has a row 1 to read.
    void f_mostrar() override { if (!dw_ficha.retrieve({}, Where().add("banco_pk = ?", il_clave))) dw_ficha.insertRow(); }
};

static const Opens<w_bancos> opens {"w_bancos"};

w_bancos::w_bancos() : w_fichas("banco_pk") {
    change({.width = 2779, .height = 1060, .title = "Bancos", .tag = "I:124#"});
    dw_lista.change({.at = {23, 28, 919, 908}, .layout = "dw_listabancos"});
    dw_ficha.change({.at = {974, 28, 1755, 760}, .layout = "dw_banco"});
    cb_nueva.change({.at = {974, 828, 560, 108}, .text = "F1 - Nuevo", .tag = "I:10617#"});
    cb_guardar.change({.at = {1572, 828, 560, 108}, .text = "F2 - Guardar", .tag = "I:10618#"});
    cb_salir.change({.at = {2169, 828, 560, 108}, .text = "ESC - Cancelar", .tag = "I:10619#"});
}

long w_bancos::key(Key tecla, Modifiers) {
    if (tecla == Key::F1) cb_nueva.clicked();
    else if (tecla == Key::F2) cb_guardar.clicked();
    else return 0;
    return 1;
}

bool w_bancos::wf_guardar() {
    // Both fields are checked, but only one message appears, the one about the name first. An
    // account written in groups with spaces is refused.
    const auto vale = [this] {
        const QString nombre = dw_ficha.item(1, "banco_desc");
        const QString cuenta = dw_ficha.item(1, "banco_cta");
        const bool con_nombre = !nombre.trimmed().isEmpty();
        const bool completa = cuenta.size() == 20 && !cuenta.contains(' ');
        if (!con_nombre) showNotSaved({477, "Escriba el nombre del banco."});
        else if (!completa) showError({475, "La cuenta bancaria debe tener 20 cifras, sin espacios."}, {}, {10076, "Atención"});
        return con_nombre && completa;
    };
    if (!saveList(dw_ficha, vale)) return false;
    f_guardado();
    return true;
}
