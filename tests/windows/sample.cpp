/*
 * Registers w_talking and wires its controls so that what they go through is appended to happened
 * in the order in which it occurs.
 */
#include "sample.h"

static const Opens<w_talking> opens {"w_talking"};

w_talking::w_talking() {
    change({.width = 1019, .height = 700, .title = "Artículo"});
    cb_accept.clicked = [] { happened << "accept"; };
    cb_cancel.clicked = [this] { happened << "cancel"; leave(); };
    // The handlers copy name and box, as they run long after this loop has ended.
    for (auto [name, box] : {std::pair("code", &sle_code), std::pair("name", &sle_name)}) {
        box->getfocus = [name = name] { happened << QString("%1+").arg(name); };
        box->losefocus = [name = name] { happened << QString("%1-").arg(name); };
        box->modified = [name = name, box = box] { happened << QString("%1=%2").arg(name, box->text()); };
    }
}

// Key number 5 with modifiers 2 is written as key5/2.
long w_talking::key(Key key, Modifiers modifiers) {
    if (tellsKeys) happened << QString("key%1%2").arg(int(key)).arg(modifiers == Modifiers::None ? "" : QString("/%1").arg(int(modifiers)));
    return keyAnswer;
}
