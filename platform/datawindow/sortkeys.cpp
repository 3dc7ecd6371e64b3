#include "datawindow/sortkeys.h"
#include <QCollator>
#include <array>

/// What counts first in a text is the letters, then their accents, then capitals.
struct Weight { unsigned char letter = 0, accent = 0, capital = 0; };

/// The weights of the characters up to U+00FF, asked of the collator itself.
static std::array<Weight, 256> weights() {
    QStringList characters;
    for (char16_t c = ' '; c <= '~'; ++c) characters += QChar(c);
    for (QChar c : QStringLiteral(u"áàâäãéèêëíìîïóòôöõúùûüçñ")) characters << c << c.toUpper();
    for (QChar c : QStringLiteral(u"ªº°¡¿«»·")) characters += c;

    const QCollator order(QLocale(QLocale::Spanish, QLocale::Spain));
    std::sort(characters.begin(), characters.end(), order);
    std::array<Weight, 256> result;
    Weight weight {1, 1, 1};
    for (qsizetype i = 0; i < characters.size(); ++i) {
        if (i > 0) {
            // A difference that a later letter can't outweigh is one of letters, and so on.
            const QString &before = characters[i - 1], &now = characters[i];
            if (order.compare(before + "b", now + "a") < 0) weight = {static_cast<unsigned char>(weight.letter + 1), 1, 1};
            else if (order.compare(before + "á", now + "a") < 0) weight = {weight.letter, static_cast<unsigned char>(weight.accent + 1), 1};
            else ++weight.capital;
        }
        result[characters[i][0].unicode()] = weight;
    }
    return result;
}

bool addSpanishKey(std::string_view text, std::string &keys) {
    static const std::array<Weight, 256> weight = weights();
    const size_t begin = keys.size();
    std::string accents, capitals;
    bool anyAccent = false, anyCapital = false;
    for (size_t i = 0; i < text.size(); ++i) {
        unsigned c = static_cast<unsigned char>(text[i]);
        if (c >= 0x80) {                         // two bytes up to U+00FF
            c = (c == 0xc2 || c == 0xc3) && i + 1 < text.size() ? (c & 3) << 6 | (static_cast<unsigned char>(text[++i]) & 0x3f) : 0;
        }
        const Weight w = weight[c];
        if (!w.letter) {
            keys.resize(begin);
            return false;
        }
        keys += char(w.letter);
        accents += char(w.accent);
        capitals += char(w.capital);
        anyAccent |= w.accent > 1;
        anyCapital |= w.capital > 1;
    }
    // Texts without accents come first among those of the same letters, so their part may be missing.
    if (anyAccent || anyCapital) keys += '\0';
    if (anyAccent) keys += accents;
    if (anyCapital) (keys += '\0') += capitals;
    return true;
}
