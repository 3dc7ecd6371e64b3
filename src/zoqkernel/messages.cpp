/*
 * Shows the program's numbered texts in message boxes, worded by `idioma`. The flag `unsure` links
 * a save that broke off in its commit with the next box: tellUnsure() sets it, and toldUnsure()
 * clears it and gives the news once. Warnings, errors and the not-saved box ask toldUnsure() first
 * and give way if it has spoken; notices and questions don't ask, and leave the flag as it is.
 */
#include "zoqkernel/messages.h"
#include "sql/connection.h"
#include "windows/dialogs.h"
#include "windows/window.h"
#include "zoqmultileng/nvo_multileng.h"

Mensaje falta(Mensaje texto) { return sqlca.connected() ? texto : ERROR_DE_DATOS; }

Mensaje motivo(const Saved &guardado, Mensaje sin_motivo) {
    if (guardado) return {};
    return guardado.why ? guardado.why : sin_motivo;
}

static int show(Icon icon, Buttons buttons, Mensaje text, const QStringList &values, Mensaje title, int preset = 1) {
    return message(idioma->getitem(title), idioma->f_get_item(text, values), icon, buttons, preset);
}

/// A save broke off in its commit, and the user hasn't heard yet that it may have been kept.
static bool unsure = false;

static bool toldUnsure() {
    // exchange() clears the flag before the box opens, so a warning raised meanwhile doesn't
    // repeat the news.
    if (!std::exchange(unsure, false)) return false;
    show(Icon::Exclamation, Buttons::Ok, {12116, "La conexión se cortó en el momento de guardar: puede que todo esté guardado."
                                                 " Compruébelo antes de repetirlo."}, {}, {10076, "Atención"});
    return true;
}

void tellUnsure() {
    unsure = true;
    // Covers the case that no warning or error follows. If one comes before the posted call, it
    // gives the news itself, and the posted call finds the flag cleared.
    if (!openWindows().empty()) openWindows().back()->post([] { toldUnsure(); });
}

void showWarning(Mensaje text, const QStringList &values, Mensaje title) {
    if (!toldUnsure()) show(Icon::Exclamation, Buttons::Ok, text, values, title);
}
void showError(Mensaje text, const QStringList &values, Mensaje title) {
    if (!toldUnsure()) show(Icon::Stop, Buttons::Ok, text, values, title);
}
void showNotice(Mensaje text, const QStringList &values, Mensaje title) { show(Icon::Information, Buttons::Ok, text, values, title); }
void showNotSaved(Mensaje why) {
    if (toldUnsure()) return;
    message(idioma->getitem({10076, "Atención"}), idioma->getitem({176, "No se han guardado los datos."}) + '\n' + idioma->getitem(why),
            Icon::Stop);
}
void showUnsaved() {
    const Mensaje sin_conexion {15772, "No se han podido guardar los cambios: no hay conexión con la base de datos. Siguen en la"
                                       " pantalla."};
    showError(sqlca.connected() ? CAMBIOS_NO_GUARDADOS : sin_conexion);
}
bool confirmed(Mensaje text, const QStringList &values, Mensaje title, int preset) {
    return show(Icon::Question, Buttons::YesNo, text, values, title, preset) == 1;
}

std::optional<bool> answered(Mensaje text, const QStringList &values, Mensaje title, int preset) {
    const int answer = show(Icon::Question, Buttons::YesNoCancel, text, values, title, preset);
    return answer == 3 ? std::nullopt : std::optional(answer == 1);
}

bool savedOrGivenUp(const std::function<bool()> &save, Mensaje text) {
    const int answer = show(Icon::Question, Buttons::YesNoCancel, text, {}, {10076, "Atención"});
    // Yes is 1 and No is 2; save() runs only after a Yes, and 3 gives false.
    return answer == 2 || (answer == 1 && save());
}
