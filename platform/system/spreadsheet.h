#pragma once
#include <QStringList>

enum Spreadsheet { Unreadable, PlainText, Workbook };

/// Reads the rows of a table that another program has written: the first sheet of a workbook (.xlsx, .xls) that isn't hidden, or
/// text with tabs, ";", "|" or "," between its fields, in any code page. The contents tell which it is, not the name. Blank rows are left
/// out; the numbers of a workbook are plain, "12.5". Unreadable, too, when the file is something else.
Spreadsheet readSpreadsheet(const QString &file, QList<QStringList> &rows);
