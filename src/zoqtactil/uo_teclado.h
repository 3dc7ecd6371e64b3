#pragma once
#include "zoqkernel/windows/uo_contenedor.h"
#include <memory>

/// A keyboard for the finger. What is touched is typed into the box that has the focus.
class uo_teclado : public uo_contenedor {
public:
    uo_teclado(Container &donde, const Face &face = {});

    /// Each touch: the key, the modifiers that are on, and the character it stands for ("" for none). A window that does something else
    /// than typing replaces it.
    Event<void(Key, Modifiers, QString)> ue_tecla {*this};

    CommandButton &f_tecla(const QString &ps_texto) const;       ///< by its caption
private:
    CommandButton &poner(const Place &at, const QString &texto, int puntos);
    void modificar(int flag);

    std::vector<std::unique_ptr<CommandButton>> teclas;
    std::vector<std::pair<CommandButton *, int>> modificadores;
    int il_keyflags = 0;                         // 1 capitals, 2 Ctrl; each stays on until it is touched again
};

/// Ends the constructor of a dialog that people type into: on touch screens it gets a keyboard under everything else. Null on others.
std::unique_ptr<uo_teclado> f_teclado(Window &dialogo);

/// Only digits, for the finger: they are typed into the box that has the focus.
class uo_cifras : public uo_contenedor {
public:
    uo_cifras(Container &donde, const Face &face = {});
private:
    std::vector<std::unique_ptr<CommandButton>> teclas;
};
