/*
 * Searches articles while the user types and returns the chosen one to the window that asked.
 * Typing sets ib_cambio and starts a short timer; the timer, the buttons and the other boxes all
 * lead to f_actualizar, which builds the conditions with f_filtro, reads the list and selects its
 * first row. Enter or a double click then ends in f_return, which closes the window with the
 * article. f_filtro and f_limpiar are virtual, so a derived window can add boxes of its own.
 */
#include "zoqarticulos/w_buscaarticulo.h"
#include "zoqarticulos/str_paso_ventana.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_buscaarticulo> opens {"w_buscaarticulo"};

/// The most rows that are listed; below them the list says that there are more. Sorting and sending 100,000 takes ten times as long.
static constexpr int pagina = 1000;

w_buscaarticulo::w_buscaarticulo() {
    change({.width = 3547, .height = 2028, .title = "Buscador de artículos", .tag = "I:11260#", .kind = Kind::Response, .awaited = true});
    for (SingleLineEdit *caja : {&sle_nombre, &sle_ref}) {
        caja->changed = [this] {
            ib_cambio = true;
            startTimer(0.1);                     // one search for letters typed quickly
        };
        caja->keyDown = [this, caja](Key tecla, Modifiers) {
            if (tecla != Key::Enter && tecla != Key::Up && tecla != Key::Down) return 0;
            // True if the list already matches the text. Otherwise the search is made now, without
            // waiting for the timer.
            const bool vista = !ib_cambio;
            if (!vista) f_actualizar();
            if (!dw_listadoarticulos.rowCount()) {
                caja->selectAll();               // nothing was found: the next search replaces the text
                return 1;
            }
            dw_listadoarticulos.setFocus();
            // An arrow moves on from the selected row only in a list the user has already seen;
            // after a new search the first row stays selected. Enter is never passed on, so
            // choosing takes a second Enter.
            if (vista && tecla != Key::Enter) type(tecla);
            return 1;
        };
    }
    cbx_1.clicked = [this] { f_actualizar(); };
    // Only the user's choice searches. Changes made by the program, as in f_limpiar, are followed
    // by a search of their own.
    uo_1.selectionchanged = [this](long, bool usuario) { if (usuario) f_actualizar(); };
    cb_1.clicked = [this] {
        f_actualizar();
        sle_nombre.setFocus();
        sle_nombre.selectAll();                  // the next search replaces the text
    };
    cb_2.clicked = [this] { f_limpiar(); };
    cb_3.clicked = [this] { leave(); };
    dw_listadoarticulos.enter = [this] {
        f_return(dw_listadoarticulos.nextSelected(0));
        return 1;
    };
    dw_listadoarticulos.clicked += [this](long fila) { if (fila > 0) dw_listadoarticulos.ue_accion(fila); };
    dw_listadoarticulos.doubleclicked += [this](long fila) { f_return(fila); };
}

void w_buscaarticulo::open() {
    w_raiz::open();
    uo_1.is_opcional = idioma->getitem({11507, " [ Familia ]"});
    uo_1.f_init();
    dw_listadoarticulos.set("stock.format", quantityMask());
    f_actualizar();
}

// Returns 1 for keys used here and 0 for the rest. Letters and digits count only with no modifier
// or Shift, so that combinations with Ctrl or Alt keep their meaning.
long w_buscaarticulo::key(Key tecla, Modifiers teclas) {
    const QChar letra {int(tecla)};
    if (tecla == Key::F5) cb_2.clicked();
    else if (tecla == Key::F6 || tecla == Key::F9) cb_1.clicked();
    else if (dw_listadoarticulos.hasFocus() && (letra.isUpper() || letra.isDigit())
             && (teclas == Modifiers::None || teclas == Modifiers::Shift)) {
        (lastFocused() ? lastFocused() : &sle_nombre)->setFocus();               // typing in the list begins another search
        type(tecla, letra.toLower());
    } else return 0;
    return 1;
}

Where w_buscaarticulo::f_filtro() {
    Where filtro;
    if (const auto *pedido = parameter().as<Where>()) filtro.add(*pedido);
    if (on(OCULTAR_BAJAS)) filtro.add("estart_pk = 1");
    // Each word is a condition of its own: "camisa azul" needs both words, in whatever order they
    // stand.
    for (const QString &palabra : sle_nombre.text().split(' ')) filtro.given(is_donde + " LIKE ?", like(palabra));
    filtro.given("art_ref LIKE ?", like(sle_ref.text())).given("articulos.famart_pk = ?", uo_1.f_get_data());
    if (cbx_1.checked()) filtro.add(is_stock + " > 0");
    return filtro;
}

void w_buscaarticulo::f_actualizar() {
    // A search that is still waiting for the timer would only repeat this one.
    stopTimer();
    ib_cambio = false;
    const QString texto = sle_nombre.text().trimmed();
    Where filtro = f_filtro().limit(pagina);
    // With text, an article whose reference is exactly that text comes first, then descriptions
    // that begin with it, then the others by description. mid(1) drops the leading wildcard of the
    // pattern, which turns "contains" into "begins with".
    if (texto.isEmpty()) filtro.orderBy("art_desc");
    else filtro.orderBy("art_ref = ? DESC, art_desc LIKE ? DESC, art_desc", texto, like(texto).mid(1));
    dw_listadoarticulos.retrieve({}, filtro);
    dw_listadoarticulos.f_select_row(1);
    // Called even if nothing was found, so handlers of ue_accion must cope with a row that isn't
    // there.
    dw_listadoarticulos.ue_accion(dw_listadoarticulos.currentRow());
}

void w_buscaarticulo::f_limpiar() {
    sle_nombre.setText("");
    sle_ref.setText("");
    cbx_1.setChecked(false);
    uo_1.f_find_item(-1);
    f_actualizar();
    sle_nombre.setFocus();
}

void w_buscaarticulo::f_return(long fila) {
    // No row is selected, or the double click was not on one.
    if (fila < 1) return;
    const Row articulo = dw_listadoarticulos.row(fila);
    leave(str_paso_ventana {
        .pk = articulo["art_pk"].toLong(), .talla = {articulo["talla_pk"].toLong(), articulo["talla_alm"].toLong()},
        .tipta_pk = articulo["tipta_pk"].toLong(), .color_pk = articulo["color_pk"].toLong(), .de_talla = on(TALLAS),
        .referencia = articulo["art_ref"], .descripcion = articulo["art_desc"], .cod_bar = articulo["art_codbar"],
        .modelo = articulo["proa_ref"], .pro_pk = articulo["pro_pk"].toLong(), .famart_pk = articulo["famart_pk"].toLong(),
        .estado = articulo["estart_pk"].toLong(), .pvp = articulo["art_pvp"], .iva = articulo["famart_iva"],
        .recargo = articulo["famart_recargo"]});
}
