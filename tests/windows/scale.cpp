/*
 * Measures windows in real pixels on screens of several sizes, and their positions on two
 * monitors. The Scale tests set the screen size before they open windows and then compare saved
 * pictures. A plan of 4681 x 3072 units stands for 1024 x 768 pixels, so a pixel is about 32/7
 * units across and 4 units down.
 */
#include "sample.h"
#include <QDir>
#include <QImage>
#include <unistd.h>

// Windows are planned for 1024 x 768 pixels and used on any screen.

namespace {

class w_small : public w_talking {
    public: w_small() { change({.width = 2048, .height = 1536, .kind = Kind::Response, .titleBar = false}); }
};
class w_wide : public w_talking { public: w_wide() { change({.width = 4681, .height = 3072, .titleBar = false}); } };
class w_maximised : public w_talking {
    public: w_maximised() { change({.width = 4905, .height = 4732, .kind = Kind::Sheet, .maximised = true}); }
};
class w_second : public w_maximised {};
class w_shaped : public w_talking { public: w_shaped() { change({.kind = Kind::Sheet}); } };
class w_area : public Frame {};
const Opens<w_small> small {"w_small"};
const Opens<w_wide> wide {"w_wide"};
const Opens<w_maximised> maximised {"w_maximised"};
const Opens<w_second> second {"w_second"};
const Opens<w_shaped> shaped {"w_shaped"};
const Opens<w_area> area {"w_area"};

// Takes the size from a saved picture; the process number in the file name keeps test programs
// that run side by side apart.
QSize sizeOf(Window &window) {
    const QString file = QDir::temp().filePath(QString("scale%1.png").arg(getpid()));
    savePicture(window, file);
    const QSize size = QImage(file).size();
    QFile::remove(file);
    return size;
}

} // namespace

TEST(Scale, LargeWindowsFillTheScreenAndSmallOnesKeepTheirShape) {
    // The small window has 2048 x 1536 units, 448 x 384 pixels as planned. It grows by the smaller
    // of the two ratios: on 1920 x 1080 these are 1.875 and 1.40625, which gives 630 x 540.
    const struct { QSize screen, small; } cases[] = {{{1024, 768}, {448, 384}}, {{1366, 768}, {448, 384}}, {{1920, 1080}, {630, 540}},
                                                     {{1280, 1024}, {560, 480}}, {{2560, 1440}, {840, 720}}, {{800, 600}, {350, 300}}};
    for (const auto &c : cases) {
        screenSize(c.screen.width(), c.screen.height());
        auto &one = start<w_small>();
        auto &other = start<w_wide>();
        EXPECT_EQ(sizeOf(one), c.small);
        EXPECT_EQ(sizeOf(other), c.screen);
        for (Window *window : {static_cast<Window *>(&one), static_cast<Window *>(&other)}) window->leave();
    }
}

TEST(Scale, SmallSheetsKeepTheirShape) {
    screenSize(1920, 1080);
    start<w_area>();
    // 1019 x 700 units are about 223 x 175 pixels as planned, and 1.40625 times that is about 313
    // x 246.
    const QSize size = sizeOf(start<w_shaped>());                 // 304 x 211 without title bar and border
    EXPECT_NEAR(size.width(), 314, 10);
    EXPECT_NEAR(size.height(), 240, 15);
}

TEST(Scale, WhatLiesInASheetFollowsItsSize) {
    for (QSize screen : {QSize(1024, 768), QSize(1920, 1080)}) {
        screenSize(screen.width(), screen.height());
        auto &frame = start<w_area>();
        start<w_second>();
        auto &sheet = start<w_maximised>();
        EXPECT_EQ(sizeOf(sheet).width(), screen.width());
        for (bool halved : {false, true}) {
            if (halved) frame.arrange(Frame::Arrange::TileAcross);
            // The size in units stays as planned even when tiling halves the pixels, so the
            // contents have to shrink with the sheet.
            EXPECT_EQ(sheet.clientWidth(), 4681);
            EXPECT_EQ(sheet.clientHeight(), 2808);
            // This takes the focus away, so the check below can't pass on focus left from the
            // round before.
            click(sheet.cb_accept);
            click(sheet.sle_code, 790, 80);      // its corner is where the plan has it
            EXPECT_TRUE(sheet.sle_code.hasFocus());
        }
        EXPECT_LE(sizeOf(sheet).width(), screen.width() / 2);
        frame.leave();
    }
}

TEST(Monitors, AMessageAppearsOnThatOfItsWindow) {
    auto &window = start<w_talking>();
    // The second monitor begins 1366 pixels across; the round with 0 brings the window back to the
    // first.
    for (const int monitor : {1366, 0}) {
        window.move(unitsAcross(monitor + 40), 40);
        drive("message", [&](Window &box) {
            EXPECT_EQ(box.x() >= unitsAcross(1366), monitor > 0);
            press(Key::Enter);
        });
        message("Aviso", "Uno");
    }
}

TEST(Monitors, AHiddenWindowComesBackOnThatOfTheProgram) {
    struct w_hidden : w_talking { w_hidden() { change({.centred = true}); } };
    static const Opens<w_hidden> opens {"w_hidden"};
    auto &window = start<w_talking>();
    auto &hidden = start<w_hidden>();
    EXPECT_LT(hidden.x(), unitsAcross(1366));
    // It is hidden while the program's window changes monitor, so it has to find its place anew
    // when shown.
    hidden.setVisible(false);
    window.move(unitsAcross(1366 + 40), 40);
    hidden.setVisible(true);
    EXPECT_GE(hidden.x(), unitsAcross(1366));
}
