/*
 * Drives the sales window by key presses and measures two waits: for a scanned line, and for
 * closing a sale. Typing the bar code counts as preparation, so the time runs from the last key
 * until the total is painted again. The row counts afterwards show whether the keys did their
 * work; if not, the program returns 1.
 */
#include "articles.h"
#include "measure.h"
#include "painted.h"
#include "printing/printer.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/session.h"
#include "zoqventas/counter/w_ventas.h"
#include <QTemporaryDir>

static void keys(w_ventas &till, const QString &text) {
    for (const QChar c : text) till.type(Key(c.unicode()), c);
}

int main(int argc, char **argv) {
    Program program(argc, argv, "bench");
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    lsi_ticket = pdfPrinter;
    createArticles();
    gi_almacen = caja = gi_numcaja = gv_key = gl_idioma = 1;
    sqlca.exec("UPDATE articulos SET famart_pk = 1");
    sqlca.exec("UPDATE descriptores SET desc_codigo = '0' WHERE desc_pk = 4"); // no warnings of a full drawer: nobody is there to empty it
    sqlca.exec("DELETE FROM pro_articulo");
    gnvo_articulos->f_comprobar_articulos_sin_proveedor();

    auto &till = *static_cast<w_ventas *>(show("w_ventas"));
    QCoreApplication::processEvents();
    int article = 0;
    // Multiples of 997 give another article each time: first 8400000000997, then 8400000001994.
    const auto scan = [&] { keys(till, QString("84%1").arg(++article * 997 % 100000, 11, 10, QChar('0'))); };
    within("from a scan's Enter to the painted line, among 100,000 articles", 30, [&] {
        // Watches before the key is pressed, so that no paint is missed. Its destructor waits at
        // the end of the block, inside the measured time.
        Painted total(till.totalventa);
        till.type(Key::Enter);
    }, scan);
    if (till.dw_ventadetalle.rowCount() != runs) return 1;

    within("from closing a sale of 10 lines to the empty window, with its receipt as PDF", 150, [&] {
        Painted total(till.totalventa);
        till.type(Key::F3);
    }, [&] {
        till.reset();
        for (int i = 0; i < 10; ++i) {
            scan();
            till.type(Key::Enter);
        }
        // More than ten articles priced below 100 can cost.
        till.pago.setValue(9999);
    });
    if (till.dw_ventadetalle.rowCount()) return 1;
    till.leave();
    endServices();
}
