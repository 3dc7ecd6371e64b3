/*
 * Turns the chosen sales, suppliers' invoices and payments of one company into numbered journal
 * lines, writes these with the accounts that they use to files, and marks in the database what was
 * written. f_exportar holds one turn over the whole run: it resets the shared members, lets the
 * sales and purchases methods fill an Asiento apiece, and leaves to f_escribir the numbering and
 * the journal. Methods that book return false for what they leave out, and only keys of the rest
 * reach f_marcar. The order matters: accounts are collected while entries are made, so their file
 * is put together afterwards, and marks follow only once the files are written.
 */
#include "zoqimportar/nvo_exportar.h"
#include "system/files.h"
#include "values/text.h"
#include "zoq_dudiravir/nvo_seg_cobpag.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/progreso.h"
#include "zoqventas/nvo_ventas.h"

// ---- The files

namespace {
/// The turn to export, which one computer has at a time. Another one waits, and then finds what is left.
class Turno {
public:
    // Names of locks hold for the whole database server, so this one starts with the database's
    // name: shops on one server don't wait for each other. After 30 seconds of waiting the answer
    // isn't 1, and the turn isn't granted.
    Turno() : concedido(sqlca.value("SELECT get_lock(concat(database(), ' contabilidad'), 30)") == 1) {}
    // Only a computer that was granted the turn gives it back.
    ~Turno() { if (concedido) sqlca.value("SELECT release_lock(concat(database(), ' contabilidad'))"); }
    const bool concedido;
};
}

QDateTime nvo_exportar::f_sin_recoger() {
    // A journal of 0 bytes counts as none. One that f_exportar wrote has at least its closing
    // byte.
    const QString archivo = kernel->f_get_descriptor(FICHERO_DIARIO);
    return fileLength(archivo) > 0 ? fileWritten(archivo) : QDateTime();
}

str_exportado nvo_exportar::f_exportar(const str_exportacion &que) {
    const QString archivo = kernel->f_get_descriptor(FICHERO_DIARIO);
    const QString de_cuentas = kernel->f_get_descriptor(FICHERO_SUBCUENTAS);
    const QString de_notas = kernel->f_get_descriptor(FICHERO_COMENTARIOS);
    // The file of notes may be left unset; the journal and the accounts may not.
    if (archivo.isEmpty() || de_cuentas.isEmpty()) return {.aviso = SIN_ARCHIVOS};
    // Held until the method returns, so that reading the marks, writing the files and setting the
    // marks belong to one turn.
    const Turno turno;
    if (!turno.concedido) return {.aviso = OTRO_EXPORTA};

    const long anterior = il_num_asiento;
    il_empresa = que.emp_pk;
    ib_leido = true;
    asientos.f_reset();
    diario.clear();
    ventas.clear();
    facturas.clear();
    pagos.clear();
    sin_recibir.clear();
    f_exportar_ventas(que);
    f_exportar_compras(que);
    // Checked only after both parts have run, but before a file is touched: one failed read gives
    // up the whole export.
    if (!ib_leido) return {.aviso = ERROR_DE_DATOS};
    // With no entry made, the files stay as they are. The notice is 0 where the two lists already
    // tell why things were left out.
    if (ventas.isEmpty() && facturas.isEmpty() && pagos.isEmpty())
        return {.aviso = asientos.faltan.isEmpty() && sin_recibir.isEmpty() ? NADA_QUE_EXPORTAR : 0, .faltan = asientos.faltan,
                .sin_recibir = sin_recibir};

    const char fin = 26;
    QByteArray cuentas;
    // ds_subcuentas has by now each account that the entries asked for, which is why this can't
    // come earlier.
    for (const Row cuenta : asientos.ds_subcuentas) cuentas += asientos.f_subcuenta(cuenta) + "\r\n";
    QList<std::pair<QString, QByteArray>> archivos {{archivo, diario.join() + fin}, {de_cuentas, cuentas + fin}};
    // Nothing is written into the notes, but the file is replaced by an empty one, so that none
    // stay from an earlier export.
    if (!de_notas.isEmpty()) archivos.append({de_notas, ""});
    // Asked again right before writing. If que.sustituye is invalid, as no journal lay there, and
    // now one does, that journal must not be overwritten.
    const QDateTime escrito = f_sin_recoger();
    const bool otro_exporta = escrito.isValid() && escrito != que.sustituye;     // a computer that had its turn meanwhile
    const auto fallo = otro_exporta ? std::nullopt : replaceFiles(archivos);
    // The marks come last, and only if the files were replaced: things marked without being in the
    // journal would not be offered as new again.
    if (!otro_exporta && !fallo && f_marcar()) return {.diario = archivo, .faltan = asientos.faltan, .sin_recibir = sin_recibir};
    il_num_asiento = anterior;                   // all of it will be exported again, into the same files
    if (otro_exporta) return {.aviso = OTRO_EXPORTA};
    if (fallo) return {.aviso = ARCHIVO_NO_ESCRITO, .archivo = fallo->file + "\n" + fallo->why};
    return {.aviso = NO_GUARDADO};
}

