/*
 * Runs the prepare program on databases of the test server and checks what it leaves behind.
 * Before each test the database "oldest" is loaded anew from its file, while "today" is prepared
 * once per process and then only read. Tests change "oldest", run prepare on it as a till would,
 * and compare it with "today" in structure and in chosen rows, or look at single values that a
 * shop must keep.
 */
#include "sql/cursor.h"
#include "system/ini.h"
#include "system/programs.h"
#include "testing/database.h"
#include "testing/folder.h"
#include <QCoreApplication>
#include <QDir>
#include <QTemporaryDir>
#include <future>
#include <gtest/gtest.h>

/// The oldest shop after all changes of today's program, beside a shop that is made today.
class News : public testing::Test {
protected:
    // Each call has a folder of its own with its own settings, so calls may run at the same time.
    // The folder is removed on return, after the program has ended.
    static Ended prepare(const QString &database, const QStringList &more = {}, const QString &account = testDatabase().user) {
        const QTemporaryDir till;
        QFile::link(testDatabase().server, till.filePath("socket"));             // found from the till's folder, as a shop's own
        iniWrite(till.filePath("zoqtpv.ini"), "BBDD", "DBParm",
                 QString("DATABASE=%1;UID=%2;PWD=;SERVER=./socket;").arg(database, account));
        return runProgram(QCoreApplication::applicationDirPath() + "/prepare", QStringList {till.path()} + more);
    }
    // The argument after the command text becomes $0 in bash, so the path of the socket needs no
    // escaping inside the command. A failed assertion leaves only this function, and the calling
    // test goes on.
    static void sql(const QString &database, const QString &commands) {
        const QString client = " | mariadb --no-defaults --default-character-set=utf8mb4 --socket=\"$0\" " + database;
        const Ended ran = runProgram("bash", {"-c", commands + client, testDatabase().server});
        ASSERT_TRUE(ran) << commands.toStdString() << ran.errors.toStdString();
    }
    /// Rows that one of the two shops has and the other lacks.
    QStringList differences(const QString &select) {
        QStringList found;
        // SHOP stands for the database both as a quoted schema name and as a prefix of tables, so
        // one select serves both shops.
        const QString today = QString(select).replace("SHOP", "today");
        const QString oldest = QString(select).replace("SHOP", "oldest");
        // EXCEPT works in one direction only, hence the two halves, whose first column tells which
        // shop has the row. It treats two nulls as equal, which column_default needs, and drops
        // duplicates, so a row that is there twice in one shop and once in the other isn't
        // reported.
        Cursor rows(shop, QString("(SELECT 'only new', a.* FROM (%1 EXCEPT %2) a) UNION ALL (SELECT 'only old', b.* FROM (%2 EXCEPT %1) b)")
                              .arg(today, oldest));
        while (rows.next()) {
            QStringList values;
            for (int i = 0; i < rows.columns().size(); ++i) values << rows.value(i).text();
            found << values.join(' ');
        }
        // A select that fails yields no rows and would otherwise pass for two equal shops.
        EXPECT_FALSE(rows.failed()) << shop.error().text.toStdString();
        return found;
    }
    void expectTheSame() {
        // Values that a shop may have of its own are left out: descriptores are compared without
        // desc_codigo and indices without indi_pk. The position of a column isn't compared either,
        // as a change may add it at another place than a new table has it.
        for (const char *select : {
                 "SELECT table_name, column_name, column_type, is_nullable, column_default, extra, collation_name"
                 " FROM information_schema.columns WHERE table_schema = 'SHOP'",
                 "SELECT table_name, index_name, seq_in_index, column_name, sub_part, non_unique"
                 " FROM information_schema.statistics WHERE table_schema = 'SHOP'",
                 "SELECT table_name, engine, table_collation FROM information_schema.tables WHERE table_schema = 'SHOP'",
                 "SELECT cambio_archivo FROM SHOP.cambios_esquema",
                 "SELECT desc_pk FROM SHOP.descriptores WHERE desc_alm = 1",
                 "SELECT per_pk, per_nombre, perf_pk FROM SHOP.permisos JOIN SHOP.perm_perf USING (per_pk) WHERE perf_pk = 1",
                 "SELECT multil_codigo, idi_pk, multil_desc FROM SHOP.multileng",
                 "SELECT indi_tabla, indi_tabla_pk FROM SHOP.indices"}) {
            const QStringList found = differences(select);
            EXPECT_TRUE(found.isEmpty()) << select << "\n" << found.mid(0, 20).join('\n').toStdString();
        }
    }

    News() {
        shop.connect(testDatabase());
        // Static, so the first test prepares it and later ones check the same result again. A test
        // that wrote to "today" would disturb those after it.
        static const Ended today = prepare("today");
        EXPECT_EQ(today.errors, "");
        // Removes whatever the test before has left, so the tests don't depend on their order.
        shop.exec("CREATE OR REPLACE DATABASE oldest");
        sql("oldest", "cat " + projectFolder() + "/tests/database/oldest.sql");
    }
    Connection shop;
};

