#pragma once
#include "zoqconfiguracion/campo.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include <deque>

/// The settings of the shop, a page for each subject. Accepting stores those that were changed here; what another till has changed
/// meanwhile stays.
class w_configuracion : public w_raiz {
public:
    w_configuracion();
    void open() override;
    bool wf_guardar() override;
    Control &f_control(long ajuste);             ///< the control in which a setting is changed

    Tab      tab_1      {*this, {.at = {27, 24, 3200, 2010}, .tab = 10}};
    Aceptar  pb_aceptar {*this, {.at = {2180, 2062, 510, 128}, .tab = 20}};
    Cancelar pb_2       {*this, {.at = {2717, 2062, 510, 128}, .tab = 30}};
private:
    Campo &campo(long ajuste);
    QString f_valor(const Ajuste &ajuste) const;                 // the value to show
    void f_colocar();                            // hides what the shop doesn't use, without leaving gaps
    void f_rellenar_cabecera();
    void f_subcuentas();
    bool vale(long ajuste);                      // whether a setting is on, as it stands in the window
    std::vector<std::unique_ptr<Panel>> paginas;
    std::deque<Campo> campos;
};
