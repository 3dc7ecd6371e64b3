#include "zoqkernel/lists/uvo_dropdown.h"

uvo_dropdown::uvo_dropdown(Container &donde, const Face &face, const DropdownRows &rows)
    : DropDownList(donde, {.at = {.width = 400, .height = 700}}), DropdownRows(rows), ids(is_dataobject) {
    change(face);
    DropDownList::selectionchanged = [this] { tell(true); };
}

void uvo_dropdown::f_init(const Where &condicion) {
    if (!ids.setFilter(is_filtro) || ids.retrieve({}, condicion) < 0) return;    // after a failure the list stays as it was
    QStringList textos;
    if (!is_opcional.isEmpty()) textos << is_opcional;
    for (Row fila : ids) textos << fila[is_col_visible].text();
    setItems(textos);
    if (!textos.isEmpty()) choose(1);
}

long uvo_dropdown::f_get_row() const { return std::max(0, selected() - entriesBeforeRows()); }

Value uvo_dropdown::f_get_data() const {
    if (const long fila = f_get_row()) return ids.item(fila, is_col_data);
    return selected() ? Value(-1) : Value();
}

void uvo_dropdown::f_select_row(int entrada) { choose(std::min(entrada, totalItems())); }
bool uvo_dropdown::f_find_item(const Value &clave) { return find(is_col_data, clave); }
bool uvo_dropdown::f_find_desc(const QString &texto) { return find(is_col_visible, texto); }

bool uvo_dropdown::find(const QString &column, const Value &value) {
    for (Row fila : ids) {
        if (fila[column] != value) continue;
        choose(entriesBeforeRows() + int(fila.number()));
        return true;
    }
    choose(entriesBeforeRows());
    return false;
}

void uvo_dropdown::choose(int entry) {
    selectItem(entry);
    tell(false);
}

void uvo_dropdown::tell(bool byUser) { if (selected()) selectionchanged(f_get_data().toLong(), byUser); }
