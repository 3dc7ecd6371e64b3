#pragma once
#include "windows/toolkit.h"

class QEventLoop;

/// What the toolkit's side knows of a window.
struct Window::State {
    State(Window &window, QWidget *client);
    ~State();
    QWidget *outer() const;                      ///< what has the title bar: the client itself, or a sheet's frame

    QPointer<QWidget> client;                    ///< in which the controls lie
    QString name, title;
    Any parameter;
    Reply answer;

    Kind kind = Kind::Main;
    int width = 0, height = 0, background = 67108864;            // of its plan, title bar included
    QSizeF planned() const;                      ///< its client area in pixels of the design screen
    void plan(const QSizeF &content);
    QSize clientSize() const;                    ///< as it appears
    Scale scale = Toolkit::scale();
    bool fills = false;                          ///< the screen, or nearly
    QSize reported;                              ///< by the last resized()
    int reportedType = -1;
    Qt::WindowFlags titleBarFlags() const;
    bool titleBar = true, controlMenu = true, minimise = true, maximise = true, resizable = true, centred = false;
    bool placed = false;                         ///< by code
    bool maximised = false, visible = true;      ///< as wanted, whether or not it has appeared yet

    bool opening = true, appeared = false, closing = false, closed = false, ticking = false;
    int closedAt = 0;                            ///< the depth of event loops at that moment
    int scripts = 0;                             ///< of it that run
    QTimer timer;

    Control *focus = nullptr;                    ///< where it is
    Control *entered = nullptr;                  ///< whose getfocus ran last
    bool kept = false;                           ///< the box that should have lost it has taken it back: something is wrong in it
    Control *box = nullptr;                      ///< that was typed into last

    int order = 0;                               ///< counts up with every appearance: a dialog blocks what came before it
    Window *opener = nullptr;                    ///< that was active before it
    QEventLoop *waiting = nullptr;
    bool awaited = false;                        ///< the user types on before it appears
    bool noticed = true;                         ///< false while what is pressed was meant for the window before
    QTimer notice;
};
