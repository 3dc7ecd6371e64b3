/*
 * Recognises texts meant for bar code fonts and draws their bars directly. Barcode::read picks the
 * kind of code from the text alone and returns a string of widths, in which bars and spaces take
 * turns, beginning with a bar. Barcode::draw works from that string and the digits to print
 * beneath it, and tells an EAN-13 by its total of 95 modules. A text that fits none of the kinds
 * gives an empty Barcode, so that the caller can draw it as plain text.
 */
#include "datawindow/barcode.h"
#include "datawindow/style.h"
#include <QPainter>

bool Barcode::isFont(const QString &face) {
    // A mark may stand anywhere in the name, in capitals or not. It doesn't settle the kind of
    // code, which read takes from the text.
    for (const char *mark : {"EAN", "Code 39", "Code39", "3 of 9", "Code 128", "Code128"})
        if (face.contains(QLatin1String(mark), Qt::CaseInsensitive)) return true;
    return false;
}

/// Bars of thirteen digits. The first isn't drawn: it says which digits of the left half are drawn the other way round.
static Barcode ean13(const QString &digits) {
    // Four widths for each digit, 7 modules in all. The same row serves both halves: it begins
    // with a space on the left and with a bar on the right, because the 5 elements in the middle
    // shift the turn.
    static const char *widths[] = {"3211", "2221", "2122", "1411", "1132", "1231", "1114", "1312", "1213", "3112"};
    static const char *turned[] = {"000000", "001011", "001101", "001110", "010011", "011001", "011100", "010101", "010110", "011010"};
    Barcode code {"111", digits};
    for (int i = 1; i < 13; ++i) {
        QByteArray bars = widths[digits[i].digitValue()];
        // With 8 as the first digit the row is "010101", so the second digit is drawn as it stands
        // and the third one reversed.
        if (i < 7 && turned[digits[0].digitValue()][i - 1] == '1') std::reverse(bars.begin(), bars.end());
        if (i == 7) code.bars += "11111";
        code.bars += bars;
    }
    code.bars += "111";
    return code;
}

/// The thirteen digits of a text, also of one made for a bar code font: "8ELCNOF*ghijaf+" is 8412345678905.
static QString ean13Digits(QString text) {
    if (text.size() == 15 && text[7] == '*' && text[14] == '+') {
        // The last mark goes first, as removing the one at 7 would move it.
        text.remove(14, 1).remove(7, 1);
        // Capitals run through the digits twice, so E is 4 and L is 1; small letters run once, so
        // g is 6. Other characters stay and are turned down below.
        for (QChar &letter : text)
            if (const char c = letter.toLatin1(); c >= 'A' && c <= 'T') letter = QChar('0' + (c - 'A') % 10);
            else if (c >= 'a' && c <= 'j') letter = QChar('0' + (c - 'a'));
    }
    const bool digits = std::all_of(text.begin(), text.end(), [](QChar c) { return c >= u'0' && c <= u'9'; });
    return text.size() == 13 && digits ? text : QString();
}

static Barcode code39(const QString &text) {
    static constexpr char letters[] = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ-. $/+%*";
    static const char *widths[] = {           // of bars and spaces; 2 is a wide one
        "111221211", "211211112", "112211112", "212211111", "111221112", "211221111", "112221111", "111211212", "211211211", "112211211",
        "211112112", "112112112", "212112111", "111122112", "211122111", "112122111", "111112212", "211112211", "112112211", "111122211",
        "211111122", "112111122", "212111121", "111121122", "211121121", "112121121", "111111222", "211111221", "112111221", "111121221",
        "221111112", "122111112", "222111111", "121121112", "221121111", "122121111", "121111212", "221111211", "122111211", "121212111",
        "121211121", "121112121", "111212121", "121121211"};
    // The asterisks at both ends become bars too, but aren't printed beneath.
    Barcode code {{}, text.mid(1, text.size() - 2)};
    for (QChar letter : text) {
        const char *found = strchr(letters, letter.toUpper().toLatin1());
        // strchr also finds the closing zero, which is what a character outside Latin-1 turns
        // into; the second test rejects that.
        if (!found || !*found) return {};
        // Each letter begins and ends with a bar, so a narrow space is needed to keep bars and
        // spaces taking turns.
        if (!code.bars.isEmpty()) code.bars += '1';              // between letters
        code.bars += widths[found - letters];
    }
    return code;
}

