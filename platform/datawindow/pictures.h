#pragma once
#include <QImage>

/// A picture by its stored name, "recursos\x.gif" or "Open!": the shop's own file, or else the icon that stands in for it. Null when there
/// is neither, or the file can't be read. Every caller gets the same image as long as the file stays as it is, so that a sheet of labels
/// holds its logo once.
QImage picture(const QString &name);

/// A photo by its path on the disk, upright and no larger than screens and papers need; null when it can't be read.
QImage photo(const QString &path);

/// A picture for so many pixels of a screen or paper: an icon is drawn anew, a larger photo is made smaller, each once.
QImage sharp(const QImage &picture, const QSize &pixels);
