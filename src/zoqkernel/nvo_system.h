#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

class w_check;

/// Notices when the program didn't end as it should, and checks the database then. Programs are started and files opened with
/// system/programs.h.
class nvo_system : public nvo_raiz {
public:
    /// To call when the program starts. After a crash or a power cut the database is checked and repaired while the user sees why it takes
    /// a moment; large tables are checked while he works. The tool's report stays in informeBD.txt and is opened when something was wrong.
    /// While another program works on the same shop nothing is checked: the next start without one makes up for it.
    void f_entrada_aplicacion();
    void f_salida_aplicacion();                  ///< to call when the program ends as it should

    /// For checking a Spanish identity number: its letter. "12345678" gives "Z"; "" for what isn't seven or eight digits.
    QString f_letra_nif(const QString &pl_dni);
private:
    void f_comprobar(w_check &aviso);
    bool ib_falta_comprobar = false;             // a check is still due, or still running
};
extern Service<nvo_system> sistema;
