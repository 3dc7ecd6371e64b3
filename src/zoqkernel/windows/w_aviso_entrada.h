#pragma once
#include "values/text.h"
#include "zoqkernel/windows/w_raiz.h"

/// A notice for somebody who has just logged in, with a button that leads to its subject.
class w_aviso_entrada : public w_raiz {
public:
    /// A scan means a sale: the counter gets the code from its first character on, and comes to the front. So it does for its own keys, F1
    /// to F12.
    long key(Key tecla, Modifiers con) override {
        Window *venta = opened("w_ventas");
        const QString letra = f_letra(tecla);
        const bool orden = tecla >= Key::F1 && tecla <= Key::F12;
        if (!venta || (!orden && (letra.isEmpty() || isDown(Key::Ctrl)))) return 0;
        venta->toFront();
        venta->type(tecla, letra, con);
        return 1;
    }

    StaticText    st_1 {*this, {.at = {40, 16, 1310, 244}, .wrap = true}};
    CommandButton cb_1 {*this, {.at = {40, 268, 440, 100}, .text = "Ir ahora", .tag = "I:10654#", .tab = 10}};
    CommandButton cb_2 {*this, {.at = {910, 268, 440, 100}, .text = "Cerrar", .tag = "I:322#", .tab = 20, .isCancel = true}};
protected:
    explicit w_aviso_entrada(int color_fondo) {
        change({.width = 1400, .height = 420, .kind = Kind::Sheet, .titleBar = false, .controlMenu = false, .minimise = false,
                .maximise = false, .centred = false, .background = color_fondo});
        cb_2.clicked = [this] { leave(); };
    }
private:
    static QString f_letra(Key tecla) {          // "" for a key that begins no code
        if (tecla >= Key::Pad0 && tecla <= Key::Pad9) return QChar('0' + int(tecla) - int(Key::Pad0));
        if ((tecla >= Key::D0 && tecla <= Key::D9) || (tecla >= Key::A && tecla <= Key::Z)) return QChar(int(tecla));
        if (tecla == Key::Minus) return "-";
        return tecla == Key::Period ? "." : "";
    }
};
