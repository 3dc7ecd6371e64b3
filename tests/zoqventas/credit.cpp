/*
 * Checks what a customer may still leave unpaid: f_dame_deuda adds up what is open on his
 * invoices, and f_puede holds a new unpaid amount against three kernel settings, answering 0 or
 * the number of a reason. The table of cases builds on the debt of 180 stored at the start, so the
 * two have to change together.
 */
#include "shop.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/nvo_deuda.h"

TEST(Credit, IsWhatTheShopAllowsLessWhatIsOwed) {
    // María owes 300 - 120 for two sales on one invoice; the paid one and those of others don't count.
    sqlca.exec("INSERT INTO fra_cab (fracab_pk, fracab_alm, fracab_importe, fracab_entregado, estfra_pk) VALUES"
               " (1, 1, 300, 120, 2), (2, 1, 999, 0, 3), (1, 2, 777, 0, 1)");
    sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, cli_pk, cli_alm, fracab_pk, fracab_alm) VALUES"
               " (901, 1, 2, 1, 1, 1), (902, 1, 2, 1, 1, 1), (903, 1, 2, 1, 2, 1), (904, 1, 2, 2, 1, 2), (905, 1, 2, 1, NULL, NULL)");
    nvo_deuda credit;
    EXPECT_EQ(credit.f_dame_deuda({2, 1}), 180);
    EXPECT_EQ(credit.f_dame_deuda({3, 1}), 0);

    // With 180 owed, a maximum of 500 leaves 320: that passes, and 320.01 gives 420. Customer 1
    // gets 421 even with the limit off.
    const struct { const char *limited, *maximum, *anyway; long customer; const char *unpaid; int why; } cases[] = {
        {"1", "500", "0", 2, "320",    0},
        {"1", "500", "0", 2, "320.01", 420},
        {"1", "181", "0", 2, "50",     420},     // 1 euro left is no leave to owe anything
        {"1", "180", "0", 2, "0.01",   420},
        {"1", "99999999", "0", 2, "40000", 0},
        {"1", "100", "1", 2, "5000",   0},
        {"1", "",    "1", 2, "1",      420},
        {"0", "0",   "0", 2, "5000",   0},
        {"0", "0",   "0", 1, "1",      421},
    };
    for (const auto &c : cases) {
        kernel->f_set_descriptor(VIGILAR_DEUDA, c.limited);
        kernel->f_set_descriptor(DEUDA_MAXIMA, c.maximum);
        kernel->f_set_descriptor(DEUDA_SIN_LIMITE, c.anyway);
        EXPECT_EQ(credit.f_puede({c.customer, 1}, Decimal(c.unpaid)), c.why) << c.maximum << " " << c.unpaid;
    }

    // The last case left the limit off. With 500 allowed 1 euro would pass, so 419 can only come
    // from the missing table.
    for (const auto &[setting, text] : {std::pair {VIGILAR_DEUDA, "1"}, {DEUDA_MAXIMA, "500"}, {DEUDA_SIN_LIMITE, "0"}})
        kernel->f_set_descriptor(setting, text);
    sqlca.exec("RENAME TABLE fra_cab TO away");
    EXPECT_EQ(credit.f_puede({2, 1}, 1), 419);
    EXPECT_FALSE(dataErrors().isEmpty());
    sqlca.exec("RENAME TABLE away TO fra_cab");
}
