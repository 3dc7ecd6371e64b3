#pragma once
#include "values/any.h"
#include "windows/control.h"
#include <typeinfo>

/// Kinds of windows: Response is a dialog, Popup floats above the others. A Sheet lies in the frame; without one it is a window of its own.
enum class Kind : signed char { Own = -1, Main, Response, Popup, Sheet, Frame };

using Reply = Any;

/// Place and look of a window. Properties that are not named keep the class's own. The size is that of its plan, title bar included.
struct Pane {
    int width = Unset, height = Unset, x = Unset, y = Unset;
    const char *title = nullptr, *tag = nullptr;
    Kind kind = Kind::Own;
    Flag visible {}, enabled {}, titleBar {}, controlMenu {}, minimise {}, maximise {}, resizable {}, centred {}, maximised {};
    Flag awaited {};                             // a dialog to type into: keys pressed while it opens are for it
    int background = Unset;
    const char *icon = nullptr;
};

/// A window declares its controls as members and says in its constructor what they do. It is opened by its name.
class Window : public Object, public Container {
public:
    Window();
    ~Window() override;

    // Events of the window, in the order in which they come. `constructor` of all controls runs before open, calls that they posted after
    // activate.
    virtual void open() {}
    virtual void activate() {}                                   ///< also each time the user comes back to it
    virtual void deactivate() {}
    /// sizeType 2: maximised; width and height are those of the client area
    virtual void resized(int sizeType, int width, int height) { Q_UNUSED(sizeType) Q_UNUSED(width) Q_UNUSED(height) }
    virtual long key(Key, Modifiers) { return 0; } ///< called before the control with the focus gets the key; 1: nothing further
    virtual void timer() {}
    virtual void clicked(int x, int y) { Q_UNUSED(x) Q_UNUSED(y) }
    virtual bool closequery() { return true; }                   ///< false: the window stays open, whatever started the close
    virtual void close() {}

    const Any &parameter() const;                ///< set before the first control is built
    /// Closes the window, if closequery lets it. While it opens nobody is asked: it is never seen, and nothing more of its opening runs.
    void leave();
    void leave(const Reply &answer);
    void change(const Pane &pane);
    QString title() const;
    void setTitle(const QString &title);
    int x() const;
    int y() const;
    int width() const;
    int height() const;
    int clientWidth() const;                     ///< without title bar and border
    int clientHeight() const;
    void move(int x, int y);
    void resize(int width, int height);
    void centre();
    void placeUnder(const Control &control);     ///< below it, or over it where the screen ends; always whole on the screen
    void placeOn(const Control &control);        ///< places it corner on corner; always whole on the screen
    /// Gives the window the outline of a picture that covers it: parts in this colour don't belong to the window
    void cutOut(const QString &picture, int colour);
    bool visible() const;
    void setVisible(bool on);                    ///< a dialog that hides answers its opener, too
    void setEnabled(bool on);
    int background() const;
    void setBackground(int colour);
    void setRedraw(bool on);                     ///< off lasts until the event ends or a dialog opens, at the longest
    void maximise();
    bool maximised() const;
    void toFront();
    void startTimer(double seconds);             ///< a running timer begins anew; 0 stops it
    void stopTimer();
    Control *focused() const;
    Control *lastFocused() const;                ///< the box that was typed into last: an on-screen keyboard writes there
    void nextField();                            ///< as if Tab was pressed
    void previousField();
    /// Presses and releases a key in the control that has the focus, as an on-screen keyboard does.
    void type(Key key, const QString &text = {}, Modifiers modifiers = Modifiers::None);
    Kind kind() const;
    QString name() const;                        ///< the name by which it was opened
    QString tag;

    Window *window() override { return this; }
    Window *hostWindow() override { return this; }
    struct State;                                ///< the toolkit's side
protected:
    friend struct Toolkit;
    QWidget *inside() override;
    explicit Window(QWidget *client);
private:
    std::unique_ptr<State> state;
};

/// In the window's own source: static const Opens<w_login> opens {"w_login"};
template <class W> struct Opens { explicit Opens(const char *name); };
void enlist(const char *name, const std::type_info &type, Window *(*make)());
template <class W> Opens<W>::Opens(const char *name) { enlist(name, typeid(W), []() -> Window * { return new W; }); }

/// Opens a window, or brings the open one of that name to the front. Returns when its `open` has run; null when it left there.
Window *show(const QString &name, const Any &parameter = {});
/// Opens a dialog and waits for its answer; empty when it was closed without one.
Reply ask(const QString &name, const Any &parameter = {});
bool exists(const QString &name);                ///< whether a window of that name can be opened
QString nameOfWindow(const std::type_info &type);

/// The one open window of exactly that class, or null.
template <class W> W *opened();
Window *opened(const QString &name);
Window *findOpen(const std::type_info &type);
template <class W> W *opened() { return static_cast<W *>(findOpen(typeid(W))); }
std::vector<Window *> openWindows();             ///< in the order of opening
QString runningWindow();                         ///< name of the window whose script runs now, for the log; "" between events