// Marks what the journal has, in one save. A sale, an invoice and a payment have a mark each, so
// an invoice may be marked while its payment isn't.
bool nvo_exportar::f_marcar() {
    QStringList claves;                          // as JSON, of which the server makes a table
    for (const auto &[ven_pk, venca_alm] : ventas) claves << QString("[%1,%2]").arg(ven_pk).arg(venca_alm);
    return bool(sqlca.save([&] {
        // The sales 12 and 15 of shop 3 arrive as [[12,3],[15,3]], and one statement marks them
        // all. STRAIGHT_JOIN has the server begin with this short list and look up each sale,
        // rather than go through ventas_cab. Without sales the list is [] and no row changes.
        sqlca.exec("UPDATE JSON_TABLE(?, '$[*]' COLUMNS (ven_pk int PATH '$[0]', venca_alm int PATH '$[1]')) AS exportada"
                   " STRAIGHT_JOIN ventas_cab ON ventas_cab.ven_pk = exportada.ven_pk AND ventas_cab.venca_alm = exportada.venca_alm"
                   " SET venca_sinc_conta = 1", '[' + claves.join(',') + ']');
        for (const long frp_pk : facturas) sqlca.exec("UPDATE frp_factura_proveedor SET frp_exportado_sn = 1 WHERE frp_pk = ?", frp_pk);
        for (const long vf_pk : pagos) sqlca.exec("UPDATE vf_vencimiento SET vf_sinc_conta = 1 WHERE vf_pk = ?", vf_pk);
    }));
}

/// Reads the rows of an entry. An error stops the export: without its lines a sale would be booked as if nothing had been sold.
void nvo_exportar::f_leer(DataStore &filas, const QList<Value> &argumentos, const Where &filtro) {
    // The caller goes on with what it has; the flag stays false until f_exportar looks at it, and
    // the next export sets it again.
    if (filas.retrieve(argumentos, filtro) < 0) ib_leido = false;
}

// ---- Entries

/// The text of a line: 25 letters that end in the whole number. Where it is long, the words before it go, the last one first.
static QString concepto(QString palabras, const QString &numero) {
    while (!palabras.isEmpty() && palabras.size() + numero.size() > 25) palabras.truncate(palabras.trimmed().lastIndexOf(' ') + 1);
    // "Cobro efec. VENTA N. " with 123456 would be 27 letters, so "N. " goes and 24 remain. Of a
    // number that is itself longer than 25, the end is kept, and no words.
    return palabras + numero.right(25);
}

/// An entry in the making, with its lines. Those of another day become an entry of their own.
struct nvo_exportar::Asiento {
    QString documento, numero;                   // "VENTA N. ", and its number
    // Each line takes the date that stands here when it is added, so changing it affects later
    // lines only.
    QDate fecha;
    QString factura;
    QList<str_asiento> lineas;

    // The reference that is returned holds only until the next line is added, as the list may then
    // move its lines.
    str_asiento &apuntar(const QString &cuenta, const QString &contra, const Decimal &debe, const Decimal &haber,
                         const QString &palabras = "") {
        return lineas.emplace_back(str_asiento {
            .fecha = fecha, .subcuenta = cuenta, .contrapartida = contra, .concepto = concepto(palabras + documento, numero),
            .nfactura = factura, .eurosdebe = debe, .euroshaber = haber});
    }
    void apuntar_iva(const QString &cuenta, const QString &contra, const Decimal &debe, const Decimal &haber, const str_desglose &tipo) {
        // A VAT line also tells the base and the rates that its amount comes from.
        str_asiento &linea = apuntar(cuenta, contra, debe, haber);
        linea.eurosbase = tipo.base;
        linea.porcentajeiva = tipo.iva;
        linea.porcentajerecargo = tipo.requiv;
    }
    /// Books money or vouchers that came in from somebody, or, below 0, went out to him.
    void cobrar(const QString &medio, const QString &titular, const Decimal &importe, const char *del_medio, const char *del_titular) {
        // An amount below 0 changes sides instead of being booked as negative: for -20 the means
        // of payment has 20 in haber and the other account 20 in debe. The two lines balance
        // either way.
        const Decimal entra = larger(importe, 0);
        const Decimal sale = larger(-importe, 0);
        apuntar(medio, titular, entra, sale, del_medio);
        apuntar(titular, medio, sale, entra, del_titular);
    }
};