/// Bars of a text for a Code 128 font, in which each character stands for a symbol: 192 for 0, value + 32 up to 94, value + 98 above. The
/// check character is among them.
static Barcode code128(const QString &text) {
    static const char *widths[] = {
        "212222", "222122", "222221", "121223", "121322", "131222", "122213", "122312", "132212", "221213", "221312", "231212", "112232",
        "122132", "122231", "113222", "123122", "123221", "223211", "221132", "221231", "213212", "223112", "312131", "311222", "321122",
        "321221", "312212", "322112", "322211", "212123", "212321", "232121", "111323", "131123", "131321", "112313", "132113", "132311",
        "211313", "231113", "231311", "112133", "112331", "132131", "113123", "113321", "133121", "313121", "211331", "231131", "213113",
        "213311", "213131", "311123", "311321", "331121", "312113", "312311", "332111", "314111", "221411", "431111", "111224", "111422",
        "121124", "121421", "141122", "141221", "112214", "112412", "122114", "122411", "142112", "142211", "241211", "221114", "413111",
        "241112", "134111", "111242", "121142", "121241", "114212", "124112", "124211", "411212", "421112", "421211", "212141", "214121",
        "412121", "111143", "111341", "131141", "114113", "114311", "411113",
        "411311", "113141", "114131", "311141", "411131", "211412", "211214", "211232", "2331112"};
    Barcode code;
    for (QChar letter : text) {
        const int number = letter.unicode();
        // "A" has the number 65 and the value 33; 204 gives 106, the last row of the table.
        int value = number - (number >= 193 ? 98 : 32);
        if (number == 192) value = 0;
        // One character out of range rejects the whole text, since a code with a symbol missing
        // would say something else.
        if (value < 0 || value > 106) return {};
        code.bars += widths[value];
    }
    return code;
}

Barcode Barcode::read(const QString &text) {
    if (const QString digits = ean13Digits(text); !digits.isEmpty()) return ean13(digits);
    if (text.size() > 2 && text.startsWith('*') && text.endsWith('*')) return code39(text);
    if (text.size() > 3 && text[0] >= QChar(201) && text[0] <= QChar(203) && text.back() == QChar(204)) return code128(text);
    return {};
}

void Barcode::draw(QPainter &painter, const QRectF &at, const QColor &ink, double dotsPerMillimetre) const {
    int modules = 0;
    for (char width : bars) modules += width - '0';
    constexpr int quiet = 10;                    // modules left white at either side
    // As wide as fits, but at most 0.33 mm. At 96 dots to the inch that is about 1.25 dots, which
    // the next line makes 1.
    double module = std::min(at.width() / (modules + 2 * quiet), 0.33 * dotsPerMillimetre);
    if (module > 1) module = std::floor(module); // bars of whole dots are read best
    // The other kinds can't reach 95: Code 39 has 13 modules a letter less 1, Code 128 has 11 a
    // symbol and 13 for the last.
    const bool ean = modules == 95;              // an EAN-13, with its digits between long bars
    const double textHeight = digits.isEmpty() ? 0 : module * 9;
    const double left = at.left() + std::floor((at.width() - modules * module) / 2);

    painter.save();
    painter.setRenderHint(QPainter::Antialiasing, module < 1);
    double x = left;
    int done = 0;
    for (int i = 0; i < bars.size(); ++i) {
        const int width = bars[i] - '0';
        // The middle of the code is at 47.5. Its five narrow elements have their centres at most 2
        // modules away, while the nearest element of a digit is at least 3 away.
        const bool guard = ean && (done < 3 || done >= modules - 3 || std::abs(done + width / 2. - modules / 2.) < 3);
        const double below = guard ? textHeight / 2 : textHeight;
        // Even places are bars; a space only moves x on.
        if (i % 2 == 0) painter.fillRect(QRectF(x, at.top(), width * module, at.height() - below), ink);
        x += width * module;
        done += width;
    }
    if (!digits.isEmpty()) {
        painter.setPen(ink);
        painter.setFont(font({}, textHeight));
        const double y = at.bottom() - textHeight * 0.1;
        if (!ean)
            painter.drawText(QPointF(left + (modules * module - QFontMetricsF(painter.font()).horizontalAdvance(digits)) / 2, y), digits);
        for (int i = 0; ean && i < digits.size(); ++i) {
            // Puts each digit one module into its own bars: digit 1 at 4, where its bars start at
            // 3, and digit 7 at 51, where they start at 50. The first digit has no bars and stands
            // left of the code.
            int place = 7 * i + (i > 6 ? 2 : -3);
            if (i == 0) place = -9;
            painter.drawText(QPointF(left + module * place, y), digits.mid(i, 1));
        }
    }
    painter.restore();
}
