/*
 * Keeps a whole dBase table in memory and changes it there. The constructor takes the row width
 * and the field places from the header; text() and set() then find a field at place(row) plus its
 * offset and convert it through recode(). set() alters only the bytes in memory and notes the row,
 * so a change waits there for save(). A file that fails a check leaves the row count at -1, which
 * makes the object false.
 */
#include "system/dbase.h"
#include "system/files.h"
#include <QtEndian>
#include <iconv.h>

// 32 bytes of header, 32 for each field, a carriage return; then the rows, each beginning with a blank or, when deleted, an asterisk.

DbaseFile::DbaseFile(const QString &name) : file(diskPath(name)) {
    if (!file.open(QFile::ReadWrite | QFile::ExistingOnly)) return;
    all = file.readAll();
    if (all.size() < 33) return;
    head = qFromLittleEndian<quint16>(all.constData() + 8);
    width = qFromLittleEndian<quint16>(all.constData() + 10);
    if (head < 33 || head > all.size() || width < 2) return;
    if (const uchar language = uchar(all[29]); language == 0x03 || language == 0x57 || language == 0x59) codePage = "CP1252";
    // Byte 0 of a row is the deletion mark, so fields start at 1: with lengths 5 and 8 they stand
    // at 1 and 6, and a row must be at least 14 wide.
    int at = 1;
    for (int field = 32; field + 32 <= head && all[field] != '\r'; field += 32) {
        const int length = uchar(all[field + 16]);
        fields[QString::fromLatin1(all.constData() + field, qsizetype(qstrnlen(all.constData() + field, 11))).toLower()] = {at, length};
        at += length;
    }
    if (at > width) return;
    // A header that promises more rows than the file holds counts only the complete ones.
    rows = std::min<long>(qFromLittleEndian<quint32>(all.constData() + 4), (all.size() - head) / width);
}

QByteArray DbaseFile::recode(const QByteArray &text, To letters) const {
    const iconv_t road = letters == To::Unicode ? iconv_open("UTF-8", codePage)
        : iconv_open((QByteArray(codePage) + "//TRANSLIT").constData(), "UTF-8");
    // One byte of the code page takes at most three in UTF-8, as the euro sign does.
    QByteArray from = text, to(3 * text.size() + 1, 0);
    char *in = from.data(), *out = to.data();
    size_t left = size_t(from.size()), room = size_t(to.size());
    while (left && iconv(road, &in, &left, &out, &room) == size_t(-1) && left && room) { // a letter that the table's code page lacks
        *out++ = '?', --room;
        do ++in, --left; while (left && (uchar(*in) & 0xC0) == 0x80);
    }
    iconv_close(road);
    to.truncate(out - to.constData());
    return to;
}

bool DbaseFile::deleted(long row) const { return all[place(row)] == '*'; }

QString DbaseFile::text(long row, const QString &field) const {
    const Field f = fields.value(field, {0, 0});
    QByteArray stored = all.mid(place(row) + f.at, f.length);
    while (stored.endsWith(' ') || stored.endsWith('\0')) stored.chop(1);
    return QString::fromUtf8(recode(stored, To::Unicode));
}

void DbaseFile::set(long row, const QString &field, const QString &text) {
    const Field f = fields.value(field, {0, 0});
    // For an unknown field the length is 0, so both sides of the comparison are empty and nothing
    // changes.
    const QByteArray stored = recode(text.toUtf8(), To::CodePage).leftJustified(f.length, ' ', true);
    if (all.mid(place(row) + f.at, f.length) == stored) return;
    all.replace(place(row) + f.at, f.length, stored);
    changed << row;
}

bool DbaseFile::save() {
    // The set is cleared only after the flush, so a retry writes all of these rows again.
    for (const long row : changed)
        if (!file.seek(place(row)) || file.write(all.constData() + place(row), width) != width) return false;
    if (!file.flush()) return false;
    changed.clear();
    return true;
}
