#include "zoqarticulos/uo_foto_articulo.h"
#include "sql/connection.h"

uo_foto_articulo::uo_foto_articulo(Container &donde, const Face &face) : uo_contenedor(donde, face) { p_foto.resize(width(), height()); }

bool uo_foto_articulo::f_init(long pl_art_pk) {
    const QByteArray foto = sqlca.value("SELECT fot_foto FROM fot_foto WHERE art_pk = ?", pl_art_pk).bytes();
    if (foto.isEmpty()) p_foto.setFile("recursos\\articulos\\nofoto.jpg");
    else p_foto.setBytes(foto);
    return !foto.isEmpty();
}
