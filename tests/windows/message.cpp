/*
 * Checks which number message() returns for keys, clicks, the title bar and scanner input. Each
 * test announces its user through drive() first, because message() hands the answer back as its
 * result and so leaves no moment to act after it. Answers count the buttons from 1.
 */
#include "sample.h"
#include <unistd.h>

// Message boxes as the user meets them.

using Messages = Story;

static int asked(Buttons buttons, int preset, const std::function<void(Window &)> &user) {
    drive("message", user);
    return message("Aviso", "Uno\r\n\rDos", Icon::Question, buttons, preset);
}

/// Longer than a scanner takes from one character to the next.
static void aMoment() {
    for (int n = 0; n < 6; ++n) { usleep(10000); settle(); }
}

TEST_F(Messages, AreAnsweredByKeysAndClicks) {
    EXPECT_EQ(asked(Buttons::YesNo, 2, [](Window &) { press(Key::Enter); }), 2) << "the preset one";
    EXPECT_EQ(asked(Buttons::YesNoCancel, 1, [](Window &) { press(Key::Esc); }), 3);
    EXPECT_EQ(asked(Buttons::YesNoCancel, 1, [](Window &) { press(Key::Tab); press(Key::Enter); }), 2);
    // From button 1 the arrows go to 2, to 3 and back to 2, which Enter then takes.
    EXPECT_EQ(asked(Buttons::YesNoCancel, 1, [](Window &) { for (Key key : {Key::Right, Key::Right, Key::Left, Key::Enter}) press(key); }),
              2);
    // The pause shows that no further character follows, so the lone letter counts and beats the
    // preset 3.
    EXPECT_EQ(asked(Buttons::YesNoCancel, 3, [](Window &) { keys("s"); aMoment(); }), 1);
    EXPECT_EQ(asked(Buttons::YesNo, 1, [](Window &box) { click(*box.controls[1]); }), 2);
    EXPECT_EQ(asked(Buttons::YesNo, 1, [](Window &box) { box.leave(); }), 2) << "the title bar";
    // Both \r\n and a lone \r become one \n.
    EXPECT_EQ(messages().value(0), "Uno\n\nDos");
}

TEST_F(Messages, KeepTheirButtonsOnTheScreen) {
    screenSize(1024, 768);
    drive("message", [](Window &box) {
        EXPECT_LE(box.y() + box.height(), unitsDown(768));
        click(*box.controls[1]);                 // fails when it can't be seen
    });
    EXPECT_EQ(message("Aviso", QString("articulos (art_pk) Valor anterior: 26 --> Valor nuevo: 27\n").repeated(60), Icon::Question,
                      Buttons::YesNo), 2);
}

TEST_F(Messages, AreNotAnsweredByAScanner) {
    // The scan begins with the letter that answers 1 above, so the 2 proves that Esc and not the
    // scan closed the box.
    const int answer = asked(Buttons::YesNo, 1, [](Window &box) {
        scan("S8412345678905");
        aMoment();
        EXPECT_TRUE(box.visible());
        press(Key::Esc);
    });
    EXPECT_EQ(answer, 2);
}
