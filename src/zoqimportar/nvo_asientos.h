#pragma once
#include "datawindow/datastore.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"
#include <QDate>
#include <QHash>

/// A line of the journal file, by its fields in their order. Amounts are in euros; the file has them in pesetas, too.
struct str_asiento {
    long asiento = 0;                            ///< number of the entry; its lines share it
    QDate fecha;
    QString subcuenta, contrapartida;            ///< the account, and the one that it is booked against
    QString concepto, nfactura;
    Decimal porcentajeiva, porcentajerecargo;
    QString documento, departamento, clave, estado;
    long ncasado = 0, tcasado = 0, transito = 0;
    Decimal cambio, debeme, haberme;             ///< amounts in foreign money
    QString auxiliar, serie, sucursal, coddivisa;
    Decimal auxiliarme;
    QString moneda = "2";                        ///< euros
    Decimal eurosdebe, euroshaber, eurosbase;
    bool noconv = false;
    QString ninventario;

    // Only in the file's form of 2006
    QString serierectificada;
    long nfacturarectificada = 0;
    Decimal baserectificada, baserectificativa;
    bool esrectificativa = false;
    QDate fecharectificativa;
    bool esnic = true;
};

/// Lines and accounts as the accounting package reads them: fields of fixed width, one byte a letter.
class nvo_asientos : public nvo_raiz {
public:
    nvo_asientos() { f_reset(); }
    QByteArray f_asiento(const str_asiento &linea);              ///< 297 bytes, 348 in the form of 2006 (DIARIO_2006)
    QByteArray f_subcuenta(const Row &cuenta);   ///< a row of ds_subcuentas: 161 bytes

    /// The accounts that were asked for since f_reset(), each once.
    DataStore ds_subcuentas {"ds_subcuentas"};
    QStringList faltan;                          ///< what there is no account for: it was asked for, and the answer was ""
    void f_reset();                              ///< forgets all of it, as an export begins

    // A customer, supplier or bank without an account gets the next number of its kind.
    QString f_dame_cuenta_contaplus_cliente(const ShopKey &cliente);
    QString f_dame_cuenta_contaplus_proveedor(long pl_pro_pk);
    QString f_dame_cuenta_contaplus_banco(long pl_banco_pk);

    // By the rate in percent: VAT of sales, the same where the surcharge is paid, the surcharge, VAT of purchases.
    QString f_dame_cuenta_contaplus_iva(const Decimal &pd_porcentaje);
    QString f_dame_cuenta_contaplus_iva_repercutido(const Decimal &pd_porcentaje);
    QString f_dame_cuenta_contaplus_recargo(const Decimal &pd_porcentaje);
    QString f_dame_cuenta_contaplus_iva_sop(const Decimal &pd_porcentaje);

    // Of a company. Those of returned goods and of costs are for entries that keep them apart; the journal's don't.
    QString f_dame_cuenta_caja_contaplus(long pl_empresa);
    QString f_dame_cuenta_venta_contaplus(long pl_empresa);
    QString f_dame_cuenta_compras_contaplus(long pl_empresa);
    QString f_dame_cuenta_vale_contaplus(long pl_empresa);
    QString f_dame_cuenta_descuentos_contaplus(long pl_empresa);
    QString f_dame_cuenta_devoluciones_contaplus(long pl_empresa);
    QString f_dame_cuenta_gastos_contaplus(long pl_empresa);

private:
    struct Titular;
    QString f_titular(const Titular &titular, const QList<Value> &clave);
    QString f_abrir(const Titular &titular, const QList<Value> &clave);
    QString f_iva(const char *columna, const char *tipo, const Decimal &pd_porcentaje, const char *nombre);
    QString f_empresa(const char *columna, long pl_empresa, const char *nombre);
    using Datos = QList<std::pair<const char *, Value>>;           // columns of ds_subcuentas
    QString f_anotar(const QString &cuenta, const QString &nombre, const Datos &datos = {});
    bool ib_2006 = false;
    QHash<QString, QString> conocidas;           // accounts given since f_reset(), by what was asked
};
