#pragma once
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"
#include <QList>

class DataStore;

/// What gets labels: an article, or one of its sizes.
struct str_etiqueta {
    long art_pk = 0;
    long pro_pk = 0;                             ///< the supplier whose reference it shows; 0 none
    ShopKey talla;                               ///< size row
    long cantidad = 1;                           ///< of labels
};

/// The models of labels by number, as lists offer them. Each has sheets of its own.
enum ModeloEtiqueta : long { ETIQUETA_NORMAL = 1, ETIQUETA_REBAJAS, ETIQUETA_REDUCIDA, ETIQUETA_JOYERIA };

/// What is printed in one go.
struct str_etiquetas {
    QList<str_etiqueta> lista;
    long modelo = 0;                             ///< 0: the user chooses
};

/// How many labels lack their code.
struct str_sin_codigo {
    long talla = 0;                              ///< no room for that of the size: they carry the article's own barcode, if it has one
    long referencia = 0;                         ///< the reference is too short for a code: they carry none
    long letras = 0;                             ///< no bar code has all letters of the reference: they carry none
};

/// The price labels of the shop. Their codes are those that the counter finds.
class nvo_etiquetas : public nvo_raiz {
public:
    /// The labels of a list on the layout of a model, to be shown or printed. Articles that don't exist and sizes that aren't in use any
    /// more get none.
    str_sin_codigo f_rellenar(DataStore &papel, long pl_modelo, const QList<str_etiqueta> &lista);
    bool f_imprimir(DataStore &papel, long pl_vacias);           ///< on the printer of labels; the first places of the sheet are used up
    /// For labels that get their bars from a font: a code of any length in Code 128, digits in pairs, with its check character. Letters
    /// that the code doesn't know are left out.
    static QString f_ean_128(const QString &ps_codigo_barras);
    /// For the same: the thirteen digits of an EAN-13. Any other length stays as it is.
    static QString f_ean_13(const QString &ps_codigo_barras);
    static long f_get_checksum(const QString &ps_ean12);         ///< the thirteenth digit of an EAN-13; -1 when these aren't twelve
};
