#include "shop.h"
#include "sql/cursor.h"
#include "testing/folder.h"
#include <QDirIterator>
#include <QFile>
#include <QHash>
#include <QRegularExpression>

// What a source says beside the number of a text is what its users read: with a wrong number they would read something else.

/// As far as wording goes: without key, colon and the mark of texts that are replaced.
static QString plain(QString text) {
    text = text.remove("!!").remove('&').replace("\\t", "~t").replace("\\n", "~n").trimmed().toLower();
    return text.endsWith(':') ? text.chopped(1) : text;
}

TEST(Wording, OfTheSourcesIsThatOfTheirTexts) {
    QHash<QString, QString> texts;
    Cursor rows(sqlca, "SELECT multil_codigo, multil_desc FROM multileng WHERE idi_pk = 1");
    while (rows.next()) texts[rows.value(0).text()] = rows.value(1).text();

    static const QRegularExpression labelled("(?:text|title|label) ?= ?\"([^\"]+)\",? \\.?tag ?= ?\"I:(\\d+)#");
    static const QRegularExpression named("(?:I:|getitem\\(|f_get_item\\(|showWarning\\(|showError\\(|showNotice\\(|confirmed\\()(\\d+)");
    QDirIterator files(projectFolder() + "/src", {"*.h", "*.cpp", "*.srd"}, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        QFile file(files.next());
        ASSERT_TRUE(file.open(QFile::ReadOnly));
        const QString source = QString::fromUtf8(file.readAll());
        SCOPED_TRACE(qPrintable(files.fileName()));
        for (const auto &found : named.globalMatch(source)) EXPECT_TRUE(texts.contains(found.captured(1))) << qPrintable(found.captured());
        for (const auto &found : labelled.globalMatch(source)) EXPECT_EQ(plain(found.captured(1)), plain(texts[found.captured(2)])) << qPrintable(found.captured());
    }
}
