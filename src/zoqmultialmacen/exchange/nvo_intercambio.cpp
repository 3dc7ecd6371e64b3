#include "zoqmultialmacen/exchange/nvo_intercambio.h"
#include "zoqarticulos/completar_tallas.h"
#include "zoqkernel/session.h"
#include "zoqmultialmacen/exchange/nvo_turno.h"
#include <QSet>

// ---- Times

/// Seconds that an exchange looks back beyond the beginning of the last one: what was just being saved then couldn't be seen yet, and in
/// autumn clocks go back by an hour.
static constexpr long margen = 3600;

/// A time, moved by some seconds. Times travel as texts: on the day when summer time begins a clock may show an hour that another country's
/// lacks.
static QString momento(Connection &bd, const QString &ps_momento, long segundos) {
    return bd.value("SELECT cast(? + INTERVAL ? SECOND AS char)", ps_momento, segundos).text();
}

/// Of all tables at once: over a slow line each question takes its time.
static void leerColumnas(str_lado &en) {
    Filas todas;
    Orden(en, "SELECT table_name, column_name, column_key = 'PRI' FROM information_schema.columns WHERE table_schema = database()"
              " ORDER BY table_name, ordinal_position").leer(todas);
    for (const auto &fila : todas) en.columnas[fila[0]] << fila.mid(1);
}

nvo_intercambio::nvo_intercambio(Connection &central, const QString &ps_inicio, const QString &ps_ultima)
    : centro {central}, tienda {sqlca}, ultima(ps_ultima) {
    for (str_lado *lado : {&centro, &tienda}) leerColumnas(*lado);
    // In whole seconds two clocks that agree may differ by one
    tienda.adelanto = sqlca.value("SELECT round(timestampdiff(MICROSECOND, ?, now(6)) / 1000000)",
                                  central.value("SELECT cast(now(6) AS char)")).toLong();
    centro.adelanto = -tienda.adelanto;
    centro.inicio = ps_inicio;
    tienda.inicio = momento(sqlca, ps_inicio, tienda.adelanto);

    // Shops that have exchanged before they made such notes have articles, and are up to date.
    QString reloj;
    sqlca.select("SELECT cast(alm_ult_actualiz AS char), cast(alm_parc_actualiz AS char), alm_perdidas_sn, alm_encargados_sn"
                 " FROM almacenes WHERE alm_pk = ?", gi_almacen).into(nota, reloj, atrasada, centro.toda_la_gente);
    const bool con_articulos = !sqlca.value("SELECT 1 FROM articulos LIMIT 1").isNull();
    ajena = nota.isEmpty() && con_articulos && ps_ultima == NUNCA;
    sin_nota = nota.isEmpty();
    if (sin_nota) nota = con_articulos ? ps_ultima : NUNCA;

    const QString desde = std::min(nota, ps_ultima);
    centro.desde = momento(central, desde, -margen);
    tienda.desde = momento(sqlca, desde, tienda.adelanto - margen);
    if (!reloj.isEmpty()) tienda.desde = std::min(tienda.desde, momento(sqlca, reloj, -margen)); // the clock may have been put right since
}

bool nvo_intercambio::f_empezar() {
    return f_adelantar() && f_contadores() && (!atrasada || (f_separar() && f_mirar_atras())) && f_separar_recuentos() && f_encargados();
}

bool nvo_intercambio::f_encargados() {
    const QString quienes = "SELECT usu_pk FROM usuarios JOIN usa_usuario_almacen USING (usu_pk) JOIN perm_perf USING (perf_pk)"
                            " JOIN permisos USING (per_pk) WHERE alm_pk = :aqui AND usu_activo = 1 AND usu_login <> '' AND usu_clave <> ''"
                            " AND per_nombre IN ('mant_man', 'sinc_sinc') GROUP BY usu_pk HAVING count(DISTINCT per_nombre) = 2";
    Filas alli, aqui;
    if (!Orden(centro, quienes).leer(alli) || !Orden(tienda, quienes).leer(aqui)) return false;
    sin_encargado = alli.isEmpty();
    if (!sin_encargado) return true;
    tienda.encargados += seguidos(aqui);
    // Tells the next exchange that the centre had named nobody: whoever is named one day finds here what was left as it was, however long
    // ago the centre has written it
    return sqlca.exec("UPDATE almacenes SET alm_encargados_sn = 1, alm_acceso = alm_acceso WHERE alm_pk = ?", gi_almacen) == SqlDone;
}

