/*
 * Shows a row for each argument name of a report and, when pb_1 is clicked, hands the typed texts
 * on through ue_dw1, with dates rewritten on the way.
 */
#include "zoqgenerainformes/uo_arg.h"
#include "values/dates.h"

/// A typed value for the database: dates in the user's way, "31/12/2026", become those that it knows.
static QString valor(const QString &escrito) {
    // "31/12/2026" goes out as "2026/12/31"; a text that is no date goes out as typed.
    const QDate fecha = toDate(escrito);
    return fecha.isValid() ? fecha.toString("yyyy/MM/dd") : escrito;
}

uo_arg::uo_arg(Container &donde, const Face &face) : uo_valores(donde, face) {
    st_11.change({.text = "Argumentos", .tag = "I:10925#"});
    f_carga_arg({});
    pb_1.clicked = [this] {
        QStringList valores;
        for (const QString &escrito : f_textos()) valores += valor(escrito);
        ue_dw1(valores);
    };
}

void uo_arg::f_carga_arg(const QStringList &nombres) {
    for (int i = 0; i < 10; ++i) {
        // Past the end of the list value() gives an empty name, which hides the row. The empty
        // list from the constructor hides all ten.
        const QString nombre = nombres.value(i);
        if (!nombre.isEmpty()) st[i].setText(nombre);
        showAll(!nombre.isEmpty(), {&st[i], &sle[i]});
    }
}
