#pragma once
#include "sql/connection.h"

/// A column of a statement, as the server describes it.
struct ResultColumn {
    enum Type : char { Whole, Decimal, Real, Text, Bytes, Date, Time, DateTime } type = Text;
    QString name;                                ///< its name in the statement
    QString table, field;                        ///< where it is stored, by their own names; "" for a value that is worked out
    int length = 0;                              ///< characters at most
    int places = 0;                              ///< decimals
    bool key = false;                            ///< belongs to the primary key of its table
};

/// One value as it came from the server.
struct Cell {
    bool null = true;
    /// Whole: the number. Date 20261231, Time 235959, DateTime 20261231235959; a date of noughts is null.
    qint64 number = 0;
    /// Text (UTF-8), Bytes, and the digits of Decimal and Real: "-12.50". They stay until the next row.
    const char *text = nullptr;
    qsizetype length = 0;
};

/// The rows of a SELECT, one after the other, straight from the server's answer.
///     Cursor rows(sqlca, "SELECT art_pk, art_desc FROM articulos WHERE famart_pk = ?", {family});
///     while (rows.next()) list.append(rows.value(1));
///     if (rows.failed()) ...
/// While rows are being read the connection takes no other statement.
class Cursor {
public:
    Cursor(Connection &connection, const QString &statement, const QList<Value> &values = {});
    ~Cursor();                                   ///< rows left unread are dropped
    Cursor(const Cursor &) = delete;

    bool next();                                 ///< false at the end and after an error
    bool failed() const;                         ///< connection.error() tells why
    const QList<ResultColumn> &columns() const;
    const Cell &operator[](int column) const { return cells[column]; }
    Value value(int column) const;

private:
    struct Inside;
    std::unique_ptr<Inside> in;
    const Cell *cells = nullptr;
};
