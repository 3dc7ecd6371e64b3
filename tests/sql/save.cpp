/*
 * Exercises Connection::save, which makes the statements of a callable stand or fall together, on
 * a goods table whose two rows begin with a stock of 10. A work that returns nothing or 0 is kept,
 * another number refuses it. After a deadlock, a lock timeout or a lost connection the work runs
 * again, so whatever it does outside the database can happen more than once. Where the moment of
 * the break matters, a Wire between client and server tears the line, and a second connection then
 * checks what the server really holds.
 */
#include "fixture.h"
#include "wire.h"
#include "sql/waiting.h"
#include <QScopedValueRollback>
#include <barrier>
#include <errmsg.h>
#include <mysqld_error.h>

TEST_F(Sql, ASaveKeepsAllOrNothing) {
    EXPECT_TRUE(till.save([&] {
        till.exec("UPDATE goods SET stock = stock - 1 WHERE goods_pk = 1");
        EXPECT_TRUE(till.saving() && Connection::anySaving() && !other.saving());
        // stored() has to look from outside the till's transaction here: the first row is already
        // 9 inside it, but nobody else may see that before the commit.
        EXPECT_EQ(stored("stock"), "10,10");
        till.exec("UPDATE goods SET stock = stock - 1 WHERE goods_pk = 2");
    }));
    EXPECT_EQ(stored("stock"), "9,9");
    EXPECT_FALSE(Connection::anySaving());

    const Saved refused = till.save([&] { till.exec("DELETE FROM goods"); return 424; });
    EXPECT_EQ(refused.outcome, Saved::Refused);
    EXPECT_EQ(refused.why, 424);
    EXPECT_EQ(stored("stock"), "9,9");
    EXPECT_EQ(told(), QList<int>());
}

TEST_F(Sql, OneFailedStatementFailsTheSave) {
    const Saved saved = till.save([&] {
        till.exec("UPDATE goods SET stock = 0");
        till.exec("INSERT INTO goods (goods_pk) VALUES (1)");        // exists, and nobody looks at the result
        // This statement is valid, yet it fails because an earlier one in the same save did. The
        // error kept is still the cause, and it is told once although two statements failed.
        EXPECT_EQ(till.exec("UPDATE goods SET stock = 1"), SqlFailed);
        EXPECT_EQ(till.error().code, ER_DUP_ENTRY);
    });
    EXPECT_EQ(saved.outcome, Saved::Failed);
    EXPECT_EQ(saved.error.code, ER_DUP_ENTRY);
    EXPECT_EQ(told(), QList<int>{ER_DUP_ENTRY});
    EXPECT_EQ(stored("stock"), "10,10");
    EXPECT_EQ(till.exec("UPDATE goods SET stock = 2"), SqlDone);     // afterwards each statement stands for itself again
    EXPECT_EQ(stored("stock"), "2,2");
}

TEST_F(Sql, ASaveInsideASaveIsPartOfIt) {
    const auto sell = [&](int reason) { return till.save([&] { till.exec("UPDATE goods SET stock = stock - 1"); return reason; }); };
    EXPECT_TRUE(till.save([&] { sell(0); sell(0); }));
    EXPECT_EQ(stored("stock"), "8,8");

    Saved saved = till.save([&] { sell(0); EXPECT_EQ(sell(378).why, 378); });        // refused inside, ignored outside
    EXPECT_EQ(saved.outcome, Saved::Refused);
    EXPECT_EQ(saved.why, 378);
    // An inner save that reports success is no promise: its changes are stored only if the
    // outermost save is kept, and here the 5 undoes them.
    saved = till.save([&] { EXPECT_TRUE(sell(0)); return 5; });
    EXPECT_EQ(saved.why, 5);
    EXPECT_EQ(stored("stock"), "8,8");
}

