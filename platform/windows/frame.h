#pragma once
#include "windows/menu.h"
#include "windows/window.h"

/// The window that holds the sheets, the menu and its toolbar. Closing it closes them one by one; one that refuses stops it.
class Frame : public Window {
public:
    Frame();
    void setMenu(Menu &menu);
    Menu *menu() const;
    Window *activeSheet() const;
    Window *firstSheet() const;
    Window *nextSheet(const Window *after) const;
    enum class Arrange { Cascade, TileAcross, TileDown, Layer };
    void arrange(Arrange how);
    void setToolbarVisible(bool on);
    void setStatus(const QString &text);
    int workWidth() const;                       ///< of the area for sheets, layout units
    int workHeight() const;
};

Frame *frame();                                  ///< the open one, or null
