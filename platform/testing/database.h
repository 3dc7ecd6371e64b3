#pragma once
#include "sql/connection.h"
#include "testing/print.h"

/// The database of this test program, with the small shop of tests/shop.sql.
ConnectionData testDatabase();

/// Failed statements, and names that a layout lacks, since the test began. Reading takes them; a test with one left fails.
QStringList dataErrors();

/// Connects sqlca before each test to that shop, as it was at the beginning. Including this header is enough.
bool shopForEachTest();
inline const bool shopIsThere = shopForEachTest();