// ---- Statements

static Forma formaDe(const QString &tabla, const str_lado &de, const str_lado &a, const str_particular &p,
                     const QStringList &claves = {}) {
    Forma forma {tabla, {}, claves, {}};
    QSet<QString> conocidas;
    for (const auto &campo : a.columnas[tabla]) conocidas << campo[0];
    for (const auto &campo : de.columnas[tabla]) {
        const QString columna = campo[0];
        if (claves.contains(columna) || p.nunca.contains(columna) || !conocidas.contains(columna)) continue;
        if (claves.isEmpty() && campo[1] == 1) forma.claves << columna;
        else if (columna.endsWith("_acceso")) forma.acceso = columna;
        else if (p.solo.isEmpty() || p.solo.contains(columna)) forma.columnas << columna;
    }
    forma.columnas = forma.claves + forma.columnas;
    if (!forma.acceso.isEmpty()) forma.columnas << forma.acceso;
    return forma;
}

/// The SELECT that reads rows as they arrive on the other side.
static QString lectura(const Forma &forma, const str_particular &p) {
    QStringList columnas;
    for (const QString &columna : forma.columnas) {
        const auto calculada = std::ranges::find(p.como, columna, &std::pair<QString, QString>::first);
        const QString valor = calculada == p.como.end() ? columna : calculada->second;
        columnas << (columna == forma.acceso ? hora(valor) : valor);
    }
    return "SELECT " + columnas.join(", ") + " FROM " + forma.tabla + " WHERE :estas";
}

static void escribir(const str_lado &en, const Forma &forma, const str_particular &p, const Filas &filas) {
    QStringList cambios;
    QSet<QString> listas(p.conserva.begin(), p.conserva.end());
    for (const auto &[columna, valor] : p.mezcla) {
        if (forma.columnas.contains(columna)) cambios << columna + " = " + valor;
        listas << columna;
    }
    for (const QString &columna : forma.columnas)
        if (columna != forma.acceso && !listas.contains(columna)) cambios << QString("%1 = VALUES(%1)").arg(columna);
    if (!forma.acceso.isEmpty())
        cambios << QString("%1 = greatest(%1, VALUES(%1))").arg(forma.acceso); // so that nobody's later change looks older

    const qsizetype lote = 10000 / forma.columnas.size();
    for (qsizetype i = 0; i < filas.size(); i += lote) {
        const Filas tanda = filas.mid(i, lote);
        en.bd.run(QString("INSERT INTO %1 (%2) VALUES %3 ON DUPLICATE KEY UPDATE %4").arg(forma.tabla, forma.columnas.join(", "),
                  marcas(tanda.size(), forma.columnas.size()), cambios.join(", ")), seguidos(tanda));
    }
}

// ---- Stock

static const Forma articulo {"articulos", {}, {"art_pk"}, {}};

/// Locks articles in the order in which everybody does.
static void bloquear(const str_lado &en, const Filas &articulos) {
    Filas bloqueados;
    if (!articulos.isEmpty())
        Orden(en, "SELECT art_pk FROM articulos WHERE :estas ORDER BY art_pk FOR UPDATE", articulo, articulos).leer(bloqueados);
}

static void sumar(const str_lado &en, const Filas &articulos) {
    const QString sus_tallas = "FROM tallas WHERE tallas.art_pk = articulos.art_pk";
    if (!articulos.isEmpty() && porTallas(en.bd))
        Orden(en, "UPDATE articulos SET art_stock_actual = (SELECT ifnull(sum(talla_stock), 0) " + sus_tallas + " AND talla_activo_sn = 1),"
                  " art_acceso = art_acceso WHERE :estas AND EXISTS (SELECT * " + sus_tallas + ')', articulo, articulos).hacer();
}

bool nvo_intercambio::f_bajar_ventas_cab(const std::function<bool(int)> &pf_sigue) {
    return f_copiar({str_tabla::BAJA, "ventas_cab", {11789, 11790, 11791}, {.cuales = "venca_alm = :aqui"}}, pf_sigue);
}

