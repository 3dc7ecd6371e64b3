/*
 * Turns the rows of a store into an .xlsx workbook, built wholly in memory and handed to
 * replaceFiles in one piece. saveWorksheet makes the sheet's XML from headings and cells, then
 * puts it into an Archive together with the fixed XML parts. The parts find each other by path and
 * by relationship id, so the names given to add() must agree with those written inside the XML.
 */
#include "datawindow/worksheet.h"
#include "system/files.h"
#include <QtEndian>

// A workbook is a zip archive of a few XML files. They are stored in it as they are: that needs no compressing library.

static quint32 checksum(const QByteArray &data) {
    // The CRC-32 of the zip format, bit by bit: it begins with all bits set and is inverted at the
    // end, so empty data gives 0.
    quint32 sum = ~0u;
    for (char byte : data) {
        // Without the cast, a byte above 127 would be negative where char is signed, and would
        // flip the upper 24 bits as well.
        sum ^= static_cast<unsigned char>(byte);
        for (int bit = 0; bit < 8; ++bit) sum = sum >> 1 ^ (sum & 1 ? 0xedb88320 : 0);
    }
    return ~sum;
}

// Entries gather in `files` and their index in `directory`, and whole() joins the two. Offsets and
// sizes are written in 32 bits and the count in 16, so the archive has to stay below 4 GB.
class Archive {
public:
    void add(const QByteArray &name, const QByteArray &data) {
        // A date holds the years since 1980, the month and the day in 7, 4 and 5 bits: 0x21 is
        // month 1, day 1 of year 0.
        constexpr quint16 version = 20, flags = 0, stored = 0, time = 0, day = 0x21;         // `day` is the first that the format knows
        // The run of fields that an entry's header and its directory record have in common, in the
        // same order. The size stands there twice, packed and unpacked, which are equal for stored
        // data.
        QByteArray about = numbers<quint16>({version, flags, stored, time, day})
            + numbers<quint32>({checksum(data), quint32(data.size()), quint32(data.size())})
                         + numbers<quint16>({quint16(name.size()), 0});
        // This must come before `files` grows: its size at this moment is the offset where the
        // entry's header will start. The first entry gets 0; if that takes 500 bytes, the second
        // gets 500.
        directory += "PK\1\2" + numbers<quint16>({version}) + about + numbers<quint16>({0, 0, 0})
            + numbers<quint32>({0, quint32(files.size())}) + name;
        files += "PK\3\4" + about + name + data;
        ++count;
    }
    // The closing record repeats the count, for this disk and for all disks, and then gives the
    // directory's length and start. The directory follows the entries directly, so it starts at
    // files.size().
    QByteArray whole() const {
        return files + directory + "PK\5\6" + numbers<quint16>({0, 0, count, count})
            + numbers<quint32>({quint32(directory.size()), quint32(files.size())}) + numbers<quint16>({0});
    }
private:
    // The caller names T, because it decides how many bytes each number takes: a plain 0 would
    // otherwise be written as a four-byte int.
    template <class T> static QByteArray numbers(std::initializer_list<T> values) {
        QByteArray bytes;
        for (T value : values) {
            value = qToLittleEndian(value);
            bytes.append(reinterpret_cast<const char *>(&value), sizeof value);
        }
        return bytes;
    }
    QByteArray files, directory;
    quint16 count = 0;
};

// The other files of a workbook, around the rows.

static const QByteArray head = R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>)";

// Built from `head`, which must stay above: statics of one source are initialized in the order in
// which they stand.
static const QByteArray types = head + R"(
<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types">
 <Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>
 <Override PartName="/xl/workbook.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.sheet.main+xml"/>
 <Override PartName="/xl/sheet.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.worksheet+xml"/>
 <Override PartName="/xl/styles.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.styles+xml"/>
</Types>)";

static const QByteArray entrance = head + R"(
<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">
 <Relationship Id="r1" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/officeDocument" Target="xl/workbook.xml"/>
</Relationships>)";

// This r1 is looked up in `parts`, not in `entrance`, which has an r1 of its own.
static const QByteArray workbook = head + R"(
<workbook xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main"
          xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships">
 <sheets><sheet name="1" sheetId="1" r:id="r1"/></sheets>
</workbook>)";

