/*
 * Builds the menu and its toolbar from the table commands and decides what a user gets to see.
 * menu_main() turns each line into an item and gives it its action, and f_permisos() shows, greys
 * or hides the items for gv_key. f_ofrece() asks the same table on behalf of any user, such as one
 * about to take over. Both judge a line with permitido(), which builds on existe(). Settings and
 * gb_tpv_central can change the result, so they must be known before f_permisos() runs, and it has
 * to run again after a change.
 */
#include "zoqmenu/menu_main.h"
#include "windows/dialogs.h"
#include "windows/window.h"
#include "zoqcaja/cerrar.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmain/w_main.h"
#include "zoqmultileng/nvo_multileng.h"
#include <array>

// Compared with gb_tpv_central: Central needs it true, NotCentral needs it false, and Anywhere
// doesn't look at it.
enum class Only { Anywhere, Central, NotCentral };

/// A line of the menu. It is hidden from users without its permission, and where one of its settings is off.
struct Command {
    // The order of the table makes the tree: an item belongs to the nearest line above it that is
    // one level lower. From one line to the next the level may rise by one at most, or there is no
    // parent to hang the item on.
    int level;                                   // 0: in the menu bar
    const char *name, *caption;
    // With 0 the item gets an empty tag and keeps its caption as written, which the separators
    // rely on.
    int text = 0;                                // number of its caption
    // Null means that nobody is asked for a permission. Such a line doesn't keep its menu open by
    // itself, see f_permisos().
    const char *permission = nullptr;
    struct {
        // Slots left at zero count as on, so a line may name none, one or two.
        std::array<Descriptor, 2> settings {};          // settings that have to be on
        Only only = Only::Anywhere;
        const char *shortcut = nullptr;
        // Where run is given as well, a click calls run, and the window's name serves only
        // f_ofrece().
        const char *window = nullptr, *dialog = nullptr;         // the window or dialog that it opens
        // Read only by f_ofrece(); the choice between the two windows is made in run, as
        // inventario() does.
        const char *variant = nullptr;           // another window that some shops get in place of that one
        void (*run)() = nullptr;                 // what it does, where that is more than opening one
        const char *picture = nullptr;           // picture of its button in the toolbar
        // with this setting it is shown without the permission, too, and asks for somebody who holds it
        Descriptor supervised {};
        // This applies only while existe() holds: a command whose setting is off is hidden, not
        // grey.
        bool grey = false;                       // without the permission it is shown in grey
    } more {};
};

// --- Commands that do more than open a window

static bool hay(const char *ventana) {
    if (!exists(ventana)) showNotice({11930, "Esta función todavía no está disponible."});     // a window that this program doesn't have
    return exists(ventana);
}
static void abrir(const char *ventana, const Any &parametro = {}) { if (hay(ventana)) show(ventana, parametro); }
static void preguntar(const char *dialogo, const Any &parametro = {}) { if (hay(dialogo)) ask(dialogo, parametro); }

static void cambiar_usuario() {
    // An open sale handles the change of user itself, and f_usuario() isn't called from here. The
    // cast relies on w_ventas being derived from w_raiz.
    if (Window *venta = opened("w_ventas")) return static_cast<w_raiz *>(venta)->f_cambio_usuario();
    const long usuario = ask("w_cambio_usuario").number();
    // Only a real user other than the present one gets through; otherwise windows would be closed
    // for nothing.
    if (usuario > 0 && usuario != gv_key) opened<w_main>()->f_usuario(usuario);
}

static void salir() {
    // Choosing this command is answer enough, so closequery() skips its question this once.
    opened<w_main>()->ib_pregunta_salir = false;
    opened<w_main>()->leave();
}

static void vender() { abrir(on(TACTIL) ? "w_ventas_tactil" : "w_ventas"); }

static void apertura() {
    // Above 0 is the user who has the register open, 0 means that it is closed, and below 0
    // neither branch runs.
    const long usuario = gnvo_caja->f_cajaabierta(gi_numcaja);
    if (usuario > 0) f_avisar_caja_abierta(usuario);
    else if (usuario == 0) abrir(on(TACTIL) ? "w_abrircaja_tactil" : "w_abrircaja");
}

