/*
 * Checks the life of windows: the order of events as they open, the answers dialogs give, when
 * posted calls run, and what closing or an error does to scripts under way. ask() returns only
 * when its dialog has closed or hidden, so drive() is called first, with the script that is to act
 * inside the dialog. A Fault ends the running script and is collected for faults(), while the
 * program goes on.
 */
#include "sample.h"
#include <unistd.h>

// Windows open, wait, answer and close.

using Opening = Story;
using Answers = Story;
using Posting = Story;
using Closing = Story;
using Errors = Story;

namespace {

class uo_part : public Panel {
public:
    uo_part(Container &host, const Face &face = {}) : Panel(host, face) {
        // Reads the window's parameter, so that must be in place before constructor events run.
        // The button's event comes before the panel's own, hence "panel's panel(7)".
        constructor = [this] { happened << QString("panel(%1)").arg(window()->parameter().number()); };
        cb_1.constructor = [] { happened << "panel's"; };
    }
    CommandButton cb_1 {*this, {.at = {0, 0, 200, 100}, .text = "1"}};
};

class w_ordered : public w_talking {
public:
    w_ordered() {
        sle_code.constructor = [this] { happened << "first"; post([] { happened << "posted1"; }); };
        cb_accept.constructor = [] { happened << "second"; };
    }
    // Posts before it logs "open", yet "posted2" appears last: posted calls wait until the window
    // is active and has its focus, then run in the order they were posted.
    void open() override { post([] { happened << "posted2"; }); w_talking::open(); }
    uo_part uo_1 {*this, {.at = {0, 500, 500, 200}}};
};
const Opens<w_ordered> ordered {"w_ordered"};

class w_answer : public w_talking { public: w_answer() { change({.kind = Kind::Response}); } };
const Opens<w_answer> answering {"w_answer"};

/// A window that hides instead of closing, and waits for the next time.
class w_kept : public w_answer { bool closequery() override { setVisible(false); return false; } };
const Opens<w_kept> keeping {"w_kept"};

/// A window that leaves while it opens, in one of several ways; its descendant would go on.
class w_gone : public w_talking {
public:
    enum Way { Plain, WithAnswer, AfterADialog, WhileADialogIsOpen, InAConstructor };
    w_gone() { sle_code.constructor = [this] { if (parameter().number() == InAConstructor) leave(4); }; }
    void open() override {
        w_talking::open();
        // The timer must die with the window; a tick after closing would log "never".
        startTimer(0.001);
        // Leaving during open() ends the script on the spot, in the descendant's open() as well,
        // so the "never" behind the switch isn't reached. In an ordinary event, leave() returns
        // and the script goes on.
        switch (parameter().number()) {
            case Plain: leave(); break;
            case WithAnswer: leave(5); break;
            case AfterADialog: leave(ask("w_answer").number() + 1); break;
            case WhileADialogIsOpen: ask("w_answer"); break;
        }
        happened << "never";
    }
    void timer() override { happened << "never"; }
};
class w_gone_too : public w_gone { void open() override { w_gone::open(); happened << "never"; } };
const Opens<w_gone_too> leaving {"w_gone_too"};

} // namespace

TEST_F(Opening, EventsComeInOrder) {
    start<w_ordered>(7);
    EXPECT_EQ(story(), "first second panel's panel(7) open activate code+ posted1 posted2");
}

TEST_F(Opening, OneWindowOfAClass) {
    auto &w = start<w_talking>();
    auto &other = start<w_ordered>();
    EXPECT_EQ(opened<w_talking>(), &w) << "a descendant is another class";
    story();
    EXPECT_EQ(show("w_talking"), &w);
    EXPECT_EQ(story(), "deactivate activate") << "it comes to the front, without a second open";
    // The list keeps the order of opening, although `w` has just come to the front.
    EXPECT_EQ(openWindows(), (std::vector<Window *> {&w, &other}));
}

