#pragma once

/// Somewhere to sell into: whoever finds the register closed can open it at once.
bool f_hay_caja();
