#include "zoqkernel/windows/nvo_lector.h"

static QChar letra(Key tecla) {
    if (tecla >= Key::Pad0 && tecla <= Key::Pad9) return QChar('0' + int(tecla) - int(Key::Pad0));
    return tecla == Key::Minus ? '-' : tecla == Key::Period ? '.' : QChar(int(tecla));
}

QString nvo_lector::f_leido(Key tecla, Control *donde) {
    constexpr int DEDO = 50, CORTO = 5;          // no finger is that quick, no code that short
    if (!donde || tecla == Key::Shift) return "";
    if (donde != std::exchange(leyendo, donde) || !ultima_tecla.isValid() || ultima_tecla.elapsed() > DEDO) leido = "";
    ultima_tecla.start();
    if (tecla != Key::Enter && tecla != Key::Tab) {
        if (leido.isEmpty()) antes_de_leer = donde->text();
        leido += letra(tecla);
        return "";
    }
    const QString codigo = std::exchange(leido, "");
    if (codigo.size() < CORTO) return "";
    donde->setText(antes_de_leer);
    return codigo;
}
