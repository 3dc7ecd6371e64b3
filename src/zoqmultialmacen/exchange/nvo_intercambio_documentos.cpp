#include "zoq_dudiravir/nvo_seg_cobpag.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"
#include "zoqmultialmacen/exchange/nvo_intercambio.h"
#include <map>

// The documents of a shop lie in its own database. One that goes on from a copy gets back the sales that the copy lacks, and the payments
// of debts: they name documents that are lost for good, or whose numbers others have got since. ventas_perdidas brings these numbers below
// 0, and here each of them goes: what is still owed of a sale gets a delivery note, and so does what was paid later, for its payments to
// point to.

/// A sale of a lost document.
struct str_debida {
    long ven_pk = 0;
    Decimal a_pagar, debe;
    long documento = 0;                          ///< the one that it has, in the copy, too
    Decimal cobrado;                             ///< since then
    bool saldada() const { return debe == 0 && cobrado == 0; }
};

/// What is known of a lost document.
struct str_documento {
    QList<str_debida> ventas;
    Decimal cobrado;                             ///< later, with money or goods that came back
    QList<Value> pagos, vueltas;                 ///< the sales that tell of it
    Decimal queda() const {                      ///< what is left to pay
        Decimal suma = -cobrado;
        for (const str_debida &venta : ventas) suma += venta.debe;
        return suma;
    }

    /// Each sale takes what it owes, and the last one the rest.
    void repartir() {
        Decimal queda = cobrado;
        for (str_debida &venta : ventas) {
            const bool ultima = &venta == &ventas.last();
            venta.cobrado = ultima ? queda : larger(smaller(queda, venta.debe), 0);
            venta.debe -= venta.cobrado;
            queda -= venta.cobrado;
        }
    }
};

using Perdidos = std::map<long, str_documento>;  // by the number that marks them

static const QString es_pago = "(tipov_pk = {a_cuenta} AND ifnull(venca_importe, 0) = 0)";

/// The marked sales and payments. What was sold on account leaves to pay what nobody has paid then. Anything else was settled, unless it
/// has been corrected since the register has booked it.
static bool leerMarcadas(const str_lado &tienda, Perdidos &perdidos) {
    Filas marcadas;
    if (!Orden(tienda, "SELECT fracab_pk, ven_pk, " + es_pago + ", {a_pagar},"
                       " if(tipov_pk IN ({a_cuenta}, {apartada}) OR (tipov_pk = {venta} AND venca_importe <> cajad_importe), {a_pagar}"
                       " - ifnull(venca_efectivo, 0) - ifnull(venca_tarjeta, 0) - ifnull(venca_valein, 0)"
                       " + abs(ifnull(venca_valeout, 0)), 0)"
                         " FROM ventas_cab LEFT JOIN caja_det USING (ven_pk, venca_alm) WHERE venca_alm = :aqui AND fracab_pk < 0"
                         " ORDER BY ven_pk").leer(marcadas)) return false;
    for (const auto &fila : marcadas) {
        str_documento &perdido = perdidos[fila[0].toLong()];
        if (fila[2] == 1) {
            perdido.pagos << fila[1];
            perdido.cobrado -= fila[4].number();
        } else {
            perdido.ventas << str_debida {.ven_pk = fila[1].toLong(), .a_pagar = fila[3], .debe = fila[4]};
        }
    }
    return true;
}

