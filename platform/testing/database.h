#pragma once
#include "sql/connection.h"
#include "testing/print.h"

/// The small shop of tests/shop.sql, in a database that this test program has for itself.
ConnectionData testDatabase();

/// Statements that failed and names that a layout lacks, since the test began; a test with one left fails. Reading takes them.
QStringList dataErrors();

/// Including this header is enough: before each test sqlca is connected to that shop, as it was at the beginning.
bool shopForEachTest();
inline const bool shopIsThere = shopForEachTest();
