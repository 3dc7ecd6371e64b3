#include "zoqkernel/saving.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_indices.h"

bool saveList(DataStore &lista, const std::function<bool()> &fits, const std::function<void()> &also) {
    if (!lista.acceptText() || (fits && !fits())) return false;  // the user has been told why
    const auto write = [&] {
        if (!lista.update()) return -1;
        if (also) also();
        return 0;
    };
    if (indices->giveKeys(lista) && lista.connection().save(write)) return true;
    showError({11394, "No se han podido guardar los cambios. Revise los datos."});
    return false;
}

bool inUse(const QString &table, const QString &column, const Value &key) {
    return !sqlca.value(QString("SELECT 1 FROM %1 WHERE %2 = ? LIMIT 1").arg(table, column), key).isNull();
}
