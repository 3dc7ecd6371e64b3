/*
 * Builds the controls for one row of the settings table and gives them a common way to be read and
 * filled. The constructor picks a builder by the kind of row; controls go through nuevo, which
 * keeps them in partes and moves x to where the next one begins. Builders for settings with a
 * value leave leer and poner behind, which carry it as text whatever the control is. The label has
 * to come first, since it sets x, and the text behind the box last. Afterwards colocar sets the
 * height, visibility and state of the whole row.
 */
#include "zoqconfiguracion/campo.h"
#include "printing/printer.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"

static constexpr int Margen = 40, Ancho = 3120;

// A private use character, which is not normally typed, so clave can tell this mask from a real
// password.
const QString clave_oculta(8, QChar(0xE000));

// The row must be an element of ajustes itself, not a copy, since its address gives the tab order
// (10 for the first, 20 for the second) and leads to the next row. One without a text continues
// the line of the row before, so anterior may be null only for a row that has a text.
Campo::Campo(Panel &donde, const Ajuste &cual, const Campo *anterior)
    : ajuste(cual), pagina(donde), columna(paginas_ajustes[cual.pagina].cajas), tab(int(&cual - ajustes + 1) * 10),
      con_otra(&cual + 1 < std::end(ajustes) && !(&cual + 1)->texto), x(cual.texto ? columna : anterior->x) {
    const bool se_nombra = ajuste.clase == Casilla || ajuste.clase == Cabecera || ajuste.clase == Subcuentas;
    if (ajuste.texto && !se_nombra) titulo();
    switch (ajuste.clase) {
        case Titulo:                    break;
        case Casilla:                   casilla(); break;
        case Cabecera: case Subcuentas: boton(); break;
        case Numero:                    numero(); break;
        case Texto:                     texto(situada(1700)); break;
        case Clave:                     clave(); break;
        case Parrafo:                   parrafo(); break;
        case Color:                     color(); break;
        case Carpeta: case Fichero:     ruta(); break;
        case Opcion:                    opcion(); break;
        case Lista: case Empresa:       fila(); break;
        case Tono:                      tono(); break;
        case Impresora:                 impresora(); break;
    }
    if (ajuste.mas.detras) detras();
}

void Campo::colocar(int y, bool visible, bool activo) {
    for (const auto &[control, dentro] : partes) {
        // The offset lines up parts of different height: with y at 100 a box stands at 100 and its
        // label at 114.
        control->move(control->x(), y + dentro);
        control->setVisible(visible);
        control->setEnabled(activo);
    }
}

// ---- Parts of a setting

template <class C> C &Campo::nuevo(C *control, int y, int hasta) {
    // Takes ownership. The control lives on the heap and stays put when partes grows, so the
    // functions built below may hold references to it.
    partes.push_back({std::unique_ptr<Control>(control), y});
    x = hasta;
    return *control;
}

Face Campo::situada(int ancho, int alto) const {
    // Trims the width to the right edge: from x = 1830 a list that asks for 1300 gets 1290.
    return {.at = {x, 0, std::min(ancho, Ancho - x), alto}, .tab = tab};
}

void Campo::escrita(TextBox &de) {
    leer = [&de] { return de.text(); };
    poner = [&de](const QString &valor) { de.setText(valor); };
    caja = &de;
}

SingleLineEdit &Campo::texto(const Face &face) {
    auto &de = nuevo(new SingleLineEdit(pagina, face), 0, x + face.at.width + 20);
    de.setLimit(255);
    escrita(de);
    return de;
}

DropDownList &Campo::lista(const QStringList &entradas) {
    auto &de = nuevo(new DropDownList(pagina, situada(1300, 700)), 0, Ancho);
    de.setItems(entradas);
    caja = &de;
    return de;
}

PictureButton &Campo::elegir(const char *dibujo) {
    Face face = situada(101);
    // Falls between the number of the box and that of the next row, which is 10 higher.
    face.tab++;
    face.picture = dibujo;
    return nuevo(new PictureButton(pagina, face), 0, x + 121);
}

/// The label of a setting: before a box it ends with a colon.
static QString rotulo(long texto, bool ante_caja) {
    // Final full stops are dropped before a box, so "Total..." becomes "Total:".
    QString dice = idioma->getitem(texto);
    while (ante_caja && dice.endsWith('.')) dice.chop(1);
    return ante_caja ? dice + ':' : dice;
}

void Campo::titulo() {
    const bool de_varias = ajuste.clase == Titulo;
    nuevo(new StaticText(pagina, {.at = {Margen, 0, columna - Margen - 20, 64}, .bold = de_varias}), de_varias ? 36 : 14, columna)
        .setText(rotulo(ajuste.texto, !de_varias));
}

void Campo::detras() {
    // If another box follows on the same line, the text gets just 200 so that there is room:
    // starting at 2268, it lets the next box begin at 2468.
    const int desde = x, ancho = con_otra ? 200 : Ancho - x;
    nuevo(new StaticText(pagina, {.at = {desde, 0, ancho, 64}}), 14, desde + ancho).setText(rotulo(ajuste.mas.detras, con_otra));
}

// ---- Each kind of setting

void Campo::casilla() {
    // With a box beside it the text must end 20 before the column; otherwise it may run to the
    // right edge.
    const int ancho = con_otra ? columna - Margen - 20 : Ancho - Margen;
    auto &de = nuevo(new CheckBox(pagina, {.at = {Margen, 0, ancho, 80}, .tab = tab}), 6, columna);
    de.setText(rotulo(ajuste.texto, con_otra));
    leer = [&de] { return de.checked() ? "1" : "0"; };
    poner = [&de](const QString &valor) { de.setChecked(valor == "1"); };
    caja = &de;
    pulsado = &de.clicked;
}