bool nvo_intercambio::f_actualizar_stock() {
    for (const str_lado *lado : {&tienda, &centro}) {
        if (!porTallas(lado->bd)) continue;
        Filas distintos;
        if (!Orden(*lado, "SELECT art_pk FROM articulos JOIN (SELECT art_pk, sum(if(talla_activo_sn = 1, talla_stock, 0)) AS suma"
                          " FROM tallas WHERE art_pk IN (SELECT art_pk FROM tallas WHERE talla_acceso >= :desde) GROUP BY art_pk) AS tallas"
                          " USING (art_pk) WHERE art_stock_actual <> suma ORDER BY art_pk").leer(distintos)) return false;
        for (qsizetype i = 0; i < distintos.size(); i += 500) {
            const Filas tanda = distintos.mid(i, 500);
            if (!lado->bd.save([&] {
                bloquear(*lado, tanda);
                sumar(*lado, tanda);
            })) return false;
        }
    }
    return true;
}

// ---- Sales that were reopened

bool nvo_intercambio::f_olvidar_reabiertas() {
    const Forma ventas {"ventas_cab", {}, {"ven_pk", "venca_alm"}, {}}, avisos {"ventas_reabiertas", {}, {"reab_pk", "reab_alm"}, {}};
    Filas reabiertas;
    if (!Orden(tienda, "SELECT reab_pk, reab_alm, " + hora("reab_hora") + " FROM ventas_reabiertas").leer(reabiertas)) return false;
    if (reabiertas.isEmpty()) return true;
    QHash<QString, QString> cuando;
    for (const auto &reabierta : reabiertas) cuando[nombre(reabierta, ventas)] = reabierta.last().text();
    return centro.bd.save([&] {
        Filas anulables;                         // what the centre has invoiced or booked meanwhile stays; an unpaid ticket never was
        Orden(centro, "SELECT ven_pk, venca_alm, cast(venca_acceso AS char) FROM ventas_cab WHERE :estas AND ifnull(fracab_pk, 0) = 0"
                      " AND (ifnull(venca_sinc_conta, 0) = 0 OR (" + ticket_impagado + ")) FOR UPDATE", ventas, reabiertas).leer(anulables);
        if (atrasada)                            // paid anew, then lost
            anulables.removeIf([&](const QList<Value> &venta) { return venta.last().text() > cuando[nombre(venta, ventas)]; });
        anulables = claves(anulables, ventas);
        if (!anulables.isEmpty()) for (const char *tabla : {"caja_det", "ventas_det", "ventas_cab"})
            Orden(centro, QString("DELETE FROM %1 WHERE :estas").arg(tabla), ventas, anulables).hacer();
    }) && Orden(tienda, "DELETE FROM ventas_reabiertas WHERE :estas", avisos, reabiertas).hacer();
}

// ---- Copying

/// Rows of a table, on their way.
struct Envio { Forma forma; Filas filas; };

/// The rows that the other side gets in one save.
struct Lote {
    const str_particular &p;
    const Forma &cabecera;
    Filas filas;
    QList<Envio> lineas;                         // the rows that belong to them
    bool sube;

    void dejar(const Filas &quedan) {
        quitar(filas, cabecera, quedan);
        for (Envio &envio : lineas) quitar(envio.filas, cabecera, quedan);
    }

    /// Leaves out rows that have changed on the other side later. Of two changes in the same second the shop's counts.
    void dejarPosteriores(const str_lado &en) {
        QHash<QString, QString> llegan;
        for (const auto &fila : filas) llegan[nombre(fila, cabecera)] = fila.last().text();
        Filas posteriores;
        Orden(en, QString("SELECT %1, cast(%2 AS char) FROM %3 WHERE :estas FOR UPDATE")
              .arg(cabecera.claves.join(", "), cabecera.acceso, cabecera.tabla), cabecera, claves(filas, cabecera)).leer(posteriores);
        posteriores.removeIf([&](const QList<Value> &fila) {
            const QString llega = llegan[nombre(fila, cabecera)];
            const QString hay = fila.last().text();
            return hay < llega || (sube && hay == llega);
        });
        dejar(posteriores);
    }

