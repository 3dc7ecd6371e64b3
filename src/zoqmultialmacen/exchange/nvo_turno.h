#pragma once
#include "sql/connection.h"
#include "zoqkernel/nvo_raiz.h"
#include <QElapsedTimer>

inline const QString NUNCA = "2000-01-01 00:00:00";              ///< since then everything is new

/// Shops exchange with the central database one after the other. Whose turn it is stands in its table `almacenes`, and who has it says
/// every few seconds that he is still there: a turn that was broken off expires after the seconds of setting CENTRAL_PACIENCIA.
class nvo_turno : public nvo_raiz {
public:
    explicit nvo_turno(Connection &bd_central) : central(bd_central) {}
    ~nvo_turno() override;                       ///< gives it back; once the line is dead it expires

    enum Respuesta { MIO, OCUPADO, FALLIDO };
    Respuesta f_pedir();
    const QString &f_quien() const { return quien; }             ///< the warehouse that has it, where it is OCUPADO
    bool f_sigo_vivo();                          ///< false when it has expired and somebody else may have it
    bool f_terminar();                           ///< the next time only what has changed since f_inicio() is new

    const QString &f_inicio() const { return inicio; }           ///< by the central database's clock
    const QString &f_ultima() const { return ultima; }           ///< when the last one began, or NUNCA
private:
    bool f_escribir(const QString &cambios, const QList<Value> &valores);
    Connection &central;
    QString inicio, ultima, latido, quien;       // latido: the last sign of life
    bool con_cerrojo = false;                    // no other till of this shop is at it
    QElapsedTimer callado;                       // since then
};
