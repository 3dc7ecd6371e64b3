/*
 * Ties each kind of paper to its key in the ini file and to the session's variable for it. The
 * table holds references, so readPrinters() and setPrinter() change those variables themselves,
 * though the roles are const.
 */
#include "zoqkernel/printers.h"
#include "printing/printer.h"
#include "system/ini.h"
#include "zoqkernel/session.h"

const PrinterRole printerRoles[6] {
    {18, "ticket", lsi_ticket, 11635}, {19, "listados", lsi_listados, 11636}, {20, "facturas", lsi_facturas, 11637},
    {21, "etiquetas", lsi_etiquetas, 11638}, {90, "cocina", lsi_cocina, 11639}, {121, "camara", lsi_camaras, 11640},
};

const PrinterRole *printerRole(long code) {
    for (const PrinterRole &role : printerRoles) if (role.code == code) return &role;
    return nullptr;
}

void readPrinters() {
    for (const PrinterRole &role : printerRoles) role.printer = iniRead(fconfig2, "Impresoras", role.key);
}

bool setPrinter(const PrinterRole &role, const QString &printer) {
    // The file comes first: when it can't be written, the printer in use stays as it was.
    if (!iniWrite(fconfig2, "Impresoras", role.key, printer)) return false;
    role.printer = printer;
    // Compared by address, since two roles may hold the same printer name.
    if (&role.printer == &lsi_listados) choosePrinter(printer);
    return true;
}

QString installedPrinter(const PrinterRole &role) {
    // Only what stands before the first tab is the name: "Barra\tx\ty" is looked up as "Barra".
    const QString name = role.printer.section('\t', 0, 0);
    return printers().contains(name) ? name : QString("");
}
