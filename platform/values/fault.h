#pragma once
#include <stdexcept>

/// A run-time error ends the event and all its callers; the program goes on. Thrown by what can't be done at all: an unknown
/// window, a missing function. Failed operations of data give -1 or false instead.
struct Fault : std::runtime_error { using runtime_error::runtime_error; };
