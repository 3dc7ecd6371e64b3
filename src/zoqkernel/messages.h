#pragma once
#include <QStringList>
#include <functional>

// Message boxes by the numbers of their texts. `values` take the places of %1, %2... in the text; the title is the usual one of its kind,
// unless another number is given. Boxes that need other buttons use message() of windows/dialogs.h with idioma->getitem().

void showWarning(long text, const QStringList &values = {}, long title = 10076);
void showError(long text, const QStringList &values = {}, long title = 10077);
void showNotice(long text, const QStringList &values = {}, long title = 10078);
void showNotSaved(long why);                     ///< the text that says why
/// Yes or no; closing the box is a no.
bool confirmed(long text, const QStringList &values = {}, long title = 10076);

/// Asks whether changes shall be saved. Yes saves them, no gives them up, and both give true, so that a window may go on closing:
///     bool w_colores::closequery() { return !ib_cambios_pendientes || savedOrGivenUp([this] { return wf_guardar() > 0; }); }
/// Cancelling, or a save that gives false, means staying.
bool savedOrGivenUp(const std::function<bool()> &save, long text = 10133);
