#pragma once
#include "zoqgenerainformes/uo_valores.h"

/// The values, up to ten, that a saved report asks for by name before it can be retrieved.
class uo_arg : public uo_valores {
public:
    uo_arg(Container &donde, const Face &face = {});
    void f_carga_arg(const QStringList &nombres);                ///< shows a row for each name; what was typed stays

    Event<void(QStringList)> ue_dw1 {*this};     // accepted: ten values, dates as "yyyy/mm/dd"
};
