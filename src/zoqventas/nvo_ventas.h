#pragma once
#include "datawindow/datastore.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/texto_numerado.h"
#include "zoqventas/str_venta.h"
#include <QStringList>

// Texts that say why a sale isn't stored or opened again.
inline constexpr int VENTA_NO_ENCONTRADA = numeroDe(338, "No se encuentra la venta");
inline constexpr int VENTA_YA_CERRADA = numeroDe(11943, "Otra caja ya ha cerrado esta venta pospuesta.");
inline constexpr int VALE_USADO = numeroDe(424, "Este vale ya se ha utilizado.");
inline constexpr int YA_DEVUELTO = numeroDe(14001, "Otra caja ha cambiado, cobrado o devuelto algo de esta venta. Empiece de nuevo.");
inline constexpr int APARTADA_CAMBIADA = numeroDe(15806, "Otra caja ha cambiado esta venta apartada mientras tanto. Compruebe lo que queda"
                                                         " por pagar.");
inline constexpr int VENTA_DE_TIENDA = numeroDe(15731, "Esta venta es de una tienda con su propia base de datos: aquí no se puede corregir."
                                                       " Si el cliente devuelve algo, se devuelve en esa tienda.");
inline constexpr int NO_REABIERTA = numeroDe(11425, "No se ha podido reabrir el ticket.");
inline constexpr int CON_DOCUMENTO = numeroDe(14100, "Este ticket tiene un albarán o una factura. No se puede reabrir.");
inline constexpr int DE_OTRO_TURNO = numeroDe(11426, "Este ticket es de otra caja o de un turno ya cerrado. No se puede reabrir.");

/// A row of ventas_cab to be written. As it begins it is of this moment, user and warehouse and of the walk-in customer, so that it is
/// enough to name kind, amounts and purpose of money booked in or out of the till. Keys that are 0 aren't written.
struct str_ventas_cab {
    long ven_pk = 0;                             ///< 0: a new one
    long emp_pk = 1;
    ShopKey cliente {1, gi_almacen};
    long tipov_pk = VENTA;
    long banco_pk = 0, forpa_pk = 0, pag_term_pk = 0;
    ShopKey factura;
    Decimal importe, efectivo, tarjeta, comision, dto, valein, valeout, base, impiva, imprec;
    bool dto_en_lineas = false;                  ///< `dto` only tells what the lines have been reduced by
    QString obs;
};

/// What became of a sale.
struct str_guardada {
    long ven_pk = 0;                             ///< its number; 0: it isn't stored
    long fracab_pk = 0;                          ///< the document made of it
    Mensaje aviso;                               ///< 0, or a text for the user: why it isn't stored, or that stock hasn't moved
    explicit operator bool() const { return ven_pk > 0; }
};

/// What hangs on a stored sale. Nothing of it follows by itself when the sale is changed.
struct str_historia {
    QMap<long, Decimal> devuelto;                ///< how much of its lines has come back, by their keys
    bool fiada = false;                          ///< it was sold on account
    bool devuelve = false;                       ///< it brought goods back itself,
    bool salda = false;                          ///< and they have paid a debt
    QList<ShopKey> cobros;                       ///< payments: what was collected or given back when it got its customer
    bool paga = false;                           ///< it is such a payment itself, or one of an invoice
    bool con_otras = false;                      ///< its invoice is over other sales, too,
    bool cobrada = false;                        ///< and money has come in for that invoice
};

/// What a stored sale is fetched for.
enum class Cargar {
    Devolver,                                    ///< what can still come back, for what was paid
    Anular,                                      ///< the same with faulty goods, which no customer can bring back
    Ver,                                         ///< as it was stored
    Cobrar                                       ///< the rest of a reserved one: what was paid is on account
};

