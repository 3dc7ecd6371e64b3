#pragma once
#include "windows/control.h"
#include "windows/keys.h"
#include <functional>

/// A scanner types wherever the focus is. A window that hands all its keys on learns of codes that fell into another field, which gets back
/// what stood there:
///     long w_inventario::key(Key tecla, Modifiers) {
///         const QString codigo = lector.f_leido(tecla, focused());
///         if (codigo.isEmpty()) return 0;
class nvo_lector {
public:
    explicit nvo_lector(qsizetype mas_corto = 5) : minimo(mas_corto) {}  ///< no code is shorter
    /// The code that ends with this key; "" as a rule. One that `vale` refuses belongs where it fell, and stays there.
    QString f_leido(Key tecla, Control *donde, const std::function<bool(const QString &)> &vale = {});
    static QString f_letra(Key tecla);           ///< that it adds to a code; "" for a key that no scanner sends
private:
    const qsizetype minimo;
    Control *leyendo = nullptr;
    QString leido = "", antes_de_leer;
    qint64 ultima_tecla = 0;
};
