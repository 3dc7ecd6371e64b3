#include "zoqconfiguracion/w_configuracion.h"
#include "printing/printer.h"
#include "system/ini.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqconfiguracion/ajustes.h"
#include "zoqconfiguracion/subcuentas.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/printers.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_configuracion> opens {"w_configuracion"};

static constexpr int Margen = 40, Linea = 112, Ancho = 3120;

/// A setting in the window: its controls, and its value as text.
struct w_configuracion::Campo {
    struct Parte { std::unique_ptr<Control> control; int y; };
    const Ajuste &ajuste;
    std::vector<Parte> partes {};                // y within the line
    Control *caja = nullptr;                     // in which it is changed
    std::function<QString()> leer {};
    std::function<void(const QString &)> poner {};
    QString antes {};
    int derecha = 0, alto = Linea;

    bool cambiado() const { return leer && leer() != antes; }
};

// ---- How each kind of setting is shown

/// What a label says: before a box it ends with a colon.
static QString rotulo(long texto, bool caja) {
    QString dice = idioma->getitem(texto);
    while (caja && dice.endsWith('.')) dice.chop(1);
    return caja ? dice + ':' : dice;
}

void w_configuracion::crear(const Ajuste &a) {
    Panel &pagina = *paginas[a.pagina];
    Campo *anterior = campos.empty() ? nullptr : campos.back().get();
    Campo &c = *campos.emplace_back(new Campo {a});
    const bool primera = a.texto != 0, con_otra = &a + 1 < std::end(ajustes) && !(&a + 1)->texto;
    const int columna = paginas_ajustes[a.pagina].cajas;
    int x = primera ? columna : anterior->derecha;
    const auto nueva = [&]<class C>(C *control, int y, int derecha) -> C & {
        c.partes.push_back({std::unique_ptr<Control>(control), y});
        c.derecha = derecha;
        return *control;
    };
    const auto situada = [&](int ancho, int alto = 92) {         // a box
        return Face {.at = {x, 0, std::min(ancho, Ancho - x), alto}, .tab = int(campos.size()) * 10};
    };
    const auto escrita = [&](TextBox &caja) {                    // its text is the value
        c.leer = [&caja] { return caja.text(); };
        c.poner = [&caja](const QString &valor) { caja.setText(valor); };
        c.caja = &caja;
    };
    const auto texto = [&](const Face &face) -> SingleLineEdit & {
        auto &caja = nueva(new SingleLineEdit(pagina, face), 0, x + face.at.width + 20);
        caja.setLimit(255);
        escrita(caja);
        return caja;
    };
    const auto lista = [&](const QStringList &entradas) -> DropDownList & {
        auto &caja = nueva(new DropDownList(pagina, situada(1300, 700)), 0, Ancho);
        caja.setItems(entradas);
        c.caja = &caja;
        return caja;
    };
    const auto boton = [&](const char *dibujo) -> PictureButton & {
        x = c.derecha;
        Face face = situada(101);
        face.tab++;
        face.picture = dibujo;
        return nueva(new PictureButton(pagina, face), 0, x + 121);
    };

    if (a.clase == Casilla) {
        const int ancho = con_otra ? columna - Margen - 20 : Ancho - Margen;
        auto &caja = nueva(new CheckBox(pagina, {.at = {Margen, 0, ancho, 80}, .tab = int(campos.size()) * 10}), 6, columna);
        caja.setText(rotulo(a.texto, con_otra));
        caja.clicked = [this] { f_colocar(); };
        c.leer = [&caja] { return caja.checked() ? "1" : "0"; };
        c.poner = [&caja](const QString &valor) { caja.setChecked(valor == "1"); };
        c.caja = &caja;
        return;
    }
    if (a.clase == Cabecera || a.clase == Subcuentas) {
        auto &orden = nueva(new CommandButton(pagina, situada(a.clase == Cabecera ? 1100 : 1700, 96)), 0, Ancho);
        orden.setText(idioma->getitem(a.texto));
        if (a.clase == Cabecera) orden.clicked = [this] { f_rellenar_cabecera(); };
        else orden.clicked = [this] { f_subcuentas(); };
        return;
    }
    if (primera) nueva(new StaticText(pagina, {.at = {Margen, 0, columna - Margen - 20, 64}, .bold = a.clase == Titulo}), a.clase == Titulo ? 36 : 14, columna)
        .setText(rotulo(a.texto, a.clase != Titulo));

    switch (a.clase) {
        case Casilla: case Titulo: case Cabecera: case Subcuentas: break;
        case Numero: {
            const QString mascara = a.mas.mascara;
            const int ancho = 130 + 48 * int(mascara.size());
            const bool decimales = mascara.contains('.');
            auto &caja = nueva(new uvo_editmask(pagina, situada(ancho)), 0, x + ancho + 20);
            caja.setMask(mascara, decimales ? MaskKind::Decimal : MaskKind::Number);
            escrita(caja);
            if (decimales) c.leer = [&caja] { return caja.amount().toString(); };
            break;
        }
        case Texto: texto(situada(1700)); break;
        case Clave: {                            // never shown: what is typed takes the place of the one there is
            Face face = situada(700);
            face.password = true;
            texto(face).setLimit(60);            // encrypted it is longer
            c.poner = [](const QString &) {};
            break;
        }
        case Parrafo: {
            auto &caja = nueva(new MultiLineEdit(pagina, situada(1700, 270)), 0, Ancho);
            caja.setLimit(255);
            escrita(caja);
            c.alto = 310;
            break;
        }
        case Color: {
            auto &muestra = nueva(new StaticText(pagina, {.at = {x, 0, 370, 80}, .border = Border::Box}), 6, x + 390);
            boton("Custom073!").clicked = [&muestra] {
                int color = muestra.background();
                if (chooseColour(color) == 1) muestra.setBackground(color);
            };
            c.leer = [&muestra] { return QString::number(muestra.background()); };
            c.poner = [&muestra](const QString &valor) { muestra.setBackground(int(toLong(valor))); };
            c.caja = &muestra;
            break;
        }
        case Carpeta: case Fichero: {
            auto &caja = texto(situada(1150));
            boton("Custom050!").clicked = [&caja, &a] {
                QString ruta = caja.text(), nombre;
                const QString titulo = idioma->getitem(a.texto);
                if ((a.clase == Carpeta ? chooseFolder(titulo, ruta) : chooseFileToSave(titulo, ruta, nombre, {}, idioma->getitem(11815))) == 1) caja.setText(ruta);
            };
            break;
        }
        case Opcion: {
            QStringList entradas;
            for (const long opcion : a.mas.opciones) if (opcion) entradas << idioma->getitem(opcion);
            auto &caja = lista(entradas);
            c.leer = [&caja] { return QString::number(caja.selected() - 1); };
            c.poner = [&caja](const QString &valor) { caja.selectItem(std::clamp(int(toLong(valor)), 0, caja.totalItems() - 1) + 1); };
            break;
        }
        case Lista: case Empresa: {
            auto &caja = nueva(new uvo_dropdown(pagina, situada(1300, 700), {a.mas.filas.layout, a.mas.filas.clave, a.mas.filas.nombre,
                                                a.mas.filas.ninguna ? idioma->getitem(a.mas.filas.ninguna) : QString("")}), 0, Ancho);
            caja.f_init(a.clase == Empresa && on(23) && on(26) ? Where().add("emp_pk IN (?)", nvologin->f_empresas_almacen(gi_almacen)) : Where());
            c.leer = [&caja] { return caja.f_get_data().text(); };
            c.poner = [&caja](const QString &valor) { caja.f_find_item(toLong(valor)); };
            c.caja = &caja;
            break;
        }
        case Tono: {
            auto &caja = nueva(new TrackBar(pagina, situada(900)), 0, Ancho);
            caja.setRange(0, 2000);
            c.leer = [&caja] { return QString::number(caja.position()); };
            c.poner = [&caja](const QString &valor) { caja.setPosition(int(toLong(valor))); };
            c.caja = &caja;
            break;
        }
        case Impresora: {
            auto &caja = lista(QStringList {idioma->getitem(256)} + printers());
            c.leer = [&caja] { return caja.selected() > 1 ? caja.text() : QString(""); };
            c.poner = [&caja](const QString &valor) { caja.selectItem(std::max(1, caja.findItem(valor))); };
            break;
        }
    }
    if (!a.mas.detras) return;
    const int ancho = con_otra ? 200 : Ancho - c.derecha;
    nueva(new StaticText(pagina, {.at = {c.derecha, 0, ancho, 64}}), 14, c.derecha + ancho).setText(rotulo(a.mas.detras, con_otra));
}

