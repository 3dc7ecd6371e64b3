#include "zoqimportar/nvo_asientos.h"
#include "system/files.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

// ---- Fields of fixed width

/// The letters of a text as the file has them, a byte for each. A tab or a line break in a name would break the line of the file.
static QByteArray letras(const QString &texto) {
    QByteArray bytes = toCodePage(texto.normalized(QString::NormalizationForm_C));
    for (char &byte : bytes) if (uchar(byte) < ' ') byte = ' ';
    return bytes;
}

static QByteArray izquierda(const QString &texto, int ancho) { return letras(texto).leftJustified(ancho, ' ', true); }
static QByteArray derecha(const QString &texto, int ancho) { return letras(texto).right(ancho).rightJustified(ancho); }

/// A number as the file has it: always with a point, and with all its decimals.
static QByteArray cifra(const Decimal &numero, int ancho, int decimales = 0) {
    const qint64 unidades = numero.unscaled(decimales);
    QByteArray cifras = QByteArray::number(qAbs(unidades)).rightJustified(decimales + 1, '0');
    if (decimales > 0) cifras.insert(cifras.size() - decimales, '.');
    return (unidades < 0 ? '-' + cifras : cifras).right(ancho).rightJustified(ancho);
}

static QByteArray importe(const Decimal &euros) { return cifra(euros, 16, 2); }
static QByteArray pesetas(const Decimal &euros) { return importe((euros * Decimal("166.386")).round(0)); }
static QByteArray dia(const QDate &fecha) { return fecha.toString("yyyyMMdd").toLatin1().leftJustified(8); }
static QByteArray marca(bool si) { return si ? "T" : "F"; }

QByteArray nvo_asientos::f_asiento(const str_asiento &a) {
    const QByteArray linea = cifra(a.asiento, 6) + dia(a.fecha) + izquierda(a.subcuenta, 12) + izquierda(a.contrapartida, 12)
        + pesetas(a.eurosdebe) + izquierda(a.concepto, 25) + pesetas(a.euroshaber) + derecha(a.nfactura, 8) + pesetas(a.eurosbase)
        + cifra(a.porcentajeiva, 5, 2) + cifra(a.porcentajerecargo, 5, 2)
        + izquierda(a.documento, 10) + izquierda(a.departamento, 3) + izquierda(a.clave, 6) + izquierda(a.estado, 1)
        + cifra(a.ncasado, 6) + cifra(a.tcasado, 1) + cifra(a.transito, 6)
        + cifra(a.cambio, 16, 6) + importe(a.debeme) + importe(a.haberme)
        + izquierda(a.auxiliar, 1) + izquierda(a.serie, 1) + izquierda(a.sucursal, 4) + izquierda(a.coddivisa, 5) + importe(a.auxiliarme)
        + izquierda(a.moneda, 1) + importe(a.eurosdebe) + importe(a.euroshaber) + importe(a.eurosbase)
        + marca(a.noconv) + izquierda(a.ninventario, 10);
    if (!ib_2006) return linea;
    return linea + izquierda(a.serierectificada, 1) + cifra(a.nfacturarectificada, 8) + importe(a.baserectificada)
        + importe(a.baserectificativa) + marca(a.esrectificativa) + dia(a.fecharectificativa) + (a.esnic ? 'E' : ' ');
}

QByteArray nvo_asientos::f_subcuenta(const Row &cuenta) {
    static const std::pair<const char *, int> campos[] = {
        {"codigo", 12}, {"nombre", 40}, {"nif", 15}, {"domicilio", 35}, {"poblacion", 25}, {"provincia", 20}, {"cod_postal", 5}};
    QByteArray linea;
    for (const auto &[columna, ancho] : campos) linea += izquierda(cuenta[columna], ancho);
    // The last fields stay empty: no foreign money, and no document that has to be named
    return linea + marca(false) + izquierda("", 5) + marca(false) + marca(false) + izquierda(cuenta["iva"], 1);
}

// ---- The accounts

void nvo_asientos::f_reset() {
    ib_2006 = on(DIARIO_2006);
    ds_subcuentas.reset();
    faltan.clear();
    conocidas.clear();
}

/// Adds an account to the list, unless it is there, or its name to those that are missing.
QString nvo_asientos::f_anotar(const QString &cuenta, const QString &nombre, const Datos &datos) {
    if (cuenta.isEmpty()) {
        if (!faltan.contains(nombre)) faltan << nombre;
    } else if (ds_subcuentas.find("codigo = " + quoted(cuenta)) == 0) {
        Row nueva = ds_subcuentas.row(ds_subcuentas.insertRow());
        nueva.set("codigo", cuenta).set("nombre", nombre);
        for (const auto &[columna, valor] : datos) nueva.set(columna, valor);
    }
    return cuenta;
}

