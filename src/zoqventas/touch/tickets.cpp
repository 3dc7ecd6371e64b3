#include "zoqventas/touch/w_ventas_tactil.h"
#include "system/files.h"
#include "values/mask.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqventas/nvo_ventas.h"

// The tickets that wait, at the tables and at the bar, and the last sales.

void w_ventas_tactil::f_nuevo(long mesa) {
    cabecera = {.tactil = true, .mesa = mesa};
    lineas.reset();
    pedido.reset();
    elegida = 0;
    uo_2.setVisible(false);
    ultimo = {};
    refrescado.invalidate();
    uo_1.ll_operacion = uo_numerico::Ninguna;
    uo_1.f_set_modo(0);
    f_tarifa(il_tarifa_inicial);
    f_mostrar();
}

bool w_ventas_tactil::f_aparcar_ticket() { return ib_ultimas || f_cocina(); }

/// Shows the ticket at hand again where another screen has changed or closed it. What is being typed for it goes first.
void w_ventas_tactil::f_refrescar() {
    if (!cabecera.aparcada() || uo_1.ll_operacion != uo_numerico::Ninguna || !uo_1.f_get_valor().isEmpty()) return;
    const long ticket = cabecera.il_temporal, mesa = cabecera.mesa;
    long ultima = 0;
    if (sqlca.select("SELECT MAX(ventemp_pk) FROM ventas_det_temp WHERE ven_pk2 = ?", ticket).into(ultima) != SqlDone
        || ultima == cabecera.il_ultima_linea) return;
    const Row linea = lineas.row(elegida);
    const long art_pk = linea["art_pk"].toLong();
    const Decimal precio = linea["preciodto"].orZero();
    const Mensaje aviso = f_cargar_comanda(ticket);
    if (aviso == VENTA_YA_CERRADA) f_nuevo(mesa);
    if (aviso) return;
    refrescado.start();
    if (!f_es(elegida, art_pk, precio)) elegida = f_linea(art_pk, precio);
    f_mostrar();
}

void w_ventas_tactil::f_cargar_venta(long pl_ticket) {
    Mensaje aviso;
    f_nuevo();
    if (ib_ultimas) venta->f_cargar_venta({pl_ticket, gi_almacen}, cabecera, lineas, Cargar::Ver);
    else aviso = f_cargar_comanda(pl_ticket);    // another screen may have been quicker
    f_mostrar();
    if (aviso) showWarning(aviso);
}

void w_ventas_tactil::f_muestra_tickets(Lista cuales) {
    if (!f_aparcar_ticket()) return;
    const bool ultimas = ib_ultimas = cuales == Lista::Ultimos;
    il_tickets = 0;
    ids_tickets.setLayout(ultimas ? "dw_resumen_hechas" : "dw_resumen_apartadas");
    showAll(!ultimas, {&p_ultimas, &p_cambiar, &p_aparcar});
    showAll(ultimas, {&p_bloc, &p_reabrir, &p_reimprimir});
    enableAll(!ultimas, {&p_6, &p_2, &p_1});
    f_repartir();
    f_nuevo();
    if (ultimas && ids_tickets.rowCount() > 0) f_cargar_venta(ids_tickets.item(1, "ticket").toLong());
}

// ---- Buttons of tickets

void w_ventas_tactil::f_listar() {
    ids_tickets.retrieve(ib_ultimas ? QList<Value> {gi_almacen} : QList<Value> {});
    if (ib_ultimas) il_tickets = (std::max(ids_tickets.find(QString("ticket = %1").arg(cabecera.consulta)), 1L) - 1) / Tickets * Tickets;
    else f_repartir_tickets();
    f_botones_tickets();
}

/// Gives open tickets their buttons. A ticket stays on its button, which stays empty until the next time once it is closed, so that no
/// finger meets another table's. The ticket at hand always has one.
void w_ventas_tactil::f_repartir_tickets() {
    QList<long> abiertos, sin_boton;
    for (const Row ticket : ids_tickets) abiertos << ticket["ticket"].toLong();
    for (long ticket : abiertos)
        if (!en_botones.contains(ticket)) sin_boton.insert(ticket == cabecera.il_temporal ? 0 : sin_boton.size(), ticket);
    for (long &boton : en_botones) {
        if (boton) boton = abiertos.contains(boton) ? boton : 0;
        else if (!sin_boton.isEmpty()) boton = sin_boton.takeFirst();
    }
    if (sin_boton.contains(cabecera.il_temporal)) en_botones[il_turno++ % Tickets] = cabecera.il_temporal;
}

