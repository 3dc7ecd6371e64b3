#include "values/mask_rules.h"
#include <QRegularExpression>

/// Texts of a certain shape: "aaaaaaaa", "####-####-##-##########". Marks between the places are shown and not stored.
class TextMask : public MaskRules {
public:
    explicit TextMask(const QString &m) : MaskRules(MaskKind::Text), mask(m) {
        for (QChar c : mask) if (isPlace(c)) positions += c;
    }

    QString show(const Value &value) const override { return laidOut(value.text()).text; }
    Value read(const QString &shown) const override { return stored(shown, int(shown.size())).text; }

    bool fits(const QString &shown) const override {
        const QString text = stored(shown, 0).text;
        return text.size() <= positions.size() && std::equal(text.begin(), text.end(), positions.begin(), suits);
    }

    Edited typed(const QString &text, int caret, int selected, QChar c) const override {
        Edited now = stored(text, caret);
        now.text.replace(now.caret, stored(text, caret + selected).caret - now.caret, c);
        now = laidOut(now.text, now.caret + 1);
        return fits(now.text) ? now : Edited{text, caret, false};
    }

    Edited erased(const QString &text, int caret, int selected, bool forward) const override {
        Edited now = stored(text, caret);
        int end = stored(text, caret + selected).caret;
        if (!selected && forward) ++end;
        if (!selected && !forward) --now.caret;
        if (now.caret < 0 || end > now.text.size()) return {text, caret, false};
        return laidOut(now.text.remove(now.caret, end - now.caret), now.caret);
    }

private:
    static bool isPlace(QChar c) { return c == '#' || c == '0' || c == 'x' || c == 'a' || c == '!'; }
    static bool suits(QChar c, QChar place) {
        if (place == 'a') return c.isLetterOrNumber();
        return place == 'x' || place == '!' ? c.isPrint() : c >= '0' && c <= '9';
    }

    /// The characters without the mask's marks, and how many of them stand before the caret.
    Edited stored(const QString &shown, int caret) const {
        Edited result;
        int at = 0;
        for (int i = 0; i < shown.size(); ++i) {
            while (at < mask.size() && !isPlace(mask[at]) && mask[at] != shown[i]) ++at;
            const bool literal = at < mask.size() && !isPlace(mask[at]);
            ++at;
            if (literal) continue;
            result.text += shown[i];
            result.caret += i < caret;
        }
        return result;
    }

    /// Fills in the mask as far as the text reaches; a text longer than the mask stays whole.
    Edited laidOut(const QString &text, int caret = 0) const {
        Edited result;
        int used = 0;
        for (QChar c : mask) {
            if (used == text.size() && (isPlace(c) || used < positions.size())) break;
            if (isPlace(c)) result.text += c == '!' ? text[used].toUpper() : text[used];
            else result.text += c;
            used += isPlace(c);
            if (used <= caret) result.caret = int(result.text.size());
        }
        result.text += text.mid(used);
        result.full = caret == positions.size();
        return result;
    }

    QString mask, positions;
};

/// A Spanish bank account of 20 digits. Statements and invoices give it as an IBAN, "ES91 2100 0418 4502 0005 1332": while that is being
/// typed it stands as it is, and its last digit leaves the account.
class AccountMask : public TextMask {
public:
    using TextMask::TextMask;

    QString show(const Value &value) const override { return TextMask::show(account(value.text())); }
    Value read(const QString &shown) const override { return isIban(shown) ? Value(account(shown)) : TextMask::read(shown); }
    bool fits(const QString &shown) const override { return isIban(shown) ? isWhole(shown) : TextMask::fits(shown); }
    bool holds(const QString &shown) const override {            // the digits of a foreign IBAN are no Spanish account
        static const QRegularExpression foreign("^\\s*(IBAN[\\s:]*)?(?!ES)[A-Z]{2}\\d{2}", QRegularExpression::CaseInsensitiveOption);
        return !shown.contains(foreign);
    }

    Edited typed(const QString &text, int caret, int selected, QChar c) const override {
        const QString now = QString(text).replace(caret, selected, c);
        if (!isIban(now)) return TextMask::typed(text, caret, selected, c);
        if (!isWhole(now)) return {now, caret + 1};
        const QString shown = show(now);
        return {shown, int(shown.size()), true, true};
    }
    Edited erased(const QString &text, int caret, int selected, bool forward) const override {
        if (!isIban(text)) return TextMask::erased(text, caret, selected, forward);
        const int from = selected || forward ? caret : caret - 1;
        if (from < 0 || from >= text.size()) return {text, caret, false};
        return {QString(text).remove(from, std::max(1, selected)), from};
    }

private:
    static constexpr int digits = 20;
    static QString bare(QString text) { return text.remove(' ').remove('-').toUpper(); }
    /// Whether this is an IBAN, or its beginning.
    static bool isIban(const QString &text) {
        static const QRegularExpression iban("^E(S\\d{0,22})?$");
        return bare(text).contains(iban);
    }
    static bool isWhole(const QString &text) { return isIban(text) && bare(text).size() == digits + 4; }
    /// The account in a whole IBAN; any other text stays as it is.
    static QString account(const QString &text) { return isWhole(text) ? bare(text).right(digits) : text; }
};

MaskRulesPointer textMask(const QString &mask) {
    if (mask == "####-####-##-##########") return std::make_shared<AccountMask>(mask);
    return std::make_shared<TextMask>(mask);
}
