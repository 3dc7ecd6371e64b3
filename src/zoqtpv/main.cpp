/*
 * Starts the shop program: it sets the installation folder, connects to the database, loads
 * warehouse and language, and opens the login window for touch or ordinary screens.
 */
#include "sql/connection.h"
#include "system/files.h"
#include "system/ini.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "windows/program.h"
#include "windows/window.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_error.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

/// The program of a shop, whose folder is the first argument.
int main(int argc, char **argv) {
    Program program(argc, argv, app_name);
    if (argc > 1) setInstallationFolder(argv[1]);
    errores->f_init();
    // Without a database there is nothing to log in to, so it tells why and ends with 1.
    if (!sqlca.connect(ConnectionData::parse(iniRead(fconfig, "BBDD", "DBParm")))) {
        const QString dice = iniRead(fconfig, "BBDD", "SinRespuesta", "La base de datos no responde:");
        message(app_name, dice + '\n' + sqlca.error().text, Icon::Stop);
        return 1;
    }
    gi_almacen = toLong(iniRead(fconfig, "Almacen", "Almacen", "1"));
    idioma->f_init(toLong(iniRead(fconfig, "Idioma", "Idioma", "1")));
    show(on(TACTIL) ? "w_login_tactil" : "w_login");
    return program.run();
}
