#pragma once
#include "shop.h"

/// Opens one of the dialogs that have no header: nobody but the counter needs to know them.
inline Window &begin(const char *name) {
    Window *window = show(name);
    if (!window) throw Fault("it closed itself while opening");
    settle();
    return *window;
}

/// The list that a dialog shows.
inline DataWindow &listOf(Window &dialog) {
    for (Control *control : dialog.controls) if (auto *list = dynamic_cast<DataWindow *>(control)) return *list;
    throw Fault("it has no list");
}
