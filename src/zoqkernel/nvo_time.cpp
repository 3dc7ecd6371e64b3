/*
 * Supplies the clock for stored rows and some date arithmetic beside it. Today, the time and the
 * first of the month all go through f_now_dt(), so each call may ask the server anew; the other
 * methods work on their arguments alone.
 */
#include "zoqkernel/nvo_time.h"
#include "sql/connection.h"
#include "values/dates.h"
#include "zoqkernel/nvo_descriptor.h"

Service<nvo_time> nvotime;

QDateTime nvo_time::f_now_dt() {
    // When the setting is off or the server gives no valid time, this terminal's clock serves, cut
    // to whole seconds: 10:15:30.750 becomes 10:15:30.
    const QDateTime server = on(HORA_DEL_SERVIDOR) ? sqlca.value("SELECT now()").dateTime() : QDateTime();
    if (server.isValid()) return server;
    const QDateTime here = QDateTime::currentDateTime();
    return here.addMSecs(-here.time().msec());
}
// Whoever needs date and time together must take f_now_dt() once: two separate calls may fall on
// either side of midnight.
QDate nvo_time::f_today() { return f_now_dt().date(); }
QTime nvo_time::f_now() { return f_now_dt().time(); }

QDate nvo_time::f_date_primeromes() { return firstOfMonth(f_today()); }
QDate nvo_time::f_date_fin_mes(long pl_mes, long pl_ano) { return lastOfMonth(QDate(int(pl_ano), int(pl_mes), 1)); }

QDate nvo_time::uof_relative_date(QDate arg_fecha, long arg_numero, const QString &arg_tipo) {
    const QString tipo = arg_tipo.toUpper();
    if (tipo == "D") return arg_fecha.addDays(arg_numero);
    if (tipo == "M") return monthsLater(arg_fecha, int(arg_numero));
    if (tipo == "Y") return monthsLater(arg_fecha, int(arg_numero * 12));
    // An unknown kind gives a valid date, so isValid() doesn't reveal it.
    return QDate(1900, 1, 1);
}

QDateTime nvo_time::f_relativedatetime(const QDateTime &pdt_ahora, long pl_segundos) {
    // 01:30 plus 3600 seconds is thus 02:30 on every night of the year; the next line makes the
    // result local again.
    const QDateTime later = QDateTime(pdt_ahora.date(), pdt_ahora.time(), Qt::UTC).addSecs(pl_segundos); // in UTC, which has no summer time
    return QDateTime(later.date(), later.time());
}
