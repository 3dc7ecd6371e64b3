/*
 * Maps stored names to paths on the disk, replaces files by way of complete successors, and reads
 * and writes text in the Windows-1252 code page. The other file functions send their names through
 * diskPath(), which depends on the installation folder, or on the current folder while none is
 * set. copyFile() hands its bytes to replaceFiles(), so a copy appears under its name only when it
 * is whole. TextFile converts each line or piece with toCodePage() and fromCodePage().
 */
#include "system/files.h"
#include <QDir>
#include <QFile>
#include <QStringDecoder>
#include <sys/file.h>
#include <unistd.h>

static QString installation;

void setInstallationFolder(const QString &folder) {
    // Made absolute before the current folder changes, because a relative name would mean another
    // place afterwards.
    installation = QDir(folder).absolutePath();
    QDir::setCurrent(installation);
}
QString installationFolder() { return installation.isEmpty() ? QDir::currentPath() : installation; }

/// The entry of a folder that has this name, in this letter case or else in any.
static QString entryNamed(const QString &folder, const QString &name) {
    if (QFileInfo::exists(folder + '/' + name)) return name;
    // Reached only when the exact name is missing, so an entry in the same letter case wins over
    // one that differs.
    for (const QString &entry : QDir(folder).entryList(QDir::AllEntries | QDir::Hidden | QDir::System)) {
        if (entry.compare(name, Qt::CaseInsensitive) == 0) return entry;
    }
    return name;
}

QString diskPath(const QString &stored) {
    const QString path = QDir::cleanPath(QDir(installationFolder()).absoluteFilePath(QString(stored).replace('\\', '/')));
    // Spares the walk through the folders when the letter case fits already.
    if (QFileInfo::exists(path)) return path;
    QString found;
    // Each part is looked up in the folder found so far: "DATA\Stock.dbf" becomes "data/stock.DBF"
    // if the disk has it so. A part that is missing keeps its spelling, which gives new files
    // their names.
    for (const QString &name : path.split('/', Qt::SkipEmptyParts)) found += '/' + entryNamed(found + '/', name);
    return found.isEmpty() ? path : found;
}

QString storedPath(const QString &onDisk) {
    QString path = QDir::cleanPath(onDisk);
    // The slash in the comparison keeps a neighbour such as "/shop2" from passing for a part of
    // "/shop". A path outside the folder stays absolute.
    if (path.startsWith(installationFolder() + '/')) path.remove(0, installationFolder().size() + 1);
    return path.replace('/', '\\');
}

bool fileExists(const QString &file) { return QFileInfo(diskPath(file)).isFile(); }
bool folderExists(const QString &folder) { return QFileInfo(diskPath(folder)).isDir(); }
qint64 fileLength(const QString &file) { return fileExists(file) ? QFileInfo(diskPath(file)).size() : -1; }
QDateTime fileWritten(const QString &file) { return fileExists(file) ? QFileInfo(diskPath(file)).lastModified() : QDateTime(); }
bool makeFolder(const QString &folder) { return QDir().mkpath(diskPath(folder)); }
bool deleteFile(const QString &file) { return QFile::remove(diskPath(file)); }

bool copyFile(const QString &from, const QString &to, Existing old) {
    QFile source(diskPath(from));
    if (old == Existing::Keep && QFileInfo::exists(diskPath(to))) return false;
    if (!source.open(QFile::ReadOnly)) return false;
    const QByteArray bytes = source.readAll();
    // A read that broke off must not replace the target with the part that was read.
    return source.error() == QFile::NoError && !replaceFiles({{to, bytes}});
}

