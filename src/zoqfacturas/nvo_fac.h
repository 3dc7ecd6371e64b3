#pragma once
#include "sql/connection.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/texto_numerado.h"
#include <QDate>
#include <QList>

struct str_desglose;

/// The kinds of document.
inline constexpr long ALBARAN = 1, FACTURA = 2;

/// Their states (table estado_factura).
inline constexpr long SIN_COBRAR = 1, COBRADA_EN_PARTE = 2, COBRADA = 3;

// Why a sale, or its document, is refused.
inline constexpr int VENTA_CAMBIADA = numeroDe(12100, "Otra caja ha cambiado esta venta mientras tanto. Vuelva a abrirla.");
inline constexpr int DOCUMENTO_AJENO = numeroDe(14201, "Otra tienda ya ha hecho el documento de esta venta.");
// What is asked before a company invoices a sale of another one (nvo_fac::f_de_otra_empresa).
inline constexpr int DE_OTRA_EMPRESA = numeroDe(15818, "Alguna de estas ventas es de otra empresa, y le toca a ella facturarla. ¿Facturar"
                                                       " de todos modos?");

/// Who issues a document and how it is paid. What is 0 is as the sale says, or else the shop's settings.
struct str_datos_factura {
    long emp_pk = 0, forpa_pk = 0, pag_term_pk = 0;
    bool mantener = false;                       ///< the next documents get the same: the window needn't ask again
};

/// What f_reparar() has mended: how many documents got their lines and their sums, invoices of amount 0 their sales, sales their VAT, and
/// returned lines their sign.
struct str_reparados { long lineas = 0, iva = 0, signos = 0, importes = 0, ventas = 0; };

/// Invoices and delivery notes, rows of fra_cab that are made of stored sales: these point to theirs. What is written is part of the save()
/// that calls, and so is the number of an invoice: undone together, they leave no gap.
class nvo_fac : public nvo_raiz {
public:
    /// Makes a document of a stored sale: its key in this warehouse, or -1. What is paid of it follows from the sale. A sale has one
    /// document: a delivery note becomes an invoice, otherwise the one there is stays as it is. `pagado` only where the sale doesn't tell.
    long add(const ShopKey &vendida, long pl_tipo, const str_datos_factura &elegidos = {}, const Decimal &pagado = null);

    /// One invoice for several sales of a customer and what has come back of them, in place of their delivery notes: its key in this
    /// warehouse, or -1. Sales that have been invoiced already are refused, and so is a reserved one among others. Who makes many in one
    /// save makes delivery notes first and invoices of them at its end, with add(): from the first number on the other tills wait.
    long f_multifactura(const QList<ShopKey> &ventas, const str_datos_factura &elegidos = {}, long pl_tipo = FACTURA);
    /// These sales, and behind them what came back of them and of what was taken in exchange, where the same customer has no document of
    /// this kind for it yet. A reserved sale on which something is left to pay keeps a document of its own.
    QList<ShopKey> f_con_sus_vueltas(QList<ShopKey> ventas, long tipo);
    /// Whether a sale is a reserved one on which something is left to pay, or a payment for one. Until all is paid it shares no document:
    /// its own says what has been paid when it is fetched or cancelled.
    bool f_apartada(const ShopKey &vendida);
    bool f_son_de(const QList<ShopKey> &ventas, const ShopKey &cliente);         ///< in a save: they are still that customer's
    bool f_ajena(const ShopKey &vendida);        ///< the sale's document lies in the database of another shop: it gets none here

    /// Whether one of these sales belongs to another company than the one that shall invoice them. Who does so asks first, unless that sale
    /// is of the company that was proposed to him and in nobody's books: he has chosen another one himself.
    bool f_de_otra_empresa(const QList<ShopKey> &ventas, long empresa, long propuesta);

    bool f_contabilizado(const ShopKey &documento);              ///< a sale of the document, or a payment on it, has gone to the accountant

    /// Prints a document on the invoice printer, outside of saves. 0, or the text that the user has to see.
    Mensaje impr(const ShopKey &documento);

    // A sale that changes takes its document with it, if it has one: after its own lines and amounts are stored, in the same save.
    enum class Fecha { DeHoy, LaSuya };          ///< the date that the document has then
    bool f_actualiza_albaran(const ShopKey &vendida, Fecha fecha = Fecha::DeHoy);
    /// A delivery note on account, and its sale, are to be paid otherwise: what is left falls due by that term
    bool f_poner_pago(const ShopKey &documento, long forpa_pk, long pag_term_pk);
    /// Notes a further payment of a sale on its document, today's unless a day is given.
    bool f_actualiza_factura(const ShopKey &vendida, const Decimal &pd_entregado, QDate pdt_pago = {});

    /// Takes payments along to the new invoice of the sale that they were for
    void f_llevar_pagos(const ShopKey &vieja, const ShopKey &nueva);
    bool f_borra_factura(const ShopKey &documento);              ///< deletes a delivery note made by mistake; never an issued invoice
    /// Credits a whole invoice: gives it a number of the series of credit notes (settings ABONO_), and takes its due dates away
    bool f_abona_factura(const ShopKey &factura);

    /// What was chosen, completed from the sale and the settings
    str_datos_factura f_datos(const ShopKey &vendida, const str_datos_factura &elegidos = {});
    QList<str_desglose> f_desglose(const ShopKey &documento);    ///< what its sales come to at each VAT rate (zoqkernel/venta_guardada.h)
    ShopKey f_dame_factura_pk(const ShopKey &vendida);           ///< the document of a sale; false for none
    long f_tipo(const ShopKey &documento);       ///< the kind of a document; 0 for none
    long f_dame_empresa_factura(const ShopKey &documento);                       ///< the company that issued it; 0 for none
    /// The highest number that documents of a company have had here between these texts; 0 for none
    long f_ultimo_numero(long empresa, const QString &prefijo, const QString &detras);
    Decimal f_dame_deuda(const ShopKey &cliente, const ShopKey &salvo);          ///< what a customer owes on all his documents but that one

    /// Mends the documents that a shop has brought from its earlier program: all or none of them. What is right stays as it is.
    bool f_reparar(str_reparados &hechos);
private:
    /// In a save: what a document comes to now. What is left to pay falls due accordingly.
    bool f_poner_importe(const ShopKey &documento, QDate fecha, const Decimal &bruto, const Decimal &importe, const Decimal &dto);
    bool f_sumar(const ShopKey &documento);      // in a save: makes it the sum of its lines; false where it is that already
};