TEST_F(News, ReachAnOldShopWhichKeepsWhatItHas) {
    shop.exec("ALTER DATABASE oldest COLLATE utf8mb4_general_ci");               // it has moved to another server
    std::future<Ended> tills[2];                 // both are switched on in the morning
    // The launch policy forces a thread for each till. Without it the calls could be put off until
    // get() and run one after the other, and the tills would never meet.
    for (auto &till : tills) till = std::async(std::launch::async, [] { return prepare("oldest"); });
    for (auto &till : tills) EXPECT_EQ(till.get().errors, "");
    expectTheSame();
    // One value for each desc_alm, in their order: the shop's own settings have to survive.
    EXPECT_EQ(shop.value("SELECT group_concat(desc_codigo ORDER BY desc_alm) FROM oldest.descriptores WHERE desc_pk = 1"), "50,70");
    // Counts the different numbers of rows per desc_alm. One means that each has equally many, so
    // a new setting has reached them all.
    EXPECT_EQ(shop.value("SELECT count(DISTINCT n) FROM (SELECT count(*) AS n FROM oldest.descriptores GROUP BY desc_alm) a"), 1);
    // The comparison above looks at perf_pk 1 only, so this one is checked by itself.
    EXPECT_EQ(shop.value("SELECT count(*) FROM oldest.perm_perf WHERE perf_pk = 2"), 1);
    EXPECT_EQ(shop.value("SELECT indi_pk FROM oldest.indices WHERE indi_tabla = 'articulos'"), 90);

    // Checks the price after discount, rounded to three decimals, and not how it is split between
    // art_pvp and art_dto.
    EXPECT_EQ(shop.value("SELECT group_concat(round(art_pvp * (1 - art_dto / 100), 3) ORDER BY art_pk) FROM oldest.articulos"
                         " WHERE art_pk > 70"), "129.000,6.693");
    EXPECT_EQ(shop.value("SELECT art_dto FROM oldest.articulos WHERE art_pk = 72"), 33);
    // A line without vendet_pk2 gives null in concat, which group_concat skips, so just the lines
    // that point to another are listed.
    EXPECT_EQ(shop.value("SELECT group_concat(concat(vendet_pk, '=', vendet_pk2)) FROM oldest.ventas_det"), "13=10,14=12");
    // Another article has the long one
    EXPECT_EQ(shop.value("SELECT group_concat(art_ref ORDER BY art_pk) FROM oldest.articulos"), "00012,00013,13");
    EXPECT_EQ(shop.value("SELECT iva_recargo FROM oldest.tipo_iva WHERE iva_pk = 9"), 0);
    EXPECT_EQ(shop.value("SELECT group_concat(emp_abo_pre ORDER BY emp_pk) FROM oldest.empresa"), "R,R-,R-SERIE-20");

    EXPECT_TRUE(prepare("oldest", {"empty", "144=0"}));              // a setting that it lacked
    EXPECT_EQ(shop.value("SELECT desc_codigo FROM oldest.descriptores WHERE desc_pk = 144 AND desc_alm = 1"), "0");
}

