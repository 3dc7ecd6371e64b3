#pragma once
#include "testing/print.h"
#include "windows/controls.h"
#include "windows/datawindow.h"
#include "windows/window.h"
#include <functional>

// Drives real windows without a screen. Keys and clicks take the same way as a user's. A dialog that nobody expected fails the test at once
// instead of hanging, and so do, at its end, an answer that was never asked for and an error that ended an event and was not looked at.
// Closed windows stay readable until the test ends.

template <class W> W &start(const Any &parameter = {});          ///< opens the window and waits until all is calm
void settle();                                   ///< runs everything posted

void click(Control &control);                    ///< fails where the control is hidden, disabled or covered
void click(Control &control, int x, int y);      ///< layout units from the control's corner
void click(DataWindow &list, long row, const QString &object = {}, Modifiers with = Modifiers::None);
void doubleClick(Control &control);
void doubleClick(DataWindow &list, long row, const QString &object = {});
void tap(Control &control, int times);           ///< an impatient finger: each tap 0.1 seconds after the last one, and 8 pixels beside it
void type(Control &control, const QString &text);                ///< gives it the focus; "\n" is Enter, "\t" Tab
void keys(const QString &text);                  ///< to whatever has the focus
void press(Key key, Modifiers modifiers = Modifiers::None);
void pressAhead(Key key);                        ///< in the middle of a script: the program finds it when it next lets the user act
void glanceAtMenu();                             ///< opens the frame's first menu with the mouse, and leaves it with Esc
void repeat(Key key, int times);                 ///< holds the key down
void pressAlt(Key key);
/// Types as a scanner does: all characters and Enter wait in the queue before the first is read. Some send Enter only after a while.
void scan(const QString &code, int enterAfter = 1);              ///< milliseconds
void drag(Control &control, int across, int down);               ///< layout units
void drag(DataWindow &list, long row, const QString &object, int across, int down);
void widen(DataWindow &list, const QString &column, int by);     ///< drags the edge of its heading
void edit(DataWindow &list, long row, const QString &column, const QString &text);
void choose(ListControl &list, int number, bool twice = false);   ///< twice: with a double click on the entry
void choose(Tab &tab, int page);

void answerMessage(int button, const QString &containing = {});  ///< answers the next message box
void answer(const QString &window, const Reply &reply = {});     ///< answers for the dialog, which isn't built
void drive(const QString &window, std::function<void(Window &)> user);   ///< drives the real dialog, once it is open; "message" is a box
/// Answers everything that has no answer of its own, until the test ends: dialogs by their names, boxes by their texts.
void answerAll(std::function<Reply(const QString &window)> dialogs, std::function<int(const QString &text)> boxes);
void answerFile(const QString &path);            ///< answers the next file chooser; "" cancels
void answerMenu(const QString &item);            ///< chooses from the next pop-up menu, by name; "" dismisses it
QStringList messages();                          ///< texts of the boxes shown since the test began
QStringList faults();                            ///< errors that ended an event. Reading takes them
Reply answerOf(Window &closed);                  ///< the answer with which a window from start() has closed

bool savePicture(Window &window, const QString &file);
void screenSize(int width, int height);          ///< gives the windows that open from now on another screen, until the test ends

template <class W> W &startAs(Window *window) {
    if (!window) throw Fault("the window closed itself while opening");
    return static_cast<W &>(*window);
}
QString nameOf(const std::type_info &type);
template <class W> W &start(const Any &parameter) { W &w = startAs<W>(show(nameOf(typeid(W)), parameter)); settle(); return w; }
