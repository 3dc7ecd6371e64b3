#pragma once
#include <array>

/// The holidays of a year, by month and day, both from 0: 1 for a holiday, 2 for one of another kind, otherwise 0.
using Festivos = std::array<std::array<int, 31>, 12>;
Festivos uof_cargar_festivos(int ano);
