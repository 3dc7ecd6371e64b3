#pragma once
#include "sql/where.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// A customer by his code, typed or searched, with his name beside it. Where it is narrow the name stands below, and the caption is left to
/// the window. An empty box stands for nobody in particular: at the counter that is the walk-in customer.
class uo_buscacliente : public uo_contenedor {
public:
    uo_buscacliente(Container &donde, const Face &face = {});

    bool init(const QString &ps_cliente);        ///< shows the customer of a code; "" changes nothing
    void reset() { sle_codigo.setText(""); }
    /// The condition by which a list shows what belongs to the customer: f_filtro("cli_pk = ? AND cli_alm = ?"). An empty box adds nothing;
    /// with a code that isn't found the list is empty.
    Where f_filtro(const QString &condicion) const;
    Event<void()> ue_keyup {*this};              ///< the user has typed or chosen another customer, or none
    Event<void()> ue_cliente_creado {*this};     ///< follows ue_keyup when the customer is new
    bool ib_estoy_en_venta = false;              ///< the box belongs to the counter

    long il_cliente = 0, il_almacen = 0;         ///< the customer's key; 0: none
    QString is_razonsocial = "";                 ///< his name as it is shown
    str_cliente invo_clientes;                   ///< what else is known of the customer

    StaticText     st_1            {*this, {.at = {0, 20, 265, 68}, .text = "Cliente:", .tag = "I:10366#"}};
    SingleLineEdit sle_codigo      {*this, {.at = {265, 8, 270, 92}, .limit = 10, .tab = 10}};
    PictureButton  cb_buscar       {*this, {.at = {549, 4, 210, 100}, .text = "F6", .bold = true, .focusable = false,
                                            .picture = "recursos\\buscar.gif"}};
    StaticText     sle_razonsocial {*this, {.at = {773, 8, 950, 92}, .border = Border::Box}};
    CommandButton  cb_1            {*this, {.at = {1737, 4, 290, 100}, .text = "&Nuevo", .tag = "I:10120#", .focusable = false}};
private:
    void f_buscar();
    bool f_elegido(const QString &ps_cliente);
};
