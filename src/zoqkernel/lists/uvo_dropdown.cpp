/*
 * Keeps the entries of a drop-down in step with the rows in `ids`. Entries that stand before the
 * rows, such as the optional one, are counted as the difference between both totals, and that
 * offset turns an entry into its row and back. Choices by the user or through choose() end in
 * tell(), while f_releer() moves the selection silently.
 */
#include "zoqkernel/lists/uvo_dropdown.h"

uvo_dropdown::uvo_dropdown(Container &donde, const Face &face, const DropdownRows &rows)
    : DropDownList(donde, {.at = {.width = 400, .height = 700}}), DropdownRows(rows), ids(is_dataobject) {
    change(face);
    DropDownList::selectionchanged = [this] { tell(true); };
}

void uvo_dropdown::f_init(const Where &condicion) {
    const QString filtro = ids.filterText();
    if (!ids.setFilter(is_filtro)) return;
    if (!ids.reread({}, condicion)) {            // the list stays as it was
        ids.setFilter(filtro);
        return;
    }
    fill(is_opcional.isEmpty() ? QStringList() : QStringList {is_opcional});
    if (totalItems()) choose(1);
}

bool uvo_dropdown::f_releer() {
    const int entrada = selected();
    const long fila = f_get_row();
    const Value clave = f_get_data();
    QStringList delante;
    // Collected before the reread, because entriesBeforeRows() subtracts the row count, which may
    // then change.
    for (int n = 1; n <= entriesBeforeRows(); ++n) delante << text(n);
    if (!ids.reread()) return false;
    fill(delante);
    // With one entry before the rows, entry 3 is row 2. If row 2 still holds the same key, entry 3
    // stays chosen, even where that key occurs twice; otherwise the key is searched.
    const bool en_su_sitio = !fila || (fila <= ids.rowCount() && ids.item(fila, is_col_data) == clave);
    selectItem(en_su_sitio ? entrada : entryOf(is_col_data, clave));
    return true;
}

void uvo_dropdown::fill(QStringList textos) {
    for (Row fila : ids) textos << fila[is_col_visible].text();
    QStringList antes;
    for (int n = 1; n <= totalItems(); ++n) antes << text(n);
    if (textos != antes) setItems(textos);
}

long uvo_dropdown::f_get_row() const { return std::max(0, selected() - entriesBeforeRows()); }

Value uvo_dropdown::f_get_data() const {
    if (const long fila = f_get_row()) return ids.item(fila, is_col_data);
    return selected() ? Value(-1) : Value();
}

void uvo_dropdown::f_select_row(int entrada) { choose(std::min(entrada, totalItems())); }
bool uvo_dropdown::f_find_item(const Value &clave) { return find(is_col_data, clave); }
bool uvo_dropdown::f_find_desc(const QString &texto) { return find(is_col_visible, texto); }

int uvo_dropdown::entryOf(const QString &column, const Value &value) {
    for (Row fila : ids) if (fila[column] == value) return entriesBeforeRows() + int(fila.number());
    return entriesBeforeRows();
}

bool uvo_dropdown::find(const QString &column, const Value &value) {
    choose(entryOf(column, value));
    return f_get_row() > 0;
}

void uvo_dropdown::choose(int entry) {
    selectItem(entry);
    tell(false);
}

// Silent when nothing is chosen, so a failed search in a list without an optional entry raises no
// event.
void uvo_dropdown::tell(bool byUser) { if (selected()) selectionchanged(f_get_data().toLong(), byUser); }
