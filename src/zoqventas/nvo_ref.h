#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

/// For labels that carry all in one code: takes apart a quantity, and behind it thirteen characters with size, reference and colour.
///     nvo_ref leido;
///     if (leido.init("30400012000001")) vender(leido.getref(), leido.getcantidad());       // 3 of "00012", size 4, colour 1
class nvo_ref : public nvo_raiz {
public:
    bool init(const QString &cadena);            ///< false for what is too short: the parts stay those of the last one
    long getcantidad() const { return ll_cantidad; }             ///< 0 when none stood in front
    long gettalla() const { return ls_cadena.left(2).toLong(); }
    QString getref() const { return ls_cadena.mid(2, 5); }
    long getcolor() const { return ls_cadena.right(2).toLong(); }
private:
    QString ls_cadena = "";
    long ll_cantidad = 0;
};
