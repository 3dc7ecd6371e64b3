#include "articles.h"
#include "measure.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/session.h"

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
    endServices();
}
