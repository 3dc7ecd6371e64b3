/*
 * Turns stored sales into delivery notes and invoices, and keeps these in step with what changes
 * later. Sales and payments in ventas_cab point to a header in fra_cab, and this link has to be
 * written first, since amounts, VAT and lines are then read back through it. New documents pass
 * from enlazar() to crear(), which takes a number, writes lines and header and sets the due dates.
 * Later changes read the header with leer(), which locks it, and work from the old values. Writing
 * belongs to a sqlca.save(), whose block gives 0 when all went well and another code to refuse.
 */
#include "zoqfacturas/nvo_fac.h"
#include "datawindow/datastore.h"
#include "sql/cursor.h"
#include "sql/statement.h"
#include "values/text.h"
#include "zoq_dudiravir/nvo_seg_cobpag.h"
#include "zoqarticulos/precios.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqkernel/venta_guardada.h"
#include <QMap>

static const SqlNames names {{"albaran", ALBARAN}, {"factura", FACTURA}};

// ---- Lookups

str_datos_factura nvo_fac::f_datos(const ShopKey &vendida, const str_datos_factura &elegidos) {
    Value empresa, forma, termino;
    sqlca.select("SELECT emp_pk, forpa_pk, pag_term_pk FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", vendida.pk, vendida.alm)
        .into(empresa, forma, termino);
    // The first that is there wins: what was chosen, what the sale has, the shop's setting. With
    // nothing chosen and a null in the sale, a setting of 3 gives 3, and one of 0 gives -1. A 0
    // stored in the sale isn't null, so it is kept and the setting isn't asked.
    const auto decidir = [](long elegido, const Value &de_la_venta, Descriptor ajuste) {
        if (elegido > 0) return elegido;
        if (!de_la_venta.isNull()) return de_la_venta.toLong();
        const long clave = numberOf(ajuste);
        return clave ? clave : -1;
    };
    // The company has no setting to fall back on: it is the chosen one or that of the sale.
    return {elegidos.emp_pk > 0 ? elegidos.emp_pk : empresa.toLong(), decidir(elegidos.forpa_pk, forma, FORMA_DE_PAGO),
            decidir(elegidos.pag_term_pk, termino, TERMINO_DE_PAGO)};
}

// Both halves of the key must be above 0, so a sale with null or 0 in either counts as one without
// a document, and the key stays empty.
ShopKey nvo_fac::f_dame_factura_pk(const ShopKey &vendida) {
    ShopKey documento;
    sqlca.select("SELECT fracab_pk, fracab_alm FROM ventas_cab"
                 " WHERE ven_pk = ? AND venca_alm = ? AND fracab_pk > 0 AND fracab_alm > 0",
                 vendida.pk, vendida.alm).into(documento.pk, documento.alm);
    return documento;
}

// The sale names a document, but this database has no header for it. A sale without a document
// isn't ajena.
bool nvo_fac::f_ajena(const ShopKey &vendida) {
    const ShopKey documento = f_dame_factura_pk(vendida);
    return documento && sqlca.value("SELECT 1 FROM fra_cab WHERE fracab_pk = ? AND fracab_alm = ?", documento.pk, documento.alm).isNull();
}

// Say company 2 is to invoice and 1 was proposed. A sale of 3 counts, and so does one of 1 that is
// in the books; one of 1 that isn't in the books doesn't, nor does one of 2 or one without a
// company. Without the setting VARIAS_EMPRESAS the answer is false and no sale is looked up.
bool nvo_fac::f_de_otra_empresa(const QList<ShopKey> &ventas, long empresa, long propuesta) {
    return on(VARIAS_EMPRESAS) && std::ranges::any_of(ventas, [=](const ShopKey &vendida) {
        return !sqlca.value("SELECT 1 FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ? AND emp_pk > 0 AND emp_pk <> ?"
                            " AND (venca_sinc_conta = 1 OR emp_pk <> ?)", vendida.pk, vendida.alm, empresa, propuesta).isNull();
    });
}