// ---- The window

w_configuracion::w_configuracion() {
    change({.width = 3280, .height = 2330, .kind = Kind::Response});
    for (const auto &pagina : paginas_ajustes) paginas.emplace_back(new Panel(tab_1))->setText(idioma->getitem(pagina.texto));
    for (const Ajuste &ajuste : ajustes) crear(ajuste);
    pb_aceptar.clicked = [this] { if (wf_guardar() > 0) leave(); };
    pb_2.clicked = [this] { leave(); };
}

w_configuracion::~w_configuracion() = default;

void w_configuracion::open() {
    w_raiz::open();
    setTitle(idioma->getitem(10819, app_name));
    for (const auto &c : campos) {
        if (!c->leer) continue;
        const Ajuste &a = c->ajuste;
        c->poner(a.clase == Empresa ? iniRead(fconfig, "Empresa", "Empresa", "1")
                 : a.clase == Impresora ? installedPrinter(*printerRole(a.numero - IMPRESORA)) : kernel->f_get_descriptor(a.numero));
        c->antes = c->leer();
    }
    f_colocar();
}

w_configuracion::Campo &w_configuracion::campo(long ajuste) {
    return **std::find_if(campos.begin(), campos.end(), [&](const auto &c) { return c->ajuste.numero == ajuste; });
}
Control &w_configuracion::f_control(long ajuste) { return *campo(ajuste).caja; }

