#pragma once
#include "zoqkernel/windows/w_mantenimiento_simple.h"

/// Keeps a small table on its first page, and on the second what belongs to the row chosen there: the countries, and the provinces of one.
/// The same list shows either; the layout of the second page gets the key of that row, which has the same name in both tables.
class w_mantenimiento_doble : public w_mantenimiento_simple {
public:
    bool wf_guardar() override;

    Tab        tab_1     {*this, {.at = {32, 24, 1646, 110}, .tab = 10}};
    Panel      tabpage_1 {tab_1}, tabpage_2 {tab_1};             // a descendant names them
    StaticText st_padre  {*this, {.at = {840, 36, 838, 76}, .bold = true, .align = Align::Right}};
protected:
    w_mantenimiento_doble(const char *padres, const char *hijos, const char *columna_clave, const char *columna_nombre);
    bool f_segunda() const { return tab_1.selected() == 2; }
    long il_padre = 0;                           ///< the row whose own are shown
private:
    bool f_terminar(int pagina);                 // what is not saved yet, before that page comes
    void f_mostrar(int pagina);
    const char *const primera, *const segunda, *const clave, *const nombre;
};