bool nvo_exportar::f_escribir(const Asiento &asiento) {
    // Looked through before a number is spent: a single missing account leaves out the whole
    // entry, never half of it. An entry without lines passes, writes nothing and counts as
    // exported.
    for (const str_asiento &linea : asiento.lineas)
        if (linea.subcuenta.isEmpty() || linea.contrapartida.isEmpty()) return false;
    for (qsizetype n = 0; n < asiento.lineas.size(); ++n) {
        str_asiento linea = asiento.lineas[n];
        // After number 40, a sale of the 3rd that was paid on the 5th has its lines of the 3rd
        // under 41 and those of the 5th under 42. Lines of one date must therefore stand together.
        if (n == 0 || linea.fecha != asiento.lineas[n - 1].fecha) ++il_num_asiento;
        linea.asiento = il_num_asiento;
        diario << asientos.f_asiento(linea) + "\r\n";
    }
    return true;
}

QString nvo_exportar::f_banco(const Value &banco_pk) {
    // Null and 0 lead to the bank of the setting BANCO_HABITUAL.
    return asientos.f_dame_cuenta_contaplus_banco(banco_pk > 0 ? banco_pk.toLong() : numberOf(BANCO_HABITUAL));
}

// ---- Sales

void nvo_exportar::f_exportar_ventas(const str_exportacion &que) {
    DataStore cabeceras, lineas("ds_iva_venta_ra");
    // en_caja stays null where the register has no row for the sale, and enEfectivo and f_cobrado
    // go by that. The vouchers come without their sign; f_cobrado gives them one.
    cabeceras.createFromStatement(QString(
        "SELECT ventas_cab.ven_pk, ventas_cab.venca_alm, cli_pk, cli_alm, tipov_pk, venca_fecha, banco_pk, fracab_num, venca_sinc_conta,"
        " ifnull(venca_efectivo, 0) AS efectivo, ifnull(venca_tarjeta, 0) AS tarjeta,"
        " abs(ifnull(venca_valein, 0)) AS valein, abs(ifnull(venca_valeout, 0)) AS valeout, %1,"
        " (SELECT max(cajad_importe) FROM caja_det"
        " WHERE caja_det.ven_pk = ventas_cab.ven_pk AND caja_det.venca_alm = ventas_cab.venca_alm) AS en_caja,"
        " ifnull((SELECT max(cajad_fecha) FROM caja_det"
        " WHERE caja_det.ven_pk = ventas_cab.ven_pk AND caja_det.venca_alm = ventas_cab.venca_alm), venca_fecha) AS cobrada_el"
        " FROM ventas_cab LEFT JOIN fra_cab USING (fracab_pk, fracab_alm) ORDER BY ven_pk, venca_alm").arg(COLUMNAS_GRAVADA));
    const auto clave = [](const Row &fila) { return std::pair<long, long> {fila["ven_pk"].toLong(), fila["venca_alm"].toLong()}; };
    // The map hands out its keys in ascending order, the same as the statement's, so entries are
    // numbered by sale across all batches.
    const QList<std::pair<long, long>> claves = que.ventas.keys();
    const int lote = 1000;
    Progreso progreso {11655, long(claves.size())};
    // 2500 sales are read in three rounds, of 1000, 1000 and 500, which bounds the list of keys in
    // each query.
    for (qsizetype n = 0; n < claves.size(); n += lote) {
        const auto del_lote = claves.mid(n, lote);
        // A sale of another company drops out here. Its lines may still be read below, but without
        // a header nothing uses them.
        f_leer(cabeceras, {}, Where().add("emp_pk = ?", que.emp_pk).add("(ven_pk, venca_alm) IN (?)", del_lote));
        f_leer(lineas, {}, Where().add("(ventas_det.ven_pk, ventas_det.venca_alm) IN (?)", del_lote));
        QMap<std::pair<long, long>, QList<str_desglose>> tipos;
        for (const Row linea : lineas)
            tipos[clave(linea)] << str_desglose {
                .iva = linea["iva"], .requiv = linea["requiv"], .importe = linea["importe"], .vendido = linea["vendido"]};
        for (const Row cabecera : cabeceras) {
            // The mark was read within the turn, so it is up to date. True in que.ventas means
            // that the sale was shown as exported and chosen all the same.
            if (cabecera["venca_sinc_conta"] == 1 && !que.ventas[clave(cabecera)]) continue; // another computer has exported it meanwhile
            if (f_asiento_venta(cabecera, tipos[clave(cabecera)])) ventas << clave(cabecera);
        }
        progreso.f_hechos(lote);
    }
}

