/*
 * Checks how a stored text becomes a shown one, with values put in place of its marks, and how
 * choosing a language switches the program's texts together with those of Qt.
 */
#include "shop.h"
#include "zoqmultileng/nvo_multileng.h"
#include <QCoreApplication>

TEST(Texts, TakeValuesInTheirPlaces) {
    const struct { const char *stored; QStringList values; const char *shown; } cases[] = {
        {"%1~n%2", {"a", "b"}, "a\nb"},
        {"~t%1 %2 %3 %4", {}, "\t      %4"},
        {"%2 %1", {"a", "%1"}, "%1 a"},          // a value is never read as a mark
        {"%1", {""}, ""},
        {"%12", {"a", "b"}, "a2"},
        {"%12 %1", {"1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11", "12"}, "12 1"},
    };
    for (const auto &c : cases) {
        sqlca.exec("REPLACE INTO multileng (multil_codigo, idi_pk, multil_desc) VALUES (99999, 1, ?)", c.stored);
        // Makes the next use of idioma start afresh, so that it reads the text just stored.
        endServices();
        EXPECT_EQ(idioma->f_get_item(99999, c.values), c.shown) << c.stored;
    }
    EXPECT_EQ(idioma->getitem(99998), "El item '99998' no existe en tabla de mensajes");
}

TEST(Texts, ComeInTheLanguageOfTheUser) {
    const auto ofToolkit = [] { return QCoreApplication::translate("QPlatformTheme", "Cancel"); };
    EXPECT_GT(idioma->f_init(1), 1000);
    EXPECT_EQ(idioma->getitem(13), "Guardar");
    EXPECT_EQ(ofToolkit(), "Cancelar");
    EXPECT_GT(idioma->f_init(2), 1000);
    EXPECT_EQ(idioma->getitem(13), "Save");
    EXPECT_EQ(ofToolkit(), "Cancel");
    answerMessage(1, "The chosen language has no texts.");
    // A language without texts is refused with 0, and the one before stays in use.
    EXPECT_EQ(idioma->f_init(77), 0);
    EXPECT_EQ(idioma->getitem(13), "Save");
}
