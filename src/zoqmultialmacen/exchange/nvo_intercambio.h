#pragma once
#include "zoqkernel/nvo_raiz.h"
#include "zoqmultialmacen/exchange/orden.h"
#include "zoqmultialmacen/exchange/tablas.h"

struct str_propia;

/// Copies what has changed between this shop's database and the central one. Rows go some hundreds at a time, each lot in a save of its
/// own, so that no till waits for long. Copying them twice does no harm: an exchange that broke off is simply begun again.
class nvo_intercambio : public nvo_raiz {
public:
    /// `ps_inicio` and `ps_ultima` say when this exchange and the last one began, by the central database's clock.
    nvo_intercambio(Connection &central, const QString &ps_inicio, const QString &ps_ultima);

    /// Whether the shop has worked alone: then its articles, customers and sales have numbers that mean something else at the centre.
    bool f_ajena() const { return ajena; }
    /// Comes before anything is copied: no number that the centre knows is given out again, and none means two things. It also learns
    /// whether this shop has lost something, because it goes on from a copy or on a new computer. That is remembered until an exchange has
    /// ended.
    bool f_empezar();
    bool f_atrasada() const { return atrasada; }
    /// Whether the centre lets nobody work here who may exchange. Those who may now stay then, or this shop could never exchange again.
    bool f_sin_encargado() const { return sin_encargado; }
    bool f_olvidar_reabiertas();                 ///< the centre drops sales that this shop has reopened, until they are sent again
    /// Copies a table. After each lot `pf_sigue` hears how much is done, in percent, and says whether to go on. False when it didn't come
    /// to an end.
    bool f_copiar(const str_tabla &tabla, const std::function<bool(int)> &pf_sigue);
    /// For sales that were put right at the centre: brings their heads as they are there. An exchange takes them the other way.
    bool f_bajar_ventas_cab(const std::function<bool(int)> &pf_sigue);
    bool f_actualizar_stock();                   ///< gives articles what their size rows have, on both sides
    bool f_terminar();                           ///< notes that the shop has all, and for whom
private:
    bool f_encargados();
    bool f_contadores();
    bool f_guardar_numeros(const str_lado &en, const Filas &cuales);
    bool f_adelantar();
    bool f_separar();
    bool f_separar(const str_propia &propia, long &ultimo);
    bool f_separar_sesiones(long pl_ultimo_apunte);              ///< the last line of the register that was in the copy
    bool f_separar_recuentos();
    bool f_mirar_atras();                        ///< the time since which rows count as changed may be earlier
    bool f_documentar();                         ///< gives sales that have come back from the centre documents in place of lost ones
    bool f_renumerar(const str_propia &propia, long de, long a);
    str_lado centro, tienda;
    // When the shop's last exchange began, by the central clock: what the shop has noted, and what the centre has.
    QString nota, ultima;
    bool ajena = false, atrasada = false;        // atrasada: the shop lacks something that the centre has got from it
    bool sin_nota = false, sin_encargado = false;
    Filas numeros;                               // the next numbers of this shop when this exchange began
};
