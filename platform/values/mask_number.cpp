/*
 * Shows numbers by masks and lets them be edited while they stay grouped and filled up. The mask
 * is split at ";" and each part parsed once into a NumberPart. An edit makes a round trip: Typing
 * strips the shown text to its digits and counts the caret in them, typed() or erased() changes
 * these, and edited() lays them out again and carries the caret back. Editing uses the first part;
 * the others serve show().
 */
#include "values/mask_rules.h"
#include "values/text.h"
#include <QRegularExpression>

static bool isDigit(QChar c) { return c >= '0' && c <= '9'; }

/// The mask for one case of numbers (the parts between ";"), such as "+###,##0.00 €".
struct NumberPart {
    QString before, sign, after;                 // text round the digits, as written
    int digits = 0, leastDigits = 0;             // in front of the decimal mark
    int places = 0, leastPlaces = 0;             // behind it
    bool thousands = false;

    explicit NumberPart(const QString &mask) {
        auto isPlace = [&](int at) { return mask[at] == '#' || mask[at] == '0'; };
        int first = 0, end = int(mask.size());
        while (first < end && !isPlace(first)) ++first;
        while (first < end && !isPlace(end - 1)) --end;
        if (first < end && first > 0 && mask[first - 1] == '.') --first;       // ".00"
        before = mask.left(first);
        after = mask.mid(end);
        // The sign is kept apart from the text so that a minus can take its place: a mask with "+"
        // shows +5 but -5.
        if (before.endsWith('+') || before.endsWith('-')) { sign = before.right(1); before.chop(1); }

        bool fraction = false;
        // In front of the mark, each place from the first 0 on must be filled, so "#0##" needs
        // three digits. Behind it the last 0 decides, so ".0#0" needs three as well.
        for (int at = first; at < end; ++at) {
            const bool always = mask[at] == '0';
            if (mask[at] == '.') fraction = true;
            else if (mask[at] == ',') thousands = true;
            else if (!isPlace(at)) continue;
            else if (fraction) { ++places; if (always) leastPlaces = places; }
            else { ++digits; if (always || leastDigits) ++leastDigits; }
        }
    }

    /// Fills and groups "1234,5" as the mask says. The caret counts characters of the number and ends up at its place in the result.
    QString laidOut(QString number, const QString &writtenSign, int &caret) const {
        // A part without places, such as a word to show for zero or null, gives just its text.
        if (!digits && !places) return before + writtenSign + after;
        int mark = int(number.indexOf(','));
        if (mark < 0) mark = int(number.size());
        if (leastPlaces) {
            if (mark == number.size()) number += ',';
            number = number.leftJustified(mark + 1 + leastPlaces, '0');
        }
        // A zero put in front moves both the decimal mark and the caret one to the right.
        for (; mark < leastDigits; ++mark, ++caret) number.prepend('0');
        if (thousands) {
            // Going from right to left, a new point does not shift the places still to come:
            // "1234567" gets one at 4, then at 1. A caret exactly at such a place stays in front
            // of the point.
            for (int at = mark - 3; at > 0; at -= 3) {
                number.insert(at, '.');
                if (caret > at) ++caret;
            }
        }
        caret += int(before.size() + writtenSign.size());
        return before + writtenSign + number + after;
    }
};

class NumberMask : public MaskRules {
public:
    // The base class is initialised before the members, so p[0] is read before p is moved away.
    NumberMask(std::vector<NumberPart> p, MaskKind k) : MaskRules(k, p[0].places), parts(std::move(p)) {}

    QString show(const Value &value) const override {
        if (value.isNull()) return parts.size() > 3 ? laidOut(parts[3], 0) : QString("");
        if (value.isText() && !isNumber(value.text())) return value.text();
        // Rounding comes before the choice of part: with two places -0.001 is zero, and shows no
        // minus of its own.
        const Decimal number = value.number().round(part.places);
        // The number is passed as positive, so a minus appears just where this part's mask has
        // one.
        if (number.sign() < 0 && parts.size() > 1) return laidOut(parts[1], -number);
        if (number.sign() == 0 && parts.size() > 2) return laidOut(parts[2], 0);
        return laidOut(part, number);
    }

    // An empty box reads as 0, not as null.
    Value read(const QString &shown) const override { return toDecimal(bare(shown)).round(part.places); }
    bool fits(const QString &shown) const override {
        const QString number = bare(shown).trimmed();
        return number.isEmpty() || number == "-" || isNumber(number);
    }

    bool holds(const QString &shown) const override {
        const Decimal whole = read(shown).number().abs().truncate(0);
        // Zero passes separately, because its one digit would be too many for a mask like ".00".
        return whole == 0 || whole.toString().size() <= part.digits;
    }

