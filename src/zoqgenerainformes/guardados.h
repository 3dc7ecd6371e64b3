#pragma once
#include "zoqkernel/texto_numerado.h"
#include <QStringList>

inline constexpr int NO_ESCRITO = numeroDe(13416, "No se ha podido escribir el archivo %1.");

/// Queries or reports kept by name in informes.ini, in the order in which they came. `indice` is the section that counts and lists the
/// names; each name has a section of its own, where `clave` is what was kept. Queries and reports share the file, and those of one name
/// their section.
struct Guardados {
    QString fichero, indice, clave;

    QStringList f_nombres() const;
    QString f_leer(const QString &nombre) const;                 ///< "" for an unknown name
    bool f_puede_llamarse(const QString &nombre) const;          ///< false for an empty name, and for those of the sections that count
    bool f_guardar(const QString &nombre, const QString &valor) const;           ///< false when the file can't be written
};
