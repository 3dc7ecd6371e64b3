#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QList>
#include <QString>

/// Who may work here, and what he may do. A question that the database can't answer counts as no.
class nvo_login : public nvo_raiz {
public:
    long verify(const QString &pl_usu, const QString &pl_clave);                 ///< the user whom login and password fit; 0 none
    bool isactive(long pl_pk);                   ///< he may work in this warehouse
    bool f_grant(long pl_value, const QString &ps_nombre);                       ///< his profile holds the permission, "arti_arti"
    bool f_puede_lo_de(long pl_value, long pl_otro);             ///< he holds every permission of the other one
    QString f_nombre_usuario(long pl_usuario);   ///< "7 - RUIZ MORA, ANA"

    bool f_soy_almacen_central(long pl_almacen);
    QList<long> f_almacenes_usuario(long pl_usuario);            ///< filter.add("alm_pk IN (?)", nvologin->f_almacenes_usuario(gv_key))
    QList<long> f_empresas_almacen(long pl_almacen);
};
extern Service<nvo_login> nvologin;
