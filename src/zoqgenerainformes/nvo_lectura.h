#pragma once
#include "sql/connection.h"
#include "zoqkernel/nvo_raiz.h"
#include <QMap>
#include <QStringList>

/// Where the owner's own questions run: a connection that only reads, of a database user who sees the shop through views without its
/// passwords. On a server where the shop may make no users it is the shop's own, and tables with passwords can't be asked.
class nvo_lectura : public nvo_raiz {
public:
    nvo_lectura();
    ~nvo_lectura() override;
    bool f_abrir();                              ///< to call before each question; false when the server can't be reached

    Connection conexion;
    QStringList ocultas;                         ///< tables and databases that no question may name
    QStringList f_sin_ofrecer() const { return QStringList {"usuarios"} + ocultas; }             ///< the view `empleados` takes its place
};
extern Service<nvo_lectura> lectura;

/// What is summed in the views that tell of sales in plain words.
extern const QMap<QString, QStringList> sumas;
