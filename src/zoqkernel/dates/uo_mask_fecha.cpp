#include "zoqkernel/dates/uo_mask_fecha.h"
#include "values/dates.h"
#include "windows/window.h"
#include "zoqkernel/nvo_time.h"

uo_mask_fecha::uo_mask_fecha(Container &donde, const Face &face)
    : EditMask(donde, {.at = {.width = 347, .height = 88}, .size = -8, .color = 8388608, .tab = 1, .mask = "dd/mm/yyyy", .spin = true, .autoSkip = true}) {
    change(face);
    clicked = [this] { uof_despliega_calendario(); };
    keyDown = [this](Key key, Modifiers modifiers) {
        if (key == Key::Enter && modifiers == Modifiers::ShiftCtrl) uof_despliega_calendario();
        else if (key == Key::Enter && modifiers == Modifiers::Ctrl) setValue(nvotime->f_today());
        else if (key == Key::Esc && text() != mask().field("")) setText("");
        else return key == Key::Enter && !puede_quedar() ? 1 : 0;                // no list is sought with what is no date
        return 1;
    };
    losefocus = [this] { if (!puede_quedar()) setFocus(); };
}

bool uo_mask_fecha::puede_quedar() {
    const bool mal = !date().isValid() && text() != mask().field("");
    if (std::exchange(rechazada, mal) != mal) setColor(std::exchange(otro_color, color()));
    return !mal;
}

/// A year before 1500 is a slip of the finger.
QDate uo_mask_fecha::date() const {
    const QDate fecha = value().date();
    return fecha.year() < 1500 ? QDate() : fecha;
}
void uo_mask_fecha::uof_today() { setDate(nvotime->f_today()); }
void uo_mask_fecha::uof_primero_mes() { setDate(firstOfMonth(nvotime->f_today())); }
void uo_mask_fecha::uof_ultimo_mes() { setDate(lastOfMonth(nvotime->f_today())); }

void uo_mask_fecha::uof_despliega_calendario() {
    selectText(1, int(text().size()));
    ::show("w_calendario", this);
}
