/*
 * Types into a row of argument fields as a user would and reads the answers back from the ini
 * file. Fields must be filled from the first on without a gap; leaving one with Tab checks this,
 * and pb_1 stores the answers and closes the window.
 */
#include "shop.h"
#include "system/files.h"
#include "system/ini.h"
#include "zoqgenerainformes/uo_pedir_arg.h"
#include "zoqkernel/windows/w_raiz.h"
#include <QTemporaryDir>

namespace {

class w_pide : public w_raiz {
public:
    w_pide() { change({.width = 1600, .height = 1750}); }
    uo_pedir_arg uo_1 {*this, {.at = {20, 20}, .tab = 10}};
};
const Opens<w_pide> opens {"w_pide"};

} // namespace

TEST(AskedArguments, AreFilledWithoutGapsAndLeftInTheFile) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    iniWrite("informes.ini", "Ventas", "ARG", "1");
    auto &w = start<w_pide>(str_parametros_ventana {{"informes.ini", "Ventas"}});
    EXPECT_TRUE(w.uo_1.sle[0].hasFocus());
    keys("uno\tdos");
    answerMessage(1, "Rellene antes el argumento anterior.");
    type(w.uo_1.sle[3], "cuatro\t");
    // The third field is still empty, so the fourth loses its text and the focus goes back to the
    // gap.
    EXPECT_EQ(w.uo_1.sle[3].text(), "");
    EXPECT_TRUE(w.uo_1.sle[2].hasFocus());
    answerMessage(1, "No deje vacío este argumento si hay otros después.");
    // Three backspaces wipe out "uno"; as "dos" comes after it, the focus may not leave.
    type(w.uo_1.sle[0], "\b\b\b\t");
    EXPECT_TRUE(w.uo_1.sle[0].hasFocus());
    keys("1\t");
    click(w.uo_1.pb_1);
    EXPECT_FALSE(opened<w_pide>());
    EXPECT_EQ(f_inicia_arg("informes.ini", "Ventas"), (QStringList {"1", "dos"}));
    EXPECT_EQ(f_inicia_arg("informes.ini", "Otra"), QStringList());

    auto &again = start<w_pide>(str_parametros_ventana {{"informes.ini", "Ventas"}});
    keys("x");
    click(again.uo_1.pb_2);
    click(again.uo_1.pb_1);
    // pb_2 dropped the "x", so no arguments are left to count.
    EXPECT_EQ(iniRead("informes.ini", "Ventas", "ARG"), "0");
}
