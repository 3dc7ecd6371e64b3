#pragma once
#include "datawindow/pages.h"
#include <QByteArray>
#include <QStringList>

// The printers installed on this machine.

struct CupsPrinters { QStringList names; QString preset; };
CupsPrinters cupsPrinters();
Paper cupsPaper(const QString &printer);         ///< has no size when the printer doesn't tell

struct CupsJob {
    QString printer, name;
    QByteArray document;
    bool raw = false;                            ///< bytes in the printer's own language
    int copies = 1;
    bool grey = false;
    QSizeF paper;                                ///< size of a roll, which differs from job to job
};
/// Sends a job. "", or what was wrong.
QString cupsSend(const CupsJob &job);
