#pragma once
#include "windows/controls.h"
#include <QDate>

/// The shop's date box. A click or Ctrl+Shift+Enter opens the calendar, Ctrl+Enter is today, Esc empties it. An impossible date, or one out
/// of range, turns red and keeps the focus, also at Enter; until it is corrected date() is invalid.
class uo_mask_fecha : public EditMask {
public:
    uo_mask_fecha(Container &donde, const Face &face = {});

    QDate date() const;                          ///< invalid where there is none; the text is "00/00/0000" then
    void setDate(QDate fecha);
    void uof_setfecha(QDate fecha); ///< sets the date as if the user had typed it: refused out of range, and told to the holder
    void uof_today();
    void uof_primero_mes();                      ///< the first day of this month
    void uof_ultimo_mes();                       ///< the last day of this month

    /// Limits the dates, both days included; an invalid date leaves that end open. New boxes begin in 1500.
    void uof_setrango(QDate desde, QDate hasta) { id_min = desde; id_max = hasta; }
    /// Checks a typed date: 1 when it may stay or nothing is typed, 0 when it is no date, -2 or 2 when it lies before or after the range.
    /// The last three also tell the holder.
    long uof_isrango(const QString &texto);
    void uof_despliega_calendario();
    bool ib_mostrar_fiestas = true;              ///< the calendar marks holidays

    Event<void(QString)> date_error {*this};     // something was left in the box that is no date
    Event<void(QDate, long)> rango_date {*this}; // a date was left in it that lies before the range, -2, or after it, 2
    Event<void(QDate, QDate)> nueva_fecha {*this};               // the date has changed: old and new
    Event<void()> ue_modified {*this};           // the calendar has written into the box
private:
    long fuera(QDate fecha) const;
    bool puede_quedar();                         // checks what is typed; otherwise turns the box red, and selects it
    QDate id_min {1500, 1, 1}, id_max, is_fecha;
    bool rechazada = false;                      // red until there is a date
    int otro_color = 255;
};
