#pragma once
#include <functional>

/// Called with true once the server has kept the program waiting for a second, with false when it goes on. May only paint.
extern std::function<void(bool waits)> onServerWait;

/// The user has pressed a key, clicked or answered: he waits for the server anew. What one key press has waited in vain counts for all that
/// follows in it.
void newPatience();

/// Milliseconds after which a silent server is asked whether it answers anybody, and time for that answer.
extern int serverPatience;