// The list grows while it is walked, hence the index instead of an iterator. So a chain is
// followed to its end: a sale B that took back goods of A joins the list, and is then itself
// searched for what came back of B. Sales that are in the list already aren't added again, which
// ends the loop even where two sales point to each other.
QList<ShopKey> nvo_fac::f_con_sus_vueltas(QList<ShopKey> ventas, long tipo) {
    for (qsizetype n = 0; n < ventas.size(); ++n) {
        QList<ShopKey> vueltas;
        // By the sold lines: where hardly anything ever came back, the server would look through all sales instead
        Cursor halladas(sqlca, "SELECT DISTINCT STRAIGHT_JOIN vuelta.ven_pk, vuelta.venca_alm FROM ventas_cab vendida"
                               " JOIN ventas_det linea ON linea.ven_pk = vendida.ven_pk AND linea.venca_alm = vendida.venca_alm"
                               " JOIN ventas_det devuelta ON devuelta.vendet_pk2 = linea.vendet_pk AND devuelta.venca_alm = linea.venca_alm"
                               " JOIN ventas_cab vuelta ON vuelta.ven_pk = devuelta.ven_pk AND vuelta.venca_alm = devuelta.venca_alm"
                               " LEFT JOIN fra_cab ON fra_cab.fracab_pk = vuelta.fracab_pk AND fra_cab.fracab_alm = vuelta.fracab_alm"
                               " WHERE vendida.ven_pk = ? AND vendida.venca_alm = ? AND vuelta.cli_pk = vendida.cli_pk"
                               " AND vuelta.cli_alm = vendida.cli_alm AND (ifnull(vuelta.fracab_pk, 0) = 0 OR fracab_tipo < ?)"
                               " ORDER BY vuelta.ven_pk", {ventas[n].pk, ventas[n].alm, tipo});
        while (halladas.next()) vueltas << ShopKey {halladas.value(0).toLong(), halladas.value(1).toLong()};
        // The cursor has been read to its end by now; f_apartada() runs a query of its own for
        // each candidate. For FACTURA, the condition above lets through returns without a document
        // or with a delivery note (1 < 2); for ALBARAN just those without one. A return whose
        // document has no header here gives a null kind, which fails the comparison, so it stays
        // out.
        for (const ShopKey &vuelta : vueltas)
            if (!ventas.contains(vuelta) && !f_apartada(vuelta)) ventas << vuelta;
    }
    return ventas;
}

// Payments point to the document just as sales do, so a single booked payment is enough.
bool nvo_fac::f_contabilizado(const ShopKey &documento) {
    return !sqlca.value("SELECT 1 FROM ventas_cab WHERE fracab_pk = ? AND fracab_alm = ? AND venca_sinc_conta = 1 LIMIT 1", documento.pk,
                        documento.alm).isNull();
}

long nvo_fac::f_tipo(const ShopKey &documento) {
    return sqlca.value("SELECT fracab_tipo FROM fra_cab WHERE fracab_pk = ? AND fracab_alm = ?", documento.pk, documento.alm).toLong();
}

// The header is written without a company, so it is read from the sales, where enlazar() has put
// it. The order by ven_pk makes the answer the same each time if several point to the document.
long nvo_fac::f_dame_empresa_factura(const ShopKey &documento) {
    return sqlca.value("SELECT emp_pk FROM ventas_cab WHERE fracab_pk = ? AND fracab_alm = ? ORDER BY ven_pk LIMIT 1", documento.pk,
                       documento.alm).toLong();
}

/// What a shop with a database of its own puts before the numbers of its documents, as it counts for itself: "2-" in "F2-1".
static QString serieDeTienda() { return gb_tpv_central ? "" : QString("%1-").arg(gi_almacen); }

long nvo_fac::f_ultimo_numero(long empresa, const QString &prefijo, const QString &detras) {
    const QString delante = prefijo + serieDeTienda();
    // Cuts out what stands between the two texts. With "F2-" before and "/24" behind, "F2-125/24"
    // has 9 characters, of which 6 are taken off: from the 4th on, 3 remain, "125". The fragment
    // is used twice below and takes three values each time, so the order of the bound values must
    // follow it.
    const QString numero = "substr(fracab_num, char_length(?) + 1, char_length(fracab_num) - char_length(concat(?, ?)))";
    // Cast to a number, 100 comes after 99, which it wouldn't as text. The pattern drops whatever
    // isn't 1 to 9 plain digits, such as "2-7", found when the text before is just "F": that
    // belongs to another series.
    return sqlca.value("SELECT max(cast(" + numero + " AS UNSIGNED)) FROM fra_cab WHERE left(fracab_num, char_length(?)) = ?"
                       " AND right(fracab_num, char_length(?)) = ? AND " + numero + " REGEXP '^[0-9]{1,9}$'"
                       " AND (fracab_pk, fracab_alm) IN (SELECT fracab_pk, fracab_alm FROM ventas_cab WHERE emp_pk = ?)",
                       delante, delante, detras, delante, delante, detras, detras, delante, delante, detras, empresa).toLong();
}

