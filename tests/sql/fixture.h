/*
 * Gives each test a fresh table of two goods, two connections to it and a list of the errors told,
 * which is filled by a handler that all connections share.
 */
#pragma once
#include "testing/database.h"
#include "sql/connection.h"
#include <gtest/gtest.h>

/// Two tills on one small table.
class Sql : public testing::Test {
protected:
    Sql() {
        // Set before connecting, so that a failure to connect is recorded, too. It refers to this
        // fixture, so the destructor has to remove it.
        Connection::onError = [this](const Connection &, const SqlError &error) { errors.append(error); };
        till.connect(testDatabase());
        other.connect(testDatabase());
        till.exec("CREATE OR REPLACE TABLE goods (goods_pk INT PRIMARY KEY, name VARCHAR(20), price DECIMAL(12,3),"
                  " stock INT NOT NULL DEFAULT 0)");
        till.exec("INSERT INTO goods (goods_pk, name, price, stock) VALUES (1, 'Pan', 0.9, 10), (2, 'Leche', 1.25, 10)");
    }
    ~Sql() override {
        till.exec("DROP TABLE goods");
        Connection::onError = nullptr;
    }
    /// Codes of the errors that were told since the last call.
    QList<int> told() {
        QList<int> codes;
        for (const SqlError &error : std::exchange(errors, {})) codes.append(error.code);
        return codes;
    }
    // Asks through the other connection, so the answer is what the server holds.
    QString stored(const QString &what) { return other.value("SELECT group_concat(" + what + " ORDER BY goods_pk) FROM goods").text(); }
    static QString idOf(Connection &connection) { return connection.value("SELECT connection_id()").text(); }

    Connection till, other;
    QList<SqlError> errors;
};
