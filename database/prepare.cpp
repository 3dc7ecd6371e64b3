// Makes a shop ready for its program: ini files, the database server, and a database with the rows of a new shop. Whatever is there stays
// as it is, except for settings that are named and what a newer program adds.
//     prepare FOLDER [empty|demo [SETTING=VALUE|password...]]
#include "news.h"
#include "printing/printer.h"
#include "script.h"
#include "sql/cursor.h"
#include "system/files.h"
#include "system/ini.h"
#include "system/password.h"
#include "system/programs.h"
#include "zoqarticulos/completar_tallas.h"
#include "zoqgenerainformes/guardados.h"
#include <QRandomGenerator>

static const QString project = PROJECT_FOLDER;

[[noreturn]] static void fail(const QString &why) {
    std::fprintf(stderr, "%s\n", qPrintable(why.trimmed()));
    std::exit(1);
}

static void writeIniFiles(const QString &kind) {
    // With several printers the login asks for one
    const QString printer = kind == "demo" || printers().size() == 1 ? pdfPrinter : "";
    const QString parameters = QString("DATABASE=zoqtpv;UID=;PWD=;SERVER=%1;").arg(ownServer);
    const struct { const char *file, *section, *key; QString value; } entries[] = {
        {"impresoras.ini", "Impresoras", "ticket", printer}, {"impresoras.ini", "Impresoras", "listados", printer},
        {"impresoras.ini", "Impresoras", "facturas", printer}, {"impresoras.ini", "Impresoras", "etiquetas", printer},
        {"impresoras.ini", "Impresoras", "cocina", ""}, {"impresoras.ini", "Impresoras", "camara", ""},
        {"zoqtpv.ini", "Almacen", "Almacen", "1"}, {"zoqtpv.ini", "Caja", "Caja", "1"},
        {"zoqtpv.ini", "Empresa", "Empresa", "1"}, {"zoqtpv.ini", "Idioma", "Idioma", "1"},
        {"zoqtpv.ini", "INSTALACION", "bandera", "0"}, {"zoqtpv.ini", "INSTALACION", "mysqlbin", "/usr/bin"},
        {"zoqtpv.ini", "INSTALACION", "Web", ""}, {"zoqtpv.ini", "INSTALACION", "Fabricante", ""},
        {"zoqtpv.ini", "INSTALACION", "Telefono", ""},
        {"zoqtpv.ini", "BBDD", "DBMS", "MariaDB"}, {"zoqtpv.ini", "BBDD", "DBParm", parameters},   // last, since with it they are complete
    };
    for (const auto &[file, section, key, value] : entries)
        if (!iniWrite(file, section, key, value)) fail(QString("%1 can't be written in %2").arg(file, installationFolder()));
}

static bool hasShop(Connection &server, const QString &database) {
    return !server.value("SELECT count(*) FROM " + database + ".indices").isNull()
        && server.value("SELECT count(*) FROM " + database + ".indices") > 0;
}

/// Whether a database has no rows yet. Those of a new shop come all at once: an interrupted start leaves empty tables.
static bool isEmpty(Connection &server, const QString &database) {
    QStringList tables;
    Cursor names(server, "SELECT table_name FROM information_schema.tables WHERE table_schema = ?"
                         " AND table_type = 'BASE TABLE'", {database});
    while (names.next()) tables << names.value(0).text();
    return !names.failed() && std::all_of(tables.begin(), tables.end(), [&](const QString &table) {
        return server.select("SELECT 1 FROM " + database + ".`" + table + "` LIMIT 1").status() == SqlNone;
    });
}

static QString randomPassword() {
    static const QString letters = "abcdefghjkmnpqrstuvwxyz23456789";                    // none that look alike
    QString password;
    for (int i = 0; i < 12; ++i) password += letters[QRandomGenerator::system()->bounded(int(letters.size()))];
    return password;
}

/// Gives the shop its first queries. Its own file stays; shops from before there were any get a missing one.
static void giveQueries() {
    const QString first = project + "/resources/informes.ini", name = "Base e IVA por tipo, el mes pasado";
    const Guardados queries {"informes.ini", "General", "SQL"};
    if (copyFile(first, "informes.ini") || !queries.f_leer(name).isEmpty()) return;
    queries.f_guardar(name, Guardados {first, "General", "SQL"}.f_leer(name));
}

static void createShop(Connection &server, const ConnectionData &data, const QString &kind) {
    if (!isEmpty(server, data.database))
        fail(QString("The database %1 on %2 holds something else than a shop").arg(data.database, data.server));
    if (server.exec("CREATE OR REPLACE DATABASE " + data.database) != SqlDone) fail(server.error().text);

    const QString password = randomPassword();
    std::printf("Creating the shop. Its first user is \"admin\", with the password %s\nWrite it down: it is shown only now.\n",
                qPrintable(password));
    std::fflush(stdout);

    const Ended loaded = runScript("load", kind, data, {{"clave", hashPassword(password)}});
    if (!loaded) fail("The shop could not be created: " + reason(loaded, server, data.database));
}

static QString warehouse() { return iniRead("zoqtpv.ini", "Almacen", "Almacen", "1"); }

