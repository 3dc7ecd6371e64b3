#pragma once
#include "zoqkernel/mensaje.h"
#include <QStringList>
#include <optional>

/// Yes or no, where a no does something, too. Cancelling or closing the box is no answer yet: nothing happens. `preset` 2 begins with No.
///     const auto vale = answered({34, "Queda dinero a favor del cliente. ¿Desea darle un vale por ese importe?"});
///     if (!vale) return;
std::optional<bool> answered(Mensaje text, const QStringList &values = {}, Mensaje title = {10076, "Atención"}, int preset = 1);
