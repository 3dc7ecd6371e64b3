/*
 * Builds the configuration window from the table of settings and keeps it in step with what the
 * user changes. The constructor makes the pages and one field for each row, open() loads the
 * values and remembers them, and f_colocar() arranges the fields again whenever a check box is
 * clicked. On acceptance wf_guardar() compares each field with the remembered value, stores the
 * shop's settings in the database and then the terminal's in its files. Settings are found by
 * number, and the order of the table is the order on the screen.
 */
#include "zoqconfiguracion/w_configuracion.h"
#include "system/ini.h"
#include "windows/dialogs.h"
#include "zoqconfiguracion/subcuentas.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/printers.h"
#include "zoqkernel/session.h"
#include "zoqlogin/w_seleccion.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_configuracion> opens {"w_configuracion"};

w_configuracion::w_configuracion() {
    change({.width = 3280, .height = 2330, .kind = Kind::Response});
    for (const auto &pagina : paginas_ajustes) paginas.emplace_back(new Panel(tab_1))->setText(idioma->getitem(pagina.texto));
    for (const Ajuste &ajuste : ajustes) {
        // Settings that stand on both sales pages, such as DEUDA_MAXIMA, thus get a single field,
        // and a search by number can't meet the twin on the page that isn't used.
        if (ajuste.pagina == (on(TACTIL) ? Ventas : Tactil)) continue;
        // The arguments are worked out before the new field is in the deque, so back() is still
        // the setting before it. A deque also leaves its elements where they are when it grows at
        // the end.
        Campo &c = campos.emplace_back(*paginas[ajuste.pagina], ajuste, campos.empty() ? nullptr : &campos.back());
        if (ajuste.clase == Casilla) *c.pulsado = [this] { f_colocar(); };
        if (ajuste.clase == Cabecera) *c.pulsado = [this] { f_rellenar_cabecera(); };
        if (ajuste.clase == Subcuentas) *c.pulsado = [this] { f_subcuentas(); };
    }
    paginas[Ventas]->setVisible(!on(TACTIL));
    paginas[Tactil]->setVisible(on(TACTIL));
    paginas[Central]->setVisible(!gb_tpv_central);
    pb_aceptar.clicked = [this] { if (wf_guardar()) leave(); };
    pb_2.clicked = [this] { leave(); };
}

void w_configuracion::open() {
    w_raiz::open();
    setTitle(idioma->getitem({10819, "Configuración de %1"}, app_name));
    for (Campo &c : campos) {
        if (!c.leer) continue;
        c.poner(f_valor(c.ajuste));
        // Read back from the control instead of kept as loaded: if the control gives the text
        // another form, that doesn't count as a change by the user.
        c.antes = c.leer();
    }
    // Only now, because what is shown depends on check boxes that have just been given their
    // values.
    f_colocar();
}

QString w_configuracion::f_valor(const Ajuste &ajuste) const {
    if (ajuste.clase == Empresa) return iniRead(fconfig, "Empresa", "Empresa", "1");
    if (ajuste.clase == Impresora) return installedPrinter(*printerRole(ajuste.numero - IMPRESORA));
    // The stored key can't be shown, so dots only tell that there is one. Left alone, they equal
    // the remembered value and aren't saved.
    if (ajuste.numero == CLAVE_PRECIOS) return kernel->f_get_descriptor(CLAVE_PRECIOS).isEmpty() ? QString("") : clave_oculta;
    return ajuste.numero == CENTRAL_CLAVE ? centralPassword() : kernel->f_get_descriptor(ajuste.numero);
}

// The setting must have a field in this window, since the result of the search is used without a
// check.
Campo &w_configuracion::campo(long ajuste) {
    return *std::find_if(campos.begin(), campos.end(), [&](const Campo &c) { return c.ajuste.numero == ajuste; });
}
Control &w_configuracion::f_control(long ajuste) { return *campo(ajuste).caja; }

// A check box in the window counts as it stands, even before it is stored. Settings without a
// field are taken from the stored ones: with TACTIL on, the page Ventas isn't built, so VALES
// comes from there.
bool w_configuracion::vale(long ajuste) {
    for (const Campo &c : campos) if (c.ajuste.numero == ajuste) return c.leer() == "1";
    return on(Descriptor(ajuste));
}

