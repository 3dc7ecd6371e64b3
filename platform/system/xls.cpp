#include "system/files.h"
#include "system/inside.h"

// A workbook of before 2007 is a small file system of sectors, and one file in it is the sheets: records of a number, a length and their
// data. Programs that are older still write the records alone.

static QList<quint32> numbers(const QByteArray &bytes) {
    QList<quint32> all;
    for (qint64 at = 0; at + 4 <= bytes.size(); at += 4) all << number<quint32>(bytes, at);
    return all;
}

/// The contents of a chain of sectors of 2^shift bytes; `next` names for each sector the one behind it. In a broken file a chain may lead
/// in a circle.
static QByteArray chained(const QByteArray &from, const QList<quint32> &next, quint32 sector, int shift, qint64 head) {
    QByteArray all;
    for (qsizetype left = from.size() >> shift; left > 0 && qint64(sector) < next.size(); --left, sector = next[sector])
        all += from.mid(head + (qint64(sector) << shift), 1 << shift);
    return all;
}

static QByteArray records(const QByteArray &file) {
    const int shift = number<quint16>(file, 30);
    if (shift != 9 && shift != 12) return {};
    const qint64 size = 1 << shift;
    const auto sector = [&](quint32 which) { return file.mid((qint64(which) + 1) * size, size); };
    QList<quint32> places = numbers(file.mid(76, 109 * 4)), next;
    qint64 left = std::min<qint64>(number<quint32>(file, 72), file.size() / size);
    for (quint32 more = number<quint32>(file, 68); left > 0 && !sector(more).isEmpty(); --left, more = places.takeLast())
        places += numbers(sector(more));
    for (const quint32 place : places) if (next.size() < file.size() / size) next += numbers(sector(place));

    const QByteArray folder = chained(file, next, number<quint32>(file, 48), shift, size);
    for (qint64 at = 0; at < folder.size(); at += 128) {
        QString name;
        for (int i = 0; i < 32 && number<quint16>(folder, at + 2 * i); ++i) name += QChar(number<quint16>(folder, at + 2 * i));
        if (name != "Workbook" && name != "Book") continue;
        const quint32 first = number<quint32>(folder, at + 116);
        const quint32 length = number<quint32>(folder, at + 120);
        if (length >= number<quint32>(file, 56)) return chained(file, next, first, shift, size).left(length);
        const QByteArray small = chained(file, next, number<quint32>(folder, 116), shift, size);         // short files share sectors
        return chained(small, numbers(chained(file, next, number<quint32>(file, 60), shift, size)), first, 6, 0).left(length);
    }
    return {};
}

/// Reads texts that run on from one record into the next, which says anew how wide their letters are.
class Texts {
public:
    explicit Texts(const QList<QByteArray> &records) : parts(records) {}
    QStringList all() {
        skip(4);
        QStringList texts;
        for (quint32 left = word() + (quint32(word()) << 16); left > 0 && !ended(); --left) {
            const int length = word();
            const int how = byte();
            const int runs = how & 8 ? word() : 0;
            const qint64 more = how & 4 ? word() + (qint64(word()) << 16) : 0;
            texts << text(length, how & 1);
            skip(4 * runs + more);
        }
        return texts;
    }
    QString text(int length, bool wide) {
        QString text;
        for (; length > 0 && !ended(); --length) {
            if (at >= parts[part].size()) {
                at = 0, ++part;
                wide = byte() & 1;
            }
            text += QChar(wide ? word() : byte());
        }
        return text;
    }
private:
    bool ended() const { return part >= parts.size() || (part + 1 == parts.size() && at >= parts[part].size()); }
    int byte() {
        while (!ended() && at >= parts[part].size()) at = 0, ++part;
        return ended() ? 0 : uchar(parts[part][at++]);
    }
    int word() { const int low = byte(); return low + (byte() << 8); }
    void skip(qint64 bytes) { for (; bytes > 0 && !ended(); --bytes) byte(); }
    const QList<QByteArray> parts;
    qsizetype part = 0, at = 0;
};

