/*
 * Goes through a typed statement token by token and answers with what bars it, or with an empty
 * text. The first word must open a reading statement; then each token is held against barred
 * words, pairs, functions and unseen names. The tokenizer drops comments, so the gaps between
 * tokens are searched for them separately.
 */
#include "sql/question.h"
#include "sql/statement.h"
#include <QRegularExpression>

/// Whether a comment holds code that the server runs: for everybody else it is a comment.
static bool holdsHiddenCode(QStringView comments) {
    return comments.contains(u"/*!") || comments.contains(u"/*M!", Qt::CaseInsensitive);
}

/// Whether a word begins with a number: "1.5FOR" is a number and a word to the server.
static bool isNumberWithWord(const QString &word) {
    // The tokenizer keeps 1.5FOR as one word, so the test for pairs would miss its FOR. 1e5 alone
    // doesn't match, since the possessive e\d++ gives nothing back; 1.5e passes as the front of
    // 1.5e-3, which is cut at the minus.
    static const QRegularExpression both(R"(^(\d+\.\d*+|\.\d++|\d+(?=e\d))(e\d++)?+(?!e$)[^\d.])",
                                         QRegularExpression::CaseInsensitiveOption);
    return both.match(word).hasMatch();
}

/// The parts of a name, without their quotes: "tienda.articulos" has two. None for a quoted text.
static QStringList partsOf(const Token &token) {
    const QString text = token.text.toString();
    // A dot inside backticks belongs to the name and doesn't split it.
    if (token.kind == Token::Quoted) return text.startsWith('`') ? QStringList(text.mid(1, text.size() - 2)) : QStringList();
    return text.split('.', Qt::SkipEmptyParts);
}

static bool isOneOf(const QString &word, const QStringList &words) { return words.contains(word, Qt::CaseInsensitive); }

static bool begins(const QList<Token> &words) {
    static const QStringList lists {"tables", "columns", "fields", "index", "indexes", "keys"};
    const QString first = words[0].text.toString();
    if (!isOneOf(first, {"show"})) return isOneOf(first, {"select", "with", "(", "desc", "describe"});
    // SHOW FULL COLUMNS has its object at 2, SHOW TABLES at 1; a lone SHOW fails the test of the
    // size.
    const qsizetype what = words.value(1).is("full") ? 2 : 1;
    return what < words.size() && isOneOf(words[what].text.toString(), lists);
}

QString forbiddenIn(const QString &statement, const QStringList &unseen) {
    static const QStringList functions {"get_lock", "release_lock", "release_all_locks", "sleep", "benchmark", "load_file",
                                        "master_pos_wait", "master_gtid_wait", "nextval", "setval"};
    static const std::pair<const char *, const char *> pairs[] {{"for", "update"}, {"lock", "in"}, {"next", "value"},
                                                                {"previous", "value"}};
    const QList<Token> words = tokens(statement);
    if (words.isEmpty()) return "";
    if (!begins(words)) return words[0].text.toString();
    qsizetype read = 0;
    for (qsizetype i = 0; i < words.size(); ++i) {
        const Token &word = words[i];
        const Token next = words.value(i + 1, {Token::Mark, {}, 0, 0});
        const QString text = word.text.toString();
        if (holdsHiddenCode(QStringView(statement).sliced(read, word.at - read))) return "/*!";
        read = word.end();
        // A closing semicolon passes, because next is then the empty mark.
        if (word.is("into") || (word.is(";") && !next.text.isEmpty())) return text;
        if (word.kind == Token::Word && isNumberWithWord(text)) return text;
        for (const auto &[one, other] : pairs) if (word.is(one) && next.is(other)) return text + ' ' + next.text.toString();
        const QStringList parts = partsOf(word);
        // Without a bracket behind it, sleep may be a column and passes.
        if (next.is("(") && !parts.isEmpty() && isOneOf(parts.last(), functions)) return parts.last();
        for (const QString &part : parts) if (isOneOf(part, unseen)) return part;
    }
    // What follows the last token lies in no gap that the loop has looked at.
    return holdsHiddenCode(QStringView(statement).sliced(read)) ? "/*!" : "";
}