static void cerrar(const char *con_recuento_corto, const char *detallado) {
    const long usuario = gnvo_caja->f_cajaabierta(gi_numcaja);
    // A negative answer must leave here: the next test catches only 0, and the closing would go on
    // as if a register were open.
    if (usuario < 0) return;
    if (!usuario) showWarning({159, "No hay ninguna caja abierta. Abra la caja primero."});
    else if (on(CIERRE_CORTO)) preguntar(con_recuento_corto);
    else f_ver_cierre(detallado);
}
static void cierre_x() { cerrar("w_pre_cerrarcaja_x", "w_cerrarcajax"); }
static void cierre() { cerrar("w_pre_cerrarcaja", "w_cerrarcaja"); }

static void configurar() {
    preguntar("w_configuracion");
    // The dialog has been closed by now, and its settings may have switched commands on or off or
    // changed the colour.
    opened<w_main>()->f_ajustes();
}

// Customers and suppliers share one dialog; the parameter says whose payments it deals with.
static void cobros() { preguntar("w_seg_cobros_cli", "CLIENTE"); }
static void pagos() { preguntar("w_seg_cobros_cli", "PROV"); }
// Both names stand in the table as window and variant of m_listaarticulos. A further one would
// have to be added there, or f_ofrece() wouldn't recognise it.
static void inventario() { abrir(on(VARIOS_ALMACENES) ? "w_inventario_multialmacen" : "w_inventario"); }
static void informes() { abrir("w_generador_informes", 1); }

// --- The menu

