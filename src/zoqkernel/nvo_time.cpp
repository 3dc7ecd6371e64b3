#include "zoqkernel/nvo_time.h"
#include "sql/connection.h"
#include "values/dates.h"
#include "zoqkernel/nvo_descriptor.h"

Service<nvo_time> nvotime;

QDateTime nvo_time::f_now_dt() {
    const QDateTime server = on(30) ? sqlca.value("SELECT now()").dateTime() : QDateTime();
    if (server.isValid()) return server;
    const QDateTime here = QDateTime::currentDateTime();
    return here.addMSecs(-here.time().msec());
}
QDate nvo_time::f_today() { return f_now_dt().date(); }
QDate nvo_time::f_date_primeromes() { return firstOfMonth(f_today()); }
