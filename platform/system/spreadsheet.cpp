/*
 * Reads the first visible sheet of a workbook, or a text with separators, into rows of trimmed
 * strings. readSpreadsheet() tells the kind by the first bytes, not by the name, and hands over to
 * readWorkbook(), readXls() or readText(). For a zipped workbook, member() fetches the XML parts,
 * and the shared texts and number styles are loaded before the cells that refer to them. Cells
 * reach their row through put(), which keeps to the greatest width, and empty rows are dropped at
 * the end.
 */
#include "system/spreadsheet.h"
#include "system/files.h"
#include "system/inside.h"
#include <QFile>
#include <QXmlStreamReader>
#include <zlib.h>

static constexpr qint64 largest = 64 << 20;      // bytes of a file, and of a workbook's unfolded parts
static constexpr int widest = 100, longest = 200'000;            // columns and rows of a workbook

void put(QStringList &row, int column, const QString &text) {
    // Also catches the -1 that columnOf() gives for a place without letters. Skipped columns are
    // filled with "" below: a cell for column 3 in a row of one adds 1 and 2 first.
    if (column < 0 || column >= widest) return;
    while (row.size() <= column) row << "";
    row[column] = text.trimmed();
}

// -------------------------------------------------------------------------------------------------------------------------- text

static Table fields(const QString &text, QChar separator, bool quotes = true) {
    // Starts with one empty row, so that there is always a last one to put fields into.
    Table rows {{}};
    QString field;
    bool quoted = false;
    // Goes one step beyond the text and sees a line break there, so the last field is stored even
    // if the file doesn't end with one.
    for (qsizetype i = 0; i <= text.size(); ++i) {
        const QChar c = i < text.size() ? text[i] : u'\n';
        if (quoted) {
            // Within quotes, separators and line breaks belong to the field, and two quotes stand
            // for one.
            if (c != '"') field += c;
            else if (i + 1 < text.size() && text[i + 1] == '"') field += text[++i];
            else quoted = false;
        } else if (quotes && c == '"' && field.isEmpty()) quoted = true;
        else if (c == separator || c == '\n') {
            field = field.trimmed();
            // ="00123" becomes 00123. The quote behind "=" opened no quoted field, since the field
            // was no longer empty.
            if (field.size() > 2 && field.startsWith("=\"") && field.endsWith('"')) field = field.mid(2).chopped(1);    // keeps zeros
            put(rows.last(), int(rows.last().size()), field);
            field.clear();
            if (c == '\n') rows.append(QStringList());
        } else field += c;
    }
    // The second run ignores quotes and so can't end up here again.
    return quoted ? fields(text, separator, false) : rows;       // the quote was an inch sign
}

static bool readText(const QByteArray &bytes, Table &rows) {
    QString text = textOf(bytes);
    // Zero characters mean binary data, not text.
    if (text.contains(QChar(0))) return false;
    if (text.trimmed().startsWith('<') && text.contains("</")) return false;     // a web page that is called .xls
    if (!text.contains('\n')) text.replace('\r', '\n');         // "CSV (Macintosh)"
    // A separator must occur as often as there are lines, and the first that does wins. Three
    // lines like "a;1,5" have three semicolons and three commas, and the semicolon is taken. If
    // none qualifies, the tab stays.
    const qsizetype lines = text.trimmed().count('\n') + 1;
    QChar separator = '\t';
    for (const char c : {'\t', ';', '|', ','})
        if (text.count(c) >= lines) {
            separator = c;
            break;
        }
    rows = fields(text, separator);
    return true;
}

// ----------------------------------------------------------------------------------------------------------------- .xlsx: XML in a zip

static QByteArray unfolded(const QByteArray &packed, qint64 size) {
    QByteArray data(size, 0);
    z_stream stream {};
    stream.next_in = reinterpret_cast<Bytef *>(const_cast<char *>(packed.constData()));
    stream.avail_in = uInt(packed.size());
    stream.next_out = reinterpret_cast<Bytef *>(data.data());
    stream.avail_out = uInt(size);
    // Negative window bits stand for bare deflate data, as a zip holds it, without the header of
    // zlib.
    if (inflateInit2(&stream, -MAX_WBITS) != Z_OK) return {};
    // The data must end exactly where the stated size does; anything shorter or longer counts as
    // broken.
    const bool whole = inflate(&stream, Z_FINISH) == Z_STREAM_END && !stream.avail_out;
    inflateEnd(&stream);
    return whole ? data : QByteArray();
}

