/*
 * Tests what can happen while a save or a slow statement runs. Dialogs started inside a save have
 * to fail and undo it, posted calls and timers have to wait for its end, and a slow statement has
 * to be visible. Two tests wrap the global onServerWait: they call the kept handler first and put
 * it back before their locals are gone.
 */
#include "sample.h"
#include "sql/waiting.h"
#include "testing/database.h"
#include "windows/menu.h"
#include "windows/waiting.h"
#include <QGuiApplication>
#include <QImage>
#include <QTemporaryDir>
#include <unistd.h>

// Nobody is asked anything while a save runs: whoever waits for an answer holds the rows of all other tills.

using Saving = Story;

TEST_F(Saving, OpensNoDialog) {
    auto &w = start<w_talking>();
    const std::function<void()> waits[] = {
        [] { ask("w_talking"); },
        [] { message("Aviso", "¿Seguro?"); },
        [] { QString path, name; chooseFileToOpen("Abrir", path, name); },
        [] { int colour = 0; chooseColour(colour); },
        [] { Menu().popUp(); },
    };
    for (const auto &wait : waits) {
        // The failure comes from wait(). Neither the rest of the save nor what follows it may run,
        // so the word stands in both places.
        w.cb_accept.clicked = [&] {
            sqlca.save([&] {
                sqlca.exec("UPDATE articulos SET art_desc = 'no'");
                wait();
                happened << "never";
            });
            happened << "never";
        };
        story();
        click(w.cb_accept);
        EXPECT_EQ(faults().size(), 1);
        EXPECT_EQ(story().find("never"), std::string::npos);
        EXPECT_EQ(sqlca.value("SELECT COUNT(*) FROM articulos WHERE art_desc = 'no'").toLong(), 0) << "nothing was kept";
    }
}

TEST_F(Saving, ShowsThatTheServerKeepsTheUserWaiting) {
    auto &w = start<w_talking>();
    const QTemporaryDir folder;
    const auto picture = [&] {
        EXPECT_TRUE(savePicture(w, folder.filePath("w.png")));
        return QImage(folder.filePath("w.png"));
    };
    const QImage calm = picture();
    QList<bool> told;
    const auto tell = onServerWait;
    // With the kept handler called first, the picture is taken once the window has changed: it
    // differs from the calm one during the wait and equals it again afterwards.
    onServerWait = [&](bool waits) {
        tell(waits);
        told << waits;
        EXPECT_EQ(picture() != calm, waits);
        EXPECT_EQ(QGuiApplication::overrideCursor() != nullptr, waits);
    };
    sqlca.value("SELECT sleep(1.2)");
    onServerWait = tell;
    EXPECT_EQ(told, QList<bool>({true, false}));

    const ProgressBar bar(w);
    const QImage work = picture();
    showWaiting(true);
    EXPECT_EQ(picture(), work) << "a bar that shows how far a save is stays in sight";
    showWaiting(false);
}

TEST_F(Saving, EscMeantForTheServerClosesNoWindow) {
    auto &w = start<w_talking>();
    const auto tell = onServerWait;
    onServerWait = [&](bool waits) {
        tell(waits);
        const auto pressed = [] { press(Key::Esc); keys("7"); };
        if (waits) QMetaObject::invokeMethod(qApp, pressed, Qt::QueuedConnection);   // these keys are read after the save
    };
    sqlca.value("SELECT sleep(1.2)");
    onServerWait = tell;
    settle();
    EXPECT_EQ(w.sle_code.text(), "7") << "what was scanned counts";
    EXPECT_TRUE(opened<w_talking>());
    // After a pause Esc closes the window again, so it was ignored just because of the wait.
    usleep(100'000);
    settle();
    press(Key::Esc);
    EXPECT_FALSE(opened<w_talking>());
}

TEST_F(Saving, LetsPostedCallsAndTimersWait) {
    struct w_ticking : w_talking { void timer() override { happened << "tick"; stopTimer(); } };
    static const Opens<w_ticking> ticking {"w_ticking"};
    auto &w = start<w_ticking>();
    w.cb_accept.clicked = [&] {
        w.post([] { happened << "posted"; });
        w.startTimer(0.001);
        // The timer of 1 ms runs out during the 5 ms of sleep, and yield() would be its chance,
        // yet both it and the posted call must come after the save.
        sqlca.save([] { usleep(5000); yield(); happened << "saved"; });
    };
    story();
    click(w.cb_accept);
    while (happened.size() < 4) settle();
    // The click takes the focus from the first field, hence code- at the start.
    EXPECT_EQ(story(), "code- saved posted tick");
}
