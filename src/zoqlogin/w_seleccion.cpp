/*
 * Fills one list window with whatever the caller's number asks for and answers with the clave of
 * the chosen row. open() takes title and layout from the table ofertas, f_filtrar() and key() are
 * two ways to find a row, and f_aceptar() closes the window with the answer. Once f_nuevo() has
 * set ib_haynuevo, letters belong to the new row and accepting saves first.
 */
#include "zoqlogin/w_seleccion.h"
#include "datawindow/expression.h"
#include "zoqkernel/saving.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_seleccion> opens {"w_seleccion"};

w_seleccion::w_seleccion() {
    change({.width = 1773, .height = 2152, .kind = Kind::Response});
    for (SingleLineEdit *caja : std::initializer_list<SingleLineEdit *> {&sle_1, &sle_2}) caja->keyDown = [this, caja](Key key, Modifiers) {
        if (key != Key::Enter) return 0;
        f_filtrar();
        if (!dw_1.rowCount()) caja->selectAll(); // nothing was found: the next search replaces the text
        return 1;
    };
    pb_4.clicked = [this] { f_filtrar(); };
    pb_5.clicked = [this] {
        sle_1.setText("");
        sle_2.setText("");
        dw_1.setFilter("");
        sle_2.setFocus();
    };
    // Only when no row is selected yet is the current one chosen, so coming back to the list keeps
    // the choice.
    dw_1.getfocus = [this] { if (!dw_1.nextSelected(0)) dw_1.f_select_row(dw_1.currentRow()); };
    dw_1.enter = [] { return 0; };               // Enter accepts the chosen row
    dw_1.doubleclicked += [this](long fila) { if (fila > 0) pb_1.clicked(); };
    pb_1.clicked = [this] { f_aceptar(); };
    pb_3.clicked = [this] { f_nuevo(); };
    pb_2.clicked = [this] { leave(); };
}

// What can be chosen from. Each layout has the columns clave, which is the answer, codigo and nombre as the user knows them, and busca: all
// texts to look in.
static const struct { long clase, titulo; const char *lista; } ofertas[] = {
    {w_seleccion::Companies, 11644, "dw_seleccion_empresas"},
    {w_seleccion::OtherCompanies, 11645, "dw_seleccion_empresas"},
    {w_seleccion::Warehouses, 11503, "dw_seleccion_almacenes"},
    {w_seleccion::Articles, 11646, "dw_seleccion_articulos"},
    {w_seleccion::ActiveArticles, 11646, "dw_seleccion_articulos"},
    {w_seleccion::Transports, 11647, "dw_seleccion_transportes"},
    {w_seleccion::Remarks, 11648, "dw_seleccion_observaciones"},
};

void w_seleccion::open() {
    const long pedido = parameter().number();
    // A number below 0 says two things: -7 selects the warehouses and hands 7 to retrieve() as the
    // company.
    const long clase = pedido < 0 ? long(Warehouses) : pedido;
    // A number that isn't in the table leaves title and layout as they are.
    for (const auto &oferta : ofertas) {
        if (oferta.clase != clase) continue;
        setTitle(idioma->getitem(oferta.titulo));
        dw_1.setLayout(oferta.lista);
    }
    w_raiz::open();
    Where siempre;
    if (clase == ActiveArticles) siempre.add("estart_pk = 1");
    if (clase == Companies || clase == OtherCompanies) siempre.add(nvologin->f_sus_empresas());
    pb_3.setVisible(clase == Transports || clase == Remarks);
    showAll(clase != Remarks, {&st_2, &sle_1});
    dw_1.retrieve({-pedido}, siempre);           // the argument is the company whose warehouses stand out
    if (dw_1.rowCount() == 1) dw_1.f_select_row(1);
}

void w_seleccion::f_nuevo() {
    if (!dw_1.acceptText()) return;
    ib_haynuevo = true;
    // Columns take typing once they have a tab sequence; key columns are left out, so nobody can
    // type a key.
    for (const LayoutObject &campo : dw_1.layout().objects)
        if (campo.kind == LayoutObject::Column && !dw_1.layout().columns[campo.field].key) dw_1.set(campo.name + ".tabsequence", 10);
    dw_1.f_select_row(dw_1.insertRow());
    dw_1.setColumn("nombre");
    dw_1.setFocus();
}

void w_seleccion::f_aceptar() {
    // When saving fails the window stays open with the new rows, and no answer is given.
    if (ib_haynuevo && !saveList(dw_1)) return;
    const long fila = dw_1.nextSelected(0);
    // With no row selected, or a row without a clave, nothing happens and the user can go on
    // choosing.
    if (fila && !dw_1.item(fila, "clave").isNull()) leave(dw_1.item(fila, "clave"));
}

void w_seleccion::f_filtrar() {
    QStringList condiciones;
    // sle_2 holds capitals, so comparing with upper(busca) ignores case. RUIZ in one box and 12 in
    // the other ask for rows that contain RUIZ and have code 12; two empty boxes give an empty
    // filter, which shows all rows.
    if (!sle_2.text().isEmpty()) condiciones << "upper(busca) like " + quoted('%' + sle_2.text() + '%');
    if (!sle_1.text().isEmpty()) condiciones << "long(codigo) = " + sle_1.text();
    dw_1.setFilter(condiciones.join(" and "));
    if (!dw_1.rowCount()) return;
    dw_1.f_select_row(1);
    dw_1.setFocus();
}

/// Letters and digits typed in the list lead to the first row that begins with them.
long w_seleccion::key(Key key, Modifiers modifiers) {
    const bool pad = key >= Key::Pad0 && key <= Key::Pad9;
    // Pad keys are counted from Pad0, so Pad7 becomes '0' + 7, the same character as the 7 above
    // the letters.
    const QChar letra(pad ? '0' + int(key) - int(Key::Pad0) : int(key));
    if (ib_haynuevo || !dw_1.hasFocus() || modifiers == Modifiers::Ctrl || !(letra.isUpper() || letra.isDigit() || letra == ' ')) return 0;
    is_teclado += letra;
    // After R and U the search compares the first two letters of nombre with RU. Each letter
    // starts the second anew; once it has run out, timer() empties is_teclado and the next letter
    // begins another word.
    dw_1.f_select_row(dw_1.find(QString("upper(left(nombre, %1)) = %2").arg(is_teclado.size()).arg(quoted(is_teclado))));
    startTimer(1);
    return 1;
}

void w_seleccion::timer() {
    is_teclado.clear();
    stopTimer();
}