bool nvo_fac::f_apartada(const ShopKey &vendida) {
    // Goes from the sale to its document and from there to a reserved sale on the same one, so it
    // finds the reserved sale itself as well as a payment for it. A sale without a document finds
    // nothing and gives false. Lines that don't tell their sale have a null ven_pk, which the
    // comparison doesn't take for another sale.
    return !sqlca.value("SELECT 1 FROM ventas_cab vendida JOIN fra_cab USING (fracab_pk, fracab_alm)"
                        " JOIN ventas_cab apartada ON apartada.fracab_pk = fra_cab.fracab_pk AND apartada.fracab_alm = fra_cab.fracab_alm"
                        " WHERE vendida.ven_pk = ? AND vendida.venca_alm = ? AND apartada.tipov_pk = ?"
                        " AND fracab_importe > fracab_entregado"
                        // A reserved sale that shares its invoice was paid before
                        " AND NOT EXISTS (SELECT * FROM fra_det WHERE fra_det.fracab_pk = fra_cab.fracab_pk"
                        " AND fra_det.fracab_alm = fra_cab.fracab_alm AND fra_det.ven_pk <> apartada.ven_pk) LIMIT 1",
                        vendida.pk, vendida.alm, APARTADA).isNull();
}

bool nvo_fac::f_son_de(const QList<ShopKey> &ventas, const ShopKey &cliente) {
    // FOR UPDATE keeps the rows locked until the save ends, so the answer still holds when the
    // caller goes on to write. An empty list gives true.
    return std::ranges::all_of(ventas, [&](const ShopKey &vendida) {
        return !sqlca.value("SELECT 1 FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ? AND cli_pk = ? AND cli_alm = ? FOR UPDATE",
                            vendida.pk, vendida.alm, cliente.pk, cliente.alm).isNull();
    });
}

Decimal nvo_fac::f_dame_deuda(const ShopKey &cliente, const ShopKey &salvo) {
    // The sales are asked for with IN and not joined, so that an invoice of 100 over three sales
    // counts as 100 and not as 300. Documents with a negative rest, such as those paid too much,
    // lower the debt.
    return sqlca.value("SELECT SUM(fracab_importe - fracab_entregado) FROM fra_cab WHERE NOT (fracab_pk = ? AND fracab_alm = ?) "
                       "AND (fracab_pk, fracab_alm) IN (SELECT fracab_pk, fracab_alm FROM ventas_cab WHERE cli_pk = ? AND cli_alm = ?)",
                       salvo.pk, salvo.alm, cliente.pk, cliente.alm).orZero();
}

// ---- What a document is made of

/// The next number of a company's invoices ("fact") or credit notes ("abo"), such as "F125/24"; "" for no such company. Other tills wait
/// here until this one's save has ended.
static QString nuevoNumero(const QString &serie, long empresa) {
    // The row is locked before the counter is read, so two tills can't get the same number. A
    // counter that is null counts as 1, here and in the update below. In a shop 2 with a database
    // of its own, "F", 125 and "/24" give "F2-125/24".
    const QString numero = sqlca.value(QString("SELECT concat(ifnull(emp_%1_pre, ''), ?, ifnull(emp_%1_num, 1), ifnull(emp_%1_suf, ''))"
                                               " FROM empresa WHERE emp_pk = ? FOR UPDATE").arg(serie), serieDeTienda(), empresa);
    // Setting emp_acceso to itself keeps its value, where MySQL would renew a timestamp that
    // updates itself.
    sqlca.exec(QString("UPDATE empresa SET emp_%1_num = ifnull(emp_%1_num, 1) + 1, emp_acceso = emp_acceso WHERE emp_pk = ?").arg(serie),
               empresa);
    return numero;
}

/// The series of numbers that a document belongs to: one that gives money back is a credit note.
static QString serie(const Decimal &importe) { return importe > 0 ? "fact" : "abo"; }

/// What has been paid of a sale; null when there is no such sale. One that isn't on account is settled, be it with money or a voucher given
/// back.
static Decimal entregado(const ShopKey &vendida) {
    // A sale of 100 on account with 30 in cash and 20 by card has 50 paid. Any other sale of 100
    // has 100 paid, whatever those three columns say.
    return sqlca.value("SELECT if(tipov_pk IN (?, ?), ifnull(venca_efectivo, 0) + ifnull(venca_tarjeta, 0) + ifnull(venca_valein, 0), "
                       + COLUMNA_A_PAGAR + ") FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", A_CUENTA, APARTADA, vendida.pk,
                       vendida.alm);
}

// The order matters: a document of amount 0 with nothing paid is COBRADA, not SIN_COBRAR. Of 100,
// a payment of 100 or 120 gives COBRADA, 0 gives SIN_COBRAR and 30 gives COBRADA_EN_PARTE.
static long estado(const Decimal &importe, const Decimal &pagado) {
    if (pagado >= importe) return COBRADA;
    return pagado == 0 ? SIN_COBRAR : COBRADA_EN_PARTE;
}

// dto is what venca_importe exceeds the amount to pay by, summed over the sales.
struct Importes { Decimal importe, dto; };

