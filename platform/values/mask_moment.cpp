/*
 * Turns dates and times into text shaped by a mask and back, and keeps that shape while the text
 * is edited. The constructor cuts the mask into pieces once and derives blank from them, the same
 * mask with zeros for its digits. show() builds text from the pieces, while typing and erasing
 * overwrite digits in place, so an edited text has the length of blank. Both clear the selection
 * first, and cleared() starts from blank when a text of another length comes in.
 */
#include "values/mask_rules.h"

/// Dates and times. A text box holds all their digits from the start, "00/00/0000", and typing overwrites them. Only a year of four digits
/// fills up from behind: what began as "0026" is 2026 when somebody leaves it at two.
class MomentMask : public MaskRules {
public:
    MomentMask(const QString &mask, MaskKind k) : MaskRules(k) {
        for (int at = 0; at < mask.size();) {
            const QChar letter = mask[at].toLower();
            int end = at + 1;
            while (end < mask.size() && mask[end].toLower() == letter) ++end;
            // "mm" is the month until a run "hh" has gone by, and the minutes after that: in
            // "dd/mm/yyyy hh:mm" the second "mm" becomes 'n'. A single letter is a literal.
            const bool minutes = letter == 'm' && hours;
            if (end - at > 1 && QString("dmyhs").contains(letter)) pieces.push_back({minutes ? 'n' : letter.toLatin1(), end - at, {}});
            else pieces.push_back({0, 0, mask.mid(at, end - at)});
            hours = hours || (letter == 'h' && end - at > 1);
            dates = dates || (end - at > 1 && (letter == 'd' || letter == 'y'));
            at = end;
        }
        for (const Piece &piece : pieces) {
            // The piece is about to start at blank.size(), so this comes before its zeros are
            // added: 6 for "dd/mm/yyyy".
            if (piece.what == 'y' && piece.width == 4) year = int(blank.size());
            blank += piece.what ? QString(piece.width, '0') : piece.literal;
        }
    }

    QString show(const Value &value) const override {
        const QDate date = value.date();
        const QTime time = value.time().isValid() ? value.time() : QTime(0, 0);
        // A mask with a day or year needs a valid date and takes midnight for a missing time.
        // Without them the time itself must be valid.
        if (dates ? !date.isValid() : !value.time().isValid()) return QString("");
        QString result;
        for (const Piece &piece : pieces) {
            switch (piece.what) {
                case 'd': result += digits(date.day(), piece.width); break;
                case 'm': result += digits(date.month(), piece.width); break;
                case 'y': result += digits(piece.width == 2 ? date.year() % 100 : date.year(), piece.width); break;
                case 'h': result += digits(time.hour(), piece.width); break;
                case 'n': result += digits(time.minute(), piece.width); break;
                case 's': result += digits(time.second(), piece.width); break;
                default: result += piece.literal;
            }
        }
        return result;
    }

    Value read(const QString &shown) const override {
        // While the year is still 0000 the whole text reads as null, whatever day and month are
        // filled in.
        if (shown.size() == blank.size() && hasNoYear(shown)) return {};
        const Value text(shown);
        if (kind == MaskKind::Date) return text.date();
        return kind == MaskKind::Time ? Value(text.time()) : Value(text.dateTime());
    }
    bool fits(const QString &shown) const override {
        return shown.trimmed().isEmpty() || shown == "0" || shown == blank || !read(shown).isNull();
    }
    bool holds(const QString &shown) const override {            // a year has four digits
        const Value value = read(shown);
        // digits() pads but does not cut, so a year of five digits makes the text longer than
        // blank.
        return value.isNull() || show(value).size() == blank.size();
    }
    QString field(const QString &text) const override {
        const Value value = read(text);
        return value.isNull() ? blank : show(value);
    }

