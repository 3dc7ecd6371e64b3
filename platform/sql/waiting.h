#pragma once
#include <functional>

/// Called with true once the server has kept the program waiting for a second, with false when it goes on. May only paint.
extern std::function<void(bool waits)> onServerWait;

/// Milliseconds after which a silent server is asked whether it answers anybody, and time for that answer.
extern int serverPatience;
