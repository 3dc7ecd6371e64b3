/*
 * Tries the report window from end to end: queries are put together by clicks or typed, run, and
 * read back from the spreadsheet that the window exports. Reports gives each test its own
 * installation folder, with its own informes.ini, and a few sales; SavedReports adds report files
 * with arguments. Messages, file names and the handling of windows that block must be arranged
 * before the click that needs them. Some tests change the user of the connection or the language,
 * which they put back at the end.
 */
#include "shop.h"
#include "printing/printer.h"
#include "system/files.h"
#include "system/ini.h"
#include "system/programs.h"
#include "system/spreadsheet.h"
#include "testing/folder.h"
#include "zoqgenerainformes/nvo_lectura.h"
#include "zoqgenerainformes/w_generador_informes.h"
#include "zoqmultileng/nvo_multileng.h"
#include <QClipboard>
#include <QFile>
#include <QGuiApplication>
#include <QTemporaryDir>
#include <QThread>

/// T-shirts (1) were sold last month and this one, in two sizes; a reserved one was paid for.
class Reports : public testing::Test {
protected:
    void SetUp() override {
        setInstallationFolder(folder.path());
        // LAST_DAY of the date a month ago falls in the month before on whatever day the tests
        // run, so hace_meses = 1 finds it.
        sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, usu_pk, cli_pk, cli_alm, tipov_pk, venca_fecha) VALUES"
                   " (1, 1, 1, 1, 1, 1, LAST_DAY(CURDATE() - INTERVAL 1 MONTH)), (2, 1, 1, 1, 1, 1, CURDATE()),"
                   " (3, 1, 1, 1, 1, 2, LAST_DAY(CURDATE() - INTERVAL 1 MONTH))");
        // Sizes 1 and 3 are both called S and size 2 is M. Units sold add up to S 2 + 1 + 50 = 53,
        // M 4, and 9 without a size. The last line, with 2 more of size 1, points to sale 1 and
        // must not be counted again.
        sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, ven_pk2, art_pk, talla_pk, talla_alm, vendet_cant,"
                   " vendet_importe) VALUES"
                   " (1, 1, 1, NULL, 1, 1, 1, 2, 24.2), (2, 1, 1, NULL, 1, 3, 1, 1, 12.1), (3, 1, 1, NULL, 1, 2, 1, 4, 48.4),"
                   " (4, 1, 1, NULL, 2, NULL, NULL, 9, 1),"
                   " (5, 2, 1, NULL, 1, 1, 1, 50, 605), (6, 3, 1, 1, 1, 1, 1, 2, 24.2)");
    }
    static w_generador_informes &generator() { return start<w_generador_informes>(1); }
    static void pickTable(uo_generador_informes &g, const QString &table) {
        const long row = g.dw_4.find("tablas = '" + table + "'");
        // The row is scrolled into view first so that the click can land on it. The fields in dw_3
        // follow the table chosen here, so this comes before pickField.
        g.dw_4.scrollToRow(row);
        click(g.dw_4, row, "tablas");
    }
    static void pickField(uo_generador_informes &g, const QString &field) {
        const long row = g.dw_3.find("field = '" + field + "'");
        g.dw_3.scrollToRow(row);
        doubleClick(g.dw_3, row, "field");
    }
    /// The report as somebody finds it in his spreadsheet.
    QString exported(uo_generador_informes &g) {
        // The file name has to wait ready before the click, which asks for it. Rows are joined by
        // " | " with the headings first, so the number of bars is the number of rows of data.
        const QString file = folder.filePath("informe.xlsx");
        answerFile(file);
        click(g.pb_4);
        QList<QStringList> rows;
        EXPECT_TRUE(readSpreadsheet(file, rows));
        QStringList lines;
        for (const QStringList &row : rows) lines += row.join(' ');
        return lines.join(" | ");
    }
    static QString asked(uo_generador_informes &g, const QString &query) {
        g.mle_1.setText(query);
        click(g.pb_2);
        return query;
    }
    QTemporaryDir folder;
};

