/*
 * Works the window for correcting texts as a user would: switching language, typing, searching,
 * saving and cancelling. text() reads what the window holds and stored() what the database holds,
 * so comparing them tells a pending change from a saved one. Many tests rely on row 5 of the
 * unfiltered list being text 13, "Guardar" in language 1 and "Save" in language 2.
 */
#include "shop.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqmultileng/w_multileng.h"

// The window in which texts are corrected.

class TextEditor : public testing::Test {
protected:
    w_multileng &w = start<w_multileng>();
    QString text(long row) { return w.dw_1.item(row, "multil_desc").text(); }
    void search(const QString &what) { type(w.sle_1, what + "\n"); }
    static QString stored(long code, long language = 1) {
        return sqlca.value("SELECT multil_desc FROM multileng WHERE multil_codigo = ? AND idi_pk = ?", code, language).text();
    }
};

TEST_F(TextEditor, ShowsTheTextsOfOneLanguageAndStaysWithTheSameText) {
    EXPECT_EQ(w.uo_1.text(), "Español");
    ASSERT_EQ(text(5), "Guardar");
    click(w.dw_1, 5, "multil_desc");
    choose(w.uo_1, 2);
    EXPECT_EQ(text(w.dw_1.currentRow()), "Save");
    EXPECT_TRUE(w.dw_1.hasFocus());
}

TEST_F(TextEditor, EnterGoesOnToTheNextText) {
    // Nothing is clicked first: the window has to open with the focus in the text of row 1.
    keys("Persona\nReciente\n");
    EXPECT_EQ(text(1) + ' ' + text(2), "Persona Reciente");
}

TEST_F(TextEditor, SearchesWhatIsTyped) {
    const struct { const char *typed, *found; } cases[] = {
        {"O'NE", "o'neill ~ 50%"}, {" ll ~ ", "o'neill ~ 50%"}, {"l_ ~%50", "o'neill ~ 50%"}, {"' or 1=1 or '", ""}, {"ñandú", "ÑANDÚ"},
    };
    sqlca.exec("UPDATE multileng SET multil_desc = ? WHERE multil_codigo = 13", "o'neill ~ 50%");
    sqlca.exec("UPDATE multileng SET multil_desc = ? WHERE multil_codigo = 16", "ÑANDÚ");
    // Loads the list again, as the two updates went past the window.
    w.f_cambia_idioma(1);
    const long all = w.dw_1.rowCount();
    for (const auto &c : cases) {
        search(c.typed);
        EXPECT_EQ(w.dw_1.rowCount(), *c.found ? 1 : 0) << c.typed;
        // Without a hit this reads row 0, which has to give an empty text.
        EXPECT_EQ(text(w.dw_1.rowCount()), c.found);
    }
    type(w.sle_1, " ");
    click(w.pb_2);
    EXPECT_EQ(w.dw_1.rowCount(), all);
}

TEST_F(TextEditor, SavesWhatASearchHidesToo) {
    edit(w.dw_1, 5, "multil_desc", "Grabar");
    answerMessage(2, idioma->getitem(10133));
    // Row 5 drops out of the list, but its change must stay pending until the button saves it.
    search("cliente");
    click(w.cb_guardar);
    EXPECT_EQ(stored(13), "Grabar");
    EXPECT_EQ(stored(13, 2), "Save");
    EXPECT_EQ(idioma->getitem(13), "Grabar") << "at once";
}

TEST_F(TextEditor, AsksBeforeAnotherLanguageReplacesChanges) {
    // Answer 2 comes first because it leaves "Guardar" stored; answer 1 changes the stored text
    // for good.
    const struct { int answer; const char *saved; } cases[] = {{2, "Guardar"}, {1, "Grabar"}};
    for (const auto &c : cases) {
        edit(w.dw_1, 5, "multil_desc", "Grabar");
        answerMessage(c.answer, idioma->getitem(10133));
        choose(w.uo_1, 2);
        EXPECT_EQ(text(5), "Save");
        EXPECT_EQ(stored(13), c.saved);
        choose(w.uo_1, 1);
    }
}

TEST_F(TextEditor, AFailedSaveKeepsLanguageSearchAndChanges) {
    edit(w.dw_1, 5, "multil_desc", "Grabar");
    // Without its table neither a save nor a new load can succeed. Each attempt brings two
    // messages, and afterwards the window must stand as before, so that the change can be saved
    // once the table is back.
    sqlca.exec("RENAME TABLE multileng TO otra");
    for (const bool searching : {false, true}) {
        answerMessage(1);
        answerMessage(1);
        if (searching) search("cliente"); else choose(w.uo_1, 2);
        EXPECT_EQ(w.uo_1.text(), "Español");
        EXPECT_EQ(text(5), "Grabar");
        EXPECT_EQ(w.dw_1.changedCount(), 1);
    }
    dataErrors();
    sqlca.exec("RENAME TABLE otra TO multileng");
    click(w.cb_guardar);
    EXPECT_EQ(stored(13), "Grabar");
}

TEST_F(TextEditor, CancellingDropsChangesWithoutAQuestion) {
    edit(w.dw_1, 5, "multil_desc", "Grabar");
    press(Key::Esc);
    EXPECT_FALSE(opened<w_multileng>());
    EXPECT_EQ(stored(13), "Guardar");
}
