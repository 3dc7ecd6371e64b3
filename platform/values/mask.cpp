/*
 * Turns the text of a mask into a rules object and lets Mask hand its work to it. remembered()
 * looks the rules up by mask and kind, and compiled() builds them on first use, either as
 * PlainRules or through the makers for numbers, moments and texts. Masks with the same text and
 * kind share one object, so rules must not keep anything about a single text box.
 */
#include "values/mask_rules.h"
#include "values/text.h"
#include <QHash>
#include <QRegularExpression>

/// Rules without a mask, or for "[general]" with some text round it: each value in its own plain form.
class PlainRules : public MaskRules {
public:
    PlainRules(const QString &mask, MaskKind k) : MaskRules(k) {
        const int at = int(mask.indexOf("[general]", 0, Qt::CaseInsensitive));
        // The 9 is the length of "[general]": "[general] kg" leaves nothing before and " kg"
        // after.
        if (at >= 0) before = mask.left(at), after = mask.mid(at + 9);
    }

    QString show(const Value &value) const override {
        // A null shows nothing at all, not even the text round the value.
        if (value.isNull()) return QString("");
        const QString text = value.text();
        return before + (value.isNumber() ? QString(text).replace('.', ',') : text) + after;
    }

    Value read(const QString &shown) const override {
        if (kind == MaskKind::Number || kind == MaskKind::Decimal) return toDecimal(shown);
        return shown;
    }

    bool fits(const QString &shown) const override {
        return kind == MaskKind::None || kind == MaskKind::Text || shown.trimmed().isEmpty() || isNumber(shown);
    }

    Edited typed(const QString &text, int caret, int selected, QChar character) const override {
        return {QString(text).replace(caret, selected, character), caret + 1};
    }

    Edited erased(const QString &text, int caret, int selected, bool forward) const override {
        if (selected) return {QString(text).remove(caret, selected), caret};
        // Without a selection, Delete takes the character behind the caret and Backspace the one
        // before it. At either end of the text there is none, and the key is refused.
        const int at = forward ? caret : caret - 1;
        if (at < 0 || at >= text.size()) return {text, caret, false};
        return {QString(text).remove(at, 1), at};
    }

private:
    QString before, after;
};

static MaskKind kindOf(const QString &mask) {
    // "mm" is missing from both patterns because it stands for months and minutes alike and
    // decides nothing.
    static const QRegularExpression digitsApart("[#0][^#0,.;]+[#0]"), date("dd|yy"), time("hh|ss"), letters("[xa!]");
    if (mask.contains('#') || mask.contains('0')) {
        // Only the part for positive numbers is looked at, so text in the later parts can't turn
        // an amount into a text.
        if (mask.section(';', 0, 0).contains(digitsApart)) return MaskKind::Text;      // "####-####": an account, not a number
        return mask.contains('.') ? MaskKind::Decimal : MaskKind::Number;
    }
    if (mask.contains(date)) return mask.contains(time) ? MaskKind::DateTime : MaskKind::Date;
    if (mask.contains(time)) return MaskKind::Time;
    return mask.contains(letters) ? MaskKind::Text : MaskKind::None;
}

static MaskRulesPointer compiled(QString mask, MaskKind kind) {
    // The short names are written out before the kind is derived, so "[date] [time]" becomes
    // "dd/mm/yyyy hh:mm:ss" and kindOf finds a DateTime.
    mask.replace("[shortdate]", "dd/mm/yyyy", Qt::CaseInsensitive);
    mask.replace("[date]", "dd/mm/yyyy", Qt::CaseInsensitive);
    mask.replace("[time]", "hh:mm:ss", Qt::CaseInsensitive);
    const bool plain = mask.trimmed().isEmpty() || mask.contains("[general]", Qt::CaseInsensitive);
    if (plain && kind == MaskKind::Date) mask = "dd/mm/yyyy";
    else if (plain && kind == MaskKind::Time) mask = "hh:mm:ss";
    else if (plain && kind == MaskKind::DateTime) mask = "dd/mm/yyyy hh:mm:ss";
    else if (plain) return std::make_shared<PlainRules>(mask, kind);

    // A kind given by the caller wins; the mask is asked only when there is none.
    if (kind == MaskKind::None) kind = kindOf(mask);
    switch (kind) {
        case MaskKind::Number: case MaskKind::Decimal: return numberMask(mask, kind);
        case MaskKind::Date: case MaskKind::Time: case MaskKind::DateTime: return momentMask(mask, kind);
        case MaskKind::Text: return textMask(mask);
        case MaskKind::None: break;
    }
    return std::make_shared<PlainRules>(mask, kind);
}

static const MaskRulesPointer &remembered(const QString &mask, MaskKind kind) {
    static QHash<std::pair<QString, int>, MaskRulesPointer> known;
    // The kind belongs to the key, since an empty mask means other rules for a Date than for a
    // Number. The reference holds only until another entry is added: callers copy the pointer or
    // use it at once, and compiled() must not come back here.
    MaskRulesPointer &rules = known[{mask, int(kind)}];
    if (!rules) rules = compiled(mask, kind);
    return rules;
}

Mask::Mask(const QString &text, MaskKind kind) : mask(text), rules(remembered(text, kind)) {}

QString Mask::show(const Value &value) const { return rules->show(value); }
Value Mask::read(const QString &shown) const { return rules->read(shown); }
bool Mask::fits(const QString &shown) const { return rules->fits(shown); }
QString Mask::field(const QString &text) const { return rules->field(text); }
MaskKind Mask::kind() const { return rules->kind; }
int Mask::places() const { return rules->places; }

Edited Mask::typed(const QString &text, int caret, int selected, QChar character) const {
    return rules->typed(text, caret, selected, character);
}
Edited Mask::erased(const QString &text, int caret, int selected, bool forward) const {
    return rules->erased(text, caret, selected, forward);
}

Edited Mask::pasted(const QString &text, int caret, int selected, const QString &copied) const {
    // True when the paste replaces everything: all is selected, or the box shows just its empty
    // field. Only then is the clipboard treated as a whole value; otherwise it goes in character
    // by character.
    const bool nothingElse = selected == text.size() || text == field(QString(""));
    const QString clipboard = nothingElse ? copied.trimmed() : copied;           // a code is often copied with a blank beside it
    if (nothingElse && !rules->holds(clipboard)) return {text, caret, false};
    if (nothingElse && fits(clipboard)) {
        const QString whole = field(clipboard);
        return {whole, int(whole.size())};
    }
    // Starts as not accepted, so a paste of which no character fits reports that nothing changed.
    Edited now {text, caret, false};
    const bool words = std::any_of(clipboard.begin(), clipboard.end(), [](QChar c) { return c.isLetter(); });
    if (words && kind() != MaskKind::Text && kind() != MaskKind::None) return now;         // digits in a word are no amount, and no date
    for (QChar c : clipboard) {
        const Edited next = typed(now.text, now.caret, selected, c);
        // Characters that the mask refuses are skipped, and the rest still goes in.
        if (!next.accepted) continue;
        now = next;
        // The first accepted character has replaced the selection; with the old length, the next
        // one would overwrite text behind the caret.
        selected = 0;
    }
    if (nothingElse && !read(now.text).isNull()) now.text = field(now.text);               // "010226" is of this century
    return now;
}

QString shown(const Value &value, const QString &mask) { return remembered(mask, MaskKind::None)->show(value); }
