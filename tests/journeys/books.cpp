#include "journal.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/counter/w_ventas.h"
#include <random>

/// A cashier who tries everything, in the same order each time. He counts the drawer by what the screen tells him.
class Cashier {
public:
    Cashier() { answerAll([this](const QString &window) { return answer(window); }, [this](const QString &) { return any(2) + 1; }); }
    void work(int times) { while (times-- > 0 && !testing::Test::HasFailure()) act(); }
    Decimal drawer = 100;
    int closed = 0, vouchers = 0;
private:
    int any(int below) { return int(dice() % unsigned(below)); }
    QString code() { return QStringList({"2000000000015", "2000000000022", "2000000000039"})[any(3)]; }

    Reply answer(const QString &window) {
        if (window == "w_buscacliente") return QStringList({"010001", "010002", "010003", ""})[any(4)];
        if (window != "w_recuperar_venta_apartada") return any(3);
        ShopKey sale;                            // as the list offers it: with something left to pay
        sqlca.select("SELECT ven_pk, venca_alm FROM ventas_cab JOIN fra_cab USING (fracab_pk, fracab_alm)"
                     " WHERE tipov_pk = 4 AND fracab_entregado < fracab_importe ORDER BY ven_pk * ? % 97 LIMIT 1", any(97))
            .into(sale.pk, sale.alm);
        return sale;
    }

    void act() {
        switch (any(23)) {
            case 0: case 1: case 2: case 3: case 4: sell(); break;
            case 5: keys(QStringList({"2", "5", "0,750"})[any(3)] + '\n' + code() + '\n'); break;
            case 6: press(any(2) ? Key::PadPlus : Key::PadMinus); break;
            case 7: press(any(2) ? Key::Up : Key::Down); break;
            case 8: press(Key::F7); break;
            case 9: press(Key::F5); break;
            case 10: press(Key::PageDown); changeCustomer(); if (any(4)) press(Key::F2); break;
            case 11: if (!w.ib_readonly()) press(Key::F6); break;
            case 12: bringBack(); break;
            case 13: discount(); break;
            case 14: close(Key::F11); break;
            case 15: if (w.en_curso()) press(Key::Esc); break;
            case 16: freePrice(); break;
            case 17: scan("2999999999999"); break;
            case 18: cancelReserved(); break;
            default: pay();
        }
    }

    /// Goes to a new sale, whatever he did before, and wherever the focus is.
    void sell() {
        const bool can = w.sle_oculta.enabled();
        const long lines = w.dw_ventadetalle.rowCount();
        scan(code());
        EXPECT_EQ(w.dw_ventadetalle.rowCount(), lines + can);
    }

    void discount() {
        const bool percent = on(DESCUENTO_EN_PORCENTAJE);
        EditMask &box = percent ? w.em_descuento_porcentual : w.descuento;
        if (box.enabled()) type(box, QString::number(any(3) * (percent ? 7 : 1)));
    }

    void freePrice() {
        press(Key::F7, Modifiers::Ctrl);
        if (w.dw_ventadetalle.hasFocus()) keys(QString("%1\t%2\n").arg(any(30)).arg(any(3) * 5));
    }

    void bringBack() {
        press(Key::F8);
        if (w.d_numventa.enabled()) type(w.d_numventa, QString("%1\n").arg(any(4) ? w.il_ultima_venta_pk - 1 - any(10) : -1));
        if (w.cabecera.il_tipo_devolucion == 0 || any(4) == 0) return;
        if (w.cabecera.il_tipo_devolucion == 2) scan(code());
        press(Key::F7);
        press(Key::F8);
    }

    /// Changes the customer of the sale on view. Where it has no document, a difference in price changes hands at once.
    void changeCustomer() {
        if (!w.ib_readonly() || !w.pb_cambiar_cliente.enabled()) return;
        const auto due = [this] {
            const Decimal amount = w.cabecera.total;
            return w.cabecera.dto_en_lineas ? amount : amount - smaller(w.cabecera.descuento, larger(amount, 0));
        };
        const Decimal before = due();
        const bool owed = w.cabecera.factura.pk > 0;
        click(w.pb_cambiar_cliente);
        if (!owed) drawer += due() - before;
    }

    /// Somebody in the office does that, whatever the cashier has at hand.
    void cancelReserved() {
        const long sale = sqlca.value("SELECT ven_pk FROM ventas_cab WHERE tipov_pk = 4 ORDER BY ven_pk * ? % 97 LIMIT 1", any(97)).toLong();
        if (!nvo_fac().f_apartada({sale, 1})) return;
        const Decimal back = venta->f_reembolso(sale);
        const bool voucher = any(2);
        EXPECT_TRUE(venta->f_anular_apartada(sale, voucher));
        if (!voucher) drawer -= back;
    }

    void pay() {
        if (w.ib_readonly() || w.cabecera.il_tipo_devolucion) return press(w.ib_readonly() ? Key::F2 : Key::F8);
        if (!w.en_curso()) scan(code());
        if (any(5)) type(w.pago, QString::number(any(90)));
        if (any(3) == 0) type(w.tarjeta, QString("%1\n").arg(any(40)));
        const Value voucher = sqlca.value("SELECT max(ven_pk) FROM ventas_cab WHERE venca_valeout > 0");
        if (any(2) && !voucher.isNull() && w.em_vale.enabled()) type(w.em_vale, voucher.text() + '\n'), ++vouchers;
        close(Key::F3);
    }