    void recibir(const str_lado &en) {
        Filas articulos;
        if (p.stock) for (const auto &fila : filas) articulos << QList<Value> {fila[cabecera.columnas.indexOf("art_pk")]};
        bloquear(en, articulos);
        if (!p.salvo.isEmpty()) {
            Filas quedan;
            Orden(en, QString("SELECT %1 FROM %2 WHERE :estas AND (%3) FOR UPDATE")
                  .arg(cabecera.claves.join(", "), cabecera.tabla, p.salvo), cabecera, claves(filas, cabecera)).leer(quedan);
            dejar(quedan);
        }
        if (p.gana_ultimo && !filas.isEmpty()) dejarPosteriores(en);
        if (!p.solo.isEmpty() && !filas.isEmpty()) {
            Filas hay, faltan = filas;
            Orden(en, QString("SELECT %1 FROM %2 WHERE :estas FOR UPDATE").arg(cabecera.claves.join(", "), cabecera.tabla), cabecera,
                  claves(filas, cabecera)).leer(hay);
            quitar(faltan, cabecera, hay);
            dejar(faltan);
        }
        if (filas.isEmpty()) return;
        const Filas recibidas = claves(filas, cabecera);
        escribir(en, cabecera, p, filas);
        for (const Envio &envio : lineas) {
            Orden(en, QString("DELETE FROM %1 WHERE :estas AND (%2)").arg(envio.forma.tabla, p.cuales_lineas), cabecera, recibidas).hacer();
            escribir(en, envio.forma, p, envio.filas);
        }
        for (const QString &orden : p.alli) Orden(en, orden, cabecera, recibidas).hacer();
        sumar(en, articulos);
    }
};

/// Those rows that the shop doesn't have as they are. Photos are large: what came before an exchange broke off doesn't travel again.
static Filas queFaltan(const str_lado &tienda, const str_particular &p, const Forma &forma, const Filas &todas) {
    Filas faltan;
    for (qsizetype i = 0; i < todas.size(); i += 500) {
        Lote lote {p, forma, todas.mid(i, 500), {}, false};
        lote.dejarPosteriores(tienda);
        faltan += lote.filas;
    }
    return faltan;
}

static bool borrar(const str_lado &en, const Forma &forma, const Filas &sobran, const QString &retira = "") {
    const QString orden = retira.isEmpty() ? "DELETE FROM " + forma.tabla : "UPDATE " + forma.tabla + " SET " + retira;
    for (qsizetype i = 0; i < sobran.size(); i += 500)
        if (!Orden(en, orden + " WHERE :estas", forma, sobran.mid(i, 500)).hacer()) return false;
    return true;
}

/// Of several rows that are the same in these columns only the latest stays.
static bool dejarUna(const str_lado &en, const Forma &forma, const QStringList &lo_mismo) {
    Filas anteriores;
    return Orden(en, QString("SELECT %1 FROM (SELECT %1, row_number() OVER (PARTITION BY %2 ORDER BY %3 DESC, %1 DESC) AS lugar FROM %4)"
                             " AS ordenadas WHERE lugar > 1")
                         .arg(forma.claves.first(), lo_mismo.join(", "), forma.acceso, forma.tabla)).leer(anteriores)
        && borrar(en, forma, anteriores);
}

/// Whether both sides have the same in these columns, so that nothing has to travel.
static bool iguales(const str_lado &de, const str_lado &a, const QStringList &columnas, const QString &tabla, const QString &cuales) {
    const QString suma = QString("SELECT count(*), sum(crc32(concat_ws('|', ifnull(%1, '-')))) FROM %2 WHERE %3")
                             .arg(columnas.join(", '-'), ifnull("), tabla, cuales);
    Filas suma_de, suma_a;
    return Orden(de, suma).leer(suma_de) && Orden(a, suma).leer(suma_a)
        && suma_de[0][0] == suma_a[0][0] && suma_de[0][1].text() == suma_a[0][1].text();
}

