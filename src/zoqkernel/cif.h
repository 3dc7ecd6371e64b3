#pragma once
#include "sql/where.h"

/// Finds people by part of their tax number, however it was written. Its columns once held 10 characters: who was cut then is found by his
/// whole number, since only the 11 characters of "%" and these 10 have to agree.
inline Where conCif(const QString &columna, const QString &ps_cif) {
    return Where().given("regexp_replace(" + columna + ", '[ .()-]', '') LIKE concat(left(regexp_replace(?, '[ .()-]', ''), 11), '%')",
                         like(ps_cif));
}
