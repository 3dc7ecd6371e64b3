#pragma once
#include "windows/controls.h"

/// A frame over a picture: the picture shows through, whatever background the frame is given.
class gb_uo_transparent : public GroupBox {
public:
    gb_uo_transparent(Container &donde, const Face &face = {}) : GroupBox(donde, {.at = {.width = 480, .height = 400}}) {
        change(face);
        setBackground(536870912);
    }
};
