#pragma once
#include "zoqkernel/windows/uo_contenedor.h"
#include <memory>

/// A keyboard for the finger. What is touched is typed into the box that has the focus.
class uo_teclado : public uo_contenedor {
public:
    uo_teclado(Container &donde, const Face &face = {});

    /// Tells of each touch: the key, the modifiers that are on, and the character that it stands for ("" for none). A window that does
    /// something else than typing replaces it.
    Event<void(Key, Modifiers, QString)> ue_tecla {*this};

    CommandButton &f_tecla(const QString &ps_texto) const;       ///< the key with that caption
private:
    CommandButton &poner(const Place &at, const QString &texto, int puntos);
    void modificar(int flag);

    std::vector<std::unique_ptr<CommandButton>> teclas;
    std::vector<std::pair<CommandButton *, int>> modificadores;
    int il_keyflags = 0;                         // modifiers that are on: 1 capitals, 2 Ctrl. Each stays on until it is touched again
};

/// The keyboard of a dialog that people type into, made at the end of its constructor. On touch screens it lies under everything else;
/// others have none: null.
std::unique_ptr<uo_teclado> f_teclado(Window &dialogo);

/// Digits for the finger, typed into the box that has the focus.
class uo_cifras : public uo_contenedor {
public:
    uo_cifras(Container &donde, const Face &face = {});
private:
    std::vector<std::unique_ptr<CommandButton>> teclas;
};
