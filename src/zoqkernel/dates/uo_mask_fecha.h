#pragma once
#include "windows/controls.h"
#include <QDate>

/// The shop's date box. A click or Ctrl+Shift+Enter opens the calendar, Ctrl+Enter is today, Esc empties it. An impossible date, or one out
/// of range, turns red and keeps the focus, also at Enter; who reads it meanwhile gets no date.
class uo_mask_fecha : public EditMask {
public:
    uo_mask_fecha(Container &donde, const Face &face = {});

    QDate date() const;                          ///< invalid where there is none; the text is "00/00/0000" then
    void setDate(QDate fecha);
    void uof_setfecha(QDate fecha);              ///< as if the user had typed it: refused out of range, and told to the holder
    void uof_today();
    void uof_primero_mes();                      ///< the first day of this month
    void uof_ultimo_mes();                       ///< its last one

    /// Both days belong to it; an invalid date leaves that end open. New boxes begin in 1500.
    void uof_setrango(QDate desde, QDate hasta) { id_min = desde; id_max = hasta; }
    /// 1 for a date that may stay, or none; 0 for what is no date, -2 or 2 for one before or after the range. These tell the holder, too.
    long uof_isrango(const QString &texto);
    void uof_despliega_calendario();
    bool ib_mostrar_fiestas = true;              ///< in the calendar

    Event<void(QString)> date_error {*this};     // left with what is no date
    Event<void(QDate, long)> rango_date {*this}; // with one before the range, -2, or after it, 2
    Event<void(QDate, QDate)> nueva_fecha {*this};               // with another one than before: old and new
    Event<void()> ue_modified {*this};           // the calendar has written into the box
private:
    long fuera(QDate fecha) const;
    bool puede_quedar();                         // the date as it stands; otherwise it turns red
    QDate id_min {1500, 1, 1}, id_max, is_fecha;
    bool rechazada = false;                      // until there is a date
    int otro_color = 255;
};
