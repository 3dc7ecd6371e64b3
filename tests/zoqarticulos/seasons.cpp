/*
 * Drives the season window by keyboard: a saved season must appear in the list on offer, and
 * deleting one that an article still uses must bring up a message about articles.
 */
#include "shop.h"

TEST(Seasons, AreOfferedOnceTheyAreSaved) {
    show("w_mantenimiento_temporada");
    settle();
    pressAlt(Key::I);
    keys("VERANO 2026\t");
    pressAlt(Key::G);
    press(Key::Esc);
    DataStore ofrecidas("ds_temporada");
    ofrecidas.retrieve();
    EXPECT_GT(ofrecidas.find("tempo_desc = 'VERANO 2026'"), 0);

    sqlca.exec("UPDATE articulos SET tempo_pk = (SELECT max(tempo_pk) FROM temporada) WHERE art_pk = 1");
    // Leaves only the season in use for the delete key to act on.
    sqlca.exec("DELETE FROM temporada WHERE tempo_desc <> 'VERANO 2026'");
    show("w_mantenimiento_temporada");
    settle();
    answerMessage(1, "Artículos");
    pressAlt(Key::E);
    press(Key::Esc);
}
