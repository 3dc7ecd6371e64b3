#pragma once
#include "windows/event.h"
#include "windows/keys.h"
#include <QString>
#include <vector>

class QWidget;

constexpr int Unset = -(1 << 30);

/// Yes, no, or not given.
struct Flag {
    signed char value = -1;
    constexpr Flag() = default;
    constexpr Flag(bool b) : value(b) {}
    constexpr bool given() const { return value >= 0; }
    constexpr bool on() const { return value == 1; }
};

enum class Align : signed char { Own = -1, Left, Right, Centre };
enum class Border : signed char { Own = -1, None, Box, Shadow, Lowered, Raised };
enum class Pointer : signed char { Own = -1, Arrow, Hand, Hourglass };
enum class MaskKind;

/// Place in layout units: 32/7 of them make a pixel across, 4 a pixel down.
struct Place { int x = Unset, y = Unset, width = Unset, height = Unset; };

/// Place and look. What is not named keeps the class's own, so the same list serves to declare and to change.
struct Face {
    Place at {};
    const char *text = nullptr, *tag = nullptr;
    Flag visible {}, enabled {}, front {};       // in front of the others when it is created
    int size = Unset, weight = Unset;            // of the text: below 0 points, 400 normal, 700 bold
    Flag bold {}, italic {}, underline {};
    const char *font = nullptr;
    int color = Unset, background = Unset;
    Align align = Align::Own;
    Border border = Border::Own;
    Flag password {}, upper {}, readOnly {}, wrap {}, scroll {}, editable {};
    int limit = Unset;
    int tab = Unset;
    Flag isDefault {}, isCancel {};              // Enter and Esc reach it
    Flag focusable {};                           // off: a button that leaves the focus where it is, as the keys of an on-screen keyboard
    const char *picture = nullptr, *disabledPicture = nullptr, *tip = nullptr;
    Flag originalSize {}, textBeside {};
    const char *mask = nullptr;
    int kind = Unset;                            // MaskKind of an edit mask
    Flag spin {}, autoSkip {};
    const char *range = nullptr;                 // "0~99", of spin buttons
    Flag checked {}, automatic {}, textLeft {};
    const char *layout = nullptr;                // of a data window
    Flag hscroll {}, vscroll {}, titleBar {};
    Pointer pointer = Pointer::Own;
};

class Control;

/// What controls lie in: a window, a panel, a tab.
class Container {
public:
    virtual ~Container() = default;
    virtual Window *hostWindow() = 0;
    std::vector<Control *> controls;             // in order of creation; the first is number 0 here
protected:
    friend class Control;
    friend struct Toolkit;
    virtual QWidget *inside() = 0;
};

/// Where controls overlap, the one declared first lies in front; group boxes and drawings lie behind all others.
class Control : public Object {
public:
    ~Control() override;
    void change(const Face &face);               ///< only what is named

    // Layout units
    int x() const;
    int y() const;
    int width() const;
    int height() const;
    void move(int x, int y);
    void resize(int width, int height);
    int screenX() const;                         ///< where it is seen, for what opens under it
    int screenY() const;

    virtual QString text() const;
    virtual void setText(const QString &text);   ///< the same text again raises nothing
    bool visible() const;                        ///< as set, whether or not its window is shown
    void setVisible(bool on);
    bool enabled() const;                        ///< as set; one in a disabled panel does nothing either way
    void setEnabled(bool on);
    int color() const;
    void setColor(int colour);
    int background() const;
    void setBackground(int colour);
    int textSize() const;
    void setTextSize(int size);
    void setBold(bool on);
    void setPointer(Pointer pointer);
    void setRedraw(bool on);                     ///< off lasts until the event ends or a dialog opens, at the longest
    void setTip(const QString &text);
    bool hasFocus() const;
    void setFocus();                             ///< a hidden or disabled one doesn't take it
    void toFront();

    QString tag;                                 // "I:10058#" names its text
    int tab = 0;                                 // place in the tab order; 0 is not reached

    Window *window() override;
    Container &parent;

    Event<void()> constructor {*this};           // once the whole window exists
    Event<void()> destroyed {*this};             // once its window has closed and none of its scripts runs
    Event<void()> getfocus {*this}, losefocus {*this};           // when it moves within the window, not when a dialog opens over it
protected:
    friend struct Toolkit;
    Control(Container &parent, QWidget *widget);
    virtual void apply(const Face &face);        // what only this kind knows
    virtual void created() { constructor(); }
    virtual void showColours();
    // What the keyboard asks of a kind, in this order
    virtual bool uses(Key) const { return false; }               // a list works with Up and Down itself, a button with Enter
    virtual long pressed(Key, Modifiers) { return 0; }           // raises its event of the key; 1: nothing further
    virtual void finished() {}                                   // Enter, or the focus leaves: raises `modified` after a change by the user
    virtual void released(Key, Modifiers) {}
    virtual void entered(bool in) { Q_UNUSED(in) }               // before getfocus, and once losefocus has let it go
    virtual bool types() const { return false; }                 // a box that takes typed text
    QWidget *widget;
private:
    void place();
    void showFont();
    struct State;
    std::unique_ptr<State> state;
};

/// What is seen, or can be used, under one condition:  showAll(on(26), {&st_almacen, &uo_almacen});
void showAll(bool on, std::initializer_list<Control *> controls);
void enableAll(bool on, std::initializer_list<Control *> controls);
