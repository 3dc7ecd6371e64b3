/*
 * Fills a sheet with labels and prints it. f_rellenar() picks the layout, reads one article at a
 * time into a store of one row, corrects its price, works out its code and copies that row once
 * per label. f_imprimir() then puts blank rows in front for the used places. The settings for
 * sizes and for EAN-13 decide which code a label gets. The static functions that return texts for
 * bar fonts stand apart from this path and keep no state.
 */
#include "zoqarticulos/labels/nvo_etiquetas.h"
#include "datawindow/barcode.h"
#include "datawindow/datastore.h"
#include "printing/printer.h"
#include "system/files.h"
#include "zoqarticulos/precios.h"
#include "zoqkernel/nvo_datos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_formato.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/nvo_lector.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/nvo_calclinea.h"

long nvo_etiquetas::f_get_checksum(const QString &ps_ean12) {
    const QString cifras = ps_ean12.trimmed();
    if (cifras.size() != 12) return -1;
    int suma = 0;
    for (int i = 0; i < 12; ++i) {
        // Compared with '0' and '9' because digitValue() also accepts the digits of other scripts.
        if (cifras[i] < u'0' || cifras[i] > u'9') return -1;
        suma += cifras[i].digitValue() * (i % 2 ? 3 : 1);
    }
    // The weights are 1 and 3 in turn from the left. 123456789012 gives 26 + 3 * 22 = 92, so the
    // digit is 8. The outer remainder turns 10 into 0 when the sum is a multiple of ten.
    return (10 - suma % 10) % 10;
}

// Digits become letters by their place: A to J or K to T in the left half, a to j in the right
// half, with '*' between and '+' at the end. 1234567890128 becomes 1CDOFQR*ijabci+.
QString nvo_etiquetas::f_ean_13(const QString &ps_codigo_barras) {
    if (ps_codigo_barras.size() != 13) return ps_codigo_barras;
    // The first digit isn't drawn: it says which of the next six are in the second set.
    static const char *segundo[] = {"000000", "001011", "001101", "001110", "010011", "011001", "011100", "010101", "010110", "011010"};
    // A sign that isn't a digit has the value -1; taking it as 0 keeps the index into the table
    // valid.
    const auto cifra = [&](int i) { return std::max(0, ps_codigo_barras[i].digitValue()); };
    QString texto = QString::number(cifra(0));
    for (int i = 1; i <= 6; ++i) texto += QChar((segundo[cifra(0)][i - 1] == '1' ? 'K' : 'A') + cifra(i));
    texto += '*';
    for (int i = 7; i <= 12; ++i) texto += QChar('a' + cifra(i));
    return texto + '+';
}

// Starts in set C, which holds two digits per symbol, and changes set when the next sign needs it.
// For 1234 the values are 105, 102, 12 and 34; the sum 105 + 102 + 2 * 12 + 3 * 34 = 333 leaves 24
// as the check character.
QString nvo_etiquetas::f_ean_128(const QString &ps_codigo_barras) {
    // The numbers of the three sets are also the symbols that switch to them, so ponerEn() can
    // write `nuevo` as it is.
    constexpr int juegoC = 99, juegoB = 100, juegoA = 101, funcion1 = 102, comienzo = 105, fin = 106;
    QString texto;
    int suma = 0, lugar = 0, juego = juegoC;
    const auto poner = [&](int valor) {
        // Maps a value to its sign in the font. Value 0 would fall on the space, so it gets 192,
        // just below the 193 that value 95 maps to.
        int signo = valor < 95 ? valor + 32 : valor + 98;
        if (valor == 0) signo = 192;
        texto += QChar(signo);
        suma += valor * std::max(1, lugar++);    // the check character counts the first two alike
    };
    const auto ponerEn = [&](int nuevo, int valor) {
        if (std::exchange(juego, nuevo) != nuevo) poner(nuevo);
        poner(valor);
    };
    // Past the end it answers -1, so a last digit without a partner isn't paired. In 123 the 12
    // goes out in set C and the 3 in set B, as 51 - 32 = 19.
    const auto cifra = [&](qsizetype i) {
        const QChar letra = i < ps_codigo_barras.size() ? ps_codigo_barras[i] : QChar(' ');
        return letra >= u'0' && letra <= u'9' ? letra.unicode() - '0' : -1;
    };
    poner(comienzo);
    poner(funcion1);
    for (qsizetype i = 0; i < ps_codigo_barras.size(); ++i) {
        const int letra = ps_codigo_barras[i].unicode();
        if (cifra(i) >= 0 && cifra(i + 1) >= 0) {
            ponerEn(juegoC, 10 * cifra(i) + cifra(i + 1));
            ++i;
        }
        else if (letra < 32) ponerEn(juegoA, letra + 64);
        else if (letra < 128) ponerEn(juegoB, letra - 32);
    }
    // The remainder is taken before poner() adds to the sum. The stop sign below is appended
    // directly, as it doesn't count.
    poner(suma % 103);
    return texto + QChar(fin + 98);
}