namespace {

/// Where a name leads in the end: a link stays, and the file behind it is written.
QString behindLinks(QString path) {
    // The limit ends a circle of links.
    for (int links = 0; links < 40 && QFileInfo(path).isSymLink(); ++links) path = QFileInfo(path).symLinkTarget();
    return path;
}

/// The new contents of a file, written whole on the disk before they take its place. They always lie beside it under the same name, so that
/// what a killed program has left is overwritten the next time. A device has no successor: it gets them itself.
class Successor {
public:
    explicit Successor(const QString &file)
        : path(behindLinks(file)), device(QFileInfo::exists(path) && !QFileInfo(path).isFile()), fresh(device ? path : path + ".new") {}
    // Clears away the unfinished file after a failure; after a successful rename there is nothing
    // left under this name. A device is itself `fresh` and must stay.
    ~Successor() { if (!device) QFile::remove(fresh.fileName()); }
    QString write(const QByteArray &bytes) {     // "", or what was wrong
        contents = bytes;
        // A rename asks for rights to the folder, not to the file, so a write-protected file would
        // be replaced without this check.
        if (QFileInfo::exists(path) && !QFileInfo(path).isWritable()) return qt_error_string(EACCES);
        // A device is only opened here; its bytes go out in takePlace(), once the other files are
        // prepared.
        if (device) return fresh.open(QFile::WriteOnly | QFile::ExistingOnly) ? QString("") : fresh.errorString();
        QFile::remove(fresh.fileName());         // never writes through a link that somebody has put there
        if (!fresh.open(QFile::WriteOnly | QFile::NewOnly) || !filled()) return fresh.errorString();
        // The rename puts a new file in the old one's place, and the old permissions would be
        // lost.
        if (QFileInfo::exists(path)) fresh.setPermissions(QFile::permissions(path));
        // The bytes must be on the disk before the rename, or a power failure could leave the name
        // with an empty file.
        return fsync(fresh.handle()) == 0 ? QString("") : qt_error_string(errno);
    }
    QString takePlace() {
        if (device) return filled() ? QString("") : fresh.errorString();
        // Both names lie in one folder, hence on one file system, where a rename swaps the file in
        // a single step.
        return rename(QFile::encodeName(fresh.fileName()), QFile::encodeName(path)) == 0 ? QString("") : qt_error_string(errno);
    }
private:
    // Flushed at once, so that a full disk is noticed here and not when the file closes.
    bool filled() { return fresh.write(contents) == contents.size() && fresh.flush(); }
    // The order of these members matters: they are initialised in it, `device` from `path`, and
    // `fresh` from both.
    const QString path;
    const bool device;
    QFile fresh;
    QByteArray contents;
};

}

std::optional<NotWritten> replaceFiles(const QList<std::pair<QString, QByteArray>> &files) {
    std::vector<std::unique_ptr<Successor>> written;
    // A failure in this pass leaves the old files as they were: returning destroys the successors,
    // which remove what they wrote.
    for (const auto &[name, bytes] : files) {
        written.push_back(std::make_unique<Successor>(diskPath(name)));
        if (const QString why = written.back()->write(bytes); !why.isEmpty()) return NotWritten {name, why};
    }
    for (size_t n = 0; n < written.size(); ++n)
        if (const QString why = written[n]->takePlace(); !why.isEmpty()) return NotWritten {files[qsizetype(n)].first, why};
    return {};
}

// ---------------------------------------------------------------------------------------------------------------- text files

static constexpr int pieceLength = 32765;

TextFile::TextFile(const QString &name, Mode mode, Form form) : file(std::make_unique<QFile>(diskPath(name))), lines(form == Lines) {
    // The steps run in this order and stop at the first that fails, which leaves the object false.
    // The lock doesn't wait: a second writer fails at once.
    const bool opened = file->open(mode == Read ? QFile::ReadOnly : QFile::ReadWrite)           // truncated only once it is locked
                        && (mode == Read || flock(file->handle(), LOCK_EX | LOCK_NB) == 0)
                        && (mode != Replace || file->resize(0)) && (mode != Append || file->seek(file->size()));
    if (!opened) file.reset();
}
// Defined here because the header only declares QFile, and unique_ptr needs the whole class to
// delete it.
TextFile::~TextFile() = default;
TextFile::TextFile(TextFile &&other) = default;

