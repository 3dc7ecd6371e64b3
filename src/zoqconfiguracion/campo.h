#pragma once
#include "windows/controls.h"
#include "zoqconfiguracion/ajustes.h"
#include <functional>

/// Shown as dots where a password is stored that nobody can read any more. Whatever is typed takes its place.
extern const QString clave_oculta;

/// A setting in the configuration window: its controls from left to right, and its value as text.
class Campo {
public:
    /// One without a text of its own goes on where the line of `anterior` ends.
    Campo(Panel &donde, const Ajuste &cual, const Campo *anterior);

    const Ajuste &ajuste;
    std::function<QString()> leer;               // none where there is nothing to set
    std::function<void(const QString &)> poner;
    QString antes;                               // as it was stored
    bool cambiado() const { return leer && leer() != antes; }

    Control *caja = nullptr;                     // in which it is changed
    Event<void()> *pulsado = nullptr;            // of a check box or a button
    int alto_linea = 112;
    void colocar(int y, bool visible, bool activo);

private:
    void titulo();
    void casilla();
    void boton();
    void numero();
    void clave();
    void parrafo();
    void color();
    void ruta();
    void opcion();
    void fila();
    void tono();
    void impresora();
    void detras();

    template <class C> C &nuevo(C *control, int y, int hasta);   // y within the line
    Face situada(int ancho, int alto = 92) const;                // a box
    void escrita(TextBox &de);                                   // whose text is the value
    SingleLineEdit &texto(const Face &face);
    DropDownList &lista(const QStringList &entradas);
    PictureButton &elegir(const char *dibujo);

    struct Parte { std::unique_ptr<Control> control; int y; };
    std::vector<Parte> partes;
    Panel &pagina;
    const int columna;                           // where the boxes of the page begin
    const int tab;
    const bool con_otra;                         // the next one goes on in this line
    int x;                                       // where the next control begins
};
