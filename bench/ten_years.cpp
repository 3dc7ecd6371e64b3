/*
 * Opens windows and runs jobs of the shop against a database with ten years of sales, and reports
 * each time against a goal. The functions share the connection, the settings and the data, so some
 * steps prepare the next or change what later ones find. Where a result could be empty, a count
 * ends the program, because a quick answer without rows would mean nothing.
 */
#include "measure.h"
#include "printing/printer.h"
#include "sql/cursor.h"
#include "system/files.h"
#include "system/ini.h"
#include "values/text.h"
#include "windows/program.h"
#include "zoqarticulos/file/w_articulos.h"
#include "zoqarticulos/listings/w_listado_articulos.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqgenerainformes/nvo_informe.h"
#include "zoqimportar/nvo_exportar.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqrendimiento/w_grafica.h"
#include "zoqusers/w_users.h"
#include "zoqventas/billing/uo_deuda2.h"
#include "zoqventas/list/w_listaventas.h"
#include <QCoreApplication>
#include <QDir>
#include <QTemporaryDir>

// Measures work that has to stay quick with ten years of sales. `bench/run` makes that shop and starts its server.

/// Takes the better of two runs: these take longer, and the first finds nothing in the server's memory.
template <class Work> static void twice(const char *name, double goal, Work &&work) {
    // The work has to leave things so that a second run does the same again.
    const double first = milliseconds(work);
    report(name, std::min(first, milliseconds(work)), goal, "ms");
}

/// Measures until a window is open and painted, and closes it.
static void opens(const char *name, double goal, const QString &window) {
    twice(name, goal, [&] {
        Window *opened = show(window);
        // Lets the window paint before the clock stops. Closing it belongs to the measured time as
        // well.
        QCoreApplication::processEvents();
        if (opened) opened->leave();
    });
}

/// The queries that a shop starts with
static void reports(double goal) {
    const QString file = "informes.ini";
    // The section General holds the number of reports and, under 1, 2 and so on, their names; each
    // name is a section with its query. Line breaks are written there as ~r~n and have to become
    // spaces before the server reads the query.
    for (int n = 1; n <= toLong(iniRead(file, "General", "Contador")); ++n) {
        const QString name = iniRead(file, "General", QString::number(n)), query = iniRead(file, name, "SQL").replace("~r~n", " ");
        twice(qPrintable("report: " + name), goal, [&] {
            nvo_informe report;
            // Both calls answer 0 when they succeed; anything else ends the program.
            if (report.f_de_consulta(query) || report.f_recuperar()) exit(1);
        });
    }
}

/// The sales of a month for the accountant, once more
static void books(double goal) {
    // The export writes its two files here, and the folder disappears with them at the end of the
    // function.
    QTemporaryDir folder;
    kernel->f_set_descriptor(FICHERO_DIARIO, folder.filePath("diario.txt"));
    kernel->f_set_descriptor(FICHERO_SUBCUENTAS, folder.filePath("cuentas.txt"));
    str_exportacion month {.emp_pk = 1};
    // Collects the sales by number and shop, since a number alone may occur in several shops.
    for (Cursor sales(sqlca, "SELECT ven_pk, venca_alm FROM ventas_cab WHERE venca_fecha > CURDATE() - INTERVAL 1 MONTH"); sales.next();)
        month.ventas[{long(sales[0].number), long(sales[1].number)}] = true;
    twice("a month for the accountant", goal, [&] { nvo_exportar().f_exportar(month); });
}

/// The list of sales, on the screen and on paper
static void salesList() {
    auto &list = *static_cast<w_listaventas *>(show("w_listaventas"));
    // The window stays open through the whole function, so each search starts from the fields that
    // the last one left.
    twice("sales list: F4", 500, [&] { list.f_limpiar(); });
    twice("sales list: this month", 500, [&] { list.f_buscar(); });
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    twice("sales list: this month on paper", 2000, [&] {
        DataStore paper;
        list.f_hoja(paper);
        print(paper, {.printer = pdfPrinter, .name = "ventas"});
    });
    // An empty date leaves the start open. The season is then the only limit set here.
    list.em_fechad.setDate({});
    list.uo_temporada.f_init();
    list.uo_temporada.f_find_item(10);
    twice("sales list: a season, in all years", 2000, [&] { list.f_buscar(); });
    if (list.dw_listaventas.rowCount() < 10000) exit(1);         // nothing was measured
    // Puts the other fields back, so that the missing number alone decides the next search.
    list.f_limpiar();
    list.em_numventa.setValue(999999);
    twice("sales list: nothing found", 500, [&] { list.f_buscar(); });
    list.leave();
}

