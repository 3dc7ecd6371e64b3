#pragma once
#include <QMap>
#include <QSet>
#include <QStringList>

// What the mouse writes into a query. Capitals, quoted texts and line breaks stay as the user has them.

/// A table's columns, and those of them that are its key.
struct Tabla { QSet<QString> columnas; QStringList clave; };
using Tablas = QMap<QString, Tabla>;

/// A field joins those behind SELECT, or takes the place of the star. One that is there already, and a query without FROM, change nothing.
QString f_add_campo(const QString &pl_sql, const QString &pl_campo);

/// The field's table joins those behind FROM, over others where it has to. "" when nothing leads there.
QString f_add_tabla(const QString &pl_sql, const QString &tabla, const Tablas &tablas);

/// Quoted days in the user's way, '31/12/2026', as the database reads them.
QString f_fechas(const QString &pl_sql);

/// With sums among the fields, the others say for what there is one: they stand behind GROUP BY.
QString f_agrupar(const QString &pl_sql);
QString f_grupos(const QString &pl_sql);         ///< what stands there; "" without one

/// Which columns of the result count goods, where others are prices and amounts. `columnas` are their names there.
QList<bool> f_cantidades(const QString &pl_sql, const QStringList &columnas);