TEST_F(Sql, OnlyTheFirstReasonIsTheReason) {
    Saved saved = till.save([&] { return till.exec("INSERT INTO goods (goods_pk) VALUES (1)") == SqlDone ? 0 : 424; });
    EXPECT_EQ(saved.outcome, Saved::Failed);
    EXPECT_EQ(saved.why, 0) << "the work has only seen that something was wrong";
    // The inner refusal makes the inner result false, so the outer work answers 424, but 247 came
    // first and stays.
    saved = till.save([&] { return till.save([] { return 247; }) ? 0 : 424; });
    EXPECT_EQ(saved.why, 247);
}

TEST_F(Sql, AnExceptionUndoesTheSaveAndGoesOn) {
    const auto broken = [&] { till.exec("DELETE FROM goods"); throw std::runtime_error("x"); };
    EXPECT_THROW(till.save(broken), std::runtime_error);
    // Catching the exception inside the outer work doesn't rescue the outer save: its inner part
    // is lost, so the whole counts as not kept.
    EXPECT_FALSE(till.save([&] { EXPECT_THROW(till.save(broken), std::runtime_error); }));
    EXPECT_EQ(stored("stock"), "10,10");
    EXPECT_FALSE(till.saving() || Connection::anySaving());
}

TEST_F(Sql, WhatWouldCommitASaveIsRefused) {
    for (const char *statement : {"TRUNCATE goods", "CREATE TABLE more (a INT)", "/* x */ alter table goods add x int", "COMMIT",
                                  "SET autocommit = 1"}) {
        EXPECT_FALSE(till.save([&] { till.exec("UPDATE goods SET stock = 0"); till.exec(statement); })) << statement;
        EXPECT_EQ(stored("stock"), "10,10") << statement;
    }
}

TEST_F(Sql, AfterADeadlockTheWorkRunsAgain) {
    std::barrier both(2);
    std::atomic<int> runs = 0;
    const auto move = [&](Connection &connection, int first, int second) {
        bool met = false;
        return connection.save([&] {
            ++runs;
            connection.exec("UPDATE goods SET stock = stock - 1 WHERE goods_pk = ?", first);
            // Both must hold their first row before either asks for its second, or there would be
            // no deadlock. The flag lives outside the work, so a second run skips the barrier,
            // where no partner would come any more.
            if (!std::exchange(met, true)) both.arrive_and_wait();
            connection.exec("UPDATE goods SET stock = stock - 1 WHERE goods_pk = ?", second);
        });
    };
    Saved across;
    std::thread neighbour([&] { across = move(other, 2, 1); });
    EXPECT_TRUE(move(till, 1, 2));
    neighbour.join();
    EXPECT_TRUE(across);
    // Two first runs and one repeat by the side that the server chose as the deadlock's victim.
    // The undone run leaves no trace, so each row goes from 10 to 8.
    EXPECT_EQ(runs, 3);
    EXPECT_EQ(stored("stock"), "8,8");
    EXPECT_EQ(told(), QList<int>());
}

TEST_F(Sql, ALockThatIsSoonFreeIsWaitedFor) {
    till.exec("SET SESSION innodb_lock_wait_timeout = 1");
    std::barrier locked(2);
    std::thread neighbour([&] {
        other.save([&] {
            other.exec("UPDATE goods SET stock = 5 WHERE goods_pk = 2");
            locked.arrive_and_wait();
            std::this_thread::sleep_for(std::chrono::milliseconds(1300));
        });
    });
    locked.arrive_and_wait();
    int runs = 0;
    EXPECT_TRUE(till.save([&] {
        ++runs;
        till.exec("UPDATE goods SET stock = stock - 1 WHERE goods_pk = 1");
        till.exec("UPDATE goods SET stock = stock - 1 WHERE goods_pk = 2");
    }));
    neighbour.join();
    // The neighbour holds row 2 for 1.3 seconds and the till waits for only 1, so the first run is
    // undone. Row 1 loses one piece, not two, and row 2 goes from the neighbour's 5 to 4.
    EXPECT_EQ(runs, 2);
    EXPECT_EQ(stored("stock"), "9,4");
}

