/*
 * Takes up to ten texts from the boxes that uo_valores lays out and keeps them in an ini file.
 * While the user types, two checks hold the filled boxes together from the first one on, and
 * accepting relies on that order. The file and section come from the parameter of the window, and
 * f_inicia_arg reads the same keys back for the report.
 */
#include "zoqgenerainformes/uo_pedir_arg.h"
#include "system/ini.h"
#include "values/text.h"
#include "zoqgenerainformes/guardados.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/windows/w_raiz.h"

uo_pedir_arg::uo_pedir_arg(Container &donde, const Face &face) : uo_valores(donde, face) {
    st_11.change({.text = "Indique los argumentos que usará.", .tag = "I:11273#"});
    constructor = [this] { sle[0].setFocus(); };
    pb_1.clicked = [this] { f_aceptar(); };
    // The last box has none behind it and the first none before it, so each check skips one end.
    for (int i = 0; i < 9; ++i) sle[i].losefocus = [this, i] { f_sin_huecos(i); };
    for (int i = 1; i < 10; ++i) sle[i].modified = [this, i] { f_en_orden(i); };
}

void uo_pedir_arg::f_aceptar() {
    const auto *donde = window()->parameter().as<str_parametros_ventana>();
    const QString fichero = donde ? donde->parametro.value(0) : QString();
    const QString seccion = donde ? donde->parametro.value(1) : QString();
    if (fichero.isEmpty() || seccion.isEmpty()) throw Fault("uo_pedir_arg: its window names no file and section");
    int cuantos = 0;
    bool escrito = true;
    // Stops at the first empty box: "a", "b", "", "d" gives ARG1, ARG2 and ARG=2, and "d" is not
    // written.
    for (const QString &valor : f_textos()) {
        if (valor.isEmpty()) break;
        escrito = escrito && iniWrite(fichero, seccion, "ARG" + QString::number(++cuantos), valor);
    }
    // The count goes last, and only if each value was written. After a failure ARG keeps its
    // former number and the window stays open.
    if (!escrito || !iniWrite(fichero, seccion, "ARG", QString::number(cuantos))) return showWarning(NO_ESCRITO, {fichero});
    f_cerrar_ventana();
}

void uo_pedir_arg::f_sin_huecos(int cual) {
    const QStringList textos = f_textos();
    const auto lleno = [](const QString &texto) { return !texto.isEmpty(); };
    if (lleno(textos[cual]) || std::none_of(textos.begin() + cual, textos.end(), lleno)) return;
    showWarning({11364, "No deje vacío este argumento si hay otros después."});
    sle[cual].setFocus();
}

void uo_pedir_arg::f_en_orden(int cual) {
    if (!sle[cual - 1].text().isEmpty()) return;
    showWarning({11365, "Rellene antes el argumento anterior."});
    sle[cual].setText("");
    sle[cual - 1].setFocus();
}

QStringList f_inicia_arg(const QString &p_path, const QString &p_nombre) {
    QStringList valores;
    // A stored count of 12 is read as 10, and zero or less gives an empty list.
    const long cuantos = std::min(toLong(iniRead(p_path, p_nombre, "ARG")), 10L);
    for (long n = 1; n <= cuantos; ++n) valores += iniRead(p_path, p_nombre, "ARG" + QString::number(n));
    return valores;
}
