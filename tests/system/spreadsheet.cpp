/*
 * Feeds tables in several formats to readSpreadsheet and compares the rows as one flat text, with
 * "|" between cells and a line break between rows. Sample workbooks come from the project folder,
 * while bytes made in a test are first written to a temporary file. The last tests damage
 * workbooks or forge one, to see that the reader still returns and does not take far more memory
 * than the file could need.
 */
#include "system/spreadsheet.h"
#include "testing/folder.h"
#include <QFile>
#include <QTemporaryDir>
#include <gtest/gtest.h>
#include <sys/resource.h>

class Spreadsheets : public testing::Test {
protected:
    // A refusal becomes the word "unreadable", which keeps it apart from a table without rows.
    static QString read(const QString &file) {
        QList<QStringList> rows;
        if (!readSpreadsheet(file, rows)) return "unreadable";
        QStringList lines;
        for (const QStringList &row : rows) lines << row.join('|');
        return lines.join('\n');
    }
    // The file is called table.txt whatever the bytes are, so the format has to be found from the
    // content. Closing it before the read brings buffered bytes to disk.
    QString read(const QByteArray &bytes) {
        QFile file(folder.filePath("table.txt"));
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(bytes);
        file.close();
        return read(file.fileName());
    }
    QTemporaryDir folder;
};

TEST_F(Spreadsheets, ReadWorkbooks) {
    for (const char *name : {"table.xlsx", "table.xls"})
        EXPECT_EQ(read(projectFolder() + "/tests/system/" + name),
                  "Referencia|Descripción|Cantidad|Precio\nCAM-10|CAMISETA|12|0.3\n00123|TUBO 1/2\"|2.5|17.28\n|||fin") << name;
    for (const char *name : {"hidden.xlsx", "hidden.xls"})       // in the first one, 200,000 rows lie between
        EXPECT_EQ(read(projectFolder() + "/tests/system/" + name), "A-1|TAZA\nA-2|PLATO") << name;
}

TEST_F(Spreadsheets, ReadWhatVeryOldProgramsWrite) {
    const QByteArray sheet = QByteArray::fromHex("0900040002001000 04000a00 00000000 000000 0241d1 03000f00 00000100 000000"
                                                 " 000000000000044002000900 01000000 000000 0700 0a000000");
    EXPECT_EQ(read(sheet), "AÑ|2.5\n7");
}

TEST_F(Spreadsheets, ReadTextAsItComes) {
    // Bytes that hold zeros come with their count, 10 and 8 here, since QByteArray would otherwise
    // stop at the first zero. The separator depends on the text: in "A-2;x\tB\t1" tabs part the
    // cells, and the semicolon stays inside its cell.
    const struct { QByteArray bytes; const char *rows; } cases[] = {
        {"A-1\tCAMI\xD3N\t12,50\r\n\r\nA-2;x\tB\t1\r\n", "A-1|CAMIÓN|12,50\nA-2;x|B|1"},                     // Windows-1252
        {"\xEF\xBB\xBF" "A;\"CAMI\xC3\x93N \"\"G\"\"; rojo\";1,5\n", "A|CAMIÓN \"G\"; rojo|1,5"}, // UTF-8 as spreadsheets save it
        {QByteArray("\xFF\xFE" "A\0\t\0" "1\0\n\0", 10), "A|1"},                                            // "Unicode text"
        {"A,\"x\ny\",1.50\nB,,2", "A|x\ny|1.50\nB||2"},
        {"A;\"ESPECIAL;1\nB;2;3\n", "A|\"ESPECIAL|1\nB|2|3"},                                               // a quote without its end
        {"A;1,5;x\rB;2,5;y\r", "A|1,5|x\nB|2,5|y"},                                                         // "CSV (Macintosh)"
        {"A|1,5|x\nB|2,5|y", "A|1,5|x\nB|2,5|y"},
        {"A;1\r\n\x1A", "A|1"},                                                                             // of an old program
        {"A-1;=\"0012\" ;\"=\"\"0013\"\"\"\n", "A-1|0012|0013"},                                               // texts, for a spreadsheet
        {"", ""},
        {"\n<html><table>\n<tr><td>A-1</td></tr>\n</table></html>", "unreadable"},
        {QByteArray("\x89PNG\0\0;\n", 8), "unreadable"},
    };
    for (const auto &c : cases) EXPECT_EQ(read(c.bytes), c.rows);
    EXPECT_EQ(read(folder.filePath("missing")), "unreadable");
}

TEST_F(Spreadsheets, RefuseBrokenWorkbooks) {
    for (const char *name : {"table.xlsx", "table.xls"}) {
        QFile whole(projectFolder() + "/tests/system/" + name);
        ASSERT_TRUE(whole.open(QFile::ReadOnly));
        const QByteArray bytes = whole.readAll();
        EXPECT_EQ(read(bytes.first(bytes.size() / 2)), "unreadable") << name;
        // One byte is inverted at a time, at steps of 97, and in a fresh copy, so that damage does
        // not add up. A crash or a hang is what would show here.
        for (qsizetype at = 30; at < bytes.size(); at += 97) {   // any result will do, as long as it returns
            QByteArray broken = bytes;
            broken[at] = char(~broken[at]);
            read(broken);
        }
    }
}

/// Sectors that name each other in a circle: once they made gigabytes out of a small file.
TEST_F(Spreadsheets, ReadNoMoreThanThereIs) {
    QByteArray circle = QByteArray::fromHex("D0CF11E0A1B11AE1") + QByteArray(100 << 10, 0);
    circle[30] = 9;                              // sectors of 512 bytes
    circle.replace(72, 4, QByteArray(4, '\xFF'));                // their numbers lie in any amount of sectors
    const auto memory = [] {
        // ru_maxrss is the peak of the whole process and never falls, so the difference is the
        // growth beyond what went before: at most about 50 MB for a file of about 100 kB.
        rusage used;
        getrusage(RUSAGE_SELF, &used);
        return used.ru_maxrss;                   // kB
    };
    const long before = memory();
    EXPECT_EQ(read(circle), "unreadable");
    EXPECT_LT(memory() - before, 50'000);
}
