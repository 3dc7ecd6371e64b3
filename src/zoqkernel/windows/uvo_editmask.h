#pragma once
#include "windows/controls.h"

/// The shop's box for amounts, quantities and codes.
class uvo_editmask : public EditMask {
public:
    uvo_editmask(Container &donde, const Face &face = {})
        : EditMask(donde, {.at = {.width = 603, .height = 112}, .align = Align::Right}) { change(face); }
};
