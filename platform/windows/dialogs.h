#pragma once
#include <QString>

enum class Icon { None, Information, Exclamation, Stop, Question };
enum class Buttons { Ok, OkCancel, YesNo, YesNoCancel };

/// The number of the button that was pressed, from 1; Esc and the title bar give the last one. Lines break at CR, LF or both.
int message(const QString &title, const QString &text, Icon icon = Icon::None, Buttons buttons = Buttons::Ok, int preset = 1);

/// What its buttons say, in the user's language.
struct ButtonTexts { QString ok = "&Aceptar", cancel = "&Cancelar", yes = "&Sí", no = "&No"; };
extern ButtonTexts buttonTexts;

/// 1 chosen, 0 cancelled. Filters are "Text files,*.txt,All files,*.*". Paths are as stored, with "\". Without a folder they begin where
/// the last file was chosen.
int chooseFileToOpen(const QString &title, QString &path, QString &name, const QString &extension = {}, const QString &filters = {},
                     const QString &folder = {});
int chooseFileToSave(const QString &title, QString &path, QString &name, const QString &extension = {}, const QString &filters = {},
                     const QString &folder = {});
int chooseFolder(const QString &title, QString &folder);
int chooseColour(int &colour);                   ///< starts with the given one

void beep(int hertz = 800, int milliseconds = 100);              ///< no sound device: nothing
void hourglass(bool on = true);                  ///< until the event ends, at the longest
int pointerX();                                  ///< layout units of the screen
int pointerY();
