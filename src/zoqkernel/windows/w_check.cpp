/*
 * A notice for a slow start; its text grows by one dot, repainted, at each progress().
 */
#include "zoqkernel/windows/w_check.h"
#include "windows/program.h"

static const Opens<w_check> opens {"w_check"};

w_check::w_check() {
    change({.width = 2150, .height = 380, .title = "ZOQTPV", .kind = Kind::Popup, .titleBar = false, .controlMenu = false});
}

void w_check::progress() {
    st_3.setText(st_3.text() + " .");
    repaint();
}
