#pragma once
#include "sql/where.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// An active supplier by his code, typed or searched, with his name beside it.
class uo_buscaproveedor : public uo_contenedor {
public:
    uo_buscaproveedor(Container &donde, const Face &face = {});

    bool init(long pl_codigo);                   ///< shows a supplier, also when he has been withdrawn
    void reset() { sle_codigo.setText(""); }
    long get_pk() const { return il_proveedor; } ///< the supplier's key; 0: none
    long f_buscado() const;                      ///< whose goods a list shows: 0 everybody's, below 0 nobody's, where a code isn't found
    /// The condition by which a list shows what belongs to the supplier: f_filtro("pedidos_cab.pro_pk = ?"). An empty box adds nothing;
    /// with a code that isn't found the list is empty.
    Where f_filtro(const QString &condicion) const;
    QString get_nombre() const { return is_razonsocial; }
    Event<void()> modified {*this};              ///< the user has typed or chosen another supplier, or none

    StaticText     st_1            {*this, {.at = {0, 20, 302, 68}, .text = "Proveedor:", .tag = "I:10310#"}};
    SingleLineEdit sle_codigo      {*this, {.at = {312, 8, 230, 92}, .limit = 9, .tab = 10}};
    PictureButton  cb_buscar       {*this, {.at = {556, 4, 210, 100}, .text = "F6", .bold = true, .focusable = false,
                                            .picture = "recursos\\buscar.gif"}};
    StaticText     sle_razonsocial {*this, {.at = {780, 8, 987, 92}, .border = Border::Box}};
private:
    void f_buscar();
    long il_proveedor = 0, il_dado = 0;
    QString is_razonsocial = "";
};