int TextFile::read(QString &line) {
    if (!file || !file->isReadable()) return error;
    if (file->atEnd()) return end;
    QByteArray bytes = lines ? file->readLine() : file->read(pieceLength);
    // The end was ruled out above, so nothing read means a failure.
    if (bytes.isEmpty()) return error;
    if (lines && file->atEnd() && bytes.endsWith(endOfText)) bytes.chop(1);
    // The last line held just the end mark and is no line of its own. An empty line still has its
    // line break here and gives 0.
    if (lines && bytes.isEmpty()) return end;
    if (lines && bytes.endsWith('\n')) bytes.chop(bytes.endsWith("\r\n") ? 2 : 1);
    line = fromCodePage(bytes);
    return int(line.size());
}

int TextFile::write(const QString &text) {
    const QByteArray bytes = toCodePage(text) + (lines ? "\r\n" : "");
    // The conversion there and back shows whether a letter was lost: "ő" comes back as "o", so the
    // text is refused before a byte is written.
    if (!file || !file->isWritable() || fromCodePage(toCodePage(text)) != text) return error;
    return file->write(bytes) == bytes.size() && file->flush() ? int(text.size()) : int(error);
}

bool TextFile::close() {
    if (!file) return false;
    file->close();
    const bool kept = file->error() == QFile::NoError;
    file.reset();
    return kept;
}

// ---------------------------------------------------------------------------------------------------------------- code page

/// The characters of bytes 80 to 9F; the others are the same in Unicode.
static constexpr char16_t special[32] = {
    0x20AC, 0x81, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021, 0x02C6, 0x2030, 0x0160, 0x2039, 0x0152, 0x8D, 0x017D, 0x8F,
    0x90, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022, 0x2013, 0x2014, 0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x9D, 0x017E, 0x0178,
};

// Pairs by position. Unicode has no decomposition for these letters, so codeOf() could not find
// the plain one otherwise.
static constexpr char16_t barred[] = u"ĐđĦħıŁłŦŧ", plain[] = u"DdHhiLlTt";

static char codeOf(QChar letter) {
    if (letter < QChar(0x80) || (letter >= QChar(0xA0) && letter <= QChar(0xFF))) return letter.toLatin1();
    const auto found = std::find(std::begin(special), std::end(special), letter.unicode());
    if (found != std::end(special)) return char(0x80 + (found - special));
    const auto bar = std::find(std::begin(barred), std::end(barred), letter.unicode());
    if (bar != std::end(barred)) return char(plain[bar - barred]);
    const QString parts = letter.decomposition();                // "ő" is an o and an accent
    return parts.isEmpty() ? '?' : codeOf(parts[0]);
}

QByteArray toCodePage(const QString &text) {
    QByteArray bytes(text.size(), '?');
    std::transform(text.begin(), text.end(), bytes.begin(), codeOf);
    return bytes;
}

QString textOf(const QByteArray &bytes) {
    const QByteArray all = bytes.endsWith(endOfText) ? bytes.chopped(1) : bytes;
    // A byte order mark decides; without one UTF-8 is tried first, and the code page when that
    // fails. The decoder knows of errors only after it has run, so the text is made before
    // hasError() is asked.
    QStringDecoder decoder(QStringDecoder::encodingForData(all).value_or(QStringDecoder::Utf8));
    const QString text = decoder(all);
    return decoder.hasError() ? fromCodePage(all) : text;
}

QString fromCodePage(const QByteArray &bytes) {
    QString text = QString::fromLatin1(bytes);
    // Byte 0x80 takes entry 0, the euro sign. Entries equal to their own byte, such as 0x81, let
    // such bytes survive the way there and back.
    for (QChar &letter : text) if (letter >= QChar(0x80) && letter < QChar(0xA0)) letter = special[letter.unicode() - 0x80];
    return text;
}
