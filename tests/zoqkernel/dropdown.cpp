/*
 * Tests a drop-down whose entries stand for rows of a table, told apart by key and not by text.
 * Each test starts with four seasons in the table, sets is_opcional or is_filtro where it needs
 * them, and calls f_init() to read the rows. It then chooses, searches or changes the table, and
 * compares the entries, the chosen key or the reports of selectionchanged. told() returns those
 * reports and empties their list.
 */
#include "shop.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/windows/w_raiz.h"

// Drop-downs over the rows of a table, here the seasons.

namespace {

class w_temporadas : public w_raiz {
public:
    w_temporadas() {
        change({.width = 1700, .height = 1300});
        uo_temporada.selectionchanged = [this](long clave, bool usuario) {
            dicho << QString("%1%2").arg(clave).arg(usuario ? " user" : "");
        };
    }
    uvo_dropdown   uo_temporada {*this, {.at = {40, 40, 800}, .tab = 10}, {"ds_temporada", "tempo_pk", "tempo_desc"}};
    SingleLineEdit sle_1        {*this, {.at = {40, 240, 800, 92}, .tab = 20}};
    QStringList dicho;
};
const Opens<w_temporadas> opens {"w_temporadas"};

class w_otra : public w_raiz {};
const Opens<w_otra> other {"w_otra"};

class Dropdown : public testing::Test {
protected:
    Dropdown() {
        sqlca.exec("DELETE FROM temporada");
        // Two rows share a text, one holds an apostrophe, and one reads the same as an optional
        // entry used below, so matching by text alone would go wrong.
        sqlca.exec("INSERT INTO temporada (tempo_pk, tempo_desc) VALUES (7, 'VERANO'), (3, 'O''HARA'), (9, 'VERANO'), (5, 'TODAS')");
    }
    // Members are set up before the constructor's body, so the window opens before these rows are
    // in. The reference below needs w and must stay after it.
    w_temporadas &w = start<w_temporadas>();
    uvo_dropdown &list = w.uo_temporada;
    QStringList told() { return std::exchange(w.dicho, {}); }
};

} // namespace

TEST_F(Dropdown, AnEntryStandsForItsRowWhateverItsText) {
    list.is_opcional = "TODAS";
    list.f_init();
    EXPECT_EQ(list.totalItems(), 5);
    EXPECT_EQ(list.f_get_data(), -1);
    EXPECT_EQ(told(), QStringList("-1"));

    // After the optional entry, which stands for -1, the rows come by falling key: 9, 7, 5, 3.
    const struct { int entry; long key; const char *text; } entries[] = {
        {1, -1, "TODAS"}, {2, 9, "VERANO"}, {3, 7, "VERANO"}, {4, 5, "TODAS"}, {5, 3, "O'HARA"}};
    for (const auto &e : entries) {
        choose(list, e.entry);
        EXPECT_EQ(list.f_get_data(), e.key);
        EXPECT_EQ(list.f_get_desc(), e.text);
        EXPECT_EQ(told(), e.entry == 1 ? QStringList() : QStringList(QString("%1 user").arg(e.key))) << "only when it has changed";
        list.f_select_row(1);
        EXPECT_EQ(list.f_find_item(e.key), e.key > 0);
        EXPECT_EQ(list.selected(), e.entry);
        // A selection made by code is reported without "user", and even when nothing changes: for
        // key -1 the log holds "-1" twice.
        EXPECT_EQ(told(), QStringList({"-1", QString::number(e.key)}));
    }
    EXPECT_TRUE(list.f_find_desc("O'HARA"));
    EXPECT_EQ(list.f_get_data(), 3);
}

TEST_F(Dropdown, WhatIsNotThereLeavesTheOptionalEntryOrNoChoice) {
    list.f_init();
    EXPECT_FALSE(list.f_find_item(4));
    EXPECT_TRUE(list.f_get_data().isNull());
    EXPECT_EQ(list.f_get_desc(), "");
    list.is_opcional = "[Sin Datos]";
    list.f_init();
    EXPECT_TRUE(list.f_find_item(9));
    for (const Value &missing : {Value(4), Value()}) {
        EXPECT_FALSE(list.f_find_item(missing));
        EXPECT_EQ(list.f_get_data(), -1);
    }
}