/// Adds the warehouse of a further shop of the business, which has a number of its own in zoqtpv.ini. It begins with what the first one
/// has.
static void addWarehouse(Connection &server, const QString &database) {
    if (server.value("SELECT count(*) FROM " + database + ".descriptores WHERE desc_alm = ?", warehouse()) > 0) return;
    server.save([&] {
        server.exec("INSERT IGNORE INTO " + database + ".almacenes (alm_pk, alm_nombre) VALUES (?, 'TIENDA')", warehouse());
        server.exec("INSERT IGNORE INTO " + database + ".cajas (caja_pk, caja_alm, caja_desc) VALUES (?, ?, concat('CAJA ', caja_pk))",
                    iniRead("zoqtpv.ini", "Caja", "Caja", "1"), warehouse());
        for (const auto &[table, number, columns] : {std::tuple {"descriptores", "desc_alm", "desc_pk, desc_codigo, desc_desc"},
                                                     {"usa_usuario_almacen", "alm_pk", "usu_pk"}, {"emp_alm", "alm_pk", "emp_pk"}})
            server.exec(QString("INSERT IGNORE INTO %1.%2 (%3, %4) SELECT ?, %4 FROM %1.%2 WHERE %3 = 1")
                        .arg(database, table, number, columns), warehouse());
    });
}

/// Changes a switch of the installation, such as sizes or seasons: no window does.
static void changeSetting(Connection &shop, const QString &setting) {
    const QString number = setting.section('=', 0, 0);
    const QString value = setting.section('=', 1);
    const long here = warehouse().toLong();
    const bool had = porTallas(shop, here);
    if (shop.exec("UPDATE descriptores SET desc_codigo = ? WHERE desc_pk = ? AND desc_alm = ?", value, number, here) != SqlDone)
        fail(shop.error().text);
    if (!shop.rows()) fail(QString("There is no setting %1").arg(number));
    // With several warehouses a user works in those that he has been given. Users who were there before go on in this one.
    if (number == "26" && value == "1")
        shop.exec("INSERT IGNORE INTO usa_usuario_almacen (usu_pk, alm_pk) SELECT usu_pk, ? FROM usuarios"
                  " WHERE usu_pk NOT IN (SELECT usu_pk FROM usa_usuario_almacen)", here);
    if (had || !porTallas(shop, here)) return;
    if (const Saved saved = completarTallas(shop, here, Tallas::Empiezan); !saved) fail(saved.error.text);
}

/// A new password for the first user who could open "Usuarios" and put everything else right.
static void renewPassword(Connection &shop) {
    const QString here = warehouse();
    long manager = 0;
    QString login;
    const SqlStatus found = shop.select(
        "SELECT usu_pk, usu_login FROM usuarios JOIN perm_perf USING (perf_pk) JOIN permisos USING (per_pk)"
        " WHERE usu_activo = 1 AND usu_login <> '' AND usu_clave <> '' AND per_nombre IN ('mant_man', 'usus_usu')"
        " AND (usu_pk IN (SELECT usu_pk FROM usa_usuario_almacen WHERE alm_pk = ?)"
        " OR NOT EXISTS (SELECT 1 FROM descriptores WHERE desc_pk = ? AND desc_alm = ? AND desc_codigo = '1'))"
        " GROUP BY usu_pk HAVING count(DISTINCT per_nombre) = 2 ORDER BY usu_pk LIMIT 1",
        here, VARIOS_ALMACENES, here).into(manager, login);
    if (found == SqlFailed) fail(shop.error().text);
    if (found == SqlNone) fail("No password was changed: nobody who works here may open \"Usuarios\"");

    const QString password = randomPassword();
    if (shop.exec("UPDATE usuarios SET usu_clave = ? WHERE usu_pk = ?", hashPassword(password), manager) != SqlDone)
        fail(shop.error().text);
    std::printf("The new password of \"%s\" is %s\nWrite it down: it is shown only now.\n", qPrintable(login), qPrintable(password));
    std::fflush(stdout);
}

int main(int count, char **argv) {
    setInstallationFolder(argv[1]);
    const QString kind = argv[2] ? argv[2] : "empty";
    if (iniRead("zoqtpv.ini", "BBDD", "DBParm").isEmpty()) writeIniFiles(kind);
    giveQueries();
    const ConnectionData data = ConnectionData::parse(iniRead("zoqtpv.ini", "BBDD", "DBParm"));
    if (data.server == ownServer) {
        const Ended started = runProgram(project + "/database/server", {"."});
        if (!started) fail(started.errors);
    }

    Connection server;
    ConnectionData whole = data;
    whole.database = "";
    if (!server.connect(whole)) fail(QString("The database server %1 can't be reached: %2").arg(data.server, server.error().text));
    bool isNew = false;
    if (!hasShop(server, data.database)) {
        server.value("SELECT get_lock('a shop is created', 60)");    // another terminal may be creating it
        isNew = !hasShop(server, data.database);
        if (isNew) createShop(server, data, kind);
    }
    if (const QString why = bringNews(data); !why.isEmpty()) fail(why);
    addWarehouse(server, data.database);
    Connection shop;
    if (!shop.connect(data)) fail(shop.error().text);
    for (int i = 3; i < count; ++i) {
        if (argv[i] != QString("password")) changeSetting(shop, argv[i]);
        else if (!isNew) renewPassword(shop);    // a new shop's has just been printed
    }
}