TEST_F(Reports, AnOwnerFindsOutHowManyShirtsWereSoldInEachSize) {
    w_generador_informes &today = generator();
    auto &g = today.uo_1;
    pickTable(g, "articulos_vendidos");
    for (const char *field : {"talla", "unidades"}) pickField(g, field);
    // A field of quantities goes in as a sum under its own name, and the other field goes into
    // GROUP BY.
    EXPECT_EQ(g.mle_1.text(), "SELECT talla, sum(unidades) AS unidades FROM articulos_vendidos GROUP BY talla");
    click(g.pb_2);
    EXPECT_EQ(exported(g), "talla unidades |  9 | M 4 | S 53");

    g.mle_1.setText("SELECT tala, sum(unidades) AS unidades\nFROM articulos_vendidos\nWHERE articulo LIKE '%camiseta%' AND hace_meses = 1\n"
                    "GROUP BY talla");
    answerMessage(1, "No hay ningún campo «tala» en las tablas de la consulta. ¿Quería decir «talla»?");
    click(g.pb_2);
    EXPECT_EQ(exported(g), "talla unidades |  9 | M 4 | S 53") << "the report before stays";
    g.mle_1.setText(g.mle_1.text().replace("tala,", "talla,"));
    click(g.pb_2);
    // Last month alone leaves S 2 + 1 = 3 and M 4; the 9 without a size belong to article 2, which
    // the filter on the name leaves out.
    EXPECT_EQ(exported(g), "talla unidades | M 4 | S 3");

    click(g.pb_1);
    press(Key::Esc);                             // gives up the name alone
    click(g.pb_1);
    // The section General of informes.ini holds the list of queries itself, so no query can have
    // it as its own section.
    answerMessage(1, "«General» no sirve como nombre");
    type(g.sle_1, "General\n");
    EXPECT_TRUE(g.sle_1.visible());
    g.sle_1.setText("");
    type(g.sle_1, "Camisetas\n");
    EXPECT_FALSE(g.sle_1.visible());
    // With the field for the name gone, Esc closes the window; before, it closed only the field.
    press(Key::Esc);
    EXPECT_FALSE(opened<w_generador_informes>());

    auto &tomorrow = generator().uo_1;
    ASSERT_EQ(tomorrow.lb_1.totalItems(), 1);
    doubleClick(tomorrow.lb_1);                  // nothing lies in the middle of the list
    choose(tomorrow.lb_1, 1);
    EXPECT_EQ(tomorrow.mle_1.text(), g.mle_1.text());
    click(tomorrow.pb_2);
    setPdfFolder(folder.path());
    click(tomorrow.pb_3);
    // The layout of the page puts varying space between the columns; simplified() turns each run
    // of it into one blank, so the text can be compared.
    const Ended text = runProgram("pdftotext", {"-layout", lastPdf(), "-"});
    EXPECT_TRUE(text.output.simplified().contains("talla unidades M 4 S 3")) << qPrintable(text.output);
}

TEST_F(Reports, FieldsOfSeveralTablesAreJoined) {
    auto &g = generator().uo_1;
    // The sizes are reached through another table that nobody picked. Six bars mean six rows, one
    // for each line sold: the line without a size must not get lost in the join.
    for (const auto &[table, field] : {std::pair {"ventas_det", "vendet_cant"}, {"tipo_talla", "tipta_desc"},
                                       {"ventas_cab", "venca_importe"}}) {
        pickTable(g, table);
        pickField(g, field);
    }
    click(g.pb_2);
    EXPECT_EQ(exported(g).count('|'), 6) << qPrintable(g.mle_1.text());

    g.mle_1.setText("");
    for (const auto &[table, field] : {std::pair {"articulos", "art_pk"}, {"ventas_det", "vendet_cant"}}) {      // both know the article
        pickTable(g, table);
        pickField(g, field);
    }
    click(g.pb_2);
    EXPECT_TRUE(exported(g).startsWith("art_pk vendet_cant |")) << qPrintable(g.mle_1.text());

    // A sum beside a plain field without GROUP BY raises a question. Answer 1 accepts the
    // grouping, which gives a row for each of the four articles.
    answerMessage(1, "¿Quiere una fila por cada art_desc?");
    asked(g, "SELECT art_desc, sum(art_pvp) FROM articulos ORDER BY art_desc");
    EXPECT_EQ(exported(g).count('|'), 4);

    const QString query = asked(g, "SELECT art_desc, sum(vendet_cant) AS n FROM ventas_det JOIN articulos USING (art_pk) GROUP BY art_pk");
    answerMessage(1, "Nada une la tabla «articulos_vendidos»");
    pickTable(g, "articulos_vendidos");
    pickField(g, "mes");
    EXPECT_EQ(g.mle_1.text(), query) << "it runs as it is written, and nothing goes in that would break it";
}

