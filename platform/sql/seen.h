#pragma once
#include "values/value.h"
#include <QList>

/// What a user has seen of something stored that he is about to change. It is kept with what the window shows, and the save asks first of
/// all whether it is still so:
///     visto = Seen("SELECT frp_fecha, frp_importe FROM frp_factura_proveedor WHERE frp_pk = ?", {factura});   // then read and show it
///     sqlca.save([&] { return visto.unchanged() ? f_escribir() : FACTURA_CAMBIADA; });
/// The statement gives what he decides by and nothing else: for a print mark or a stock nobody has to begin again. Its outer FROM names
/// what is about to change, in the order in which it is locked; what hangs on that stands in subselects, which lock nothing.
class Seen {
public:
    Seen() = default;                            ///< of something new: nobody else can have changed it
    Seen(const QString &select, const QList<Value> &values);
    /// Whether it would be read like this now. In a save nobody else changes it until that ends. Outside of one it is also false while the
    /// server is away: ask sqlca.connected() then.
    bool unchanged() const;
private:
    QList<QList<Value>> read(const char *end) const;
    QString statement;
    QList<Value> bound;
    QList<QList<Value>> rows;
};
