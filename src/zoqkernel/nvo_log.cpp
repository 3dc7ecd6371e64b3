/*
 * Stores journal entries, prints them when the setting asks for it, and deletes old ones by date.
 * Storing and printing don't depend on each other: when no key is to be had or the statement is
 * refused, the paper is still printed, and the result speaks only of the table.
 */
#include "zoqkernel/nvo_log.h"
#include "printing/printer.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"

bool nvo_log::f_add_log(const QString &ps_log) {
    const long pk = indices->f_get_pk("log");
    const QDateTime now = nvotime->f_now_dt();
    const bool stored = pk > 0 && sqlca.exec("INSERT INTO log (log_pk, log_fecha, log_hora, log_texto) VALUES (?, ?, ?, ?)",
                                             pk, now.date(), now.time(), ps_log) == SqlDone;
    if (on(REGISTRO_EN_PAPEL) && !lsi_camaras.isEmpty()) {
        // The same store serves each entry; without the reset the earlier ones would be printed
        // again.
        idw_imprimir.reset();
        idw_imprimir.row(idw_imprimir.insertRow()).set("texto", ps_log);
        print(idw_imprimir, {.printer = lsi_camaras});
    }
    return stored;
}

bool nvo_log::f_borrar_log(QDate pd_fecha) {
    return sqlca.exec("DELETE FROM log WHERE log_fecha <= ?", pd_fecha) == SqlDone;
}
