/*
 * Checks how a till session is summed, closed and printed, and which bytes go to the cash drawer
 * and the receipt printer. The fixture sells through venta, books each sale with gnvo_caja and
 * repeats it under the same session number in warehouse 2; the tests then compare what
 * f_resumencaja and f_hoja_cierre make of warehouse 1. The drawer tests need no session: they
 * change settings and look at the bytes themselves or at a file that takes the place of the port.
 */
#include "datawindow/datastore.h"
#include "shop.h"
#include "system/files.h"
#include "system/ini.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqprint/w_elegir_impresora.h"
#include "zoqventas/nvo_ventas.h"
#include <QTemporaryDir>

/// A day with every kind of sale, and the same session number in another warehouse, which is none of its business.
class Closing : public testing::Test {
protected:
    void SetUp() override {
        sqlca.exec("INSERT INTO cajas_cab (cajac_pk, cajac_alm, caja_pk, cajac_cambio) VALUES (1, 2, 9, 5000)");
        // The first sale adds up as 60 cash + 30 card + 5 discount + 10 voucher = 105; the voucher
        // is negative because it comes in.
        const str_ventas_cab sales[] = {
            {.importe = 105, .efectivo = 60, .tarjeta = 30, .dto = 5, .valein = -10},
            {.tipov_pk = DEVOLUCION, .importe = -20, .efectivo = 0, .valeout = 20},
            {.tipov_pk = DEVOLUCION, .importe = -8, .efectivo = -3},
            {.tipov_pk = APARTADA, .importe = 200, .efectivo = 50},
            {.tipov_pk = A_CUENTA, .importe = 100, .efectivo = 30, .tarjeta = 20},
            {.tipov_pk = A_CUENTA, .importe = 0, .efectivo = 15},
            {.tipov_pk = GASTO, .importe = -25, .efectivo = -25},
            {.tipov_pk = GASTO, .importe = -10, .efectivo = -10},
        };
        for (const str_ventas_cab &sale : sales) {
            const long number = venta->f_ventas_cab(sale);
            ASSERT_TRUE(gnvo_caja->f_apuntecaja({number, 1}));
            // 9000 is added to keep these keys clear of those f_apuntecaja gives out.
            sqlca.exec("INSERT INTO caja_det (cajad_pk, cajac_pk, cajac_alm, ven_pk, venca_alm) VALUES (?, 1, 2, ?, 1)", 9000 + number,
                       number);
        }
        sqlca.exec("INSERT INTO ventas_det (vendet_pk, venca_alm, ven_pk, art_pk, tdet_pk, vendet_cant)"
                   " SELECT 9001, 1, ven_pk, 1, 3, 2 FROM caja_det WHERE tipooc_pk = 3 AND cajac_alm = 1");
        sqlca.exec("INSERT INTO ventas_det (vendet_pk, venca_alm, ven_pk, ven_pk2, venca_alm2, art_pk, tdet_pk, vendet_cant)"
                   " SELECT 9002, 1, max(ven_pk), 7, 1, 1, 3, 5 FROM caja_det");             // stood on the reserved sale already
    }
};

TEST_F(Closing, SumsTheSession) {
    const str_resumencaja sums = gnvo_caja->f_resumencaja({1, 1});
    // Cash is 60 - 3 + 50 = 107, without the payments on account, which make cobrodeuda: 30 + 15 =
    // 45. Of the 8 returned 3 went out in cash, leaving 5 as devolucion. The debt is 100 - 30 - 20
    // = 50. The two broken pieces come to 24.2; the 5 on the reserved sale aren't counted.
    const struct { const char *name; Decimal is; const char *expected; } cases[] = {
        {"inicial", sums.inicial, "100"}, {"efectivo", sums.efectivo, "107"},
        {"tarjeta", sums.tarjeta, "30"}, {"descuento", sums.descuento, "5"},
        {"vales_in", sums.vales_in, "10"}, {"vales_out", sums.vales_out, "20"},
        {"devolucion", sums.devolucion, "5"}, {"gastos", sums.gastos, "35"},
        {"deuda", sums.deuda, "50"}, {"cobrodeuda", sums.cobrodeuda, "45"}, {"cobrodeuda_tarjeta", sums.cobrodeuda_tarjeta, "20"},
        {"rotura", sums.rotura, "24.2"}, {"defectuoso", sums.defectuoso, "0"},
    };
    for (const auto &c : cases) EXPECT_EQ(c.is, Decimal(c.expected)) << c.name;
    EXPECT_TRUE(sums.remanente.isNull());        // nobody has counted yet
    EXPECT_EQ(gnvo_caja->f_resumencaja({7, 1}).efectivo, 0);
}

