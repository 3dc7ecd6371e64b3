#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

/// A typed or scanned code with the quantity in front: "3" "02" "00042" "0000" "01" is 3 pieces of article 00042 in size 2 and colour 1.
class nvo_ref : public nvo_raiz {
public:
    bool init(const QString &cadena);            ///< false for a code that is too short; the last one stays then
    long getcantidad() const { return ll_cantidad; }             ///< 0 when there is none in front
    long gettalla() const;
    QString getref() const;
    long getcolor() const;
private:
    QString ls_cadena;
    long ll_cantidad = 0;
};
