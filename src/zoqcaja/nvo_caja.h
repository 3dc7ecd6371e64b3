#pragma once
#include "values/decimal.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/texto_numerado.h"
#include <QString>

// Texts that say why a session isn't opened, changed or closed.
inline constexpr int CAJA_YA_ABIERTA = numeroDe(113, "La caja ya está abierta por:");
inline constexpr int SIN_CAJA = numeroDe(247, "No hay ninguna caja abierta. Abra la caja para poder vender.");
inline constexpr int CAJA_YA_CERRADA = numeroDe(11960, "La caja ya está cerrada.");
inline constexpr int CAJA_CAMBIADA = numeroDe(11961,
                                              "Se ha vendido o cobrado algo mientras contaba. Compruebe los importes y vuelva a cerrar.");

class DataStore;

/// What a register session took in and gave out. Null is what only its closing will know.
struct str_resumencaja {
    Decimal inicial;                             ///< cash for change as it was opened
    Decimal efectivo, tarjeta, vales_in, descuento;              ///< of its sales, the reserved ones among them
    Decimal devolucion, vales_out;               ///< paid back, and given as vouchers
    Decimal gastos;                              ///< cash taken out for expenses, less what was put in
    Decimal retirada;                            ///< cash taken out because there was too much of it
    Decimal deuda, cobrodeuda, cobrodeuda_tarjeta;               ///< sales on account: still owed, paid in cash, paid by card
    Decimal rotura, defectuoso;                  ///< broken and faulty goods, at the prices of the closing or today's
    Decimal remanente = null, remanente_tarjeta = null, descuadre = null;        ///< counted, and what was missing

    Decimal cobrado() const { return cobrodeuda + cobrodeuda_tarjeta; }
    Decimal entradas() const { return efectivo + vales_in + tarjeta + cobrado(); }
    Decimal salidas() const { return devolucion + vales_out + gastos + retirada; }
    Decimal ventas() const { return efectivo - devolucion; }     ///< in cash
    Decimal caja() const { return entradas() - devolucion - vales_out; }

    /// Cash that has to lie in the drawer
    Decimal en_caja() const { return inicial + efectivo + cobrodeuda - devolucion - gastos - retirada; }
    Decimal por_tarjeta() const { return tarjeta + cobrodeuda_tarjeta; }         ///< what the card terminal has to show
    Decimal total() const { return en_caja() + por_tarjeta(); }
    /// What is left of an amount that was counted, cash and card together, once the change and the vouchers given are taken off
    Decimal final(const Decimal &contado) const { return contado - inicial - vales_out; }
};

/// What was counted at the end of a session.
struct str_cierre {
    Decimal efectivo, tarjeta;
    Decimal esperado;                            ///< what there had to be when it was counted, both together
    Decimal apunte;                              ///< amount of the closing's own line
    long usuario = 0;                            ///< the user who answers for it
};

/// The cash register of this terminal and its sessions. A sale belongs to the session that was open when it was paid.
/// What these functions write is part of the save() that calls them.
class nvo_caja : public nvo_raiz {
public:
    nvo_caja();                                  ///< names this terminal's register where it has no name yet

    /// The user who opened the session that is open now, with its number in `pl_numcaja`; both 0 when there is none. -1 when the database
    /// can't say: the number stays as it was, and the user has been told why.
    long f_cajaabierta(long &pl_numcaja);
    long f_usuario_caja(const ShopKey &sesion);  ///< who opened it; 0 when there is no such session
    QString f_nombre_caja(long pl_caja);         ///< "--" without a name

    /// Begins a session with that much cash: 0, or the text that says why not. Another till may have just opened the register with an
    /// amount of its own; what is sold here goes into that session then.
    Mensaje f_abrircaja(const Decimal &cambio);

    /// In a save: there is a session to book into, and nobody closes it before the save has ended. Where another till has ended the one
    /// known here and begun the next, `gi_numcaja` is that one then.
    bool f_sigue_abierta();

    /// Books a stored sale, or money taken out or put in, into the open session. A sale that is paid again moves there. Without a session,
    /// or without the sale, it is refused, and so is the save around it. Of goods that came back it books only what was paid out: not what
    /// settled a debt.
    bool f_apuntecaja(const ShopKey &vendida, const Decimal &saldado = 0);
    long f_delete_caja_det(const ShopKey &vendida);              ///< takes a sale out again: how many lines it had, -1 on an error

    /// True while the drawer holds more cash than setting EFECTIVO_MAXIMO allows and setting VIGILAR_EFECTIVO watches it. Asked after each
    /// sale:
    ///     if (gnvo_caja->f_limitecaja()) gnvo_caja->f_retirada(ask("w_limitecaja").value());
    bool f_limitecaja();
    /// Counts the warning and what was taken out of the drawer, be it nothing, in the session that is open by then. False when money was
    /// taken out and no session has it.
    bool f_retirada(const Decimal &importe);

    str_resumencaja f_resumencaja(const ShopKey &sesion);        ///< its totals are null when it couldn't be read

    /// Ends a session of this warehouse, whole or not at all: 0, or the text that says why not. Another till may have ended it already, or
    /// sold something that nobody has counted.
    Mensaje f_cerrarcaja(long pl_cajac_pk, const str_cierre &recuento);
    /// Draws a line under what the open session has done so far: a partial closing. `importe` is what was missing then, null when
    /// nobody has counted.
    Mensaje f_cierre_parcial(const Decimal &importe = null);
    /// Tickets of the touch screen that had been paid and are open again: their money lies in the drawer, and no total has it. Those that
    /// nobody had paid don't count.
    long f_reabiertas();

    /// The sheet of a session, closed or not, on the printer of listings or, narrow, on that of receipts. False when it wasn't printed.
    /// f_imprimir_cierre() in cerrar.h lets the user choose.
    enum Papel { Listado = 1, Ticket = 2 };
    bool print_cierre(const ShopKey &sesion, Papel papel = Listado);
    void f_hoja_cierre(DataStore &hoja, const ShopKey &sesion, Papel papel);     ///< fills in the sheet as it will be printed

    /// Prints the session by partial closings, and what was sold in it.
    bool print_cierrex(const ShopKey &sesion, Papel papel = Listado);
    void f_hoja_cierrex(DataStore &hoja, const ShopKey &sesion, Papel papel);

    void f_abrir_cajon();                        ///< the cash drawer hangs on the receipt printer
    /// The codes that open the drawer (settings CODIGOS_CAJON and IMPULSOS_CAJON), in the receipt printer's own language
    QByteArray f_codigos_cajon();
    void f_imprime_logo();                       ///< prints the logo that the receipt printer keeps in its memory
};
extern Service<nvo_caja> gnvo_caja;
