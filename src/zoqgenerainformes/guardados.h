#pragma once
#include "zoqkernel/mensaje.h"
#include <QStringList>

inline constexpr int NO_ESCRITO = mensaje(13416, "No se ha podido escribir el archivo %1.");

/// Names under which something is kept in informes.ini, in the order in which they came. `indice` is the section that counts and lists
/// them; each has a section of its own, where `clave` is what was kept. Queries and reports share the file, and those of one name their
/// section.
struct Guardados {
    QString fichero, indice, clave;

    QStringList f_nombres() const;
    QString f_leer(const QString &nombre) const;                 ///< "" for one that isn't there
    bool f_puede_llamarse(const QString &nombre) const;          ///< the sections that count have their names for themselves
    bool f_guardar(const QString &nombre, const QString &valor) const;           ///< false when the file can't be written
};