/// What the sales of a document come to. Payments point to it too, and have sold nothing themselves.
static Importes importes(const ShopKey &documento) {
    Importes suma;
    sqlca.select(QString("SELECT ifnull(sum(%1), 0), ifnull(sum(venca_importe - %1), 0) FROM ventas_cab"
                         " WHERE fracab_pk = ? AND fracab_alm = ? AND %2").arg(COLUMNA_A_PAGAR, ES_VENTA), documento.pk, documento.alm)
        .into(suma.importe, suma.dto);
    return suma;
}

QList<str_desglose> nvo_fac::f_desglose(const ShopKey &documento) {
    DataStore ventas;
    ventas.createFromStatement("SELECT ven_pk, venca_alm FROM ventas_cab");
    ventas.retrieve({}, Where().add("fracab_pk = ? AND fracab_alm = ?", documento.pk, documento.alm));
    // The key is the pair of VAT and surcharge, so 21 % with and without surcharge stay apart,
    // while two sales at the same pair with bases of 10.00 and 20.00 become one entry of 30.00.
    // The map also puts the result in order of these rates.
    QMap<std::pair<Decimal, Decimal>, str_desglose> por_tipo;
    for (const Row venta : ventas)
        for (const str_desglose &vendido : ::f_desglose({venta["ven_pk"].toLong(), venta["venca_alm"].toLong()})) {
            str_desglose &tipo = por_tipo[{vendido.iva, vendido.requiv}];
            tipo.iva = vendido.iva;
            tipo.requiv = vendido.requiv;
            for (Decimal str_desglose::*importe : {&str_desglose::base, &str_desglose::impiva, &str_desglose::imprec, &str_desglose::dto})
                tipo.*importe += vendido.*importe;
        }
    return por_tipo.values();
}

/// Whether each line tells from which sale it is. An invoice over one sale needn't.
enum class Lineas { Solas, ConSuVenta };
// A delivery note has the sale in its lines even when there is one alone. f_apartada() relies on
// these keys to see whether a document is shared.
static Lineas lineasDe(long tipo, long ventas = 1) { return ventas > 1 || tipo != FACTURA ? Lineas::ConSuVenta : Lineas::Solas; }

/// Writes the lines of a document as its sales have them now, and gives what they come to without taxes; null when they can't be stored.
/// The lines keep their prices, whatever has been taken off the whole, and those of a rate add up to the cent. Stored lines keep their
/// keys, by which other shops know them.
static Decimal escribirLineas(const ShopKey &documento, Lineas como) {
    DataStore lineas("ds_facdetalle"), vendidas("ds_facvendido");
    lineas.retrieve({documento.pk, documento.alm});
    // The sold lines are found through the document, so the sales must point to it before this
    // runs.
    vendidas.retrieve({documento.pk, documento.alm});
    const Decimal bruto = f_total(nvo_fac().f_desglose(documento)).base;
    // The sale is part of the key too: each sale is rounded by itself, as its own breakdown is.
    QMap<std::tuple<long, Decimal, Decimal>, Decimal> hasta;     // what the lines above were charged with at the same rate
    for (const Row vendida : vendidas) {
        // Stored lines are used again by position: the first sold line overwrites the first stored
        // one, and rows are added when those run out.
        const long fila = vendida.number();
        Row linea = lineas.row(fila <= lineas.rowCount() ? fila : lineas.insertRow());
        const Decimal cantidad = vendida["vendet_cant"], cobrado = vendida["vendet_importe"].orZero();
        const Decimal centimos = vendida["centimos"].orZero();   // what the line adds to the whole
        const Decimal iva = vendida["vendet_iva"].orZero();
        const Decimal requiv = vendida["vendet_requiv"].orZero();
        Decimal &antes = hasta[{vendida["ven_pk"].toLong(), iva, requiv}];
        const auto sin_impuestos = [&](const Decimal &importe) { return (importe / (1 + (iva + requiv) / 100)).round(2); };
        const auto su_recargo = [&](const Decimal &importe) { return (sin_impuestos(importe) * requiv / 100).round(2); };
        // The base is the difference of two rounded running totals, so that rounding errors don't
        // pile up. Three lines of 1.00 at 21 % without surcharge: the totals 1.00, 2.00 and 3.00
        // give 0.83, 1.65 and 2.48, hence bases of 0.83, 0.82 and 0.83. Rounded one by one they
        // would make 2.49.
        const Decimal base = sin_impuestos(antes + centimos) - sin_impuestos(antes);
        const Decimal recargo = su_recargo(antes + centimos) - su_recargo(antes);
        // Only after base and surcharge are worked out, since both need the total without this
        // line. antes refers to the entry in the map, so the next line of the same sale and rates
        // goes on from here.
        antes += centimos;
        // A line corrected to nothing keeps its price
        const Decimal unidad = cantidad == 0 ? sinIva(rebajado(vendida["vendet_imp_unit"].orZero(), vendida["vendet_dto"].orZero()), iva)
            : base / cantidad;
        // VAT is what is left of the amount charged once base and surcharge are off, so the three
        // always add up to it: 1.00 with a base of 0.83 has 0.17, and with 0.82 it has 0.18.
        linea.set("fracab_pk", documento.pk).set("fracab_alm", documento.alm).set("art_pk", vendida["art_pk"])
            .set("fradet_cantidad", cantidad).set("fradet_unidad", unidad.orZero()).set("fradet_dto", vendida["vendet_dto"])
            .set("fradet_importe", base).set("fradet_iva", iva).set("fradet_requiv", requiv)
            .set("fradet_impiva", cobrado - base - recargo).set("fradet_imprec", recargo);
        if (como == Lineas::ConSuVenta) linea.set("ven_pk", vendida["ven_pk"]).set("venca_alm", vendida["venca_alm"]);
    }
    // Lines left over from an earlier, longer state go: with 5 stored and 3 sold, rows 4 and 5.
    lineas.deleteRows(vendidas.rowCount() + 1, lineas.rowCount());
    // Added rows need their keys before they are stored. Null tells the callers to refuse the
    // save, and can't be mistaken for a document that comes to 0.
    return indices->giveKeys(lineas) && lineas.update() ? bruto : Decimal(null);
}

