#pragma once
#include <QImage>

/// A picture by its stored name, "recursos\x.gif"; null where there is none or it can't be read. Every caller gets the same image as long as
/// the file stays as it is, so that a sheet of labels holds its logo once.
QImage picture(const QString &name);
