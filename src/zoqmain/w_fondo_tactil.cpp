/*
 * Offers three large buttons behind the touch sale: back to selling, close the program, or switch
 * the computer off. The class is known only in this namespace, and others open it by its name, as
 * w_main::open() does with the setting TACTIL. Both ways out go through w_main, whose close() ends
 * the session.
 */
#include "system/programs.h"
#include "windows/dialogs.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmain/w_main.h"
#include "zoqmultileng/nvo_multileng.h"

namespace {

/// Lies behind the touch sale: the way back to it, and out of the program.
class w_fondo_tactil : public w_raiz {
public:
    w_fondo_tactil() {
        change({.width = 1600, .height = 1320, .kind = Kind::Sheet, .titleBar = false, .controlMenu = false, .minimise = false,
                .maximise = false});
        ib_imagen_fondo = true;
        is_imagen_fondo = "recursos\\a.jpg";
        pb_1.clicked = [] {                      // the permission is that of the user who works now
            if (nvologin->f_grant(gv_key, "tpv_tpv")) show("w_ventas_tactil");
            else
                showWarning(falta({10749, "No tiene permisos para realizar la operación que desea hacer."
                                          " Avise al encargado si cree que debe hacerla."}));
        };
        // ib_pregunta_salir stays true here, so w_main::closequery() asks before the program ends.
        pb_2.clicked = [] { opened<w_main>()->leave(); };
        pb_3.clicked = [] {
            // The answer 1 is yes; with any other the program and the computer go on running.
            if (message(idioma->getitem({11443, "Apagar el equipo"}),
                        idioma->getitem({11598, "¿Desea cerrar %1 y apagar el equipo?"}, app_name), Icon::Question, Buttons::YesNo) != 1)
                return;
            w_main *programa = opened<w_main>();
            // The user has just confirmed, so closequery() must not ask a second time. The flag
            // has to be false before leave().
            programa->ib_pregunta_salir = false;
            // The shutdown is requested while the session still exists; leave() then closes the
            // program in the ordinary way.
            startProgram("systemctl", {"poweroff"});
            programa->leave();
        };
    }
    void open() override {
        w_raiz::open();
        // pb_2 is declared without a caption because this one joins a translated word and the
        // program's name.
        pb_2.setText(idioma->getitem({11036, "CERRAR"}) + " " + app_name);
    }

    PictureButton pb_1 {*this, {.at = {40, 32, 1520, 400}, .text = "PANTALLA DE VENTA", .tag = "I:11035#", .size = -16, .bold = true,
                                .tab = 10, .picture = "recursos\\apagar3.jpg", .textBeside = true}};
    PictureButton pb_2 {*this, {.at = {40, 456, 1520, 400}, .size = -16, .bold = true, .tab = 20, .picture = "recursos\\apagar1.jpg",
                                .textBeside = true}};
    PictureButton pb_3 {*this, {.at = {40, 880, 1520, 400}, .text = "APAGAR EL EQUIPO", .tag = "I:11037#", .size = -16, .bold = true,
                                .tab = 30, .picture = "recursos\\apagar2.jpg", .textBeside = true}};
};

const Opens<w_fondo_tactil> opens {"w_fondo_tactil"};

}
