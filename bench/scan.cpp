#include "articles.h"
#include "measure.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/session.h"
#include "zoqventas/nvo_calclinea.h"

int main() {
    createArticles();
    gi_almacen = 1;
    sqlca.exec("UPDATE articulos SET famart_pk = 1");
    sqlca.exec("DELETE FROM pro_articulo");
    gnvo_articulos->f_comprobar_articulos_sin_proveedor();
    within("find 100 scanned articles", 50, [] {
        for (int i = 1; i <= 100; ++i)
            if (!gnvo_articulos->f_cod_barras(QString("84%1").arg(i * 997, 11, 10, QChar('0')))) std::abort();
    });
    DataStore lines("dw_ventadetalle");
    within("price 100 lines of a sale", 200, [&] {
        for (int i = 1; i <= 100; ++i) {
            const QString reference = sqlca.value("SELECT art_ref FROM articulos WHERE art_pk = ?", i * 997);
            if (!cal->calculo(reference, 2, lines, lines.insertRow(), {})) std::abort();
            cal->actfila(lines, i);
        }
    });
    endServices();
}
