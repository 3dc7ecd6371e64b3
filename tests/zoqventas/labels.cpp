/*
 * Checks bar code labels from the text of a code to the bars on paper. Check digits and font
 * strings are compared directly; elsewhere nvo_etiquetas fills a DataStore, prints it to a PDF in
 * a temporary folder, and outside programs read the page back as bars or as text. What the scanner
 * reads is also handed to the counter window, which must find the same article. Settings and
 * articles are changed before the labels are filled, because their codes depend on both.
 */
#include "datawindow/datastore.h"
#include "printing/printer.h"
#include "shop.h"
#include "system/programs.h"
#include "zoqarticulos/labels/nvo_etiquetas.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/counter/w_ventas.h"
#include <QTemporaryDir>

TEST(Labels, TheThirteenthDigitOfACode) {
    // Weights alternate 1 and 3 from the left: 841234567890 sums to 105, and 5 more reach 110.
    // Outer spaces are ignored, a sum of 0 gives 0 and not 10, and eleven digits or a letter give
    // -1.
    const std::pair<const char *, long> codes[] = {
        {"841234567890", 5}, {" 007000123015 ", 7}, {"000000000000", 0}, {"84123456789", -1}, {"84123456789X", -1}, {"", -1}};
    for (const auto &[code, digit] : codes) EXPECT_EQ(nvo_etiquetas::f_get_checksum(code), digit) << code;
}

/// What a scanner reads from the only label of a sheet.
static QString scanned(DataStore &labels) {
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    EXPECT_TRUE(nvo_etiquetas().f_imprimir(labels, 0)) << qPrintable(lastPrintError());
    // At 300 dpi the cut of 700 by 600 pixels is about 59 by 51 mm from the top left corner, where
    // the label lies when no places are used. -singlefile keeps page numbers out of the name, so
    // the next program finds label.png.
    runProgram("pdftoppm", {"-r", "300", "-x", "0", "-y", "0", "-W", "700", "-H", "600", "-gray", "-png", "-singlefile", lastPdf(),
                            folder.filePath("label")});
    return runProgram("zbarimg", {"--quiet", "--raw", folder.filePath("label.png")}).output.trimmed();
}

static QString scanned(long model, const str_etiqueta &of) {
    DataStore labels;
    nvo_etiquetas().f_rellenar(labels, model, {of});
    return scanned(labels);
}

TEST(Ean13, IsDrawnByABarCodeFont) {
    // The first digit stays and chooses how the next six mix two sets of letters: 8 turns 412345
    // into ELCNOF. The last six become lower case, 678905 giving ghijaf. An X is drawn as a 0, and
    // twelve digits come back unchanged.
    const std::pair<const char *, const char *> codes[] = {
        {"8412345678905", "8ELCNOF*ghijaf+"}, {"0000000000000", "0AAAAAA*aaaaaa+"}, {"84123456789X5", "8ELCNOF*ghijaf+"},
        {"841234567890", "841234567890"}, {"", ""}};
    for (const auto &[code, text] : codes) EXPECT_EQ(nvo_etiquetas::f_ean_13(code), text) << code;
}

TEST(Labels, CodesOfAnyLengthForAFontOfCode128) {
    const std::pair<const char *, QList<int>> codes[] = {
        {"", {33}}, {"12", {44, 57}}, {"123", {44, 198, 51, 124}}, {"0012", {192, 44, 69}}, {"99", {197, 194}}, {"AB", {198, 65, 66, 56}},
        {"A1", {198, 65, 49, 91}}, {"12A", {44, 198, 65, 77}}, {" ", {198, 192, 196}}, {"\x7f", {198, 193, 106}}, {"\x1f", {199, 193, 108}},
        {"ñ12", {44, 57}}};
    // Digits go in pairs: 12 has value 12 and becomes 12 + 32 = 44. The last symbol is a sum
    // modulo 103, where 203 is worth 105 and 200 is worth 102: 105 + 102 + 2 * 12 = 231, rest 25,
    // plus 32 is 57. A lone digit or a letter needs 198 first, and ñ is left out.
    for (const auto &[code, symbols] : codes) {
        QString text = QString(QChar(203)) + QChar(200);
        for (const int symbol : symbols) text += QChar(symbol);
        EXPECT_EQ(nvo_etiquetas::f_ean_128(code), text + QChar(204)) << code;
    }

    DataStore label;
    EXPECT_EQ(label.create("datawindow(processing=2 label.width=1000 label.height=400)\ntable(column=(name=codigo type=char(60)))\n"
                           "column(name=codigo x=0 y=0 width=950 height=300 font.face=\"Code 128\")"), "");
    label.row(label.insertRow()).set("codigo", nvo_etiquetas::f_ean_128("12345678901234567"));
    EXPECT_EQ(scanned(label), "12345678901234567");
}

