#include "zoqkernel/session.h"
#include "zoqkernel/windows/w_raiz.h"

/// Which program this is, and which version: what somebody who helps by telephone asks first.
class w_about : public w_raiz {
public:
    w_about() {
        change({.width = 1500, .height = 700, .title = "Acerca de", .tag = "I:26#", .kind = Kind::Response});
        cb_1.clicked = [this] { leave(); };
    }
    void open() override {
        w_raiz::open();
        st_appname2.setText(app_name);
        st_version.setText(st_version.text() + ' ' + appversion);
    }

    Picture       p_2         {*this, {.at = {60, 90, 230, 200}, .picture = "recursos\\caja.gif", .originalSize = true}};
    StaticText    st_appname2 {*this, {.at = {320, 80, 1120, 128}, .size = -20, .bold = true}};
    StaticText    st_version  {*this, {.at = {320, 232, 1120, 76}, .text = "Versión", .tag = "I:10058#"}};
    CommandButton cb_1        {*this, {.at = {1038, 440, 402, 108}, .text = "&Cerrar", .tag = "I:10496#", .tab = 10, .isDefault = true,
                                       .isCancel = true}};
};

static const Opens<w_about> opens {"w_about"};
