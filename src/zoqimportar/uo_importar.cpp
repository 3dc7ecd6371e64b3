/*
 * Carries a supplier's delivery from raw file rows in dw_2 to checked lines in dw_1 and from there
 * into the stock. Choosing a supplier, a file or a column ends in f_mostrar, which makes the lines
 * from dw_2, checks them and gives new articles a family. Editing a line, choosing an order or
 * answering a doubt only checks the lines again. The object importar does the reading, checking
 * and booking, while the panel holds the choices, which f_datos gathers afresh for each check and
 * each save.
 */
#include "zoqimportar/uo_importar.h"
#include "system/files.h"
#include "system/spreadsheet.h"
#include "windows/dialogs.h"
#include "zoqarticulos/labels/f_imprimir_etiquetas.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include <QFileInfo>
#include <QRegularExpression>

// Each field moves its label and box 760 units to the right and its tab by 10, so the four boxes
// have tabs 50 to 80, between the family box at 40 and cb_1 at 90.
uo_importar::Columna::Columna(uo_importar &panel, int campo, const char *texto, const char *tag)
    : rotulo(panel, {.at = {550 + campo * 760, 316, 430, 64}, .text = texto, .tag = tag, .align = Align::Right}),
      lista(panel, {.at = {990 + campo * 760, 304, 220, 1000}, .tab = 50 + campo * 10}) {
    // This first entry means that the file lacks the field. It shifts the numbering by one: column
    // 3 is entry 4 and shows "C", while column 0 is entry 1.
    lista.addItem("-");
    for (int columna = 0; columna < nvo_importar::COLUMNAS; ++columna) lista.addItem(QChar('A' + columna));
    lista.selectionchanged = [&panel, campo](int entrada) { panel.f_elegir_columna(campo, entrada - 1); };
}

uo_importar::uo_importar(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    uo_familia.f_init();
    cb_imprimir.setVisible(on(ETIQUETAS));
    for (const char *cantidad : {"proa_stock", "rotura", "defecto"}) dw_1.set(QString(cantidad) + ".editmask.mask", quantityMask());
    if (!on(ROTURAS)) dw_1.set("rotura.width", 0);
    if (!on(DEFECTUOSOS)) dw_1.set("defecto.width", 0);
    dw_1.set("cantp.format", quantityMask());
    // The focus moves on only if a supplier was found and the cursor is still in its code box, so
    // a user who has already gone elsewhere isn't pulled back.
    uo_proveedor.modified = [this] {
        f_proveedor();
        if (uo_proveedor.get_pk() > 0 && uo_proveedor.sle_codigo.hasFocus()) sle_1.setFocus();
    };
    // A selection made by the program needs no check here, since f_proveedor goes on to f_mostrar,
    // which checks every line.
    uo_pedido.selectionchanged = [this](long, bool usuario) { if (usuario) f_revisar(); };
    dw_1.itemchanged = [this](long fila, const QString &columna, const QString &) {
        // An answer about a doubtful article belonged to the old reference, so a new reference
        // drops it.
        if (columna == "proa_ref") dw_1.row(fila).set("eleccion", nvo_importar::Clara);
        const QString antes = importar.f_referencia(dw_1.row(fila));
        // The check is posted so that it sees the new value. When A1 becomes A2, the lines of both
        // references are checked, because what comes of an article is compared with the order
        // across its lines.
        post([this, fila, antes] { f_revisar({antes, importar.f_referencia(dw_1.row(fila))}); });
    };
    cb_1.clicked = [this] { f_cargar(); };
    cb_2.clicked = [this] { reset(); };
    cb_3.clicked = [this] { f_familia(Lineas::Elegidas); };
    uo_familia.selectionchanged = [this](long, bool usuario) { if (usuario) f_familia(Lineas::Todas); };
    cb_4.clicked = [this] { f_guardar(); };
    cb_ese.clicked = [this] { f_elegir(nvo_importar::Ese); };
    cb_otro.clicked = [this] { f_elegir(nvo_importar::Otro); };
    cb_imprimir.clicked = [this] { printLabels({etiquetas}); };
    f_proveedor();
}

long uo_importar::f_tecla(Key tecla) {
    if (tecla == Key::F4) reset();
    else if (tecla == Key::F6) uo_proveedor.cb_buscar.clicked.post();
    else return 0;
    return 1;
}

long uo_importar::f_abrirlo() {
    if (uo_proveedor.get_pk() < 1) uo_proveedor.sle_codigo.setFocus();
    return 1;
}

// Leaves repetir false, so each save starts without leave to take in a known delivery note again.
str_importacion uo_importar::f_datos() const {
    str_importacion que {.pro_pk = uo_proveedor.get_pk(), .albaran = sle_1.text().trimmed()};
    if (const long fila = uo_pedido.f_get_row(); fila > 0)       // two warehouses may have given the same number
        que.pedido = {uo_pedido.ids.item(fila, "pecab_pk").toLong(), uo_pedido.ids.item(fila, "pecab_alm").toLong()};
    return que;
}

