#pragma once
#include "windows/event.h"
#include "windows/keys.h"
#include <QString>
#include <vector>

class QWidget;

constexpr int Unset = -(1 << 30);

/// A property that is on, off, or not given.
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

/// A place in layout units: 32/7 of them make a pixel across, 4 a pixel down.
struct Place { int x = Unset, y = Unset, width = Unset, height = Unset; };

/// Place and look of a control. What is not named keeps the class's own, so the same list serves to declare and to change.
struct Face {
    Place at {};
    const char *text = nullptr, *tag = nullptr;
    Flag visible {}, enabled {}, front {};       // in front of the others when it is created
    int size = Unset, weight = Unset;            // size: below 0 in points; weight: 400 normal, 700 bold
    Flag bold {}, italic {}, underline {};
    const char *font = nullptr;
    int color = Unset, background = Unset;
    Align align = Align::Own;
    Border border = Border::Own;
    Flag password {}, upper {}, readOnly {}, wrap {}, scroll {}, editable {};
    int limit = Unset;
    int tab = Unset;
    Flag isDefault {}, isCancel {};              // Enter and Esc press such a button
    Flag focusable {}; // off for a button that leaves the focus where it is, as the keys of an on-screen keyboard do
    Flag once {};                                // a double click presses such a button once; others count each click
    const char *picture = nullptr, *disabledPicture = nullptr, *tip = nullptr;
    Flag originalSize {}, textBeside {};
    const char *mask = nullptr;
    int kind = Unset;                            // MaskKind of an EditMask
    Flag spin {}, autoSkip {};
    const char *range = nullptr;                 // of a number, "0~99"; without it from 0 on, "~" is any number
    Flag checked {}, automatic {}, textLeft {};
    const char *layout = nullptr;                // layout of a data window
    Flag hscroll {}, vscroll {}, titleBar {};
    Pointer pointer = Pointer::Own;
};

class Control;

/// Holds controls: a window, a panel, a tab.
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

/// Ancestor of all controls. Where they overlap, the one declared first lies in front; group boxes and drawings lie behind all others.
class Control : public Object {
public:
    ~Control() override;
    void change(const Face &face);               ///< changes only what is named

    // Place in layout units
    int x() const;
    int y() const;
    int width() const;
    int height() const;
    void move(int x, int y);
    void resize(int width, int height);
    int screenX() const;                         ///< place on the screen, for windows that open under it
    int screenY() const;

    virtual QString text() const;
    virtual void setText(const QString &text);   ///< setting the same text again raises no event
    bool visible() const;                        ///< as it was set, whether or not its window is shown
    void setVisible(bool on);
    bool enabled() const;                        ///< as it was set; a control in a disabled panel does nothing either way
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
    void setFocus();                             ///< a hidden or disabled control doesn't take it
    void toFront();

    QString tag;                                 // names the control's text: "I:10058#"
    int tab = 0;                                 // place in the tab order; 0: Tab passes over it

    Window *window() override;
    Container &parent;

    Event<void()> constructor {*this};           // once the whole window exists
    Event<void()> destroyed {*this};             // once its window has closed and none of its scripts runs
    Event<void()> getfocus {*this}, losefocus {*this}; // the focus moves within the window; a dialog that opens over it raises neither
protected:
    friend struct Toolkit;
    Control(Container &parent, QWidget *widget);
    virtual void apply(const Face &face);        // applies the properties that only this kind of control has
    virtual void created() { constructor(); }
    virtual void showColours();
    // What the keyboard asks a control, in this order
    virtual bool uses(Key) const { return false; }               // whether it needs the key itself: a list Up and Down, a button Enter
    virtual long pressed(Key, Modifiers) { return 0; }           // raises its event of the key; 1: nothing further
    virtual void finished() {} // after Enter, or when the focus leaves: raises `modified` when the user has changed something
    virtual void released(Key, Modifiers) {}
    virtual void entered(bool in) { Q_UNUSED(in) }               // before getfocus, and after losefocus unless that has kept the focus
    virtual bool types() const { return false; }                 // whether it takes typed text
    QWidget *widget;
private:
    void place();
    void showFont();
    struct State;
    std::unique_ptr<State> state;
};

/// Shows controls that belong to one condition, or hides them:  showAll(on(VARIOS_ALMACENES), {&st_almacen, &uo_almacen});
void showAll(bool on, std::initializer_list<Control *> controls);
void enableAll(bool on, std::initializer_list<Control *> controls);
