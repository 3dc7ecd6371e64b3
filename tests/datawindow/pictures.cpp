#include "datawindow/pictures.h"
#include "system/files.h"
#include "testing/folder.h"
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

    QDir(shop.path()).mkdir("Recursos");
    QImage own(3, 2, QImage::Format_RGB32);
    own.fill(Qt::red);
    own.save(shop.filePath("Recursos/Aceptar.GIF"), "PNG");
    EXPECT_EQ(picture("recursos\\aceptar.gif").size(), QSize(3, 2));
    EXPECT_EQ(sharp(picture("recursos\\aceptar.gif"), {100, 100}).size(), QSize(3, 2));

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
    EXPECT_GT(icons, 80);
}
