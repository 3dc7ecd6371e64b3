/*
 * Tests how the language of the windows is chosen, and how languages and their texts are kept.
 * Keys and clicks drive the windows; what they leave is then read from the windows, a global, the
 * ini file and the tables. An expected message gets its answer before the action that raises it.
 * One fixture opens another window ahead of the language choice, the other opens the maintenance
 * of languages.
 */
#include "shop.h"
#include "system/files.h"
#include "system/ini.h"
#include "zoqidioma/w_idioma.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqtactil/uo_teclado.h"
#include <QTemporaryDir>

namespace {

class w_otra : public w_raiz {
public:
    // The 13 in the tag is the multil_codigo of its text, which is Save in language 2.
    CommandButton cb_guardar {*this, {.at = {0, 0, 400, 80}, .text = "Guardar", .tag = "I:13#"}};
    uo_teclado    uo_1 {*this};
};
const Opens<w_otra> opens {"w_otra"};

long count(const char *table, long language) {
    // A table name can't be bound to a placeholder, so it is put into the text; the language is
    // bound.
    return sqlca.value(QString("SELECT count(*) FROM %1 WHERE idi_pk = ?").arg(table), language).toLong();
}

}

class LanguageChoice : public testing::Test {
protected:
    // Runs after the members are initialised in the order of their declaration: the folder, the
    // other window, then the choice on top of it.
    LanguageChoice() { setInstallationFolder(folder.path()); }
    QTemporaryDir folder;
    w_otra &other = start<w_otra>();
    w_idioma &w = start<w_idioma>();
};

TEST_F(LanguageChoice, ReachesOpenWindowsAndTheNextStart) {
    EXPECT_EQ(w.dw_1.currentRow(), 1);
    press(Key::Down);
    keys("\n");
    EXPECT_FALSE(opened<w_idioma>());
    EXPECT_EQ(gl_idioma, 2);
    EXPECT_EQ(iniRead(fconfig, "Idioma", "Idioma"), "2");
    EXPECT_EQ(other.cb_guardar.text(), "Save");
    EXPECT_NO_THROW(other.uo_1.f_tecla("Caps Lock"));
    EXPECT_EQ(start<w_idioma>().dw_1.currentRow(), 2);
}

TEST_F(LanguageChoice, LeavesEverythingWhenItIsCancelledOrTheLanguageHasNoTexts) {
    sqlca.exec("DELETE FROM multileng WHERE idi_pk = 2");
    click(w.dw_1, 2);
    answerMessage(1, "El idioma elegido no tiene textos.");
    click(w.pb_1);
    EXPECT_TRUE(opened<w_idioma>());
    press(Key::Esc);
    EXPECT_FALSE(opened<w_idioma>());
    EXPECT_EQ(gl_idioma, 1);
    EXPECT_EQ(other.cb_guardar.text(), "Guardar");
    EXPECT_FALSE(fileExists(fconfig));
}

class Languages : public testing::Test {
protected:
    w_mantenimiento_simple &w = startAs<w_mantenimiento_simple>(show("w_mantenimiento_idiomas"));
    Languages() { settle(); }
};

TEST_F(Languages, ANewOneBeginsWithTheTextsOfTheOneInUse) {
    // Puts language 2 in use and gives the number of its texts, so the copies say Save and not
    // Guardar.
    const long texts = idioma->f_init(2);
    click(w.cb_insertar);
    keys("FR\tFrançais");
    click(w.cb_insertar);
    keys("PT\tPortuguês\t");
    click(w.cb_guardar);
    for (long language : {3, 4}) {
        EXPECT_EQ(count("idi_idioma", language), 1);
        EXPECT_EQ(count("multileng", language), texts);
    }
    EXPECT_EQ(sqlca.value("SELECT multil_desc FROM multileng WHERE idi_pk = 3 AND multil_codigo = 13").text(), "Save");
}

TEST_F(Languages, NewOnesAndTheirTextsAreSavedTogetherOrNotAtAll) {
    click(w.cb_insertar);
    keys("FR\tFrançais\t");
    // Refuses the texts of language 3 but not its row in idi_idioma, so a count of 0 there shows
    // that the row was taken back too.
    sqlca.exec("ALTER TABLE multileng ADD CONSTRAINT full CHECK (idi_pk < 3)");
    answerMessage(1, idioma->getitem(11394));
    click(w.cb_guardar);
    EXPECT_EQ(dataErrors().size(), 1);
    EXPECT_EQ(count("idi_idioma", 3), 0);
    sqlca.exec("ALTER TABLE multileng DROP CONSTRAINT full");
    click(w.cb_guardar);
    EXPECT_EQ(count("idi_idioma", 3), 1);
    EXPECT_GT(count("multileng", 3), 1000);
}

TEST_F(Languages, OneWithoutTextsGetsThemWithTheNextSave) {
    sqlca.exec("DELETE FROM multileng WHERE idi_pk = 2");
    click(w.cb_guardar);
    EXPECT_EQ(count("multileng", 2), count("multileng", 1));
}

TEST_F(Languages, OneStaysActive) {
    // The two clicks leave both inactive, which the save refuses; the sum of 2 shows that the
    // table still has both active.
    for (long row : {1, 2}) click(w.dw_1, row, "idi_activo");
    answerMessage(1, idioma->getitem(10427));
    click(w.cb_guardar);
    answerMessage(1, idioma->getitem(10133));
    answerMessage(1, idioma->getitem(10427));
    click(w.pb_1);
    EXPECT_TRUE(opened("w_mantenimiento_idiomas"));
    EXPECT_EQ(sqlca.value("SELECT sum(idi_activo) FROM idi_idioma").toLong(), 2);
}

TEST_F(Languages, AnotherIsBegunWhenTheLastHasItsCode) {
    click(w.cb_insertar);
    click(w.cb_insertar);
    // The last row has no code yet, so neither the second click nor this key adds a fourth row.
    press(Key::Down);
    EXPECT_EQ(w.dw_1.rowCount(), 3);
    click(w.dw_1, 3, "idi_cod");
    keys("FR");
    press(Key::Down);
    EXPECT_EQ(w.dw_1.rowCount(), 4);
}

TEST_F(Languages, HaveAPictureWhosePathFits) {
    // A path, a cancelled choice, and a path of 65 characters that is refused. The first is what
    // gets saved, with backslashes.
    for (const QString &chosen : {QString("/tmp/frances.gif"), QString(""), "/tmp/" + QString(60, 'x')}) {
        answerFile(chosen);
        if (chosen.size() > 60) answerMessage(1, idioma->getitem(11903));
        click(w.dw_1, 1, "b_image");
    }
    EXPECT_EQ(dataErrors().size(), 1);
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT idi_imagen FROM idi_idioma WHERE idi_pk = 1").text(), "\\tmp\\frances.gif");
}
