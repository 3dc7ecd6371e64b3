#pragma once
#include "windows/control.h"
#include <QString>
#include <vector>

/// An item of a menu, with the items below it. Its toolbar button is shown and hidden by itself; under a hidden or disabled menu no
/// shortcut works.
class MenuItem : public Object {
public:
    struct Look {
        const char *text = nullptr, *tag = nullptr, *shortcut = nullptr;    // "&Ventas", "I:60#", "Alt+F2"; "-" is a separator
        const char *picture = nullptr;                                      // picture of its toolbar button
        int order = 0, space = 0;                                           // place among the buttons, and gap in front of it
        Flag visible {}, enabled {}, buttonVisible {};
    };
    MenuItem(MenuItem &parent, const QString &name, const Look &look);
    ~MenuItem() override;
    QString name, tag;
    QString text() const;
    void setText(const QString &text);           ///< a text behind a tab is the key's name; the toolbar button shows the text as a tip
    bool visible() const;
    void setVisible(bool on);
    bool enabled() const;
    void setEnabled(bool on);
    bool buttonVisible() const;
    void setButtonVisible(bool on);
    void setChecked(bool on);
    Event<void()> clicked {*this};
    std::vector<MenuItem *> items;
    Window *window() override;                   ///< the frame
protected:
    MenuItem();                                  // the root, without a text
    friend class Menu;
    friend struct Toolkit;
    static void letter(MenuItem &bar);
    struct State;
    std::unique_ptr<State> state;
};

class Menu : public MenuItem {
public:
    Menu() = default;
    MenuItem *find(const QString &name) const;   ///< at any depth
    /// Opens the menu at the pointer, waits for a choice and runs it. Null when it was dismissed.
    MenuItem *popUp();
};
