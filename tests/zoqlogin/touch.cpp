/*
 * Logs in through the on-screen keyboard alone and checks that a picture in the installation
 * folder gives the window its outline.
 */
#include "shop.h"
#include "system/files.h"
#include "system/ini.h"
#include "zoqlogin/w_login_tactil.h"
#include "zoqmain/w_main.h"
#include <QDir>
#include <QGuiApplication>
#include <QImage>
#include <QTemporaryDir>
#include <QWindow>

static void touch(w_login_tactil &w, const QStringList &keys) { for (const QString &key : keys) click(w.uo_1.f_tecla(key)); }

TEST(TouchLogin, BeginsTheSessionByFingerAlone) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    makeFolder("pdf");
    iniWrite(fconfig, "Caja", "Caja", "1");
    iniWrite(fconfig2, "Impresoras", "listados", "PDF");
    w_login_tactil &w = start<w_login_tactil>();
    // The back key takes the X away, which leaves "ana". Between the two presses of "Mayús" come a
    // capital Ñ and the second sign of "º ª"; the last Ñ is small again. Three back keys then
    // leave "ana" as the user's name.
    touch(w, {"A", "N", "X", "←", "A", "Mayús", "Ñ", "º ª", "Mayús", "Ñ"});
    EXPECT_EQ(w.sle_usuario.text(), "anaÑªñ");
    touch(w, {"←", "←", "←", "Enter", "A", "N", "A", "Enter"});
    EXPECT_FALSE(opened<w_login_tactil>());
    EXPECT_TRUE(opened<w_main>());
    EXPECT_EQ(gv_key, 2);
}

TEST(TouchLogin, HasTheOutlineThatTheShopGivesIt) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    QDir(folder.path()).mkdir("recursos");
    QImage outline(3, 3, QImage::Format_RGB32);
    outline.fill(Qt::white);
    outline.setPixel(0, 0, qRgb(128, 0, 128));
    ASSERT_TRUE(outline.save(folder.filePath("recursos/transparente_tactil.bmp")));
    start<w_login_tactil>();
    const QWindowList windows = QGuiApplication::topLevelWindows();
    const auto login = std::ranges::find_if(windows, [](const QWindow *one) { return one->isVisible() && !one->mask().isEmpty(); });
    ASSERT_NE(login, windows.end());
    // The picture is stretched to the window: in its own 3 by 3 pixels the point 1,1 would be
    // white and belong to the mask. Here it falls into the coloured corner and is cut out, while
    // the middle stays.
    EXPECT_FALSE((*login)->mask().contains(QPoint(1, 1)));
    EXPECT_TRUE((*login)->mask().contains(QPoint((*login)->width(), (*login)->height()) / 2));
}
