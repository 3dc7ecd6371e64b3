#pragma once
#include "windows/controls.h"

/// A caption over a picture, which shows through whatever background it is given.
class st_uo_transparent : public StaticText {
public:
    st_uo_transparent(Container &donde, const Face &face = {})
        : StaticText(donde, {.at = {.width = 251, .height = 72}, .align = Align::Centre}) {
        change(face);
        setBackground(536870912);
    }
};
