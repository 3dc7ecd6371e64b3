/*
 * Plays a request for goods between two warehouses of one database: warehouse 2 asks, and
 * warehouse 1, as which the tests run, answers in a window or hears of it at the sales counter.
 * The fixture places the first request. Each test hands the user's part to see() before the call
 * that opens the window, then compares stock rows and what f_hay_reserva() still finds.
 */
#include "shop.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultialmacen/nvo_multialmacen.h"
#include "zoqmultialmacen/w_emergente.h"
#include "zoqventas/counter/w_ventas.h"

class Requests : public testing::Test {
protected:
    /// Another shop on the same database, which wants size row 1 and has it under another number.
    Requests() {
        sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'TIENDA NORTE')");
        // In warehouse 2 the number 1 belongs to a row with another tipta_pk, and row 9 is the one
        // that fits. Booking by number alone would change the wrong row.
        sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock) VALUES (1, 2, 1, 2, 2, 7),"
                   " (9, 2, 1, 1, 2, 2)");
        kernel->f_set_descriptor(TALLAS, "1");
        in(2, [] { reserva->f_hacer_reserva("CAM-10", 1, 1, 1, str_reserva::Pedida); });
    }
    static void in(long warehouse, const std::function<void()> &what) {
        gi_almacen = warehouse;
        what();
        gi_almacen = 1;
    }
    static QString stock() {
        // Lists row 1 of warehouse 1, then rows 1 and 9 of warehouse 2: "3,7,2" at the start,
        // "2,7,3" once a piece has moved.
        return sqlca.value("SELECT group_concat(talla_stock + 0 ORDER BY talla_alm, talla_pk) FROM tallas WHERE talla_pk IN (1, 9)").text()
            .remove(".000");
    }
    static void see(const std::function<void(w_emergente &)> &user) {
        drive("w_emergente", [=](Window &w) { user(static_cast<w_emergente &>(w)); });
    }
};

TEST_F(Requests, AcceptedGoodsGoToTheOtherShopWhichIsToldOnce) {
    see([](w_emergente &w) {
        EXPECT_EQ(w.st_1.text(), "Petición de reserva de TIENDA NORTE");
        EXPECT_EQ(w.st_5.text() + w.st_7.text() + w.st_12.text(), "CAMISETASBLANCO");
        click(w.cb_1);
    });
    EXPECT_TRUE(reserva->f_hay_reserva());
    EXPECT_EQ(stock(), "2,7,3");
    EXPECT_FALSE(reserva->f_hay_reserva());
    in(2, [] {
        see([](w_emergente &w) {
            EXPECT_FALSE(w.cb_1.visible());
            click(w.cb_2);
        });
        EXPECT_TRUE(reserva->f_hay_reserva());
        EXPECT_FALSE(reserva->f_hay_reserva());
    });
}

TEST_F(Requests, WaitAsLongAsNobodyAnswers) {
    in(2, [] { reserva->f_hacer_reserva("CIN-20", 2, 1, 1, str_reserva::Pedida); });
    QStringList seen;
    for (int n = 0; n < 3; ++n) {
        see([&](w_emergente &w) {
            seen << w.st_10.text();
            press(Key::Enter);                   // of a scanner
        });
        reserva->f_hay_reserva();
    }
    // An unanswered request lets the others go first, so two of them alternate. The fourth window
    // therefore shows CIN-20, which is the one refused below.
    EXPECT_EQ(seen, (QStringList {"CAM-10", "CIN-20", "CAM-10"}));

    see([&](w_emergente &w) {
        // Answer 2 takes the refusal back and the window has to stay open; answer 1 confirms it.
        answerMessage(2, "cancelar");
        click(w.cb_3);
        ASSERT_TRUE(opened<w_emergente>());
        answerMessage(1, "cancelar");
        click(w.cb_3);
    });
    reserva->f_hay_reserva();
    EXPECT_EQ(stock(), "3,7,2");
    EXPECT_EQ(sqlca.value("SELECT reserva_ref FROM reservas WHERE reserva_hasta = 2 AND reserva_estado = 3"), "CIN-20");
}

TEST_F(Requests, AreAnsweredByOneTillOnly) {
    see([](w_emergente &w) {
        sqlca.exec("DELETE FROM reservas");      // a colleague was quicker
        click(w.cb_1);
    });
    reserva->f_hay_reserva();
    EXPECT_EQ(stock(), "3,7,2");
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM reservas"), 0);
}

TEST_F(Requests, WaitForTheEndOfASale) {
    kernel->f_set_descriptor(TALLAS, "0");
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (30, 1, 3, 50)");
    auto &counter = start<w_ventas>();
    scan("2000000000039");
    ASSERT_TRUE(counter.en_curso());
    // During a sale the timer may only write a line on the counter, as a window would catch the
    // next scan.
    counter.timer();
    EXPECT_EQ(counter.st_error.text(), "Petición de reserva de TIENDA NORTE");
    scan("2000000000039");                       // the next scan is one
    EXPECT_EQ(counter.dw_ventadetalle.rowCount(), 2);

    int seen = 0;
    see([&](w_emergente &w) { ++seen, click(w.cb_1); });
    answerMessage(1, "venta en curso");
    counter.f_nueva_venta();
    settle();
    EXPECT_EQ(seen, 1);
}
