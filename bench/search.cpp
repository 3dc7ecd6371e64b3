/*
 * Times the article search for three texts, in the plain window and then in the one for sizes. The
 * text is set before the clock starts, so the time is that of f_actualizar alone.
 */
#include "articles.h"
#include "measure.h"
#include "windows/program.h"
#include "zoqarticulos/w_buscaarticulo2.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"

/// Measures the time that a cashier waits after each letter.
static void measure(const char *name) {
    // Both names have to open a w_buscaarticulo or a class derived from it, as the cast isn't
    // checked.
    auto &search = *static_cast<w_buscaarticulo *>(show(name));
    for (const char *typed : {"", "zapato", "algodon 77"}) {
        search.sle_nombre.setText(typed);
        within(qPrintable(QString("%1: \"%2\" among 100,000 articles").arg(name, typed)), 100, [&] { search.f_actualizar(); });
    }
    search.leave();
}

int main(int argc, char **argv) {
    Program program(argc, argv, "bench");
    createArticles();
    sqlca.exec("DELETE FROM tallas");
    // Each article gets three sizes in three colours: rows 1 to 3 belong to article 1, rows 4 to 6
    // to article 2.
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock)"
               " SELECT seq, 1, (seq + 2) DIV 3, seq % 2 + 1, seq % 3 + 1, seq % 7 FROM seq_1_to_300000");
    sqlca.exec("ANALYZE TABLE articulos, tallas");               // as a server does by itself a little later
    gi_almacen = 1;
    measure("w_buscaarticulo");
    kernel->f_set_descriptor(TALLAS, "1");
    measure("w_buscaarticulo2");
    endServices();
}
