/*
 * A modal question for a login and a password, whose answer is a user number. The caller has to
 * test it against 0, which stands both for a cancelled window and for a valid user who lacks the
 * permission. The user who is logged in isn't changed by this window's own code.
 */
#pragma once
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/st_aviso.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqtactil/uo_teclado.h"

/// Somebody who holds a permission allows what the user may not do. Opened with the name of the permission; answers who allowed it, or 0.
class w_encargado : public w_raiz {
public:
    w_encargado();
    void open() override;
    void f_aceptar();

    StaticText     st_explicacion {*this, {.at = {60, 16, 1620, 176},
        .text = "No tiene permisos para realizar la operación que desea hacer. Avise al encargado si cree que debe hacerla.",
        .tag = "I:10749#", .wrap = true}};
    // Tells why a login was rejected, in the user's language.
    st_aviso       st_error    {*this, {.at = {60, 192, 1620, 64}, .align = Align::Centre}};
    StaticText     st_login    {*this, {.at = {60, 276, 480, 64}, .text = "Encargado", .tag = "I:10419#", .align = Align::Right}};
    SingleLineEdit em_login    {*this, {.at = {560, 260, 700, 96}, .limit = 8, .tab = 10}};
    StaticText     st_clave    {*this, {.at = {60, 396, 480, 64}, .text = "Clave", .tag = "I:10031#", .align = Align::Right}};
    SingleLineEdit sle_clave   {*this, {.at = {560, 380, 700, 96}, .password = true, .tab = 20}};
    Aceptar        pb_aceptar  {*this, {.at = {400, 536, 460, 128}, .text = "Aceptar", .tag = "I:10002#", .tab = 30}};
    Cancelar       pb_cancelar {*this, {.at = {880, 536, 460, 128}, .text = "Cancelar", .tag = "I:10003#", .tab = 40}};
private:
    // Owned by the window and declared last, so it is destroyed before the edit fields above it.
    std::unique_ptr<uo_teclado> teclado;
};
