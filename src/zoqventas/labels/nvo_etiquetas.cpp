/*
 * Fills a sheet with labels and sends it to the label printer. f_rellenar() chooses the layout,
 * reads each article and copies its row once per label, with the code worked out by codigo().
 * f_imprimir() is called afterwards on the same sheet.
 */
#include "zoqventas/labels/nvo_etiquetas.h"
#include "datawindow/datastore.h"
#include "printing/printer.h"
#include "system/files.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqmain/nvo_datos.h"
#include "zoqmain/nvo_formato.h"

// An empty text passes too, so the caller has to check the length.
static bool sonCifras(const QString &texto) {
    return std::all_of(texto.begin(), texto.end(), [](QChar c) { return c >= u'0' && c <= u'9'; });
}

// The check digit of an EAN-13, or -1 unless there are exactly twelve digits. For 123456789012 the
// plain places give 26 and the tripled ones 66, together 92, so the digit is 8. The outer
// remainder turns a 10 into 0, as for a sum of 90.
long nvo_etiquetas::f_get_checksum(const QString &ps_ean12) {
    const QString cifras = ps_ean12.trimmed();
    if (cifras.size() != 12 || !sonCifras(cifras)) return -1;
    int suma = 0;
    for (int i = 0; i < 12; ++i) suma += cifras[i].digitValue() * (i % 2 ? 3 : 1);
    return (10 - suma % 10) % 10;
}

/// Size, article and colour in one number, as w_ventas::f_referencia() takes it apart: nine digits, or twelve and their check digit.
static QString codigoTalla(const Row &etiqueta) {
    nvo_formato formato;
    formato.f_init();
    // Size 4, article 123 and colour 7 become *040012307* in the short form and 0040001230075 in
    // the long one, whose last 5 is the check digit.
    const bool corto = formato.il_prefijo + formato.il_lexema + formato.il_sufijo == 9 && !on(47);
    QString codigo;
    for (const auto &[columna, cifras] : {std::pair {"tipta_pk", corto ? 2 : 3}, {"art_pk", corto ? 5 : 6}, {"color_pk", corto ? 2 : 3}}) {
        // rightJustified() fills up with zeros but doesn't cut, so a number that is too long shows
        // in its size.
        const QString parte = etiqueta[columna].text().rightJustified(cifras, '0');
        if (parte.size() > cifras) return {};    // it would be another article's
        codigo += parte;
    }
    return corto ? '*' + codigo + '*' : codigo + QString::number(nvo_etiquetas::f_get_checksum(codigo));
}

/// What a scanner reads from a label, and the counter finds.
static QString codigo(const Row &etiqueta) {
    if (on(32) && !etiqueta["tipta_pk"].isNull() && !etiqueta["color_pk"].isNull()) return codigoTalla(etiqueta);
    QString barras = etiqueta["art_codbar"].text().trimmed();
    // The zero adds nothing to the sum and shifts the other digits to their EAN-13 weights, so the
    // check digit still holds.
    if (barras.size() == 12) barras.prepend('0');                // an American one
    // A code with other characters gets -1 from f_get_checksum(), which can't equal one character,
    // and so falls back to the article's reference.
    if (on(47) && barras.size() == 13 && barras.back() == QString::number(nvo_etiquetas::f_get_checksum(barras.first(12)))) return barras;
    return '*' + etiqueta["art_ref"].text() + '*';
}

void nvo_etiquetas::f_rellenar(DataStore &papel, long pl_modelo, const QList<str_etiqueta> &lista) {
    const char *diseno = pl_modelo == ETIQUETA_REBAJAS ? "dw_etiquetas_rebajas" : pl_modelo == ETIQUETA_JOYERIA ? "dw_etiquetas_joyeria"
                       : pl_modelo == ETIQUETA_REDUCIDA ? (on(32) ? "dw_etiquetas3_tallas" : "dw_etiquetas3") : on(32) ? "dw_etiquetas2" : "dw_etiquetas";
    papel.setLayout(diseno);
    if (!fileExists("recursos\\logo.gif")) papel.set("tienda.text", datos->is_nombre);
    DataStore articulo("ds_etiqueta");
    for (const str_etiqueta &e : lista) {
        const ShopKey talla = on(32) ? e.talla : ShopKey();
        // Lines without labels to print, and articles that can't be read, are left out without a
        // message.
        if (e.cantidad < 1 || articulo.retrieve({e.art_pk, e.pro_pk, talla.pk, talla.alm}) < 1) continue;
        articulo.setItem(1, "barras", codigo(articulo.row(1)));
        for (long n = 0; n < e.cantidad; ++n) articulo.copyRows(1, 1, papel, 0, DataStore::By::Name);
    }
}

bool nvo_etiquetas::f_imprimir(DataStore &papel, long pl_vacias) {
    // Puts empty places before the labels: with 3 the first label is printed in the fourth place.
    // They stay in the sheet, so a second call would add them again.
    for (long n = 0; n < pl_vacias; ++n) papel.insertRow(1);
    return print(papel, {.printer = lsi_etiquetas});
}