bool nvo_exportar::f_asiento_venta(const Row &cabecera, QList<str_desglose> tipos) {
    Asiento asiento {
        .documento = "VENTA N. ", .numero = cabecera["ven_pk"], .fecha = cabecera["venca_fecha"].date(), .factura = cabecera["fracab_num"]};
    const QString cliente = asientos.f_dame_cuenta_contaplus_cliente({cabecera["cli_pk"].toLong(), cabecera["cli_alm"].toLong()});
    // Only rates and amounts were read for each rate. The base, VAT, surcharge and discount that
    // f_vendido adds up are worked out here from the stored totals, so this has to come first.
    f_desglosar_guardada(tipos, {.descuento = cabecera["descuento"], .importe = cabecera["importe"], .base = cabecera["base"],
                                 .impiva = cabecera["impiva"], .imprec = cabecera["imprec"], .antigua = cabecera["antigua"].toBool()});
    f_vendido(asiento, cliente, tipos);
    asiento.fecha = cabecera["cobrada_el"].date(); // earlier than the sale's own day where it got another customer's invoice since
    f_cobrado(asiento, cliente, cabecera);
    return f_escribir(asiento);
}

void nvo_exportar::f_vendido(Asiento &asiento, const QString &cliente, const QList<str_desglose> &tipos) {
    // Also true of a sale without lines: then only its payments are booked.
    if (std::none_of(tipos.begin(), tipos.end(), [](const str_desglose &tipo) { return tipo.importe != 0; })) return;
    Decimal pagado, bases, descuento;
    for (const str_desglose &tipo : tipos) {
        // With a base of 90, VAT of 18.90 and a discount of 10, the customer has 108.90 in debe
        // and the discounts 10; in haber stand 18.90 of VAT and 100 of sales. Both sides come to
        // 118.90.
        pagado += tipo.base + tipo.impiva + tipo.imprec;
        bases += tipo.base;
        descuento += tipo.dto;
    }
    const QString cuenta = asientos.f_dame_cuenta_venta_contaplus(il_empresa);
    asiento.apuntar(cliente, cuenta, pagado, 0);
    if (descuento != 0) asiento.apuntar(asientos.f_dame_cuenta_descuentos_contaplus(il_empresa), cliente, descuento, 0);
    for (const str_desglose &tipo : tipos) {
        // A rate with surcharge has its VAT in another account and gets a second line. The VAT
        // line is written even for an amount of 0, since it carries the base.
        const bool recargo = tipo.requiv > 0;
        const QString iva = recargo ? asientos.f_dame_cuenta_contaplus_iva_repercutido(tipo.iva)
                                    : asientos.f_dame_cuenta_contaplus_iva(tipo.iva);
        asiento.apuntar_iva(iva, cliente, 0, tipo.impiva, tipo);
        if (recargo) asiento.apuntar(asientos.f_dame_cuenta_contaplus_recargo(tipo.requiv), cliente, 0, tipo.imprec);
    }
    asiento.apuntar(cuenta, cliente, 0, bases + descuento);
}

/// What a sale has changed in the drawer, as the closing of the register reckons: a customer who had paid more than was booked got the rest
/// back.
static Decimal enEfectivo(const Row &cabecera) {
    const Decimal efectivo = cabecera["efectivo"];
    // Without a register row there is nothing to compare with, and money on account isn't change:
    // the cash counts as it was entered.
    if (cabecera["tipov_pk"] == A_CUENTA || cabecera["en_caja"].isNull()) return efectivo;
    const Decimal pagado = efectivo + cabecera["tarjeta"].number() + cabecera["valein"].number() + cabecera["descuento"].number();
    // With 50 in cash for a sale that the register has at 42.50, the customer got 7.50 back, and
    // 42.50 remain. Had 5 of it been given as a voucher, only 2.50 would have left the drawer.
    // Where less was paid than booked, nothing is deducted.
    return efectivo - larger(pagado - cabecera["en_caja"].number() - cabecera["valeout"].number(), 0);
}