// Targets are relative to the workbook's folder, so "sheet.xml" means xl/sheet.xml.
static const QByteArray parts = head + R"(
<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">
 <Relationship Id="r1" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/worksheet" Target="sheet.xml"/>
 <Relationship Id="r2" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/styles" Target="styles.xml"/>
</Relationships>)";

// Styles of cells: 1 to 3 show a date, a date with its time, a time, each in the user's own form.
static const QByteArray styles = head + R"(
<styleSheet xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main">
 <fonts count="1"><font><sz val="10"/><name val="Arial"/></font></fonts>
 <fills count="2"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill></fills>
 <borders count="1"><border/></borders>
 <cellStyleXfs count="1"><xf numFmtId="0" fontId="0" fillId="0" borderId="0"/></cellStyleXfs>
 <cellXfs count="4">
  <xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0"/>
  <xf numFmtId="14" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>
  <xf numFmtId="22" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>
  <xf numFmtId="21" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>
 </cellXfs>
</styleSheet>)";

// The text stands in the cell itself, so no table of shared strings is needed. A line end of
// "\r\n" shrinks to "\n", and blanks at either end are preserved.
static QByteArray text(QString value) {
    value.removeIf([](QChar c) { return c < ' ' && c != '\n' && c != '\t'; });   // XML can't hold them
    return R"(<c t="inlineStr"><is><t xml:space="preserve">)" + value.toHtmlEscaped().toUtf8() + "</t></is></c>";
}

/// A cell with a value. Dates and times are days since the end of 1899.
static QByteArray cell(const Value &value, LayoutColumn::Type type) {
    // Cells carry no address and are placed by their order, so an empty one must be written too,
    // or the rest of the row would move left.
    if (value.isNull()) return "<c/>";
    // The part of the day that has passed: 18:00 is 64800000 / 86400000 = 0.75.
    const double time = value.time().msecsSinceStartOfDay() / 86400000.;
    // Counting from 30 December agrees with spreadsheet programs from March 1900 on, as they count
    // a 29 February 1900 that never was. 1 January 2000 gives 36526.
    const double day = double(QDate(1899, 12, 30).daysTo(value.date()));
    // `style` is a position among the cellXfs of `styles`, so the two must change together.
    const auto number = [](int style, const QByteArray &digits) {
        return R"(<c s=")" + QByteArray::number(style) + R"("><v>)" + digits + "</v></c>";
    };
    switch (type) {
    case LayoutColumn::Number: return number(0, value.text().toLatin1());
    case LayoutColumn::Date: return number(1, QByteArray::number(day, 'f', 0));
    // Eight decimals are steps of 0.864 ms, fine enough for seconds to come out right.
    case LayoutColumn::DateTime: return number(2, QByteArray::number(day + time, 'f', 8));
    case LayoutColumn::Time: return number(3, QByteArray::number(time, 'f', 8));
    default: return text(value.text());
    }
}

// For a column "price" this is the text of the object "price_t", as it looks in row 1. Without
// such an object, or when its text is empty, the column's own name serves.
static QString heading(const DataStore &store, const QString &column) {
    const int object = store.layout().objectNumber(column + "_t");
    const QString text = object < 0 ? QString() : store.look(object, Look::Text, 1).text();
    return text.isEmpty() ? column : text;
}

bool saveWorksheet(const DataStore &store, const QString &file) {
    const QList<LayoutColumn> &columns = store.layout().columns;
    QByteArray rows = "<row>";
    for (const LayoutColumn &column : columns) rows += text(heading(store, column.name));
    rows += "</row>";
    // Rows count from 1, columns from 0.
    for (long row = 1; row <= store.rowCount(); ++row) {
        rows += "\n<row>";
        for (int i = 0; i < columns.size(); ++i) rows += cell(store.field(i, row), columns[i].type);
        rows += "</row>";
    }
    Archive archive;
    archive.add("[Content_Types].xml", types);
    archive.add("_rels/.rels", entrance);
    archive.add("xl/workbook.xml", workbook);
    archive.add("xl/_rels/workbook.xml.rels", parts);
    archive.add("xl/styles.xml", styles);
    archive.add("xl/sheet.xml", head + R"(<worksheet xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main">)"
                R"(<sheetFormatPr defaultColWidth="20" defaultRowHeight="15"/><sheetData>)" + rows + "</sheetData></worksheet>");
    // replaceFiles returns something only on failure. The reason is dropped here, and the caller
    // learns just that it failed.
    return !replaceFiles({{file, archive.whole()}});
}
