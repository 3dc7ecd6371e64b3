#pragma once
#include <functional>

/// True once the server has kept the program waiting for a second, false when it goes on. May only paint.
extern std::function<void(bool waits)> onServerWait;
