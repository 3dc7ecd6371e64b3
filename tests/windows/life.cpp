#include "sample.h"

// How windows open, wait, answer and close.

namespace {

class uo_part : public Panel {
public:
    uo_part(Container &parent, const Face &face = {}) : Panel(parent, face) {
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
    void open() override { post([] { happened << "posted2"; }); w_talking::open(); }
    uo_part uo_1 {*this, {.at = {0, 500, 500, 200}}};
};
const Opens<w_ordered> ordered {"w_ordered"};

class w_answer : public w_talking { public: w_answer() { change({.kind = Kind::Response}); } };
const Opens<w_answer> answering {"w_answer"};

} // namespace

TEST(Opening, EventsComeInOrder) {
    start<w_ordered>(7);
    EXPECT_EQ(story(), "first second panel's panel(7) open activate code+ posted1 posted2");
}

TEST(Opening, OneWindowOfAClass) {
    auto &w = start<w_talking>();
    auto &other = start<w_ordered>();
    EXPECT_EQ(opened<w_talking>(), &w) << "a descendant is another class";
    story();
    EXPECT_EQ(show("w_talking"), &w);
    EXPECT_EQ(story(), "deactivate activate") << "it comes to the front, without a second open";
    EXPECT_EQ(openWindows(), (std::vector<Window *> {&w, &other}));
}

TEST(Opening, AnUnknownWindowEndsTheScript) {
    auto &w = start<w_talking>();
    w.cb_accept.clicked = [] { show("w_nowhere"); happened << "never"; };
    story();
    click(w.cb_accept);
    EXPECT_EQ(story(), "code-");
    EXPECT_EQ(faults(), QStringList {"w_talking: there is no window w_nowhere"});
    click(w.cb_accept);
    EXPECT_EQ(faults().size(), 1) << "the program goes on";
}
