#include "zoqkernel/windows/w_raiz.h"

/// Shown while the database works on a query. Its parameter is a function that tells when the answer has come: then it closes by itself
/// with 1. "Parar" gives up.
class w_consultando : public w_raiz {
public:
    w_consultando() {
        change({.width = 1700, .height = 560, .title = "Generador de informes", .tag = "I:11641#", .kind = Kind::Response,
                .minimise = false, .maximise = false});
        cb_parar.clicked = [this] { leave(); };
    }
    void open() override {
        w_raiz::open();
        startTimer(0.1);
    }
    void timer() override {
        const auto *contestada = parameter().as<std::function<bool()>>();
        if (contestada && (*contestada)()) leave(1);
    }

    StaticText    st_1     {*this, {.at = {60, 60, 1560, 140}, .text = "Consultando la base de datos...", .tag = "I:13400#", .size = -12}};
    CommandButton cb_parar {*this, {.at = {1180, 240, 440, 120}, .text = "&Parar", .tag = "I:13401#", .tab = 10, .isDefault = true,
                                    .isCancel = true}};
};

static const Opens<w_consultando> opens {"w_consultando"};