TEST_F(Opening, AnUnknownWindowEndsTheScript) {
    auto &w = start<w_talking>();
    w.cb_accept.clicked = [] { show("w_nowhere"); happened << "never"; };
    story();
    click(w.cb_accept);
    EXPECT_EQ(story(), "code-");
    EXPECT_EQ(faults(), QStringList {"w_talking: there is no window w_nowhere"});
    click(w.cb_accept);
    // One and not two, because faults() empties its list when read, as story() does.
    EXPECT_EQ(faults().size(), 1) << "the program goes on";
}

TEST_F(Opening, AWindowThatLeavesThereIsNeverSeen) {
    EXPECT_EQ(show("w_gone_too", w_gone::Plain), nullptr);
    EXPECT_EQ(story(), "open close");
    EXPECT_EQ(ask("w_gone_too", w_gone::WithAnswer).number(), 5);
    EXPECT_EQ(ask("w_gone_too", w_gone::InAConstructor).number(), 4);
    story();

    drive("w_answer", [](Window &dialog) { dialog.leave(6); });
    EXPECT_EQ(ask("w_gone_too", w_gone::AfterADialog).number(), 7);
    // The outer window logs just its "open" and the last "close": it is never activated, and
    // leaving while it opens asks no closequery. The dialog's 6 becomes 7 on the way out.
    EXPECT_EQ(story(), "open open activate code+ closequery close close");

    drive("w_answer", [](Window &dialog) {
        EXPECT_FALSE(opened("w_gone_too")->visible());
        opened("w_gone_too")->leave(8);
        dialog.leave();
    });
    EXPECT_EQ(ask("w_gone_too", w_gone::WhileADialogIsOpen).number(), 8);
    settle();
    EXPECT_EQ(story().find("never"), std::string::npos);
    EXPECT_TRUE(openWindows().empty());
}

TEST_F(Opening, AnErrorThereEndsItAndItsOpener) {
    struct w_broken : w_talking { void open() override { throw Fault("no shop"); } };
    static const Opens<w_broken> broken {"w_broken"};
    auto &w = start<w_talking>();
    w.cb_accept.clicked = [] { show("w_broken"); happened << "never"; };
    story();
    click(w.cb_accept);
    // The fault is reported under the window whose script called show(), not under the one that
    // failed to open. That one is gone without a "close".
    EXPECT_EQ(faults(), QStringList {"w_talking: no shop"});
    EXPECT_EQ(story(), "code-");
    EXPECT_EQ(openWindows(), std::vector<Window *> {&w});
}

// --- Answers

TEST_F(Answers, AreNeverThoseOfAnEarlierWindow) {
    drive("w_answer", [](Window &dialog) { dialog.leave(0); });
    Reply zero = ask("w_answer");
    EXPECT_TRUE(zero) << "0 is an answer";
    EXPECT_EQ(zero.number(), 0);

    drive("w_answer", [](Window &dialog) {
        static_cast<w_answer &>(dialog).leaves = false;
        dialog.leave(9);                         // refused, and the answer with it
        static_cast<w_answer &>(dialog).leaves = true;
        dialog.leave();
    });
    EXPECT_FALSE(ask("w_answer"));
}

TEST_F(Answers, ADialogThatHidesGivesThemToo) {
    w_answer *kept = nullptr;
    drive("w_answer", [&](Window &dialog) { kept = &static_cast<w_answer &>(dialog); dialog.setVisible(false); });
    EXPECT_FALSE(ask("w_answer", 1));
    EXPECT_EQ(opened<w_answer>(), kept);
    story();
    // The hidden dialog is the same object, so the second ask() wakes it with a new parameter and
    // an "activate" but no "open".
    drive("w_answer", [&](Window &dialog) {
        EXPECT_EQ(&dialog, kept);
        EXPECT_EQ(dialog.parameter().number(), 2);
        dialog.leave(3);
    });
    EXPECT_EQ(ask("w_answer", 2).number(), 3);
    EXPECT_EQ(story(), "activate closequery close") << "its open doesn't run again";
}

