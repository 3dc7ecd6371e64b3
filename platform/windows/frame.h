#pragma once
#include "windows/menu.h"
#include "windows/window.h"

/// The window that holds the sheets, the menu and its toolbar. Closing it closes them one by one; one that refuses stops it.
class Frame : public Window {
public:
    Frame();
    ~Frame() override;
    void setMenu(Menu &menu);
    Menu *menu() const;
    Window *activeSheet() const;
    Window *firstSheet() const;
    Window *nextSheet(const Window *after) const;
    enum class Arrange { Cascade, TileAcross, TileDown };        ///< side by side, one above the other
    void arrange(Arrange how);
    void setAreaColour(int colour);              ///< background behind the sheets
    int areaWidth() const;                       ///< width of the room for sheets, in layout units; resized() tells it too
    int areaHeight() const;
private:
    friend struct Toolkit;
    struct Parts;
    std::unique_ptr<Parts> parts;
};

Frame *frame();                                  ///< the open frame, or null
