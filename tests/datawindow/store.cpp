/*
 * Runs DataStore against a test database through its whole cycle: a layout is created from text,
 * rows are retrieved, edited, filtered, sorted and moved, and update() writes the changes back.
 * States are compared as one line of text, taken from a store's buffers by rows() and from the
 * database by stored(), which reads through a second store. The tests share the connection sqlca
 * and the list behind dataErrors(). Reading that list empties it, so a count covers only what came
 * since the last reading.
 */
#include "datawindow/datastore.h"
#include "datawindow/sortkeys.h"
#include "datawindow/worksheet.h"
#include "testing/database.h"
#include <QCollator>
#include <QRandomGenerator>
#include <QTemporaryDir>
#include <gtest/gtest.h>

/// Rows in a line, cells by their plain text: "1 CAMISETA | 2 CINTURÓN".
static std::string rows(const DataStore &store, const QStringList &columns, Buffer buffer = Buffer::Shown) {
    // Rows are numbered from 1 in each buffer, and the three buffers have counts of their own.
    long count = store.rowCount();
    if (buffer == Buffer::Filtered) count = store.filteredCount();
    if (buffer == Buffer::Deleted) count = store.deletedCount();
    QStringList lines;
    for (long row = 1; row <= count; ++row) {
        QStringList cells;
        // A null prints as "-" and an empty text as nothing, so that the two can be told apart in
        // what a test expects.
        for (const QString &column : columns)
            cells += store.item(row, column, buffer).isNull() ? "-" : store.item(row, column, buffer).text();
        lines += cells.join(' ');
    }
    return lines.join(" | ").toStdString();
}

/// What the database holds, in the same form.
static std::string stored(const QString &select) {
    DataStore store;
    store.createFromStatement(select);
    store.retrieve();
    // The layout made from the statement names the columns, in the order of the SELECT, so callers
    // need not list them again.
    QStringList columns;
    for (const LayoutColumn &column : store.layout().columns) columns += column.name;
    return rows(store, columns);
}

