#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

/// The error log, errorlog.txt in the installation folder. From f_init() on every failed statement, every name that a layout lacks and
/// every event that broke off is written there by itself, once; what repeats, once an hour. When it gets long, a new file begins, and
/// errorlog.old.txt keeps the one before. So windows and services log nothing of their own: they tell the user. Only when the database
/// can't be reached, or has no room left, the user is told from here.
class nvo_error : public nvo_raiz {
public:
    void f_init();
    /// `nombre` is the place, "w_ventas->dw_ventadetalle". Statements are logged with ? in the place of their values.
    void f_error(const QString &nombre, long sqldbcode, const QString &sqlerrtext, const QString &sqlsyntax = {}, long row = 0);
};
extern Service<nvo_error> errores;
