/*
 * Shows, replaces and stores the photo of one article. f_init sets the article and must come
 * first; f_elegir only keeps the reduced photo in memory, and f_guardar writes it if the change
 * flag is set.
 */
#include "zoqarticulos/uo_foto_articulo.h"
#include "datawindow/pictures.h"
#include "sql/connection.h"
#include "system/files.h"
#include "windows/dialogs.h"
#include "zoqkernel/imagenes.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqmultileng/nvo_multileng.h"
#include <QBuffer>
#include <QImage>
#include <QPainter>

uo_foto_articulo::uo_foto_articulo(Container &donde, const Face &face) : uo_contenedor(donde, face) { p_foto.resize(width(), height()); }

bool uo_foto_articulo::f_init(long pl_art_pk) {
    il_art_pk = pl_art_pk;
    // Drops a photo that was chosen but not stored, so that it can't be saved with the next
    // article.
    f_set_cambios(false);
    const QByteArray foto = sqlca.value("SELECT fot_foto FROM fot_foto WHERE art_pk = ?", pl_art_pk).bytes();
    if (foto.isEmpty()) p_foto.setFile("recursos\\articulos\\nofoto.jpg");
    else p_foto.setBytes(foto);
    return !foto.isEmpty();
}

void uo_foto_articulo::f_elegir() {
    QString ruta, nombre;
    if (il_art_pk < 1 || chooseFileToOpen(idioma->getitem({11819, "Elija la foto del artículo"}), ruta, nombre, {}, idioma->getitem(
        {11813, "Imágenes,*.jpg;*.jpeg;*.png;*.gif;*.bmp"})) != 1) return;
    if (!isPicture(ruta)) return;
    // Kept small, since touch screens show dozens of photos at a time.
    const QImage foto = photo(diskPath(ruta)).scaled(300, 300, Qt::KeepAspectRatio, Qt::SmoothTransformation);
    QImage fondo(foto.size(), QImage::Format_RGB32);
    fondo.fill(Qt::white);                       // background of transparent pictures
    // The painter is a temporary and ends with this statement, so the picture is finished before
    // it is saved.
    QPainter(&fondo).drawImage(0, 0, foto);
    // QBuffer doesn't truncate when it is opened for writing; a smaller second photo would
    // otherwise end in bytes of the first.
    ib_imagen.clear();
    QBuffer reducida(&ib_imagen);
    fondo.save(&reducida, "JPG");
    p_foto.setBytes(ib_imagen);
    f_set_cambios(true);
    ue_cambio();
}

bool uo_foto_articulo::f_guardar() {
    if (!f_get_cambios()) return true;
    // The key of an existing row is used again, so that REPLACE overwrites it and the article
    // keeps a single photo.
    Value clave = sqlca.value("SELECT fot_pk FROM fot_foto WHERE art_pk = ?", il_art_pk);
    if (clave.isNull()) clave = indices->f_get_pk("fot_foto");
    if (clave < 0) clave = null;                 // the database refuses null, so that the article isn't saved either
    return sqlca.exec("REPLACE INTO fot_foto (fot_pk, art_pk, fot_foto) VALUES (?, ?, ?)", clave, il_art_pk, ib_imagen) == SqlDone;
}
