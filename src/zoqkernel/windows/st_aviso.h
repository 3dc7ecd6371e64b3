#pragma once
#include "values/text.h"
#include "windows/controls.h"

/// The line on which a window shows notices that need no answer. They disappear by themselves.
class st_aviso : public StaticText {
public:
    st_aviso(Container &donde, const Face &face) : StaticText(donde, {.visible = false, .bold = true, .color = 255}) {
        change(face);
        color_propio = color();
    }

    /// Shows a notice for some seconds; one that comes meanwhile gets its full time.
    void f_aviso(const QString &texto, double segundos = 3) {
        setText(texto);
        setColor(color_propio);
        setVisible(true);
        post([this, este_aviso = ++avisos] { if (este_aviso == avisos) f_reposo(reposo); }, segundos);
    }
    /// Shows good news in the same way, in green.
    void f_hecho(const QString &texto, double segundos = 3) {
        f_aviso(texto, segundos);
        setColor(rgb(0, 128, 0));
    }
    /// Takes the notice away, once something else has happened and it would only confuse.
    void f_callar() { f_reposo(reposo); }
    /// The text that stands there while there is no notice; "" hides the line.
    void f_reposo(const QString &texto) {
        ++avisos;
        reposo = texto;
        setText(texto);
        setColor(color_propio);
        setVisible(!texto.isEmpty());
    }
private:
    QString reposo = "";
    int avisos = 0, color_propio = 0;
};
