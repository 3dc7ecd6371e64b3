/*
 * Checks the main window: which menus and buttons a user sees, how settings and the central
 * warehouse change them, and how the session ends. Permissions and settings are read when
 * f_permisos or f_usuario runs, so tests change the database first and then call one of these. A
 * sheet that can refuse to close stands in for unfinished work. Other tests cover the register
 * shortcuts, the supplier rows that an update adds, the language of the menus and the focus of the
 * sale.
 */
#include "shop.h"
#include "system/files.h"
#include "system/ini.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmain/w_main.h"
#include "zoqmultileng/nvo_multileng.h"
#include <QTemporaryDir>

namespace {

/// The texts that somebody finds in the menu bar, or in one menu.
QString seen(const MenuItem &menu) {
    // A caption may hold a shortcut behind a tab and an ampersand before its access key. Both are
    // cut off, so "&Salir" with a shortcut reads "Salir". Separators are visible items too and
    // show as "-".
    QStringList names;
    for (MenuItem *item : menu.items) if (item->visible()) names << item->text().section('\t', 0, 0).remove('&');
    return names.join(", ");
}

// Refuses to close while pendiente is true, and so keeps the main window from closing as well.
class w_pendiente : public w_raiz {
public:
    w_pendiente() { change({.kind = Kind::Sheet}); }
    bool closequery() override { return !pendiente; }
    bool pendiente = true;
};
const Opens<w_pendiente> opens {"w_pendiente"};

} // namespace

class MainWindow : public testing::Test {
protected:
    MainWindow() { setInstallationFolder(folder.path()); }
    void set(int setting, const char *value) { kernel->f_set_descriptor(setting, value); }
    QTemporaryDir folder;
};

TEST_F(MainWindow, ShowsWhatTheUserMayDo) {
    w_main &w = start<w_main>();
    EXPECT_EQ(seen(w.menu), "Principal, Ventas, Caja, Clientes, Almacén, Proveedores, Mantenimiento, Ayuda");
    EXPECT_TRUE(w.menu.find("m_configuracion")->buttonVisible());

    w.f_usuario(2);                              // a shop assistant
    EXPECT_EQ(w.title(), "ZOQTPV - 2 - RUIZ MORA, ANA en CAJA 1");
    EXPECT_EQ(seen(w.menu), "Principal, Ventas, Caja, Clientes, Almacén, Ayuda");
    EXPECT_EQ(seen(*w.menu.find("m_principal")), "Cambiar usuario, -, Salir");
    EXPECT_FALSE(w.menu.find("m_configuracion")->buttonVisible());
    // A shortcut mustn't get round the menu: the item is hidden from this user, and pressing its
    // keys opens nothing and shows no message.
    pressAlt(Key::F11);                          // of the configuration, which he may not open
    EXPECT_EQ(messages().size(), 0);

    // Takes away three permissions of the register. What is left of the menu wouldn't keep it
    // visible, so the whole "Caja" disappears from the bar.
    sqlca.exec("DELETE FROM perm_perf WHERE perf_pk = 2 AND per_pk IN (SELECT per_pk FROM permisos"
               " WHERE per_nombre IN ('aper_caja', 'cier_caja', 'list_arque'))");
    w.f_permisos();
    EXPECT_EQ(seen(w.menu), "Principal, Ventas, Clientes, Almacén, Ayuda");      // the X report alone keeps no menu open
    set(CIERRE_CON_ENCARGADO, "1");                                 // somebody else may allow the closing
    w.f_permisos();
    // With the setting for a closing by somebody in charge, the closing is offered even to a user
    // who lacks the permission, and the menu comes back with the X report beside it.
    EXPECT_EQ(seen(*w.menu.find("m_caja")), "Cierre X, Cierre");
}

TEST_F(MainWindow, GreysThePaymentsToSuppliersForWhoMayNotFollowThem) {
    w_main &w = start<w_main>();
    sqlca.exec("DELETE FROM perm_perf WHERE per_pk IN (SELECT per_pk FROM permisos WHERE per_nombre = 'prov_gpag')");
    for (const char *used : {"1", "0"}) {
        set(PAGOS_Y_COBROS, used);
        w.f_permisos();
        // The setting decides whether the item is seen, the permission whether it can be used.
        // Without the permission it is disabled in both rounds, also while it is visible.
        EXPECT_EQ(w.menu.find("m_seguimientopagos")->visible(), *used == '1');
        EXPECT_FALSE(w.menu.find("m_seguimientopagos")->enabled());
    }
}

