#pragma once
#include "windows/control.h"
#include "windows/keys.h"
#include <functional>

/// Recognises the codes of a scanner, which types wherever the focus is. A window that hands it all its keys learns of codes that fell into
/// another field, and that field gets its text back:
///     long w_inventario::key(Key tecla, Modifiers) {
///         const QString codigo = lector.f_leido(tecla, focused());
///         if (codigo.isEmpty()) return 0;
class nvo_lector {
public:
    explicit nvo_lector(qsizetype mas_corto = 5) : minimo(mas_corto) {}  ///< no code is shorter
    /// The code that ends with this key; "" while there is none. One that `vale` refuses stays in the field where it fell.
    QString f_leido(Key tecla, Control *donde, const std::function<bool(const QString &)> &vale = {});
    static QString f_letra(Key tecla);           ///< the letter that a key adds to a code; "" for a key that no scanner sends
private:
    const qsizetype minimo;
    Control *leyendo = nullptr;
    QString leido = "", antes_de_leer;
    qint64 ultima_tecla = 0;
};
