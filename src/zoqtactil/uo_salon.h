#pragma once
#include "zoqkernel/windows/uo_contenedor.h"

QString f_lugar(long mesa);                      ///< the name of a place: "MESA 2", "BARRA 1", and "BARRA" for none

/// A table, or a place at the bar. Where the shop has a picture for it (mesa.gif, barra.gif), the amount to pay stands on that in red.
class Sitio : public PictureButton {
public:
    Sitio(Container &salon, long mesa);
    void f_importe(const Decimal &importe);      ///< the amount of its open tickets; null: it is free
    void f_poner(int x, int y);                  ///< puts it there, in units of the plan, as a whole within the room
    int f_x() const;
    int f_y() const;
    const long mesa;                             ///< table n, bar place -n
private:
    StaticText debe;
};

/// The room of a bar as it is laid out: up to 20 tables and 10 places at the bar, where the shop has put them (table `salon`).
class uo_salon : public uo_contenedor {
public:
    uo_salon(Container &donde, const Face &face = {});

    void f_cargar();                             ///< shows the stored room, with what each place has to pay
    void f_proponer(long mesas, long barras);    ///< lays out so many tables and bar places in rows
    bool f_guardar() override;                   ///< stores the room in place of the old one

    std::vector<std::unique_ptr<Sitio>> sitios;
};
