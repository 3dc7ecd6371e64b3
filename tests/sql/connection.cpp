/*
 * Runs statements on a real server and checks what a till relies on: values that come back
 * unchanged, rows counted as matched, errors that are told, and lines that open again after a
 * break. One connection usually does the work, while the other cuts it off, changes the table or
 * looks at what was stored. Errors collect in the fixture, and told() empties the list, so the
 * place of that call decides which statements it covers.
 */
#include "fixture.h"
#include "sql/cursor.h"
#include "wire.h"
#include <QElapsedTimer>
#include <errmsg.h>
#include <mysqld_error.h>

TEST(ConnectionData, ReadsTheParametersOfAnIniFile) {
    // The password keeps its second equals sign, as only the first one divides name and value.
    // Blanks around a value go.
    const auto data = ConnectionData::parse("ConnectString='DSN=x;DATABASE=zoq;UID= ana ;PWD=a=b;SERVER=10.0.0.5;PORT=3307;'");
    EXPECT_EQ(data.database, "zoq");
    EXPECT_EQ(data.user, "ana");
    EXPECT_EQ(data.password, "a=b");
    EXPECT_EQ(data.server, "10.0.0.5");
    EXPECT_EQ(data.port, 3307);
    EXPECT_EQ(ConnectionData::parse("database=zoq;UID=ana").database, "");
    EXPECT_EQ(ConnectionData::parse("DATABASE=zoqtpv;UID=tpv;PWD=x;SERVER=192.168.1.5").server, "192.168.1.5");
    EXPECT_EQ(ConnectionData::parse("DATABASE=zoqtpv;UID=tpv;SERVER=/srv/data/socket").user, "tpv") << "only its own server's is left out";
    // The quote within the password must not end the string; the one before the comma does.
    EXPECT_EQ(ConnectionData::parse("ConnectString='UID=ana;PWD=it's',DisableBind=1").password, "it's");
}

/// A browser that is still open would keep a till's locks after the till has gone.
TEST_F(Sql, AProgramThatIsStartedDoesNotKeepTheLine) {
    ASSERT_TRUE(till.connected());
    // The shell inherits each descriptor that is not marked close-on-exec. grep ends with 0 if it
    // finds a socket from 3 upwards; 0 to 2 are left out, as the standard streams may be sockets
    // themselves.
    EXPECT_NE(system("ls -l /proc/self/fd | grep -E ' ([3-9]|[0-9]{2,}) -> socket'"), 0);
}

TEST_F(Sql, ValuesComeBackAsTheyWereStored) {
    till.exec("CREATE OR REPLACE TABLE kinds (n BIGINT, small TINYINT, price DECIMAL(12,3), wide DECIMAL(34,4), real_ DOUBLE,"
              " t VARCHAR(60), d DATE, h TIME, dt DATETIME, b LONGBLOB, x INT)");
    // The length is given because the data begins with a zero byte, where a C string would end.
    const QByteArray picture("\0\x89PNG'\\\xff", 8);
    const QDateTime moment(QDate(2026, 2, 28), QTime(23, 59, 58));
    // 9007199254740993 is 2^53 + 1, the first whole number that a double cannot hold.
    EXPECT_EQ(till.exec("INSERT INTO kinds VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)", 9007199254740993, -1, Decimal("0.29"),
                        Decimal("123456789012345678901234567890.1234"), Decimal("0.1"), "O'Neill \\ ñandú 😀 ?", moment.date(),
                        moment.time(), moment, picture, null), SqlDone);
    const Selected row = till.select("SELECT * FROM kinds WHERE price = ? AND t = ? AND d = ? AND h = ? AND dt = ? AND b = ? AND wide = ?",
                                     Decimal("0.290"), "O'Neill \\ ñandú 😀 ?", moment.date(), moment.time(), moment, picture,
                                     Decimal("123456789012345678901234567890.1234"));
    ASSERT_EQ(row.status(), SqlDone);
    EXPECT_EQ(row[0], Value(9007199254740993));
    EXPECT_EQ(row[1], Value(-1));
    // In doubles 0.29 * 100 is slightly less than 29; the decimal must give 29 exactly.
    EXPECT_EQ(row[2].number() * 100, Decimal(29));
    EXPECT_EQ(row[3].text(), "123456789012345678901234567890.1234");
    EXPECT_EQ(row[4], Value(Decimal("0.1")));
    EXPECT_EQ(row[5].text(), "O'Neill \\ ñandú 😀 ?");
    EXPECT_EQ(row[6].date(), moment.date());
    EXPECT_EQ(row[7].time(), moment.time());
    EXPECT_EQ(row[8].dateTime(), moment);
    EXPECT_EQ(row[9].bytes(), picture);
    EXPECT_TRUE(row[10].isNull());
    till.exec("DROP TABLE kinds");
    EXPECT_EQ(told(), QList<int>());
}

