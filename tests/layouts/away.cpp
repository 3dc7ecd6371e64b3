/*
 * Opens the windows with the connection cut and accepts only the message of a database error.
 */
#include "everywindow.h"
#include "zoqmultileng/nvo_multileng.h"

TEST(EveryWindow, ClaimsNothingThatItCouldNotAsk) {
    idioma->f_init(1);
    sqlca.disconnect();
    forEveryWindow([](Window &) {});
    for (const QString &said : messages()) EXPECT_EQ(said, "Se ha producido un error en la base de datos.");
}