/// Some articles are always short, and on order since the first run.
static void automaticOrders() {
    // Takes each article whose key is a multiple of 200, from 1200 on.
    sqlca.exec("UPDATE articulos SET art_stock_min = 3, art_stock_max = 6, art_acceso = art_acceso"
               " WHERE art_pk > 1000 AND art_pk % 200 = 0");
    twice("automatic orders after a sale, while hundreds of articles are short", 100, [] { gnvo_pedidos->f_pedidoautomatico(); });
    // Shows that the articles really were ordered: fewer than 100 lines in automatic orders would
    // mean that the time was taken without the load.
    if (sqlca.value("SELECT count(*) FROM pedidos_det JOIN pedidos_cab USING (pecab_pk, pecab_alm) WHERE pecab_referencia = ?",
                    PEDIDO_AUTOMATICO) < 100) exit(1);
}

/// What "Facturar todo" asks of each delivery note
static void returns() {
    QList<ShopKey> sales;
    // The latest 200 sales of this kind; the check below makes sure that there were so many.
    for (Cursor rows(sqlca, "SELECT ven_pk, venca_alm FROM ventas_cab WHERE tipov_pk = 1 ORDER BY ven_pk DESC LIMIT 200"); rows.next();)
        sales << ShopKey {rows.value(0).toLong(), rows.value(1).toLong()};
    twice("what came back of 200 sales", 500, [&] { nvo_fac().f_con_sus_vueltas(sales, FACTURA); });
    if (sales.size() < 200) exit(1);
}

/// What was sold most, and what was written off
static void bestSellers() {
    auto &best = *static_cast<w_listado_articulos *>(show("w_listado_articulos"));
    twice("best sellers of this year", 2000, [&] { best.f_retrieve(); });
    best.em_1.setDate({});
    twice("best sellers of all years", 2000, [&] { best.f_retrieve(); });
    // Both fields stay set together: the last year and one family. The row count below belongs to
    // this search.
    best.em_1.setDate(QDate::currentDate().addYears(-1));
    best.uo_2.f_find_item(20);                   // bags
    twice("best sellers of a year in one family", 2000, [&] { best.f_retrieve(); });
    if (best.dw_1.rowCount() < 1000) exit(1);
    best.leave();
    // The window for write-offs is used through w_listado, which has the date and the search that
    // are needed here.
    auto &writtenOff = *static_cast<w_listado *>(show("w_listado_bajas"));
    writtenOff.em_1.setDate({});
    twice("write-offs of all years", 500, [&] { writtenOff.f_retrieve(); });
    writtenOff.leave();
}

int main(int argc, char **argv) {
    Program program(argc, argv, "bench");
    setInstallationFolder(QDir::currentPath() + "/build/big-shop");
    if (!sqlca.connect(ConnectionData::parse(iniRead(fconfig, "BBDD", "DBParm")))) return 1;
    gi_almacen = caja = gv_key = gl_idioma = 1;
    // Opens the till with 100 if it isn't open yet, so a second run goes on with the same one.
    if (gnvo_caja->f_cajaabierta(gi_numcaja) < 1) gnvo_caja->f_abrircaja(100);

    salesList();
    // The setting has to be on before the window opens, and goes off again so that the next
    // windows open without it.
    kernel->f_set_descriptor(MAS_VENDIDOS, "1");
    opens("the touch screen opens, with its best sellers", 500, "w_ventas_tactil");
    kernel->f_set_descriptor(MAS_VENDIDOS, "0");
    opens("touch: ENTRADA CAJA opens", 100, "w_entrada_tactil");
    // Measured before automaticOrders raises the minimum stock of many articles, to have the
    // ordinary case as well.
    twice("automatic orders after a sale", 100, [] { gnvo_pedidos->f_pedidoautomatico(); });
    automaticOrders();
    returns();
    bestSellers();
    opens("the chart opens", 500, "w_grafica");
    reports(2000);
    books(2000);
    {
        auto &users = *static_cast<w_users *>(show("w_users"));
        twice("users: their figures", 500, [&] { users.tabpage_2.f_abrirlo(); });
        users.leave();
    }
    {
        Window &debts = *show("w_deuda");
        // The panel has to be the first control of the window; with any other type the cast
        // throws.
        auto &panel = dynamic_cast<uo_deuda2 &>(*debts.controls.front());
        twice("what customers owe: F2", 500, [&] { panel.f_filtrar(); });
        debts.leave();
    }
    opens("customers open", 500, "w_clientes");
    opens("suppliers open", 500, "w_proveedores");
    opens("articles open", 500, "w_articulos");
    {
        auto &articles = *static_cast<w_articulos *>(show("w_articulos"));
        twice("all articles with their prices", 2000, [&] { articles.tabpage_4.f_listar(); });
        articles.leave();
    }
    opens("the inventory opens", 500, "w_inventario_multialmacen");
    endServices();
}
