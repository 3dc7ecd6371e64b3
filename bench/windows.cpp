/*
 * Measures how long a full window takes to open and a key press to show, and how much processor
 * time the idle program uses. The three measurements depend on their order: the last window opened
 * by the first one stays open, the second types into it, and the third watches it at rest. The
 * lists copy their rows from one store filled beforehand, so no database is read.
 */
#include "measure.h"
#include "painted.h"
#include "windows/controls.h"
#include "windows/datawindow.h"
#include "windows/program.h"
#include "windows/toolkit.h"
#include "windows/window.h"
#include <QApplication>
#include <QKeyEvent>
#include <QTimer>
#include <QWindow>
#include <ctime>

/// 90 controls of the common kinds and 3 lists with their rows.
class w_full : public Window {
public:
    w_full();
    std::vector<std::unique_ptr<Control>> controls_;
    DataWindow lists[3] {{*this, {.at = {20, 1500, 1500, 1000}}}, {*this, {.at = {1540, 1500, 1500, 1000}}},
                         {*this, {.at = {3060, 1500, 1500, 1000}}}};
    SingleLineEdit sle_code {*this, {.at = {20, 2540, 800, 92}, .tab = 1}};
};
static const Opens<w_full> opens {"w_full"};

static const QString layout = R"(
datawindow(processing=1)
table(column=(name=ref type=char(20)) column=(name=name type=char(60)) column=(name=price type=decimal(2)))
column(name=ref label="Ref" width=400)
column(name=name label="Name" width=700)
column(name=price label="Price" width=300)
)";

/// Rows in place of retrieved ones.
static DataStore &data() {
    static DataStore store;
    // Only the first call fills the store. main makes that call before measuring, so the filling
    // isn't timed.
    if (store.rowCount()) return store;
    store.create(layout);
    for (int i = 1; i <= 500; ++i)
        store.row(store.insertRow()).set("ref", i).set("name", QString("Article number %1").arg(i)).set("price", i);
    return store;
}

w_full::w_full() {
    change({.width = 4681, .height = 2808});
    for (int n = 0; n < 90; ++n) {
        // Ten controls in a row: n = 37 stands in column 7 of row 3, at x 3240 and y 470, with tab
        // 47.
        const Face face {.at = {20 + n % 10 * 460, 20 + n / 10 * 150, 440, 128}, .text = "&Texto", .tab = n + 10};
        // Gives 30 texts, 30 masks, 15 buttons (n = 2, 8, 14...) and 15 drop-down lists (n = 5,
        // 11, 17...).
        if (n % 3 == 0) controls_.emplace_back(new StaticText(*this, face));
        else if (n % 3 == 1) controls_.emplace_back(new EditMask(*this, face));
        else if (n % 6 == 2) controls_.emplace_back(new PictureButton(*this, face));
        else controls_.emplace_back(new DropDownList(*this, face));
    }
    for (DataWindow &list : lists) {
        list.create(layout);
        data().copyRows(1, data().rowCount(), list);
    }
}

int main(int argc, char **argv) {
    Program program(argc, argv, "bench");
    data();
    within("open a window with 90 controls and 3 lists, until it is painted", 60,
           [] { Painted last(static_cast<w_full *>(show("w_full"))->sle_code); }, [] {
               if (opened<w_full>()) opened<w_full>()->leave();
               QCoreApplication::processEvents();
           });

    auto &window = *opened<w_full>();
    window.sle_code.setFocus();
    QWidget *top = Toolkit::widget(window);
    within("from a key press to its painted character", 8, [&] {
        Painted box(window.sle_code);
        QKeyEvent press(QEvent::KeyPress, Qt::Key_7, Qt::NoModifier, "7"), release(QEvent::KeyRelease, Qt::Key_7, Qt::NoModifier, "7");
        // Sent to the native window, not to the field, so that the time includes Qt's way to the
        // widget with the focus.
        QCoreApplication::sendEvent(top->windowHandle(), &press);
        QCoreApplication::sendEvent(top->windowHandle(), &release);
    });
    // Each run types one character, so another length means that key presses got lost.
    if (window.sle_code.text().size() != runs) return 1;

    std::clock_t before = 0;
    // The first half second lets the work of opening settle; the three seconds after it are
    // measured.
    QTimer::singleShot(500, [&] { before = std::clock(); });
    QTimer::singleShot(3500, [&] {
        report("processor time of an idle program, in each second", double(std::clock() - before) * 1000 / CLOCKS_PER_SEC / 3, 1, "ms");
        Program::quit();
    });
    program.run();
}
