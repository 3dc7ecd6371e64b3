#include "shop.h"
#include "sql/cursor.h"
#include "testing/folder.h"
#include <QDirIterator>
#include <QFile>
#include <QHash>
#include <QRegularExpression>

// Words beside the number of a text in a source are what its users read: with a wrong number they would read something else.

class Wording : public testing::Test {
protected:
    Wording() {
        Cursor rows(sqlca, "SELECT multil_codigo, multil_desc FROM multileng WHERE idi_pk = 1");
        while (rows.next()) texts[rows.value(0).text()] = rows.value(1).text();
    }

    /// Without comments. A text that goes on in the next line is one, and so is what stands above and below the end of a line.
    template <class Check> static void eachSource(const QStringList &names, Check check) {
        static const QRegularExpression comment("(?<!:)//[^\n]*"), goesOn("\"\\s*\\n\\s*\""), lineEnd("\\s*\\n\\s*");
        QDirIterator files(projectFolder() + "/src", names, QDir::Files, QDirIterator::Subdirectories);
        while (files.hasNext()) {
            QFile file(files.next());
            ASSERT_TRUE(file.open(QFile::ReadOnly));
            SCOPED_TRACE(qPrintable(files.fileName()));
            check(QString::fromUtf8(file.readAll()).remove(comment).remove(goesOn).replace(lineEnd, " "));
        }
    }

    QHash<QString, QString> texts;
};

/// A text as far as its wording goes: without key, colon and the mark of texts that are replaced.
static QString plain(QString text) {
    text = text.remove("!!").remove('&').replace("\\t", "~t").replace("\\n", "~n").trimmed().toLower();
    return text.endsWith(':') ? text.chopped(1) : text;
}

TEST_F(Wording, OfTheLabelsIsThatOfTheirTexts) {
    static const QRegularExpression labelled("(?:text|title|label) ?= ?\"([^\"]+)\",? \\.?tag ?= ?\"I:(\\d+)#"),
        named("(?:I:|getitem\\()(\\d+)");
    eachSource({"*.h", "*.cpp", "*.srd"}, [&](const QString &source) {
        for (const auto &found : named.globalMatch(source)) EXPECT_TRUE(texts.contains(found.captured(1))) << qPrintable(found.captured());
        for (const auto &found : labelled.globalMatch(source))
            EXPECT_EQ(plain(found.captured(1)), plain(texts[found.captured(2)])) << qPrintable(found.captured());
    });
}

TEST_F(Wording, StandsBesideTheNumberOfEveryMessage) {
    const QString words = R"re((\d+), ?"((?:[^"\\]|\\.)*)")re";
    // As an argument or a default, and as a name; what else has a number and a text in braces is a row of a table.
    const QRegularExpression worded("(?|(?:[(=?:] ?|Mensaje ?)\\{" + words + "\\}|\\{" + words + "\\} ?\\)"
                                    "|\\bnumeroDe\\(" + words + "\\))");
    const QRegularExpression bare("\\b(?:show(?:Warning|Error|Notice|NotSaved)|confirmed|f_aviso|getitem|f_get_item)\\("
                                  "(?:[^;{},\"]*\\? ?)?\\d+ ?[,):]");
    int compared = 0;
    eachSource({"*.h", "*.cpp"}, [&](const QString &source) {
        for (const auto &found : worded.globalMatch(source)) {
            QString said = found.captured(2);
            said.replace("\\\"", "\"").replace("\\\\", "\\");
            EXPECT_EQ(said, texts[found.captured(1)]) << qPrintable(found.captured(1));
            ++compared;
        }
        for (const auto &found : bare.globalMatch(source)) ADD_FAILURE() << "a number without its words: " << qPrintable(found.captured());
    });
    EXPECT_GT(compared, 0);
}