/// A file of the archive; empty when it is missing or broken.
static QByteArray member(const QByteArray &zip, const QString &name) {
    // The directory's end record stands at the end of an archive, so the search runs backwards. It
    // tells the number of entries (at 10) and where the directory begins (at 16).
    const qint64 end = zip.lastIndexOf("PK\5\6");
    if (end < 0) return {};
    qint64 at = number<quint32>(zip, end + 16);
    // number() gives 0 beyond the end of the file, so a directory that is cut off fails the
    // signature and ends the loop.
    for (int left = number<quint16>(zip, end + 10); left > 0 && number<quint32>(zip, at) == 0x02014b50; --left) {
        const qint64 length = number<quint16>(zip, at + 28);
        if (QString::fromUtf8(zip.mid(at + 46, length)).compare(name, Qt::CaseInsensitive) == 0) {
            const qint64 head = number<quint32>(zip, at + 42);
            const qint64 packed = number<quint32>(zip, at + 20);
            const qint64 size = number<quint32>(zip, at + 24);
            // The local header has name and extra lengths of its own, and the extra part may
            // differ from the directory's. With "xl/workbook.xml" and no extra part, the data
            // begin 30 + 15 = 45 bytes behind `head`.
            const QByteArray data = zip.mid(head + 30 + number<quint16>(zip, head + 26) + number<quint16>(zip, head + 28), packed);
            // Checked before unfolded() reserves the stated size.
            if (data.size() != packed || size > largest) return {};
            return number<quint16>(zip, at + 10) == 0 ? data : unfolded(data, size);
        }
        // The entry's fixed part, then name, extra part and comment.
        at += 46 + length + number<quint16>(zip, at + 30) + number<quint16>(zip, at + 32);
    }
    return {};
}

/// The name of the file with the first sheet that users see.
static QString firstSheet(const QByteArray &zip) {
    QString id;
    for (QXmlStreamReader in(member(zip, "xl/workbook.xml")); id.isEmpty() && !in.atEnd();) {
        if (in.readNext() != QXmlStreamReader::StartElement || in.name() != u"sheet") continue;
        // Matches "veryHidden", too.
        if (in.attributes().value("state").contains(u"hidden", Qt::CaseInsensitive)) continue;
        // name() leaves out the prefix, so "r:id" is found whatever its prefix is called, while
        // "sheetId" doesn't match.
        for (const QXmlStreamAttribute &attribute : in.attributes()) if (attribute.name() == u"id") id = attribute.value().toString();
    }
    for (QXmlStreamReader in(member(zip, "xl/_rels/workbook.xml.rels")); !in.atEnd();) {
        if (in.readNext() != QXmlStreamReader::StartElement || in.attributes().value("Id") != id) continue;
        const QString target = in.attributes().value("Target").toString();
        // Targets count from the folder xl unless they begin with a slash: "worksheets/sheet1.xml"
        // means "xl/worksheets/sheet1.xml".
        return target.startsWith('/') ? target.mid(1) : "xl/" + target;
    }
    return {};
}

/// Texts that cells name by number. One may be in pieces, each with a look of its own.
static QStringList sharedTexts(const QByteArray &zip) {
    QStringList texts;
    for (QXmlStreamReader in(member(zip, "xl/sharedStrings.xml")); !in.atEnd();) {
        if (in.readNext() != QXmlStreamReader::StartElement) continue;
        // Adds an entry even for an empty text, or the numbers of all later ones would shift.
        // Phonetic hints (rPh) are skipped because their texts would be mixed into the real one.
        if (in.name() == u"si") texts << "";
        else if (in.name() == u"rPh") in.skipCurrentElement();
        else if (in.name() == u"t" && !texts.isEmpty()) texts.last() += in.readElementText();
    }
    return texts;
}

