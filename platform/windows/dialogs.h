#pragma once
#include <QString>

class Control;

enum class Icon { None, Information, Exclamation, Stop, Question };
enum class Buttons { Ok, OkCancel, YesNo, YesNoCancel };

/// Shows a message box, and answers the number of the pressed button, from 1; Esc and the title bar give the last one. Lines break at CR,
/// LF or both.
int message(const QString &title, const QString &text, Icon icon = Icon::None, Buttons buttons = Buttons::Ok, int preset = 1);

/// Captions of the buttons, in the user's language.
struct ButtonTexts { QString ok = "&Aceptar", cancel = "&Cancelar", yes = "&Sí", no = "&No"; };
extern ButtonTexts buttonTexts;

/// Lets the user choose a file: 1 when he has, 0 when he has cancelled. Filters are "Text files,*.txt,All files,*.*". Paths are as stored,
/// with "\". Without a folder the chooser begins where the last file was chosen.
int chooseFileToOpen(const QString &title, QString &path, QString &name, const QString &extension = {}, const QString &filters = {},
                     const QString &folder = {});
int chooseFileToSave(const QString &title, QString &path, QString &name, const QString &extension = {}, const QString &filters = {},
                     const QString &folder = {});
int chooseFolder(const QString &title, QString &folder);
int chooseColour(int &colour);                   ///< begins with the given colour

void beep(int hertz = 800, int milliseconds = 100);              ///< silent without a sound device
void hourglass(bool on = true);                  ///< lasts until the event ends at the longest
int pointerX(const Control &from);               ///< how far the pointer is from a control's corner, in units of its window
int pointerY(const Control &from);