TEST_F(Dropdown, ShowsTheRowsThatHold) {
    list.is_filtro = "tempo_pk <> 5";
    list.f_init(Where().add("tempo_pk > ?", 3));
    // Both conditions apply together: the Where drops key 3 and is_filtro drops 5. Without an
    // optional entry the first row, 9, starts out chosen.
    EXPECT_EQ(list.totalItems(), 2);
    EXPECT_EQ(list.f_get_data(), 9);
    long clave = 0;
    list.selectionchanged = [&](long valor) { clave = valor; };
    choose(list, 2);
    EXPECT_GT(clave, 3);

    list.is_filtro = "tempo_pk = 100";
    list.f_init();
    EXPECT_EQ(list.totalItems(), 0);
    EXPECT_TRUE(list.f_get_data().isNull()) << "the key of a row that isn't offered any more";
}

TEST_F(Dropdown, OffersWhatIsNewWhenItsWindowIsEnteredAgain) {
    const auto entries = [this] {
        QStringList texts;
        for (int n = 1; n <= list.totalItems(); ++n) texts << list.text(n);
        return texts.join(' ');
    };
    const auto comeBack = [] {
        start<w_otra>().leave();
        settle();
    };
    list.is_opcional = "-";
    list.f_init(Where().add("tempo_pk <> ?", 5));
    list.f_find_item(7);
    told();
    sqlca.exec("INSERT INTO temporada (tempo_pk, tempo_desc) VALUES (11, 'INVIERNO'), (12, 'ZETA')");
    comeBack();
    EXPECT_EQ(entries(), "- ZETA INVIERNO VERANO VERANO O'HARA");
    EXPECT_EQ(list.f_get_data(), 7);
    sqlca.exec("DELETE FROM temporada WHERE tempo_pk = 7");
    comeBack();
    EXPECT_EQ(list.f_get_data(), -1);
    // Rereading on return reports nothing, although the choice fell from the deleted 7 to the
    // optional -1.
    EXPECT_EQ(told(), QStringList());

    list.f_find_item(9);
    sqlca.exec("RENAME TABLE temporada TO lost");                // as while the server is away
    comeBack();
    list.f_init();
    sqlca.exec("RENAME TABLE lost TO temporada");
    // One failure comes from the return to the window and one from f_init().
    EXPECT_EQ(dataErrors().size(), 2);
    EXPECT_EQ(entries(), "- ZETA INVIERNO VERANO O'HARA");
    EXPECT_EQ(list.f_get_data(), 9) << "and not all of them";
}

TEST_F(Dropdown, ABrokenFilterLeavesAllAsItWas) {
    list.f_init();
    list.f_find_item(7);
    sqlca.exec("DELETE FROM temporada WHERE tempo_pk = 3");
    list.is_filtro = "tempo_pk <";
    list.f_init();
    // Still four, the deleted row among them: a failed read leaves the old entries in place.
    EXPECT_EQ(list.totalItems(), 4);
    EXPECT_EQ(list.f_get_data(), 7);
    EXPECT_EQ(dataErrors().size(), 1);
}

TEST_F(Dropdown, KeepsTheCaretWhileTheUserIsElsewhere) {
    list.change({.editable = true});
    list.f_init();
    list.setText("");
    type(list, "VERANO TARDIO");
    EXPECT_EQ(list.f_get_desc(), "VERANO TARDIO");
    EXPECT_TRUE(list.f_get_data().isNull());
    // Positions count from 1, so this selects "TARDIO" after the seven characters of "VERANO ".
    // The selection must outlast the trip to sle_1 for the 2 to replace just that word.
    list.selectText(8, 6);
    click(w.sle_1);
    list.setFocus();
    keys("2");
    EXPECT_EQ(list.f_get_desc(), "VERANO 2");
}