TEST_F(Reports, NoStatementDoesHarmOrShowsAPassword) {
    auto &g = generator().uo_1;
    // A known text goes into these rows so that it can be looked for in the report further down.
    sqlca.exec("UPDATE descriptores SET desc_codigo = 'secreto' WHERE desc_pk IN (86, 127, 145)");
    const QString shop = '`' + sqlca.data().database + '`';
    for (const QString &statement : {
            QString("DELETE FROM articulos"), QString("SELECT usu_clave FROM usuarios"), "SELECT * FROM " + shop + ".usuarios",
            "SELECT desc_codigo FROM " + shop + ".descriptores", QString("SELECT * FROM mysql.user"),
            QString("SELECT art_pk FROM articulos WHERE art_pk < 1.5FOR UPDATE"), QString("SELECT `get_lock`('vistas', 60)"),
            QString("SELECT art_pk FROM articulos INTO OUTFILE '/tmp/articulos'"), QString("SELECT 1 /*! INTO @a */"),
            QString("SHOW GRANTS"), QString("SELECT 1; DROP TABLE articulos")}) {
        answerMessage(1, "La consulta tiene errores");
        asked(g, statement);
    }
    // Under its plain name the table may be read, but the passwords are missing from the rows;
    // stored hashes would show the word argon.
    asked(g, "SELECT * FROM usuarios");
    EXPECT_FALSE(exported(g).contains("argon"));
    asked(g, "SELECT * FROM descriptores");
    EXPECT_FALSE(exported(g).contains("secreto"));
    // All four articles are still there, so neither DELETE nor DROP has got through.
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM articulos"), 4);
    for (const QString &message : messages()) EXPECT_FALSE(message.contains("DROP TABLE")) << "the statement isn't repeated";
}

TEST_F(Reports, WhereTheShopMayMakeNoUsersTablesWithPasswordsAreClosed) {
    const ConnectionData admin = sqlca.data();
    sqlca.exec("CREATE OR REPLACE USER cajero IDENTIFIED BY 'x'");
    // Rights on one database don't include making users, which the server grants only for the
    // whole of it. The reports therefore can't get a user of their own here.
    sqlca.exec("GRANT ALL ON `" + admin.database + "`.* TO cajero");
    ConnectionData till = admin;
    till.user = "cajero";
    till.password = "x";
    ASSERT_TRUE(sqlca.connect(till));
    auto &g = generator().uo_1;
    // The table is recognised inside a subquery and in backquotes too, and the message says why it
    // is closed.
    for (const char *statement : {"SELECT * FROM usuarios", "SELECT count(*) FROM (SELECT 1 FROM `descriptores`) x",
                                  "SELECT * FROM mysql.user"}) {
        answerMessage(1, "guarda contraseñas y no se puede consultar");
        asked(g, statement);
    }
    // find() gives 0 when no row matches: closed tables aren't offered either. The staff can still
    // be read through empleados, which has no usu_clave.
    for (const char *closed : {"usuarios", "descriptores"}) EXPECT_EQ(g.dw_4.find(QString("tablas = '%1'").arg(closed)), 0);
    asked(g, "SELECT art_desc FROM articulos WHERE art_pk = 1");
    EXPECT_EQ(exported(g), "art_desc | CAMISETA");
    asked(g, "SELECT sum(unidades) AS vendidas FROM articulos_vendidos");
    // 9 + 4 + 53 from SetUp.
    EXPECT_EQ(exported(g), "vendidas | 66");
    pickTable(g, "empleados");
    EXPECT_EQ(g.dw_3.find("field = 'usu_clave'"), 0);
    asked(g, "SELECT usu_nombre FROM empleados WHERE usu_pk = 2");
    EXPECT_EQ(exported(g), "usu_nombre | ANA");
    // The first connection has to come back before the user is dropped, as cajero may not do it
    // and later tests need the old rights.
    sqlca.connect(admin);
    sqlca.exec("DROP USER cajero");
}

