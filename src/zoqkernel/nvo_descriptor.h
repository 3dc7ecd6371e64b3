#pragma once
#include "values/decimal.h"
#include "zoqkernel/ajustes.h"
#include "zoqkernel/nvo_raiz.h"
#include <QString>

/// The numbered settings of this warehouse (table `descriptores`), as text. They are read from the database each time, so that all tills
/// follow a change at once. When the database can't be read, the value that was read last counts.
class nvo_descriptor : public nvo_raiz {
public:
    QString f_get_descriptor(long pk);                           ///< "" for a setting that isn't there
    bool f_set_descriptor(long pk, const QString &cadena);       ///< false: the database refused it
};
extern Service<nvo_descriptor> kernel;

bool on(Descriptor setting);                     ///< whether a setting is "1"
long numberOf(Descriptor setting);               ///< a setting as a number; 0 where there is none
Decimal amountOf(Descriptor setting);

/// How quantities look in lists and boxes: whole, or with up to three decimals, as SOLO_ENTEROS says.
QString quantityMask();

/// Whether a typed password is the one for free prices (CLAVE_PRECIOS). Capitals and the blanks around it make no difference: the text is
/// trimmed and put into capitals before it is hashed. One stored before passwords were hashed is still plain text.
bool fitsPriceKey(const QString &typed);
QString priceKeyHash(const QString &password);   ///< as CLAVE_PRECIOS keeps it

/// The password of the central database (CENTRAL_CLAVE). It is sent to that server, so it is encrypted instead of hashed; the key is the
/// shop's own (CENTRAL_LLAVE).
QString centralPassword();
QString sealedCentralPassword(const QString &password);          ///< as CENTRAL_CLAVE keeps it