// Sets neither leer nor poner, as a button holds no value.
void Campo::boton() {
    auto &de = nuevo(new CommandButton(pagina, situada(ajuste.clase == Cabecera ? 1100 : 1700, 96)), 0, Ancho);
    de.setText(idioma->getitem(ajuste.texto));
    pulsado = &de.clicked;
}

void Campo::numero() {
    const QString mascara = ajuste.mas.mascara;
    // Grows with the mask: the six characters of "#####0" give 130 + 288 = 418.
    const int ancho = 130 + 48 * int(mascara.size());
    const bool decimales = mascara.contains('.');
    auto &de = nuevo(new uvo_editmask(pagina, situada(ancho)), 0, x + ancho + 20);
    de.setMask(mascara, decimales ? MaskKind::Decimal : MaskKind::Number);
    escrita(de);
    // Has to follow escrita, whose reader it replaces: the amount is read as a number and not as
    // the mask formats it.
    if (decimales) leer = [&de] { return de.amount().toString(); };
}

void Campo::clave() {
    Face face = situada(700);
    face.password = true;
    auto &de = texto(face);
    de.setLimit(60);                             // an encrypted password is longer than the typed one
    // The untouched mask is left alone. Once it is edited, what remains of it goes: typing "a"
    // behind it leaves "a", and deleting one character empties the box. Should setText raise the
    // event again, nothing is left to remove and it ends there.
    de.changed = [&de] {
        const QString escrito = de.text();
        if (escrito != clave_oculta && escrito.contains(clave_oculta[0])) de.setText(QString(escrito).remove(clave_oculta[0]));
    };
}

void Campo::parrafo() {
    auto &de = nuevo(new MultiLineEdit(pagina, situada(1700, 270)), 0, Ancho);
    de.setLimit(255);
    escrita(de);
    alto_linea = 310;
}

void Campo::color() {
    auto &muestra = nuevo(new StaticText(pagina, {.at = {x, 0, 370, 80}, .border = Border::Box}), 6, x + 390);
    // The background of the sample is itself the value; it changes only if the dialog answers 1.
    elegir("Custom073!").clicked = [&muestra] {
        int color = muestra.background();
        if (chooseColour(color) == 1) muestra.setBackground(color);
    };
    leer = [&muestra] { return QString::number(muestra.background()); };
    poner = [&muestra](const QString &valor) { muestra.setBackground(int(toLong(valor))); };
    caja = &muestra;
}

void Campo::ruta() {
    auto &de = texto(situada(1150));
    poner = [&de](const QString &valor) { de.setText(QString(valor).replace('\\', '/')); };       // as paths are written here
    // The click keeps a pointer to this Campo, which therefore must stay at its address. The
    // chosen path goes through poner, so its backslashes are turned as well.
    elegir("Custom050!").clicked = [this, &de] {
        QString ruta = de.text(), nombre;
        const QString titulo = idioma->getitem(ajuste.mas.dialogo ? ajuste.mas.dialogo : ajuste.texto);
        if ((ajuste.clase == Carpeta ? chooseFolder(titulo, ruta)
             : chooseFileToSave(titulo, ruta, nombre, {}, idioma->getitem({11815, "Archivos de texto (*.txt),*.txt"}))) == 1)
            poner(ruta);
    };
}

void Campo::opcion() {
    QStringList entradas;
    // The stored value is the position less 1, so the texts must stand without a gap between them.
    for (const long opcion : ajuste.mas.opciones) if (opcion) entradas << idioma->getitem(opcion);
    auto &de = lista(entradas);
    leer = [&de] { return QString::number(de.selected() - 1); };
    // With four entries "3" selects the fourth, "9" does too, and "-1" selects the first. At least
    // one entry is needed, or the upper bound of clamp would lie below the lower.
    poner = [&de](const QString &valor) { de.selectItem(std::clamp(int(toLong(valor)), 0, de.totalItems() - 1) + 1); };
}

void Campo::fila() {
    const Filas &filas = ajuste.mas.filas;
    auto &de = nuevo(new uvo_dropdown(pagina, situada(1300, 700), {filas.layout, filas.clave, filas.nombre,
                                      filas.ninguna ? idioma->getitem(filas.ninguna) : QString("")}), 0, Ancho);
    // The companies are narrowed to those that the login gives; other lists get no condition.
    de.f_init(ajuste.clase == Empresa ? nvologin->f_sus_empresas() : Where());
    leer = [&de] { return de.f_get_data().text(); };
    poner = [&de](const QString &valor) { de.f_find_item(toLong(valor)); };
    caja = &de;
}

void Campo::tono() {
    auto &de = nuevo(new TrackBar(pagina, situada(900)), 0, Ancho);
    de.setRange(0, 2000);
    leer = [&de] { return QString::number(de.position()); };
    poner = [&de](const QString &valor) { de.setPosition(int(toLong(valor))); };
    caja = &de;
}

void Campo::impresora() {
    auto &de = lista(QStringList {idioma->getitem({256, "[Ninguno]"})} + printers());
    // The first entry stands for no printer and is read as empty text.
    leer = [&de] { return de.selected() > 1 ? de.text() : QString(""); };
    // A name that is not among the printers of this machine falls back to that first entry.
    poner = [&de](const QString &valor) { de.selectItem(std::max(1, de.findItem(valor))); };
}
