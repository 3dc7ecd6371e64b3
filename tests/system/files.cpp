/*
 * Checks the file functions and TextFile in a temporary folder that serves as the installation
 * folder during each test. Names may come as the database stores them, with backslashes and in any
 * letter case, and are matched to what is on the disk. The tests of writing look above all at what
 * is left afterwards: old contents after a failure, no spare files, and links and devices that are
 * still what they were.
 */
#include "system/files.h"
#include "system/ini.h"
#include <QDir>
#include <QFile>
#include <QTemporaryDir>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

class Files : public testing::Test {
protected:
    QTemporaryDir folder;
    // Members are set up before the constructor's body, so this still gets the earlier folder. The
    // destructor puts it back before the temporary one is deleted.
    QString before = installationFolder();
    Files() { setInstallationFolder(folder.path()); }
    ~Files() override { setInstallationFolder(before); }

    void put(const QString &name, const QByteArray &bytes) {
        QDir(folder.path()).mkpath(QFileInfo(name).path());
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(bytes);
    }
    QByteArray bytes(const QString &name) {
        QFile file(folder.filePath(name));
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray("missing");
    }
};

TEST_F(Files, FindsStoredNamesInAnyLetterCase) {
    put("Recursos/Logo Tienda.GIF", "gif");
    EXPECT_EQ(diskPath("recursos\\logo tienda.gif"), folder.filePath("Recursos/Logo Tienda.GIF"));
    // The file doesn't exist yet, so its own name stays as written, while the folder above it is
    // found in its real spelling.
    EXPECT_EQ(diskPath(folder.path() + "\\RECURSOS\\new.gif"), folder.filePath("Recursos/new.gif"));
    EXPECT_EQ(storedPath(folder.filePath("Recursos/new.gif")), "Recursos\\new.gif");
    EXPECT_EQ(storedPath("/media/usb/a.txt"), "\\media\\usb\\a.txt");
    EXPECT_EQ(diskPath(storedPath("/media/usb/a.txt")), "/media/usb/a.txt");
    EXPECT_EQ(fileLength("RECURSOS\\logo tienda.gif"), 3);
    EXPECT_EQ(fileLength("recursos"), -1);
    EXPECT_TRUE(folderExists("recursos"));
}

TEST_F(Files, CopiesOnlyOverAFileWhenAsked) {
    put("a", "new");
    put("b", "old");
    EXPECT_FALSE(copyFile("a", "b"));
    EXPECT_EQ(bytes("b"), "old");
    EXPECT_TRUE(copyFile("a", "b", Existing::Replace));
    EXPECT_EQ(bytes("b"), "new");
    EXPECT_FALSE(copyFile("missing", "b", Existing::Replace));
    EXPECT_EQ(bytes("b"), "new");
    EXPECT_TRUE(deleteFile("B"));
    EXPECT_FALSE(fileExists("b"));
}

TEST_F(Files, ThatBelongTogetherAreReplacedAllOrNone) {
    put("diario.txt", "old");
    put("diario.txt.new", "what a killed program has left");
    // The folder of the second file is missing, so neither is replaced and the result names the
    // culprit. An empty result means success, as the call with Diario.txt shows.
    EXPECT_EQ(replaceFiles({{"diario.txt", "1"}, {"nowhere/cuentas.txt", "2"}}).value().file, "nowhere/cuentas.txt");
    EXPECT_EQ(bytes("diario.txt"), "old");
    EXPECT_FALSE(replaceFiles({{"Diario.txt", "1"}, {"cuentas.txt", "2"}}));
    EXPECT_EQ(bytes("diario.txt") + bytes("cuentas.txt"), "12");
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files), QStringList({"cuentas.txt", "diario.txt"}));
}

