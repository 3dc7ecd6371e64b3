#pragma once
#include "testing/print.h"
#include "windows/controls.h"
#include "windows/datawindow.h"
#include "windows/window.h"
#include <functional>

// Drives real windows without a screen. Keys and clicks go through the same roads as a user's. A dialog that nobody expected fails the
// test at once instead of hanging; closed windows stay readable until the test ends. What was answered beforehand and not asked, and an
// error that ended an event and was not looked at, fail it too.

template <class W> W &start(const Any &parameter = {});          ///< opens the window and waits until all is calm
void settle();                                   ///< everything posted has run

void click(Control &control);                    ///< where the user sees it; fails when it is hidden, disabled or covered
void click(Control &control, int x, int y);      ///< layout units, from its corner
void click(DataWindow &list, long row, const QString &object = {}, Modifiers with = Modifiers::None);
void doubleClick(Control &control);
void doubleClick(DataWindow &list, long row, const QString &object = {});
void type(Control &control, const QString &text);                ///< gives it the focus; "\n" is Enter, "\t" Tab
void keys(const QString &text);                  ///< to whatever has the focus
void press(Key key, Modifiers modifiers = Modifiers::None);
void glanceAtMenu();                             ///< opens the frame's first menu with the mouse, and leaves it with Esc
void repeat(Key key, int times);                 ///< the finger stays on it
void pressAlt(Key key);
void scan(const QString &code);                  ///< as a scanner does: all characters and Enter wait in the queue before the first is read
void drag(DataWindow &list, long row, const QString &object, int across, int down);      ///< layout units
void widen(DataWindow &list, const QString &column, int by);     ///< at the edge of its heading
void edit(DataWindow &list, long row, const QString &column, const QString &text);
void choose(ListControl &list, int number);
void choose(Tab &tab, int page);

void answerMessage(int button, const QString &containing = {});  ///< for the next message box
void answer(const QString &window, const Reply &reply = {});     ///< the dialog isn't built
void drive(const QString &window, std::function<void(Window &)> user);   ///< the real dialog, driven when it is open; "message" is a box
/// Whatever nobody has answered beforehand, until the test ends: dialogs by their names, boxes by their texts.
void answerAll(std::function<Reply(const QString &window)> dialogs, std::function<int(const QString &text)> boxes);
void answerFile(const QString &path);            ///< for the next file chooser; "" cancels
void answerMenu(const QString &item);            ///< for the next pop-up menu, by name; "" dismisses it
QStringList messages();                          ///< texts of the boxes shown since the test began
QStringList faults();                            ///< errors that ended an event. Reading takes them
Reply answerOf(Window &closed);                  ///< what a window that was opened by start() left with

bool savePicture(Window &window, const QString &file);
void screenSize(int width, int height);          ///< of the screen that windows see from now on, until the test ends

template <class W> W &startAs(Window *window) {
    if (!window) throw Fault("the window closed itself while opening");
    return static_cast<W &>(*window);
}
QString nameOf(const std::type_info &type);
template <class W> W &start(const Any &parameter) { W &w = startAs<W>(show(nameOf(typeid(W)), parameter)); settle(); return w; }
