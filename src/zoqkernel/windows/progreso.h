#pragma once
#include <QElapsedTimer>

class w_barra;

/// Shows in w_barra how far a long run has come, once it has taken a second.
///     Progreso progreso {11582, articulos};
///     while (...) progreso.f_hechos(100);
class Progreso {
public:
    Progreso(long titulo, long todos);
    ~Progreso();
    Progreso(const Progreso &) = delete;
    void f_hechos(long mas);
private:
    long texto, cuantos, hechos = 0;
    QElapsedTimer tiempo;
    w_barra *barra = nullptr;
};