// ---- Customers, suppliers and banks

static constexpr int SIN_CLIENTE = numeroDe(11352, "No se encuentra el cliente con código:~n");
static constexpr int SIN_BANCO = numeroDe(11353, "No se encuentra el banco con código:~n");
static constexpr int SIN_PROVEEDOR = numeroDe(11354, "No se encuentra el proveedor con código:~n");

/// The customers, suppliers or banks of the shop: where their accounts stand, and what else the accounts file tells of them.
struct nvo_asientos::Titular {
    const char *tabla, *clave, *cuenta;
    const char *sello;                           // the column that stamps changes, which a new account doesn't count as
    Descriptor contador;                         // the setting with the next account number
    int aviso;                                   // the text that says that there is no such one
    enum { Nombre, Persona } escrito;            // the name as it stands, or as people's names are written
    const char *datos;                           // surnames, name, tax number, street, town, postcode
};

static QString cuentaDe(const Value &valor) { return valor.text().trimmed(); }

/// Opens an account: the next free number becomes it, unless another computer has opened one just now.
QString nvo_asientos::f_abrir(const Titular &titular, const QList<Value> &clave) {
    const auto siguiente = [](const QString &de) { return QString("%1").arg(de.toLongLong() + 1, int(de.size()), 10, QChar('0')); };
    const QString leer = QString("SELECT %1 FROM %2 WHERE %3 FOR UPDATE").arg(titular.cuenta, titular.tabla, titular.clave);
    const QString ocupada = QString("SELECT 1 FROM %1 WHERE %2 = ? LIMIT 1").arg(titular.tabla, titular.cuenta);
    const QString dar = QString("UPDATE %1 SET %2 = ?, %3 = %3 WHERE %4").arg(titular.tabla, titular.cuenta, titular.sello, titular.clave);
    QString cuenta;
    const Saved abierta = sqlca.save([&] {
        // The counters of all warehouses are locked, since they may have begun with the same number.
        QString libre = cuentaDe(sqlca.value("SELECT desc_codigo FROM descriptores WHERE desc_pk = ? ORDER BY desc_alm = ? DESC FOR UPDATE",
                                             titular.contador, gi_almacen));
        cuenta = cuentaDe(sqlca.first(leer, clave)[0]);
        if (!cuenta.isEmpty()) return 0;
        if (!(toDecimal(libre) > 0)) return NO_GUARDADO;         // an emptied counter is stored as 0
        while (!sqlca.value(ocupada, libre).isNull()) libre = siguiente(libre);
        sqlca.run(dar, QList<Value> {libre} + clave);
        kernel->f_set_descriptor(titular.contador, siguiente(libre));
        cuenta = libre;
        return 0;
    });
    return abierta ? cuenta : QString("");
}

QString nvo_asientos::f_titular(const Titular &titular, const QList<Value> &clave) {
    QString codigo;
    for (const Value &parte : clave) codigo += (codigo.isEmpty() ? "" : "-") + parte.text();
    const QString pregunta = titular.tabla + codigo;
    if (conocidas.contains(pregunta)) return conocidas[pregunta];

    const QString leer = QString("SELECT %1, %2 FROM %3 WHERE %4").arg(titular.cuenta, titular.datos, titular.tabla, titular.clave);
    const Selected datos = sqlca.first(leer, clave);
    if (datos.status() != SqlDone) return f_anotar("", idioma->getitem(titular.aviso).simplified() + ' ' + codigo);
    QString cuenta = cuentaDe(datos[0]);
    if (cuenta.isEmpty()) cuenta = f_abrir(titular, clave);
    const QString nombre = fullname(datos[1], datos[2], datos[3]).text();
    const QString postal = datos[7] > 0 ? datos[7].text().rightJustified(5, '0') : QString("");
    f_anotar(cuenta, titular.escrito == Titular::Persona ? wordcap(nombre) : nombre,
             {{"nif", datos[4]}, {"domicilio", datos[5]}, {"poblacion", datos[6]}, {"cod_postal", postal}});
    return conocidas[pregunta] = cuenta;
}

QString nvo_asientos::f_dame_cuenta_contaplus_cliente(const ShopKey &cliente) {
    return f_titular({"clientes", "cli_pk = ? AND cli_alm = ?", "cli_cuenta", "cli_acceso", SUBCUENTA_CLIENTE, SIN_CLIENTE,
                      Titular::Persona, "cli_ape1, cli_ape2, cli_nombre, cli_cif, cli_dir, cli_poblacion, cli_cp"},
                     {cliente.pk, cliente.alm});
}

