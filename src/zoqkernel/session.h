#pragma once
#include <QList>
#include <QString>

// What every part of the program may ask about this terminal and its user. The login sets it.
// The installation folder is installationFolder() in system/files.h; names of files in it need no folder.

extern long gi_almacen;                          ///< the warehouse that this installation is
extern bool gb_tpv_central;                      ///< this installation is the central warehouse
extern long caja;                                ///< this terminal's cash register
extern long gi_numcaja;                          ///< the open register session; 0 when none is
extern long gv_key;                              ///< the user who has logged in; 0 before
extern QList<long> gla_usupk;                    ///< all users who are logged in on this terminal
/// The company that this terminal sells for, as its ini file says.
long empresaActual();
extern long gl_idioma;                           ///< the language; idioma->f_init() changes it

/// Printers by what they print; "" where none is chosen.
extern QString lsi_ticket, lsi_listados, lsi_facturas, lsi_etiquetas, lsi_cocina, lsi_camaras;

extern const QString fconfig;                    ///< ini file of this terminal: connection, warehouse, register, company, language
extern const QString fconfig2;                   ///< ini file of its printers

extern const QString app_name, appversion;       ///< as titles show them