    Edited typed(const QString &text, int caret, int selected, QChar c) const override {
        Typing now(part, text, caret, selected);
        now.dropSelection();
        const int mark = now.mark();
        // In front of the mark digits are inserted while there is room; behind it they overwrite,
        // since the places there are already filled. In "###,##0.00", a 5 typed behind the 4 of
        // "1.234,50" gives "12.345,50".
        if (isDigit(c) && now.caret <= mark && mark < part.digits) now.number.insert(now.caret++, c);
        else if (isDigit(c) && now.caret > mark && now.caret <= mark + part.places) now.number.replace(now.caret++, 1, c);
        else if ((c == ',' || c == '.') && part.places) now.caret = qMax(now.caret, mark + 1);
        else if (c == '-') now.negative = !now.negative;
        else if (c == '+') now.negative = false;
        else return {text, caret, false};
        return edited(now);
    }

    Edited erased(const QString &text, int caret, int selected, bool forward) const override {
        Typing now(part, text, caret, selected);
        // The index of the character to go. Below 0 means backspace in front of the first digit,
        // which takes away the minus.
        const int at = forward ? now.caret : now.caret - 1;
        if (selected) now.dropSelection();
        else if (at < 0) now.negative = false;
        else if (at == now.number.size()) return {text, caret, false};
        else if (at == now.mark()) now.caret += forward ? 1 : -1;              // the decimal mark can't be deleted
        else { now.number.remove(at, 1); now.caret = at; }
        return edited(now);
    }

private:
    /// The number in a text box, without thousands marks and zeros in front: "1234,50" where the mask has decimals, else "1234".
    struct Typing {
        QString number;
        int caret = 0, selectionEnd = 0;
        bool negative = false, signSelected = false;

        Typing(const NumberPart &part, const QString &text, int from, int selected) {
            const int end = int(text.size() - (text.endsWith(part.after) ? part.after.size() : 0));
            for (int at = text.startsWith(part.before) ? int(part.before.size()) : 0; at < end; ++at) {
                const bool left = at < from;
                const bool selectedHere = !left && at < from + selected;
                if (text[at] == '-') { negative = true; signSelected = selectedHere; }
                // Zeros in front are filling and are put back by the layout. Without this, a 5
                // typed into "0,00" would give "05,00".
                if (text[at] == '0' && number.isEmpty()) continue;
                if (!isDigit(text[at]) && text[at] != ',') continue;
                number += text[at];
                caret += left;
                selectionEnd += left || selectedHere;
            }
            if (part.places && !number.contains(',')) number += ',';
        }
        int mark() const { const int at = int(number.indexOf(',')); return at < 0 ? int(number.size()) : at; }
        void dropSelection() {
            // Backwards, so that the places still to be visited keep their index. The comma stays:
            // with all of "1.234,50" selected, "," is left and "##0.00" shows "0,00".
            for (int at = selectionEnd - 1; at >= caret; --at) if (number[at] != ',') number.remove(at, 1);
            negative = negative && !signSelected;
            selectionEnd = caret;
        }
    };

    static QString laidOut(const NumberPart &part, const Decimal &number) {
        QString digits = number.abs().round(part.places).toString().replace('.', ',');
        // Whether a zero stands before the mark is up to the mask: 0.5 becomes ",5", then "0,50"
        // with "0.00" but ",50" with "#.00".
        if (digits.startsWith('0')) digits.remove(0, 1);
        int caret = 0;
        return part.laidOut(digits, number.sign() < 0 ? QString("-") : part.sign, caret);
    }

    Edited edited(const Typing &now) const {
        // The caret place at which nothing more fits: 5 for "12,50" with two decimals. It is
        // compared with the caret in the bare number, before the layout moves it.
        const int room = part.places ? now.mark() + 1 + part.places : part.digits;
        Edited result {QString(), now.caret, true, now.caret == room};
        result.text = part.laidOut(now.number, now.negative ? QString("-") : part.sign, result.caret);
        return result;
    }

    /// The digits of a shown number, without the text round it, and without thousands marks where a point can be nothing else.
    QString bare(QString shown) const {
        for (const QString &around : {part.before.trimmed(), part.after.trimmed(), QString("€")})
            if (!around.isEmpty()) shown.remove(around);
        // Without decimals "1.234" is 1234. With two it keeps its point and reads as 1.23.
        static const QRegularExpression grouped("^\\s*[-+]?\\d{1,3}(\\.\\d{3})+\\s*$");
        return part.places == 0 && shown.contains(grouped) ? shown.remove('.') : shown;
    }

    const std::vector<NumberPart> parts;         // masks for positive, negative, zero and null
    // Refers into this object's own vector, so it must be declared after parts, and a copy of the
    // object would still point into the original.
    const NumberPart &part = parts[0];           // also for cases without a part of their own
};

MaskRulesPointer numberMask(const QString &mask, MaskKind kind) {
    std::vector<NumberPart> parts;
    // split() gives at least one piece, even for an empty mask, so parts[0] exists.
    for (const QString &part : mask.split(';')) parts.emplace_back(part);
    return std::make_shared<NumberMask>(std::move(parts), kind);
}
