/*
 * Checks how picture() turns a path with backslashes into an image, with a file in the
 * installation folder taking precedence, and how sharp() sizes the result. The icon table in the
 * project's resources is then held against the theme installed on disk. The installation folder is
 * global state, so the first test keeps the old one and puts it back at the end.
 */
#include "datawindow/pictures.h"
#include "system/files.h"
#include "testing/folder.h"
#include <QBuffer>
#include <QDir>
#include <QFile>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <gtest/gtest.h>

TEST(Pictures, AShopsOwnFileComesFirst) {
    QTemporaryDir shop;
    const QString before = installationFolder();
    setInstallationFolder(shop.path());
    const QImage icon = picture("recursos\\aceptar.gif");
    EXPECT_EQ(sharp(icon, {100, 100}).size(), QSize(100, 100));
    EXPECT_TRUE(picture("recursos\\logo.gif").isNull());
    EXPECT_TRUE(picture("_").isNull());
    EXPECT_TRUE(picture("").isNull());

    // Folder and file differ in case from the path asked for, and PNG bytes stand under a GIF
    // name: the lookup must ignore case and the format must come from the content.
    QDir(shop.path()).mkdir("Recursos");
    QImage own(3, 2, QImage::Format_RGB32);
    own.fill(Qt::red);
    own.save(shop.filePath("Recursos/Aceptar.GIF"), "PNG");
    EXPECT_EQ(picture("recursos\\aceptar.gif").size(), QSize(3, 2));
    EXPECT_EQ(sharp(picture("recursos\\aceptar.gif"), {100, 100}).size(), QSize(3, 2));

    QByteArray upright;                          // as a telephone stores it: turned, with a note of how to turn it back
    QBuffer stored(&upright);
    own.scaled(3000, 1500).save(&stored, "JPG");
    const char note[] = "\xff\xe1\0\x22" "Exif\0\0MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0";
    upright.insert(2, QByteArray(note, sizeof note));
    QFile photo(shop.filePath("Recursos/foto.jpg"));
    ASSERT_TRUE(photo.open(QFile::WriteOnly));
    photo.write(upright);
    photo.close();
    // Turned upright, 3000 x 1500 becomes 1500 x 3000, which comes out reduced to a height of
    // 2000.
    EXPECT_EQ(picture("recursos\\foto.jpg").size(), QSize(1000, 2000));

    QFile broken(shop.filePath("Recursos/cancelar.gif"));
    ASSERT_TRUE(broken.open(QFile::WriteOnly));
    broken.write("no picture");
    broken.close();
    EXPECT_TRUE(picture("recursos\\cancelar.gif").isNull());
    setInstallationFolder(before);
}

TEST(Pictures, EveryIconIsInTheTheme) {
    QFile table(projectFolder() + "/resources/pictures.inc");
    ASSERT_TRUE(table.open(QFile::ReadOnly));
    int icons = 0;
    for (auto found = QRegularExpression(R"re(\d+, "([a-z]+/\d+/[\w-]+)")re").globalMatch(QString::fromUtf8(table.readAll()));
         found.hasNext(); ++icons) {
        const QString icon = found.next().captured(1);
        EXPECT_TRUE(QFile::exists("/usr/share/icons/breeze/" + icon + ".svg")) << icon.toStdString();
    }
    // Without this, a pattern that matches nothing would let the loop pass unnoticed.
    EXPECT_GT(icons, 80);
}