/// For each style of cells, how many digits its numbers have at least.
static QList<int> digitsOfStyles(const QByteArray &zip) {
    QMap<QString, int> formats;
    QList<int> styles;
    bool ofCells = false;
    for (QXmlStreamReader in(member(zip, "xl/styles.xml")); !in.atEnd();) {
        in.readNext();
        // Looked at before end tags are skipped, since the end of cellXfs has to switch it off.
        // The xf of other lists must not count: a cell names its style by the position in this
        // one.
        if (in.name() == u"cellXfs") ofCells = in.isStartElement();
        if (!in.isStartElement()) continue;
        const auto format = in.attributes().value("numFmtId").toString();
        if (in.name() == u"dxfs") break;         // looks that depend on conditions have numbers of their own
        if (in.name() == u"numFmt") formats[format] = digitsOf(in.attributes().value("formatCode").toString());
        else if (in.name() == u"xf" && ofCells) styles << formats.value(format);
    }
    return styles;
}

/// The column of a cell, from 0: 2 for "C12".
static int columnOf(QStringView cell) {
    int column = 0;
    for (const QChar letter : cell) {
        // Stops beyond the widest column, so that long letters can't overflow; put() then drops
        // the cell.
        if (letter < 'A' || letter > 'Z' || column > widest) break;
        // Letters are digits from 1 to 26: "AB12" gives 1, then 1 * 26 + 2 = 28, and so column 27
        // from 0.
        column = column * 26 + letter.unicode() - 'A' + 1;
    }
    return column - 1;
}

static bool readWorkbook(const QByteArray &zip, Table &rows) {
    const QByteArray sheet = member(zip, firstSheet(zip));
    const QStringList shared = sharedTexts(zip);
    const QList<int> digits = digitsOfStyles(zip);
    int column = -1, style = 0;
    QString type, value;
    QXmlStreamReader in(sheet);
    while (!in.atEnd()) {
        in.readNext();
        if (in.isStartElement() && in.name() == u"row") {
            if (rows.size() == longest) return false;
            // A row that stayed empty is used again, so only rows with content count towards the
            // limit.
            if (rows.isEmpty() || !rows.last().isEmpty()) rows.append(QStringList());    // thousands may have but a frame
            column = -1;
        } else if (in.isStartElement() && in.name() == u"c") {
            const auto place = in.attributes().value("r");
            // A cell may leave out its place and then follows the one before.
            column = place.isEmpty() ? column + 1 : columnOf(place);
            type = in.attributes().value("t").toString();
            style = in.attributes().value("s").toInt();
            value.clear();
        } else if (in.isStartElement() && (in.name() == u"v" || in.name() == u"t")) {
            // Added and not assigned, because an inline text may come in several pieces.
            value += in.readElementText();
        } else if (in.isEndElement() && in.name() == u"c" && !rows.isEmpty() && !value.isEmpty()) {
            bool isNumber = false;
            const double shown = value.toDouble(&isNumber);
            // A shared text is named by its number; one that doesn't exist gives "". Only true
            // numbers are put into form, so a text such as "00123" stays as it is.
            if (type == "s") value = shared.value(value.toInt());
            else if (isNumber && (type.isEmpty() || type == "n")) value = plain(shown, digits.value(style));
            put(rows.last(), column, value);
        }
    }
    // A sheet whose XML breaks off is reported as a failure even if rows were read before.
    return !sheet.isEmpty() && !in.hasError();
}

Spreadsheet readSpreadsheet(const QString &file, QList<QStringList> &rows) {
    rows.clear();
    QFile input(diskPath(file));
    // The size is checked before the whole file is taken into memory.
    if (!input.open(QFile::ReadOnly) || input.size() > largest) return Unreadable;
    const QByteArray bytes = input.readAll();
    const bool old = bytes.startsWith("\xD0\xCF\x11\xE0") || (bytes.size() > 4 && bytes[0] == 9 && !bytes[3]);
    const bool packed = bytes.startsWith("PK\3\4");
    bool read = false;
    if (packed) read = readWorkbook(bytes, rows);
    else read = old ? readXls(bytes, rows) : readText(bytes, rows);
    // Also removes the empty row that fields() leaves behind the last line break.
    rows.removeIf([](const QStringList &row) { return row.join("").isEmpty(); });
    if (!read) return Unreadable;
    return packed || old ? Workbook : PlainText;
}