TEST_F(Sql, DatesOfNoughtsAreNull) {
    EXPECT_TRUE(till.value("SELECT CAST('0000-00-00' AS DATE)").isNull());
    EXPECT_TRUE(till.value("SELECT CAST('0000-00-00 00:00:00' AS DATETIME)").isNull());
    // Noughts in a time are midnight, a value and not null.
    EXPECT_EQ(till.value("SELECT CAST('00:00:00' AS TIME)").time(), QTime(0, 0));
    EXPECT_EQ(till.value("SELECT CAST('2026-01-01' AS DATETIME)").dateTime(), QDateTime(QDate(2026, 1, 1), QTime(0, 0)));
}

TEST_F(Sql, ARowFillsTheVariables) {
    QString name = "before";
    Decimal price = 7;
    EXPECT_EQ(till.select("SELECT name, price FROM goods WHERE goods_pk = ?", 9).into(name, price), SqlNone);
    EXPECT_EQ(till.select("SELECT name, cost FROM goods").into(name, price), SqlFailed);
    EXPECT_EQ(name, "before");                   // no row and an error change nothing
    EXPECT_EQ(price, Decimal(7));
    EXPECT_EQ(told(), QList<int>{ER_BAD_FIELD_ERROR});

    EXPECT_EQ(till.select("SELECT name, price FROM goods ORDER BY goods_pk").into(name, price), SqlDone);   // the first of several
    EXPECT_EQ(name, "Pan");
    EXPECT_EQ(price, Decimal("0.9"));
    // max over no rows still gives one row, made of nulls. It overwrites the old values: the text
    // becomes empty and the number null.
    EXPECT_EQ(till.select("SELECT max(name), max(price) FROM goods WHERE goods_pk > 5").into(name, price), SqlDone);
    EXPECT_EQ(name, "");
    EXPECT_TRUE(price.isNull());
    EXPECT_EQ(till.select("SELECT name FROM goods").into(name, price), SqlFailed);
    EXPECT_EQ(told().size(), 1);
}

TEST_F(Sql, RowsAreThoseMetNotThoseThatDiffer) {
    // Both stocks are 10 already. MySQL's usual count of changed rows would be 0, but rows() has
    // to tell that two were met.
    till.exec("UPDATE goods SET stock = 10");
    EXPECT_EQ(till.rows(), 2);
    EXPECT_EQ(till.exec("DELETE FROM goods WHERE goods_pk = 9"), SqlDone);
    EXPECT_EQ(till.rows(), 0);
}

TEST_F(Sql, RefusesWhatWouldBeCut) {
    // One character more than VARCHAR(20) takes: it must fail and not be stored cut.
    EXPECT_EQ(till.exec("UPDATE goods SET name = ? WHERE goods_pk = 1", QString(21, 'x')), SqlFailed);
    EXPECT_EQ(till.error().code, ER_DATA_TOO_LONG);
    EXPECT_EQ(till.value("SELECT 1"), 1);
    EXPECT_FALSE(till.error()) << "that was the statement before";
    EXPECT_EQ(till.exec("UPDATE goods SET name = ? WHERE goods_pk = ?", "x"), SqlFailed);
    EXPECT_EQ(told(), (QList<int>{ER_DATA_TOO_LONG, CR_PARAMS_NOT_BOUND}));
    EXPECT_EQ(stored("name"), "Pan,Leche");
}

TEST_F(Sql, AcceptsTheSqlOfTheShops) {
    // A blank before the parenthesis and, below, a selected name that is not grouped depend on the
    // SQL mode of the session.
    EXPECT_EQ(till.value("SELECT count ( goods_pk ) FROM goods").toLong(), 2);
    EXPECT_TRUE(till.value("SELECT 1 / 0").isNull());
    EXPECT_EQ(till.select("SELECT name, max(price) FROM goods GROUP BY stock").status(), SqlDone);
    EXPECT_EQ(till.select("desc goods").status(), SqlDone);
    EXPECT_EQ(told(), QList<int>());
}

TEST_F(Sql, AStatementDescribesItsColumns) {
    const auto columns = till.describe("SELECT g.goods_pk, g.name AS title, price, 0.000 AS quantity, now() FROM goods g WHERE stock > ?");
    ASSERT_EQ(columns.size(), 5);
    EXPECT_TRUE(columns[0].type == ResultColumn::Whole && columns[0].key && columns[0].table == "goods");
    // An alias changes the name, while field keeps the column of the table. The length counts
    // characters, as in VARCHAR(20), not bytes.
    EXPECT_TRUE(columns[1].type == ResultColumn::Text && columns[1].name == "title" && columns[1].field == "name"
                && columns[1].length == 20);
    EXPECT_TRUE(columns[2].type == ResultColumn::Decimal && columns[2].places == 3 && !columns[2].key);
    EXPECT_TRUE(columns[3].places == 3 && columns[3].table.isEmpty());
    EXPECT_EQ(columns[4].type, ResultColumn::DateTime);
    EXPECT_TRUE(till.describe("SELECT nothing FROM goods").isEmpty());
    EXPECT_EQ(told(), QList<int>{ER_BAD_FIELD_ERROR});
}