static const Command commands[] = {
    {0, "m_principal", "Principal", 10308, "prin_prin"},
    {1, "m_principal_cambiarusuario", "Cambiar usuario", 11, "camb_usu", {.shortcut = "F10", .run = cambiar_usuario}},
    {1, "m_0", "-"},
    {1, "m_informes", "Informes", 11156, "gene_info", {.window = "w_generador_informes", .run = informes}},
    {1, "m_5", "-"},
    {1, "m_salir", "Salir", 10019, "sali_sali", {.run = salir, .picture = "recursos\\exit.bmp"}},

    {0, "m_ventas", "Ventas", 10782, "vent_vent"},
    {1, "m_tpv", "TPV", 103, "tpv_tpv", {.shortcut = "Alt+F1", .run = vender, .picture = "recursos\\tpv_menu.bmp"}},
    {1, "m_listaventas", "Lista ventas", 11157, "list_vent", {.shortcut = "Alt+F2", .window = "w_listaventas",
     .picture = "recursos\\listaventas_menu.bmp"}},
    {1, "m_gráficadeventas", "Gráfica de ventas", 11158, "graf_vent",
     {.window = "w_grafica", .picture = "recursos\\graficaventas_menu.bmp"}},
    {1, "m_-1", "-"},
    {1, "m_presupuestos", "Presupuestos", 11159, "pres_pres", {.settings = {PRESUPUESTOS}, .window = "w_presupuestos"}},

    {0, "m_caja", "Caja", 105, "caja_caja"},
    {1, "m_apertura", "Apertura", 10671, "aper_caja", {.shortcut = "Alt+F3", .run = apertura, .picture = "Open!"}},
    {1, "m_cierrex", "Cierre X", 10748, nullptr, {.settings = {CIERRE_PARCIAL}, .window = "w_cerrarcajax", .run = cierre_x}},
    {1, "m_cierre", "Cierre", 10672, "cier_caja",
     {.shortcut = "Alt+F4", .window = "w_cerrarcaja", .run = cierre, .picture = "Import5!", .supervised = CIERRE_CON_ENCARGADO}},
    {1, "m_listadoarqueos", "Listado arqueos", 144, "list_arque", {.shortcut = "Alt+F5", .window = "w_listadoarqueos",
     .picture = "recursos\\caja_menu.bmp"}},

    {0, "m_clientes", "Clientes", 10347, "clie_cli"},
    {1, "m_clientes0", "Clientes", 10347, "clie_cli",
     {.shortcut = "Alt+F6", .window = "w_clientes", .picture = "recursos\\cliente_menu.bmp"}},
    {1, "m_seguimientocobros", "Seguimiento Cobros", 11160, "clie_clicob", {.settings = {PAGOS_Y_COBROS}, .run = cobros}},

    {0, "m_almacen", "Almacén", 10543, "alma_alma"},
    {1, "m_articulos", "Artículos", 10556, "arti_arti",
     {.shortcut = "Alt+F7", .window = "w_articulos", .picture = "recursos\\almacenes_menu.bmp"}},
    {1, "m_listadodearticulos", "Listado de artículos", 10586, "list_arti", {.window = "w_listado_articulos"}},
    {1, "m_listadodebajas", "Listado de bajas", 11161, "list_bajas", {.settings = {BAJAS_Y_CAMBIOS}, .window = "w_listado_bajas"}},
    {1, "m_-", "-"},
    {1, "m_listaarticulos", "Hacer inventario", 11162, "hace_invent",
     {.window = "w_inventario", .variant = "w_inventario_multialmacen", .run = inventario}},
    {1, "m_historico", "Histórico de inventario", 10583, "hist_invent", {.window = "w_historico"}},

    {0, "m_proveedores", "Proveedores", 10256, "prov_prov"},
    {1, "m_proveedores0", "Proveedores", 10256, "prov_prov", {.shortcut = "Alt+F8", .window = "w_proveedores",
     .picture = "recursos\\proveedores_menu.bmp"}},
    {1, "m_seguimientopagos", "Seguimiento Pagos", 11163, "prov_gpag", {.settings = {PAGOS_Y_COBROS}, .run = pagos, .grey = true}},

    {0, "m_mantenimiento", "Mantenimiento", 10022, "mant_man"},
    {1, "m_empresas", "&Empresas", 10164, "emp_emp",
     {.only = Only::Central, .dialog = "w_mnt_empresa", .picture = "recursos\\empresa_menu.bmp"}},
    {1, "m_mantenimientodealmacenes", "Mantenimiento de almacenes", 11652, "alm_alm",
     {.only = Only::Central, .dialog = "w_mantenimiento_almacenes"}},
    {1, "m_tipodeclientes", "Tipos de clientes", 414, "tipo_cli", {.only = Only::Central, .dialog = "w_tipocliente"}},
    {1, "m_usuarios", "Usuarios", 10006, "usus_usu", {.only = Only::Central, .window = "w_users"}},
    {1, "m_administrarperfiles", "Administrar perfiles", 96, "admi_perf",
     {.only = Only::Central, .shortcut = "Alt+F9", .dialog = "w_perfiles",
      .picture = "Custom016!"}},
    {1, "m_mantenimientosgeográficos", "Mantenimientos geográficos", 11798, "admi_geo", {.only = Only::Central,
     .dialog = "w_mantenimiento_geografico", .picture = "recursos\\mundo_menu.bmp"}},
    {1, "m_1", "-"},
    {1, "m_mantenimientodetiposdetarifa", "Mantenimiento de tipos de tarifa", 11164, "tipos_tar", {.settings = {VARIAS_TARIFAS, TACTIL},
     .dialog = "w_mantenimiento_tarifas"}},
    {1, "m_administrarbancos", "Mantenimiento de bancos", 11165, "mant_ban", {.settings = {ELEGIR_BANCO}, .dialog = "w_bancos"}},
    {1, "m_mantenimientodetiposdeiva", "Mantenimiento de Tipos de IVA", 11166, "tipos_iva", {.dialog = "w_tipos_iva",
     .picture = "recursos\\iva_menu.bmp"}},
    {1, "m_mantenimientodecolores", "Mantenimiento de colores", 10645, "color_color", {.settings = {TALLAS}, .only = Only::Central,
     .dialog = "w_colores", .picture = "recursos\\colores_menu.bmp"}},
    {1, "m_mantenimientodetemporadas", "Mantenimiento de temporadas", 11167, "mant_tem", {.settings = {TEMPORADAS}, .only = Only::Central,
     .dialog = "w_mantenimiento_temporada"}},
    {1, "m_familiasdearticulos", "Familias de artículos", 341, "fami_art", {.only = Only::Central, .shortcut = "Alt+F10",
     .dialog = "w_familias", .picture = "recursos\\familia_menu.bmp"}},
    {1, "m_-3", "-"},
    {1, "m_mantenimientodeidiomas", "Mantenimiento de idiomas", 10265, "idi_idi", {.settings = {VARIOS_IDIOMAS}, .only = Only::Central,
     .dialog = "w_mantenimiento_idiomas"}},
    {1, "m_mantenimientodetextos", "Mantenimiento de textos", 11513, "tex_text",
     {.settings = {VARIOS_IDIOMAS}, .only = Only::Central, .dialog = "w_multileng"}},
    {1, "m_2", "-"},
    {1, "m_configuracion", "Configuración", 10125, "conf_conf", {.shortcut = "Alt+F11", .run = configurar,
     .picture = "recursos\\configuracion.bmp"}},
    {1, "m_configurarsalon", "Configurar salón", 11168, "conf_salon", {.settings = {TACTIL}, .shortcut = "Alt+F12",
     .dialog = "w_config_salon_previo", .picture = "recursos\\lugarventa.gif"}},
    {1, "m_cobrospagos", "Cobros/Pagos", 11169, "cob_pag", {.settings = {PAGOS_Y_COBROS}, .only = Only::Central}},
    {2, "m_tipos", "Tipos", 11261, nullptr, {.dialog = "w_tipos_cobpag"}},
    {2, "m_terminos", "Términos", 10495, nullptr, {.dialog = "w_terminos_cobpag"}},
    {1, "m_6", "-"},
    {1, "m_sincronizacion", "Sincronización", 11170, "sinc_sinc",
     {.settings = {INTERCAMBIO}, .only = Only::NotCentral, .dialog = "w_sincronizacion",
      .picture = "recursos\\punto1.bmp"}},
    {1, "m_-2", "-"},
    {1, "m_exportaracontaplus", "Exportar a contabilidad", 11171, "exp_ctplus", {.settings = {CONTABILIDAD}, .window = "w_exportacion",
     .picture = "recursos\\contaplus_menu.bmp"}},

    {0, "m_ayuda", "Ayuda", 10262, "ayud_ayu"},
    {1, "m_ayuda_acercade", "Acerca de...", 10117, "acer_acer", {.dialog = "w_about"}},
};

