/*
 * Checks a typed date when the box loses the focus or Enter is pressed, and tells the holder of a
 * change only once the date may stay. is_fecha holds the last date accepted or set, and
 * nueva_fecha is raised by comparing with it. All checks go through uof_isrango(), which also
 * raises the error events.
 */
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "values/dates.h"
#include "windows/window.h"
#include "zoqkernel/nvo_time.h"

uo_mask_fecha::uo_mask_fecha(Container &donde, const Face &face)
    : EditMask(donde, {.at = {.width = 347, .height = 88}, .size = -8, .color = 8388608, .tab = 1, .mask = "dd/mm/yyyy", .spin = true,
                       .autoSkip = true}) {
    change(face);
    clicked = [this] { uof_despliega_calendario(); };
    // Esc is used up only while there is something to empty; in an empty box it goes on to the
    // window.
    keyDown = [this](Key key, Modifiers modifiers) {
        if (key == Key::Enter && modifiers == Modifiers::ShiftCtrl) uof_despliega_calendario();
        else if (key == Key::Enter && modifiers == Modifiers::Ctrl) setValue(nvotime->f_today());
        else if (key == Key::Esc && text() != mask().field("")) setText("");
        else return key == Key::Enter && !puede_quedar() ? 1 : 0;                // Enter on an impossible date starts no search
        return 1;
    };
    losefocus = [this] {
        // Taking the focus back leaves is_fecha alone, so the later correction is still compared
        // with the last good date.
        if (!puede_quedar()) return setFocus();
        const QDate antes = std::exchange(is_fecha, date());
        if (antes != is_fecha) nueva_fecha(antes, is_fecha);
    };
}

bool uo_mask_fecha::puede_quedar() {
    const bool mal = uof_isrango(text()) != 1;
    // The colours are swapped only when the verdict changes. The first refusal puts 255 in and
    // stores the normal colour, and the next good date swaps them back; swapping at each check
    // would undo the red.
    if (std::exchange(rechazada, mal) != mal) setColor(std::exchange(otro_color, color()));
    if (mal) selectAll();                        // what is typed next replaces it
    return !mal;
}

QDate uo_mask_fecha::date() const {
    const QDate fecha = value().date();
    return fuera(fecha) ? QDate() : fecha;
}
void uo_mask_fecha::setDate(QDate fecha) {
    setValue(fecha);
    // Remembered at once, so that leaving the box afterwards doesn't report a date set by the
    // program as a change.
    is_fecha = date();
}
void uo_mask_fecha::uof_setfecha(QDate fecha) {
    // Shown as text first, so that it passes the same check as a typed date, events included.
    if (uof_isrango(mask().show(fecha)) != 1) return;
    const QDate antes = is_fecha;
    setDate(fecha);
    nueva_fecha(antes, is_fecha);
}
void uo_mask_fecha::uof_today() { uof_setfecha(nvotime->f_today()); }
void uo_mask_fecha::uof_primero_mes() { setDate(firstOfMonth(nvotime->f_today())); }
void uo_mask_fecha::uof_ultimo_mes() { setDate(lastOfMonth(nvotime->f_today())); }

long uo_mask_fecha::fuera(QDate fecha) const {
    if (id_min.isValid() && fecha < id_min) return -2;
    return id_max.isValid() && fecha > id_max ? 2 : 0;
}

long uo_mask_fecha::uof_isrango(const QString &texto) {
    const QDate fecha = mask().read(texto).date();
    if (!fecha.isValid()) {
        // No date, but nothing wrong either: an empty box may stay.
        if (mask().fits(texto)) return 1;
        date_error(texto);
        return 0;
    }
    if (!fuera(fecha)) return 1;
    rango_date(fecha, fuera(fecha));
    return fuera(fecha);
}

void uo_mask_fecha::uof_despliega_calendario() {
    selectAll();
    ::show("w_calendario", this);
}