void uo_importar::reset() {
    uo_proveedor.reset();
    sle_1.setText("");
    uo_familia.f_select_row(1);
    dw_2.reset();
    // Has to follow the clearing above: it reads the supplier's key and makes the lines from dw_2,
    // which must both be empty by now.
    f_proveedor();
    uo_proveedor.sle_codigo.setFocus();
}

// ---- The file

void uo_importar::f_proveedor() {
    const long proveedor = uo_proveedor.get_pk();
    const auto donde = importar.f_columnas(proveedor);
    for (int campo = 0; campo < 4; ++campo) columnas[campo].lista.selectItem(donde[campo] + 1);
    // The orders are loaded before the lines are shown, because the check in f_mostrar reads the
    // chosen order.
    uo_pedido.f_init(importar.f_pendientes(proveedor));
    f_mostrar();
}

void uo_importar::f_cargar() {
    QString ruta, nombre;
    if (uo_proveedor.get_pk() < 1) {
        showWarning({458, "Elija primero un proveedor."});
        return uo_proveedor.sle_codigo.setFocus();
    }
    if (chooseFileToOpen(idioma->getitem({462, "Elija el archivo que desea importar"}), ruta, nombre, {},
                         idioma->getitem({463, "Hojas de cálculo y textos,*.xlsx;*.xls;*.csv;*.txt"})) != 1) return;
    hourglass();
    QList<QStringList> filas;
    const Spreadsheet leido = readSpreadsheet(ruta, filas);
    if (!leido) return showWarning({15820, "No se puede leer este archivo. Ábralo con una hoja de cálculo, guárdelo como .xlsx y elija el"
                                           " nuevo."});
    if (filas.isEmpty()) return showWarning({11351, "El archivo no contiene datos que importar."});
    // Kept in a member because a later change of column makes the lines again without reading the
    // file.
    ib_texto = leido == PlainText;
    dw_2.reset();
    for (const QStringList &fila : filas) {
        Row destino = dw_2.row(dw_2.insertRow());
        // Of a row with 15 cells the first 12 are kept, and a shorter row leaves its remaining
        // fields unset.
        for (int columna = 0; columna < std::min<int>(int(fila.size()), nvo_importar::COLUMNAS); ++columna)
            destino.set(QString("campo%1").arg(columna + 1), fila[columna].left(255));
    }
    // Without a typed number the file's name stands for the delivery note, so that the same file is known again, also as
    // "albaran (1).xlsx".
    const bool escrito = !sle_1.text().trimmed().isEmpty() && sle_1.text() != is_de_archivo;
    // Replaced only after the comparison above, which needs the previous file's name. After
    // "A1.xlsx" the box holds A1, and "A2.xlsx" changes it to A2, but a typed 77 stays. The cut at
    // 60 matches the limit of the box, so a long name still compares equal.
    is_de_archivo = QFileInfo(diskPath(ruta)).completeBaseName().remove(QRegularExpression(" *\\(\\d+\\)$")).left(60);
    if (!escrito) sle_1.setText(is_de_archivo);
    f_mostrar();
    dw_1.setFocus();
}

void uo_importar::f_elegir_columna(int pl_campo, int pl_columna) {
    columnas[pl_campo].lista.selectItem(pl_columna + 1);
    if (uo_proveedor.get_pk() > 0) importar.f_columna(uo_proveedor.get_pk(), pl_campo, pl_columna);
    f_mostrar();
}

void uo_importar::f_mostrar() {
    nvo_importar::Columnas donde;
    for (int campo = 0; campo < 4; ++campo) donde[campo] = columnas[campo].lista.selected() - 1;
    importar.f_lineas(dw_2, donde, dw_1, ib_texto);
    // Must come before the family step, which skips lines whose article has been found.
    f_revisar();
    f_familia(Lineas::SinFamilia);
}

void uo_importar::f_revisar(const QSet<QString> &referencias) {
    importar.f_revisar(dw_1, f_datos(), referencias);
    f_dudas();
}

void uo_importar::f_dudas() { showAll(dw_1.value("dudosas") > 0, {&cb_ese, &cb_otro}); }

void uo_importar::f_elegir(nvo_importar::Eleccion eleccion) {
    // References are gathered first, so that one selected line answers for all doubtful lines with
    // the same reference. Lines that were clear keep their state.
    QSet<QString> referencias;
    for (const Row linea : dw_1) if (dw_1.isSelected(linea.number())) referencias << importar.f_referencia(linea);
    for (Row linea : dw_1)
        if (linea["eleccion"] != nvo_importar::Clara && referencias.contains(importar.f_referencia(linea)))
            linea.set("eleccion", eleccion);
    f_revisar();
    f_familia(Lineas::SinFamilia);
}