TEST_F(MainWindow, FollowsTheSettingsAndTheCentralWarehouse) {
    w_main &w = start<w_main>();
    // Renews the permissions before it looks, since a changed setting has no effect on the menu
    // until then.
    auto offers = [&](const char *item) { w.f_permisos(); return w.menu.find(item)->visible(); };
    const struct { const char *item; int setting; } cases[] = {
        {"m_presupuestos", PRESUPUESTOS}, {"m_cierrex", CIERRE_PARCIAL}, {"m_listadodebajas", BAJAS_Y_CAMBIOS},
        {"m_mantenimientodeidiomas", VARIOS_IDIOMAS}, {"m_exportaracontaplus", CONTABILIDAD}, {"m_cobrospagos", PAGOS_Y_COBROS}};
    for (const auto &[item, setting] : cases) {
        set(setting, "0");
        EXPECT_FALSE(offers(item)) << item;
        set(setting, "1");
        EXPECT_TRUE(offers(item)) << item;
    }
    EXPECT_FALSE(offers("m_sincronizacion"));
    // The exchange is offered only in a shop that isn't the centre: with the setting on and the
    // flag off it appears, and the companies, which the centre keeps, disappear.
    gb_tpv_central = false;
    set(INTERCAMBIO, "1");
    EXPECT_TRUE(offers("m_sincronizacion"));
    EXPECT_FALSE(offers("m_empresas"));
}

TEST_F(MainWindow, TellsOfTheOpenRegisterAndOfWhatIsMissing) {
    start<w_main>();
    answerMessage(1, "La caja ya está abierta por:\n1 - ADMINISTRADOR");
    pressAlt(Key::F3);
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:00'");
    answerMessage(1, "No hay ninguna caja abierta");
    pressAlt(Key::F4);
}

TEST_F(MainWindow, EndsTheSessionOnceEveryWindowAgrees) {
    w_main &w = start<w_main>();
    w_pendiente &sheet = start<w_pendiente>();
    // Leaving the window asks first, and answer 2 keeps it open. The menu item asks nothing, but
    // the sheet's refusal stops it just as it stops a leave that was confirmed. The connection
    // must survive these refusals, because the user goes on working.
    answerMessage(2, "¿Desea salir de ZOQTPV?");
    w.leave();
    w.menu.find("m_salir")->clicked();           // doesn't ask
    EXPECT_TRUE(opened<w_main>());
    answerMessage(1, "¿Desea salir");
    w.leave();
    EXPECT_TRUE(opened<w_main>());
    EXPECT_TRUE(sqlca.connected());

    // Once the sheet agrees, the same menu item closes the window, ends the connection and resets
    // the flag in the ini file.
    sheet.pendiente = false;
    w.menu.find("m_salir")->clicked();
    EXPECT_FALSE(opened<w_main>());
    EXPECT_FALSE(sqlca.connected());
    EXPECT_EQ(iniRead(fconfig, "INSTALACION", "bandera"), "0");
}

TEST_F(MainWindow, GivesEveryArticleASupplierWhereTheDatabaseKnowsNone) {
    w_main &w = start<w_main>();
    // The first update finds rows in pro_articulo and asks nothing. After the table is emptied the
    // second one asks, and then every article must have a row of supplier 1 with the article's
    // stock.
    w.f_actualizar_bd();
    sqlca.exec("DELETE FROM pro_articulo");
    answerMessage(1);
    w.f_actualizar_bd();
    EXPECT_EQ(sqlca.value("SELECT COUNT(*) FROM articulos JOIN pro_articulo USING (art_pk)"
                          " WHERE pro_pk = 1 AND proa_stock = art_stock_actual"),
              sqlca.value("SELECT COUNT(*) FROM articulos"));
}

TEST_F(MainWindow, SpeaksTheUsersLanguage) {
    idioma->f_init(2);
    EXPECT_EQ(seen(start<w_main>().menu), "Main, Sales, Till, Customers, Warehouse, Suppliers, Setup, Help");
}

TEST_F(MainWindow, LeavesTheKeyboardToTheCounter) {
    set(BUSQUEDA_ABIERTA, "1");
    gnvo_caja->f_abrircaja(0);
    start<w_main>();
    EXPECT_FALSE(opened("w_buscaarticulo2")->visible()) << "it waits for the first search";
    Window *counter = show("w_ventas");
    show("w_aviso_cambio_precios");
    settle();
    // Events are handled after each digit, which gives the notice and the waiting search window
    // their chance to take the focus. All three digits must still reach the sale.
    for (const char *digit : {"1", "2", "3"}) { keys(digit); settle(); }
    EXPECT_EQ(counter->focused()->text(), "123") << "a notice lies over it";
}