void nvo_exportar::f_cobrado(Asiento &asiento, const QString &cliente, const Row &cabecera) {
    const Decimal efectivo = enEfectivo(cabecera), tarjeta = cabecera["tarjeta"];
    const Decimal valein = cabecera["valein"], valeout = cabecera["valeout"];
    if (efectivo != 0 && cabecera["tipov_pk"] == A_CUENTA && cabecera["en_caja"].isNull())       // entered where no register was open
        asiento.cobrar(f_banco(cabecera["banco_pk"]), cliente, efectivo, "Banco ", "Cobro banco ");
    else if (efectivo != 0)
        asiento.cobrar(asientos.f_dame_cuenta_caja_contaplus(il_empresa), cliente, efectivo, "Efectivo ",
                       efectivo > 0 ? "Cobro efec. " : "Devol. efec. ");
    if (tarjeta != 0) asiento.cobrar(f_banco(cabecera["banco_pk"]), cliente, tarjeta, "Tarjeta ", "Cobro tarj. ");
    if (valein != 0) asiento.cobrar(asientos.f_dame_cuenta_vale_contaplus(il_empresa), cliente, valein, "Entrada Vale ", "Cobro vale ");
    // A voucher handed out goes in as a negative amount, so 15 stand in haber of the vouchers'
    // account and in debe of the customer's.
    if (valeout != 0) asiento.cobrar(asientos.f_dame_cuenta_vale_contaplus(il_empresa), cliente, -valeout, "Salida Vale ", "Entrega vale ");
}

// ---- Purchases

void nvo_exportar::f_exportar_compras(const str_exportacion &que) {
    if (que.facturas.isEmpty() && que.pagos.isEmpty()) return;
    DataStore vencimientos;
    // There is a row for each due date, and one with nulls for an invoice that has none. The order
    // keeps an invoice's rows together, on which the check for a new invoice below relies.
    vencimientos.createFromStatement(
        "SELECT frp_factura_proveedor.frp_pk, pro_pk, frp_numero, frp_fecha, frp_importe, frp_exportado_sn,"
        " vf_pk, vfe_pk, vf_pagado, vf_caja_sn, vf_sinc_conta, ifnull(vf_fecha_ingreso, vf_fecha) AS pagado_el"
        " FROM frp_factura_proveedor LEFT JOIN vf_vencimiento ON vf_vencimiento.frp_pk = frp_factura_proveedor.frp_pk"
        " ORDER BY frp_fecha, frp_factura_proveedor.frp_pk, vf_fecha, vf_pk");
    // A chosen payment brings its invoice along, and a chosen invoice all its due dates, so each
    // row is checked again below. The company is known only through the invoice's orders.
    f_leer(vencimientos, {},
           Where().add("frp_factura_proveedor.frp_pk IN (?) OR vf_pk IN (?)", que.facturas.keys(), que.pagos.keys())
               .add("frp_factura_proveedor.frp_pk IN (SELECT frp_pk FROM pedidos_cab WHERE emp_pk = ?)", que.emp_pk));
    const auto pendiente = [](const QMap<long, bool> &marcados, long clave, const Value &exportado) {
        return marcados.contains(clave) && (exportado != 1 || marcados[clave]);
    };
    long anterior = 0;
    for (const Row fila : vencimientos) {
        const long frp_pk = fila["frp_pk"].toLong();
        const long vf_pk = fila["vf_pk"].toLong();
        const bool otra_factura = frp_pk != std::exchange(anterior, frp_pk);     // an invoice is booked once, however many due dates it has
        // The invoice goes into the journal before its payments. A payment doesn't depend on it
        // and is booked even where the invoice was left out.
        if (otra_factura && pendiente(que.facturas, frp_pk, fila["frp_exportado_sn"]) && f_asiento_factura(fila)) facturas << frp_pk;
        if (fila["vfe_pk"] == PAGADO && pendiente(que.pagos, vf_pk, fila["vf_sinc_conta"]) && f_asiento_pago(fila)) pagos << vf_pk;
    }
}

