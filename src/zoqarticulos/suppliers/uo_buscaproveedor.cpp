/*
 * Looks up a supplier each time the code changes and shows the name, or a message in its place.
 * The result stays in il_proveedor and is_razonsocial, from which the getters and the list filter
 * answer. The modified event is posted separately, when an entry is finished or a search has
 * chosen somebody.
 */
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "sql/connection.h"
#include "values/text.h"
#include "windows/window.h"
#include "zoqkernel/messages.h"
#include "zoqmultileng/nvo_multileng.h"

uo_buscaproveedor::uo_buscaproveedor(Container &donde, const Face &face) : uo_contenedor(donde, {.at = {.width = 1780, .height = 108}}) {
    change(face);
    st_1.change({.align = face.align});
    sle_codigo.changed = [this] { f_buscar(); };
    sle_codigo.modified = [this] {
        if (sle_codigo.hasFocus()) sle_codigo.selectAll();       // the next code replaces this one
        modified.post();
    };
    cb_buscar.clicked = [this] { if (init(ask("w_buscaproveedor").number())) modified.post(); };
    // Run once with the empty box, so that the hint to type a code or press F6 shows from the
    // start.
    f_buscar();
}

bool uo_buscaproveedor::init(long pl_codigo) {
    // Set before the text, because f_buscar accepts a withdrawn supplier only if its key equals
    // il_dado.
    il_dado = pl_codigo;
    if (pl_codigo > 0) sle_codigo.setText(QString::number(pl_codigo));
    return pl_codigo > 0;
}

long uo_buscaproveedor::f_buscado() const {
    constexpr long nadie = -1;                   // no supplier has this number, while 0 stands for goods from another warehouse
    if (sle_codigo.text().trimmed().isEmpty()) return 0;
    return il_proveedor ? il_proveedor : nadie;
}

Where uo_buscaproveedor::f_filtro(const QString &condicion) const {
    const long buscado = f_buscado();
    // Code 57, if found, filters by 57; an unknown code filters by -1, which matches no row; an
    // empty box gives no condition.
    return buscado ? Where().add(condicion, buscado) : Where();
}

void uo_buscaproveedor::f_buscar() {
    const long codigo = toLong(sle_codigo.text());
    const Selected hallado = sqlca.select("SELECT pro_nombre FROM proveedores WHERE pro_pk = ?"
                                         " AND (pro_activo_sn = 1 OR pro_pk = ?)", codigo, il_dado);
    // A code that isn't found leaves 0 here, so the key never belongs to an earlier entry.
    il_proveedor = hallado.status() == SqlDone ? codigo : 0;
    is_razonsocial = il_proveedor ? hallado[0].text() : "";
    const auto nadie = [&] {
        return sle_codigo.text().isEmpty() ? Mensaje {211, "Introduzca código o busque con F6"} : falta({250, "No se ha encontrado"});
    };
    sle_razonsocial.setText(il_proveedor ? is_razonsocial : idioma->getitem(nadie()));
}
