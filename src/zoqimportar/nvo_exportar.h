#pragma once
#include "zoqimportar/nvo_asientos.h"
#include "zoqkernel/texto_numerado.h"
#include "zoqkernel/venta_guardada.h"
#include <QMap>

/// What is to be exported, by keys. Each says whether it was shown as exported before: only then is it exported once more.
struct str_exportacion {
    long emp_pk = 0;                             ///< the company; what belongs to another is left out
    QMap<std::pair<long, long>, bool> ventas;    ///< ven_pk, venca_alm
    QMap<long, bool> facturas, pagos;            ///< of suppliers: frp_pk, and vf_pk of due dates that have been paid
    QDateTime sustituye;                         ///< the export that may be replaced, as f_sin_recoger() tells it
};

// Texts that say why nothing was exported.
inline constexpr int NADA_QUE_EXPORTAR = numeroDe(12220, "No queda nada por exportar de lo que ha marcado en esta empresa.");
inline constexpr int OTRO_EXPORTA = numeroDe(12221, "Otro ordenador está exportando a contabilidad. Espere a que termine.");
inline constexpr int SIN_ARCHIVOS = numeroDe(12225, "Elija primero en la configuración los archivos de la exportación a contabilidad.");
inline constexpr int ARCHIVO_NO_ESCRITO = numeroDe(11360, "No se ha podido abrir el archivo %1");

/// What became of an export.
struct str_exportado {
    Mensaje aviso;                               ///< one of these texts, or 0
    QString archivo;                             ///< the file that couldn't be written, and why
    QString diario;                              ///< the journal file
    QStringList faltan;                          ///< accounts for want of which something was left out
    QStringList sin_recibir;                     ///< suppliers' invoices left out until goods tell their VAT
};

/// The shop's books for the accounting package: an entry for each sale with its payments, for each supplier's invoice, and for each payment
/// of one. Every entry balances, and the cash account has what the registers took.
class nvo_exportar : public nvo_raiz {
public:
    /// Writes the files of settings FICHERO_DIARIO to FICHERO_COMENTARIOS and notes what has been exported. One computer does so at a time.
    str_exportado f_exportar(const str_exportacion &que);

    /// When the journal was written that still lies there, and that the accountant may not have; invalid where none does.
    QDateTime f_sin_recoger();

    /// For whoever wants to change a supplier's invoice: a payment of it has been exported.
    bool f_factura_ya_exportado(long pl_frp_pk);
    Decimal f_importe_factura_proveedor(long pl_frp_pk);         ///< what its orders come to, with VAT

private:
    struct Asiento;
    void f_exportar_ventas(const str_exportacion &que);
    void f_exportar_compras(const str_exportacion &que);
    bool f_asiento_venta(const Row &cabecera, QList<str_desglose> tipos);        // false where an account for a rate is missing
    bool f_asiento_factura(const Row &factura);  // false also until its goods have come
    bool f_asiento_pago(const Row &pago);
    void f_vendido(Asiento &asiento, const QString &cliente, const QList<str_desglose> &tipos);
    void f_cobrado(Asiento &asiento, const QString &cliente, const Row &cabecera);
    QString f_banco(const Value &banco_pk);      // the account of a bank; of the usual one where none was chosen
    void f_leer(DataStore &filas, const QList<Value> &argumentos, const Where &filtro = {});
    bool f_escribir(const Asiento &asiento);
    bool f_marcar();

    nvo_asientos asientos;
    long il_num_asiento = 0;                     // number of the last entry, from which the next file goes on
    long il_empresa = 0;
    bool ib_leido = true;                        // false once something couldn't be read from the database
    QByteArrayList diario;                       // the lines of the journal file
    QList<std::pair<long, long>> ventas;         // the sales that the journal has
    QList<long> facturas, pagos;
    QStringList sin_recibir;
};
