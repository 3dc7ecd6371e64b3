#pragma once
#include "sql/where.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"

/// A customer as sales need him; false when none was found.
struct str_cliente {
    long cli_pk = 0, cli_alm = 0;
    QString cli_razonsocial = "";                ///< "ANA RUIZ MORA"
    bool cli_recargo = false;                    ///< pays the equivalence surcharge
    long forma_pago = 0, termino_pago = 0;       ///< 0 where he has none of his own
    explicit operator bool() const { return cli_pk > 0; }
};

/// Somebody whom the shop knows, and not the walk-in customer, who is number 1 everywhere.
inline bool registrado(const ShopKey &cliente) { return cliente.pk > 1; }

/// The customers of the shop.
class nvo_clientes : public nvo_raiz {
public:
    nvo_clientes();                              ///< from then on this warehouse has its walk-in customer

    Where f_visibles();                          ///< whom the user may see: with setting VARIOS_ALMACENES only customers of his warehouses
    str_cliente init(const QString &ps_codigo);                  ///< one of these who is active
    QString f_nombre_cliente(const ShopKey &cliente);            ///< "Ruiz Mora, Ana"; "" for none
    bool f_cliente_tiene_recargo(const ShopKey &cliente);        ///< he pays the equivalence surcharge
};
extern Service<nvo_clientes> gnvo_clientes;
