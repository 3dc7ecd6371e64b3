#pragma once
#include "windows/controls.h"
#include <QDate>
#include <deque>

/// A month from which a day is chosen, with the mouse, a finger or the arrow keys: alone they move by days and weeks, with Ctrl by months,
/// with Ctrl and Shift by years. One day is always chosen.
class uo_em_calendario : public Panel {
public:
    uo_em_calendario(Container &donde, const Face &face = {});

    void uof_inicializa(QDate fecha);            ///< chooses it, shows its month and takes the focus
    QDate date() const { return elegido; }
    enum class Salida { Aceptar, Cancelar };
    void uof_salir(Salida como);                 ///< tells the holder that the choice is made, or given up

    Event<void()> ue_clicked {*this};            // on a day
    Event<void(QDate)> cambio_fecha {*this};     // Enter or Space: the day; Esc: an invalid date
    Event<int(QDate)> festivo {*this};           // the kind of holiday, uof_cargar_festivos(): 1 is shown in red, 2 in blue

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
    std::deque<CommandButton> dias;              // six weeks, of which those days show that the month has
    QDate hoy, elegido;
};
