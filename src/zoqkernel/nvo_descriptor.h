#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

/// The numbered settings of this warehouse (table `descriptores`), as text. They are read from the database each time, so that all tills
/// follow a change at once.
class nvo_descriptor : public nvo_raiz {
public:
    QString f_get_descriptor(long pk);                           ///< "" for one that isn't there
    int f_set_descriptor(long pk, const QString &cadena);        ///< 1, or -1 when the database refused it
};
extern Service<nvo_descriptor> kernel;

/// A setting that somebody has to switch on: exactly "1".
bool on(long setting);
/// A setting that somebody has to switch off: anything but "0", also nothing.
bool notOff(long setting);

/// How quantities look in lists and boxes: whole, or with up to three decimals, as setting 91 says.
QString quantityMask();

/// Whether that is the password of free prices (setting 86). Capitals and the blanks around it make no difference: what is hashed is the text
/// trimmed and in capitals. One from before passwords were hashed is still plain text.
bool fitsPriceKey(const QString &typed);
QString priceKeyHash(const QString &password);   ///< as setting 86 keeps it

/// The password of the central database (setting 127) has to be said there, so it is encrypted; the key is the shop's own (setting 145).
QString centralPassword();
QString sealedCentralPassword(const QString &password);          ///< as setting 127 keeps it
