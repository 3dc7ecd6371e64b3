/*
 * Measures two steps behind a scan, without the sales window: finding an article by its bar code,
 * and computing the price of a line when customers have prices of their own. An article that isn't
 * found or a line without a price aborts the program.
 */
#include "articles.h"
#include "measure.h"
#include "windows/program.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqventas/nvo_calclinea.h"

int main(int argc, char **argv) {
    Program program(argc, argv, "bench");       // with windows, since a wait of more than a second shows there
    createArticles();
    gi_almacen = 1;
    sqlca.exec("UPDATE articulos SET famart_pk = 1");
    sqlca.exec("DELETE FROM pro_articulo");
    gnvo_articulos->f_comprobar_articulos_sin_proveedor();
    within("find 100 scanned articles", 50, [] {
        for (int i = 1; i <= 100; ++i)
            if (!gnvo_articulos->f_cod_barras(QString("84%1").arg(i * 997, 11, 10, QChar('0')))) std::abort();
    });
    for (const int setting : {VARIAS_TARIFAS, PRECIOS_POR_CLIENTE}) kernel->f_set_descriptor(setting, "1");
    // Gives customer 1 of shop 1 a price for each article; the lines below are priced for that
    // customer.
    sqlca.exec("INSERT INTO tarifas (tari_pk, cli_pk, cli_alm, art_pk, tari_pvp) SELECT art_pk, 1, 1, art_pk, art_pvp FROM articulos");
    DataStore lines("dw_ventadetalle");
    within("price 100 lines for a customer with prices of his own", 200, [&] {
        for (int i = 1; i <= 100; ++i) {
            // The rows aren't removed between runs, so the store grows by 100 with each run.
            const Row line = lines.row(lines.insertRow()).set("art_pk", i * 997).set("vendet_cant", 2);
            if (!cal->calculo(line, {.cliente = {1, 1}})) std::abort();
        }
    });
    endServices();
}