/// Goods that came back have paid what was owed of them (nvo_ventas::f_saldado), and of those that had been given for them, the latest sale
/// first.
static bool leerVueltas(const str_lado &tienda, Perdidos &perdidos) {
    Filas vendidas;
    if (!Orden(tienda, "WITH RECURSIVE origen AS (SELECT vuelta.ven_pk AS vuelta, cajad_importe - vuelta.venca_importe AS saldado,"
                       " suya.ven_pk FROM ventas_cab AS vuelta"
                       " JOIN caja_det ON caja_det.ven_pk = vuelta.ven_pk AND caja_det.venca_alm = vuelta.venca_alm"
                       " JOIN ventas_det AS linea ON linea.ven_pk = vuelta.ven_pk AND linea.venca_alm = vuelta.venca_alm"
                       " JOIN ventas_det AS suya ON suya.vendet_pk = linea.vendet_pk2 AND suya.venca_alm = linea.venca_alm"
                       " WHERE vuelta.venca_alm = :aqui AND vuelta.fracab_pk < 0 AND vuelta.tipov_pk = {devolucion}"
                       " AND cajad_importe <> vuelta.venca_importe"
                       " UNION SELECT vuelta, saldado, suya.ven_pk FROM origen"
                       " JOIN ventas_det AS linea ON linea.ven_pk = origen.ven_pk AND linea.venca_alm = :aqui"
                       " JOIN ventas_det AS suya ON suya.vendet_pk = linea.vendet_pk2 AND suya.venca_alm = linea.venca_alm)"
                       " SELECT vuelta, saldado, ven_pk, fracab_pk, ifnull(fracab_importe - fracab_entregado, 0)"
                       " FROM origen JOIN ventas_cab USING (ven_pk) LEFT JOIN fra_cab USING (fracab_pk, fracab_alm)"
                       " WHERE venca_alm = :aqui AND fracab_pk <> 0 ORDER BY vuelta, ven_pk DESC").leer(vendidas)) return false;
    for (qsizetype i = 0; i < vendidas.size();) {
        const qsizetype suya = i;                // the sale whose goods came back
        Decimal queda = vendidas[suya][1];
        const auto pagar = [&](qsizetype fila, const Decimal &pago) {
            str_documento &perdido = perdidos[vendidas[fila][3].toLong()];
            perdido.vueltas << vendidas[suya][0];
            perdido.cobrado += pago;
            queda -= pago;
        };
        for (; i < vendidas.size() && vendidas[i][0] == vendidas[suya][0]; ++i) {
            const long documento = vendidas[i][3].toLong();
            str_documento &perdido = perdidos[documento];
            if (documento > 0 && perdido.ventas.isEmpty())
                perdido.ventas << str_debida {.ven_pk = vendidas[i][2].toLong(), .debe = vendidas[i][4], .documento = documento};
            if (const Decimal pago = smaller(queda, perdido.queda()); pago > 0) pagar(i, pago);
        }
        if (queda != 0) pagar(suya, queda);
    }
    return true;
}

/// Payments may be for sales that the copy has, with their documents: the centre knows for which.
static bool leerConservadas(const str_lado &centro, Perdidos &perdidos) {
    Filas pagados, ventas;
    for (const auto &[marca, perdido] : perdidos) if (marca < 0 && !perdido.pagos.isEmpty()) pagados << QList<Value> {-marca};
    for (qsizetype i = 0; i < pagados.size(); i += 500)
        if (!Orden(centro, "SELECT fracab_pk, ven_pk FROM ventas_cab WHERE :estas AND venca_alm = :aqui AND fracab_alm = :aqui AND NOT "
                           + es_pago + " ORDER BY ven_pk", {"ventas_cab", {}, {"fracab_pk"}, {}}, pagados.mid(i, 500)).leer(ventas))
            return false;
    for (const auto &fila : ventas) {
        str_documento &perdido = perdidos[-fila[0].toLong()];
        str_debida venta {.ven_pk = fila[1].toLong()};
        const SqlStatus hallada = sqlca.select("SELECT fracab_pk, fracab_importe - fracab_entregado FROM ventas_cab"
                                               " JOIN fra_cab USING (fracab_pk, fracab_alm) WHERE ven_pk = ? AND venca_alm = ?",
                                               venta.ven_pk, gi_almacen).into(venta.documento, venta.debe);
        const bool repetida = std::ranges::any_of(perdido.ventas, [&](const str_debida &debida) {
            return debida.documento == venta.documento;
        });
        if (hallada == SqlDone && !repetida) perdido.ventas << venta;
    }
    return true;
}

/// A delivery note of the day of its sale: its key, or -1
static long nuevoAlbaran(const ShopKey &vendida, const Decimal &pagado) {
    const ShopKey albaran {nvo_fac().add(vendida, ALBARAN, {}, pagado), gi_almacen};
    QDate dia;
    Decimal debe;
    long termino = 0;
    sqlca.exec("UPDATE fra_cab JOIN ventas_cab USING (fracab_pk, fracab_alm) SET fracab_fecha = venca_fecha"
               " WHERE ven_pk = ? AND venca_alm = ?", vendida.pk, vendida.alm);
    sqlca.select("SELECT fracab_fecha, fracab_importe - fracab_entregado, pag_term_pk FROM fra_cab WHERE fracab_pk = ? AND fracab_alm = ?",
                 albaran.pk, albaran.alm).into(dia, debe, termino);
    nvo_seg_cobpag().f_borra_vencimiento(albaran);
    return nvo_seg_cobpag().f_genera_vencimiento(termino, debe, dia, albaran) ? albaran.pk : -1;
}

