#pragma once
#include "sql/connection.h"
#include "system/programs.h"

/// Runs database/load or database/change, which pass SQL on to the client of the database server.
inline Ended runScript(const QString &script, const QString &what, const ConnectionData &to,
                       QList<std::pair<QString, QString>> environment = {}) {
    QStringList arguments {what, "--user=" + to.user, to.server.contains('/') ? "--socket=" + to.server : "--host=" + to.server};
    if (to.port) arguments << QString("--port=%1").arg(to.port);
    environment << std::pair {QString("MYSQL_PWD"), to.password};
    const int seconds = 3600;                    // an index on the sales of many years takes its time
    return runProgram(QString(PROJECT_FOLDER) + "/database/" + script, arguments << to.database, environment, seconds);
}

/// Why a script has failed: what the server said last, and how to give the shop's account a right that it lacks.
inline QString reason(const Ended &script, Connection &server, const QString &database) {
    const QString error = script.errors.trimmed().section('\n', -1);
    if (!error.contains("ERROR 1142")) return error;
    const QString account = server.value("SELECT concat('''', replace(current_user(), '@', '''@'''), '''')").text();
    return error + QString("\nAn administrator of the database server allows it with: GRANT ALL ON `%1`.* TO %2").arg(database, account);
}
