/*
 * Holds the start values of what the program shares about terminal and user, until login and
 * settings replace them. The company alone isn't kept in a variable: each call asks the ini file,
 * with "1" as default.
 */
#include "zoqkernel/session.h"
#include "system/ini.h"
#include "values/text.h"

long gi_almacen = 1;
bool gb_tpv_central = false;
long caja = 0;
long gi_numcaja = 0;
long gv_key = 0;
QList<long> gla_usupk;
long gl_idioma = 1;
QString lsi_ticket, lsi_listados, lsi_facturas, lsi_etiquetas, lsi_cocina, lsi_camaras;

const QString fconfig = "zoqtpv.ini";
const QString fconfig2 = "impresoras.ini";
long empresaActual() { return toLong(iniRead(fconfig, "Empresa", "Empresa", "1")); }

const QString app_name = "ZOQTPV";
const QString appversion = "1.0";
