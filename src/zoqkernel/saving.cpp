/*
 * Saves an edited list together with what belongs to it, and tells whether a key is still in use.
 */
#include "zoqkernel/saving.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_indices.h"

bool saveList(DataStore &lista, const std::function<bool()> &fits, const std::function<void()> &also, const Vista &vista) {
    if (!lista.acceptText() || (fits && !fits())) return false;  // the user has been told why
    constexpr int cambiados = numeroDe(15686, "Otro usuario ha cambiado estos datos mientras tanto. Ahora se muestran como están: repita"
                                              " sus cambios.");
    // 0 means done, and another answer comes back as guardada.why. The comparison comes before the
    // update, so that nobody else's changes are overwritten.
    const auto write = [&] {
        if (!vista.visto.unchanged()) return cambiados;
        if (!lista.update()) return -1;
        if (also) also();
        return 0;
    };
    // Without keys for the new rows the save isn't even begun.
    const Saved guardada = indices->giveKeys(lista) ? lista.connection().save(write) : Saved {Saved::Failed};
    if (guardada) return true;
    if (guardada.why != cambiados) showUnsaved();
    else {
        showWarning(cambiados);
        // A caller that fills `visto` must set `releer` too, as calling an empty std::function
        // throws.
        vista.releer();
    }
    return false;
}

bool inUse(const QString &table, const QString &column, const Value &key) {
    // Names can't be bound like the key, so table and column must come from the program itself.
    return !sqlca.value(QString("SELECT 1 FROM %1 WHERE %2 = ? LIMIT 1").arg(table, column), key).isNull();
}