/// Stored and parked sales. The head of a stored one is read through a data store on ds_venta, its lines through one on dw_ventadetalle.
/// What these functions write is part of the save() that calls them.
class nvo_ventas : public nvo_raiz {
public:
    /// Stores a sale whole or not at all: head, lines, stock, register line, the voucher that pays it, and the end of its parked copy. The
    /// lines at hand stay as they are.
    ///     const str_guardada guardada = venta->f_guardar_venta(cabecera, dw_ventadetalle);
    ///     if (guardada.aviso) showWarning(guardada.aviso);
    str_guardada f_guardar_venta(const str_venta &cabecera, const DataStore &lineas);
    long setventacab(const str_venta &cabecera, const DataStore &lineas);        ///< the head alone: its number, or -1
    long f_ventas_cab(const str_ventas_cab &datos);                              ///< its number, or -1
    /// Money is taken out of the drawer to pay something. 0, or the text that says why it isn't booked.
    Mensaje f_gasto(const Decimal &importe, const QString &concepto, long emp_pk = 0);
    Mensaje f_entrada(const Decimal &importe, const QString &concepto);          ///< money is put into the drawer: answers like f_gasto

    Decimal f_saldado(const ShopKey &vendida);   ///< how much of the customer's debt the goods of a return have paid
    /// What was collected for a sale when it got its customer: nobody owes for one without a document
    Decimal f_cobrado_despues(const ShopKey &vendida);
    bool f_en_papel(const ShopKey &vendida);     ///< a stored sale only keeps or undoes the invoice of another one: no money has moved

    /// What whoever changes a stored sale decides by: its customer, amounts and document, with what is paid of that, and its lines, with
    /// what has come back of them. What takes a `visto` refuses where that has changed.
    static Seen f_ver(const ShopKey &vendida);
    /// Puts a stored sale above the lines at hand. False when there is none of that number.
    bool f_cargar_venta(const ShopKey &vendida, str_venta &cabecera, DataStore &lineas, Cargar para = Cargar::Devolver);

    Decimal f_devuelto(long pl_vendet_pk);       ///< how much of a sold line of this warehouse has come back
    /// Which sale the lines bring goods back from, what is left to pay of it, and the document that the return gets: `devuelta`, `deuda`,
    /// `documento`
    void f_devuelta(str_venta &cabecera, const DataStore &lineas);

    /// Fills in the return of all that is left of a stored sale of this warehouse. Answers the kind of that sale.
    long f_devolver_todo(long pl_ven_pk, str_venta &vuelta, DataStore &lineas);

    void f_preparar_lineas(DataStore &lineas);   ///< a list on dw_ventadetalle as this shop sees it: sizes, language, quantities, marks
    void f_preparar_marcas(DataStore &lineas);   ///< language, quantities and marks alone, of any list of sale lines

    str_historia f_historia(const ShopKey &vendida);             ///< whoever changes a stored sale asks here what he may change

    /// Why a stored sale keeps its customer: the accountant has it, or something hangs on it that would stay with the old one, or the
    /// walk-in customer would get an invoice or a debt. 0 when it can go to that one.
    Mensaje f_conserva_cliente(const ShopKey &vendida, const ShopKey &cliente);
    /// What a stored sale would cost another customer. Where that isn't what it cost, whoever changes the customer asks whether the amounts
    /// shall follow. The difference is owed or credited on its document; without one it changes hands now, and the open session books it.
    Decimal f_importe_cliente(const ShopKey &vendida, const ShopKey &cliente);
    enum class Importes { Quedan, Siguen };
    /// An invoice that was issued stays with the old customer and is credited; the new one gets one of his own, of today
    Mensaje f_cambiar_cliente(const ShopKey &vendida, const ShopKey &cliente, Importes importes, const Seen &visto = {});

    /// Corrects quantities and prices of a sale by the changed lines of its delivery note, a data store on dw_facturadetalle. The stock
    /// follows, and so does the note. What has been paid stays: too much of it is the customer's credit. Otherwise the text that says why
    /// not: the sale has changed or become an invoice since it was seen, or is kept by a shop's own database. A line of which something
    /// has come back keeps its price, and at least that quantity.
    Mensaje f_corregir_albaran(const ShopKey &vendida, const DataStore &detalle, const Seen &visto);

    bool actvales(long vale);                    ///< redeems a voucher; false when there is nothing to redeem

