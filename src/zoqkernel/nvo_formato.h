#pragma once
#include "zoqkernel/nvo_descriptor.h"
#include <QStringList>

/// The parts of a label's inner code (setting PARTES_DEL_CODIGO, "3-6-3"): how many digits each has, as a mask of noughts.
class nvo_formato : public nvo_raiz {
public:
    void f_init() {
        const QStringList partes = kernel->f_get_descriptor(PARTES_DEL_CODIGO).split('-');
        auto parte = [&](int n, long &digitos, QString &mascara) {
            digitos = std::max(0L, partes.value(n).toLong());
            mascara = QString(digitos, '0');
        };
        parte(0, il_prefijo, is_mascara_prefijo);
        parte(1, il_lexema, is_mascara_lexema);
        parte(2, il_sufijo, is_mascara_sufijo);
    }
    long il_prefijo = 0, il_lexema = 0, il_sufijo = 0;
    QString is_mascara_prefijo = "", is_mascara_lexema = "", is_mascara_sufijo = "";
};
