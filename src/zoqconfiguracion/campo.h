#pragma once
#include "windows/controls.h"
#include "zoqconfiguracion/paginas.h"
#include <functional>

/// Dots in the place of a stored password, which nobody can read any more. Whatever is typed takes its place.
extern const QString clave_oculta;

/// A setting in the configuration window: its controls from left to right, and its value as text.
class Campo {
public:
    /// A setting without a text of its own goes on where the line of `anterior` ends.
    Campo(Panel &donde, const Ajuste &cual, const Campo *anterior);

    const Ajuste &ajuste;
    std::function<QString()> leer;               // the value now; empty for headings and buttons, which have none
    std::function<void(const QString &)> poner;
    QString antes;                               // the stored value
    bool cambiado() const { return leer && leer() != antes; }

    Control *caja = nullptr;                     // the control in which it is changed
    Event<void()> *pulsado = nullptr;            // the click on a check box or a button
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

    template <class C> C &nuevo(C *control, int y, int hasta);   // y counts from the top of the line
    Face situada(int ancho, int alto = 92) const;                // place of a box, behind the label
    void escrita(TextBox &de);                                   // a text box whose text is the value
    SingleLineEdit &texto(const Face &face);
    DropDownList &lista(const QStringList &entradas);
    PictureButton &elegir(const char *dibujo);

    struct Parte { std::unique_ptr<Control> control; int y; };
    std::vector<Parte> partes;
    Panel &pagina;
    const int columna;                           // x at which the boxes of the page begin
    const int tab;
    const bool con_otra;                         // the next setting goes on in this line
    int x;                                       // where the next control begins
};
