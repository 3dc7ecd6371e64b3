#pragma once
#include "system/files.h"

/// Where the photo of a user lies.
inline QString f_fichero_foto(long pl_usu_pk) { return QString("recursos\\fotos\\%1.jpg").arg(pl_usu_pk, 5, 10, QChar('0')); }

/// What shows for him: a stand-in while he has none.
inline QString f_foto(long pl_usu_pk) {
    const QString propia = f_fichero_foto(pl_usu_pk);
    return fileExists(propia) ? propia : "recursos\\nofoto.jpg";
}