/// A number that is packed into four bytes.
static double packed(quint32 rk) {
    const double value = rk & 2 ? qint32(rk) >> 2 : std::bit_cast<double>(quint64(rk & ~3u) << 32);
    return rk & 1 ? value / 100 : value;
}

/// The texts that cells share. They lie in the record that has just been read, and in as many as follow it.
static QStringList sharedTexts(const QByteArray &book, const QByteArray &data, qint64 &at) {
    QList<QByteArray> parts {data};
    for (; number<quint16>(book, at) == 0x3C; at += 4 + number<quint16>(book, at + 2))
        parts << book.mid(at + 4, number<quint16>(book, at + 2));
    return Texts(parts).all();
}

bool readXls(const QByteArray &file, Table &rows) {
    const bool whole = file.startsWith("\xD0\xCF\x11\xE0");
    const QByteArray book = whole ? records(file) : file;
    bool cells = !whole, unicode = false;        // cells: within the sheet that is read; unicode: the file is from 1997 or later
    int depth = 0, row = 0, column = 0;          // depth: charts lie within sheets
    qint64 sheet = -1;
    QStringList shared;
    QMap<int, int> formats;                      // how many digits numbers have at least, by format
    QList<int> styles;                           // the same by the style of a cell
    const auto cell = [&](const QString &text) {
        if (!cells || depth != 1) return;
        while (rows.size() <= row) rows.append(QStringList());
        put(rows[row], column, text);
    };
    for (qint64 at = 0; at + 4 <= book.size();) {
        const int kind = number<quint16>(book, at);
        const int length = number<quint16>(book, at + 2);
        const QByteArray data = book.mid(at + 4, length);
        at += 4 + length;
        const auto text = [&](int from) {
            return unicode ? Texts({data.mid(from + 3)}).text(number<quint16>(data, from), number<quint8>(data, from + 2) & 1)
                           : fromCodePage(data.mid(from + 2, number<quint16>(data, from)));
        };
        const auto digits = [&](int from) { return styles.value(number<quint16>(data, from)); };
        if (kind != 0x07 && kind != 0x207)
            row = number<quint16>(data, 0), column = number<quint16>(data, 2); // a formula's text follows in a record of its own
        switch (kind) {
        case 0x809: unicode = number<quint16>(data, 0) == 0x600; [[fallthrough]];
        case 0x09: case 0x209: case 0x409: ++depth; break;
        case 0x0A:
            if (--depth > 0) break;
            if (cells || sheet < 0) return cells;
            at = sheet;
            cells = true;
            break;
        case 0x2F: return false;                 // the file is locked with a password
        case 0x85:                               // hidden ones are passed over, and charts
            if (sheet < 0 && !(number<quint8>(data, 4) & 3) && !number<quint8>(data, 5)) sheet = number<quint32>(data, 0);
            break;
        case 0x41E:
            formats[number<quint16>(data, 0)] = digitsOf(unicode ? text(2) : fromCodePage(data.mid(3, number<quint8>(data, 2))));
            break;
        case 0xE0: styles << formats.value(number<quint16>(data, 2)); break;
        case 0xFC: shared = sharedTexts(book, data, at); break;
        case 0x02: cell(QString::number(number<quint16>(data, 7))); break;
        case 0x03: cell(plain(number<double>(data, 7))); break;
        case 0x04: cell(fromCodePage(data.mid(8, number<quint8>(data, 7)))); break;
        case 0x203: cell(plain(number<double>(data, 6), digits(4))); break;
        case 0x27E: cell(plain(packed(number<quint32>(data, 6)), digits(4))); break;
        case 0xBD: for (int i = 4; i + 8 <= length; i += 6, ++column) cell(plain(packed(number<quint32>(data, i + 2)), digits(i))); break;
        case 0xFD: cell(shared.value(number<quint32>(data, 6))); break;
        case 0x204: case 0xD6: cell(text(6)); break;
        case 0x06: case 0x206: case 0x406: if (number<quint16>(data, 12) != 0xFFFF) cell(plain(number<double>(data, 6), digits(4))); break;
        case 0x07: case 0x207: cell(text(0)); break;
        }
    }
    return false;                                // the file breaks off
}
