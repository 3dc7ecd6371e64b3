#pragma once
#include <QString>
#include <functional>

/// The running program: its look, its event loop, and the handler for errors of events.
class Program {
public:
    Program(int &argc, char **argv, const QString &name);
    ~Program();
    int run();                                   ///< returns when the last window has closed or quit() was called
    static void quit();
    static void setLanguage(const QString &code);                ///< "es": language of the toolkit's own dialogs, like the file chooser

    /// Called with an error that has ended an event, to log it and tell the user. Without a handler a message box tells.
    static std::function<void(const QString &where, const QString &what)> onFault;
};

/// Runs everything posted so far, and lets the user act in the middle of a long script, outside of a save.
void yield();
void repaint();                                  ///< only paints: what the user does waits

// Windows are planned in layout units for a screen of 1024 x 768 pixels, 32/7 units across and 4 down to the pixel: it has 4681 x 3072 of
// them, and the frame leaves 4681 x 2808 to its sheets. They appear larger on a larger screen; their code keeps to the units of the plan.
int unitsAcross(int pixels);
int unitsDown(int pixels);
int pixelsAcross(int units);
int pixelsDown(int units);
int screenWidth();                               ///< pixels; 800 x 600 when unknown
int screenHeight();
int textWidth(const QString &text, int size, bool bold = false, const QString &font = "Arial");   ///< layout units
