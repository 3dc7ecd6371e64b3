/*
 * Checks that a Seen remembers what its query gave when it was made, and that unchanged() compares
 * this with what the query gives now. Only what the query asks for counts, and a Seen without a
 * query stays unchanged. The second test does this inside a save that has to wait for another
 * one's lock.
 */
#include "fixture.h"
#include "sql/seen.h"
#include <barrier>

TEST_F(Sql, WhatAUserHasSeenIsUnchangedUntilSomebodyChangesIt) {
    const Seen nothing, name("SELECT name, price FROM goods WHERE goods_pk = ?", {1}),
        missing("SELECT name FROM goods WHERE goods_pk = 3", {});
    const auto changed = [&] { return QList<bool> {!nothing.unchanged(), !name.unchanged(), !missing.unchanged()}; };
    EXPECT_EQ(changed(), QList<bool>({false, false, false}));
    other.exec("UPDATE goods SET stock = 3");
    EXPECT_EQ(changed(), QList<bool>({false, false, false})) << "nobody asked for the stock";
    other.exec("INSERT INTO goods (goods_pk, name) VALUES (3, NULL)");
    other.exec("UPDATE goods SET price = NULL");
    EXPECT_EQ(changed(), QList<bool>({false, true, true}));
    const Seen unknown("SELECT price FROM goods ORDER BY goods_pk", {});
    EXPECT_TRUE(unknown.unchanged()) << "null is no change";
    other.exec("DELETE FROM goods WHERE goods_pk = 3");
    // The remaining prices are all null as before, so the missing row alone makes the difference.
    EXPECT_FALSE(unknown.unchanged());
}

TEST_F(Sql, WhatWasWrittenWhileTheSaveWaitedIsAChange) {
    till.exec("CREATE OR REPLACE TABLE parts (part_pk INT PRIMARY KEY, goods_pk INT)");
    till.exec("INSERT INTO parts VALUES (1, 1)");
    const Seen bread("SELECT name, (SELECT count(*) FROM parts WHERE parts.goods_pk = goods.goods_pk) FROM goods WHERE goods_pk = 1", {});
    const Value saving = sqlca.value("SELECT connection_id()");
    std::barrier locked(2);
    std::thread neighbour([&] {
        other.save([&] {
            other.exec("UPDATE goods SET stock = 5 WHERE goods_pk = 1");
            locked.arrive_and_wait();
            // Waits until the connection of sqlca is itself blocked by the lock on row 1, so that
            // the new part is written during the wait and not before it.
            while (till.value("SELECT count(*) FROM information_schema.innodb_trx WHERE trx_state = 'LOCK WAIT'"
                              " AND trx_mysql_thread_id = ?", saving) == 0)
                std::this_thread::sleep_for(std::chrono::milliseconds(200));     // asked without a pause the server repeats its answer
            other.exec("INSERT INTO parts VALUES (2, 1)");
        });
    });
    locked.arrive_and_wait();
    sqlca.save([&] {
        // This plain read fixes the snapshot of the transaction at one part. unchanged() must
        // still notice the second part, which is committed while it waits for the goods row.
        EXPECT_EQ(sqlca.value("SELECT count(*) FROM parts"), 1);
        EXPECT_FALSE(bread.unchanged());
        neighbour.join();
        till.exec("SET innodb_lock_wait_timeout = 1");
        EXPECT_EQ(till.exec("UPDATE parts SET goods_pk = 2"), SqlDone) << "a subselect locks nothing";
    });
    till.exec("DROP TABLE parts");
}