TEST_F(Closing, ReckonsWithWhatWasBooked) {
    const str_resumencaja before = gnvo_caja->f_resumencaja({1, 1});
    // These sums must come from what f_apuntecaja booked, so halving the sales afterwards and
    // flipping the discount setting changes nothing.
    sqlca.exec("UPDATE ventas_cab SET venca_importe = venca_importe / 2 WHERE tipov_pk < 5");    // corrected later
    kernel->f_set_descriptor(DESCUENTO_GLOBAL, on(DESCUENTO_GLOBAL) ? "0" : "1");
    const str_resumencaja after = gnvo_caja->f_resumencaja({1, 1});
    EXPECT_EQ(after.total(), before.total());
    EXPECT_EQ(after.devolucion, before.devolucion);
    EXPECT_EQ(after.deuda, before.deuda);
}

TEST_F(Closing, KeepsWhatBrokenGoodsWereWorthThen) {
    ASSERT_EQ(gnvo_caja->f_cerrarcaja(1, {.esperado = gnvo_caja->f_resumencaja({1, 1}).total()}), 0);
    // After closing, the doubled price must not reach the session: 48.4 would mean it was valued
    // anew.
    sqlca.exec("UPDATE articulos SET art_pvp = art_pvp * 2");
    EXPECT_EQ(gnvo_caja->f_resumencaja({1, 1}).rotura, Decimal("24.2"));
}

TEST_F(Closing, TakesACreditThatIsPaidOutForNoDebt) {
    const str_resumencaja before = gnvo_caja->f_resumencaja({1, 1});
    // Nothing is owed on a sale of 0, so the 7 paid out lower the cash and leave the debt alone.
    ASSERT_TRUE(gnvo_caja->f_apuntecaja({venta->f_ventas_cab({.tipov_pk = A_CUENTA, .importe = 0, .efectivo = -7}), 1}));
    const str_resumencaja after = gnvo_caja->f_resumencaja({1, 1});
    EXPECT_EQ(after.en_caja(), before.en_caja() - 7);
    EXPECT_EQ(after.deuda, before.deuda);
}

TEST_F(Closing, IsPrintedOnAPageOrAReceipt) {
    kernel->f_set_descriptor(EMPRESA_EN_CIERRE, "1");
    DataStore page, receipt;
    gnvo_caja->f_hoja_cierre(page, {1, 1}, nvo_caja::Listado);
    EXPECT_EQ(page.get("sle_descuadre.text"), "");               // still open
    EXPECT_EQ(page.get("t_hora2.text"), "");

    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:15', usu_usu_pk = 2, cajac_remanente = 1152, cajac_tarjeta = 50,"
               " cajac_descuadre = -0.5, cajac_queda_en_caja = 1000 WHERE cajac_alm = 1");
    gnvo_caja->f_hoja_cierre(page, {1, 1}, nvo_caja::Listado);
    gnvo_caja->f_hoja_cierre(receipt, {1, 1}, nvo_caja::Ticket);
    DataStore &block = receipt.child("dw_1");
    // An empty string means that the object isn't compared on that paper; page and receipt also
    // total differently. em_entrada agrees with 107 + 30 + 45 + 20 + 10 = 212 and em_salida with
    // 35 + 20 + 5 = 60.
    const struct { const char *object, *page, *receipt; } cases[] = {
        {"t_usuario2", "2 - RUIZ MORA, ANA", "2 - RUIZ MORA, ANA"}, {"t_hora2", "20:15:00", "20:15:00"},
        {"em_entrada", "212,00 €", "212,00 €"}, {"em_salida", "60,00 €", "60,00 €"},
        {"sle_total", "102,00 €", "112,00 €"}, {"sle_cajatotal", "167,00 €", "252,00 €"},
        {"sle_descuadre", "-0,50 €", "-0,50 €"}, {"efectivo_real", "1.152,00 €", "1.152,00 €"}, {"sle_remanente", "1.082,00 €", ""},
        {"em_remanente", "1.000,00 €", ""}, {"em_total_real", "", "1.192,00 €"},
    };
    for (const auto &c : cases) {
        const QString path = QString(c.object) + ".text";
        if (*c.page) { EXPECT_EQ(page.get(path), c.page) << c.object; }
        if (*c.receipt) { EXPECT_EQ(block.get(path), c.receipt) << c.object; }
    }
    EXPECT_EQ(receipt.get("t_emp.text"), kernel->f_get_descriptor(TIENDA_NOMBRE));
    EXPECT_EQ(block.rowCount(), 1);
}

