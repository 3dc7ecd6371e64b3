/*
 * Tests how payment terms become due dates and how money is spread over them, from the date of one
 * instalment to the stored rows of vf_vencimiento. Such rows belong to a customer's invoice or to
 * a supplier's, and the service has to keep the two apart.
 */
#include "datawindow/datastore.h"
#include "shop.h"
#include "values/dates.h"
#include "zoq_dudiravir/nvo_seg_cobpag.h"

TEST(DueDate, FollowsFromItsTerm) {
    enum { Months = 1, Days = 2 };
    // The offset is added first, then the end of month or the fixed day is applied, and a day that
    // the month lacks becomes the first of the next. In the last case 20/12/2006 goes to 20/01 and
    // on to 31/01; day 30 has passed by then and February has none, so 01/03/2007 is left.
    const struct { const char *from; long unit, offset, endOfMonth, fixedDay; const char *due; } cases[] = {
        {"15/11/2007", Months, 1, 0, 0, "15/12/2007"},
        {"31/01/2007", Months, 1, 0, 0, "01/03/2007"}, {"15/01/2007", Days, 60, 0, 0, "16/03/2007"},
        {"10/03/2007", Months, 1, 1, 0, "30/04/2007"}, {"10/03/2007", Months, 1, 0, 25, "25/04/2007"},
        {"20/03/2007", Months, 1, 0, 5, "05/05/2007"},
        {"05/03/2007", Months, 1, 0, 5, "05/04/2007"}, {"10/03/2007", Months, 1, 0, 31, "01/05/2007"},
        {"20/12/2006", Months, 1, 1, 30, "01/03/2007"},
    };
    for (const auto &c : cases)
        EXPECT_EQ(nvo_seg_cobpag().uof_calcula_fecha(c.unit, c.offset, c.endOfMonth, c.fixedDay, toDate(c.from)), toDate(c.due)) << c.from
            << " " << c.due;
}

TEST(DueDate, LeavesNothingOver) {
    // The rows are stored out of order, so the instalments have to be sorted by pag_cond_nplazo
    // and not by key.
    sqlca.exec("INSERT INTO pag_condiciones (pag_cond_pk, pag_term_pk, pag_cond_nplazo, pag_cond_tvenc, pag_cond_venca, pag_cond_valor)"
               " VALUES (92, 9, 3, 2, 90, 33.34), (91, 9, 1, 2, 30, 33.33), (90, 9, 2, 2, 60, 33.33)");
    // The last instalment takes what rounding leaves: 33.33 % of 300 is 99.99, and 300 - 2 x 99.99
    // = 100.02.
    const struct { const char *amount; QList<const char *> instalments; } cases[] = {
        {"300", {"99.99", "99.99", "100.02"}}, {"10", {"3.33", "3.33", "3.34"}}, {"10.05", {"3.35", "3.35", "3.35"}},
    };
    for (const auto &c : cases) {
        const QList<str_plazo> found = nvo_seg_cobpag().uof_get_plazos(9, QDate(2026, 1, 1), Decimal(c.amount));
        ASSERT_EQ(found.size(), 3);
        for (int i = 0; i < 3; ++i) {
            EXPECT_EQ(found[i].importe, Decimal(c.instalments[i])) << c.amount;
            EXPECT_EQ(found[i].fecha, QDate(2026, 1, 1).addDays(30 * (i + 1)));
        }
    }
    EXPECT_TRUE(nvo_seg_cobpag().uof_get_plazos(99, QDate(2026, 1, 1), 10).isEmpty());
}

TEST(DueDate, OfASuppliersInvoiceIsItsOwn) {
    nvo_seg_cobpag service;
    EXPECT_TRUE(service.f_genera_vencimiento(3, 100, QDate(2026, 1, 1), {}, 7));
    // A customer's invoice with the same number 7, whose dates must survive when the supplier's
    // are deleted.
    EXPECT_TRUE(service.f_genera_vencimiento(2, 50, QDate(2026, 1, 1), {7, 1}));
    EXPECT_EQ(sqlca.value("SELECT group_concat(vf_importe, ' ', ifnull(fracab_pk, '') ORDER BY vf_pk) FROM vf_vencimiento WHERE frp_pk = 7")
              .text(), "50.000 ,50.000 ");
    service.f_borra_vencimiento(7);
    EXPECT_EQ(sqlca.value("SELECT group_concat(vf_importe, ' ', fracab_pk) FROM vf_vencimiento").text(), "50.000 7");
}

TEST(DueDate, KnowsTheDayOfItsLastPayment) {
    nvo_seg_cobpag service;
    const ShopKey invoice {7, 1};
    service.f_genera_vencimiento(3, 100, QDate(2026, 1, 1), invoice);
    const auto stored = [] {
        return sqlca.value("SELECT group_concat(vf_pagado, ' ', vfe_pk, ' ', ifnull(day(vf_fecha_ingreso), '-') ORDER BY vf_pk)"
                           " FROM vf_vencimiento").text();
    };
    // The rounds build on one another. Payments fill the earliest due date first and stop at its
    // amount; money given back comes from the last one first, so -30 empties the 20 of the second
    // and leaves 40 in the first. Both then carry day 4, while a payment of 0 changes nothing.
    const struct { int paid, day; const char *then; } payments[] = {
        {50, 1, "50.000 2 1,0.000 1 -"}, {20, 2, "50.000 2 1,20.000 1 2"}, {0, 3, "50.000 2 1,20.000 1 2"},
        {-30, 4, "40.000 1 4,0.000 1 4"}, {500, 5, "50.000 2 5,50.000 2 5"},
        {-120, 6, "0.000 1 6,0.000 1 6,0.000 1 -,0.000 1 -"},    // 20 of it were paid with the sale
    };
    for (const auto &payment : payments) {
        EXPECT_TRUE(service.f_actualiza_vencimiento(invoice, 3, payment.paid, QDate(2026, 2, payment.day)));
        EXPECT_EQ(stored(), payment.then) << payment.day;
    }
}
