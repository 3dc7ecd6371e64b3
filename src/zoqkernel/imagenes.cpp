#include "zoqkernel/imagenes.h"
#include "system/files.h"
#include "zoqkernel/messages.h"
#include <QImage>

bool isPicture(const QString &file) {
    if (!QImage(diskPath(file)).isNull()) return true;
    showError({14408, "No se puede leer la imagen %1."}, {diskPath(file)});
    return false;
}
