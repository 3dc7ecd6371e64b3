/*
 * Clicks the touch window's keys for a number, looking each digit up by its value; the text may
 * hold digits and commas alone.
 */
#pragma once
#include "testing/testing.h"
#include "zoqventas/touch/w_ventas_tactil.h"

/// Types a number with the finger: "12,5".
inline void keypad(w_ventas_tactil &w, const QString &digits) {
    Tecla *const all[] = {&w.uo_1.p_10, &w.uo_1.p_1, &w.uo_1.p_2, &w.uo_1.p_3, &w.uo_1.p_4, &w.uo_1.p_5, &w.uo_1.p_6, &w.uo_1.p_7,
                          &w.uo_1.p_8, &w.uo_1.p_9};
    for (QChar digit : digits) click(digit == ',' ? w.uo_1.p_14 : *all[digit.digitValue()]);
}
