/*
 * Marks a box while it has the focus and takes the mark away afterwards.
 */
#include "zoqkernel/windows/focus.h"
#include "windows/controls.h"
#include "zoqkernel/nvo_descriptor.h"

void showFocus(SingleLineEdit &caja) {
    caja.selectText(1, int(caja.text().size()));
    caja.setBackground(kernel->f_get_descriptor(39).toInt());
}
// Sets a fixed colour: a background that the box had before isn't restored.
void hideFocus(SingleLineEdit &caja) { caja.setBackground(16777215); }
