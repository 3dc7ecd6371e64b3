#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

/// The names of months and days, in Spanish whatever the user's language.
class nvo_mask_init : public nvo_raiz {
public:
    QString uof_dame_mes(int ai_numero) const { return meses[ai_numero - 1]; }   ///< from 1
    QString uof_dame_dia(int ai_numero) const { return dias[ai_numero - 1]; }    ///< Monday is 1
    /// The first month that begins so, capital included; 0 when none does: "Ma" is 3, "May" 5.
    int uof_dame_nummes(const QString &as_mes) const {
        for (int mes = 1; mes <= 12; ++mes) if (uof_dame_mes(mes).startsWith(as_mes)) return mes;
        return 0;
    }
private:
    const QString meses[12] {"Enero", "Febrero", "Marzo", "Abril", "Mayo", "Junio", "Julio", "Agosto", "Septiembre", "Octubre", "Noviembre", "Diciembre"};
    const QString dias[7] {"lun", "mar", "mié", "jue", "vie", "sáb", "dom"};
};
