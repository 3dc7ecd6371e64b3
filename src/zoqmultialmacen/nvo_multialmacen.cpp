/*
 * Carries requests and answers between shops as rows of reservas, and moves the stock when a
 * request is accepted. Each row is addressed to the warehouse in reserva_hasta. f_siguiente()
 * picks the next one for this shop, f_hay_reserva() shows it, and f_responder_reserva() replaces a
 * request with an answer to the shop that wrote it. The key in mostrada decides whose turn is
 * next.
 */
#include "zoqmultialmacen/nvo_multialmacen.h"
#include "windows/window.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/session.h"
#include "zoqkernel/venta_guardada.h"
#include "zoqmultileng/nvo_multileng.h"

Service<nvo_multialmacen> reserva;

bool nvo_multialmacen::f_hacer_reserva(const QString &ps_referencia, long pl_talla_pk, long pl_cantidad, long pl_hasta,
                                       str_reserva::Estado estado) {
    const long clave = indices->f_get_pk("reservas");
    return clave > 0 && sqlca.exec("INSERT INTO reservas (reserva_pk, reserva_alm, reserva_ref, reserva_art, reserva_cant, reserva_desde,"
                                   " reserva_hasta, reserva_estado)"
                                   " VALUES (?, ?, ?, ?, ?, ?, ?, ?)", clave, gi_almacen, ps_referencia, pl_talla_pk, pl_cantidad,
                                   gi_almacen, pl_hasta, estado) == SqlDone;
}

QString nvo_multialmacen::f_nombre_almacen(long pl_alm_pk) {
    return sqlca.value("SELECT IFNULL(alm_nombre, '--') FROM almacenes WHERE alm_pk = ?", pl_alm_pk);
}

bool nvo_multialmacen::f_siguiente(str_reserva &peticion) {
    if (ib_sincronizando) return false;          // during an exchange other shops wait for their turn, and nobody waits for an answer
    // The size number belongs to the shop that would give the goods: the receiver of a request,
    // but the writer of an answer. The first sort term is 0 for keys after the one shown last and
    // 1 for the others, so the messages go round: with 3, 5 and 8 waiting from one shop and 5
    // shown last, 8 comes next, and after it 3.
    return sqlca.select("SELECT reserva_pk, reserva_alm, reserva_ref, reserva_cant, reserva_estado, reserva_art,"
                        " if(reserva_estado = ?, reserva_hasta, reserva_alm), art_desc"
                        " FROM reservas LEFT JOIN tallas ON talla_pk = reserva_art AND talla_alm = if(reserva_estado = ?, reserva_hasta,"
                        " reserva_alm) LEFT JOIN articulos USING (art_pk) WHERE reserva_hasta = ?"
                        " ORDER BY (reserva_pk, reserva_alm) <= (?, ?), reserva_pk, reserva_alm LIMIT 1", str_reserva::Pedida,
                        str_reserva::Pedida, gi_almacen, mostrada.pk, mostrada.alm)
        .into(peticion.clave.pk, peticion.clave.alm, peticion.referencia, peticion.cantidad, peticion.estado, peticion.talla.pk,
              peticion.talla.alm, peticion.descripcion) == SqlDone;
}

QString nvo_multialmacen::f_titular(const str_reserva &peticion) {
    static constexpr Mensaje titulares[] = {{11563, "Petición de reserva de %1"}, {11564, "%1 ha aceptado la reserva"},
                                            {11565, "%1 ha rechazado la reserva"}};
    // States count from 1 and the array from 0. A state outside 1 to 3 takes the nearest headline,
    // so 7 reads as a refusal.
    return idioma->f_get_item(titulares[std::clamp(peticion.estado, 1L, 3L) - 1], {f_nombre_almacen(peticion.clave.alm)});
}

QString nvo_multialmacen::f_que_hay() {
    str_reserva peticion;
    // Leaves mostrada alone: a mere look doesn't cost the message its turn.
    return f_siguiente(peticion) ? f_titular(peticion) : "";
}

bool nvo_multialmacen::f_hay_reserva() {
    str_reserva peticion;
    if (!f_siguiente(peticion)) return false;
    // Set before the window opens, so that a message which stays in the table goes behind the
    // others next time.
    mostrada = peticion.clave;
    ask("w_emergente", peticion);
    return true;
}

bool nvo_multialmacen::f_borrar_reserva(const str_reserva &peticion) {
    // A DELETE that finds no row succeeds as well; only the row count tells who really took the
    // message away.
    return sqlca.exec("DELETE FROM reservas WHERE reserva_pk = ? AND reserva_alm = ?", peticion.clave.pk, peticion.clave.alm) == SqlDone
        && sqlca.rows() > 0;
}

/// Moves goods from this warehouse to another, whose row of the same size and colour may have another number, or be missing.
static bool ceder(const ShopKey &talla, const Decimal &cantidad, long almacen) {
    const long articulo = gnvo_articulos->f_dame_art_pk(talla);
    nvo_stock stock;
    Decimal queda;
    stock.f_bloquear({articulo});
    const long alli = gnvo_articulos->f_crear_tallas({.art_pk = articulo, .tipta_pk = gnvo_articulos->f_get_tipta_pk(talla),
                                                      .color_pk = gnvo_articulos->f_get_color_pk(talla), .talla_alm = almacen});
    // The same quantity leaves here and arrives there: 3 pieces are -3 and then +3. If the first
    // movement fails, the second isn't tried.
    return stock.f_stock_tallas(talla, -cantidad, queda) > 0 && stock.f_stock_tallas({alli, almacen}, cantidad, queda) > 0;
}

Mensaje nvo_multialmacen::f_responder_reserva(const str_reserva &peticion, str_reserva::Estado respuesta) {
    constexpr int sin_guardar = numeroDe(176, "No se han guardado los datos.");
    return motivo(sqlca.save([&] {
        // Taking the request away comes first, since it decides who answers: whoever finds no row
        // stops here, before goods move or a second answer is written.
        if (!f_borrar_reserva(peticion)) return 0;
        const long quien = peticion.clave.alm;
        if (respuesta == str_reserva::Aceptada && !ceder(peticion.talla, peticion.cantidad, quien)) return STOCK_INCOMPLETO;
        return f_hacer_reserva(peticion.referencia, peticion.talla.pk, peticion.cantidad.toLong(), quien, respuesta)
            ? 0 : sin_guardar;
    }), sin_guardar);
}