    QDate f_limite_apartadas();                  ///< sales that were reserved until that day have waited too long (setting DIAS_APARTADA)
    bool f_venta_apartada();                     ///< whether something is left to pay on one of them, in whatever warehouse
    /// For reserved goods that are sold together with others: the sale goes on in the next one, which takes over what has been paid. Gives
    /// that amount.
    Decimal f_cambiar_venta_apartada(long pl_ven_pk, long pl_ven_pk_siguiente);
    /// What the customer gets when he doesn't want a reserved sale any more: what he has paid, also with goods that he had brought back
    Decimal f_reembolso(long pl_ven_pk);
    /// Cancels a reserved sale of this warehouse by a return of all its goods, which settles what was left to pay. The customer gets the
    /// rest, in cash or as a voucher.
    str_guardada f_anular_apartada(long pl_ven_pk, bool vale, const Seen &visto = {});

    /// Parks a sale, which is cabecera.il_temporal from then on and may go on. 0, or the text that says why not: another till may have
    /// closed or changed the parked sale that was taken up.
    Mensaje f_posponer_venta(str_venta &cabecera, const DataStore &lineas);
    /// Adds the lines of a parked sale to those at hand, at the prices it was parked with. 0, or the text that says why not: another till
    /// may have closed it. A voucher isn't parked: whoever has it may pay with it elsewhere meanwhile.
    Mensaje f_cargar_venta_temporal(long pl_ven_pk2, str_venta &cabecera, DataStore &lineas);
    /// Ends the parked sale that was taken up, as it was then: 0, or the text that says why not
    Mensaje f_retirar_temp(const str_venta &cabecera);
    bool f_borra_temp(long pl_pk);               ///< the parked sale is gone, also when there was none
    /// Takes a stored sale of the open register session apart again, so that it can be changed and paid anew: the goods return to the
    /// stock, unless nobody had paid them, and a ticket of that number is left.
    str_guardada f_reabrir_venta(long pl_ven_pk, const Seen &visto = {});

    // What the customer gets on paper (nvo_ventas_imprimir.cpp), from the stored sale and on the receipt printer. Outside of saves: a print
    // can't be undone. They answer the text that the user has to see, 0 when all went well. Receipts and vouchers open the drawer and
    // follow the shop's own ticket.srd and vale.srd, where it has them.
    Mensaje f_imprimir_ticket_ext(const ShopKey &vendida, const Decimal &pd_diferencia, const Decimal &pd_pago);
    Mensaje f_imprimir_vale_ext(const ShopKey &vendida);         ///< twice: the second is marked as the copy
    /// A payment for a reserved sale, and how that one stands
    Mensaje f_imprimir_apartada(const ShopKey &vendida, const ShopKey &apartada);
    Mensaje f_imprimir_ticket_pago(const ShopKey &vendida);      ///< a payment of an invoice
    Mensaje f_reimprimir(const ShopKey &vendida); ///< once more whichever of these the customer got
    Mensaje f_imprimir_ticket(const ShopKey &vendida, const Decimal &pd_diferencia, const Decimal &pd_pago);     ///< the built-in receipt
    Mensaje f_imprimir_vale(const ShopKey &vendida);

    QStringList f_desglose_iva(const ShopKey &vendida);          ///< a line for each rate: "21 % IVA de 18,00  3,78"
    QString f_dame_caja_desc(const ShopKey &vendida);            ///< the register in which a sale was booked

private:
    Decimal f_desfacturar(const ShopKey &vendida, bool con_otras);
    Mensaje f_corregir(const ShopKey &vendida, const DataStore &detalle);        // in the save of f_corregir_albaran: 0, or why not
    static void f_leer(const Row &fila, str_venta &cabecera);      // what the heads of stored and parked sales have in common
    static bool f_mover_stock(DataStore &lineas);   // false when an article lacks its supplier's row: the rest has moved
    bool f_de_mas(const DataStore &lineas);      // in a save: more comes back with these lines than was sold
    static Mensaje f_impedimento(const str_venta &cabecera);       // in a save: why a parked sale can't be written any more
};
extern Service<nvo_ventas> venta;
