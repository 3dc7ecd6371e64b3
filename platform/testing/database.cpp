/*
 * Gives each test the same rows to start from. On first use a server is found or started and two
 * equal databases are loaded: tests work on one, the other is the source for repairs. Before each
 * test a GoogleTest listener refills the tables whose count of changed rows has moved, then
 * connects sqlca. Failed statements and layout faults gather in one list, which becomes failures
 * at the test's end unless the test took them with dataErrors().
 */
#include "testing/database.h"
#include "testing/folder.h"
#include "datawindow/datastore.h"
#include "sql/cursor.h"
#include "system/programs.h"
#include <QFileInfo>
#include <QMap>
#include <QTemporaryDir>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <pwd.h>
#include <sys/file.h>
#include <unistd.h>

/// The folder of a database server: of the one that ./test has started for all programs, or of one that ends with this program.
static QString serverFolder() {
    const QString given = qEnvironmentVariable("TEST_SERVER");
    if (!given.isEmpty()) return given;
    QTemporaryDir folder;
    folder.setAutoRemove(false);                 // the server removes it
    // The descriptor stays open, so the shared lock lasts until this program ends, however it
    // ends. O_CLOEXEC keeps it from the programs started here, which could otherwise go on holding
    // the lock.
    flock(open(qPrintable(folder.filePath("users")), O_RDWR | O_CREAT | O_CLOEXEC, 0600), LOCK_SH);
    const Ended started = runProgram(projectFolder() + "/database/server", {folder.path(), "--for-tests"});
    if (!started) qFatal("%s", qPrintable(started.errors));
    return folder.path();
}

static void createShop(const ConnectionData &data) {
    Connection server;
    ConnectionData whole = data;
    whole.database = "";
    server.connect(whole);
    server.exec("CREATE OR REPLACE DATABASE " + data.database);
    const Ended created = runProgram(projectFolder() + "/database/load", {"test", "--socket=" + data.server, data.database});
    if (!created) qFatal("%s", qPrintable(created.errors));
}

namespace {

struct Shop {
    ConnectionData data, untouched;              // the database for the tests, and its twin from which tables are loaded again
    QStringList tables;
    QMap<QString, Value> written;                // by table: rows that were ever written

    Shop() {
        data.server = serverFolder() + "/data/socket";
        data.user = getpwuid(geteuid())->pw_name;
        // Named after the running program, "/build/orders" giving "orders", so that differently
        // named programs on one server don't share tables.
        data.database = QFileInfo("/proc/self/exe").symLinkTarget().section('/', -1);
        untouched = data;
        untouched.database += "_untouched";
        createShop(data);
        createShop(untouched);
        Connection connection;
        connection.connect(data);
        tables = connection.value("SELECT group_concat(table_name) FROM information_schema.tables WHERE table_schema = database()"
                                  " AND table_type = 'BASE TABLE'").text().split(',');
        written = rowsWritten(connection);
    }

    static QMap<QString, Value> rowsWritten(Connection &connection) {
        QMap<QString, Value> written;
        Cursor rows(connection, "SELECT table_name, rows_changed FROM information_schema.table_statistics WHERE table_schema = database()");
        while (rows.next()) written[rows.value(0).text()] = rows.value(1);
        return written;
    }

    // Copies back the tables whose counter differs from the last count. A table without statistics
    // gives the same default on both sides and is passed over.
    void restore() {
        Connection connection;
        connection.connect(data);
        const QMap<QString, Value> now = rowsWritten(connection);
        for (const QString &table : tables) {
            if (now[table].text() == written[table].text()) continue;
            connection.exec("DELETE FROM " + table);
            connection.exec("INSERT INTO " + table + " SELECT * FROM " + untouched.database + "." + table);
        }
        // The copying has moved the counters as well; without a new count the next test would copy
        // these tables again.
        written = rowsWritten(connection);
    }
};

Shop &shop() { static Shop shop; return shop; }

QStringList errors;

struct FreshShop : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo &) override {
        // Set before restore(), so that a statement that fails there counts against the test too.
        Connection::onError = [](const Connection &, const SqlError &error) { errors << error.text + "\n" + error.statement; };
        DataStore::onFault = [](const QString &fault) { errors << fault; };
        shop().restore();
        sqlca.connect(testDatabase());
    }
    void OnTestEnd(const testing::TestInfo &) override {
        for (const QString &error : dataErrors()) ADD_FAILURE() << qPrintable(error);
    }
};

}

ConnectionData testDatabase() { return shop().data; }
QStringList dataErrors() { return std::exchange(errors, {}); }

// The listener is added once, however often this is called; GoogleTest owns it from then on.
bool shopForEachTest() {
    static const bool once = [] { testing::UnitTest::GetInstance()->listeners().Append(new FreshShop); return true; }();
    return once;
}