/// Makes the delivery notes that are missing, tells the others what has been paid, and leaves nothing of the lost one: all or none.
static bool sustituir(long marca, const str_documento &perdido) {
    return bool(sqlca.save([&] {
        nvo_fac facturas;
        long documento = 0;
        for (const str_debida &venta : perdido.ventas) {
            const ShopKey vendida {venta.ven_pk, gi_almacen};
            long albaran = venta.documento;
            if (albaran && venta.cobrado != 0 && !facturas.f_actualiza_factura(vendida, venta.cobrado)) return NO_GUARDADO;
            if (!albaran && !venta.saldada()) albaran = nuevoAlbaran(vendida, venta.a_pagar - venta.debe);
            if (albaran < 0) return NO_GUARDADO;
            if (!documento) documento = albaran;
        }
        if (documento)
            for (const Value &pago : perdido.pagos)
                sqlca.exec("UPDATE ventas_cab SET fracab_pk = ? WHERE ven_pk = ? AND venca_alm = ?", documento, pago, gi_almacen);
        const QString sin_documento = "UPDATE ventas_cab SET fracab_pk = 0, fracab_alm = 0 WHERE venca_alm = ? AND ";
        for (const Value &vuelta : perdido.vueltas) sqlca.exec(sin_documento + "ven_pk = ?", gi_almacen, vuelta);
        sqlca.exec(sin_documento + "fracab_pk = ? AND fracab_pk < 0", gi_almacen, marca);
        return 0;
    }));
}

/// Sends sales up again whose documents have another number at the centre: it has them from a copy that was put back before.
static bool enviarDistintos(const str_lado &tienda, const str_lado &centro) {
    const QString numeros = "SELECT ven_pk, fracab_pk FROM ventas_cab WHERE venca_alm = :aqui AND fracab_alm = :aqui AND fracab_pk > 0";
    Filas aqui, alli;
    if (!Orden(tienda, numeros).leer(aqui) || !Orden(centro, numeros).leer(alli)) return false;
    quitar(aqui, {"ventas_cab", {}, {"ven_pk", "fracab_pk"}, {}}, alli);
    for (qsizetype i = 0; i < aqui.size(); i += 500)
        if (!Orden(tienda, "UPDATE ventas_cab SET venca_acceso = now() WHERE :estas AND venca_alm = :aqui",
                   {"ventas_cab", {}, {"ven_pk"}, {}}, aqui.mid(i, 500)).hacer()) return false;
    return true;
}

bool nvo_intercambio::f_documentar() {
    Perdidos perdidos;
    Filas cambiadas;
    if (!leerMarcadas(tienda, perdidos) || !leerVueltas(tienda, perdidos) || !leerConservadas(centro, perdidos)) return false;
    for (auto &[marca, perdido] : perdidos) {
        perdido.repartir();
        if (!std::ranges::all_of(perdido.ventas, &str_debida::saldada) && !sustituir(marca, perdido)) return false;
    }
    // A delivery note that the copy has may be older than what its sale comes to
    return Orden(tienda, "UPDATE ventas_cab SET fracab_pk = 0, fracab_alm = 0 WHERE venca_alm = :aqui AND fracab_pk < 0").hacer()
        && Orden(tienda, "SELECT ven_pk FROM ventas_cab JOIN fra_cab USING (fracab_pk, fracab_alm) WHERE venca_alm = :aqui"
                         " AND venca_acceso >= :desde AND fracab_tipo = {albaran} AND NOT " + es_pago
                         + " AND fracab_importe <> {a_pagar}").leer(cambiadas)
        && std::ranges::all_of(cambiadas, [](const QList<Value> &venta) {
            return nvo_fac().f_actualiza_albaran({venta[0].toLong(), gi_almacen}, nvo_fac::Fecha::LaSuya);
        })
        && enviarDistintos(tienda, centro);
}
