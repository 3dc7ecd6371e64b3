#pragma once
#include <QString>

/// What this terminal prints on a printer of its own. `key` names it in fconfig2, `text` tells the user.
struct PrinterRole {
    long code;                                   // with which w_impresoras is opened
    const char *key;
    QString &printer;                            // "" where none is chosen
    long text;
};
extern const PrinterRole printerRoles[6];
const PrinterRole *printerRole(long code);       ///< null for a number that is none

void readPrinters();
bool setPrinter(const PrinterRole &role, const QString &printer);            ///< from now on; false when the file can't be written
QString installedPrinter(const PrinterRole &role);                           ///< by its plain name; "" when it isn't there any more
