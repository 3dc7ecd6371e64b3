/*
 * Checks small services that stand behind the main program: the journal with its printed entries,
 * the shop's own data, the postcodes and the masks for article codes. Each test calls a service
 * and looks at the database, the last PDF or the fields it has filled.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/files.h"
#include "zoqkernel/nvo_datos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_formato.h"
#include "zoqkernel/nvo_log.h"
#include <QTemporaryDir>

TEST(Journal, KeepsEntriesAndPrintsThemWhenTheShopWantsIt) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    // The last PDF is remembered, because an entry is stored in both cases and only the paper
    // tells them apart: the same file before the setting is on, another one afterwards.
    const QString before = lastPdf();
    nvo_log log;
    EXPECT_TRUE(log.f_add_log("Apertura del cajón"));
    EXPECT_EQ(lastPdf(), before);

    kernel->f_set_descriptor(REGISTRO_EN_PAPEL, "1");
    lsi_camaras = pdfPrinter;
    EXPECT_TRUE(log.f_add_log("ANULO Ticket [7]"));
    EXPECT_NE(lastPdf(), before);
    lsi_camaras = "";
    EXPECT_EQ(sqlca.value("SELECT GROUP_CONCAT(log_texto ORDER BY log_pk) FROM log WHERE log_fecha = CURRENT_DATE"),
              "Apertura del cajón,ANULO Ticket [7]");

    EXPECT_TRUE(log.f_borrar_log(QDate::currentDate()));
    EXPECT_EQ(sqlca.value("SELECT COUNT(*) FROM log"), 0);
}

TEST(ShopData, AreReadAsTheyWereStored) {
    EXPECT_TRUE(sqlca.save([] {
        datos->f_guardar("Sol, S.L.", "951000012", "951000013", "B99000010", "Calle Nueva, 12", "29005 MÁLAGA");
    }));
    const QStringList cabecera {datos->f_nombre(), datos->f_telf(), datos->f_fax(), datos->f_cif(), datos->f_dir(), datos->f_poblacion()};
    EXPECT_EQ(cabecera.join('|'), "Sol, S.L.|951000012|951000013|B99000010|Calle Nueva, 12|29005 MÁLAGA");
}

TEST(Postcodes, AreRememberedOnce) {
    // The second town for the same postcode is accepted without an error but changes nothing, so
    // the first name stays.
    for (const char *poblacion : {"MÁLAGA", "OTRA"}) EXPECT_TRUE(sqlca.save([&] { datos->f_incluir_codigo_postal(29005, poblacion, 29); }));
    EXPECT_EQ(sqlca.value("SELECT cp_municipio FROM cp WHERE cp_pk = 29005"), "MÁLAGA");
}

TEST(CodeFormat, FollowsItsSetting) {
    const struct { const char *setting; QString masks; } cases[] = {
        {"3-6-2", "000 000000 00"}, {"2-5", "00 00000 "}, {"", "  "}, {"x-4-1", " 0000 0"}};
    for (const auto &[setting, masks] : cases) {
        kernel->f_set_descriptor(PARTES_DEL_CODIGO, setting);
        nvo_formato formato;
        formato.f_init();
        EXPECT_EQ(formato.is_mascara_prefijo + ' ' + formato.is_mascara_lexema + ' ' + formato.is_mascara_sufijo, masks) << setting;
    }
}
