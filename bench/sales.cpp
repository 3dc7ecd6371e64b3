/*
 * Fills the database with five years of sales, then times the searches of the sales list and the
 * drawing of a chart. Each search includes painting the result, and it has to find a least number
 * of rows, since an empty answer would be quick but worthless. The filters stay set between
 * searches, so the order of the steps in main matters.
 */
#include "articles.h"
#include "measure.h"
#include "windows/program.h"
#include "windows/toolkit.h"
#include "zoqkernel/session.h"
#include "zoqrendimiento/w_grafica.h"
#include "zoqventas/list/w_listaventas.h"
#include <QPixmap>
#include <QWidget>

/// Five years of a shop: 200,000 sales of 500,000 lines.
static void createSales() {
    createArticles();
    sqlca.exec("INSERT INTO clientes (cli_pk, cli_alm, cli_nombre) SELECT seq, 1, CONCAT('CLIENTE ', seq) FROM seq_10_to_5000");
    // Three of four sales go to customer 1, the others to customers from 10 on: customer 20 gets
    // sales 5000, 14980 and so on, 20 in all. Each day has 110 sales, so the 200,000 reach back
    // 1818 days.
    sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, usu_pk, emp_pk, cli_pk, cli_alm, tipov_pk, venca_importe, venca_efectivo,"
               " venca_fecha, venca_hora)"
               " SELECT seq, 1, 1, 1, IF(seq % 4, 1, seq % 4990 + 10), 1, 1, seq % 5000 / 100, seq % 5000 / 100,"
               " current_date - INTERVAL (200000 - seq) DIV 110 DAY, '12:00'"
               " FROM seq_1_to_200000");
    sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, art_pk, vendet_cant, vendet_importe)"
               " SELECT seq, seq * 2 DIV 5 + 1, 1, seq * 7919 % 100000 + 1, 1, 10 FROM seq_1_to_499999");
    sqlca.exec("UPDATE articulos SET famart_pk = 1");
    gnvo_articulos->f_comprobar_articulos_sin_proveedor();
    sqlca.exec("ANALYZE TABLE ventas_cab, ventas_det, clientes, articulos");
}

int main(int argc, char **argv) {
    Program program(argc, argv, "bench");
    createSales();
    gi_almacen = caja = gi_numcaja = gv_key = gl_idioma = 1;
    auto &list = *static_cast<w_listaventas *>(show("w_listaventas"));
    const auto search = [&](const char *name, double goal, long least) {
        within(name, goal, [&] {
            list.f_buscar();
            // Paints the list into a picture, so that drawing counts too.
            Toolkit::widget(list.dw_listaventas)->grab();
        });
        if (list.dw_listaventas.rowCount() < least) std::exit(1);
    };
    const auto ofAllYears = [&] {
        list.f_limpiar();                        // puts this month back
        list.em_fechad.setDate({});
    };
    const QDate today = QDate::currentDate();
    list.em_fechad.setDate(today.addDays(-30));
    search("the sales of a month, among 200,000", 100, 3000);
    ofAllYears();
    // This sale is 1111 days old, so it takes the open start date to find it.
    list.em_numventa.setText("77777");
    search("a sale by its number", 20, 1);
    // Otherwise the number would still limit the next search.
    list.em_numventa.setText("");
    list.uo_cliente.init("010020");
    search("the sales of a customer", 20, 5);
    ofAllYears();
    if (!list.uo_articulo.init("00077")) return 1;
    search("the sales of an article", 20, 3);
    list.f_limpiar();
    list.em_fechad.setDate(today.addDays(-365));
    list.uo_temporada.f_find_item(2);
    search("the sales of a season in a year", 500, 5000);
    ofAllYears();
    search("all of them", 1500, 200000);
    list.leave();

    auto &chart = *static_cast<w_grafica *>(show("w_grafica"));
    chart.em_fdesde.setDate(today.addDays(-365));
    within("the chart of a year", 100, [&] {
        chart.f_filtrar();
        Toolkit::widget(chart.dw_1)->grab();
    });
    chart.leave();
    endServices();
}