TEST(ReportPrinter, IsChosenByKey) {
    for (const auto &[key, chosen] : {std::pair(Key::F1, long(nvo_caja::Ticket)), std::pair(Key::F2, long(nvo_caja::Listado)),
                                      std::pair(Key::Esc, 0L)}) {
        auto &w = start<w_elegir_impresora>();
        press(key);
        EXPECT_EQ(answerOf(w).number(), chosen);
    }
}

TEST(Drawer, OpensWithTheCodesOfItsSettings) {
    // Codes are decimal numbers parted by commas. Blanks around them are dropped, and empty
    // entries, letters and 0 send nothing: '27,112,0,25,250' gives the bytes 27, 112, 25 and 250.
    // The second setting appends its sequence once for 1 and twice for 2; 0 and 3 append none.
    const struct { const char *codes, *lines, *sent; } cases[] = {
        {" 27, 112 ,48", "", "\x1Bp0"}, {"27,,112,x,", "0", "\x1Bp"},
        {"27,112,0,25,250", "2", "\x1Bp\x19\xFA\x1BK1\x1BK1"}, {" ", "3", ""}, {",", "1", "\x1BK1"},
    };
    for (const auto &c : cases) {
        kernel->f_set_descriptor(CODIGOS_CAJON, c.codes);
        kernel->f_set_descriptor(IMPULSOS_CAJON, c.lines);
        EXPECT_EQ(gnvo_caja->f_codigos_cajon(), QByteArray(c.sent)) << c.codes;
    }
}

TEST(Drawer, AndLogoGoToThePortOfTheReceiptPrinter) {
    const QString before = installationFolder();
    const QTemporaryDir folder;
    // Relative names such as port, cash.dat and the ini file are looked up in this folder, so a
    // plain file can play the port.
    setInstallationFolder(folder.path());
    iniWrite(fconfig, "Ticket", "Puerto", "port");
    const auto sent = [&] {
        QFile port(folder.filePath("port"));
        return port.open(QIODevice::ReadOnly) ? port.readAll() : QByteArray();
    };
    kernel->f_set_descriptor(LOGOTIPO, "0");
    gnvo_caja->f_imprime_logo();
    gnvo_caja->f_abrir_cajon();
    EXPECT_FALSE(fileExists("port"));

    kernel->f_set_descriptor(LOGOTIPO, "1");
    gnvo_caja->f_imprime_logo();
    EXPECT_EQ(sent().toHex(), "1b2a0d0a1c7001010d0a1b40");
    // The contents of this file go out as they are and take the place of what the port held.
    TextFile("cash.dat", TextFile::Replace, TextFile::Raw).write("open");
    gnvo_caja->f_abrir_cajon();
    EXPECT_EQ(sent(), "open");

    // An ini file that names none: the receipt printer gets them as it gets the drawer's codes.
    iniWrite(fconfig, "Ticket", "Puerto", "");
    deleteFile("port");
    gnvo_caja->f_abrir_cajon();
    EXPECT_FALSE(fileExists("port"));
    setInstallationFolder(before);
}