/// A choice in the box is for all new articles but those whose family was set by itself, so the next one corrects it. Once it is set for
/// some lines only, it was meant for them: the others have the family before again.
void uo_importar::f_familia(Lineas cuales) {
    const long familia = std::max(0L, uo_familia.f_get_data().toLong());
    const bool elegidas = cuales == Lineas::Elegidas;
    if (elegidas && !familia) return showNotice({459, "Elija primero una familia."});
    if (elegidas && !dw_1.nextSelected(0)) return showNotice({11529, "Elija antes una línea"});
    QSet<QString> nuevas;
    // The value in familia_antes steers later calls: null pins a family given to selected lines, a
    // positive number is the family to go back to, and 0 means there is none.
    const auto dar = [&](Row linea, long elegida, const Value &antes) {
        const long fila = uo_familia.ids.find(QString("famart_pk = %1").arg(elegida));
        linea.set("famart_pk", elegida).set("familia_antes", antes)
            .set("fam_articulo_famart_desc", fila > 0 ? uo_familia.ids.item(fila, "famart_desc") : Value(""));
        nuevas << importar.f_referencia(linea);
    };
    for (Row linea : dw_1) {
        if (linea["art_pk"] > 0) continue;
        const long actual = linea["famart_pk"].toLong();
        const Value antes = linea["familia_antes"];
        // Say a line has family 5 and the box changes to 8: it gets 8 and remembers 5. If cb_3 is
        // then pressed for other lines, it returns to 5, while the selected ones keep 8 even when
        // the box later changes to 9.
        if (elegidas && dw_1.isSelected(linea.number())) dar(linea, familia, null);
        else if (elegidas && antes > 0) dar(linea, antes.toLong(), 0);
        else if (!elegidas && actual != familia && (!actual || (cuales == Lineas::Todas && !antes.isNull()))) dar(linea, familia, actual);
    }
    // The test matters, since an empty set would make f_revisar check all lines.
    if (!nuevas.isEmpty()) f_revisar(nuevas);
    if (elegidas) dw_1.selectRow(0, false);
}

// ---- Into the stock

bool uo_importar::f_aceptar() { return !dw_1.rowCount() || savedOrGivenUp([this] { return f_guardar(); }); }

bool uo_importar::f_guardar() {
    // Brings the cell still being edited into the row before anything is read from it.
    if (!dw_1.acceptText() || !dw_1.rowCount()) return false;
    str_importacion que = f_datos();
    // Checks everything now, because a check posted by the last edit may still be waiting.
    f_revisar();
    if (dw_1.value("errores") > 0) {
        showWarning(falta({12208, "Hay líneas marcadas que no se pueden importar. Corríjalas o quíteles la marca."}));
        dw_1.setFocus();
        dw_1.scrollToRow(dw_1.find("marcado = 1 and error = 1"));
        return false;
    }
    if (que.albaran.isEmpty()) {
        showWarning({12203, "Falta el número del albarán"});
        sle_1.setFocus();
        return false;
    }
    // The list has an entry for no order, so more than one entry means that there are orders to
    // choose from.
    if (!que.pedido && uo_pedido.totalItems() > 1
        && !confirmed({460, "No ha indicado ningún número de pedido. ¿Desea importar sin pedido?"})) return false;
    hourglass();
    Mensaje aviso = importar.f_guardar(que, dw_1);
    // The first attempt also serves as the test for a repeated note. Only a yes leads to the
    // second, with No as the default button.
    if (aviso == ALBARAN_REPETIDO) {
        if (message(idioma->getitem({10076, "Atención"}),
                    idioma->getitem({12209, "El albarán %1 de este proveedor ya se ha recibido. ¿Desea recibirlo otra vez?"}, que.albaran),
                    Icon::Question, Buttons::YesNo, 2) != 1) return false;
        que.repetir = true;
        aviso = importar.f_guardar(que, dw_1);
    }
    // Nothing is cleared on failure, so the lines stay for correction or another attempt.
    if (aviso) {
        showError(aviso);
        return false;
    }
    if (que.color_nuevo) showNotice({467, "Se han creado colores nuevos. Revise su nombre en el mantenimiento de colores."});
    // Copied to the member because que ends with this call, while the labels can be printed after
    // the page is cleared.
    etiquetas = que.etiquetas;
    cb_imprimir.setEnabled(true);
    reset();
    // Takes the number from que, as reset has emptied sle_1.
    st_hecho.f_aviso(idioma->getitem({12217, "El albarán %1 se ha recibido."}, que.albaran), 6);
    return true;
}