    void close(Key key) {
        const long before = w.il_ultima_venta_pk;
        const Decimal cash = w.cabecera.pago, change = w.cabecera.cambio;
        press(key);
        if (w.il_ultima_venta_pk == before) return;
        ++closed;
        const Decimal voucher = sqlca.value("SELECT venca_valeout FROM ventas_cab WHERE ven_pk = ?", w.il_ultima_venta_pk - 1);
        drawer += cash - larger(change - voucher, 0);
    }

    std::mt19937 dice {4};
    w_ventas &w = start<w_ventas>();
};

static void balance(const char *discountInPercent) {
    kernel->f_set_descriptor(DESCUENTO_EN_PORCENTAJE, discountInPercent);
    for (int setting : {VALES, DEVOLUCIONES, VENTAS_EN_ESPERA, TECLA_REGALO, TECLA_DEVOLUCION, DESCUENTO_GLOBAL, ROTURAS, PRECIOS_LIBRES,
                        VENTAS_APARTADAS, DOCUMENTO_TRAS_VENTA, DEFECTUOSOS}) kernel->f_set_descriptor(setting, "1");
    for (int setting : {VIGILAR_EFECTIVO, TALLAS, ENTREGA_MINIMA, VALE_SIN_PREGUNTAR}) kernel->f_set_descriptor(setting, "0");
    kernel->f_set_descriptor(CLAVE_PRECIOS, "");
    const char *const stock = "SELECT group_concat(art_stock_actual + ifnull((SELECT sum(vendet_cant) FROM ventas_det"
                              " WHERE ventas_det.art_pk = articulos.art_pk"
                              " AND ven_pk2 IS NULL), 0) ORDER BY art_pk) FROM articulos";
    const QString before = sqlca.value(stock);
    Cashier cashier;
    cashier.work(1000);

    EXPECT_GT(cashier.closed, 50);
    EXPECT_GT(cashier.vouchers, 0);
    EXPECT_EQ(gnvo_caja->f_resumencaja({1, 1}).en_caja(), cashier.drawer);
    EXPECT_EQ(sqlca.value(stock).text(), before);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab WHERE (SELECT count(*) FROM caja_det"
                          " WHERE caja_det.ven_pk = ventas_cab.ven_pk) NOT BETWEEN (venca_efectivo + venca_tarjeta <> 0) AND 1"), 0);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab WHERE abs(venca_importe - (SELECT sum(vendet_importe) FROM ventas_det"
                          " WHERE ventas_det.ven_pk = ventas_cab.ven_pk AND ven_pk2 IS NULL)) > 0.005"), 0);
    EXPECT_EQ(sqlca.value(QString("SELECT count(*) FROM ventas_cab WHERE venca_importe <> 0"
                                  " AND venca_base + venca_impiva + venca_imprec <> venca_importe - %1").arg(COLUMNA_DESCUENTO)), 0)
        << "what was charged is base and taxes";
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM fra_cab WHERE fracab_importe + fracab_dto_glob <> (SELECT round(sum(fradet_importe"
                          " + fradet_impiva + fradet_imprec), 2) FROM fra_det WHERE fra_det.fracab_pk = fra_cab.fracab_pk)"), 0);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab WHERE tipov_pk = 3 AND NOT EXISTS (SELECT * FROM ventas_det"
                          " WHERE ventas_det.ven_pk = ventas_cab.ven_pk AND tdet_pk = 1)"), 0) << "something comes back in a return";
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM fra_cab WHERE (fracab_entregado >= fracab_importe) <> (estfra_pk = 3)"), 0);
    EXPECT_EQ(sqlca.value("SELECT sum(fracab_entregado) FROM fra_cab"),
              sqlca.value(QString("SELECT sum(if(tipov_pk IN (2, 4), venca_efectivo + venca_tarjeta + venca_valein - abs(venca_valeout),"
                                  " cajad_importe - %1)) FROM ventas_cab JOIN caja_det USING (ven_pk, venca_alm) WHERE fracab_pk > 0")
                              .arg(COLUMNA_DESCUENTO)))
        << "what is paid of documents is what came in for them";

    const Accountant accountant;
    exportAll(start<w_exportacion>());
    const Journal journal = accountant.journal();
    EXPECT_EQ(journal.balance("5700000"), cashier.drawer - 100);
    EXPECT_EQ(-journal.balance("4380000"), sqlca.value("SELECT ifnull(sum(venca_valeout), 0) FROM ventas_cab WHERE venca_valeout > 0"));
    EXPECT_EQ(journal.balance("4300"), sqlca.value("SELECT sum(fracab_importe - fracab_entregado) FROM fra_cab")) << "what is owed";
}

TEST(Books, BalanceAfterAThousandRandomThings) { balance("0"); }
TEST(Books, BalanceWithDiscountsInPercent) { balance("1"); }
