#pragma once
#include "sql/where.h"
#include "zoqkernel/nvo_raiz.h"
#include <QList>
#include <QString>

/// Who may work here, and what he may do. A question that the database can't answer counts as no.
class nvo_login : public nvo_raiz {
public:
    long verify(const QString &pl_usu, const QString &pl_clave);                 ///< the user whom login and password fit; 0 none
    bool isactive(long pl_pk);                   ///< he may work in this warehouse
    long f_rechazo(long pl_usuario);             ///< why whom verify() gave can't work here: a text, or 0
    bool f_grant(long pl_value, const QString &ps_nombre);                       ///< his profile holds the permission, "arti_arti"
    bool f_puede_lo_de(long pl_value, long pl_otro);             ///< he holds every permission of the other one
    QString f_nombre_usuario(long pl_usuario);   ///< "7 - RUIZ MORA, ANA"

    bool f_soy_almacen_central(long pl_almacen);
    QList<long> f_almacenes_usuario(long pl_usuario);
    QList<long> f_empresas_almacen(long pl_almacen);

    // What lists offer, in shops with several warehouses and companies:
    //     uo_almacen.f_init(nvologin->f_sus_almacenes());
    Where f_sus_almacenes(const QString &columna = "alm_pk");    ///< only those in which the user works
    Where f_sus_empresas(const QString &columna = "emp_pk");     ///< only those of this warehouse
};
extern Service<nvo_login> nvologin;
