#pragma once
#include "windows/controls.h"
#include <QDate>

/// The shop's date box. A click or Ctrl+Shift+Enter opens the calendar, Ctrl+Enter is today, Esc empties it. An impossible date turns red and
/// keeps the focus, also at Enter; who reads it meanwhile gets no date.
class uo_mask_fecha : public EditMask {
public:
    uo_mask_fecha(Container &donde, const Face &face = {});

    QDate date() const;                          ///< invalid where there is none; the text is "00/00/0000" then
    void setDate(QDate fecha) { setValue(fecha); }
    void uof_today();
    void uof_primero_mes();                      ///< the first day of this month
    void uof_ultimo_mes();                       ///< its last one

    Event<void()> ue_modified {*this};           // the calendar has written into the box
private:
    void uof_despliega_calendario();
    bool puede_quedar();                         // the date as it stands; otherwise it turns red
    bool rechazada = false;                      // until there is a date
    int otro_color = 255;
};
