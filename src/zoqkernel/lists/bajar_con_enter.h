#pragma once
class uvo_dw_padre;

/// One column is typed for many rows: Enter goes down in it, and behind the last row on to the next field.
void bajarConEnter(uvo_dw_padre &lista);