bool w_configuracion::vale(long ajuste) {
    for (const auto &c : campos) if (c->ajuste.numero == ajuste) return c->leer() == "1";
    return on(ajuste);
}

void w_configuracion::f_colocar() {
    const bool tactil = vale(31);
    paginas[Ventas]->setVisible(!tactil);
    paginas[Tactil]->setVisible(tactil);
    paginas[Contaplus]->setVisible(vale(93));
    paginas[Central]->setVisible(!gb_tpv_central);

    int y = 0, alto = 0;
    const Ajuste *anterior = nullptr;
    for (const auto &c : campos) {
        const Ajuste &a = c->ajuste;
        if (!anterior || anterior->pagina != a.pagina) y = 36;
        else if (a.texto) y += alto;
        if (!anterior || anterior->pagina != a.pagina || a.texto) alto = 0;
        anterior = &a;
        const bool visible = !a.mas.si || vale(a.mas.si);
        if (visible) alto = std::max(alto, c->alto);
        for (const auto &[control, dentro] : c->partes) {
            control->move(control->x(), y + dentro);
            control->setVisible(visible);
            control->setEnabled(!a.mas.con || vale(a.mas.con));
        }
    }
}

/// Of the shop's company; where there are several, of the one that the user chooses.
void w_configuracion::f_rellenar_cabecera() {
    const bool varias = sqlca.value("SELECT count(*) FROM empresa").toLong() > 1;
    const Value empresa = varias ? Value(ask("w_seleccion").number()) : sqlca.value("SELECT emp_pk FROM empresa");
    const Selected datos = sqlca.select("SELECT emp_desc, concat_ws(', ', nullif(dp_calle, ''), nullif(dp_numero, '')), concat_ws(' ', lpad(dp.cp_pk, 5, '0'), cp_municipio),"
                                        " dp_telefono, dp_fax, emp_cif FROM empresa LEFT JOIN dp_dirpostal dp USING (dp_pk) LEFT JOIN cp ON cp.cp_pk = dp.cp_pk"
                                        " WHERE emp_pk = ?", empresa);
    if (datos.status() != SqlDone) return;
    int n = 0;
    for (const long linea : {133, 134, 138, 135, 136, 137}) campo(linea).poner(datos[n++].text());
}

/// In the folder that the page shows, stored or not.
void w_configuracion::f_subcuentas() {
    hourglass();
    if (const long fallo = f_actualizar_subcuentas(f_control(140).text())) showError(fallo);
    else showNotice(11995);
}

/// Only what was changed is written.
long w_configuracion::wf_guardar() {
    std::vector<std::pair<long, QString>> cambios;
    for (const auto &c : campos) {
        const long numero = c->ajuste.numero;
        if (!c->cambiado() || numero >= EMPRESA) continue;
        const QString valor = c->leer();
        if (c->ajuste.clase != Clave) cambios.emplace_back(numero, valor);
        else if (!valor.trimmed().isEmpty()) cambios.emplace_back(numero, numero == 86 ? priceKeyHash(valor) : sealedCentralPassword(valor));
    }
    bool guardado = bool(sqlca.save([&] { for (const auto &[numero, valor] : cambios) kernel->f_set_descriptor(numero, valor); }));
    for (const auto &c : campos) {
        if (!guardado || !c->cambiado()) continue;
        if (c->ajuste.clase == Empresa) guardado = iniWrite(fconfig, "Empresa", "Empresa", c->leer());
        if (c->ajuste.clase == Impresora) guardado = setPrinter(*printerRole(c->ajuste.numero - IMPRESORA), c->leer());
    }
    if (!guardado) showError(10085);
    return guardado ? 1 : -1;
}
