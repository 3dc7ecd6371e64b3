/*
 * Checks the two helpers through which windows save. saveList gives keys to a list's new rows and
 * writes them, shows a message when the database fails and keeps the changes for another try;
 * savedOrGivenUp asks about pending changes and returns whether the caller may leave.
 */
#include "datawindow/datastore.h"
#include "shop.h"
#include "windows/controls.h"
#include "windows/datawindow.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/saving.h"
#include "zoqmultileng/nvo_multileng.h"

TEST(Saving, AListTellsWhenItFailedAndKeepsItsChanges) {
    DataStore colours;
    colours.createFromStatement("SELECT color_pk, color_desc FROM color");
    colours.retrieve();
    colours.row(colours.insertRow()).set("color_desc", "ROJO");
    // A step that returns false stops the save without a message, as no answer is lined up here.
    EXPECT_FALSE(saveList(colours, [] { return false; }));
    EXPECT_EQ(colours.changedCount(), 1);

    sqlca.exec("DELETE FROM indices WHERE indi_tabla = 'color'");
    answerMessage(1, idioma->getitem(11394));
    EXPECT_FALSE(saveList(colours));
    EXPECT_EQ(dataErrors().size(), 1);
    EXPECT_EQ(colours.changedCount(), 1);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM color WHERE color_desc = 'ROJO'").toLong(), 0);

    sqlca.exec("INSERT INTO indices VALUES ('color', 50, 'color_pk')");
    // The row kept from the failed attempts is saved now, with the counter's 50 as its key.
    EXPECT_TRUE(saveList(colours));
    EXPECT_EQ(sqlca.value("SELECT color_pk FROM color WHERE color_desc = 'ROJO'").toLong(), 50);
}

TEST(Saving, PendingChangesAreSavedGivenUpOrStay) {
    // Button 1 calls the save and passes on its result, so a failed save keeps the user there.
    // Button 2 leaves and 3 stays, both without calling it.
    const struct { int button; bool saves, leaves; int saved; } cases[] = {
        {1, true, true, 1}, {1, false, false, 1}, {2, true, true, 0}, {3, true, false, 0}};
    for (const auto &c : cases) {
        int saved = 0;
        answerMessage(c.button);
        EXPECT_EQ(savedOrGivenUp([&] { ++saved; return c.saves; }), c.leaves);
        EXPECT_EQ(saved, c.saved);
    }
}
