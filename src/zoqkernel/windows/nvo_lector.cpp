#include "zoqkernel/windows/nvo_lector.h"
#include "windows/controls.h"
#include "windows/datawindow.h"
#include "windows/keypace.h"

QString nvo_lector::f_letra(Key tecla) {
    if (tecla >= Key::Pad0 && tecla <= Key::Pad9) return QChar('0' + int(tecla) - int(Key::Pad0));
    if ((tecla >= Key::D0 && tecla <= Key::D9) || (tecla >= Key::A && tecla <= Key::Z)) return QChar(int(tecla));
    if (tecla == Key::Minus) return "-";
    return tecla == Key::Period ? "." : "";
}

/// Puts a field's text back as if nothing had been typed: the next number replaces it, and those who follow a list's fields hear of it.
static void devolver(Control &donde, const QString &texto) {
    donde.setText(texto);
    if (auto *caja = dynamic_cast<TextBox *>(&donde)) caja->selectText(1, int(texto.size()));
    if (auto *lista = dynamic_cast<DataWindow *>(&donde)) {
        lista->editchanged(lista->currentRow(), lista->columnName(), texto);
        lista->selectText(1, int(texto.size()));
    }
}

QString nvo_lector::f_leido(Key tecla, Control *donde, const std::function<bool(const QString &)> &vale) {
    constexpr int DEDO = 50;                     // milliseconds between two keys: no finger is that quick
    if (!donde || tecla == Key::Shift) return "";
    if (donde != std::exchange(leyendo, donde) || !struckWithin(DEDO, ultima_tecla)) leido = "";
    ultima_tecla = struckAt();
    if (tecla != Key::Enter && tecla != Key::Tab) {
        if (leido.isEmpty()) antes_de_leer = donde->text();
        const QString esta = f_letra(tecla);
        leido = esta.isEmpty() ? esta : leido + esta;
        return "";
    }
    const QString codigo = std::exchange(leido, "");
    if (codigo.size() < minimo || (vale && !vale(codigo))) return "";
    devolver(*donde, antes_de_leer);
    return codigo;
}
