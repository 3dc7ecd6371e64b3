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
}
