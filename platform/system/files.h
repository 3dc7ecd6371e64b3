#pragma once
#include <QByteArray>
#include <QString>
#include <QStringList>

// Names of files are stored with "\" in any letter case, relative to the installation folder. They are mapped here and nowhere else.

void setInstallationFolder(const QString &folder);               ///< also the current folder
QString installationFolder();
QString diskPath(const QString &stored);         ///< what lies on the disk: separators and letter case mapped
QString storedPath(const QString &onDisk);       ///< with "\", relative where it lies in the installation folder

bool fileExists(const QString &file);
bool folderExists(const QString &folder);
qint64 fileLength(const QString &file);          ///< -1 when missing
bool deleteFile(const QString &file);
bool copyFile(const QString &from, const QString &to, bool replace = false);

/// A text file of the shop: one byte a letter (Windows-1252), lines with CR LF.
class TextFile {
public:
    enum Mode { Read, Append, Replace };
    TextFile() = default;
    explicit TextFile(const QString &file, Mode mode = Read, bool lines = true);
    ~TextFile();
    TextFile(TextFile &&other);
    explicit operator bool() const { return handle >= 0; }
    int read(QString &line);                     ///< characters; 0 an empty line, -100 the end, -1 an error
    int write(const QString &text);              ///< -1 when it could not be written, or a letter has no place in the code page
    bool close();
private:
    int handle = -1;
    Mode mode = Read;
    bool lines = true;
    QByteArray buffer;
};

QByteArray toCodePage(const QString &text);      ///< Windows-1252; what it lacks becomes "?"
QString fromCodePage(const QByteArray &bytes);
