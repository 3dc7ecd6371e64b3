#pragma once
#include "values/decimal.h"
#include "zoqkernel/ajustes.h"
#include "zoqkernel/nvo_raiz.h"
#include <QString>

/// The numbered settings of this warehouse (table `descriptores`), as text. They are read from the database each time, so that all tills
/// follow a change at once. One that can't be read is as it last was.
class nvo_descriptor : public nvo_raiz {
public:
    QString f_get_descriptor(long pk);                           ///< "" for one that isn't there
    bool f_set_descriptor(long pk, const QString &cadena);       ///< false: the database refused it
};
extern Service<nvo_descriptor> kernel;

bool on(Descriptor setting);                     ///< exactly "1"
long numberOf(Descriptor setting);               ///< 0 where there is none
Decimal amountOf(Descriptor setting);

/// How quantities look in lists and boxes: whole, or with up to three decimals, as SOLO_ENTEROS says.
QString quantityMask();

/// Whether that is the password of free prices (CLAVE_PRECIOS). Capitals and the blanks around it make no difference: what is hashed is the
/// text trimmed and in capitals. One from before passwords were hashed is still plain text.
bool fitsPriceKey(const QString &typed);
QString priceKeyHash(const QString &password);   ///< as CLAVE_PRECIOS keeps it

/// The password of the central database (CENTRAL_CLAVE) has to be said there, so it is encrypted; the key is the shop's
/// own (CENTRAL_LLAVE).
QString centralPassword();
QString sealedCentralPassword(const QString &password);          ///< as CENTRAL_CLAVE keeps it