TEST_F(Reports, ALongQueryIsStoppedByTheOwner) {
    auto &g = generator().uo_1;
    // The handler must be in place before the query starts, because asked() doesn't return until
    // the query has ended. Four copies of one table without a condition give a product big enough
    // to last until Esc.
    drive("w_consultando", [](Window &) { press(Key::Esc); });
    asked(g, "SELECT count(*) FROM multileng a, multileng b, multileng c, multileng d");
    EXPECT_EQ(messages(), QStringList());
    // The next query must work at once, so stopping one may not leave the connection unusable.
    asked(g, "SELECT 7 AS siete");
    EXPECT_EQ(exported(g), "siete | 7");

    // Another program on this computer has opened its reports since, and given their common user a new password
    ASSERT_NE(lectura->conexion.data().user, sqlca.data().user);
    // From here on the password that this program knows is refused at a new login, and Esc must
    // stop the query all the same. If the server had ended it instead, there would be a message.
    sqlca.exec("ALTER USER '" + lectura->conexion.data().user + "'@'localhost' IDENTIFIED BY 'other'");
    drive("w_consultando", [](Window &) { press(Key::Esc); });
    asked(g, "SELECT count(*) FROM multileng a, multileng b, multileng c, multileng d");
    EXPECT_EQ(messages(), QStringList()) << "it wasn't the server that ended it";
}

class SavedReports : public Reports {
protected:
    // Gives back the full path. The file is closed when the function ends, so its text is on disk
    // before anyone opens it.
    QString write(const QString &name, const QByteArray &text) {
        QFile file(folder.filePath(name));
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(text);
        return file.fileName();
    }
    // The arguments are asked in the order of this list, nombre and then dia, and the labels
    // become the headings of the export.
    const QByteArray since = R"(datawindow(processing=1)
table(retrieve="SELECT art_desc, venca_fecha FROM ventas_det JOIN ventas_cab USING (ven_pk, venca_alm)
 JOIN articulos ON articulos.art_pk = ventas_det.art_pk
 WHERE art_desc = :nombre AND venca_fecha = :dia ORDER BY vendet_pk LIMIT 1" arguments=(("nombre", string), ("dia", date)))
column(name=art_desc label="Artículo")
column(name=venca_fecha label="Fecha"))";
};

TEST_F(SavedReports, AskForTheirArguments) {
    auto &g = generator().uo_1;
    // The answers are used in order: the name of the broken file first, then its message. It adds
    // nothing to the list, which holds a single report after the good one is loaded.
    answerFile(write("roto.srd", "esto no es un informe"));
    answerMessage(1, "No se ha podido cargar el diseño");
    click(g.pb_15);
    answerFile(write("desde.srd", since));
    click(g.pb_15);
    ASSERT_EQ(g.lb_2.totalItems(), 1);
    EXPECT_EQ(iniRead("informes.ini", "DW", "1"), "desde.srd");
    EXPECT_EQ(g.lb_2.selected(), 1);
    EXPECT_TRUE(g.uo_argumentos.visible());
    EXPECT_EQ(g.uo_argumentos.st[1].text(), "dia");
    // Only as many fields show as the report has arguments, here two.
    EXPECT_FALSE(g.uo_argumentos.sle[2].visible());
    keys("CAMISETA\t" + QDate::currentDate().toString("d-M-yy"));
    click(g.uo_argumentos.pb_1);
    // Only sale 2 is of today, so the shirt comes from its line.
    EXPECT_TRUE(exported(g).startsWith("Artículo Fecha | CAMISETA"));
    // The quote is part of the value and doesn't end it. No article has this name, so the report
    // is empty and there is nothing to save.
    g.uo_argumentos.sle[0].setText("' OR 1 = 1 -- ");
    click(g.uo_argumentos.pb_1);
    answerMessage(1, "El informe no tiene datos que guardar.");
    click(g.pb_4);

    // A report whose file is gone isn't listed when the window opens again.
    QFile::remove(folder.filePath("desde.srd"));
    press(Key::Esc);
    EXPECT_EQ(generator().uo_1.lb_2.totalItems(), 0);
}

