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

/// Whether the shop knows a customer by name: number 1 is the walk-in customer everywhere.
inline bool registrado(const ShopKey &cliente) { return cliente.pk > 1; }

/// The customers of the shop.
class nvo_clientes : public nvo_raiz {
public:
    nvo_clientes();                              ///< makes the walk-in customer of this warehouse where he is missing

    Where f_visibles(); ///< the customers whom the user may see: with setting VARIOS_ALMACENES only those of his warehouses
    Where f_palabras(const QString &ps_texto);   ///< customers who have each of its words in their name or remarks
    str_cliente init(const QString &ps_codigo);                  ///< an active customer whom the user may see, by his code
    QString f_nombre_cliente(const ShopKey &cliente);            ///< "Ruiz Mora, Ana"; "" for none
    bool f_cliente_tiene_recargo(const ShopKey &cliente);        ///< whether he pays the equivalence surcharge
};
extern Service<nvo_clientes> gnvo_clientes;
