/*
 * Keeps each picture read from disk in a table by its name, and reads it again only when the
 * file's modification time has changed.
 */
#include "windows/pictures.h"
#include "system/files.h"
#include <QDateTime>
#include <QFileInfo>
#include <QHash>

QImage picture(const QString &name) {
    struct Known { QDateTime changed; QImage image; };
    static QHash<QString, Known> known;
    if (name.isEmpty() || name == "_") return {};
    const QFileInfo file(diskPath(name));
    Known &picture = known[name];
    if (picture.changed != file.lastModified()) picture = {file.lastModified(), QImage(file.filePath())};
    return picture.image;
}
