#pragma once
#include "datawindow/datastore.h"

/// Writes the shown rows under a line of headings into a file for spreadsheet programs (.xlsx). False when it can't be written.
bool saveWorksheet(const DataStore &store, const QString &file);
