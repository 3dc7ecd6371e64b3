#pragma once
#include "datawindow/datastore.h"
#include <optional>

/// A report over the shop's data, retrieved on the connection that only reads. Its functions answer why they failed, in words for the user;
/// "" when he has stopped the query himself.
class nvo_informe : public DataStore {
public:
    using Fallo = std::optional<QString>;        // none: done

    Fallo f_de_consulta(const QString &sql);     ///< a grid over a query
    Fallo f_de_fichero(const QString &fichero);  ///< the text of a layout
    Fallo f_recuperar(const QStringList &argumentos = {});
private:
    Fallo f_crear(const std::function<QString()> &crear);
    QString f_prohibida(DataStore &de);
    void f_vestir();
    bool rejilla = false;
};
