#pragma once
#include "windows/event.h"
#include <QString>
#include <vector>

/// An item of a menu, with the items below it. Menu item and toolbar button are shown and enabled apart from each other;
/// under a hidden or disabled menu no shortcut works.
class MenuItem : public Object {
public:
    struct Look {
        const char *text = nullptr, *tag = nullptr, *shortcut = nullptr;    // "&Ventas", "I:60#", "Alt+F2"; "-" is a separator
        const char *picture = nullptr, *tip = nullptr;                      // of its toolbar button
        int order = 0;
        bool space = false;                                                 // in front of the button
    };
    MenuItem(MenuItem &parent, const QString &name, const Look &look);
    ~MenuItem() override;
    QString name, tag;
    QString text() const;
    void setText(const QString &text);
    QString tip() const;
    void setTip(const QString &text);
    bool visible() const;
    void setVisible(bool on);
    bool enabled() const;
    void setEnabled(bool on);
    void setButtonVisible(bool on);
    void setChecked(bool on);
    Event<void()> clicked {*this};
    std::vector<MenuItem *> items;
    Window *window() override;
protected:
    MenuItem();                                  // the root
    friend struct Toolkit;
    struct State;
    std::unique_ptr<State> state;
};

class Menu : public MenuItem {
public:
    Menu();
    ~Menu() override;
    MenuItem *find(const QString &name) const;   ///< at any depth
    /// At the pointer; waits for a choice. Null when it was dismissed.
    MenuItem *popUp();
};
