#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QStringList>

/// Lists of texts, for services that make one text of them.
class nvo_cadenas : public nvo_raiz {
public:
    QStringList f_elimina_repetidos(QStringList ps_string) { ps_string.removeDuplicates(); return ps_string; }
    /// Replaces a single character `ps_car1`; a longer or empty one changes nothing.
    QString f_sustituye_caracter(QString ps_cadena, const QString &ps_car1, const QString &ps_car2) {
        return ps_car1.size() == 1 ? ps_cadena.replace(ps_car1, ps_car2) : ps_cadena;
    }
    QString f_dame_lista(const QStringList &ps_array, const QString &ps_separador) { return ps_array.join(ps_separador); }
};
