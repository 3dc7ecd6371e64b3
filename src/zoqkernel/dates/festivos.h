#pragma once
#include <array>

/// The holidays of a year, by month and day from 0: 1 a holiday, 2 one of another kind, 0 none.
using Festivos = std::array<std::array<int, 31>, 12>;
Festivos uof_cargar_festivos(int ano);
