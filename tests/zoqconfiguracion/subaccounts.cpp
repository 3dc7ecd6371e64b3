/*
 * Writes a small dBase table by hand, lets the settings window fill in names and addresses from
 * customers and suppliers, and reads the table back. A row is matched by its account number. The
 * other cells are filled with dots, so a cell that still has them was not written. The table must
 * exist and the folder be set before the button can update anything.
 */
#include "shop.h"
#include "system/dbase.h"
#include "system/files.h"
#include "zoqconfiguracion/paginas.h"
#include "zoqconfiguracion/w_configuracion.h"
#include "zoqkernel/nvo_descriptor.h"
#include <QTemporaryDir>

/// A table with the package's columns, one more between them, and these accounts.
static void writeTable(const QString &name, const QStringList &accounts) {
    const std::pair<const char *, int> fields[] = {
        {"COD", 12}, {"TITULO", 40}, {"SALDO", 16}, {"NIF", 15}, {"DOMICILIO", 35}, {"POBLACION", 25}, {"CODPOSTAL", 5}};
    // The header is 32 bytes, 32 for each field and one end mark: with seven fields 32 + 224 + 1 =
    // 257, stored low byte first as 1 and 1.
    const int head = 32 + 32 * int(std::size(fields)) + 1;
    QByteArray table(32, 0), row(" ");
    table[0] = 3;
    // Only the lowest byte of the row count is set, which limits the table to 255 accounts.
    table[4] = char(accounts.size());
    table[8] = char(head & 255), table[9] = char(head / 256);
    for (const auto &[field, length] : fields) {
        QByteArray described = QByteArray(field).leftJustified(32, 0);
        described[11] = 'C', described[16] = char(length);
        table += described;
        row += QByteArray(length, '.');
    }
    table[10] = char(row.size());
    table += '\r';
    // The first byte of a row is its deletion mark, so the account begins at byte 1. Account 999
    // is written as a deleted row.
    for (const QString &account : accounts)
        table += QByteArray(row).replace(1, 12, account.toLatin1().leftJustified(12)).replace(0, 1, account == "999" ? "*" : " ");
    QFile file(name);
    ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write(table + '\x1a') > 0);
}

TEST(Subaccounts, GetTheNamesAndAddressesOfTheShop) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    writeTable(folder.filePath("SubCta.DBF"), {"4300001", "999", "4300002", "4000001"});
    sqlca.exec("UPDATE clientes SET cli_cuenta = NULL");
    // The blank before the account must not prevent the match, and the address of 50 characters is
    // longer than its field of 35.
    sqlca.exec("UPDATE clientes SET cli_cuenta = ' 4300002', cli_ape1 = 'NÚÑEZ', cli_ape2 = 'MORA', cli_nombre = 'ANA', cli_cif = '1X',"
               " cli_cp = 4001, cli_dir = ?"
               " WHERE cli_pk = 2 AND cli_alm = 1", QString(50, 'x'));
    sqlca.exec("UPDATE proveedores SET pro_cuenta = '4000001', pro_nombre = 'TELAS', pro_cif = NULL WHERE pro_pk = 1");
    kernel->f_set_descriptor(CONTABILIDAD, "1");
    auto &w = start<w_configuracion>();
    choose(w.tab_1, Contaplus + 1);
    answerMessage(1, "subcta.dbf");
    pressAlt(Key::U);                            // no folder yet
    type(w.f_control(140), folder.path());
    answerMessage(1, "actualizadas");
    pressAlt(Key::U);

    const DbaseFile table("subcta.dbf");
    ASSERT_EQ(table.rowCount(), 4);
    EXPECT_EQ(table.text(3, "titulo"), "Núñez Mora, Ana");
    EXPECT_EQ(table.text(3, "domicilio"), QString(35, 'x'));
    EXPECT_EQ(table.text(3, "codpostal"), "04001");
    EXPECT_EQ(table.text(3, "saldo"), QString(16, '.'));
    EXPECT_EQ(table.text(4, "titulo"), "TELAS");
    EXPECT_EQ(table.text(4, "nif"), "");
    // Row 1 has an account that no customer was given here, and row 2 is deleted; neither may be
    // touched.
    for (const long other : {1, 2}) EXPECT_EQ(table.text(other, "titulo"), QString(40, '.'));
    QFile bytes(folder.filePath("SubCta.DBF"));
    ASSERT_TRUE(bytes.open(QFile::ReadOnly));
    // These bytes are ú and ñ in the DOS code page. The literal is split because the e would
    // otherwise be read as part of the hexadecimal number.
    EXPECT_TRUE(bytes.readAll().contains("N\xA3\xA4" "ez")) << "as the package reads it";
}
