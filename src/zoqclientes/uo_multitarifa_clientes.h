#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// The prices that a customer pays instead of the usual ones: his own for single articles, or so many percent more or less for a family.
/// The window around it saves `dw_2` with the customer.
class uo_multitarifa_clientes : public uo_contenedor {
public:
    uo_multitarifa_clientes(Container &donde, const Face &face = {});
    void f_init(const ShopKey &cliente);
    long f_insertar() override;                  ///< adds an article that the user looks for
    void f_insertar_familia();
    long f_borrar() override;

    uvo_dw_padre dw_2 {*this, {.tab = 10, .layout = "dw_tarifa_cliente", .vscroll = true}, {.ib_enter_baja = true}};
private:
    bool f_hay(const QString &columna, const Value &clave); // whether there is a price for it already, whose row becomes the current one
    Row f_nueva();
    ShopKey cliente;
};