    Edited typed(const QString &text, int caret, int selected, QChar c) const override {
        Edited now = cleared(text, caret, selected);
        if (c >= '0' && c <= '9') {
            // Places 0 and 1 are left alone: a 0 typed first leaves the text blank, and the next
            // digit has to go in at 1.
            if (dates && now.text == blank && now.caret > 1) now.caret = 0;      // typed from its start, wherever it was clicked
            if (typedIntoYear(now, c)) return now;
            now.caret = pastMarks(now.text, now.caret);
            if (now.caret == now.text.size()) return {text, caret, false};
            now.text[now.caret] = c;
            now.caret = pastMarks(now.text, now.caret + 1);
            now.full = now.caret == now.text.size();
            return now;
        }
        if (!QString("/-.:, ").contains(c)) return {text, caret, false};
        int first = now.caret, end = now.caret;                  // the part (day, month...) round the caret
        while (first > 0 && now.text[first - 1].isDigit()) --first;
        while (end < now.text.size() && now.text[end].isDigit()) ++end;
        // With "50/00/0000" and the caret at 1, the 5 moves back to give "05/00/0000" and the
        // caret goes to 3. If the caret has already skipped the mark, the separator changes
        // nothing.
        if (now.caret == first + 1 && end == first + 2) {        // "5/" becomes "05/"
            now.text[first + 1] = now.text[first];
            now.text[first] = '0';
            now.caret = pastMarks(now.text, end);
        } else if (now.caret == end) now.caret = pastMarks(now.text, end);
        return now;
    }

    Edited erased(const QString &text, int caret, int selected, bool forward) const override {
        Edited now = cleared(text, caret, selected);
        if (selected) return now;
        // Marks are stepped over, not erased: backspace at 3 in "31/12/2026" passes the slash and
        // leaves "30/12/2026" with the caret at 1.
        if (forward) now.caret = pastMarks(now.text, now.caret);
        else while (--now.caret >= 0 && !now.text[now.caret].isDigit()) {}
        if (now.caret < 0 || now.caret >= now.text.size()) return {text, caret, false};
        now.text[now.caret] = '0';
        if (forward) ++now.caret;
        return now;
    }

private:
    struct Piece { char what; int width; QString literal; };

    static QString digits(int n, int width) { return QString::number(n).rightJustified(width, '0'); }

    static int pastMarks(const QString &text, int caret) {
        while (caret < text.size() && !text[caret].isDigit()) ++caret;
        return caret;
    }

    bool hasNoYear(const QString &text) const { return year >= 0 && text.mid(year, 4) == "0000"; }

    /// Types a digit into the year. Behind its digits it goes on while there is room; in front of them, or where there are none yet, a new
    /// year begins. Between them they are overwritten as elsewhere.
    bool typedIntoYear(Edited &now, QChar digit) const {
        if (year < 0) return false;
        const int end = year + 4;
        const bool inside = now.caret > year && now.caret < end;
        const bool begins = pastMarks(now.text, now.caret) == year || (inside && hasNoYear(now.text));
        const bool goesOn = now.caret == end && now.text[year] == '0';
        if (!begins && !goesOn) return false;
        if (begins) now.text.replace(year, 4, "0000");
        // Digits enter at the right and push the others left: 2, 0, 2, 6 give 0002, 0020, 0202,
        // 2026. While the first is 0 the caret waits behind the year for more; then it moves on to
        // the next part.
        now.text.remove(year, 1).insert(end - 1, digit);
        now.caret = now.text[year] == '0' ? end : pastMarks(now.text, end);
        now.full = now.text[year] != '0' && now.caret == now.text.size();
        return true;
    }

    /// The text with zeros in place of the selected digits.
    Edited cleared(const QString &text, int caret, int selected) const {
        Edited now {text.size() == blank.size() ? text : blank, caret};
        // The same stretch of blank goes in, so selected marks survive and the length stays.
        now.text.replace(caret, selected, blank.mid(caret, selected));
        return now;
    }

    std::vector<Piece> pieces;
    QString blank;
    int year = -1;                               // place of its four digits
    bool dates = false, hours = false;
};

MaskRulesPointer momentMask(const QString &mask, MaskKind kind) { return std::make_shared<MomentMask>(mask, kind); }
