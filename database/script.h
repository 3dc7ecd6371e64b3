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
