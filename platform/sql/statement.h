#pragma once
#include "values/value.h"
#include <QList>
#include <QStringView>

/// A piece of a statement: a word ("clientes.cli_pk", "12.5"), a quoted text or name, or a single mark. Comments and blanks are left out.
struct Token {
    enum Kind : char { Word, Quoted, Mark } kind;
    QStringView text;
    qsizetype at;                                ///< its place in the statement
    int depth;                                   ///< brackets open around it
    qsizetype end() const { return at + text.size(); }
    bool is(const char *word) const { return kind != Quoted && text.compare(QLatin1String(word), Qt::CaseInsensitive) == 0; }
};

/// The tokens of a statement. Their texts are views of it, so it has to outlive them.
QList<Token> tokens(const QString &statement);
Token firstWord(const QString &statement);
QList<Token> tokens(QString &&statement) = delete;

/// What statements mean by a name in braces, `WHERE {es_venta}`. In the source that knows it:
/// static const SqlNames names {{"es_venta", ES_VENTA}, {"gasto", GASTO}};
struct SqlNames { SqlNames(std::initializer_list<std::pair<const char *, Value>> names); };
/// A text as it stands in a statement, for SqlNames. Others bind theirs.
QString inQuotes(QString text);
/// The statement with everything in the place of its name. Other braces, and those in quoted texts, stay as they are.
QString spelledOut(const QString &statement);
