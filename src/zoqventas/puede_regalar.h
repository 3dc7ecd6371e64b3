#pragma once

/// Whether the user may give goods away, or a manager whom he calls allows it.
bool f_puede_regalar();
