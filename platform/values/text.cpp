/*
 * Reads numbers as people type them and changes the case of texts. toDecimal(), toLong() and
 * isNumber() all rest on parsed(), whose null tells a text that is no number from a real 0.
 * upper() and lower() look letters up in tables built at their first call, and go to Qt when a
 * character is outside them.
 */
#include "values/text.h"
#include <array>
#include <QVarLengthArray>

/// A typed number, or null when the text is none.
static Decimal parsed(const QString &text) {
    // Decides what a point means: "1.234,5" is 1234.5, but "12.5" is 12.5. A second decimal mark
    // makes the text no number, as in "1,234.5" or "1.234.567".
    const bool comma = text.contains(',');
    QStringView number = QStringView(text).trimmed();
    if (number.endsWith(u'€')) number = number.chopped(1).trimmed();
    QVarLengthArray<char, 64> digits;                            // with a point as decimal mark
    bool any = false, fraction = false;
    for (QChar c : number) {
        if (c >= '0' && c <= '9') any = true;
        else if (c == '.' && comma && !fraction) continue;       // a thousands mark
        else if ((c == ',' || c == '.') && !fraction) { fraction = true; c = '.'; }
        else if (!((c == '-' || c == '+') && digits.isEmpty())) return null;
        digits.append(c.toLatin1());
    }
    digits.append('\0');
    // Without a digit, as in "" or "-", there is no number.
    return any ? Decimal(digits.constData()) : Decimal(null);
}

Decimal toDecimal(const QString &text) { return parsed(text).orZero(); }
long toLong(const QString &text) { return toDecimal(text).toLong(); }
bool isNumber(const QString &text) { return !parsed(text).isNull(); }

/// The changed form of each character up to U+00FF. ß alone becomes two letters, and is left to the toolkit like all others.
template <class Change> static std::array<QChar, 256> table(Change change) {
    std::array<QChar, 256> result;
    for (char16_t c = 0; c < 256; ++c) result[c] = change(QChar(c));
    return result;
}

static bool change(QString &text, const std::array<QChar, 256> &to) {
    // Checked in full before anything changes, so the caller still has the original text for Qt.
    // It also keeps the index below 256.
    if (std::any_of(text.cbegin(), text.cend(), [](QChar c) { return c.unicode() > 0xff || c == u'ß'; })) return false;
    for (QChar &c : text) c = to[c.unicode()];
    return true;
}

QString upper(QString text) {
    static const auto capitals = table([](QChar c) { return c.toUpper(); });
    return change(text, capitals) ? text : text.toUpper();
}

QString lower(QString text) {
    static const auto smalls = table([](QChar c) { return c.toLower(); });
    return change(text, smalls) ? text : text.toLower();
}

QString wordcap(const QString &text) {
    QString result = lower(text);
    bool start = true;
    for (QChar &c : result) {
        if (start) c = c.toUpper();
        // An apostrophe does not begin a new word, a hyphen does: "o'clock" becomes "O'clock",
        // "north-east" becomes "North-East".
        start = !c.isLetterOrNumber() && c != '\'';
    }
    return result;
}

Value fullname(const Value &surname1, const Value &surname2, const Value &name) {
    const auto join = [](const QString &a, const char *between, const QString &b) {
        // The separator needs both sides: without a second surname the result is "Surname1, Name".
        return a.isEmpty() || b.isEmpty() ? a + b : a + between + b;
    };
    return join(join(surname1.text(), " ", surname2.text()), ", ", name.text());
}
