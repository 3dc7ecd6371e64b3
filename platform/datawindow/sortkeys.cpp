#include "datawindow/sortkeys.h"
#include <QCollator>
#include <array>

/// The place of a letter in Spanish order. Texts are compared by their letters first, then by accents, then by capitals.
struct Weight { unsigned char letter = 0, accent = 0, capital = 0; };

/// The weights of the characters up to U+00FF, asked of the collator itself.
static std::array<Weight, 256> weightsOfLetters() {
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
            const QString &before = characters[i - 1];
            const QString &now = characters[i];
            if (order.compare(before + "b", now + "a") < 0) weight = {static_cast<unsigned char>(weight.letter + 1), 1, 1};
            else if (order.compare(before + "á", now + "a") < 0) weight = {weight.letter, static_cast<unsigned char>(weight.accent + 1), 1};
            else ++weight.capital;
        }
        result[characters[i][0].unicode()] = weight;
    }
    return result;
}

std::optional<SpanishKey> SpanishKey::of(const QString &text) {
    static const std::array<Weight, 256> weights = weightsOfLetters();
    const size_t length = size_t(text.size());
    std::string whole(3 * length + 2, '\0');     // all letters, all accents, all capitals
    for (size_t i = 0; i < length; ++i) {
        const char16_t c = text[qsizetype(i)].unicode();
        const Weight weight = c < weights.size() ? weights[c] : Weight();
        if (!weight.letter) return {};
        whole[i] = char(weight.letter);
        whole[1 + length + i] = char(weight.accent);
        whole[2 + 2 * length + i] = char(weight.capital);
    }
    SpanishKey key;
    for (size_t i = 0; i < 8; ++i) key.start = key.start << 8 | (i < whole.size() ? static_cast<unsigned char>(whole[i]) : 0);
    key.rest = std::move(whole.erase(0, 8));
    return key;
}
