#pragma once
#include "windows/controls.h"
#include <QDate>
#include <deque>

/// A month from which a day is chosen, with the mouse, a finger or the arrow keys: alone they move by days and weeks, with Ctrl by months,
/// with Ctrl and Shift by years. One day is always chosen.
class uo_em_calendario : public Panel {
public:
    uo_em_calendario(Container &donde, const Face &face = {});

    void uof_inicializa(QDate fecha);            ///< chooses this date, shows its month and takes the focus
    QDate date() const { return elegido; }
    enum class Salida { Aceptar, Cancelar };
    void uof_salir(Salida como);                 ///< tells the holder that a day was chosen, or none

    Event<void()> ue_clicked {*this};            // a click on a day
    Event<void(QDate)> cambio_fecha {*this};     // done: the day chosen, or an invalid date after Esc
    Event<int(QDate)> festivo {*this};           // asks what kind of holiday a day is: 1 is shown in red, 2 in blue

    PictureButton p_prior      {*this, {.at = {18, 16, 183, 160}, .picture = "recursos\\anterior.bmp"}};
    StaticText    st_mes       {*this, {.at = {201, 64, 420, 80}, .size = -11, .bold = true, .align = Align::Centre}};
    PictureButton p_next       {*this, {.at = {621, 16, 183, 160}, .picture = "recursos\\posterior.bmp"}};
    PictureButton p_prior_year {*this, {.at = {850, 16, 183, 160}, .picture = "recursos\\anterior.bmp"}};
    StaticText    st_ano       {*this, {.at = {1033, 64, 202, 80}, .size = -11, .bold = true, .align = Align::Centre}};
    PictureButton p_next_year  {*this, {.at = {1235, 16, 183, 160}, .picture = "recursos\\posterior.bmp"}};
    CommandButton ir_a_hoy     {*this, {.at = {18, 1184, 1400, 152}, .size = -10}};

private:
    void elegir(QDate fecha);
    void pintar(CommandButton &dia, QDate fecha);
    long tecla(Key key, Modifiers modifiers);

    std::deque<StaticText> semana;
    std::deque<CommandButton> dias;              // six weeks; days of other months are hidden
    QDate hoy, elegido;
};
