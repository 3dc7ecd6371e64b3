#pragma once
#include <QString>

/// The line over the window in front while the server keeps the program waiting, in the user's language.
extern QString waitingText;

void showWaiting(bool waits);

extern QString pageText;                         ///< "Página %1 de %2"
bool showPage(int page, int pages);              ///< shows how far a long print has come; false once the user has stopped it
