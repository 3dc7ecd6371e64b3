#pragma once
#include "sql/connection.h"
#include "zoqkernel/nvo_raiz.h"
#include <QMap>
#include <QStringList>

/// The connection for the owner's own queries. It only reads, as a database user who sees the shop through views without its passwords. On
/// a server where the shop may make no users it is the shop's own user, and tables with passwords can't be asked.
class nvo_lectura : public nvo_raiz {
public:
    nvo_lectura();
    ~nvo_lectura() override;
    bool f_abrir();                              ///< to be called before each query; false when the server can't be reached

    Connection conexion;
    QStringList ocultas;                         ///< tables and databases that no query may name
    QStringList f_sin_ofrecer() const { return QStringList {"usuarios"} + ocultas; }             ///< the view `empleados` takes its place
};
extern Service<nvo_lectura> lectura;

/// Views that tell of sales in plain words, each with the columns that are summed in queries.
extern const QMap<QString, QStringList> sumas;