/// Size, article and colour in one number, as w_ventas::f_referencia() takes it apart: nine digits, or twelve and their check digit.
static QString codigoTalla(const Row &etiqueta) {
    nvo_formato formato;
    formato.f_init();
    const bool corto = formato.il_prefijo + formato.il_lexema + formato.il_sufijo == 9 && !on(CODIGOS_EAN13);
    QString codigo;
    const int de_talla = corto ? 2 : 3;          // digits of size and colour
    const int de_articulo = corto ? 5 : 6;
    for (const auto &[columna, cifras] : {std::pair {"tipta_pk", de_talla}, {"art_pk", de_articulo}, {"color_pk", de_talla}}) {
        const QString parte = etiqueta[columna].text().rightJustified(cifras, '0');
        if (parte.size() > cifras) return {};    // cut off, the number would be another article's
        codigo += parte;
    }
    return corto ? '*' + codigo + '*' : codigo + QString::number(nvo_etiquetas::f_get_checksum(codigo));
}

static bool deTalla(const Row &etiqueta) { return on(TALLAS) && !etiqueta["tipta_pk"].isNull() && !etiqueta["color_pk"].isNull(); }

/// The code on a label: what a scanner reads, and the counter finds.
static QString codigo(const Row &etiqueta) {
    const QString barras = etiqueta["art_codbar"].text().trimmed();
    // For anything but twelve digits the checksum is -1, whose text can't equal a single
    // character, so such barcodes fail here.
    if (on(CODIGOS_EAN13) && barras.size() == 13 && barras.back() == QString::number(nvo_etiquetas::f_get_checksum(barras.first(12))))
        return barras;
    if (deTalla(etiqueta)) return barras.isEmpty() ? barras : '*' + barras + '*';
    const QString referencia = etiqueta["art_ref"].text().trimmed();
    return referencia.size() < CODIGO_MAS_CORTO ? QString("") : '*' + referencia + '*';
}

/// Lowers the discount on a label to what the counter gives.
static void f_rebaja(Row etiqueta) {
    const Decimal dto = etiqueta["art_dto"], admitido = nvo_calclinea::f_admitido(dto, etiqueta["art_margen"]);
    if (admitido < dto) etiqueta.set("art_pvp2", rebajado(etiqueta["art_pvp"], admitido).round(2));
}

str_sin_codigo nvo_etiquetas::f_rellenar(DataStore &papel, long pl_modelo, const QList<str_etiqueta> &lista) {
    // One row per model, in the order of ModeloEtiqueta; the second column is for shops that work
    // with sizes. Model numbers outside the range are brought to the nearest, so 0 gives the
    // normal label.
    static const char *const disenos[][2] = {{"dw_etiquetas", "dw_etiquetas2"}, {"dw_etiquetas_rebajas", "dw_etiquetas_rebajas"},
                                             {"dw_etiquetas3", "dw_etiquetas3_tallas"}, {"dw_etiquetas_joyeria", "dw_etiquetas_joyeria"}};
    papel.setLayout(disenos[std::clamp(pl_modelo, long(ETIQUETA_NORMAL), long(ETIQUETA_JOYERIA)) - 1][on(TALLAS)]);
    if (!fileExists("recursos\\logo.gif")) papel.set("tienda.text", datos->f_nombre());
    if (pl_modelo <= ETIQUETA_NORMAL && datos->f_nombre().size() > 16) {         // two lines need the room up to the edge of the label
        papel.set("tienda.y", 26);
        papel.set("tienda.height", 670);
    }
    DataStore articulo("ds_etiqueta");
    str_sin_codigo faltan;
    for (const str_etiqueta &e : lista) {
        const ShopKey talla = on(TALLAS) ? e.talla : ShopKey();
        // Skipped entries add neither rows nor counts.
        if (e.cantidad < 1 || articulo.retrieve({e.art_pk, e.pro_pk, talla.pk, talla.alm}) < 1) continue;
        f_rebaja(articulo.row(1));
        const bool de_talla = deTalla(articulo.row(1));
        const QString codigo_talla = de_talla ? codigoTalla(articulo.row(1)) : "";
        // The code of the size goes first; codigo() is the fallback when that one is empty.
        const QString barras = codigo_talla.isEmpty() ? codigo(articulo.row(1)) : codigo_talla;
        if (de_talla && codigo_talla.isEmpty()) faltan.talla += e.cantidad;
        // An article with no reference at all isn't counted, as there was nothing to encode.
        if (!de_talla && barras.isEmpty() && !articulo.item(1, "art_ref").text().trimmed().isEmpty()) faltan.referencia += e.cantidad;
        if (!de_talla && !barras.isEmpty() && !Barcode::read(barras)) faltan.letras += e.cantidad;
        // The price and the code have to be in the row before it is copied. Columns are matched by
        // name, since the layouts of labels differ from that of `articulo`.
        articulo.setItem(1, "barras", barras);
        for (long n = 0; n < e.cantidad; ++n) articulo.copyRows(1, 1, papel, 0, DataStore::By::Name);
    }
    return faltan;
}

// Each blank row goes in at the top and pushes the labels down: 4 used places and 10 labels make
// 14 rows, while the job name still says 10. The blanks stay in `papel`, so a second call on it
// would add more.
bool nvo_etiquetas::f_imprimir(DataStore &papel, long pl_vacias) {
    for (long n = 0; n < pl_vacias; ++n) papel.insertRow(1);
    return print(papel, {.printer = lsi_etiquetas, .name = QString("%1 %2").arg(idioma->getitem(numeroDe(118, "Etiquetas")))
                                                               .arg(papel.rowCount() - pl_vacias)});
}
