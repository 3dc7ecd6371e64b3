#include "testing/folder.h"
#include <QDir>
#include <QFile>
#include <QRegularExpression>
#include <gtest/gtest.h>

/// A folder of the platform includes only those before it.
TEST(Platform, LowerLayersKnowNothingOfUpperOnes) {
    const QStringList layers {"values", "system", "sql", "datawindow", "printing", "windows", "testing"};
    static const QRegularExpression include("#include \"(\\w+)/");
    for (const QString &layer : layers) {
        const QFileInfoList sources = QDir(projectFolder() + "/platform/" + layer).entryInfoList({"*.h", "*.cpp"});
        EXPECT_FALSE(sources.isEmpty()) << layer.toStdString();
        for (const QFileInfo &source : sources) {
            QFile file(source.filePath());
            ASSERT_TRUE(file.open(QIODevice::ReadOnly));
            for (const auto &found : include.globalMatch(QString::fromUtf8(file.readAll())))
                EXPECT_LE(layers.indexOf(found.captured(1)), layers.indexOf(layer)) << source.filePath().toStdString();
        }
    }
}