// The four articles, with famart_desc from a second table and marked from none, neither of which
// belongs to the updated table. An inserted row starts with estart_pk 2. The footer sums the
// doubled prices: 2 * (12.1 + 24.2 + 1.1 + 6.05) = 86.9.
struct Articles : DataStore {
    Articles() {
        EXPECT_EQ(create(R"srd(
            table(update=articulos retrieve="SELECT art_pk, art_ref, art_desc, art_pvp, estart_pk, famart_desc, 0 AS marked
             FROM articulos, fam_articulo WHERE articulos.famart_pk = fam_articulo.famart_pk ORDER BY art_pk"
             column=(name=estart_pk initial="2"))
            column(name=art_desc)
            compute(name=both expression="art_pvp * 2")
            compute(name=total band=footer expression="sum(both for all)"))srd"), "");
        EXPECT_EQ(retrieve(), 4);
    }
};

TEST(DataStore, RetrievesWithArgumentsAndConditions) {
    DataStore store;
    EXPECT_EQ(store.create(R"srd(table(arguments=(("key", string), ("name", string)) retrieve="SELECT art_pk, art_desc FROM articulos
        WHERE (art_pk = :key OR art_desc = :name) ORDER BY art_pk"))srd"), "");
    // Key 2 and name GORRA match rows 2 and 4, and the added IN (3, 4) leaves only 4, which works
    // because the statement brackets its OR. An empty list matches nothing instead of breaking the
    // SQL, a surplus argument is ignored, missing ones give no rows, and orderBy() overrides the
    // statement's own order.
    const struct { QList<Value> arguments; Where where; const char *found; } cases[] = {
        {{"2", ""}, {}, "2 CINTURÓN"},
        {{2, "GORRA"}, {}, "2 CINTURÓN | 4 GORRA"},
        {{2, "GORRA"}, Where().add("art_pk IN (?)", QList<int>{3, 4}), "4 GORRA"},
        {{2, "GORRA"}, Where().add("art_pk IN (?)", QList<int>()), ""},
        {{2, "GORRA", "more than it has"}, Where().orderBy("art_pk DESC"), "4 GORRA | 2 CINTURÓN"},
        {{"2a", null}, {}, ""},                  // the server alone would read 2
        {{}, {}, ""},
    };
    for (const auto &c : cases) {
        store.retrieve(c.arguments, c.where);
        EXPECT_EQ(rows(store, {"art_pk", "art_desc"}), c.found);
    }
    // Retrieving fills in the arguments without touching the statement kept, so the placeholders
    // are there for the next call.
    EXPECT_TRUE(store.select().contains(":key"));
    EXPECT_EQ(store.currentRow(), 0);
}

TEST(DataStore, IsReadAgainAsItWasAskedForOrStaysAsItIs) {
    DataStore store;
    EXPECT_EQ(store.create(R"srd(table(arguments=(("least", number)) retrieve="SELECT art_pk, art_desc FROM articulos
        WHERE art_pk >= :least ORDER BY art_pk"))srd"), "");
    const auto now = [&] { return rows(store, {"art_pk", "art_desc"}); };
    // Before the first retrieve() there is no request to repeat, and this counts as success with
    // no rows.
    EXPECT_TRUE(store.reread());
    EXPECT_EQ(now(), "") << "nobody has asked for any";
    store.setFilter("art_pk <> 3");
    store.retrieve({2}, Where().add("art_pk < ?", 9));
    // Two rows that the database lacks, one without a key at the top and one with key 10 at the
    // end. reread() repeats argument, condition and filter, and must put both back in their places
    // around the fresh rows 2 and 4.
    store.row(store.insertRow(1)).set("art_desc", "[None]");
    store.row(store.insertRow()).set("art_pk", 10).set("art_desc", "HAT");
    sqlca.exec("UPDATE articulos SET art_desc = 'BELT' WHERE art_pk = 2");
    EXPECT_TRUE(store.reread());
    EXPECT_EQ(now(), "- [None] | 2 BELT | 4 GORRA | 10 HAT");
    // From here on key 10 is stored. The new request below drops the condition art_pk < 9, so 10
    // is retrieved, while the filter stays in force and still hides 3.
    sqlca.exec("INSERT INTO articulos (art_pk, art_desc) VALUES (10, 'HAT')");
    EXPECT_TRUE(store.reread({3}, {}));
    EXPECT_EQ(now(), "4 GORRA | 10 HAT") << "asked anew, without what was added";
    // This added row has the same key as a stored one; carrying it over as well would show the hat
    // twice.
    store.row(store.insertRow()).set("art_pk", 10).set("art_desc", "HAT");
    EXPECT_TRUE(store.reread());
    EXPECT_EQ(now(), "4 GORRA | 10 HAT") << "once";
    EXPECT_FALSE(store.reread({1}, Where().add("no_such_column = 1")));
    EXPECT_EQ(dataErrors().size(), 1);
    EXPECT_EQ(now(), "4 GORRA | 10 HAT");
    EXPECT_EQ(store.status(1), RowStatus::Clean);
    // The failed request above was not remembered: reread() repeats the last good one, and
    // succeeds.
    EXPECT_TRUE(store.reread());
}

TEST(DataStore, GivesNoRowsWhereTheStatementFails) {
    Articles store;
    // Unlike a failed reread(), which keeps the old rows, a failed retrieve() leaves the store
    // empty and returns -1. The condition lasts for that call only, so the plain retrieve() below
    // finds four rows again.
    EXPECT_EQ(store.retrieve({}, Where().add("no_such_column = 1")), -1);
    EXPECT_EQ(store.rowCount(), 0);
    EXPECT_EQ(dataErrors().size(), 1);
    EXPECT_EQ(store.retrieve(), 4);
}

TEST(DataStore, HoldsWhatTheColumnHolds) {
    DataStore store;
    EXPECT_EQ(store.create(R"srd(table(column=(type=char(5) name=t) column=(type=decimal(2) name=d) column=(type=long name=l)
        column=(type=number name=n) column=(type=date name=day) column=(type=datetime name=moment) column=(type=time name=hour)))srd"), "");
    store.insertRow();
    // The cases run in order on the same row, so a refused value shows as the one before it: "no
    // number" leaves 1234.5 and the 32nd of December leaves the 31st. Halves round upwards here,
    // 10.125 to 10.13 and 2.5 to 3. Text is read in Spanish notation, where "1.234,5" is 1234.5.
    const struct { const char *column; Value set; const char *held; } cases[] = {
        {"d", Decimal("10.125"), "10.13"}, {"d", "1,5", "1.5"},
        {"d", "1.234,5", "1234.5"}, {"d", "no number", "1234.5"}, {"d", "", "1234.5"},
        {"d", Decimal("1234567890123456789012345.67"), "1234567890123456789012345.67"}, {"d", null, "-"},
        {"l", Decimal("2.5"), "3"}, {"l", -7, "-7"}, {"n", Decimal("0.123456789"), "0.123456789"},
        {"t", "abc", "abc"}, {"t", "", ""}, {"t", 12, "12"}, {"t", "a memory-only text may be long", "a memory-only text may be long"},
        {"day", "31/12/2026", "31/12/2026"}, {"day", "32/12/2026", "31/12/2026"}, {"day", QDate(2026, 2, 28), "28/02/2026"},
        {"moment", QDateTime(QDate(2026, 2, 28), QTime(23, 59, 58)), "28/02/2026 23:59:58"}, {"hour", QTime(7, 5), "07:05:00"},
    };
    for (const auto &c : cases) {
        store.setItem(1, c.column, c.set);
        EXPECT_EQ(rows(store, {c.column}), c.held) << c.column;
    }
}

TEST(DataStore, IsQuietAboutWhatIsNotThere) {
    Articles store;
    EXPECT_TRUE(store.item(0, "art_pk").isNull());               // no current row
    EXPECT_TRUE(dataErrors().isEmpty());
    EXPECT_TRUE(store.item(5, "art_pk").isNull());
    EXPECT_TRUE(store.item(1, "art_pvpp").isNull());
    // Reading row 0 is quiet, but writing to it counts as an error.
    EXPECT_FALSE(store.setItem(0, "art_pvp", 1));
    EXPECT_FALSE(store.setItem(1, "both", 1));
    EXPECT_FALSE(store.setItem(1, "art_ref", QString(21, 'x')));               // longer than its column
    // The five are the row past the end, the unknown column, the write to row 0, the write to a
    // computed field and the text of 21 characters.
    EXPECT_EQ(dataErrors().size(), 5);
    EXPECT_EQ(store.item(1, "art_ref"), Value("00001"));
    // A missing object is refused in both cases, but only for visible is it also reported; a text
    // meant for a title that some layouts lack is not an error.
    EXPECT_FALSE(store.set("no_such_object.text", "a title that this layout lacks"));
    EXPECT_TRUE(dataErrors().isEmpty());
    EXPECT_FALSE(store.set("no_such_object.visible", 0));
    EXPECT_EQ(dataErrors().size(), 1);
}

TEST(DataStore, ComputedFieldsAndTotalsFollowEachChange) {
    Articles store;
    EXPECT_EQ(store.value("total"), Decimal("86.9"));
    store.row(1).set("art_pvp", 10);
    EXPECT_EQ(store.item(1, "both"), Value(20));
    // A footer total reads the same through a row: 2 * (10 + 24.2 + 1.1 + 6.05) = 82.7.
    EXPECT_EQ(store.item(3, "total"), Decimal("82.7"));
    store.deleteRow(2);
    EXPECT_EQ(store.value("total"), Decimal("34.3"));
    // "for all" covers the shown rows only. With the filter, article 4 alone remains, and 2 * 6.05
    // = 12.1.
    store.setFilter("art_pk = 4");
    EXPECT_EQ(store.value("total"), Decimal("12.1"));

    store.reset();                               // a total of no rows, and what needs none
    EXPECT_EQ(store.value("total"), Decimal(0));
    DataStore clock;
    // The expression uses no column, so it has a value even in a store without rows.
    EXPECT_EQ(clock.create("table(column=(name=x type=long)) compute(name=year band=header expression=\"string(today(), 'yyyy')\")"), "");
    EXPECT_EQ(clock.value("year"), QDate::currentDate().toString("yyyy"));
}

TEST(DataStore, WritesWhatHasChanged) {
    Articles store;
    // This text must survive the update() below, which may write only the columns set in this
    // store and not the stale description it still holds.
    sqlca.exec("UPDATE articulos SET art_desc = 'changed by somebody else' WHERE art_pk = 1");
    store.row(1).set("art_pvp", 15).set("famart_desc", "another table's").set("marked", 1);
    store.deleteRow(4);
    store.insertRow();                           // nothing is set in it, nothing written
    const long row = store.insertRow();
    // The deletion has to reach the database before this insertion, or the two would clash over
    // key 4. The state is not set, so the layout's initial 2 is stored.
    store.row(row).set("art_pk", 4).set("art_desc", "O'Neill \\ ñ").set("art_pvp", null);          // the key of the one just deleted
    // The edited row, the deleted one and the filled new one; the empty new row doesn't count.
    EXPECT_EQ(store.changedCount(), 3);
    EXPECT_TRUE(store.update());
    EXPECT_EQ(store.changedCount(), 0);
    EXPECT_EQ(store.status(1), RowStatus::Clean);
    EXPECT_EQ(store.status(row), RowStatus::Clean);
    EXPECT_EQ(stored("SELECT art_pk, art_desc, art_pvp, estart_pk FROM articulos ORDER BY art_pk"),
              "1 changed by somebody else 15 1 | 2 CINTURÓN 24.2 1 | 3 CAFÉ CON LECHE 1.1 1 | 4 O'Neill \\ ñ - 2");

    store.row(row).set("art_pk", 5);             // found by the key it is stored under
    // original() keeps the stored value while item() has the new one, which lets the UPDATE look
    // for key 4 and set it to 5. Four rows afterwards show that the row was renamed, not added.
    EXPECT_EQ(store.original(row, "art_pk"), Value(4));
    EXPECT_TRUE(store.update());
    EXPECT_EQ(stored("SELECT max(art_pk), count(*) FROM articulos"), "5 4");
}

TEST(DataStore, WritesAllOrNothing) {
    Articles store;
    store.row(1).set("art_pvp", 15);
    store.row(2).set("art_pk", 3);               // a key that is taken
    store.deleteRow(4);
    EXPECT_FALSE(store.update());
    EXPECT_EQ(dataErrors().size(), 1);
    // The clash undoes the good changes too, so all three must stay pending, or a later update()
    // would skip them.
    EXPECT_EQ(store.changedCount(), 3);
    EXPECT_EQ(stored("SELECT art_pk, art_pvp FROM articulos ORDER BY art_pk"), "1 12.1 | 2 24.2 | 3 1.1 | 4 6.05");
    // With a free key the same three changes go through, though rows 1 and 4 were not touched
    // again.
    store.row(2).set("art_pk", 7);
    EXPECT_TRUE(store.update());
    EXPECT_EQ(stored("SELECT art_pk, art_pvp FROM articulos ORDER BY art_pk"), "1 15 | 3 1.1 | 7 24.2");
}

TEST(DataStore, AChangeOfARowThatIsGoneIsAFailure) {
    Articles store;
    store.row(1).set("art_pvp", 15);
    store.row(2).set("art_pvp", 15);
    sqlca.exec("DELETE FROM articulos WHERE art_pk IN (2, 4)");
    // The UPDATE of row 2 finds no row to change. That is a failure, and the valid change of row 1
    // is undone with it.
    EXPECT_FALSE(store.update());
    EXPECT_EQ(dataErrors().size(), 1);
    EXPECT_FALSE(sqlca.save([&] { store.update(); }));           // though nobody looks at the result
    EXPECT_EQ(dataErrors().size(), 1);
    EXPECT_EQ(sqlca.value("SELECT art_pvp FROM articulos WHERE art_pk = 1"), Decimal("12.1"));

    // Marked clean, row 2 no longer takes part in the update, and its lost row can't make it fail.
    store.setStatus(2, RowStatus::Clean);
    store.deleteRow(4);                          // gone already: just what is wanted
    store.row(1).set("art_pvp", 15);             // the same value again is no missing row
    EXPECT_TRUE(store.update());
    // The database already holds 15, so this UPDATE alters nothing. It must not be mistaken for
    // one whose row is gone.
    store.row(1).set("art_pvp", 15);
    EXPECT_TRUE(store.update());
}

TEST(DataStore, WhoseColumnsCouldNotBeReadSavesNothing) {
    // Without a connection the layout can be loaded but the columns of its table can't be read.
    sqlca.disconnect();
    DataStore parked("ds_venta_temp");
    sqlca.connect(testDatabase());
    EXPECT_EQ(parked.retrieve({1}), -1);
    parked.insertRow();
    EXPECT_FALSE(parked.update());
    EXPECT_FALSE(sqlca.save([&] {
        // This statement succeeds by itself. The refused update() after it must make save() undo
        // it, even though the work returns no result.
        sqlca.exec("UPDATE articulos SET art_desc = 'half'");
        parked.update();                         // nobody looks at the result
    }));
    EXPECT_EQ(stored("SELECT count(*) FROM articulos WHERE art_desc = 'half'"), "0");
    EXPECT_FALSE(dataErrors().isEmpty());
    EXPECT_TRUE(parked.setLayout("ds_venta_temp")) << "it is read anew";
    EXPECT_TRUE(parked.update());
}

TEST(DataStore, RowsOfAnUndoneSaveAreWrittenAgain) {
    Articles store;
    store.row(1).set("art_pvp", 15);
    store.deleteRow(4);
    store.row(store.insertRow()).set("art_pk", 9).set("art_desc", "NEW");
    // The outcome is what the work hands to save(): 0 keeps the changes, another number undoes
    // them.
    const auto work = [&](int outcome) {
        return sqlca.save([&] {
            EXPECT_TRUE(store.update());
            EXPECT_EQ(store.changedCount(), 0);
            store.row(2).set("art_pvp", 16);
            store.row(1).set("art_pvp", 17);
            EXPECT_TRUE(store.update());         // the second one writes only what came since
            return outcome;
        });
    };
    // Both updates succeeded, yet save() takes them back. The store must follow: row 4 is new
    // again, key 4 is back in the deleted buffer, and row 2, edited during the work, is still
    // marked as changed. Were the statuses left clean, the second run would miss these rows.
    EXPECT_FALSE(work(123));
    EXPECT_EQ(store.status(4), RowStatus::NewChanged);
    EXPECT_EQ(store.status(2), RowStatus::Changed);
    EXPECT_EQ(rows(store, {"art_pk"}, Buffer::Deleted), "4");
    EXPECT_EQ(stored("SELECT art_pk, art_pvp FROM articulos ORDER BY art_pk"), "1 12.1 | 2 24.2 | 3 1.1 | 4 6.05");
    EXPECT_TRUE(work(0));
    EXPECT_EQ(store.changedCount(), 0);
    EXPECT_EQ(stored("SELECT art_pk, art_pvp FROM articulos ORDER BY art_pk"), "1 17 | 2 16 | 3 1.1 | 9 -");
}

TEST(DataStore, StatusDecidesWhatIsWritten) {
    Articles store;
    store.row(1).set("art_pk", 11);
    // The status turns the row into an INSERT under key 11, so that article 1 stays in the table
    // beside its copy.
    store.setStatus(1, RowStatus::NewChanged);   // a copy of a stored row
    store.setChanged(1, "estart_pk", false);     // gets the table's default
    store.row(4).set("art_pvp", 1).set("art_desc", "NOT WRITTEN");
    // The new description stays in the store, but without its mark it is left out of the UPDATE.
    store.setChanged(4, "art_desc", false);
    // The function is applied to the value on its way to the database, and only where the column
    // is written: the inserted row gets <00001>, while row 4, whose reference is unchanged, keeps
    // 00004.
    store.writeAs("art_ref", [](const Value &ref) { return "<" + ref.text() + ">"; });
    // The search starts after the row given, so row 1, changed itself, is not the answer.
    EXPECT_EQ(store.nextChanged(1), 4);
    EXPECT_TRUE(store.update());
    EXPECT_EQ(stored("SELECT art_pk, art_ref, art_desc, art_pvp, estart_pk FROM articulos WHERE art_pk IN (1, 4, 11) ORDER BY art_pk"),
              "1 00001 CAMISETA 12.1 1 | 4 00004 GORRA 1 2 | 11 <00001> CAMISETA 12.1 1");
}

TEST(DataStore, ANewRowWaitsUntilItHoldsSomethingToStore) {
    Articles store;
    const long untouched = store.insertRow();
    const long row = store.insertRow();
    // A null and a column foreign to the table are nothing to store, so update() succeeds without
    // writing the row and keeps it waiting.
    store.row(row).set("estart_pk", null).set("marked", 1);
    EXPECT_TRUE(store.update());
    EXPECT_EQ(store.status(row), RowStatus::NewChanged);
    store.row(row).set("art_pk", 8);
    store.row(untouched).set("art_pk", 9);
    EXPECT_TRUE(store.update());
    // The table's default, the layout's initial value
    EXPECT_EQ(stored("SELECT art_pk, estart_pk FROM articulos WHERE art_pk > 4"), "8 1 | 9 2");
}

TEST(DataStore, WithoutAKeyNothingIsWritten) {
    DataStore store;
    // The key is not among the selected columns, so there is nothing by which a row could be found
    // again. The deletion is refused as a whole, with one error.
    store.create("table(update=articulos retrieve=\"SELECT art_desc FROM articulos\")");
    store.retrieve();
    store.deleteRow(1);
    EXPECT_FALSE(store.update());
    EXPECT_EQ(dataErrors().size(), 1);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM articulos"), 4);
    // Drops the pending deletion, after which update() has nothing to write and succeeds.
    store.resetUpdate();
    EXPECT_TRUE(store.update());
}

TEST(DataStore, FilteredRowsKeepTheirEditsAndTheirPlace) {
    Articles store;
    store.row(2).set("art_pvp", 100);
    // Row 3 holds article 3. Once article 2 is filtered out it moves up to row 2, and the current
    // row has to go along.
    store.setRow(3);
    EXPECT_TRUE(store.setFilter("art_pvp < 50"));
    EXPECT_EQ(rows(store, {"art_pk"}), "1 | 3 | 4");
    EXPECT_EQ(store.currentRow(), 2);            // the same article
    // find() looks through the shown rows only, whereas changedCount() and update() also take in
    // the filtered ones.
    EXPECT_EQ(store.find("art_pk = 2"), 0);
    EXPECT_EQ(store.changedCount(), 1);
    EXPECT_TRUE(store.update());
    EXPECT_EQ(sqlca.value("SELECT art_pvp FROM articulos WHERE art_pk = 2"), Value(100));
    EXPECT_EQ(store.retrieve(), 3);              // it stays
    // An expression that can't be read is refused, and the filter in force goes on hiding its row.
    EXPECT_FALSE(store.setFilter("art_pvp <"));
    EXPECT_EQ(dataErrors().size(), 1);
    EXPECT_EQ(store.rowCount(), 3);
    EXPECT_TRUE(store.setFilter(""));
    EXPECT_EQ(rows(store, {"art_pk"}), "1 | 2 | 3 | 4");
}

TEST(DataStore, Finds) {
    Articles store;
    store.row(store.insertRow()).set("art_desc", "O'Neill");
    // A "to" of 0 means up to the last row, and bounds outside the rows do no harm. Texts are
    // compared by case, so 'cinturón' is not found; numbers by value, so 24.200 finds 24.2 and the
    // reference 00002 equals 2. No match gives 0, an unreadable expression a negative number.
    const struct { QString expression; long from, to, row; } cases[] = {
        {"art_pk = 3", 1, 0, 3}, {"art_pk = 3", 4, 0, 0}, {"art_pk = 3", 1, 2, 0}, {"art_pk = 3", 0, 100, 3}, {"art_pk = 3", 6, 6, 0},
        {"art_pvp = 24.200 and estart_pk = 1", 1, 0, 2}, {"art_desc = 'cinturón'", 1, 0, 0}, {"art_desc = 'CINTURÓN'", 1, 0, 2},
        {"art_desc = " + quoted("O'Neill"), 1, 0, 5}, {"art_pk = 1 or art_pk = 2", 2, 0, 2}, {"not art_pk = 1", 1, 0, 2},
        {"art_pk = '2'", 1, 0, 2}, {"art_ref = 2", 1, 0, 2}, {"isnull(art_pk)", 1, 0, 5},
    };
    for (const auto &c : cases) EXPECT_EQ(store.find(c.expression, c.from, c.to), c.row) << c.expression.toStdString();
    EXPECT_LT(store.find("art_pk = "), 0);
    EXPECT_EQ(dataErrors().size(), 1);
}

TEST(DataStore, Sorts) {
    Articles store;
    // The three added rows have neither key, reference nor price, which shows where nulls are
    // sorted: last when descending, first when ascending.
    store.row(store.insertRow()).set("art_desc", "Ñandú").set("estart_pk", 2);
    store.row(store.insertRow()).set("art_desc", "nube").set("estart_pk", 2);
    store.row(store.insertRow()).set("art_desc", "Ocre").set("estart_pk", 2);
    store.selectRow(1, true);
    store.setRow(2);
    // "#4" is the fourth column, art_pvp, and a column without a letter sorts ascending. The order
    // ignores case and puts Ñ between N and O.
    const struct { const char *sort, *order; } cases[] = {
        {"art_desc A", "CAFÉ CON LECHE | CAMISETA | CINTURÓN | GORRA | nube | Ñandú | Ocre"},
        {"estart_pk D, art_desc", "GORRA | nube | Ñandú | Ocre | CAFÉ CON LECHE | CAMISETA | CINTURÓN"},
        {"#4 D", "CINTURÓN | CAMISETA | GORRA | CAFÉ CON LECHE | nube | Ñandú | Ocre"},          // equal ones stay in their order
        {"long(art_ref) desc", "GORRA | CAFÉ CON LECHE | CINTURÓN | CAMISETA | nube | Ñandú | Ocre"},
        {"both a", "nube | Ñandú | Ocre | CAFÉ CON LECHE | GORRA | CAMISETA | CINTURÓN"},
    };
    for (const auto &c : cases) {
        EXPECT_TRUE(store.setSort(c.sort));
        EXPECT_EQ(rows(store, {"art_desc"}), c.order) << c.sort;
        // The selection and the current row belong to the articles, not to the row numbers, and
        // have to move with them.
        EXPECT_EQ(store.item(store.nextSelected(0), "art_desc"), Value("CAMISETA"));
        EXPECT_EQ(store.item(store.currentRow(), "art_desc"), Value("CINTURÓN"));
    }
    EXPECT_FALSE(store.setSort("no_such_column A"));
    EXPECT_EQ(dataErrors().size(), 1);
    // The refused sort leaves the order of the last case, "both a", which begins with nube.
    EXPECT_EQ(store.item(1, "art_desc"), Value("nube"));
}

TEST(DataStore, SortKeysAreInSpanishOrder) {
    const QString letters = QStringLiteral(u"aábBnNñÑoOóüÜzZ 09.,-'ªº_");
    QCollator spanish(QLocale(QLocale::Spanish, QLocale::Spain));
    auto &random = *QRandomGenerator::global();
    const auto text = [&] {
        // Texts of one to five characters: the loop runs once more than the number drawn, from 0
        // to 4.
        QString t;
        for (int i = random.bounded(5); i >= 0; --i) t += letters[random.bounded(int(letters.size()))];
        return t;
    };
    for (int i = 0; i < 20000; ++i) {
        const QString a = text();
        const QString b = text();
        const auto keyOfA = SpanishKey::of(a);
        const auto keyOfB = SpanishKey::of(b);
        ASSERT_TRUE(keyOfA && keyOfB);
        const int expected = spanish.compare(a, b);
        // Comparing in both directions also covers ties: where the collator finds two texts equal,
        // neither key may be less than the other.
        ASSERT_EQ(*keyOfA < *keyOfB, expected < 0) << a.toStdString() << " and " << b.toStdString();
        ASSERT_EQ(*keyOfB < *keyOfA, expected > 0) << a.toStdString() << " and " << b.toStdString();
    }
    // Text outside the letters that the key can express gets no key at all, rather than one in a
    // wrong place.
    EXPECT_FALSE(SpanishKey::of("日本"));
}

TEST(DataStore, RowsComeGoAndMove) {
    Articles store;
    EXPECT_EQ(store.currentRow(), 1);
    EXPECT_EQ(store.insertRow(1), 1);
    EXPECT_EQ(store.currentRow(), 2);            // still the first article
    EXPECT_TRUE(store.deleteRow(1));
    store.setRow(4);
    store.deleteRow(4);
    // The current row was the last and is gone, so the new last one takes its place.
    EXPECT_EQ(store.currentRow(), 3);
    EXPECT_EQ(rows(store, {"art_pk"}), "1 | 2 | 3");
    // The deleted buffer keeps rows in the order of deletion, including the first, which was never
    // stored.
    EXPECT_EQ(rows(store, {"art_pk"}, Buffer::Deleted), "- | 4");
    EXPECT_FALSE(store.deleteRow(9));

    Articles other;
    // The range ends at the last row, 3, so two rows are copied. They go in before row 2 of the
    // other store, as new rows to be inserted on its next update.
    EXPECT_EQ(store.copyRows(2, 9, other, 2), 2);
    EXPECT_EQ(rows(other, {"art_pk"}), "1 | 2 | 3 | 2 | 3 | 4");
    EXPECT_EQ(other.status(2), RowStatus::NewChanged);
    EXPECT_EQ(other.status(4), RowStatus::Clean);

    DataStore swapped;
    swapped.create("table(column=(type=char(20) name=art_desc) column=(type=long name=art_pk))");
    other.copyRows(1, 1, swapped, 0, DataStore::By::Name);
    EXPECT_EQ(rows(swapped, {"art_pk", "art_desc"}), "1 CAMISETA");
    // By default columns are matched by position: art_pk 2 becomes the text and art_ref 00002 the
    // number. A target row past the end appends.
    other.copyRows(2, 2, swapped, 99);
    EXPECT_EQ(rows(swapped, {"art_pk", "art_desc"}), "1 CAMISETA | 2 2");      // art_ref "00002" stands second
    // Fields are separated by tabs and filled by position. A surplus field is dropped, a missing
    // one is left null, and both kinds of line ending are taken.
    EXPECT_EQ(swapped.importText("a\t1\tsurplus\r\nb\n"), 2);
    EXPECT_EQ(rows(swapped, {"art_pk", "art_desc"}), "1 CAMISETA | 2 2 | 1 a | - b");
}

TEST(DataStore, AttributesByPath) {
    Articles store, untouched;
    // The attribute is an expression worked out for the row asked about: article 4 has state 2 and
    // gives 255, article 1 gives 0.
    EXPECT_TRUE(store.set("art_desc.color", "if(estart_pk = 2, 255, 0)"));
    const int desc = store.layout().objectNumber("art_desc");
    EXPECT_EQ(store.look(desc, Look::Color, 4), Value(255));
    EXPECT_EQ(store.look(desc, Look::Color, 1), Value(0));
    // Paths ignore case, and a text with quotes and tildes must come back as it was set, without
    // being read as an expression or an escape.
    const struct { const char *path; Value value; } cases[] = {
        {"ART_DESC.Visible", 0}, {"art_desc.tag", "it's ~t 'x'"}, {"art_desc.x", 7}, {"DataWindow.Color", 255}};
    for (const auto &[path, value] : cases) {
        EXPECT_TRUE(store.set(path, value)) << path;
        EXPECT_EQ(store.get(path), value) << path;
    }
    EXPECT_EQ(untouched.get("art_desc.visible"), Value(1));      // another store over the same kind of layout
    EXPECT_FALSE(store.set("nobody.text", "a shop's receipt need not have it"));
}

TEST(DataStore, ShowsFieldsThroughTheirFormats) {
    DataStore store;
    EXPECT_EQ(store.create(R"srd(table(column=(type=decimal(2) name=d) column=(type=long name=l) column=(type=char(9) name=t)
        column=(type=date name=day))
        column(name=d) column(name=l) column(name=t editmask.mask="######") column(name=day format="yyyy")
        compute(name=half width=100 expression="d / 2"))srd"), "");
    store.row(store.insertRow()).set("d", 12).set("l", 1234).set("t", "00061").set("day", QDate(2026, 12, 31));
    const auto shown = [&](const char *name) { return store.shown(store.layout().objectNumber(name), 1); };
    // Without a format of its own a column follows its type: two decimals for decimal(2), no
    // thousands separator for long. The digit mask must not strip the leading zeros of a text.
    EXPECT_EQ(shown("d"), "12,00");
    EXPECT_EQ(shown("l"), "1234");
    EXPECT_EQ(shown("t"), "00061");
    EXPECT_EQ(shown("day"), "2026");
    EXPECT_EQ(shown("half"), "6");
    // [GENERAL] stands for the column's usual form, and what follows it is added.
    store.set("d.format", "[GENERAL] €");
    EXPECT_EQ(shown("d"), "12,00 €");
    store.row(1).set("d", null).set("t", null);
    EXPECT_EQ(shown("d") + shown("t") + shown("half"), "");
}

TEST(DataStore, DropDownListsShowWhatTheyStandFor) {
    DataStore store;
    // The values are pairs of shown text and stored code, with a tab inside a pair and a slash
    // between pairs. For the other list the child store translates datacolumn into displaycolumn.
    EXPECT_EQ(store.create(R"srd(table(retrieve="SELECT art_pk, famart_pk, estart_pk FROM articulos ORDER BY art_pk"
         column=(name=estart_pk type=long values="ALTA	1/BAJA	2"))
        column(name=famart_pk dddw.name=dddw_familias dddw.datacolumn=famart_pk dddw.displaycolumn=famart_desc)
        column(name=estart_pk))srd"), "");
    store.retrieve();
    const int family = store.layout().objectNumber("famart_pk");
    const int state = store.layout().objectNumber("estart_pk");
    EXPECT_EQ(store.shown(family, 1), "ROPA");
    EXPECT_EQ(store.shown(state, 4), "BAJA");
    EXPECT_TRUE(store.hasChild("famart_pk"));
    // A reference to the list's own store, so that an edit there shows in the parent without
    // another retrieve.
    DataStore &families = store.child("famart_pk");
    families.setItem(families.find("famart_pk = 3"), "famart_desc", "BAR Y CAFÉ");
    EXPECT_EQ(store.shown(family, 3), "BAR Y CAFÉ");
    store.row(1).set("famart_pk", 99);
    // A code that the list lacks is shown as it is, not as blank.
    EXPECT_EQ(store.shown(family, 1), "99");
    EXPECT_FALSE(store.hasChild("art_pk"));
    // Asking for the child of a column without a list gives an empty store, so the call needs no
    // check beforehand.
    EXPECT_EQ(store.child("art_pk").rowCount(), 0);
}

TEST(DataStore, CompositesRetrieveTheirReports) {
    sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, cli_pk, cli_alm) VALUES (5, 1, 2, 1)");
    sqlca.exec("INSERT INTO ventas_det (ven_pk, venca_alm, vendet_pk, art_pk, vendet_cant) VALUES (5, 1, 1, 1, 2), (5, 1, 2, 3, 1)");
    sqlca.exec("INSERT INTO caja_det (cajad_pk, cajac_pk, cajac_alm, ven_pk, venca_alm) VALUES (2, 1, 1, 5, 1)");
    DataStore store;
    EXPECT_EQ(store.create(R"srd(datawindow(processing=5)
        table(arguments=(("pl_venta", string), ("pl_almacen", string)))
        report(name=dw_1 dataobject=dw_ticket_cab)
        report(name=dw_2 dataobject=dw_ticket_cuerpo))srd"), "");
    EXPECT_EQ(store.retrieve({"99", "1"}), 0);   // no such sale: callers print on more than 0
    // The composite passes its arguments on to both reports; 1 tells that there is something to
    // print, not how many lines the sale has.
    EXPECT_EQ(store.retrieve({"5", "1"}), 1);
    EXPECT_EQ(store.child("dw_2").rowCount(), 2);
    EXPECT_EQ(store.report(store.layout().objectNumber("dw_2")), &store.child("dw_2"));
    EXPECT_TRUE(store.set("dw_1.visible", 0));
    // Another layout can be put into a report by its path, and the child store then answers with
    // the new name.
    EXPECT_TRUE(store.set("dw_1.dataobject", "dw_pie"));
    EXPECT_EQ(store.child("dw_1").layoutName(), "dw_pie");
}

TEST(DataStore, GroupsBreakAgainstTheRowBefore) {
    DataStore store;
    EXPECT_EQ(store.create(R"srd(table(column=(type=long name=a) column=(type=long name=b))
        group(level=1 by=("a")) group(level=2 by=("b"))
        compute(name=of_a band=trailer.1 expression="sum(b for group 1)")
        compute(name=of_b band=trailer.2 expression="count(a for group 2)"))srd"), "");
    store.importText("1\t1\n1\t2\n2\t2\n2\t2\n1\t5\n");          // 1 comes back: a group of its own
    // Rows 2 and 3 both have 2 in b, yet of_b starts anew at row 3, because a break of the outer
    // group breaks the inner one too. Row 5 has the 1 of the first rows in a, but is not added to
    // their sum of 3.
    EXPECT_EQ(rows(store, {"of_a", "of_b"}), "3 1 | 3 1 | 4 2 | 4 2 | 5 1");
    store.setItem(1, "a", 2);
    // Row 1 now differs from row 2 in a, so the first group splits and its sum of 3 becomes 1 and
    // 2.
    EXPECT_EQ(rows(store, {"of_a", "of_b"}), "1 1 | 2 1 | 4 2 | 4 2 | 5 1");
}

TEST(DataStore, ABrokenLayoutLeavesTheStoreAsItWas) {
    Articles store;
    // Sort, filter and statement are checked before anything is replaced, so the four rows remain.
    // An unknown layout name given to setLayout(), by contrast, empties the store.
    for (const char *part : {"sort=\"no_such A\"", "filter=\"art_pk >\"", "retrieve=\"SELECT no_such FROM articulos\""})
        EXPECT_NE(store.create(QString("table(column=(name=art_pk type=long) %1)").arg(part)), "") << part;
    EXPECT_EQ(store.rowCount(), 4);
    EXPECT_FALSE(store.setLayout("no_such_layout"));
    EXPECT_EQ(store.rowCount(), 0);
    // Takes the errors provoked above off the list.
    dataErrors();
}

TEST(DataStore, SavesAWorksheet) {
    DataStore store;
    store.create(R"srd(table(column=(type=char(20) name=t) column=(type=decimal(2) name=d) column=(type=date name=day))
        column(name=t label="Name"))srd");
    store.row(store.insertRow()).set("t", "R&D <ñ>").set("d", "12.5").set("day", QDate(2026, 12, 31));
    const QTemporaryDir folder;
    ASSERT_TRUE(saveWorksheet(store, folder.filePath("rows.xlsx")));
    QFile file(folder.filePath("rows.xlsx"));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QByteArray all = file.readAll();
    // The text can be searched in the raw bytes of the file. The heading comes from the column's
    // label and stands before the rows, and markup characters are escaped.
    EXPECT_LT(all.indexOf(">Name<"), all.indexOf("R&amp;D &lt;ñ&gt;"));
    // A date is written as a count of days, 46387 for 31/12/2026, and the second style makes it
    // show as a date.
    EXPECT_TRUE(all.contains("<c s=\"0\"><v>12.5</v></c><c s=\"1\"><v>46387</v></c>"));
    EXPECT_FALSE(saveWorksheet(store, folder.filePath("no such folder/rows.xlsx")));
}