/// The accountant's folder may be a link to another machine's, and a till may write to a device.
TEST_F(Files, StayWhatTheyAreWhenTheyAreWritten) {
    QDir(folder.path()).mkdir("gestor");
    put("gestor/diario.txt", "old");
    put("new", "copied");
    const std::pair<const char *, std::function<bool(const QString &)>> ways[] = {
        {"1", [](const QString &to) { return !replaceFiles({{to, "1"}}); }},
        {"copied", [](const QString &to) { return copyFile("new", to, Existing::Replace); }},
        {"[a]\r\nb=c\r\n", [](const QString &to) { return iniWrite(to, "a", "b", "c"); }}};
    for (const auto &[written, write] : ways) {
        for (const char *name : {"diario.txt", "cuentas.txt"}) { // the second isn't there yet
            QFile::remove(folder.filePath(name));
            ASSERT_TRUE(QFile::link(QString("gestor/") + name, folder.filePath(name)));
            EXPECT_TRUE(write(name));
            // Moving a finished file over the name would put a plain file in place of the link and
            // leave the target untouched.
            EXPECT_TRUE(QFileInfo(folder.filePath(name)).isSymLink()) << name << written;
            EXPECT_EQ(bytes(QString("gestor/") + name), written) << name;
            QFile::remove(folder.filePath(QString("gestor/") + name));
        }
        if (written[0] == '[') continue;         // ini files are read first
        const QString device = folder.filePath("device");
        ASSERT_EQ(mkfifo(qPrintable(device), 0600), 0);
        QFile reader(device);
        // Opening a pipe only for writing waits for a reader, so this end is opened first, and for
        // both directions so that it doesn't wait itself. Without blocking, the read below returns
        // even if nothing has arrived.
        ASSERT_TRUE(reader.open(open(qPrintable(device), O_RDWR | O_NONBLOCK), QFile::ReadWrite | QFile::Unbuffered,
                                QFile::AutoCloseHandle));
        EXPECT_TRUE(write("device"));
        EXPECT_EQ(reader.read(100), written);
        EXPECT_TRUE(QFile::remove(device));
    }
}

TEST_F(Files, WritesLinesInTheCodePage) {
    TextFile log("log.txt", TextFile::Append);
    // Eight letters at one byte each in the code page. The two bytes of the line end are written
    // but not counted.
    EXPECT_EQ(log.write("5 €, año"), 8);
    EXPECT_EQ(log.write("漢"), TextFile::error);
    EXPECT_FALSE(TextFile("log.txt", TextFile::Replace)) << "another writer has it";
    EXPECT_EQ(bytes("log.txt"), "5 \x80, a\xF1o\r\n");
    EXPECT_TRUE(log.close());
    // Raw writes no line end. The object is gone at the end of the statement, which closes the
    // file before its bytes are compared.
    TextFile(QString("LOG.txt"), TextFile::Append, TextFile::Raw).write("raw");
    EXPECT_EQ(bytes("log.txt"), "5 \x80, a\xF1o\r\nraw");
    TextFile("log.txt", TextFile::Replace).write("x");
    EXPECT_EQ(bytes("log.txt"), "x\r\n");
}

TEST_F(Files, ReadsLines) {
    put("in.txt", "first \x80\r\n\r\nlast\nwithout end");
    TextFile file("in.txt");
    QString line;
    EXPECT_EQ(file.read(line), 7);
    EXPECT_EQ(line, "first €");
    // An empty line gives 0, which is not the end of the file, so a loop has to compare with
    // TextFile::end.
    EXPECT_EQ(file.read(line), 0);
    EXPECT_EQ(line, "");
    EXPECT_EQ(file.read(line), 4);
    // The last line counts although no line end follows it. The one before ended in a bare line
    // feed, which is accepted as well.
    EXPECT_EQ(file.read(line), 11);
    EXPECT_EQ(file.read(line), TextFile::end);
    EXPECT_FALSE(TextFile("none.txt"));
}

TEST(CodePage, TurnsEveryByteIntoALetterAndBack) {
    QByteArray all;
    for (int i = 0; i < 256; ++i) all += char(i);
    // Windows-1252 leaves a few bytes without a character, and these have to survive the way there
    // and back too.
    EXPECT_EQ(toCodePage(fromCodePage(all)), all);
    EXPECT_EQ(fromCodePage("\x80\x99"), "€™");
}
