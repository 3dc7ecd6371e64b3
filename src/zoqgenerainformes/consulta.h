#pragma once
#include <QMap>
#include <QSet>
#include <QStringList>

// Changes to a query that is written with the mouse. Capitals, quoted texts and line breaks stay as the user has them.

/// The columns of a table, and those of its key.
struct Tabla { QSet<QString> columnas; QStringList clave; };
using Tablas = QMap<QString, Tabla>;

/// Adds a field behind SELECT, or in place of the star. Nothing changes when it is there already, or when the query has no FROM.
QString f_add_campo(const QString &pl_sql, const QString &pl_campo);

/// Adds a table behind FROM, joined over others where it has to be. "" when nothing leads there.
QString f_add_tabla(const QString &pl_sql, const QString &tabla, const Tablas &tablas);

/// Turns quoted days of the user, '31/12/2026', into dates that the database reads.
QString f_fechas(const QString &pl_sql);

/// Adds GROUP BY where fields are summed: all others stand behind it.
QString f_agrupar(const QString &pl_sql);
QString f_grupos(const QString &pl_sql);         ///< what stands behind its GROUP BY; "" without one

/// Tells which columns of the result count goods; the others are prices, amounts and texts. `columnas` are their names in the result.
QList<bool> f_cantidades(const QString &pl_sql, const QStringList &columnas);
