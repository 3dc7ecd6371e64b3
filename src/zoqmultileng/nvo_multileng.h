#pragma once
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/texto_numerado.h"
#include <QHash>
#include <QStringList>

class Container;
class DataStore;
class MenuItem;

/// The texts of the program by number, in the language of its user (table `multileng`).
class nvo_multileng : public nvo_raiz {
public:
    /// Changes the language, reads its texts and gives their number; -1 when the database failed. A language without texts changes nothing.
    long f_init(long pl_idioma);

    /// The text with its line breaks and tabs. `ps_parametros` take the places of %1, %2...; without them these become blanks.
    QString f_get_item(Mensaje cual, const QStringList &ps_parametros = {});
    QString getitem(Mensaje cual) { return f_get_item(cual); }
    QString getitem(Mensaje cual, const QString &ps_parametro) { return f_get_item(cual, {ps_parametro}); }

    /// Writes the texts into a window or panel, at any depth: each control whose tag names one ("I:10058#"). A colon at the end stays.
    void f_formatear(Container &puo_objeto);     ///< of a frame, its menu too
    void f_formatear(MenuItem &pmm_menu);        ///< of the items below it
    void f_formatear(DataStore &pds_data);       ///< of a layout and the reports in it: labels are objects named "..._t"

private:
    QString escrito(const QString &tag, const QString &antes);   // the text that a tag names, with the colon of `antes`; "" for none
    QHash<long, QString> textos;
};
extern Service<nvo_multileng> idioma;
