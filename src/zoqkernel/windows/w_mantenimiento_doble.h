#pragma once
#include "zoqkernel/windows/w_mantenimiento_simple.h"

/// Keeps two small tables, the second with the rows that belong to one of the first: the countries, and the provinces of one. One list
/// shows either page; the layout of the second gets the key of the chosen row, which has the same name in both tables.
class w_mantenimiento_doble : public w_mantenimiento_simple {
public:
    bool wf_guardar() override;

    Tab        tab_1     {*this, {.at = {32, 24, 1646, 110}, .tab = 10}};
    Panel      tabpage_1 {tab_1}, tabpage_2 {tab_1};             // descendants name them
    StaticText st_padre  {*this, {.at = {840, 36, 838, 76}, .bold = true, .align = Align::Right}};
protected:
    w_mantenimiento_doble(const char *padres, const char *hijos, const char *columna_clave, const char *columna_nombre);
    bool f_segunda() const { return tab_1.selected() == 2; }
    long il_padre = 0;                           ///< key of the row whose own are shown on the second page
private:
    bool f_terminar(int pagina);                 // asks about unsaved changes before another page shows
    void f_mostrar(int pagina);
    const char *const primera, *const segunda, *const clave, *const nombre;
};