TEST_F(SavedReports, AreDesignedInAnotherProgramWhereTheShopHasIt) {
    EXPECT_FALSE(generator().uo_1.pb_16.visible());
    press(Key::Esc);
    // The button shows only when this file is in the installation folder. A small script takes its
    // place and leaves a mark beside itself when it runs.
    const QString designer = write("INFORMES.EXE", "#!/bin/sh\ntouch \"$0.started\"\n");
    QFile::setPermissions(designer, QFile::ReadOwner | QFile::ExeOwner);
    click(generator().uo_1.pb_16);
    // The program runs on its own, so its mark is awaited for up to 100 times 20 ms, two seconds.
    for (int n = 0; n < 100 && !QFile::exists(designer + ".started"); ++n) QThread::msleep(20);
    EXPECT_TRUE(QFile::exists(designer + ".started"));
}

TEST_F(SavedReports, AreAllThatSomeAreOffered) {
    // The counter says 3 but number 2 is missing; the gap is skipped and two queries are listed.
    iniWrite("informes.ini", "General", "Contador", "3");
    iniWrite("informes.ini", "General", "1", "Precios");
    iniWrite("informes.ini", "General", "3", "Nada");
    iniWrite("informes.ini", "Precios", "SQL", "SELECT art_pvp FROM articulos WHERE art_pk = 2");
    // Opened with 0 instead of 1, the window only offers reports: whatever writes, designes or
    // saves queries is hidden, and a double click runs the one chosen.
    auto &w = start<w_generador_informes>(0);
    EXPECT_EQ(w.title(), "Informes");
    auto &g = w.uo_1;
    for (const Control *hidden : std::initializer_list<const Control *> {&g.mle_1, &g.pb_1, &g.pb_2, &g.pb_15, &g.pb_16, &g.dw_4, &g.dw_3})
        EXPECT_FALSE(hidden->visible());
    EXPECT_EQ(g.lb_1.totalItems(), 2);
    choose(g.lb_1, 1);
    g.lb_1.doubleclicked(1);
    EXPECT_EQ(exported(g), "art_pvp | 24.2");

    iniWrite("informes.ini", "DW", "Contador", "1");
    iniWrite("informes.ini", "DW", "1", "Desde");
    iniWrite("informes.ini", "Desde", "PATH", write("desde.srd", since));
    press(Key::Esc);
    auto &reports = start<w_generador_informes>(0).uo_1;
    const int place = reports.lb_2.y();
    choose(reports.lb_2, 1);
    EXPECT_TRUE(reports.uo_argumentos.visible());
    EXPECT_EQ(reports.lb_2.y(), place) << "a second click finds the same report there";

    iniWrite("informes.ini", "DW", "Contador", "20");
    for (int n = 2; n <= 20; ++n) {
        iniWrite("informes.ini", "DW", QString::number(n), QString("Desde %1").arg(n));
        iniWrite("informes.ini", QString("Desde %1").arg(n), "PATH", folder.filePath("desde.srd"));
    }
    press(Key::Esc);
    auto &many = start<w_generador_informes>(0).uo_1;
    // The list gets shorter when the arguments appear. If it jumped back to its start, the click
    // near the top would hit one of the first rows, far from a choice beyond 10; less than 5 away
    // means it has scrolled along.
    click(many.lb_2, 300, 1570);
    const int chosen = many.lb_2.selected();
    EXPECT_GT(chosen, 10);
    click(many.lb_2, 300, 40);
    EXPECT_LT(std::abs(many.lb_2.selected() - chosen), 5) << "the shorter list beside the arguments still shows the report that asks";
}

