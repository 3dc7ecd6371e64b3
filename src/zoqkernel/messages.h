#pragma once
#include "zoqkernel/texto_numerado.h"
#include <QStringList>
#include <functional>
#include <optional>

struct Saved;

// Texts for failures that can happen to every service.
inline constexpr int NO_GUARDADO = numeroDe(10085, "No se han podido guardar los datos");
inline constexpr int CAMBIOS_NO_GUARDADOS = numeroDe(11394, "No se han podido guardar los cambios. Revise los datos.");
inline constexpr int NO_IMPRESO = numeroDe(11406, "No se ha podido imprimir.");
inline constexpr int ERROR_DE_DATOS = numeroDe(478, "Se ha producido un error en la base de datos.");

/// The given text, which says that something isn't there; ERROR_DE_DATOS while the database can't be reached and nobody knows.
///     showNotice(falta({11308, "No hay ventas apartadas."}));
Mensaje falta(Mensaje texto);

/// Why a save was undone, for the user: the reason that its work gave, otherwise this text. None when it was kept. Where nobody knows
/// whether it was, the box that shows this text says that instead.
///     if (const Mensaje aviso = motivo(sqlca.save([&] { ... }))) showWarning(aviso);
Mensaje motivo(const Saved &guardado, Mensaje sin_motivo = NO_GUARDADO);

// Message boxes by the numbers of their texts. `values` take the places of %1, %2... in the text; the title is the usual one of its kind,
// unless another number is given. Boxes that need other buttons use message() of windows/dialogs.h with idioma->getitem().

void showWarning(Mensaje text, const QStringList &values = {}, Mensaje title = {10076, "Atención"});
void showError(Mensaje text, const QStringList &values = {}, Mensaje title = {10077, "ERROR"});
void showNotice(Mensaje text, const QStringList &values = {}, Mensaje title = {10078, "Aviso"});
void showNotSaved(Mensaje why);                    ///< the text that says why
/// CAMBIOS_NO_GUARDADOS, which asks to check the data; while the database can't be reached they are right, and the user hears that.
void showUnsaved();
/// A save broke off in its commit and may have been kept: the user hears that, in place of what the window says next.
void tellUnsure();
/// Yes or no; closing the box is a no. `preset` 2 begins with No: one Enter too many loses nothing.
bool confirmed(Mensaje text, const QStringList &values = {}, Mensaje title = {10076, "Atención"}, int preset = 1);

/// Yes or no, where a no does something, too. Cancelling or closing the box gives no answer: the caller does nothing. `preset` 2 begins
/// with No.
///     const auto vale = answered({34, "Queda dinero a favor del cliente. ¿Desea darle un vale por ese importe?"});
///     if (!vale) return;
std::optional<bool> answered(Mensaje text, const QStringList &values = {}, Mensaje title = {10076, "Atención"}, int preset = 1);

/// Asks whether changes shall be saved. Yes saves them, no gives them up, and both give true, so that a window may go on closing:
///     bool w_raiz::closequery() { return !wf_cambios_pendientes() || savedOrGivenUp([this] { return wf_guardar(); }); }
/// Cancelling, or a save that gives false, means staying.
bool savedOrGivenUp(const std::function<bool()> &save, Mensaje text = {10133, "Hay cambios sin guardar. ¿Desea guardarlos?"});
