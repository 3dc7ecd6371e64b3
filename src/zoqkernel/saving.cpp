#include "zoqkernel/saving.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_indices.h"

bool saveList(DataStore &lista, const std::function<bool()> &fits) {
    if (!lista.acceptText() || (fits && !fits())) return false;  // both have said why
    if (indices->giveKeys(lista) && lista.update()) return true;
    showError(11394);
    return false;
}