/// Deletes on one side what the other one doesn't have any more, or takes it out of use.
static bool olvidar(const str_lado &de, const str_lado &a, const Forma &forma, const str_particular &p) {
    if (iguales(de, a, forma.claves, forma.tabla, p.sobran)) return true;
    const QString todas = QString("SELECT %1 FROM %2 WHERE ").arg(forma.claves.join(", "), forma.tabla) + p.sobran;
    Filas quedan, sobran;
    if (!Orden(de, todas).leer(quedan) || !Orden(a, todas).leer(sobran)) return false;
    quitar(sobran, forma, quedan);
    return borrar(a, forma, sobran, p.retira);
}

bool nvo_intercambio::f_copiar(const str_tabla &tabla, const std::function<bool(int)> &pf_sigue) {
    const str_particular &p = tabla.particular;
    const bool sube = tabla.sentido == str_tabla::SUBE;
    const str_lado &de = sube ? tienda : centro;
    const str_lado &a = sube ? centro : tienda;
    const Forma cabecera = formaDe(tabla.nombre, de, a, p);
    if (cabecera.claves.isEmpty()) return false;
    QList<Envio> lineas;
    for (const QString &de_lineas : p.lineas) lineas << Envio {formaDe(de_lineas, de, a, p, cabecera.claves), {}};
    if (cabecera.acceso.isEmpty() && p.sobran == "true" && iguales(de, a, cabecera.columnas, cabecera.tabla, p.cuales))
        return pf_sigue(100);
    // A clock that was ahead has left times that nobody could reach; those of a minute may be a matter of two clocks.
    if (p.gana_ultimo)
        for (const str_lado *lado : {&de, &a})
            if (!Orden(*lado, QString("UPDATE %1 SET %2 = now() WHERE (%3) AND %2 > now() + INTERVAL 1 MINUTE")
                       .arg(tabla.nombre, cabecera.acceso, p.cuales)).hacer()) return false;

    const QString nombres = cabecera.claves.join(", ");
    const bool con_hora = p.gana_ultimo && !sube && lineas.isEmpty();
    const QString columnas = con_hora ? nombres + ", " + hora(cabecera.acceso) : nombres;
    QString cambiadas = QString("SELECT %1 FROM %2 WHERE (%3) AND (%4 OR %5)").arg(columnas, tabla.nombre, p.cuales,
                                cabecera.acceso.isEmpty() ? "true" : cabecera.acceso + " >= :desde", p.siempre);
    for (const Envio &envio : lineas)
        if (!envio.forma.acceso.isEmpty())
            cambiadas += QString(" UNION SELECT %1 FROM %2 WHERE (%3) AND %4 >= :desde")
                .arg(nombres, envio.forma.tabla, p.cuales_lineas, envio.forma.acceso);
    Filas todas;
    if (!Orden(de, cambiadas + " ORDER BY " + nombres).leer(todas)) return false;
    const bool hay_cambios = !todas.isEmpty();
    if (con_hora) todas = queFaltan(a, p, cabecera, todas);

    for (qsizetype i = 0; i < todas.size(); i += p.lote) {
        const Filas tanda = todas.mid(i, p.lote);
        Filas filas;
        if (!Orden(de, lectura(cabecera, p) + " AND (" + p.cuales + ')', cabecera, tanda).leer(filas)) return false;
        if (!filas.isEmpty()) {
            const Filas halladas = claves(filas, cabecera);
            for (Envio &envio : lineas) {
                envio.filas.clear();
                if (!Orden(de, lectura(envio.forma, p) + " AND (" + p.cuales_lineas + ')', cabecera, halladas).leer(envio.filas))
                    return false;
            }
            if (!a.bd.save([&] { Lote {p, cabecera, filas, lineas, &a == &centro}.recibir(a); })) return false;
            if (!p.aqui.isEmpty() && !de.bd.save([&] { for (const QString &orden : p.aqui) Orden(de, orden, cabecera, halladas).hacer(); }))
                return false;
        }
        if (!pf_sigue(int(100 * std::min(i + p.lote, todas.size()) / todas.size()))) return false;
    }
    if (!p.lo_mismo.isEmpty() && hay_cambios && !dejarUna(a, cabecera, p.lo_mismo)) return false;
    if (p.documentos && !f_documentar()) return false;
    return p.sobran.isEmpty() || olvidar(de, a, cabecera, p);
}
