#pragma once
#include "sql/connection.h"

/// Brings to a shop that exists what a newer program needs: changes to its schema, then the settings, permissions, texts and counters that
/// it lacks. What it has stays as it is. Returns why the program can't work with this shop, or "".
QString bringNews(const ConnectionData &data);
