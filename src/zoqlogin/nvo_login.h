#pragma once
#include "sql/where.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/texto_numerado.h"
#include <QList>
#include <QString>

/// Refuses a save after which nobody could open "Usuarios".
inline constexpr int SIN_ADMINISTRADOR = numeroDe(14275, "Después nadie podría abrir «Usuarios». Antes tiene que poder hacerlo otra persona"
                                                         " que trabaje aquí.");

/// Tells who may work here, and what he may do. A question that the database can't answer counts as no.
class nvo_login : public nvo_raiz {
public:
    long verify(const QString &pl_usu, const QString &pl_clave);                 ///< the user with this login and password; 0 for none
    bool isactive(long pl_pk);                   ///< whether a user may work in this warehouse
    Mensaje f_rechazo(long pl_usuario);          ///< why a user from verify() can't work here: the number of a text, or 0
    bool f_grant(long pl_value, const QString &ps_nombre); ///< whether a user's profile holds a permission, "arti_arti"
    /// Whether somebody is left who can log in here and open "Usuarios". A save that changes users or profiles asks this last, and is
    /// undone with SIN_ADMINISTRADOR otherwise: nobody could ever put it right.
    bool f_queda_quien_administre();
    QString f_nombre_usuario(long pl_usuario);   ///< "7 - RUIZ MORA, ANA"

    bool f_soy_almacen_central(long pl_almacen);
    QList<long> f_almacenes_usuario(long pl_usuario);
    QList<long> f_empresas_almacen(long pl_almacen);             ///< all companies while the warehouse has none of its own

    // What lists offer, in shops with several warehouses and companies:
    //     uo_almacen.f_init(nvologin->f_sus_almacenes());
    Where f_sus_almacenes(const QString &columna = "alm_pk");    ///< only warehouses in which the user works
    Where f_sus_empresas(const QString &columna = "emp_pk");     ///< only companies of this warehouse
};
extern Service<nvo_login> nvologin;
