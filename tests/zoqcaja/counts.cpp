/*
 * Checks the list of closed sessions, the window that shows one session's sales, and the touch
 * keypad for counting. The first two share a fixture whose sessions differ in age, register,
 * warehouse and shortfall, so that each filter gives a known set of keys. Searches start with F2,
 * and listed() reads the result as session/warehouse.
 */
#include "shop.h"
#include "zoqcaja/w_caja.h"
#include "zoqcaja/w_cerrarcaja.h"
#include "zoqcaja/w_listadoarqueos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/nvo_ventas.h"

/// Three sessions that have been closed, of two registers, one of them in another warehouse, and the open one.
class Counts : public testing::Test {
protected:
    void SetUp() override {
        sqlca.exec("INSERT INTO cajas (caja_pk, caja_desc, caja_alm) VALUES (9, 'OTRA', 2)");
        // Session 2 of warehouse 1 is three days old and 5 short; 3 is from today; 2 of warehouse
        // 2 is twenty days old. The number 2 occurs twice, so number and warehouse are needed
        // together.
        sqlca.exec("INSERT INTO cajas_cab (cajac_pk, cajac_alm, caja_pk, usu_pk, cajac_fecha, cajac_horaa, cajac_horac, cajac_cambio,"
                   " cajac_remanente, cajac_tarjeta, cajac_descuadre) VALUES"
                   " (2, 1, 1, 1, current_date - INTERVAL 3 DAY, '09:00', '20:00', 20, 100, 50, -5),"
                   " (3, 1, 1, 2, current_date, '09:00', '20:00', 20, 20, 0, 0),"
                   " (2, 2, 9, 1, current_date - INTERVAL 20 DAY, '09:00', '20:00', 20, 20, 0, 0)");
        const str_ventas_cab sales[] = {{.importe = 90, .efectivo = 85, .dto = 5}, {.importe = 50, .tarjeta = 50},
                                        {.tipov_pk = DEVOLUCION, .importe = -8, .valeout = 8}};
        for (const str_ventas_cab &sale : sales)
            sqlca.exec("INSERT INTO caja_det (cajad_pk, cajac_pk, cajac_alm, tipooc_pk, cajad_fecha, cajad_hora, ven_pk, venca_alm)"
                       " SELECT ven_pk, 2, 1, tipov_pk + 2, venca_fecha, venca_hora, ven_pk, 1 FROM ventas_cab WHERE ven_pk = ?",
                       venta->f_ventas_cab(sale));
    }
    static QString listed(w_listadoarqueos &w) {
        press(Key::F2);
        QStringList found;
        for (const Row row : w.dw_lista) found << row["cajac_pk"].text() + '/' + row["cajas_cab_cajac_alm"].text();
        return found.join(' ');
    }
};

TEST_F(Counts, AreFoundByDayRegisterAndWhatWasMissing) {
    auto &w = start<w_listadoarqueos>();
    // Today is the choice at the start. The week takes in the session of three days ago, the month
    // that of twenty days ago.
    EXPECT_EQ(listed(w), "3/1");
    click(w.rb_semana);
    EXPECT_EQ(listed(w), "3/1 2/1");
    press(Key::F4);
    EXPECT_EQ(listed(w), "3/1 2/1") << "the week is still chosen";
    click(w.rb_mes);
    EXPECT_EQ(listed(w), "3/1 2/1 2/2");
    w.uo_1.f_find_item(9);
    EXPECT_EQ(listed(w), "2/2");
    // F4 drops the register but not the month, and the shortfall then leaves session 2 of
    // warehouse 1.
    press(Key::F4);
    click(w.cbx_descuadres);
    EXPECT_EQ(listed(w), "2/1");
    // compute_7 is cash and card together: 85 + 50 = 135.
    const std::pair<const char *, const char *> amounts[] = {
        {"efectivo", "85"}, {"tarjeta", "50"}, {"dto", "5"}, {"cajas_cab_vales_out", "8"}, {"cajas_cab_vales_in", "0"},
        {"compute_7", "135"}};
    for (const auto &[column, amount] : amounts) EXPECT_EQ(w.dw_lista.item(1, column), Decimal(amount)) << column;

    w.cbx_descuadres.setChecked(false);          // for the next search: the paper names the last one
    for (const auto papel : {nvo_caja::Listado, nvo_caja::Ticket}) {
        DataStore sheet;
        w.f_hoja(sheet, papel);
        EXPECT_EQ(sheet.rowCount(), 1);
        EXPECT_EQ(sheet.get("t_7.text"), "Con descuadre");
    }
    // Has to be arranged before Enter, which opens the detail window for the found session; Esc in
    // it closes it again.
    drive("w_caja", [](Window &detail) {
        EXPECT_EQ(static_cast<w_caja &>(detail).dw_detalle.rowCount(), 3);
        press(Key::Esc);
    });
    press(Key::Enter);

    click(w.rb_desde);
    w.em_ffin.setDate(QDate(2020, 1, 1));
    answerMessage(1, "no puede ser posterior");
    press(Key::F2);
}

TEST_F(Counts, ShowAndPrintTheSalesThatWerePaidLikeThat) {
    auto &w = start<w_caja>(ShopKey {2, 1});
    EXPECT_EQ(w.dw_titulo.il_usu_pk, 1);
    // Of the three sales the cash one drops out, and the printed sheet must follow the same
    // choice.
    for (CheckBox *box : {&w.cbx_1, &w.cbx_3, &w.cbx_5, &w.cbx_6}) click(*box);
    click(w.pb_aceptar);
    EXPECT_EQ(w.dw_detalle.rowCount(), 2);       // by card, and for a voucher
    DataStore sheet;
    w.f_hoja(sheet);
    EXPECT_EQ(sheet.child("dw_detalle").rowCount(), 2);
    EXPECT_EQ(sheet.get("t_1.text"), "1");
}

TEST(Count, IsTypedByFingerOnTouchScreens) {
    kernel->f_set_descriptor(TACTIL, "1");
    auto &w = start<w_cerrarcaja>();
    // Digits are found by their caption and append: 1, then 5, makes 15.
    for (const char *digit : {"1", "5"})
        for (Control *key : w.uo_2.controls) if (key->text() == digit) click(*key);
    EXPECT_EQ(w.sle_remanente.amount(), 15);
}
