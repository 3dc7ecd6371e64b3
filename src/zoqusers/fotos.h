#pragma once
#include "system/files.h"

/// The file with the photo of a user.
inline QString f_fichero_foto(long pl_usu_pk) { return QString("recursos\\fotos\\%1.jpg").arg(pl_usu_pk, 5, 10, QChar('0')); }

/// The picture to show for a user: his photo, or a stand-in.
inline QString f_foto(long pl_usu_pk) {
    const QString propia = f_fichero_foto(pl_usu_pk);
    return fileExists(propia) ? propia : "recursos\\nofoto.jpg";
}