TEST(Labels, TheCounterFindsWhatTheScannerReads) {
    w_ventas &counter = start<w_ventas>();
    sqlca.exec("UPDATE articulos SET art_codbar = '0012345678905' WHERE art_pk = 3");
    sqlca.exec("UPDATE articulos SET art_codbar = 'B-4', estart_pk = 1 WHERE art_pk = 4");
    const str_etiqueta shirt {.art_pk = 1, .pro_pk = 2, .talla = {4, 1}}, belt {.art_pk = 2}, coffee {.art_pk = 3}, cap {.art_pk = 4};
    // With EAN-13 on, the lengths don't count: 2-5-2 still gives 002, 000001 and 003 plus check
    // digit 8. With it off, 2-5-2 gives 020000103, without a check digit.
    const struct { const char *ean, *sizes, *lengths; str_etiqueta of; const char *code; } cases[] = {
        {"1", "0", "3-6-3", belt, "2000000000022"}, {"1", "0", "3-6-3", coffee, "0012345678905"}, {"1", "0", "3-6-3", cap, "00004"},
        {"1", "1", "2-5-2", shirt, "0020000010038"}, {"0", "0", "3-6-3", belt, "00002"},
        {"0", "1", "3-6-3", shirt, "0020000010038"}, {"0", "1", "2-5-2", shirt, "020000103"}};
    for (const auto &c : cases)
        for (long model = ETIQUETA_NORMAL; model <= ETIQUETA_JOYERIA; ++model) {
            SCOPED_TRACE(QString("%1, model %2").arg(c.code).arg(model).toStdString());
            const std::pair<int, const char *> settings[] = {{CODIGOS_EAN13, c.ean}, {TALLAS, c.sizes}, {PARTES_DEL_CODIGO, c.lengths}};
            for (const auto &[setting, value] : settings) kernel->f_set_descriptor(setting, value);
            QString code = scanned(model, c.of);
            EXPECT_EQ(code, c.code);
            // Both forms must be found: models up to 2 look up all 13 digits, the later ones
            // 012345678905 for the coffee.
            if (code.size() == 13 && code[0] == '0' && model > 2) code.remove(0, 1);             // as many scanners do
            const str_paso_ventana found = counter.f_referencia(code);
            EXPECT_EQ(found.pk, c.of.art_pk);
            if (c.of.talla) { EXPECT_EQ(found.talla.pk, 4); }
            if (*c.ean == '1' && code.size() == 13) { EXPECT_EQ(counter.f_referencia("25" + code).cantidad, 25); }
        }
}

