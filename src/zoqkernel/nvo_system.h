#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

class w_check;

/// Whether the program ended as it should the last time, and what is checked when it didn't.
/// Programs are started and files opened with system/programs.h.
class nvo_system : public nvo_raiz {
public:
    /// To call when the program starts. After a crash or a power cut the database is checked and repaired while the user sees why it takes
    /// a moment, and large tables while he works on; the tool's report stays in informeBD.txt and is opened when something was wrong.
    /// Nothing is checked while another program works on the same shop: the next start at which none does makes up for it.
    void f_entrada_aplicacion();
    void f_salida_aplicacion();                  ///< to call when it ends as it should

    /// The letter of a Spanish identity number: "12345678" gives "Z"; "" for what isn't seven or eight digits.
    QString f_letra_nif(const QString &pl_dni);
private:
    void f_comprobar(w_check &aviso);
    bool ib_falta_comprobar = false;             // others worked here when it was due, or it isn't through
};
extern Service<nvo_system> sistema;
