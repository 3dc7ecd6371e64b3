#pragma once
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