QString nvo_asientos::f_dame_cuenta_contaplus_proveedor(long pl_pro_pk) {
    return f_titular({"proveedores", "pro_pk = ?", "pro_cuenta", "pro_acceso", SUBCUENTA_PROVEEDOR, SIN_PROVEEDOR, Titular::Nombre,
                      "NULL, NULL, pro_nombre, pro_cif, pro_dir, pro_poblacion, pro_cp"}, {pl_pro_pk});
}

QString nvo_asientos::f_dame_cuenta_contaplus_banco(long pl_banco_pk) {
    return f_titular({"bancos", "banco_pk = ?", "banco_cuenta", "banco_pk", SUBCUENTA_BANCO, SIN_BANCO, Titular::Nombre,
                      "NULL, NULL, banco_desc, NULL, NULL, NULL, NULL"}, {pl_banco_pk});
}

// ---- VAT and companies. The names are those that the accountant finds in his program.

QString nvo_asientos::f_iva(const char *columna, const char *tipo, const Decimal &pd_porcentaje, const char *nombre) {
    const QString titulo = QString("%1 %2%").arg(nombre, pd_porcentaje.round(2).toString());
    if (!conocidas.contains(titulo)) {
        const QString cuenta = QString("SELECT %1 FROM tipo_iva WHERE %2 = ? AND trim(%1) <> '' ORDER BY iva_pk").arg(columna, tipo);
        conocidas[titulo] = f_anotar(cuentaDe(sqlca.value(cuenta, pd_porcentaje)), titulo, {{"iva", "G"}});
    }
    return conocidas[titulo];
}

QString nvo_asientos::f_dame_cuenta_contaplus_iva(const Decimal &pd_porcentaje) {
    return f_iva("iva_cuenta", "iva_valor", pd_porcentaje, "Cuenta de IVA Devengado");
}
QString nvo_asientos::f_dame_cuenta_contaplus_iva_repercutido(const Decimal &pd_porcentaje) {
    return f_iva("iva_cuenta_rep", "iva_valor", pd_porcentaje, "Cuenta de IVA Repercutido");
}
QString nvo_asientos::f_dame_cuenta_contaplus_recargo(const Decimal &pd_porcentaje) {
    return f_iva("iva_cuenta_rec", "iva_recargo", pd_porcentaje, "Cuenta de Recargo Equivalencia");
}
QString nvo_asientos::f_dame_cuenta_contaplus_iva_sop(const Decimal &pd_porcentaje) {
    return f_iva("iva_cuenta_sop", "iva_valor", pd_porcentaje, "Cuenta de IVA Soportado");
}

QString nvo_asientos::f_empresa(const char *columna, long pl_empresa, const char *nombre) {
    const QString pregunta = columna + QString::number(pl_empresa);
    if (!conocidas.contains(pregunta)) {
        const QString cuenta = QString("SELECT %1 FROM empresa WHERE emp_pk = ?").arg(columna);
        conocidas[pregunta] = f_anotar(cuentaDe(sqlca.value(cuenta, pl_empresa)), nombre);
    }
    return conocidas[pregunta];
}

QString nvo_asientos::f_dame_cuenta_caja_contaplus(long pl_empresa) {
    return f_empresa("emp_cc_caja", pl_empresa, "Cuenta de Caja TPV");
}
QString nvo_asientos::f_dame_cuenta_venta_contaplus(long pl_empresa) {
    return f_empresa("emp_cc_ventas", pl_empresa, "Cuenta de Ventas");
}
QString nvo_asientos::f_dame_cuenta_compras_contaplus(long pl_empresa) {
    return f_empresa("emp_cc_compra", pl_empresa, "Cuenta de Compras");
}
QString nvo_asientos::f_dame_cuenta_vale_contaplus(long pl_empresa) {
    return f_empresa("emp_cc_vale", pl_empresa, "Cuenta de Vales");
}
QString nvo_asientos::f_dame_cuenta_descuentos_contaplus(long pl_empresa) {
    return f_empresa("emp_cc_dcto", pl_empresa, "Descuentos Pronto Pago");
}
QString nvo_asientos::f_dame_cuenta_devoluciones_contaplus(long pl_empresa) {
    return f_empresa("emp_cc_devol", pl_empresa, "Cuenta de Devoluciones");
}
QString nvo_asientos::f_dame_cuenta_gastos_contaplus(long pl_empresa) {
    return f_empresa("emp_cc_gastos", pl_empresa, "Cuenta de Gastos");
}