TEST_F(Answers, ADialogThatHidesInsteadOfClosingHasAnswered) {
    for (const int answer : {3, 4}) {
        // w_kept refuses to close, but it hides, and so its answer counts; a dialog that refuses
        // and stays visible loses its answer. The second round reuses the hidden window and must
        // yield 4, not the earlier 3.
        drive("w_kept", [&](Window &dialog) { dialog.leave(answer); });
        EXPECT_EQ(ask("w_kept").number(), answer);
    }
    // Nobody is waiting for this 5, and the next ask() must not pick it up.
    opened<w_kept>()->leave(5);                  // leaves without asking anybody
    drive("w_kept", [](Window &dialog) { dialog.leave(); });
    EXPECT_FALSE(ask("w_kept"));
}

TEST_F(Answers, ADialogThatWaitsGoesBackToWhoAskedForIt) {
    struct w_other : w_talking { void activate() override { happened << "back"; } };
    static const Opens<w_other> opens {"w_other"};
    const auto ask_it = [] {
        drive("w_kept", [](Window &dialog) { dialog.leave(); });
        ask("w_kept");
    };
    start<w_talking>();
    ask_it();
    start<w_other>();
    story();
    // w_talking was the first to ask for this dialog, but now w_other does. When it hides, the
    // front must pass to w_other, whose activate() logs "back".
    ask_it();
    EXPECT_EQ(story(), "deactivate activate deactivate back");
}

TEST_F(Answers, DialogsNest) {
    auto &w = start<w_talking>();
    w.cb_accept.clicked = [] { happened << QString("got%1").arg(ask("w_answer").number()); };
    drive("w_answer", [](Window &dialog) {
        auto &outer = static_cast<w_answer &>(dialog);
        outer.cb_accept.clicked = [&outer] {
            // The reply is set before message() is called, since that waits for one. The 2 then
            // travels through outer.leave() and ask() into "got2".
            answerMessage(2);
            outer.leave(message("Borrar", "¿Seguro?", Icon::Question, Buttons::YesNo));
        };
        click(outer.cb_accept);
    });
    click(w.cb_accept);
    EXPECT_EQ(messages(), QStringList {"¿Seguro?"});
    EXPECT_TRUE(story().ends_with("got2"));
}

// --- Posted calls

TEST_F(Posting, WaitsForTheEventAlsoWhileThatWaitsForADialog) {
    auto &w = start<w_talking>();
    w.cb_accept.clicked = [&w] {
        // Both calls belong to a script that is still waiting in ask(), so they run after "end",
        // although the dialog handles events meanwhile. The dialog's own posted call runs as soon
        // as its click script is over.
        w.post([] { happened << "mine"; });
        w.sle_name.modified.post();
        drive("w_answer", [](Window &dialog) {
            auto &answer = static_cast<w_answer &>(dialog);
            answer.cb_accept.clicked = [&] { answer.post([] { happened << "its"; }); happened << "clicked"; };
            click(answer.cb_accept);
            answer.leave();
        });
        ask("w_answer");
        happened << "end";
    };
    story();
    click(w.cb_accept);
    EXPECT_EQ(story(), "code- open deactivate activate code+ code- clicked its closequery close activate end mine name=");
}

TEST_F(Posting, ByAFieldThatKeysLeaveRunsWhileItsDialogIsOpen) {
    auto &w = start<w_talking>();
    w.cb_accept.clicked = [] { ask("w_answer"); };
    for (const bool tab : {true, false}) {
        drive("w_answer", [tab](Window &dialog) {
            auto &answer = static_cast<w_answer &>(dialog);
            answer.sle_name.modified = [&] { answer.post([] { happened << "its"; }); };
            type(answer.sle_name, "4");
            if (tab) press(Key::Tab);
            else pressAlt(Key::N);
            happened << "leaves";
            answer.leave();
        });
        click(w.cb_accept);
        // The two words must be neighbours: the call posted by `modified` has run by the time the
        // key press returns, whether Tab or Alt+N left the field.
        EXPECT_NE(story().find("its leaves"), std::string::npos) << tab;
    }
}

