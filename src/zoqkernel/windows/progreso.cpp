/*
 * Counts finished work and opens the bar window late, so that a short run goes by without one; the
 * destructor closes what was opened.
 */
#include "zoqkernel/windows/progreso.h"
#include "windows/program.h"
#include "zoqkernel/windows/w_barra.h"
#include "zoqmultileng/nvo_multileng.h"

Progreso::Progreso(long titulo, long todos) : texto(titulo), cuantos(todos) {
    repaint();                                   // the question that began it goes away
    tiempo.start();
}
Progreso::~Progreso() { if (barra) barra->leave(); }

void Progreso::f_hechos(long mas) {
    hechos += mas;
    if (!barra) {
        // At 300 of 1000 after 1200 ms the bar opens; a last step never opens it.
        if (tiempo.elapsed() < 1000 || hechos >= cuantos) return;
        barra = static_cast<w_barra *>(show("w_barra"));
        barra->texto.setText(idioma->getitem(texto));
        barra->hpb_1.setRange(0, int(cuantos));
    }
    barra->hpb_1.setPosition(int(hechos));
    repaint();
}
