#pragma once
#include <QString>

/// A kind of paper that this terminal prints on a printer of its own: receipts, listings... `key` names it in fconfig2, `text` tells the
/// user.
struct PrinterRole {
    long code;                                   // w_impresoras is opened with it
    const char *key;
    QString &printer;                            // the chosen printer; "" for none
    long text;
};
extern const PrinterRole printerRoles[6];
const PrinterRole *printerRole(long code);       ///< null for an unknown code

void readPrinters();
bool setPrinter(const PrinterRole &role, const QString &printer); ///< for now and the next starts; false when the file can't be written
QString installedPrinter(const PrinterRole &role); ///< the chosen printer by its plain name; "" when it isn't there any more
