#pragma once
#include <QString>

/// Brings names and addresses of customers and suppliers into the accounting package's own table subcta.dbf, where their accounts are there
/// already. 0, or the number of the text that says why not.
long f_actualizar_subcuentas(const QString &carpeta);
