/*
 * Reads and changes single values of ini files while keeping the remaining lines. Each call loads
 * the file afresh into an Ini, which remembers its encoding and line ends, and lets find() look
 * for the key. written() and read() are counterparts: what one quotes or marks, the other undoes.
 * iniWrite() then puts the lines together again and replaces the file as a whole.
 */
#include "system/ini.h"
#include "system/files.h"
#include <QFile>
#include <QSaveFile>
#include <QStringDecoder>

namespace {

/// The lines of a file, and what it takes to write them back as they were.
struct Ini {
    QStringList lines;
    QString lineEnd = "\r\n";
    QByteArray byteOrderMark;
    bool utf8 = false;

    explicit Ini(const QString &file) {
        QFile disk(diskPath(file));
        if (!disk.open(QFile::ReadOnly)) return;
        const QByteArray bytes = disk.readAll();
        if (bytes.startsWith("\xEF\xBB\xBF")) byteOrderMark = bytes.left(3);
        QStringDecoder decoder(QStringDecoder::Utf8);
        QString text = decoder(bytes);
        // Equal sizes mean plain ASCII, which both encodings write alike, so such a file counts as
        // code page. "é" takes two bytes for one character and a byte order mark vanishes in
        // decoding; either makes the sizes differ.
        utf8 = !decoder.hasError() && text.size() != bytes.size();
        if (!utf8) text = fromCodePage(bytes);
        if (!text.contains("\r\n") && text.contains('\n')) lineEnd = "\n";
        lines = text.split('\n');
        for (QString &line : lines) if (line.endsWith('\r')) line.chop(1);
        // The break behind the last line leaves an empty piece, and iniWrite() adds that break
        // again.
        if (lines.last().isEmpty()) lines.removeLast();
    }

    /// The place of a key among the lines, or else `lines.size()`; `sectionEnd` is the place for a new key, -1 without the section.
    int find(const QString &section, const QString &key, int &sectionEnd) const {
        bool inside = false;
        sectionEnd = -1;
        for (int at = 0; at < lines.size(); ++at) {
            const QString line = lines[at].trimmed();
            if (line.startsWith('['))
                inside = line.mid(1, line.lastIndexOf(']') - 1).trimmed().compare(section.trimmed(), Qt::CaseInsensitive) == 0;
            if (!inside || line.isEmpty()) continue;
            // Blank lines don't move this place, so a new key lands behind the last line with
            // content and before the gap to the next section.
            sectionEnd = at + 1;
            if (line.section('=', 0, 0).trimmed().compare(key.trimmed(), Qt::CaseInsensitive) == 0 && line.contains('=')) return at;
        }
        return int(lines.size());
    }
};

} // namespace

// The mark for line breaks in a value, since that is one line of the file.
static const QString lineBreak = "~r~n";

static QString written(QString value) {
    // The pair goes first, or a Windows line break would turn into two marks.
    value.replace("\r\n", "\n").replace('\r', '\n').replace('\n', lineBreak);
    // read() trims and takes off one pair of quotes, so a value with blanks at its ends or a quote
    // in front needs a pair to lose.
    const bool needsQuotes = value != value.trimmed() || value.startsWith('"') || value.startsWith('\'');
    return needsQuotes ? '"' + value + '"' : value;
}

static QString read(QString value) {
    value = value.trimmed();
    const bool quoted = value.size() > 1 && value[0] == value.back() && (value[0] == '"' || value[0] == '\'');
    if (quoted) value = value.mid(1, value.size() - 2);
    return value.replace(lineBreak, "\n");
}

QString iniRead(const QString &file, const QString &section, const QString &key, const QString &other) {
    const Ini ini(file);
    int sectionEnd;
    const int at = ini.find(section, key, sectionEnd);
    // Cut at the first "=" only: "a=b=c" gives "b=c".
    return at < ini.lines.size() ? read(ini.lines[at].section('=', 1)) : other;
}

bool iniWrite(const QString &file, const QString &section, const QString &key, const QString &value) {
    // A line break would start a new line in the file, and a key with "=" would be found again
    // only by its first part.
    if ((section + key).contains('\n') || (section + key).contains('\r') || key.contains('=') || key.trimmed().isEmpty()) return false;
    Ini ini(file);
    int sectionEnd;
    const int at = ini.find(section, key, sectionEnd);
    if (at < ini.lines.size()) {
        // The part before "=" is taken from the file, with its letter case and blanks.
        ini.lines[at] = ini.lines[at].section('=', 0, 0) + '=' + written(value);
    } else if (sectionEnd >= 0) {
        ini.lines.insert(sectionEnd, key + '=' + written(value));
    } else {
        if (!ini.lines.isEmpty()) ini.lines << QString("");
        ini.lines << '[' + section + ']' << key + '=' + written(value);
    }

    const QString text = ini.lines.join(ini.lineEnd) + ini.lineEnd;
    const QByteArray bytes = ini.utf8 ? ini.byteOrderMark + text.toUtf8() : toCodePage(text);
    // Refused before the disk is touched when the code page lacks a letter.
    if (!ini.utf8 && fromCodePage(bytes) != text) return false;
    const bool created = !fileExists(file);                      // an existing file keeps its permissions
    QSaveFile disk(diskPath(file));
    if (!disk.open(QSaveFile::WriteOnly)) return false;
    if (created) disk.setPermissions(QFile::ReadOwner | QFile::WriteOwner);
    disk.write(bytes);
    // commit() fails if an earlier write did, and then the old file stays.
    return disk.commit();
}
