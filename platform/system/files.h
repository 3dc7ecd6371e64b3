#pragma once
#include <QByteArray>
#include <QDateTime>
#include <QList>
#include <QString>
#include <memory>
#include <optional>

// Names of files are stored with "\" in any letter case, relative to the installation folder. They are mapped here and nowhere else.

void setInstallationFolder(const QString &folder);               ///< makes it the current folder, too
QString installationFolder();
QString diskPath(const QString &stored);         ///< path on the disk, with separators and letter case mapped
QString storedPath(const QString &onDisk);       ///< path to store, with "\", relative within the installation folder

bool fileExists(const QString &file);
bool folderExists(const QString &folder);
qint64 fileLength(const QString &file);          ///< -1 when missing
QDateTime fileWritten(const QString &file);      ///< when it was written last; invalid when missing
bool makeFolder(const QString &folder);          ///< true when it is there already
bool deleteFile(const QString &file);
enum class Existing { Keep, Replace };
bool copyFile(const QString &from, const QString &to, Existing target = Existing::Keep);     ///< never leaves half a copy

struct NotWritten { QString file, why; };        // `why` is the system's text
/// Gives files that belong together their new contents, all or none: they are written whole beside the old ones before the first takes its
/// place. Answers nothing, or the file that can't be written.
std::optional<NotWritten> replaceFiles(const QList<std::pair<QString, QByteArray>> &files);

inline constexpr char endOfText = 26;            ///< mark behind the last line in files of old programs

/// A text file of the shop: one byte a letter (Windows-1252), lines with CR LF. Writing keeps other writers out; reading is always free.
class TextFile {
public:
    enum Mode { Read, Append, Replace };
    enum { end = -100, error = -1 };
    enum Form { Lines, Raw };                    ///< raw texts are written as they are and read in pieces
    explicit TextFile(const QString &name, Mode mode = Read, Form form = Lines);
    ~TextFile();
    TextFile(TextFile &&other);
    explicit operator bool() const { return file != nullptr; }
    int read(QString &line);                     ///< number of characters, 0 for an empty line; or end, or error
    /// Number of characters; or error when it can't be written, or the code page lacks a letter
    int write(const QString &text);
    bool close();                                ///< false when something written did not reach the disk
private:
    std::unique_ptr<class QFile> file;
    bool lines;
};

QByteArray toCodePage(const QString &text);      ///< Windows-1252; a letter that it lacks becomes a plain one, anything else "?"
QString fromCodePage(const QByteArray &bytes);
QString textOf(const QByteArray &bytes);         ///< of a whole file, which may be Unicode as well; without the mark at its end
