/*
 * Turns the text of a layout into a tree of LayoutText in one pass from front to back, and looks
 * up entries of that tree by name. The reading methods share one position and one line count, so
 * each leaves the position just behind what it took. Brackets within brackets are followed by
 * items() and readValue() calling each other. Text that ends too early, or is nested too deep,
 * ends the whole reading with a LayoutError.
 */
#include "datawindow/layouttext.h"
#include "datawindow/layout.h"

// Of several items with the same name the first one wins. The pointer leads into items, so it
// holds only as long as that list is unchanged.
const LayoutText *LayoutText::find(QAnyStringView key) const {
    for (const LayoutText &item : items)
        if (QAnyStringView::compare(item.name, key, Qt::CaseInsensitive) == 0) return &item;
    return nullptr;
}

QString LayoutText::get(QAnyStringView key, const QString &otherwise) const {
    // A key whose value is in brackets is found too, and gives its empty text rather than
    // otherwise.
    const LayoutText *item = find(key);
    return item ? item->text : otherwise;
}

namespace {

class Reader {
public:
    Reader(const QString &layout, const QString &path) : text(layout), file(path) {}

    QList<LayoutText> elements() {
        QList<LayoutText> all;
        while (skipBlanks(), at < text.size()) {
            LayoutText element {.name = word(), .line = line};
            skipBlanks();
            if (peek() == '(') {
                element.items = items();
                all << element;
            } else if (element.line == line) {
                // Only while the word's own line goes on. Once skipBlanks() has crossed a newline,
                // the position is already on the next line, which may begin an element.
                const qsizetype end = text.indexOf('\n', at);
                at = end < 0 ? text.size() : end;
            }
        }
        return all;
    }

private:
    const QString &text, &file;
    qsizetype at = 0;
    int line = 1;
    int opened = 0;                              // depth of the brackets

    QChar peek() const { return at < text.size() ? text[at] : QChar(); }
    void skipBlanks() {
        for (; at < text.size() && (text[at].isSpace() || text[at] == ','); at++) line += text[at] == '\n';
    }
    [[noreturn]] void fail(const QString &expected, int from) const {
        throw LayoutError(QString("%1:%2: %3 expected").arg(file).arg(from).arg(expected).toStdString());
    }

    // Moves on by at least one character, without which the loops in elements() and items() could
    // stand still on a stray mark.
    QString word() {
        const qsizetype start = at;
        while (at < text.size() && !text[at].isSpace() && !QStringView(u"()=,\"").contains(text[at])) at++;
        if (at == start) at++;                   // a mark that belongs nowhere is passed over
        return text.mid(start, at - start);
    }

    QString quotedText() {
        const int from = line;
        QString result("");
        for (at++; peek() != '"'; at++) {
            // At the end of the text peek() gives a null character, which is no quote, so the loop
            // is entered once more and fails here, naming the line of the opening quote.
            if (at >= text.size()) fail("closing \"", from);
            QChar c = text[at];
            // A tilde takes the next character as it is, so ~" doesn't end the text and ~~ gives
            // one tilde.
            if (c == '~' && at + 1 < text.size()) {
                c = text[++at];
                if (c == 't') c = '\t';
                else if (c == 'n') c = '\n';
                else if (c == 'r') c = '\r';
            }
            line += text[at] == '\n';
            result += c;
        }
        at++;
        return result;
    }

    /// An unquoted word, with its own brackets as in char(20) or if(a = 1, 2, 3).
    QString bareText() {
        const qsizetype start = at;
        const int from = line;
        int depth = 0;
        for (; at < text.size(); at++) {
            const QChar c = text[at];
            // In "a=char(20))" the first ")" brings depth back to 0, and the second is left for
            // items() to close its list.
            if (!depth && (c.isSpace() || c == ',' || c == ')')) break;
            if (c == '(') ++depth;
            if (c == ')') --depth;
            line += c == '\n';
        }
        if (depth) fail("\")\"", from);
        return text.mid(start, at - start);
    }

    void readValue(LayoutText &item) {
        if (peek() == '"') item.text = quotedText();
        else if (peek() == '(') item.items = items();
        else item.text = bareText();
    }

    QList<LayoutText> items() {
        QList<LayoutText> all;
        const int from = line;
        if (++opened > 100) fail("less in one another", from);    // a limit, since the stack has an end
        for (at++;;) {
            skipBlanks();
            if (at >= text.size()) fail("\")\"", from);
            if (peek() == ')') break;
            LayoutText item {.line = line};
            if (peek() != '"' && peek() != '(') {
                item.name = word();
                skipBlanks();
                if (peek() != '=') {             // a word by itself, as the type in ("pl_venta", string)
                    item.text = item.name;
                    all << item;
                    continue;
                }
                at++;
                skipBlanks();
            }
            readValue(item);
            all << item;
        }
        --opened;
        at++;
        return all;
    }
};

}

QList<LayoutText> LayoutText::read(const QString &text, const QString &file) { return Reader(text, file).elements(); }
