#pragma once
#include "zoqkernel/windows/w_raiz.h"

/// Tells why the start takes a moment while the database is checked. Whoever opens it also closes it.
class w_check : public w_raiz {
public:
    w_check();
    void progress();                             ///< another step is done

    StaticText st_3 {*this, {.at = {420, 210, 1650, 80}, .text = "Comprobando la base de datos", .tag = "I:11174#"}};
    StaticText st_4 {*this, {.at = {420, 90, 1650, 80}, .text = "Se ha detectado que ZOQTPV se cerró inesperadamente.", .tag = "I:11173#",
                             .bold = true}};
    Picture    p_1  {*this, {.at = {80, 70, 260, 228}, .picture = "recursos\\ruedas.gif"}};
};