menu_main::menu_main() {
    // path[n] is the parent of an item of level n, and path[0] is the menu itself.
    std::vector<MenuItem *> path {this};
    int button = 0;
    bool first = true;                           // first button of a menu: stands apart from those before it
    for (const Command &command : commands) {
        const auto &more = command.more;
        const QByteArray translation = command.text ? QString("I:%1#").arg(command.text).toUtf8() : QByteArray();
        // Cuts the path back to the parent. After m_cobrospagos it holds the bar, m_mantenimiento
        // and m_cobrospagos; m_tipos keeps all three, m_terminos drops m_tipos again, and m_6 at
        // level 1 goes back to the first two.
        path.resize(size_t(command.level) + 1);
        // Stays true past items without a picture, as the picture is tested before the exchange.
        // In m_principal it is therefore m_salir that gets the space of 5.
        first |= command.level == 0;
        // items_ owns the item and keeps it beside its command, so that f_permisos() can go
        // through both together; path only borrows the pointer.
        path.push_back(items_.emplace_back(command, std::make_unique<MenuItem>(*path.back(), command.name, MenuItem::Look {
            .text = command.caption, .tag = translation.data(), .shortcut = more.shortcut, .picture = more.picture,
            .order = ++button, .space = more.picture && std::exchange(first, false) ? 5 : 0})).second.get());
        // The order decides: run comes before window, and window before dialog. m_cierre has run
        // and window, and a click calls cierre(). Lines with none of the three, such as menus and
        // separators, get no action.
        if (more.run) path.back()->clicked = more.run;
        else if (more.window) path.back()->clicked = [window = more.window] { abrir(window); };
        else if (more.dialog) path.back()->clicked = [dialog = more.dialog] { preguntar(dialog); };
    }
}

