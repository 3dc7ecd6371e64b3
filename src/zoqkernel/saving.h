#pragma once
#include "datawindow/datastore.h"
#include "sql/seen.h"
#include <functional>

/// What a form shows of a record that others change, too, and how it shows that anew.
struct Vista {
    Seen visto;
    std::function<void()> releer;
};

/// Saves a list or form as the user sees it: takes in the text being typed, gives new rows their keys and writes all changes or none.
/// When that fails the user is told, and the changes stay pending. `fits` is asked before anything is written; it refuses with false,
/// having said why. `also` writes more, kept or undone together with the list. Where the record isn't any more as it was seen, nothing is
/// written: the user is told, and sees it as it is now.
///     if (!saveList(dw_1, [this] { return wf_controla_blancos() == 0; })) return -1;
bool saveList(DataStore &lista, const std::function<bool()> &fits = {}, const std::function<void()> &also = {},
              const Vista &vista = {});

/// Whether a row of the table names the key in its column of that name. The database has no foreign keys: ask this before deleting a row.
bool inUse(const QString &table, const QString &column, const Value &key);
