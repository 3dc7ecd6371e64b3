/*
 * Judges a file by whether photo() gives a non-null result for its disk path.
 */
#include "zoqkernel/imagenes.h"
#include "datawindow/pictures.h"
#include "system/files.h"
#include "zoqkernel/messages.h"

bool isPicture(const QString &file) {
    if (!photo(diskPath(file)).isNull()) return true;
    showError({14408, "No se puede leer la imagen %1."}, {diskPath(file)});
    return false;
}