// ---- Making documents

/// A stored document, which nobody else changes until the save ends.
struct Guardado { Decimal importe, pagado; long termino = 0, tipo = 0; QDate fecha; bool hay = false; };

// The lock makes it sound to reckon with these values and write the result in the same save.
// Without a row, hay is false and tipo 0, so a missing document is never taken for an invoice.
static Guardado leer(const ShopKey &documento) {
    Guardado guardado;
    guardado.hay = sqlca.select("SELECT fracab_importe, ifnull(fracab_entregado, 0), pag_term_pk, fracab_tipo, fracab_fecha FROM fra_cab"
                                " WHERE fracab_pk = ? AND fracab_alm = ? FOR UPDATE", documento.pk, documento.alm)
        .into(guardado.importe, guardado.pagado, guardado.termino, guardado.tipo, guardado.fecha) == SqlDone;
    return guardado;
}

/// Makes a new document of the sales that point to it already. False when it can't be stored.
static bool crear(const ShopKey &documento, long tipo, const Decimal &pagado, const str_datos_factura &datos, Lineas como) {
    // The sales must have been linked with enlazar() before: without that the sums are 0 and there
    // are no lines.
    const Importes suma = importes(documento);
    // A delivery note gets an empty number, by which facturar() later sees that it hasn't been
    // invoiced. The sign of the total picks the series, and a total of 0 is numbered among the
    // credit notes.
    const QString numero = tipo == FACTURA ? nuevoNumero(serie(suma.importe), datos.emp_pk) : "";
    const Decimal bruto = escribirLineas(documento, como);
    if (bruto.isNull() || (tipo == FACTURA && numero.isEmpty())) return false;
    const QDate hoy = nvotime->f_today();
    sqlca.exec("INSERT INTO fra_cab (fracab_pk, fracab_alm, fracab_num, fracab_tipo, fracab_fecha, fracab_bruto, fracab_importe,"
               " fracab_entregado, fracab_dto_glob, estfra_pk, forpa_pk, pag_term_pk) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
               documento.pk, documento.alm, numero, tipo, hoy, bruto, suma.importe, pagado, suma.dto, estado(suma.importe, pagado),
               datos.forpa_pk, datos.pag_term_pk);
    // What has been paid already doesn't fall due: 100 with 30 paid leaves 70.
    return nvo_seg_cobpag().f_genera_vencimiento(datos.pag_term_pk, suma.importe - pagado, hoy, documento);
}

/// Turns a delivery note into an invoice where one is wanted. False when it is gone.
static bool facturar(const ShopKey &documento, long tipo, long empresa) {
    QString numero;
    Decimal importe;
    if (sqlca.select("SELECT fracab_num, fracab_importe FROM fra_cab WHERE fracab_pk = ? AND fracab_alm = ? FOR UPDATE", documento.pk,
                     documento.alm).into(numero, importe) != SqlDone) return false;
    // A document that has a number is an invoice already and keeps it; asking for a delivery note
    // changes nothing either. Both count as done.
    if (tipo != FACTURA || !numero.isEmpty()) return true;
    numero = nuevoNumero(serie(importe), empresa);
    sqlca.exec("UPDATE fra_cab SET fracab_num = ?, fracab_tipo = ? WHERE fracab_pk = ? AND fracab_alm = ?", numero, tipo, documento.pk,
               documento.alm);
    // The number is empty if there is no such company. The false then makes the caller's save
    // fail, which takes back the update above.
    return !numero.isEmpty();
}