TEST_F(Sql, AKnownStatementNoticesThatItsTableChanged) {
    EXPECT_EQ(till.select("SELECT * FROM goods").columns(), 4);
    // FIRST moves the old columns one place on, so stock goes from index 3 to 4. A row read with
    // the old description would have its values in the wrong places.
    other.exec("ALTER TABLE goods ADD colour VARCHAR(10) DEFAULT 'red' FIRST");
    const Selected row = till.select("SELECT * FROM goods");
    ASSERT_EQ(row.columns(), 5);
    EXPECT_EQ(row[0].text(), "red");
    EXPECT_EQ(row[4], Value(10));
}

TEST_F(Sql, ABrokenConnectionIsOpenedAgain) {
    const QString kill = "KILL " + idOf(till);
    other.exec(kill);
    // The statement runs on a new line, and just once: 10 becomes 11, neither lost nor doubled.
    EXPECT_EQ(till.exec("UPDATE goods SET stock = stock + 1"), SqlDone);
    EXPECT_EQ(stored("stock"), "11,11");
    other.exec("KILL " + idOf(till));
    EXPECT_EQ(till.value("SELECT stock FROM goods WHERE goods_pk = 1").toLong(), 11);
    EXPECT_EQ(told(), QList<int>());

    till.disconnect();
    // A line closed on purpose is not opened again by a statement.
    EXPECT_EQ(till.exec("UPDATE goods SET stock = 0"), SqlFailed);
    EXPECT_EQ(told(), QList<int>{CR_SERVER_GONE_ERROR});
    // The fixture's destructor drops the table through this connection.
    till.connect(testDatabase());
}

TEST_F(Sql, AServerThatIsSilentIsWaitedForOnce) {
    Wire wire(testDatabase().server.toUtf8());
    ConnectionData data = testDatabase();
    data.server = wire.path();
    Connection far, second;
    for (Connection *const connection : {&far, &second}) connection->connect(data);
    wire.silent = true;
    // Now both need a new line, and the way to the server leads through the silent wire.
    for (Connection *const connection : {&far, &second}) other.exec("KILL " + idOf(*connection));
    QElapsedTimer time;
    time.start();
    for (int setting = 0; setting < 30; ++setting) EXPECT_TRUE(far.value("SELECT 1").isNull());
    // That is less than 300 ms on average for each of the thirty, so the wait is not repeated for
    // every statement, though each still tells its error.
    EXPECT_LT(time.elapsed(), 9000);
    EXPECT_EQ(told().size(), 30);
    const int before = wire.callers;
    EXPECT_FALSE(far.save([&] { far.exec("UPDATE goods SET stock = 4"); }));
    EXPECT_EQ(wire.callers, before + 1) << "what a key press has waited in vain counts for its save, too";
    EXPECT_TRUE(second.value("SELECT 1").isNull());
    wire.silent = false;
    EXPECT_TRUE(far.save([&] { far.exec("UPDATE goods SET stock = 5"); })) << "who saves tries at once";
    EXPECT_EQ(stored("stock"), "5,5");
    EXPECT_EQ(second.value("SELECT 1").toLong(), 1) << "once the server is back, nobody keeps away from it";
}

TEST_F(Sql, OnlyOneAnswerIsReadAtATime) {
    Cursor rows(till, "SELECT goods_pk FROM goods ORDER BY goods_pk");
    ASSERT_TRUE(rows.next());
    // The cursor's answer occupies the line until next() has returned false, so the update is
    // refused here and succeeds after the last row.
    EXPECT_EQ(till.exec("UPDATE goods SET stock = 0"), SqlFailed);
    EXPECT_TRUE(rows.next());                    // and the first one is not disturbed
    EXPECT_EQ(rows[0].number, 2);
    EXPECT_FALSE(rows.next());
    EXPECT_EQ(till.exec("UPDATE goods SET stock = 0"), SqlDone);
    EXPECT_EQ(told().size(), 1);
}

TEST_F(Sql, TypedStatementsOnlyRead) {
    ConnectionData data = testDatabase();
    data.readOnly = true;
    Connection reports;
    reports.connect(data);
    // Besides plain changes there are a setting that would allow writing again, a comment that the
    // server executes, a second statement and a change in parentheses.
    for (const char *statement : {"DELETE FROM goods", "SET SESSION TRANSACTION READ WRITE", "DROP TABLE goods", "/*! DELETE FROM goods */",
                                  "SELECT 1; DELETE FROM goods", "(DELETE FROM goods)"})
        EXPECT_EQ(reports.select(statement).status(), SqlFailed) << statement;
    EXPECT_EQ(reports.value(" show tables").isNull(), false);
    // Two rows also show that none of the deletions above was carried out.
    EXPECT_EQ(reports.value("/* all */ SELECT count(*) FROM goods").toLong(), 2);
}

TEST_F(Sql, ErrorsDoNotShowThePassword) {
    ConnectionData data = testDatabase();
    data.user = "nobody";
    data.password = "se;cr'et";
    Connection stranger;
    EXPECT_FALSE(stranger.connect(data));
    ASSERT_EQ(errors.size(), 1);
    // Looking for the end of the password also finds one that was cut at its semicolon.
    EXPECT_FALSE((errors[0].text + errors[0].statement).contains("cr'et"));
}
