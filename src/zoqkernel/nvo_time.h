#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QDateTime>

/// The date and time that rows are stored with: the database server's when setting 30 is on, so that all tills share one clock, otherwise
/// this terminal's. What only counts days and months works without it: values/dates.h.
class nvo_time : public nvo_raiz {
public:
    QDateTime f_now_dt();                        ///< to the second
    QDate f_today();
    QDate f_date_primeromes();                   ///< the first of this month
};
extern Service<nvo_time> nvotime;
