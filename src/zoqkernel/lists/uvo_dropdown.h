#pragma once
#include "datawindow/datastore.h"
#include "windows/controls.h"

/// The rows behind a drop-down: what they show, and the value of each.
struct DropdownRows {
    QString is_dataobject, is_col_data, is_col_visible;          ///< layout of the rows, the column it gives back, the column it shows
    QString is_opcional = "";                    ///< text of a first entry for "all" or "none", which stands for -1
    QString is_filtro = "";                      ///< expression that rows have to fulfil, from the next f_init() on
};

/// A drop-down over the rows of a table. f_init() fills it and chooses the first entry.
///     uvo_dropdown uo_almacen {*this, {.at = {302, 160, 850}, .tab = 30}, {"dd_almacenes", "alm_pk", "alm_nombre",
///         idioma->getitem(11493)}};
///     filter.given("ventas_cab.venca_alm = ?", uo_almacen.f_get_data());       // "all" adds nothing
class uvo_dropdown : public DropDownList, public DropdownRows {
public:
    uvo_dropdown(Container &donde, const Face &face, const DropdownRows &rows);

    void f_init(const Where &condicion = {});    ///< reads the rows, and chooses the first entry
    /// Reads them again, with the condition of f_init(). The choice stays, and nobody is told. False when reading has failed.
    bool f_releer();

    /// The value of the chosen entry: a cell of the data column, or -1 for the optional entry; null when none is chosen.
    Value f_get_data() const;
    QString f_get_desc() const { return text(); }                ///< text of the chosen entry; of an editable list, what the user has typed
    long f_get_row() const;                      ///< row of the chosen entry in `ids`; 0 for the optional entry or none

    void f_select_row(int entrada);              ///< chooses an entry by its place in the list, the optional one included
    /// Chooses the entry with this value or text. When there is none: the optional entry, or no choice.
    bool f_find_item(const Value &clave);
    bool f_find_desc(const QString &texto);

    /// After every choice, also by the functions above: the value of the entry as a number, and whether the user has chosen it.
    Event<void(long, bool)> selectionchanged {*this};

    DataStore ids;                               ///< the rows behind the entries
private:
    int entriesBeforeRows() const { return totalItems() - int(ids.rowCount()); }
    int entryOf(const QString &column, const Value &value);      // without one: the optional entry, or none
    void fill(QStringList textos);               // the entries: these, and those of the rows
    bool find(const QString &column, const Value &value);
    void choose(int entry);
    void tell(bool byUser);
};
