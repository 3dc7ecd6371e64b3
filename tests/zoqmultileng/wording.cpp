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

static QHash<QString, QString> storedTexts() {
    QHash<QString, QString> texts;
    Cursor rows(sqlca, "SELECT multil_codigo, multil_desc FROM multileng WHERE idi_pk = 1");
    while (rows.next()) texts[rows.value(0).text()] = rows.value(1).text();
    return texts;
}

TEST(Wording, OfTheSourcesIsThatOfTheirTexts) {
    const QHash<QString, QString> texts = storedTexts();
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

/// What the literals say together: a long text stands on several lines.
static QString joined(const QString &literals) {
    static const QRegularExpression between("\"\\s+\"");
    return literals.trimmed().sliced(1).chopped(1).remove(between).replace("\\\"", "\"").replace("\\t", "~t").replace("\\n", "~n").replace("\\\\", "\\");
}

TEST(Wording, StandsBesideTheNumberOfEveryMessage) {
    const QHash<QString, QString> texts = storedTexts();
    const QString words = R"re((\d+),\s*((?:"(?:[^"\\]|\\.)*"\s*)+))re";
    // As an argument or a default, and as a name; what else has a number and a text in braces is a row of a table.
    const QRegularExpression worded("(?|(?:[(=?:]\\s*|Mensaje ?)\\{" + words + "\\}|\\{" + words + "\\}\\s*\\)|\\bmensaje\\(" + words + "\\))");
    const QRegularExpression bare("\\b(?:show(?:Warning|Error|Notice|NotSaved)|confirmed|f_aviso|getitem|f_get_item)\\((?:[^;{},\"]*\\? ?)?\\d+ ?[,):]");
    int compared = 0;
    QDirIterator files(projectFolder() + "/src", {"*.h", "*.cpp"}, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        QFile file(files.next());
        ASSERT_TRUE(file.open(QFile::ReadOnly));
        const QString source = QString::fromUtf8(file.readAll());
        SCOPED_TRACE(qPrintable(files.fileName()));
        for (const auto &found : worded.globalMatch(source)) {
            EXPECT_EQ(joined(found.captured(2)), texts[found.captured(1)]) << qPrintable(found.captured(1));
            ++compared;
        }
        for (const auto &found : bare.globalMatch(source)) ADD_FAILURE() << "a number without its words: " << qPrintable(found.captured());
    }
    EXPECT_GT(compared, 0);
}
