/*
 * Start screen: it names the company, shows a fixed ready text and closes with its one button.
 */
#include "sql/connection.h"
#include "windows/controls.h"
#include "windows/window.h"

/// What a shop sees as long as there is no login.
class w_listo : public Window {
public:
    w_listo() {
        change({.width = 1600, .height = 800, .title = "ZOQTPV", .centred = true});
        cb_salir.clicked = [this] { leave(); };
    }
    // With several companies in the table, the ordering decides that the one with the lowest
    // emp_pk gives the name.
    void open() override { st_empresa.setText(sqlca.value("SELECT emp_desc FROM empresa ORDER BY emp_pk").text()); }

    StaticText    st_empresa {*this, {.at = {60, 100, 1480, 120}, .size = -18, .bold = true}};
    StaticText    st_listo   {*this, {.at = {60, 240, 1480, 80}, .text = "La tienda está lista."}};
    CommandButton cb_salir   {*this, {.at = {1100, 480, 440, 130}, .text = "&Salir", .tab = 10, .isCancel = true}};
};

static const Opens<w_listo> opens {"w_listo"};
