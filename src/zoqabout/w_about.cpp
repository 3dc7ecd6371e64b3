/*
 * Fills the about window as it opens: name and version come from the program, the maker, telephone
 * and web address from the ini file. The contact lines then close up, so that an empty one leaves
 * no gap.
 */
#include "zoqabout/w_about.h"
#include "system/files.h"
#include "system/ini.h"
#include "zoqkernel/session.h"

static const Opens<w_about> opens {"w_about"};

w_about::w_about() {
    change({.width = 1900, .height = 920, .title = "Acerca de", .tag = "I:26#", .kind = Kind::Response});
    cb_1.clicked = [this] { leave(); };
}

void w_about::open() {
    w_raiz::open();
    st_appname2.setText(app_name);
    st_version.setText(st_version.text() + ' ' + appversion);
    p_1.setVisible(fileExists(p_1.file()));
    p_2.setVisible(!p_1.visible());

    st_orvane.setText(iniRead(fconfig, "INSTALACION", "Fabricante"));
    st_2.setText(iniRead(fconfig, "INSTALACION", "Telefono"));
    shl_1.setText(shl_1.address = iniRead(fconfig, "INSTALACION", "Web"));
    int y = st_orvane.y();
    // Without a telephone, for instance, the maker stays at 320, both telephone parts are hidden,
    // and the web address goes to 416 instead of 512.
    for (const auto &linea : {std::vector<StaticText *> {&st_orvane}, {&st_2, &st_1}, {&shl_1}}) {
        const bool dice = !linea[0]->text().isEmpty();
        for (StaticText *parte : linea) {
            parte->setVisible(dice);
            parte->move(parte->x(), y);
        }
        if (dice) y += 96;
    }
}