TEST_F(Sql, ThoseWhoWaitForTheEndOfASaveHearOfEachTry) {
    QStringList heard;
    const auto listen = [&](const char *name) {
        till.afterSave([&heard, name](bool kept) { heard += name + QString(kept ? " kept" : " undone"); });
    };
    listen("alone");
    int runs = 0;
    till.save([&] {
        listen("a");
        till.save([&] { listen("b"); });
        if (++runs == 1) other.exec("KILL " + idOf(till));
        till.exec("UPDATE goods SET stock = 1");
    });
    till.save([&] { listen("c"); return 1; });
    // An undone try tells its listeners in reverse order, a kept one in the order they came. Those
    // of the first try are gone after it, and the second run registers its own.
    EXPECT_EQ(heard, (QStringList{"alone kept", "b undone", "a undone", "a kept", "b kept", "c undone"}));
}

TEST_F(Sql, ABrokenLineSavesOnceAtWhateverStage) {
    Wire wire(testDatabase().server.toUtf8());
    ConnectionData data = testDatabase();
    data.server = wire.path();
    int key = 10;
    for (const char *stage : {"START TRANSACTION", "INSERT", "UPDATE", "COMMIT"}) {
        for (const auto tear : {Wire::BeforeItArrives, Wire::BeforeTheAnswer}) {
            Connection far;
            ASSERT_TRUE(far.connect(data));
            wire.tearAt(stage, tear);
            ++key;
            const Saved saved = far.save([&] {
                // The inserted key is what lets a commit without an answer be judged, since the
                // same loss after an UPDATE alone ends as Unknown in the next test.
                far.exec("INSERT INTO goods (name, `GOODS_PK`) VALUES (lower('A (b), c'), ?)", key);
                far.exec("UPDATE goods SET stock = stock - 1 WHERE goods_pk = 1");
            });
            EXPECT_TRUE(saved) << stage << tear << saved.error.text.toStdString();
            EXPECT_TRUE(wire.torn()) << stage;
            // One piece is sold in each round: the first has key 11 and leaves 20 - 11 = 9, the
            // eighth has key 18 and leaves 2.
            EXPECT_EQ(other.value("SELECT stock FROM goods WHERE goods_pk = 1").toLong(), 20 - key) << stage << tear;
            EXPECT_EQ(other.value("SELECT count(*) FROM goods WHERE goods_pk = ?", key).toLong(), 1) << stage << tear;
        }
    }
    EXPECT_EQ(told(), QList<int>());
}

TEST_F(Sql, ACommitThatNobodyCanJudgeIsUnknown) {
    Wire wire(testDatabase().server.toUtf8());
    ConnectionData data = testDatabase();
    data.server = wire.path();
    // Declared after the wire and so destroyed before it, because the wire's destructor waits
    // until its clients have hung up.
    Connection far;
    far.connect(data);
    wire.tearAt("COMMIT", Wire::BeforeTheAnswer);
    EXPECT_EQ(far.save([&] { far.exec("UPDATE goods SET stock = stock - 1"); }).outcome, Saved::Unknown);
    EXPECT_TRUE(far.error().unsure);
    EXPECT_EQ(told(), QList<int>{CR_SERVER_LOST});
    EXPECT_EQ(stored("stock"), "9,9");
    EXPECT_TRUE(far.save([&] { far.exec("UPDATE goods SET stock = stock - 1"); }));
}

TEST_F(Sql, AServerThatStandsStillHoldsNobodyForGood) {
    const QScopedValueRollback<int> patience(serverPatience, 1000);
    Wire wire(testDatabase().server.toUtf8());
    ConnectionData data = testDatabase();
    data.server = wire.path();
    Connection far;
    far.connect(data);
    EXPECT_EQ(far.value("SELECT sleep(2.5)").toLong(), 0) << "a slow statement is no still server";
    wire.tearAt("COMMIT", Wire::Freeze);
    // The held COMMIT is still passed on when the freeze ends, perhaps after the client has given
    // that try up. The row may be there only once all the same.
    EXPECT_TRUE(far.save([&] { far.exec("INSERT INTO goods (goods_pk, name) VALUES (20, 'Agua')"); }));
    EXPECT_TRUE(wire.torn());
    EXPECT_EQ(stored("name"), "Pan,Leche,Agua");
    EXPECT_EQ(told(), QList<int>());
}
