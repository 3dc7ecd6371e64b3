#include "sql/connection.h"
#include "system/files.h"
#include "system/ini.h"
#include "windows/dialogs.h"
#include "windows/program.h"
#include "windows/window.h"

/// The program of a shop, whose folder is the first argument.
int main(int argc, char **argv) {
    Program program(argc, argv, "ZOQTPV");
    if (argc > 1) setInstallationFolder(argv[1]);
    if (!sqlca.connect(ConnectionData::parse(iniRead("zoqtpv.ini", "BBDD", "DBParm")))) {
        message("ZOQTPV", "La base de datos no responde:\n" + sqlca.error().text, Icon::Stop);
        return 1;
    }
    show(exists("w_login") ? "w_login" : "w_listo");
    return program.run();
}
