#pragma once
#include "windows/toolkit.h"

class Menu;
class MenuItem;
class QMenuBar;
class QToolBar;

/// Sheets and menus in the main window: frame.cpp, menu.cpp.
struct Toolkit::Frames {
    static void putIntoFrame(Window &sheet);
    static void raiseSheet(Window &window);                      ///< brings a sheet in front of the others; does nothing for other windows
    static QSize sheetRoom(const Window &frame);
    static void fill(MenuItem &item, QWidget &menu);
    static void showMenu(Menu &menu, QMenuBar &bar, QToolBar &buttons);
    static bool menuKey(Window &window, int key, Qt::KeyboardModifiers modifiers);
};
