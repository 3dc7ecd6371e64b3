/*
 * Tells scanned codes from typing and undoes what they left in the field. scan() supplies the
 * characters and when they began; f_leido() notes the field at each new beginning and puts it back
 * once Enter or Tab ends an accepted code.
 */
#include "zoqkernel/windows/nvo_lector.h"
#include "windows/controls.h"
#include "windows/datawindow.h"
#include "windows/keypace.h"

nvo_lector::Campo nvo_lector::f_mirar(Control *donde) {
    const auto *lista = dynamic_cast<ListControl *>(donde);
    return {donde, donde ? donde->text() : "", lista ? lista->selected() : 0};
}

/// As if nothing had been typed: the next number replaces the field's own, and whoever follows the field hears of it.
void nvo_lector::f_devolver(const Campo &antes) {
    if (auto *lista = dynamic_cast<ListControl *>(antes.donde)) {                // letters choose an entry
        if (lista->selected() != antes.elegida) lista->selectItem(antes.elegida);
    } else if (auto *filas = dynamic_cast<DataWindow *>(antes.donde)) {
        // Compared before the text is put back, as afterwards both would be equal. editchanged()
        // is called here only if there was a difference.
        const bool escrito = filas->text() != antes.texto;
        filas->setText(antes.texto);
        if (escrito) filas->editchanged(filas->currentRow(), filas->columnName(), antes.texto);
        filas->selectText(1, int(antes.texto.size()));
    } else if (auto *caja = dynamic_cast<TextBox *>(antes.donde)) {
        caja->setText(antes.texto);
        caja->selectText(1, int(antes.texto.size()));
    }
}

QString nvo_lector::f_leido(Key tecla, Control *donde, const std::function<bool(const QString &)> &vale) {
    const auto &[codigo, desde] = scan();
    // Another beginning means another code, so the field is noted once for each code and not at
    // every key.
    if (std::exchange(empezado, desde) != desde) antes = f_mirar(donde);
    const bool acaba = tecla == Key::Enter || tecla == Key::Tab;
    // "1234" and Enter is too short and stays as typed. If the focus has moved since the code
    // began, nothing is put back. `vale` comes last and is asked only about complete codes.
    if (!acaba || codigo.size() < CODIGO_MAS_CORTO || donde != antes.donde || !vale(codigo)) return "";
    f_devolver(antes);
    return codigo;
}
