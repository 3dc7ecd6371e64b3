#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QDateTime>

/// The date and time that rows are stored with: the database server's when setting HORA_DEL_SERVIDOR is on, so that all tills share one
/// clock, otherwise this terminal's. What only counts days and months works without it: values/dates.h.
class nvo_time : public nvo_raiz {
public:
    QDateTime f_now_dt();                        ///< to the second
    QDate f_today();
    QTime f_now();

    QDate f_date_primeromes();                   ///< the first of this month
    QDate f_date_fin_mes(long pl_mes, long pl_ano);
    /// Some days "D", months "M" or years "Y" on, or back. A day that the month lacks becomes the 1st of the month after.
    QDate uof_relative_date(QDate arg_fecha, long arg_numero, const QString &arg_tipo);
    QDateTime f_relativedatetime(const QDateTime &pdt_ahora, long pl_segundos);
};
extern Service<nvo_time> nvotime;
