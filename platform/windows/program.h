#pragma once
#include <QString>
#include <functional>

/// The running program: look, event loop, and where errors of events end up.
class Program {
public:
    Program(int &argc, char **argv, const QString &name);
    ~Program();
    int run();                                   ///< until the last window has closed or quit() is called
    static void quit();
    static void setLanguage(const QString &code);                ///< "es": of what the toolkit brings itself, like the file chooser

    /// An error that ended an event; the log and the user hear of it. Without a handler a message box tells.
    static std::function<void(const QString &where, const QString &what)> onFault;
};

/// Runs everything posted so far; with `painting` only what repaints, while user input is held back.
void yield();
void repaint();

// Windows are planned in layout units for a screen of 1024 x 768 pixels, 32/7 units across and 4 down to the pixel: it has 4681 x 3072 of
// them, and the frame leaves 4681 x 2808 to its sheets. They appear larger on a larger screen; their code keeps to the units of the plan.
int unitsAcross(int pixels);
int unitsDown(int pixels);
int pixelsAcross(int units);
int pixelsDown(int units);
int screenWidth();                               ///< pixels; 800 x 600 when unknown
int screenHeight();
int textWidth(const QString &text, int size, bool bold = false, const QString &font = "Arial");   ///< layout units
