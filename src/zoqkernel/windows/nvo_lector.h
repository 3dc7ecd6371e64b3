#pragma once
#include "windows/control.h"
#include "windows/keys.h"
#include <functional>

inline constexpr int CODIGO_MAS_CORTO = 5;       // characters of a code: the counter takes what is shorter for a quantity

/// A window in which goods are scanned one after the other. It gets each code, wherever the focus is. A box for text keeps what is scanned
/// into it, unless the window says otherwise. A number, a date, a choice or a button never does: it is as it was before.
///     class w_casarpedido : public w_raiz, public ConLector {
///         void f_leido(const QString &codigo) override;
class ConLector {
public:
    virtual ~ConLector() = default;
    virtual void f_leido(const QString &codigo) = 0;
    virtual bool f_se_queda(const QString &) { return true; }    ///< whether the box for text with the focus keeps this code
};

/// Recognises the codes of a scanner, which types wherever the focus is. It has to hear of all keys of a window, and gives the field into
/// which a code fell its text back. w_raiz has one for all windows; the counter, which sells what is scanned, has its own.
class nvo_lector {
public:
    /// The code that ends with this key; "" while there is none. One that `vale` refuses stays in the field where it fell.
    QString f_leido(Key tecla, Control *donde, const std::function<bool(const QString &)> &vale);
private:
    struct Campo { Control *donde = nullptr; QString texto; int elegida = 0; };
    static Campo f_mirar(Control *donde);
    static void f_devolver(const Campo &antes);
    Campo antes;                                 // the field as it was when the code began
    qint64 empezado = 0;
};