// Company and terms go into the sale as well, replacing its own. f_dame_empresa_factura() and
// f_ultimo_numero() later find the company of the document there.
static void enlazar(const ShopKey &vendida, const ShopKey &documento, const str_datos_factura &datos) {
    sqlca.exec("UPDATE ventas_cab SET fracab_pk = ?, fracab_alm = ?, emp_pk = ?, forpa_pk = ?, pag_term_pk = ?"
               " WHERE ven_pk = ? AND venca_alm = ?", documento.pk, documento.alm, datos.emp_pk, datos.forpa_pk, datos.pag_term_pk,
               vendida.pk, vendida.alm);
}

long nvo_fac::add(const ShopKey &vendida, long pl_tipo, const str_datos_factura &elegidos, const Decimal &pagado) {
    ShopKey documento;
    const Saved hecho = sqlca.save([&] {
        // Two tills at once make one document
        if (sqlca.value("SELECT 1 FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ? FOR UPDATE", vendida.pk, vendida.alm).isNull())
            return NO_GUARDADO;
        // Read after the row is locked: a second till waits above until the first has finished,
        // and then finds that one's document here instead of making another.
        documento = f_dame_factura_pk(vendida);
        if (documento) return facturar(documento, pl_tipo, f_dame_empresa_factura(documento)) ? 0 : NO_GUARDADO;
        const str_datos_factura datos = f_datos(vendida, elegidos);
        // The sale is linked before the header exists, as crear() reads through the link. If no
        // key could be had, this is noticed at the end of the block, and the save that fails takes
        // the link back.
        documento = {indices->f_get_pk("fra_cab"), gi_almacen};
        enlazar(vendida, documento, datos);
        // Null means that the caller knows nothing better than the sale; a 0 that is passed counts
        // as nothing paid.
        const Decimal entrega = pagado.isNull() ? entregado(vendida) : pagado;
        return documento && crear(documento, pl_tipo, entrega, datos, lineasDe(pl_tipo)) ? 0 : NO_GUARDADO;
    });
    return hecho ? documento.pk : -1;
}

void nvo_fac::f_llevar_pagos(const ShopKey &vieja, const ShopKey &nueva) {
    // The new document must have its sale linked by now: the payments get customer and document
    // from that row, and without it the join finds nothing and they stay where they are. A payment
    // is told from a sale on account by its amount of 0.
    sqlca.exec("UPDATE ventas_cab pago JOIN ventas_cab vendida ON vendida.fracab_pk = ? AND vendida.fracab_alm = ?"
               " SET pago.cli_pk = vendida.cli_pk, pago.cli_alm = vendida.cli_alm, pago.fracab_pk = vendida.fracab_pk,"
               " pago.fracab_alm = vendida.fracab_alm"
               " WHERE pago.fracab_pk = ? AND pago.fracab_alm = ? AND pago.tipov_pk = ? AND pago.venca_importe = 0",
               nueva.pk, nueva.alm, vieja.pk, vieja.alm, A_CUENTA);
}

// Leaves the links in ventas_cab alone. The callers see to these: f_multifactura() moves them to
// the new invoice first, f_borra_factura() clears them afterwards.
static void borrar(const ShopKey &documento) {
    nvo_seg_cobpag().f_borra_vencimiento(documento);
    for (const char *tabla : {"fra_det", "fra_cab"})
        sqlca.exec(QString("DELETE FROM %1 WHERE fracab_pk = ? AND fracab_alm = ?").arg(tabla), documento.pk, documento.alm);
}