bool nvo_exportar::f_asiento_factura(const Row &factura) {
    const long frp_pk = factura["frp_pk"].toLong();
    const QString numero = factura["frp_numero"];
    Asiento asiento {.documento = "FACT. ", .numero = numero, .fecha = factura["frp_fecha"].date(), .factura = numero};
    const QString proveedor = asientos.f_dame_cuenta_contaplus_proveedor(factura["pro_pk"].toLong());

    // This amount is what the supplier is owed; the goods only tell how it is shared out among the
    // rates.
    const Decimal total = factura["frp_importe"].isNull() ? f_importe_factura_proveedor(frp_pk) : factura["frp_importe"].number().round(2);
    // A rate may have changed since the goods came, or have been wrong then: the invoice's amount tells which one the supplier charged.
    QList<str_desglose> tipos;
    Decimal llegado;
    for (const bool aquel_dia : {false, true}) {
        DataStore recibido("ds_iva_compra_ra");
        f_leer(recibido, {frp_pk, aquel_dia});
        QList<str_desglose> comprados;
        Decimal suma;
        for (const Row tipo : recibido) {
            const Decimal con_iva = tipo["neto"].orZero() * (1 + tipo["iva"].number() / 100);
            comprados << str_desglose {.iva = tipo["iva"], .importe = con_iva, .vendido = con_iva};
            suma += con_iva;
        }
        // The second reading must come strictly closer to the total. If an invoice is for 121 and
        // the goods come to 118 and then to 121, the second is taken; on a tie the first stays.
        if (aquel_dia && !((suma - total).abs() < (llegado - total).abs())) continue;
        tipos = comprados;
        llegado = suma;
    }
    // Without goods of any value no rate is known to split the total by. This holds for an empty
    // list, too; an invoice of 0 goes on.
    if (total != 0 && std::all_of(tipos.begin(), tipos.end(), [](const str_desglose &tipo) { return tipo.importe == 0; })) {
        sin_recibir << numero;
        return false;
    }
    llegado = llegado.round(2);
    // Goods of 121 on an invoice of 133.10 give a difference of -12.10, and on one of 108.90 a
    // difference of 12.10.
    f_desglosar(tipos, llegado, llegado - total);                // carriage, or what the supplier has taken off, is taxed as the goods are

    // Purchases get what the VAT leaves of the total, not the sum of the bases, so that rounding
    // can't unbalance the entry: 133.10 less 23.10 is 110.
    Decimal compras = total;
    for (const str_desglose &tipo : tipos) {
        asiento.apuntar_iva(asientos.f_dame_cuenta_contaplus_iva_sop(tipo.iva), proveedor, tipo.impiva, 0, tipo);
        compras -= tipo.impiva;
    }
    const QString cuenta = asientos.f_dame_cuenta_compras_contaplus(il_empresa);
    asiento.apuntar(cuenta, proveedor, compras, 0);
    asiento.apuntar(proveedor, cuenta, 0, total);
    return f_escribir(asiento);
}

bool nvo_exportar::f_asiento_pago(const Row &pago) {
    const QString numero = pago["frp_numero"];
    Asiento asiento {.documento = "FACT. ", .numero = numero, .fecha = pago["pagado_el"].date(), .factura = numero};
    const bool en_caja = pago["vf_caja_sn"] == 1;
    // The amount is negated because cobrar books money that comes in: 50 paid stand in debe of the
    // supplier and in haber of the register or the bank.
    asiento.cobrar(en_caja ? asientos.f_dame_cuenta_caja_contaplus(il_empresa) : f_banco(null),
                   asientos.f_dame_cuenta_contaplus_proveedor(pago["pro_pk"].toLong()), -pago["vf_pagado"].orZero().round(2),
                   "Pago ", en_caja ? "Pago efec. " : "Pago banco ");
    return f_escribir(asiento);
}

bool nvo_exportar::f_factura_ya_exportado(long pl_frp_pk) {
    // Looks at the marks of the payments only, not at the one of the invoice itself.
    return !sqlca.value("SELECT 1 FROM vf_vencimiento WHERE frp_pk = ? AND vf_sinc_conta = 1 LIMIT 1", pl_frp_pk).isNull();
}

Decimal nvo_exportar::f_importe_factura_proveedor(long pl_frp_pk) {
    // An invoice without orders comes to 0, as their sum is null.
    return sqlca.value("SELECT sum(pecab_importe_total) FROM pedidos_cab WHERE frp_pk = ?", pl_frp_pk).orZero();
}