TEST_F(Reports, QueriesToBeginWithWorkInEveryLanguage) {
    ASSERT_TRUE(copyFile(projectFolder() + "/resources/informes.ini", "informes.ini"));
    // The language is shared by all tests, so the last line sets it back to 1, whose Spanish
    // messages the others expect.
    idioma->f_init(2);
    auto &g = generator().uo_1;
    ASSERT_EQ(g.lb_1.totalItems(), 4);
    for (int n = 1; n <= g.lb_1.totalItems(); ++n) {
        choose(g.lb_1, n);
        click(g.pb_2);
        EXPECT_FALSE(exported(g).isEmpty()) << qPrintable(g.lb_1.text());
    }
    EXPECT_EQ(g.lb_1.text(2), "Best sellers this month");
    choose(g.lb_1, 2);
    g.mle_1.setText("SELECT 1");
    click(g.pb_1);
    keys("\n");
    // The list shows the translated name, but the query is saved in the section with the original
    // one.
    EXPECT_EQ(iniRead("informes.ini", "Lo más vendido este mes", "SQL"), "SELECT 1") << "the file keeps its names";

    click(g.pb_9);
    type(g.mle_1, "SELECT 2");
    click(g.pb_1);
    EXPECT_EQ(g.sle_1.text(), "") << "another query";
    type(g.sle_1, "Best sellers this month");
    // The translated name is recognised as one already in use. Answer 2 declines, so the file
    // keeps SELECT 1.
    answerMessage(2, "Do you want to replace it?");
    press(Key::Enter);
    EXPECT_EQ(iniRead("informes.ini", "Lo más vendido este mes", "SQL"), "SELECT 1");

    press(Key::Esc);
    choose(g.lb_1, 2);
    QGuiApplication::clipboard()->setText("SELECT 3");
    // Replacing the whole text by pasting counts as beginning anew, so the old name isn't offered
    // and can't be overwritten by mistake.
    press(Key::A, Modifiers::Ctrl);
    press(Key::V, Modifiers::Ctrl);
    EXPECT_EQ(g.mle_1.text(), "SELECT 3");
    click(g.pb_1);
    EXPECT_EQ(g.sle_1.text(), "") << "another query, too";
    idioma->f_init(1);
}

/// Two rates, something brought back, and a discount on the whole.
TEST_F(Reports, TheTaxReturnComesToTheListOfSales) {
    // Sale 2 of SetUp is of this month as well; the sums below must hold nothing of its 605.
    sqlca.exec("UPDATE ventas_cab SET venca_base = 0");
    sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, usu_pk, cli_pk, cli_alm, tipov_pk, venca_fecha, venca_importe, venca_dto,"
               " venca_dto_lineas, venca_base, venca_impiva, venca_imprec)"
               " VALUES (11, 1, 1, 1, 1, 1, CURDATE(), 33.1, 10, 0, 19.57, 3.53, 0),"
               " (12, 1, 1, 1, 1, 1, CURDATE(), 1.3, 0, 1, 1.18, 0.12, 0), (13, 1, 1, 1, 1, 5, CURDATE(), -50, 0, 1, 0, 0, 0)");
    sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, art_pk, vendet_cant, vendet_importe, vendet_iva, vendet_requiv)"
               " VALUES (11, 11, 1, 1, 2, 24.2, 21, 0), (12, 11, 1, 1, 1, 11, 10, 0), (13, 11, 1, 1, -1, -2.1, 10, 0),"
               " (14, 12, 1, 1, 1, 1.3, 10, 0)");
    // Adds up this month's rows for the rates given, as a list for IN, into one text: base, tax
    // and total.
    const auto sums = [](const char *rates) {
        return sqlca.value(QString("SELECT concat_ws(' ', sum(base), sum(cuota_iva), sum(importe)) FROM iva_ventas"
                                   " WHERE hace_meses = 0 AND iva IN (%1)").arg(rates));
    };
    // The sums must match the heads of the sales: bases 19.57 + 1.18, taxes 3.53 + 0.12, totals
    // 23.10 + 1.30. Sale 13 has no lines and adds nothing.
    EXPECT_EQ(sums("10, 21"), "20.75 3.65 24.40");
    // The discount of 10 is spread over what was bought, 24.2 + 11 = 35.2, without the -2.1
    // brought back. The line at 21 % bears 10 * 24.2 / 35.2 = 6.875, which leaves 17.325, shown as
    // 17.33; divided by 1.21 that is a base of 14.32, and the tax is 3.01.
    EXPECT_EQ(sums("21"), "14.32 3.01 17.33");
    sqlca.exec("UPDATE ventas_cab SET venca_dto_lineas = NULL");
    EXPECT_EQ(sums("21"), "14.32 3.00 17.32") << "as older programs have declared it";
}
