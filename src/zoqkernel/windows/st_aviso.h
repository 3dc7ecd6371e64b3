#pragma once
#include "values/text.h"
#include "windows/controls.h"

/// The line on which a window tells things that need no answer. They go away by themselves.
class st_aviso : public StaticText {
public:
    st_aviso(Container &donde, const Face &face) : StaticText(donde, {.visible = false, .bold = true, .color = 255}) {
        change(face);
        suyo = color();
    }

    /// Another notice meanwhile gets its full time.
    void f_aviso(const QString &texto, double segundos = 3) {
        setText(texto);
        setColor(suyo);
        setVisible(true);
        post([this, esta = ++avisos] { if (esta == avisos) f_reposo(reposo); }, segundos);
    }
    /// The same of good news, which isn't red.
    void f_hecho(const QString &texto, double segundos = 3) {
        f_aviso(texto, segundos);
        setColor(rgb(0, 128, 0));
    }
    /// Something else happened, and the notice would only confuse.
    void f_callar() { f_reposo(reposo); }
    /// What stands there while there is nothing else to tell; "" hides the line.
    void f_reposo(const QString &texto) {
        ++avisos;
        reposo = texto;
        setText(texto);
        setColor(suyo);
        setVisible(!texto.isEmpty());
    }
private:
    QString reposo = "";
    int avisos = 0, suyo = 0;                    // its colour
};
