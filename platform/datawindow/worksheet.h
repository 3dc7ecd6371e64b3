#pragma once
#include "datawindow/datastore.h"

/// The shown rows as a worksheet (.xlsx) under a line of headings, for spreadsheet programs. False when the file can't be written.
bool saveWorksheet(const DataStore &store, const QString &file);
