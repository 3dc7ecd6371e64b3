#pragma once

/// Whether the register is open, so that something can be sold. Where it is closed, the user can open it at once.
bool f_hay_caja();
