#include "sql/statement.h"

static bool belongsToWord(QChar c) {
    return c.isLetterOrNumber() || c == '_' || c == '$' || c == '.' || c == '@';
}

/// Where a quoted text ends that begins at `at`. A doubled quote is one of the text, and so is an escaped one.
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

/// Where a comment ends that begins at `at`; `at` itself when there is none.
static qsizetype endOfComment(QStringView text, qsizetype at) {
    const QStringView rest = text.sliced(at);
    if (rest.startsWith(u"/*")) {
        const qsizetype end = text.indexOf(u"*/", at + 2);
        return end < 0 ? text.size() : end + 2;
    }
    const bool line = rest[0] == '#' || (rest.startsWith(u"--") && (rest.size() == 2 || rest[2].isSpace()));
    if (!line) return at;
    const qsizetype end = text.indexOf(u'\n', at);
    return end < 0 ? text.size() : end + 1;
}

QList<Token> tokens(const QString &statement) {
    const QStringView text = statement;
    QList<Token> found;
    int depth = 0;
    for (qsizetype at = 0; at < text.size();) {
        const QChar c = text[at];
        if (c.isSpace()) { ++at; continue; }
        if (const qsizetype end = endOfComment(text, at); end > at) { at = end; continue; }

        qsizetype end = at + 1;
        Token::Kind kind = Token::Mark;
        if (c == '\'' || c == '"' || c == '`') {
            kind = Token::Quoted;
            end = endOfQuoted(text, at);
        } else if (belongsToWord(c)) {
            kind = Token::Word;
            while (end < text.size() && belongsToWord(text[end])) ++end;
        }
        if (c == ')') --depth;
        found.append({kind, text.sliced(at, end - at), at, depth});
        if (c == '(') ++depth;
        at = end;
    }
    return found;
}
