#pragma once
#include <QStringList>
#include <functional>

// Statements that users type run on a connection of their own, with ConnectionData::readOnly. There they write, lock and leave nothing, end
// after a minute at the latest, and their errors are told to the user, not to the log.

/// The word with which a statement would do more than ask, "INTO" or "get_lock", or one of the tables and databases that it may not see; ""
/// when it only reads.
QString forbiddenIn(const QString &statement, const QStringList &unseen = {});

/// Runs when an answer takes longer than a second, with a test whether it has come by now. False gives the statement up.
extern std::function<bool(const std::function<bool()> &answered)> whileAsking;

/// Why there is no answer, in SqlError::code.
enum Unanswered : int {
    Unfinished = 1065, NotUnderstood = 1064, NoSuchField = 1054, FieldOfSeveralTables = 1052, NoSuchTable = 1146,
    GivenUp = 1317, TooLong = 1969, TooBigOnDisk = 1114, TooManyRows = 1104, NoServer = 2002, ServerGone = 2006, ServerLost = 2013
};
constexpr long mostAnswers = 1048575;            ///< rows that such a statement may give: a spreadsheet holds no more
