#include "shop.h"
#include "system/files.h"
#include "system/ini.h"
#include "zoqlogin/w_login_tactil.h"
#include "zoqmain/w_main.h"
#include <QTemporaryDir>

static void touch(w_login_tactil &w, const QStringList &keys) { for (const QString &key : keys) click(w.uo_1.f_tecla(key)); }

TEST(TouchLogin, BeginsTheSessionByFingerAlone) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    iniWrite(fconfig, "Caja", "Caja", "1");
    iniWrite(fconfig2, "Impresoras", "listados", "PDF");
    w_login_tactil &w = start<w_login_tactil>();
    touch(w, {"A", "N", "X", "←", "A", "Mayús", "Ñ", "º ª", "Mayús", "Ñ"});
    EXPECT_EQ(w.sle_usuario.text(), "anaÑªñ");
    touch(w, {"←", "←", "←", "Enter", "A", "N", "A", "Enter"});
    EXPECT_FALSE(opened<w_login_tactil>());
    EXPECT_TRUE(opened<w_main>());
    EXPECT_EQ(gv_key, 2);
}
