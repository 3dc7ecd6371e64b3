#include "zoqventas/nvo_ref.h"
#include "values/text.h"

static const int largo = 13;                     // of the code without the quantity

bool nvo_ref::init(const QString &cadena) {
    if (cadena.size() < largo) return false;
    ll_cantidad = toLong(cadena.chopped(largo));
    ls_cadena = cadena.right(largo);
    return true;
}

long nvo_ref::gettalla() const { return toLong(ls_cadena.left(2)); }

QString nvo_ref::getref() const { return ls_cadena.mid(2, 5); }

long nvo_ref::getcolor() const { return toLong(ls_cadena.right(2)); }
