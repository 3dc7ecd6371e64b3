/*
 * Plays the closing of a sale without a window: a header, its lines and a way of closing go into
 * nvo_cobro, which is asked for its next question and given an answer until it has none left. The
 * subjects asked and the figures of the closed header are joined into one string, so a table row
 * can state a whole closing. One test varies header, settings and answers over empty lines; the
 * other varies the lines alone.
 */
#include "shop.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_cobro.h"

/// How a sale ends with these answers: what was asked, then the kind of sale, its document, its voucher, and the change.
static QString ending(const str_venta &sale, const DataStore &lines, Cierre how, QList<long> answers) {
    // Indexed by missing.sobre: a subject added or moved in Pregunta needs the same change here,
    // or the wrong word is joined.
    static const char *const about[] = {"", "lines", "customer", "money", "reserve", "gift", "owe", "voucher", "document", "company"};
    nvo_cobro end(sale, lines, how);
    QStringList asked;
    while (const Pregunta missing = end.f_pregunta()) {
        asked << about[missing.sobre];
        EXPECT_EQ(missing.texto.isEmpty(), missing.sobre >= Pregunta::Documento) << missing.texto.toStdString();
        // Running out of answers is a legal end: the string then holds the subjects alone, as in
        // "money" for 5 paid of 20. It also bounds the loop, since the other passes take one
        // answer each.
        if (answers.isEmpty()) return asked.join(' ');
        if (missing.sobre == Pregunta::Emisor) end.f_responder(str_datos_factura {.emp_pk = answers.takeFirst()});
        else end.f_responder(answers.takeFirst());
    }
    // An answer left over means that a question the case expected was not asked.
    EXPECT_TRUE(answers.isEmpty());
    const str_venta &ended = end.cabecera;
    for (const Value &value : {Value(ended.tipov_pk), Value(ended.documento), Value(ended.valeout), Value(ended.cambio)})
        asked << value.text();
    return asked.join(' ');
}

TEST(EndOfASale, AsksWhatTheShopWantsToKnow) {
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc) VALUES (2, 'OTRA, S.L.')");
    const str_venta known {.cliente = {2, 1}}, ticket {.cliente = {2, 1}, .tactil = true};
    const Cierre sell = Cierre::Vender, reserve = Cierre::Apartar, charge = Cierre::Apuntar;
    using Settings = QList<std::pair<int, const char *>>;
    // With least, 20 is below the 50 needed to reserve: selling skips that question and goes on to
    // owe, and reserving outright stops at lines.
    const Settings reserves {{VENTAS_APARTADAS, "1"}}, invoices {{DOCUMENTO_TRAS_VENTA, "3"}}, asks {{DOCUMENTO_TRAS_VENTA, "1"}},
        vouchers {{VALE_SIN_PREGUNTAR, "1"}}, least {{VENTAS_APARTADAS, "1"}, {TOTAL_PARA_APARTAR, "50"}}, none {{VIGILAR_DEUDA, "1"}};
    const struct {
        str_venta sale;
        int paid;                                // of a coat for 20, or of one that comes back
        Settings settings;
        Cierre how;
        QList<long> answers;
        const char *ending;
        int coats = 1;
    } cases[] = {
        {{}, 25, {}, sell, {}, "1 0 0 5"},
        {{}, 5, {}, sell, {}, "money"},
        {{.cliente = {0, 1}}, 20, {}, sell, {}, "customer"},
        {known, 5, {}, sell, {1}, "company 1 1 0 -15"},
        {known, 0, {}, sell, {1, 1}, "owe company 1 1 0 -20"},
        {known, 5, none, sell, {}, "money"},
        {known, 20, invoices, sell, {2}, "company 1 2 0 0"},
        {known, 20, asks, sell, {0}, "document 1 0 0 0"},
        {known, 20, asks, sell, {FACTURA, 2}, "document company 1 2 0 0"},
        {known, 5, reserves, sell, {1, 1}, "reserve company 4 1 0 -15"},
        {known, 5, reserves, sell, {0, 1, 1}, "reserve owe company 1 1 0 -15"},
        {known, 5, least, sell, {1, 1}, "owe company 1 1 0 -15"},
        {known, 5, least, reserve, {}, "lines"},
        {{}, 5, reserves, reserve, {}, "customer"},
        {{.cliente = {2, 1}, .tipov_pk = APARTADA, .il_ven_pk = 7}, 0, reserves, sell, {}, "money"},
        {{.cliente = {2, 1}, .tipov_pk = APARTADA, .il_ven_pk = 7}, 5, reserves, sell, {1}, "reserve 4 1 0 -15"},
        {{.descuento = 20}, 0, {}, sell, {1}, "gift 1 0 0 0"},
        {{}, 0, {}, sell, {1}, "voucher 1 0 20 0", -1},
        {{}, 0, {}, sell, {0}, "voucher 1 0 0 20", -1},
        {{}, 0, vouchers, sell, {}, "1 0 20 0", -1},
        {ticket, 25, invoices, sell, {}, "1 0 0 5"},
        {ticket, 5, reserves, charge, {}, "1 1 0 -15"},
        {ticket, 20, invoices, charge, {}, "1 2 0 0"},
        {ticket, 5, none, charge, {}, "money"},
    };
    for (const auto &c : cases) {
        // The kernel is shared by the cases, so what an earlier one set would bring its questions
        // into the next.
        for (const int setting : {VENTAS_APARTADAS, TOTAL_PARA_APARTAR, DOCUMENTO_TRAS_VENTA, VALE_SIN_PREGUNTAR, VIGILAR_DEUDA,
                                  DEUDA_MAXIMA})
            kernel->f_set_descriptor(setting, "0");
        for (const auto &[setting, value] : c.settings) kernel->f_set_descriptor(setting, value);
        str_venta sale = c.sale;
        sale.total = 20 * c.coats;
        sale.pago = c.paid;
        // Negative change is what stays unpaid: 5 + 0 - 20 = -15. A coat that comes back makes the
        // total -20 and the change 20, which ends in valeout or stays in cambio.
        sale.cambio = sale.pago + sale.descuento - sale.total;
        EXPECT_EQ(ending(sale, DataStore("dw_ventadetalle"), c.how, c.answers), c.ending) << &c - cases;
    }
}

TEST(EndOfASale, LooksAtItsLines) {
    // Every character of states makes one line. "20" mixes a line of quantity 0 with one of 10 and
    // stops at lines, while "22" has state 2 throughout and closes without a question.
    const struct { const char *states, *discount, *ending; } cases[] = {
        {"00", "0", "1 0 0 0"}, {"00", "100", "gift"}, {"20", "0", "lines"}, {"22", "0", "1 0 0 0"},
    };
    for (const auto &c : cases) {
        DataStore lines("dw_ventadetalle");
        for (const char *state = c.states; *state; ++state)
            lines.row(lines.insertRow()).set("ventas_det_estado", *state - '0').set("vendet_unidad", *state == '2' ? 0 : 10)
                .set("modificado_manualmente", 1).set("vendet_dto", Decimal(c.discount));
        EXPECT_EQ(ending({.total = 20, .pago = 20}, lines, Cierre::Vender, {}), c.ending) << c.states;
    }
}