// Tells whether this shop has the command at all, whoever is working.
static bool existe(const Command &command) {
    const auto &more = command.more;
    // m_usuarios passes only while gb_tpv_central is true, m_sincronizacion only while it is
    // false.
    if (more.only != Only::Anywhere && gb_tpv_central != (more.only == Only::Central)) return false;
    // Two settings must both be on: m_mantenimientodetiposdetarifa needs VARIAS_TARIFAS and
    // TACTIL.
    return std::all_of(more.settings.begin(), more.settings.end(), [](Descriptor setting) { return !setting || on(setting); });
}

// The user is a parameter because f_ofrece() asks about somebody who hasn't taken over yet, while
// gv_key is still the former one.
static bool permitido(const Command &command, long usuario) {
    const auto &more = command.more;
    // Comes before the permission, so that no profile can bring back a command that the shop has
    // switched off.
    if (!existe(command)) return false;
    // m_cierrex has no permission and passes at once. m_cierre passes with cier_caja, or for
    // everybody while CIERRE_CON_ENCARGADO is on.
    return !command.permission || nvologin->f_grant(usuario, command.permission) || (more.supervised && on(more.supervised));
}

// Goes down the table and remembers whether the latest menu of the bar is permitted; a window is
// offered only if its menu and its own line both are. Dialogs aren't compared. m_tpv names no
// window, so the answer for w_ventas is false, and w_main::f_usuario() keeps that one by its own
// list.
bool menu_main::f_ofrece(const QString &ventana, long usuario) const {
    bool en_la_barra = false;
    for (const Command &command : commands) {
        if (command.level == 0) en_la_barra = permitido(command, usuario);
        else if (en_la_barra && (ventana == command.more.window || ventana == command.more.variant) && permitido(command, usuario))
            return true;
    }
    return false;
}

// Works in two passes. The first judges each line alone and notes in the menu's enabled state
// whether it has something to offer; the second hides empty menus and tidies separators and
// buttons, which needs the finished result of the first.
void menu_main::f_permisos() {
    // Set by the first line of the table, which has to be of level 0, since the items after it use
    // the pointer.
    MenuItem *menu = nullptr;
    for (auto &[command, item] : items_) {
        const bool permitted = permitido(command, gv_key);
        // Without prov_gpag, m_seguimientopagos stays visible but disabled, as long as
        // PAGOS_Y_COBROS is on.
        item->setVisible(permitted || (command.more.grey && existe(command)));
        item->setEnabled(permitted);
        // A menu starts disabled, while visible() keeps the result of its own permission. One
        // permitted item then enables it, but only if it is visible. Lines without a permission
        // don't count, or separators alone would keep an empty menu alive.
        if (command.level == 0) menu = item.get(), menu->setEnabled(false);
        else if (permitted && command.permission) menu->setEnabled(menu->visible());     // the menu has something to offer
    }
    // These are the menus of the bar, unlike items_, which has every line of the table.
    for (MenuItem *each : items) {
        each->setVisible(each->enabled());
        MenuItem *line = nullptr;                // a separator, shown only between commands
        bool above = false;
        for (MenuItem *item : each->items) {
            // An item may stay visible inside a hidden menu, so its button needs the state of
            // both.
            item->setButtonVisible(each->visible() && item->visible());
            // Each separator is hidden first and remembered only if a visible command stands above
            // it; the next visible command shows it. Without gene_info, m_0 is remembered, then
            // replaced by m_5, and m_salir shows m_5: one line instead of two. A separator with no
            // visible command after it stays hidden.
            if (item->text() == "-") {
                item->setVisible(false);
                if (above) line = item;
            } else if (item->visible()) {
                if (line) line->setVisible(true);
                line = nullptr;
                above = true;
            }
        }
    }
}