/// Each table has a row with the highest and one with the lowest that its columns hold, and remarks that somebody has typed.
TEST_F(News, ReachAShopWhateverItHasStored) {
    // Builds the SQL literal for a column from its type: a decimal(10,3) gets seven nines, a point
    // and three nines, and a varchar gets as many letters as it has room for. Types not named here
    // take their default.
    const QString highest = "CASE data_type WHEN 'decimal' THEN concat(repeat('9', numeric_precision - numeric_scale), '.',"
                            " repeat('9', numeric_scale)) WHEN 'int' THEN '2147483647' WHEN 'tinyint' THEN '127'"
                            " WHEN 'varchar' THEN quote(repeat('Ñ', character_maximum_length)) WHEN 'date' THEN '99991231'"
                            " WHEN 'time' THEN '8385959' ELSE 'DEFAULT' END";
    QStringList rows;
    // Position alone pairs a value with its column, so the three lists must run in the same order.
    // Key columns get 99 in one row and 98 in the other, which keeps the two apart and leaves 1
    // and 2 free for the rows added below.
    Cursor tables(shop, "SELECT table_name, group_concat(column_name), group_concat(if(column_key = 'PRI', 99, " + highest + ")),"
                        " group_concat(CASE WHEN column_key = 'PRI' THEN 98 WHEN data_type LIKE '%int' OR data_type IN ('decimal', 'time')"
                        " THEN concat('-', " + highest + ") WHEN data_type = 'date' THEN '00000000' ELSE 'DEFAULT' END)"
                        " FROM information_schema.columns WHERE table_schema = 'oldest' GROUP BY table_name");
    while (tables.next())
        rows << QString("INSERT INTO oldest.%1 (%2) VALUES (%3), (%4)")
                    .arg(tables.value(0).text(), tables.value(1).text(), tables.value(2).text(), tables.value(3).text());
    rows << "INSERT INTO oldest.ventas_cab (ven_pk, venca_alm, tipov_pk, venca_obs) VALUES"
            " (1, 1, 3, 'Cancelación V. Apartada.Origen:la de Eva'), (2, 1, 4, '')"
         << "INSERT INTO oldest.articulos (art_pk, art_pvp, art_pvp2, art_dto) VALUES (1, 12.1, 84123456, -695234247.93)"
         << "INSERT INTO oldest.ventas_det (vendet_pk, ven_pk, venca_alm, vendet_unidad, vendet_iva, vendet_imp_unit, vendet_dto)"
            " VALUES (1, 1, 1, 69523517.355, 21, 12.1, -695234247.934)";
    // Stops at the first row that is refused, since prepare would then be tried on less than the
    // test promises.
    for (const QString &row : rows) ASSERT_EQ(shop.exec(row), SqlDone) << row.toStdString() << shop.error().text.toStdString();
    const Ended opened = prepare("oldest");
    EXPECT_TRUE(opened);
    EXPECT_EQ(opened.errors, "");
    // The article ends with the 12.1 that was stored in art_pvp, and not with the 84123456 of
    // art_pvp2.
    EXPECT_EQ(shop.value("SELECT concat(art_pvp2, ' ', art_dto) FROM oldest.articulos WHERE art_pk = 1"), "12.100 0.000000");
    // Here the large amount is the right one: 69523517.355 plus 21 percent is 84123455.99955,
    // which rounds to 84123456.000.
    EXPECT_EQ(shop.value("SELECT concat(vendet_imp_unit, ' ', vendet_dto) FROM oldest.ventas_det WHERE vendet_pk = 1"),
              "84123456.000 0.000000");
}

TEST_F(News, ComeAgainWhenAChangeBrokeOff) {
    // Plays each change in the order of the names and breaks it off at its end. In MariaDB a
    // statement that alters a table commits by itself, so ROLLBACK undoes only the changes to rows
    // after the last such statement. The braces send all three parts through one client, because
    // autocommit holds for a single session. Prepare then has to cope with changes that are half
    // there.
    const QDir changes(projectFolder() + "/database/changes");
    for (const QString &change : changes.entryList({"*.sql"}, QDir::Files, QDir::Name))
        sql("oldest", "{ echo 'SET autocommit = 0;'; cat " + changes.filePath(change) + "; echo 'ROLLBACK;'; }");
    EXPECT_EQ(prepare("oldest").errors, "");
    expectTheSame();
}

TEST_F(News, OfANewerProgramStopAnOlderOne) {
    EXPECT_TRUE(prepare("oldest"));
    // A change with a name that this program doesn't have marks the database as newer.
    shop.exec("INSERT INTO oldest.cambios_esquema (cambio_archivo) VALUES ('999-later.sql')");
    // The missing text is a trap: it would come back if prepare went on to load the texts.
    shop.exec("DELETE FROM oldest.multileng WHERE multil_codigo = 13");
    const Ended older = prepare("oldest", {"empty", "1=5"});
    EXPECT_EQ(older.code, 1);
    EXPECT_TRUE(older.errors.contains("Update the program on this till")) << older.errors.toStdString();
    EXPECT_EQ(shop.value("SELECT (SELECT count(*) FROM oldest.multileng WHERE multil_codigo = 13) + desc_codigo FROM oldest.descriptores"
                         " WHERE desc_pk = 1 AND desc_alm = 1"), 50);
}

TEST_F(News, OfTheReportsWaitUntilTheAccountMayMakeThem) {
    // Replaced if it exists, so rights from a run that broke off before the DROP USER below don't
    // linger.
    shop.exec("CREATE OR REPLACE USER caja@localhost");
    // Enough for rows, tables and indexes, but without the right to create views or routines.
    shop.exec("GRANT SELECT, INSERT, UPDATE, DELETE, CREATE, ALTER, INDEX ON oldest.* TO caja@localhost");
    const Ended opened = prepare("oldest", {}, "caja");
    EXPECT_TRUE(opened);
    // Trimmed first, as a line break at the end would make the last section empty.
    const QString told = opened.errors.trimmed().section('\n', -1);
    EXPECT_TRUE(told.contains("GRANT ALL ON `oldest`.* TO 'caja'@'localhost'")) << opened.errors.toStdString();
    // Runs the statement just as the message words it, which proves that somebody could copy it
    // from there.
    shop.exec(told.mid(told.indexOf("GRANT")));
    EXPECT_EQ(prepare("oldest", {}, "caja").errors, "");
    expectTheSame();
    shop.exec("DROP USER caja@localhost");
}
