#include "sql/statement.h"
#include <QHash>

static bool belongsToWord(QChar c) {
    return c.isLetterOrNumber() || c == '_' || c == '$' || c == '.' || c == '@';
}

/// The end of the quoted text that begins at `at`. A doubled quote is one of the text, and so is an escaped one.
static qsizetype endOfQuoted(QStringView text, qsizetype at) {
    const QChar quote = text[at];
    for (qsizetype i = at + 1; i < text.size(); ++i) {
        if (text[i] == '\\' && quote != '`') ++i;
        else if (text[i] == quote) {
            if (i + 1 >= text.size() || text[i + 1] != quote) return i + 1;
            ++i;
        }
    }
    return text.size();
}

/// The end of the comment that begins at `at`; `at` itself when there is none.
static qsizetype endOfComment(QStringView text, qsizetype at) {
    const QStringView rest = text.sliced(at);
    if (rest.startsWith(u"/*")) {
        const qsizetype end = text.indexOf(u"*/", at + 2);
        return end < 0 ? text.size() : end + 2;
    }
    // -- begins a comment only before a blank, as for the server
    const bool line = rest[0] == '#' || (rest.startsWith(u"--") && (rest.size() == 2 || rest[2] <= u' ' || rest[2] == u'\x7f'));
    if (!line) return at;
    const qsizetype end = text.indexOf(u'\n', at);
    return end < 0 ? text.size() : end + 1;
}

/// The first token from `at` on; an empty one at the end.
static Token tokenFrom(QStringView text, qsizetype at) {
    while (at < text.size()) {
        if (text[at].isSpace()) ++at;
        else if (const qsizetype end = endOfComment(text, at); end > at) at = end;
        else break;
    }
    if (at >= text.size()) return {Token::Mark, {}, text.size(), 0};
    const QChar c = text[at];
    if (c == '\'' || c == '"' || c == '`') return {Token::Quoted, text.sliced(at, endOfQuoted(text, at) - at), at, 0};
    if (!belongsToWord(c)) return {Token::Mark, text.sliced(at, 1), at, 0};
    qsizetype end = at + 1;
    while (end < text.size() && belongsToWord(text[end])) ++end;
    return {Token::Word, text.sliced(at, end - at), at, 0};
}

Token firstWord(const QString &statement) { return tokenFrom(statement, 0); }

QList<Token> tokens(const QString &statement) {
    QList<Token> found;
    int depth = 0;
    for (Token token = tokenFrom(statement, 0); !token.text.isEmpty(); token = tokenFrom(statement, token.end())) {
        if (token.is(")")) --depth;
        token.depth = depth;
        if (token.is("(")) ++depth;
        found.append(token);
    }
    return found;
}

static QHash<QString, QString> &enlisted() {
    static QHash<QString, QString> sql;
    return sql;
}

SqlNames::SqlNames(std::initializer_list<std::pair<const char *, Value>> names) {
    for (const auto &[name, sql] : names) enlisted()[name] = sql.text();
}

QString inQuotes(QString text) { return '\'' + text.replace('\\', "\\\\").replace('\'', "''") + '\''; }

QString spelledOut(const QString &statement) {
    if (!statement.contains('{')) return statement;
    QString whole;
    qsizetype copied = 0;
    const QList<Token> all = tokens(statement);
    for (qsizetype i = 2; i < all.size(); ++i) {
        const Token &open = all[i - 2], &close = all[i];
        const auto sql = enlisted().constFind(all[i - 1].text.toString());
        if (!open.is("{") || !close.is("}") || sql == enlisted().constEnd()) continue;
        whole += statement.mid(copied, open.at - copied) + *sql;
        copied = close.end();
    }
    return whole + statement.mid(copied);
}
