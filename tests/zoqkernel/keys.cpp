/*
 * Checks how nvo_indices hands out primary keys. The table indices has a row per table with its
 * next free key; f_get_pk reserves a block from there, moves the counter behind it and returns the
 * first key, giveKeys does this for the new rows of a list, and f_init_indices puts counters right
 * that have fallen behind. A counter stays advanced when the caller's save is rolled back, so keys
 * can have gaps.
 */
#include "datawindow/datastore.h"
#include "shop.h"
#include "zoqkernel/nvo_indices.h"
#include <set>
#include <thread>

static long counter(const QString &table) { return sqlca.value("SELECT indi_pk FROM indices WHERE indi_tabla = ?", table).toLong(); }

TEST(Keys, FollowEachOtherAndPassOverThoseInUse) {
    // The search moves on by whole blocks. In the last case 120 to 122 contains 122, 123 to 125
    // contains 124 and 126 to 128 contains 126, so 129 to 131 is taken and the counter goes to
    // 132, although 127 to 129 would have been free too.
    struct Case { std::vector<long> used; long counter, wanted, first, next; } cases[] = {
        {{},                 120, 1, 120, 121},
        {{120, 121},         120, 1, 122, 123},
        {{120, 121, 300},    120, 1, 122, 123},  // a single row far ahead doesn't move the counter there
        {{122},              120, 5, 125, 130},  // all of a block are free, not only its first
        {{122, 124, 126},    120, 3, 129, 132},
    };
    for (const Case &c : cases) {
        sqlca.exec("DELETE FROM color");
        for (long key : c.used) sqlca.exec("INSERT INTO color (color_pk) VALUES (?)", key);
        sqlca.exec("UPDATE indices SET indi_pk = ? WHERE indi_tabla = 'color'", c.counter);
        EXPECT_EQ(indices->f_get_pk("color", c.wanted), c.first);
        EXPECT_EQ(counter("color"), c.next);
    }
}

TEST(Keys, OfATableWithoutCounterAreRefused) {
    // No key is -1, so a caller can tell a refusal from a key and has to do so before storing a
    // row.
    EXPECT_EQ(indices->f_get_pk("descriptores"), -1);
    EXPECT_EQ(indices->f_get_pk("color; DROP TABLE color"), -1);
}

TEST(Keys, CommitNobodysWork) {
    const long next = counter("color");
    const Saved saved = sqlca.save([&] {
        // The key is taken inside the transaction that is about to be rolled back. If the counter
        // went back with the row, another till that had taken a key meanwhile could see its own
        // handed out again.
        sqlca.exec("INSERT INTO color (color_pk, color_desc) VALUES (?, 'ROJO')", indices->f_get_pk("color"));
        return 1;                                // and refuses
    });
    EXPECT_FALSE(saved);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM color WHERE color_desc = 'ROJO'").toLong(), 0);
    EXPECT_EQ(counter("color"), next + 1);       // which leaves a gap
}

TEST(Keys, TakenByTillsAtTheSameTimeAreDifferent) {
    static constexpr int tills = 4, each = 500;
    std::vector<long> taken[tills];
    std::vector<std::thread> threads;
    // Each thread has its own nvo_indices and fills its own vector, so the test needs no lock; the
    // vectors are read after the join.
    for (auto &mine : taken) threads.emplace_back([&mine] {
        nvo_indices own;
        for (int i = 0; i < each; ++i) mine.push_back(own.f_get_pk("ventas_cab", 2));
    });
    for (auto &thread : threads) thread.join();
    std::set<long> keys;
    // A block of two is its first key and the one after it, so blocks that overlap show up as
    // well: 4 tills × 500 blocks × 2 must give 4000 different keys.
    for (auto &mine : taken) for (long first : mine) { keys.insert(first); keys.insert(first + 1); }
    EXPECT_EQ(keys.size(), size_t(tills * each * 2));
    // The count alone would miss a single failure, since -1 and the 0 after it are two different
    // numbers too.
    EXPECT_FALSE(keys.contains(-1));
}

TEST(Keys, AreGivenToNewRowsThatHoldSomething) {
    DataStore colours;
    // The key has another name in the list than in the table, so giveKeys can't rely on the name
    // of the list's column.
    colours.createFromStatement("SELECT color_pk AS numero, color_desc FROM color ORDER BY color_pk");
    colours.retrieve();
    const long stored = colours.rowCount();
    const long next = counter("color");
    colours.row(colours.insertRow()).set("color_desc", "ROJO");
    colours.insertRow();                         // untouched: update() leaves it out
    colours.row(colours.insertRow()).set("color_desc", "VERDE");
    colours.setFilter("isnull(color_desc) or color_desc <> 'VERDE'");            // update() writes hidden rows too
    ASSERT_TRUE(indices->giveKeys(colours));
    // The filter hides VERDE but not the untouched row, which is still the second behind the
    // stored ones. It gets no key, so VERDE has next + 1 and not next + 2.
    EXPECT_TRUE(colours.item(stored + 2, "numero").isNull());
    EXPECT_TRUE(colours.update());
    EXPECT_EQ(sqlca.value("SELECT color_desc FROM color WHERE color_pk = ?", next).text(), "ROJO");
    EXPECT_EQ(sqlca.value("SELECT color_desc FROM color WHERE color_pk = ?", next + 1).text(), "VERDE");
}

TEST(Keys, CountersAreSetBehindTheHighestKeyOnceTheUserAgrees) {
    sqlca.exec("UPDATE indices SET indi_pk = 12 WHERE indi_tabla = 'color'");
    sqlca.exec("INSERT INTO color (color_pk) VALUES (57)");
    // The counter 12 lies behind the stored key 57, so 57 + 1 is proposed. Button 2 declines and
    // changes nothing; button 1 further down accepts.
    answerMessage(2, "color (color_pk) Valor anterior: 12 --> Valor nuevo: 58");
    indices->f_init_indices();
    EXPECT_EQ(counter("color"), 12);
    answerMessage(1);
    indices->f_init_indices();
    EXPECT_EQ(counter("color"), 58);
}