// Goes through the fields in table order, which has to keep each page's rows together because y
// starts again at 36 when the page changes. A line is as high as its highest visible field. If a
// row at 36 is 112 high, the next begins at 148; if that one is hidden its height stays 0, and the
// one after it begins at 148 too.
void w_configuracion::f_colocar() {
    paginas[Contaplus]->setVisible(vale(93));

    int y = 0, alto = 0;
    const Ajuste *anterior = nullptr;
    for (Campo &c : campos) {
        const Ajuste &a = c.ajuste;
        if (!anterior || anterior->pagina != a.pagina) y = 36;
        else if (a.texto) y += alto;
        // A setting without a text keeps the height reached so far, as it shares the line of the
        // one before it.
        if (!anterior || anterior->pagina != a.pagina || a.texto) alto = 0;
        anterior = &a;
        const bool visible = !a.mas.si || vale(a.mas.si);
        if (visible) alto = std::max(alto, c.alto_linea);
        c.colocar(y, visible, !a.mas.con || vale(a.mas.con));
    }
}

/// Fills in the heading of receipts with the shop's company; where there are several, the user chooses one.
void w_configuracion::f_rellenar_cabecera() {
    const bool varias = sqlca.value("SELECT count(*) FROM empresa").toLong() > 1;
    const Value empresa = varias ? Value(ask("w_seleccion", w_seleccion::Companies).number()) : sqlca.value("SELECT emp_pk FROM empresa");
    // A postcode is filled up to five digits if the country is 1 or not given, so 1234 becomes
    // 01234; elsewhere it keeps its length. Empty parts become NULL, which concat_ws leaves out
    // together with their separator.
    const Selected datos = sqlca.select("SELECT emp_desc, concat_ws(', ', nullif(dp_calle, ''), nullif(dp_numero, '')),"
                                        " concat_ws(' ', lpad(nullif(cp_pk, 0), if(ifnull(pais_pk, 1) = 1, 5, length(cp_pk)), 0),"
                                        " dp_poblacion), dp_telefono, dp_fax, emp_cif FROM empresa LEFT JOIN dp_dirpostal USING (dp_pk)"
                                        " WHERE emp_pk = ?", empresa);
    if (datos.status() != SqlDone) return;
    int n = 0;
    // The numbers follow the order of the query's columns. The values only go into the window and
    // are stored on acceptance, like typed ones.
    for (const long linea : {133, 134, 138, 135, 136, 137}) campo(linea).poner(datos[n++].text());
}

/// Brings the accounting package up to date in the folder that the page shows, stored or not.
void w_configuracion::f_subcuentas() {
    hourglass();
    if (const long fallo = f_actualizar_subcuentas(f_control(140).text())) showError(fallo);
    else showNotice({11995, "Las subcuentas están actualizadas."});
}

/// Writes only what was changed. A password that is still stored in clear text is encrypted.
bool w_configuracion::wf_guardar() {
    std::vector<std::pair<long, QString>> cambios;
    for (const Campo &c : campos) {
        const long numero = c.ajuste.numero;
        if (!c.leer || numero >= EMPRESA) continue;
        const QString valor = c.leer();
        // The field shows the password in clear, so it can equal the stored text only if that
        // isn't encrypted yet. It is then saved although nobody changed it.
        const bool en_claro = numero == CENTRAL_CLAVE && !valor.isEmpty() && valor == kernel->f_get_descriptor(numero);
        if (!c.cambiado() && !en_claro) continue;
        if (c.ajuste.clase != Clave) cambios.emplace_back(numero, valor);
        else if (numero == CENTRAL_CLAVE) cambios.emplace_back(numero, valor.isEmpty() ? valor : sealedCentralPassword(valor));
        else cambios.emplace_back(numero, valor.trimmed().isEmpty() ? QString("") : priceKeyHash(valor));
    }
    // All changes of the shop go into one save. If it fails, the remembered values stay as they
    // were and the window stays open, so accepting again tries the same changes.
    if (!sqlca.save([&] { for (const auto &[numero, valor] : cambios) kernel->f_set_descriptor(numero, valor); })) {
        showError({10085, "No se han podido guardar los datos"});
        return false;
    }
    QString fallo;                               // the terminal's file that can't be written
    // Shop settings fall through to the last branch, as they are stored by now. A terminal setting
    // that couldn't be written keeps its old remembered value and is therefore tried again at the
    // next acceptance.
    for (Campo &c : campos) {
        if (!c.cambiado()) continue;
        if (c.ajuste.clase == Empresa && !iniWrite(fconfig, "Empresa", "Empresa", c.leer())) fallo = fconfig;
        else if (c.ajuste.clase == Impresora && !setPrinter(*printerRole(c.ajuste.numero - IMPRESORA), c.leer())) fallo = fconfig2;
        else c.antes = c.leer();
    }
    if (!fallo.isEmpty())
        showError({14250, "Los ajustes de la tienda se han guardado, pero no los de este terminal: no se puede escribir en el archivo %1."},
                  {fallo});
    return fallo.isEmpty();
}