TEST_F(Posting, IsDroppedWhenTheWindowHasClosed) {
    auto &w = start<w_talking>();
    // The posted event is dropped with its window, but the script that closed it still runs to its
    // "end".
    w.cb_accept.clicked = [&w] { w.sle_code.modified.post(); w.leave(); happened << "end"; };
    story();
    click(w.cb_accept);
    EXPECT_EQ(story(), "code- closequery close end");
}

TEST_F(Posting, YieldRunsItAtOnce) {
    auto &w = start<w_talking>();
    // yield() also runs what the posted calls post in their turn, so "b" comes before "end" as
    // well.
    w.cb_accept.clicked = [&w] { w.post([&w] { happened << "a"; w.post([] { happened << "b"; }); }); yield(); happened << "end"; };
    story();
    click(w.cb_accept);
    EXPECT_EQ(story(), "code- a b end");
}

TEST_F(Posting, WithATimeComesInADialogToo) {
    auto &w = start<w_talking>();
    w.cb_accept.clicked = [&w] {
        w.post([] { happened << "opener's"; }, 0.001);
        drive("w_answer", [](Window &dialog) {
            dialog.post([] { happened << "its"; }, 0.002);
            // Waits in steps of a millisecond, 200 at most, instead of one fixed delay. last()
            // needs a list that isn't empty; the events of the dialog's opening have seen to that.
            // Unlike a plain post, the opener's timed one runs while the dialog is open.
            for (int n = 0; n < 200 && happened.last() != "its"; ++n) { settle(); usleep(1000); }
            dialog.leave();
        });
        story();
        ask("w_answer");
        happened << "end";
    };
    click(w.cb_accept);
    EXPECT_EQ(story(), "open deactivate activate code+ opener's its closequery close activate end");
}

// --- Closing

TEST_F(Closing, TheOpenerMayGoWhileItsDialogIsOpen) {
    auto &w = start<w_talking>();
    w.cb_accept.clicked = [&w] {
        // The opener closes while its own script waits in ask(). The script still gets the answer
        // "late" and can use the window's controls until it ends.
        drive("w_answer", [&w](Window &dialog) { w.leave(); settle(); dialog.leave("late"); });
        QString answer = ask("w_answer").text();
        w.sle_code.setText(answer);              // its controls are still there
        happened << w.sle_code.text();
    };
    click(w.cb_accept);
    EXPECT_TRUE(story().ends_with("late"));
    EXPECT_TRUE(openWindows().empty());
}

TEST_F(Closing, TheTimerStops) {
    struct w_clock : w_talking { int ticks = 0; void timer() override { if (++ticks == 2) leave(); } };
    static const Opens<w_clock> clock {"w_clock"};
    auto &w = start<w_clock>();
    w.startTimer(0.001);
    // Goes on after the second tick, which closes the window, to give a third one time to show up.
    // When none comes, all 100 rounds are run.
    for (int n = 0; n < 100 && w.ticks < 3; ++n) { settle(); usleep(1000); }
    EXPECT_EQ(w.ticks, 2);
}

TEST_F(Errors, PutRedrawBackOn) {
    auto &w = start<w_talking>();
    // The fault ends the script with redrawing off for both the window and the box, so the text
    // set afterwards can be seen in the picture only if it has been switched on again.
    w.cb_accept.clicked = [&w] { w.setRedraw(false); w.sle_code.setRedraw(false); throw Fault("broken"); };
    click(w.cb_accept);
    EXPECT_EQ(faults().size(), 1);
    w.sle_code.setText("seen");
    savePicture(w, "/tmp/w/redraw.png");
}

TEST_F(Errors, InAScriptRaisedByCodeEndTheCallerToo) {
    auto &w = start<w_talking>();
    w.sle_code.changed = [] { throw Fault("no such article"); };
    // setText() runs `changed` within this script, so the fault passes through the call and ends
    // both; it is reported once.
    w.cb_accept.clicked = [&w] { w.sle_code.setText("1"); happened << "never"; };
    story();
    click(w.cb_accept);
    EXPECT_EQ(story(), "code-");
    EXPECT_EQ(faults(), QStringList {"w_talking: no such article"});
}
