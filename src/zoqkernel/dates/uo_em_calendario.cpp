/*
 * Draws a month as 42 day buttons and keeps one day, elegido, chosen. Arrow keys, clicks and the
 * month and year buttons all go through elegir(), which moves the focus and repaints each button.
 * uof_inicializa() has to come first, as it sets today and the first chosen day. Leaving by
 * keyboard goes through uof_salir(), whereas a click only raises ue_clicked and leaves closing to
 * the holder.
 */
#include "zoqkernel/dates/uo_em_calendario.h"
#include "values/dates.h"
#include "zoqkernel/nvo_time.h"
#include "zoqmultileng/nvo_multileng.h"

constexpr int negro = 0, rojo = 255, amarillo = 65535, marino = 8388608, azul = 16711680, blanco = 16777215;

uo_em_calendario::uo_em_calendario(Container &donde, const Face &face)
    : Panel(donde, {.at = {.width = 1436, .height = 1352}, .background = blanco, .border = Border::Box}) {
    change(face);
    for (int i = 0; i < 7; ++i) {
        semana.emplace_back(*this, Face {.at = {18 + 200 * i, 192, 200, 64}, .size = -8, .align = Align::Centre});
        // Texts 10067 to 10073 head the columns, Monday first, as the grid begins on a Monday.
        semana[i].setText(idioma->getitem(10067 + i));
    }
    for (int i = 0; i < 42; ++i) {
        CommandButton &dia = dias.emplace_back(*this, Face {.at = {18 + 200 * (i % 7), 264 + 152 * (i / 7), 200, 152}, .size = -11});
        dia.clicked = [this, &dia] {
            // The button's text is the day's number. It can be joined to the chosen month because
            // buttons of other months are hidden.
            elegir(QDate(elegido.year(), elegido.month(), dia.text().toInt()));
            ue_clicked();
        };
        dia.key = [this](Key key, Modifiers modifiers) { return tecla(key, modifiers); };
    }
    // Qt shortens a day that the new month lacks: 31 March goes back to the last day of February.
    p_prior.clicked = [this] { elegir(elegido.addMonths(-1)); };
    p_next.clicked = [this] { elegir(elegido.addMonths(1)); };
    p_prior_year.clicked = [this] { elegir(elegido.addYears(-1)); };
    p_next_year.clicked = [this] { elegir(elegido.addYears(1)); };
    ir_a_hoy.clicked = [this] {
        elegir(hoy);
        ue_clicked();
    };
}

void uo_em_calendario::uof_inicializa(QDate fecha) {
    hoy = nvotime->f_today();
    ir_a_hoy.setText(idioma->getitem({10074, "Hoy"}) + ": " + hoy.toString("dd/MM/yyyy"));
    elegir(fecha);
}

void uo_em_calendario::uof_salir(Salida como) { cambio_fecha(como == Salida::Aceptar ? elegido : QDate()); }

void uo_em_calendario::elegir(QDate fecha) {
    elegido = fecha;
    st_mes.setText(idioma->getitem(11910 + fecha.month()));
    st_ano.setText(QString::number(fecha.year()));

    // The Monday on or before the 1st. For 15 May 2024 the 1st is a Wednesday, 1 - 3 = -2, so the
    // grid starts on 29 April and the 15th is button 16. The highest possible index is 6 + 30 =
    // 36, within the 42.
    const QDate lunes = firstOfMonth(fecha).addDays(1 - firstOfMonth(fecha).dayOfWeek());
    CommandButton &elegida = dias[lunes.daysTo(fecha)];
    elegida.setVisible(true);                    // before the focused day is hidden, so that the focus stays in the calendar
    elegida.setFocus();
    for (int i = 0; i < 42; ++i) pintar(dias[i], lunes.addDays(i));
}

void uo_em_calendario::pintar(CommandButton &dia, QDate fecha) {
    const bool marcado = fecha == elegido;
    const int fiesta = festivo(fecha);
    int color = negro;
    // Red wins: a Sunday that is also a holiday of kind 2 isn't blue.
    if (fecha.dayOfWeek() > 5 || fiesta == 1) color = rojo;
    else if (fiesta == 2) color = azul;
    // On the dark background of the chosen day black turns white, and red or blue turns yellow, so
    // a holiday still stands out.
    if (marcado) color = color == negro ? blanco : amarillo;
    dia.setVisible(fecha.month() == elegido.month());
    dia.setText(QString::number(fecha.day()));
    // Only the chosen day is a tab stop; otherwise Tab would have to pass through the whole month.
    dia.change({.bold = fecha == hoy, .color = color, .background = marcado ? marino : blanco,
                .border = marcado || fecha == hoy ? Border::Box : Border::None, .tab = marcado});
}

long uo_em_calendario::tecla(Key key, Modifiers modifiers) {
    const int paso = key == Key::Left || key == Key::Up ? -1 : 1;
    switch (key) {
        case Key::Left: case Key::Right:
            if (modifiers == Modifiers::ShiftCtrl) elegir(elegido.addYears(paso));
            else if (modifiers == Modifiers::Ctrl) elegir(elegido.addMonths(paso));
            else elegir(elegido.addDays(paso));
            return 1;
        case Key::Up: case Key::Down: elegir(elegido.addDays(7 * paso)); return 1;
        case Key::Enter: case Key::Space: uof_salir(Salida::Aceptar); return 1;
        case Key::Esc: uof_salir(Salida::Cancelar); return 1;
        default: return 0;
    }
}