TEST(Labels, OneForEachThatIsWantedBehindTheUsedPlaces) {
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("UPDATE tallas SET talla_activo_sn = 0 WHERE talla_pk = 2");
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    DataStore labels;
    // Two shirts and one belt make 3: the inactive size, article 99 and quantity -1 give none, and
    // a quantity left out counts as one. After 43 used places two labels fit on the first sheet
    // and the belt opens the second.
    nvo_etiquetas().f_rellenar(labels, ETIQUETA_NORMAL,
                               {{.art_pk = 1, .pro_pk = 2, .talla = {1, 1}, .cantidad = 2}, {.art_pk = 1, .talla = {2, 1}},
                                {.art_pk = 99}, {.art_pk = 3, .cantidad = -1}, {.art_pk = 2}});
    ASSERT_EQ(labels.rowCount(), 3);
    EXPECT_TRUE(nvo_etiquetas().f_imprimir(labels, 43));
    const auto page = [](const char *number) {
        return runProgram("pdftotext", {"-layout", "-f", number, "-l", number, lastPdf(), "-"}).output.simplified();
    };
    EXPECT_EQ(page("1").count("Camiseta"), 2) << "the last two of the first sheet";
    EXPECT_TRUE(page("1").contains("Talla: S")) << qPrintable(page("1"));
    EXPECT_TRUE(page("2").contains("Cinturón")) << qPrintable(page("2"));
}

TEST(Labels, CarryTheArticlesOwnBarcodeWhereASizeHasNoRoom) {
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("UPDATE color SET color_pk = 1003 WHERE color_pk = 3");
    sqlca.exec("UPDATE tallas SET color_pk = 1003 WHERE color_pk = 3");
    const auto bars = [](long lost) {
        DataStore labels;
        // Colour 1003 doesn't fit its part of the code, so the size is lost. That is counted by
        // label, 2 for a quantity of 2, even when the article has a barcode to fall back on.
        EXPECT_EQ(nvo_etiquetas().f_rellenar(labels, ETIQUETA_NORMAL, {{.art_pk = 1, .talla = {4, 1}, .cantidad = 2}}).talla, lost);
        return labels.item(1, "barras").text();
    };
    for (const auto &[ean, code] : {std::pair {"1", "2000000000015"}, {"0", "*2000000000015*"}}) {
        kernel->f_set_descriptor(CODIGOS_EAN13, ean);
        EXPECT_EQ(bars(2), code);
    }
    sqlca.exec("UPDATE articulos SET art_codbar = '' WHERE art_pk = 1");
    EXPECT_EQ(bars(2), "");
}

TEST(Labels, TellWhyAReferenceGetsNoBars) {
    kernel->f_set_descriptor(CODIGOS_EAN13, "0");
    // Counts are per label, so 3. An empty reference counts under neither, and CIN_20 is counted
    // although its text is filled in, as Code 39 has no underscore.
    const struct { const char *reference, *bars; long tooShort, noBars; } cases[] = {
        {"12", "", 3, 0}, {"00012", "*00012*", 0, 0}, {"", "", 0, 0}, {"cin-20", "*cin-20*", 0, 0}, {"CIN_20", "*CIN_20*", 0, 3}};
    for (const auto &[reference, bars, tooShort, noBars] : cases) {
        sqlca.exec("UPDATE articulos SET art_ref = ? WHERE art_pk = 2", reference);
        DataStore labels;
        const str_sin_codigo without = nvo_etiquetas().f_rellenar(labels, ETIQUETA_NORMAL, {{.art_pk = 2, .cantidad = 3}});
        EXPECT_EQ(without.referencia, tooShort) << reference;
        EXPECT_EQ(without.letras, noBars) << reference;
        EXPECT_EQ(labels.item(1, "barras"), bars);
    }
}

TEST(Labels, ALongReferenceLeavesRoomForTheSize) {
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("UPDATE pro_articulo SET proa_ref = 'OXFORD-2026/RAYAS-33.045' WHERE art_pk = 1");
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    for (const long model : {ETIQUETA_REBAJAS, ETIQUETA_REDUCIDA}) {
        DataStore labels;
        nvo_etiquetas().f_rellenar(labels, model, {{.art_pk = 1, .pro_pk = 2, .talla = {1, 1}}});
        nvo_etiquetas().f_imprimir(labels, 0);
        // The text is not simplified here, so size and colour must stand side by side, one space
        // apart, in spite of the long reference.
        const QString text = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output;
        EXPECT_TRUE(text.contains("Talla S Blanco")) << qPrintable(text);
    }
}
