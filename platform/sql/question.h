#pragma once
#include <QStringList>
#include <functional>

// Statements that users type. They run on a connection of their own, with ConnectionData::readOnly, where they can't write, lock or leave
// anything, and end after a minute at the latest. Their errors are told to the user, not to the log.

/// The word with which a typed statement would do more than read, "INTO" or "get_lock", or one of the tables and databases that it may not
/// see; "" when it may run.
QString forbiddenIn(const QString &statement, const QStringList &unseen = {});

/// Called when an answer takes longer than a second, with a test whether it has come by now. False stops the statement.
extern std::function<bool(const std::function<bool()> &answered)> whileAsking;

/// Reasons why a typed statement has no answer, in SqlError::code.
enum Unanswered : int {
    Unfinished = 1065, NotUnderstood = 1064, NoSuchField = 1054, FieldOfSeveralTables = 1052, NoSuchTable = 1146,
    GivenUp = 1317, TooLong = 1969, TooBigOnDisk = 1114, TooManyRows = 1104, NoServer = 2002, ServerGone = 2006, ServerLost = 2013
};
constexpr long mostAnswers = 1048575;            ///< limit of rows for a typed statement: a spreadsheet holds no more
