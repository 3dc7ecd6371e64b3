#pragma once
#include "sql/connection.h"
#include "zoqkernel/nvo_raiz.h"
#include <QElapsedTimer>

inline const QString NUNCA = "2000-01-01 00:00:00";              ///< the time since which everything is new

/// The turn to exchange with the central database, which one shop has at a time. It stands in the centre's table `almacenes`. The shop that
/// has it says so every few seconds: a turn that was broken off expires after the seconds of setting CENTRAL_PACIENCIA.
class nvo_turno : public nvo_raiz {
public:
    explicit nvo_turno(Connection &bd_central) : central(bd_central) {}
    ~nvo_turno() override;                       ///< gives the turn back; once the line is dead it expires

    enum Respuesta { MIO, OCUPADO, FALLIDO };
    Respuesta f_pedir();
    const QString &f_quien() const { return quien; }             ///< the warehouse that has the turn, where it is OCUPADO
    bool f_sigo_vivo();                          ///< renews the turn; false when it has expired and somebody else may have it
    bool f_terminar(); ///< notes the exchange as done: the next time only what has changed since f_inicio() is new

    const QString &f_inicio() const { return inicio; }           ///< when this exchange began, by the central database's clock
    const QString &f_ultima() const { return ultima; }           ///< when the last one began, or NUNCA
private:
    bool f_escribir(const QString &cambios, const QList<Value> &valores);
    Connection &central;
    QString inicio, ultima, latido, quien;       // latido: the last sign of life
    bool con_cerrojo = false;                    // no other till of this shop exchanges
    QElapsedTimer callado;                       // time since the last sign of life
};
