#pragma once
#include <QString>

/// What stands over the window in front while the server keeps the program waiting, in the user's language.
extern QString waitingText;

void showWaiting(bool waits);
