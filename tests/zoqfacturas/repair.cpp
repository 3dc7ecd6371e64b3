/*
 * Damages stored documents on purpose and checks that f_reparar restores them. done() runs the
 * repair and gives its five counters as text, and documents() gives the contents of headers, lines
 * and due dates, so that states before and after can be compared. The first test spoils documents
 * that are otherwise complete; the second takes away invoices and amounts, so that the sale an
 * invoice belongs to has to be found again.
 */
#include "selling.h"
#include "zoqfacturas/nvo_fac.h"

static QString done() {
    str_reparados did;
    EXPECT_TRUE(nvo_fac().f_reparar(did));
    return QString("%1 %2 %3 %4 %5").arg(did.lineas).arg(did.iva).arg(did.signos).arg(did.importes).arg(did.ventas);
}

/// All documents, with their lines and due dates, as they are without the keys.
static QString documents() {
    return one("SELECT group_concat(concat_ws(' ', fracab_pk, fracab_num, fracab_fecha, fracab_bruto, fracab_importe, fracab_entregado,"
               " fracab_dto_glob, estfra_pk, (SELECT group_concat(concat_ws('/', art_pk, fradet_cantidad, fradet_unidad, fradet_importe,"
               " fradet_impiva, fradet_imprec, ven_pk) ORDER BY fradet_pk) FROM fra_det WHERE fra_det.fracab_pk = fra_cab.fracab_pk),"
               " (SELECT group_concat(vf_importe ORDER BY vf_pk) FROM vf_vencimiento WHERE vf_vencimiento.fracab_pk = fra_cab.fracab_pk))"
               " ORDER BY fracab_pk SEPARATOR '\n') FROM fra_cab");
}

TEST(OldDocuments, AreMendedAndOthersLeftAlone) {
    // group_concat cuts its result at this length. Two texts cut at the same place could look
    // equal although the documents differ further on.
    sqlca.exec("SET group_concat_max_len = 1000000");
    str_venta owed {.cliente = {2, 1}, .forpa_pk = 4, .pag_term_pk = 3, .pago = 10};
    nvo_fac().add({sell(owed, {{"00001", "1"}, {"00002", "2", "10"}}), 1}, FACTURA);
    nvo_fac().add({sell({.cliente = {3, 1}, .recargo = true, .pago = 50}, {{"00002", "1"}}), 1}, ALBARAN);
    nvo_fac().add({sell({.cliente = {2, 1}, .descuento = Decimal("0.99"), .pago = 50}, {{"00001", "1"}, {"00003", "3"}}), 1}, FACTURA);
    nvo_fac().add({sell({.cliente = {2, 1}, .tipov_pk = DEVOLUCION}, {{"00002", "-1"}}), 1}, FACTURA);
    // Each note is rounded for itself, 35.955 to 35.96, which makes 71.92. Rounding only the sum
    // would give 71.91, and the repair must not take that cent for an error.
    const QList<SoldLine> reduced {{"00002", "1", "10", "39.95"}};                 // 35.955, and 71.92 for two notes
    nvo_fac().f_multifactura({{sell(owed, reduced), 1}, {sell(owed, reduced), 1}});
    const QString sound = documents();
    // Sound documents must come through with all counters at 0 and nothing changed.
    EXPECT_EQ(done(), "0 0 0 0 0");
    EXPECT_EQ(documents(), sound);

    // The first counter goes by document, not by line: documents 1 and 5 lose two lines each, and
    // 2 is expected. Changed totals are counted for all five headers.
    const struct { const char *spoilt, *mended; } cases[] = {
        {"DELETE FROM fra_det WHERE fracab_pk IN (1, 5)", "2 0 0 0 0"},
        {"UPDATE fra_det SET fradet_importe = abs(fradet_importe), fradet_impiva = abs(fradet_impiva) WHERE fradet_cantidad < 0",
         "0 0 1 0 0"},
        {"UPDATE fra_cab SET fracab_importe = fracab_importe + 3, fracab_bruto = 1", "0 0 0 5 0"},
        {"UPDATE ventas_cab SET venca_impiva = -venca_impiva WHERE tipov_pk = 2 AND venca_importe > 0", "0 3 0 0 0"},
    };
    for (const auto &[spoilt, mended] : cases) {
        ASSERT_EQ(sqlca.exec(spoilt), SqlDone);
        EXPECT_EQ(done(), mended) << spoilt;
        EXPECT_EQ(documents(), sound) << spoilt;
        // A second run must find nothing left to do. This also covers ventas_cab, which
        // documents() does not read. The next case starts from the state mended here.
        EXPECT_EQ(done(), "0 0 0 0 0") << spoilt;
    }
}

TEST(OldDocuments, OfAmountZeroFindTheirSalesAgain) {
    const str_venta owed {.cliente = {2, 1}, .forpa_pk = 4, .pag_term_pk = 3};
    // The emptied sale stands for a payment and leads back to the sale it paid, either by its
    // amount of 24.2 for the same customer or by the key and shop in its remark. An amount of 7
    // fits no sale, so the invoice stays at 0.
    const struct { const char *payment, *found; } cases[] = {
        {"venca_efectivo = 24.2", "24.2 1"},                     // by customer and amount
        {"venca_obs = concat('Venta origen: ', ?, ' - 1')", "24.2 1"},
        {"venca_efectivo = 7", "0 0"},
    };
    for (const auto &[payment, found] : cases) {
        const long sale = sell(owed, {{"00002", "1"}});
        const long lost = nvo_fac().add({sale, 1}, FACTURA);
        const long paid = sell({.cliente = {2, 1}, .pago = 50}, {{"00001", "1"}});
        const long invoice = nvo_fac().add({paid, 1}, FACTURA);
        // Same customer, article and amount as the first sale; only the earlier invoice tells them
        // apart.
        const long other = sell(owed, {{"00002", "1"}});         // never had an invoice, and gets none
        sqlca.exec("DELETE FROM fra_cab WHERE fracab_pk = ?", lost);
        sqlca.exec("DELETE FROM fra_det WHERE fracab_pk IN (?, ?)", lost, invoice);
        sqlca.exec("DELETE FROM ventas_det WHERE ven_pk = ?", paid);
        sqlca.exec("UPDATE ventas_cab SET venca_importe = 0, venca_efectivo = 0, venca_dto = 0 WHERE ven_pk = ?", paid);
        sqlca.exec("UPDATE fra_cab SET fracab_importe = 0, fracab_bruto = 0 WHERE fracab_pk = ?", invoice);
        // The remark has a placeholder of its own, ahead of the one in the WHERE clause, so the
        // sale's key has to be bound before the payment's.
        if (QString(payment).contains('?')) sqlca.exec(QString("UPDATE ventas_cab SET %1 WHERE ven_pk = ?").arg(payment), sale, paid);
        else sqlca.exec(QString("UPDATE ventas_cab SET %1 WHERE ven_pk = ?").arg(payment), paid);
        done();
        EXPECT_EQ(one(QString("SELECT fracab_importe, (SELECT count(*) FROM ventas_cab WHERE ven_pk = %1 AND ventas_cab.fracab_pk = %2)"
                              " FROM fra_cab WHERE fracab_pk = %2").arg(sale).arg(invoice)), found) << payment;
        EXPECT_FALSE(nvo_fac().f_dame_factura_pk({other, 1})) << payment;
        // The next round sells the same article to the same customer and must not come upon this
        // sale.
        sqlca.exec("DELETE FROM ventas_cab WHERE ven_pk = ?", sale);
    }
}
