#pragma once
#include <string>
#include <string_view>

/// Adds the sort key of a text (UTF-8): compared byte by byte, keys stand in Spanish order, as QCollator gives it but many times faster.
/// False, and nothing added, where the text has other letters than those of Spanish and its neighbours.
bool addSpanishKey(std::string_view text, std::string &keys);
