/*
 * Checks how settings files are read and changed, on real files in a temporary folder that each
 * test gets anew. Tests lay down exact bytes with put, call iniRead or iniWrite, and compare the
 * value read back or the raw bytes on disk. The bytes show what a value alone cannot: that line
 * ends, comments, encoding and neighbouring lines outlive a change.
 */
#include "system/ini.h"
#include <QFile>
#include <QTemporaryDir>
#include <gtest/gtest.h>

class Ini : public testing::Test {
protected:
    QTemporaryDir folder;
    // Members are initialised in the order they are declared, so folder has to stand above this
    // line.
    QString file = folder.filePath("venta.ini");
    void put(const QByteArray &bytes) {
        QFile disk(file);
        ASSERT_TRUE(disk.open(QFile::WriteOnly));
        disk.write(bytes);
    }
    QByteArray bytes() {
        QFile disk(file);
        return disk.open(QFile::ReadOnly) ? disk.readAll() : QByteArray("missing");
    }
    std::string read(const char *section, const char *key) { return iniRead(file, section, key, "other").toStdString(); }
};

TEST_F(Ini, ReadsFilesAsShopsHaveThem) {
    put("; till 1\r\n[BBDD]\r\nParametros = \"DATABASE=x;UID=y;\"\r\nVacio=\r\n\r\n[Caja]\r\ncaja=3\r\nnombre=A\xF1o 5 \x80\r\n"
        "impresora=\"HP\tdriver\tUSB\"\r\n");
    struct { const char *section, *key, *value; } cases[] = {
        {"bbdd", "parametros", "DATABASE=x;UID=y;"}, {"BBDD", "Vacio", ""}, {"BBDD", "caja", "other"}, {"CAJA", "Caja", "3"},
        {"Caja", "nombre", "Año 5 €"}, {"Caja", "impresora", "HP\tdriver\tUSB"}, {"Idioma", "x", "other"},
    };
    for (auto &c : cases) EXPECT_EQ(read(c.section, c.key), c.value) << c.section << " " << c.key;
    EXPECT_EQ(iniRead(folder.filePath("none.ini"), "a", "b"), "");
}

TEST_F(Ini, ChangesOneLineAndKeepsTheRest) {
    put("; a\xF1o\r\n[Caja]\r\nCaja = 3\r\nx=1\r\n\r\n[Otra]\r\njunk\r\n");
    EXPECT_TRUE(iniWrite(file, "caja", "caja", "4"));
    EXPECT_TRUE(iniWrite(file, "Caja", "nombre", "señal"));
    EXPECT_TRUE(iniWrite(file, "Nueva", "k", " v "));
    // A replaced line keeps its own spelling of the key and the blank before the sign: "Caja = 3"
    // becomes "Caja =4". A new key goes below the last filled line of its section, and quotes keep
    // the outer blanks of " v ". The literal is split after \xF1 because a hex escape would
    // swallow the "a" that follows.
    EXPECT_EQ(bytes(), "; a\xF1o\r\n[Caja]\r\nCaja =4\r\nx=1\r\nnombre=se\xF1" "al\r\n\r\n[Otra]\r\njunk\r\n\r\n[Nueva]\r\nk=\" v \"\r\n");
    EXPECT_EQ(read("nueva", "K"), " v ");
}

TEST_F(Ini, KeepsTheEncodingOfTheFile) {
    put("\xEF\xBB\xBF[Caja]\nnombre=año\n");
    EXPECT_EQ(read("Caja", "nombre"), "año");
    EXPECT_TRUE(iniWrite(file, "Caja", "otro", "€"));
    EXPECT_EQ(bytes(), "\xEF\xBB\xBF[Caja]\nnombre=año\notro=€\n");
    put("[Caja]\r\nnombre=a\xF1o\r\n");
    // Windows-1252 has no byte for this character, so the write is refused and the old value
    // stays.
    EXPECT_FALSE(iniWrite(file, "Caja", "nombre", "漢"));
    EXPECT_EQ(read("Caja", "nombre"), "año");
}

TEST_F(Ini, KeepsAStatementOfSeveralLinesInOne) {
    // The last line looks like the head of a section, but must not open one when the file is read.
    const QString statement = "SELECT a\nFROM b\n\n[Caja]";
    EXPECT_TRUE(iniWrite(file, "Clientes", "SQL", statement));
    EXPECT_EQ(iniRead(file, "Clientes", "SQL"), statement);
    EXPECT_EQ(read("Caja", "x"), "other");
    EXPECT_FALSE(iniWrite(file, "a\n[b]", "k", "v"));
    EXPECT_FALSE(iniWrite(file, "a", "k=1\nx", "v"));
}

TEST_F(Ini, KeepsWhoMayReadIt) {
    const auto others = QFile::ReadGroup | QFile::ReadOther;
    EXPECT_TRUE(iniWrite(file, "BBDD", "Parametros", "PWD=secret;"));
    EXPECT_FALSE(QFile::permissions(file) & others);
    QFile::setPermissions(file, QFile::ReadOwner | QFile::WriteOwner | QFile::ReadGroup);
    EXPECT_TRUE(iniWrite(file, "BBDD", "Parametros", "PWD=other;"));
    EXPECT_TRUE(QFile::permissions(file) & QFile::ReadGroup);

    const QString link = folder.filePath("link.ini");
    ASSERT_TRUE(QFile::link(file, link));
    EXPECT_TRUE(iniWrite(link, "Caja", "caja", "7"));
    EXPECT_EQ(read("Caja", "caja"), "7");
    EXPECT_TRUE(QFileInfo(link).isSymLink());
}
