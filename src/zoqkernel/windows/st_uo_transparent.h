#pragma once
#include "windows/controls.h"

/// A caption over a picture: the picture shows through, whatever background the caption is given.
class st_uo_transparent : public StaticText {
public:
    st_uo_transparent(Container &donde, const Face &face = {})
        : StaticText(donde, {.at = {.width = 251, .height = 72}, .align = Align::Centre}) {
        change(face);
        setBackground(536870912);
    }
};
