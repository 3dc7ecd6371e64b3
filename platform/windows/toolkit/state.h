#pragma once
#include "windows/toolkit.h"

class QEventLoop;

/// The toolkit's side of a window.
struct Window::State {
    State(Window &window, QWidget *client);
    ~State();
    QWidget *outer() const;                      ///< the widget with the title bar: the client itself, or a sheet's frame

    QPointer<QWidget> client;                    ///< the widget in which the controls lie
    QString name, title;
    Any parameter;
    Reply answer;

    Kind kind = Kind::Main;
    int width = 0, height = 0, background = 67108864;            // size from the plan, title bar included
    QSizeF planned() const;                      ///< client area of the plan in pixels of the design screen
    void plan(const QSizeF &content);
    QSize clientSize() const;                    ///< size of the client area on this screen
    Scale scale = Toolkit::scale();
    bool fills = false;                          ///< was planned to fill the screen, or nearly
    QSize reported;                              ///< size that the last resized() has told
    int reportedType = -1;
    Qt::WindowFlags titleBarFlags() const;
    bool titleBar = true, controlMenu = true, minimise = true, maximise = true, resizable = true, centred = false;
    bool placed = false;                         ///< has got its place by code
    bool maximised = false, visible = true;      ///< as wanted, whether or not it has appeared yet

    bool opening = true, appeared = false, closing = false, closed = false, ticking = false;
    int closedAt = 0;                            ///< depth of event loops when it closed
    int answersBefore = 0;                       ///< dialogs that the user had closed when he began to leave it
    int scripts = 0;                             ///< number of its scripts that run
    QTimer timer;

    Control *focus = nullptr;                    ///< the control with the focus
    Control *entered = nullptr;                  ///< the control whose getfocus ran last
    bool kept = false;                           ///< the box that should have lost the focus has taken it back: something is wrong in it
    Control *box = nullptr;                      ///< the box that was typed into last

    int order = 0;                               ///< counts up with every appearance: a dialog blocks the windows before it
    Window *opener = nullptr;                    ///< the window that was active before it
    QEventLoop *waiting = nullptr;
    bool awaited = false;                        ///< a dialog for which the user types on before it appears
    bool noticed = true;                         ///< false while pressed keys were still meant for the window before
    QTimer notice;
};