long nvo_fac::f_multifactura(const QList<ShopKey> &ventas, const str_datos_factura &elegidos, long pl_tipo) {
    ShopKey factura;
    const Saved hecha = sqlca.save([&] {
        if (ventas.isEmpty()) return NO_GUARDADO;
        // A reserved sale with something left to pay gets an invoice for itself, so nothing that
        // came back is looked for. With others beside it, the loop below refuses it.
        const bool sola = ventas.size() == 1 && f_apartada(ventas[0]);
        const QList<ShopKey> juntas = sola ? ventas : f_con_sus_vueltas(ventas, FACTURA);
        // The key is needed before the header is written, because the loop already points the
        // sales to it.
        factura = {indices->f_get_pk("fra_cab"), gi_almacen};
        // The first sale decides for all: what wasn't chosen is taken from it, not from each one.
        const str_datos_factura datos = f_datos(ventas[0], elegidos);
        ShopKey cliente;
        Decimal pagado;
        for (const ShopKey &vendida : juntas) {
            ShopKey comprador;
            // Locks each sale and checks it again, as another till may have changed it since the
            // list was made. The first sale sets the customer and the others must have the same;
            // one that is gone, or reserved and unpaid among several, ends the save too.
            if (sqlca.select("SELECT cli_pk, cli_alm FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ? FOR UPDATE", vendida.pk,
                             vendida.alm).into(comprador.pk, comprador.alm) != SqlDone || (cliente && cliente != comprador)
                    || (juntas.size() > 1 && f_apartada(vendida))) return VENTA_CAMBIADA;
            cliente = comprador;
            const ShopKey albaran = f_dame_factura_pk(vendida);
            // Sales A and B share a delivery note. With A, both were moved to the new invoice and
            // the payments of the note were counted; B now points to the invoice itself, and
            // counting it again would double what was paid.
            if (albaran == factura) continue;    // the sale came with another one
            const Guardado antes = leer(albaran);
            // The sale has the key of a document whose header isn't in this database.
            if (albaran && !antes.hay) return DOCUMENTO_AJENO;
            if (antes.tipo == FACTURA) return VENTA_CAMBIADA;
            // The delivery note knows of later payments too, so it goes before the sale, which is
            // asked just where there is no note.
            pagado += antes.hay ? antes.pagado : entregado(vendida);
            if (antes.hay) {                     // payments come along, to the company that invoices unless its books have them
                // Moves all that points to the note at once, before it is deleted. A row that is
                // in the books keeps its company here; the sale being handled then gets the
                // company of the invoice from enlazar().
                sqlca.exec("UPDATE ventas_cab SET fracab_pk = ?, fracab_alm = ?, emp_pk = if(venca_sinc_conta = 1, emp_pk, ?)"
                           " WHERE fracab_pk = ? AND fracab_alm = ?", factura.pk, factura.alm, datos.emp_pk, albaran.pk, albaran.alm);
                borrar(albaran);
            }
            enlazar(vendida, factura, datos);
        }
        return factura && crear(factura, pl_tipo, pagado, datos, Lineas::ConSuVenta) ? 0 : NO_GUARDADO;
    });
    return hecha ? factura.pk : -1;
}

// ---- Cancelling documents

/// Makes a new credit note: its key, or -1. The counter is read where it can't change meanwhile.
static long abonar() {
    // The key isn't checked here: f_abona_factura() refuses the save when it isn't above 0, and
    // the counter and the new row are then undone with it.
    const long abo_pk = indices->f_get_pk("abo_abono");
    const QString contador = sqlca.value("SELECT desc_codigo FROM descriptores WHERE desc_pk = ? AND desc_alm = ? FOR UPDATE", ABONO_NUMERO,
                                         gi_almacen);
    // The number just read is used for this credit note and the next one is stored: with "12"
    // read, 13 is left for the following.
    kernel->f_set_descriptor(ABONO_NUMERO, QString::number(toLong(contador) + 1));
    sqlca.exec("INSERT INTO abo_abono (abo_pk, abo_numero, abo_fecha) VALUES (?, ?, ?)",
               abo_pk, kernel->f_get_descriptor(ABONO_DELANTE) + serieDeTienda() + contador + kernel->f_get_descriptor(ABONO_DETRAS),
               nvotime->f_today());
    return abo_pk;
}

bool nvo_fac::f_borra_factura(const ShopKey &documento) {
    return bool(sqlca.save([&] {
        // An invoice is refused. A document that isn't there has kind 0 and passes: nothing is
        // deleted, and the sales that still pointed to it are freed.
        if (leer(documento).tipo == FACTURA) return NO_GUARDADO;
        borrar(documento);
        // Payments lose the link together with the sales. With it empty, add() can make a new
        // document for the sale.
        sqlca.exec("UPDATE ventas_cab SET fracab_pk = NULL, fracab_alm = NULL WHERE fracab_pk = ? AND fracab_alm = ?", documento.pk,
                   documento.alm);
        return 0;
    }));
}

bool nvo_fac::f_abona_factura(const ShopKey &factura) {
    return bool(sqlca.save([&] {
        if (!leer(factura).hay) return NO_GUARDADO;
        const long abo_pk = abonar();
        // The invoice stays with its lines, its amount and its sales; what marks it as credited is
        // the key of the credit note.
        sqlca.exec("UPDATE fra_cab SET abo_pk = ? WHERE fracab_pk = ? AND fracab_alm = ?", abo_pk, factura.pk, factura.alm);
        nvo_seg_cobpag().f_borra_vencimiento(factura);
        return abo_pk > 0 ? 0 : NO_GUARDADO;
    }));
}

// ---- What follows from later changes

