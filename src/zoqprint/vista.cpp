#include "zoqprint/vista.h"
#include "printing/printer.h"
#include "windows/datawindow.h"
#include "windows/program.h"

void f_vista_previa(DataWindow &dw, const DataStore &informe) {
    enum { Apaisado = 1, Normal = 2 };
    constexpr int bordes = 50;                   // pixels for the edges and the scroll bar
    constexpr double por_milimetro = 96 / 25.4;
    QSizeF hoja = paperOf(currentPrinter(), informe).millimetres;
    const qint64 orientacion = informe.get("DataWindow.Print.Orientation").toLong();
    if (orientacion == (hoja.width() < hoja.height() ? Apaisado : Normal)) hoja.transpose();
    const int zoom = int(100 * (pixelsAcross(dw.width()) - bordes) / (hoja.width() * por_milimetro));
    // A report much wider than the paper gets small on it: here it stays large enough to read, and is scrolled
    const double ancho = Pages::widthOf(informe) / hoja.width();
    const int legible = ancho > 1.2 ? std::min(int(90 * ancho), 400) : 0;
    dw.set("DataWindow.Print.Preview.Zoom", std::max(std::clamp(zoom, 40, 150), legible));
    dw.preview(informe);
}