void w_ventas_tactil::f_botones_tickets() {
    int vistos = 0;
    for (int n = 0; n < Tickets; ++n) {
        const long fila = ib_ultimas ? il_tickets + n + 1 : ids_tickets.find(QString("ticket = %1").arg(en_botones[n]));
        Mando &boton = *tickets[n];
        boton.setVisible(fila > 0 && fila <= ids_tickets.rowCount());
        if (!boton.visible()) continue;
        ++vistos;
        const Row ticket = ids_tickets.row(fila);
        const bool elegido = ticket["ticket"] == (ib_ultimas ? cabecera.consulta : cabecera.il_temporal);
        const QString foto = elegido ? "recursos\\ticketn.gif" : "recursos\\ticket.gif";
        boton.setFile(fileExists(foto) ? foto : QString(""));
        const QString cabeza = ib_ultimas ? shown(ticket["hora"], "hh:mm") : f_lugar(ticket["mesa"].toLong());
        boton.setText(ticket["ticket"].text() + (boton.file().isEmpty() ? '\n' : ' ') + cabeza + '\n'
                      + shown(ticket["importe"], "###,##0.00") + " €");
        boton.change({.color = elegido ? 16777215 : 0,
                      .background = elegido ? rgb(33, 43, 54) : 16777215});
    }
    tickets.back()->setVisible(ids_tickets.rowCount() > vistos);
}

void w_ventas_tactil::f_ticket(int boton) {
    if (ib_ultimas && boton == Tickets) {
        il_tickets = il_tickets + Tickets < ids_tickets.rowCount() ? il_tickets + Tickets : 0;
        return f_cargar_venta(ids_tickets.item(il_tickets + 1, "ticket").toLong());
    }
    long ticket = 0;
    if (ib_ultimas) ticket = ids_tickets.item(il_tickets + boton + 1, "ticket").toLong();
    else ticket = boton < Tickets ? en_botones[boton] : ask("w_tickets_aparcados").number();
    if (ticket && ticket != cabecera.il_temporal && f_aparcar_ticket()) f_cargar_venta(ticket);
}

// ---- Tables

/// The open ticket of a place; 0 while there is none, and for what is served nowhere.
long w_ventas_tactil::f_ticket_de(long mesa) {
    if (!mesa) return 0;
    return sqlca.value("SELECT ven_pk2 FROM ventas_temp WHERE vente_mesa = ? AND caja_pk IS NULL ORDER BY ven_pk2 LIMIT 1", mesa).toLong();
}

void w_ventas_tactil::f_mesa() {
    const long mesa = ask("w_salon").number();
    if (mesa == 0) return;                       // closed without choosing one
    if (ib_ultimas) f_muestra_tickets(Lista::Abiertos);
    if (en_curso() && cabecera.mesa == 0 && !f_ticket_de(mesa)) { // a table takes over what was ordered before anybody said where it goes
        if (!f_anotar([=, this] { if (!f_ticket_de(mesa)) cabecera.mesa = mesa; })) return;
        if (cabecera.mesa == mesa) return;       // otherwise another screen has just begun one there
    }
    const Decimal en_la_barra = en_curso() && cabecera.mesa == 0 ? cabecera.total : Decimal(null);       // and waits there
    if (!f_aparcar_ticket()) return;
    const long ticket = f_ticket_de(mesa);
    ticket ? f_cargar_venta(ticket) : f_nuevo(mesa);
    if (!en_la_barra.isNull()) f_aviso({15821, "En la barra: %1"}, shown(en_la_barra, "###,##0.00") + " €");
}

// ---- Stored sales

void w_ventas_tactil::f_reimprimir() {
    if (!cabecera.consultada()) return;
    if (const Mensaje aviso = venta->f_reimprimir({cabecera.consulta, gi_almacen})) showWarning(aviso);
}

void w_ventas_tactil::f_reabrir() {
    const long ven_pk = cabecera.consulta;
    if (ven_pk < 1) return;
    const str_guardada ticket = venta->f_reabrir_venta(ven_pk, cabecera.visto);
    if (ticket.aviso) showWarning(ticket.aviso);
    if (!ticket) return f_cargar_venta(ven_pk);  // as it is now
    invo_log.f_add_log(QString("Reabro Ticket [%1] --> [%2]").arg(ven_pk).arg(ticket.ven_pk));
    f_muestra_tickets(Lista::Abiertos);
    f_cargar_venta(ticket.ven_pk);
}