/// What is left to pay of a document falls due anew
static bool vencer(const ShopKey &documento, long termino, const Decimal &pendiente, QDate fecha) {
    nvo_seg_cobpag cobros;
    cobros.f_borra_vencimiento(documento);
    return cobros.f_genera_vencimiento(termino, pendiente, fecha, documento);
}

bool nvo_fac::f_poner_importe(const ShopKey &documento, QDate fecha, const Decimal &bruto, const Decimal &importe, const Decimal &dto) {
    // Has to come before the update, since the old amount decides below whether the due dates
    // change.
    const Guardado antes = leer(documento);
    sqlca.exec("UPDATE fra_cab SET fracab_fecha = ?, fracab_bruto = ?, fracab_importe = ?, fracab_dto_glob = ?, estfra_pk = ?"
               " WHERE fracab_pk = ? AND fracab_alm = ?", fecha, bruto, importe, dto, estado(importe, antes.pagado), documento.pk,
               documento.alm);
    // When the amount goes from 100 to 120 with 50 paid, the due dates are made anew for 70. With
    // the same amount they stay, even if the document gets another date.
    return importe == antes.importe              // all falls due as before
        || vencer(documento, antes.termino, importe - antes.pagado, fecha);
}

bool nvo_fac::f_poner_pago(const ShopKey &documento, long forpa_pk, long pag_term_pk) {
    return bool(sqlca.save([&] {
        const Guardado antes = leer(documento);
        sqlca.exec("UPDATE fra_cab SET forpa_pk = ?, pag_term_pk = ? WHERE fracab_pk = ? AND fracab_alm = ?", forpa_pk, pag_term_pk,
                   documento.pk, documento.alm);
        // Rows of amount 0, such as payments, keep the way in which they were paid.
        sqlca.exec("UPDATE ventas_cab SET forpa_pk = ?, pag_term_pk = ? WHERE fracab_pk = ? AND fracab_alm = ? AND venca_importe <> 0",
                   forpa_pk, pag_term_pk, documento.pk, documento.alm);
        // Another way to pay with the same term leaves the due dates alone. A new term counts from
        // the date of the document, not from today.
        return pag_term_pk == antes.termino || vencer(documento, pag_term_pk, antes.importe - antes.pagado, antes.fecha) ? 0 : NO_GUARDADO;
    }));
}

bool nvo_fac::f_actualiza_albaran(const ShopKey &vendida, Fecha fecha) {
    return bool(sqlca.save([&] {
        const ShopKey documento = f_dame_factura_pk(vendida);
        const Guardado antes = leer(documento);
        // A sale without a document here has nothing to bring up to date, which is no failure: the
        // change of the sale goes through.
        if (!antes.hay) return 0;
        const Importes suma = importes(documento);
        // Payments of amount 0 don't count, so an invoice over one sale with two payments still
        // counts as one over a single sale, and its lines needn't name it.
        const Value ventas = sqlca.value("SELECT count(*) FROM ventas_cab WHERE fracab_pk = ? AND fracab_alm = ? AND venca_importe <> 0",
                                         documento.pk, documento.alm);
        const Decimal bruto = escribirLineas(documento, lineasDe(antes.tipo, ventas.toLong()));
        const QDate dia = fecha == Fecha::DeHoy ? nvotime->f_today() : antes.fecha;
        return !bruto.isNull() && f_poner_importe(documento, dia, bruto, suma.importe, suma.dto) ? 0 : NO_GUARDADO;
    }));
}

bool nvo_fac::f_actualiza_factura(const ShopKey &vendida, const Decimal &pd_entregado, QDate pdt_pago) {
    return bool(sqlca.save([&] {
        const ShopKey documento = f_dame_factura_pk(vendida);
        const Guardado antes = leer(documento);
        if (!antes.hay) return 0;
        // A negative pd_entregado gives money back. Of 100 with 90 paid, 20 more make 110 paid but
        // settle just 10 of what was due; giving 5 back from there changes nothing due, and giving
        // back 15 instead opens 5 again.
        const Decimal pagado = antes.pagado + pd_entregado;
        // fracab_acceso is set to itself so that noting a payment leaves it as it was.
        sqlca.exec("UPDATE fra_cab SET fracab_entregado = ?, estfra_pk = ?, fracab_acceso = fracab_acceso"
                   " WHERE fracab_pk = ? AND fracab_alm = ?", pagado, estado(antes.importe, pagado), documento.pk, documento.alm);
        // What had been paid too much never settled a due date, and opens none when it is given back
        const Decimal debido = smaller(pagado, antes.importe) - smaller(antes.pagado, antes.importe);
        const QDate dia = pdt_pago.isValid() ? pdt_pago : nvotime->f_today();
        return nvo_seg_cobpag().f_actualiza_vencimiento(documento, antes.termino, debido, dia) ? 0 : NO_GUARDADO;
    }));
}
