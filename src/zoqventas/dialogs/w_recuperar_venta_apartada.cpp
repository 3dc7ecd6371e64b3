/*
 * Lists the reserved sales above and the lines of the chosen one below, and ends with a key or
 * stays open after a cancellation. f_filtrar() builds the condition from the boxes and f_leer()
 * reads with it; f_leer() then chooses the first row through ue_accion. That handler keeps the
 * row's state in visto, loads its lines and decides whether it may be cancelled here.
 * f_anular_venta() relies on visto, so a row has to be chosen through ue_accion before it runs.
 */
#include "values/mask.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/imprimir_venta.h"

namespace {

/// The reserved sales of this warehouse on which something is left to pay. One is chosen with Enter or a double click, to be paid at the
/// counter: the answer is its ShopKey. Here it may also be cancelled.
/// Opened with a day, it begins with those that have waited since then, in whatever warehouse; others than this one's are only looked at.
class w_recuperar_venta_apartada : public w_raiz {
public:
    w_recuperar_venta_apartada();
    void open() override;
    bool f_filtrar();                            ///< false when nothing is left
    void f_return(long pl_fila);
    void f_anular_venta();

    StaticText    st_1 {*this, {.at = {50, 96, 360, 64}, .text = "Fecha desde:", .tag = "I:1000#"}};
    uo_mask_fecha em_1 {*this, {.at = {421, 84, 416, 92}, .size = -10, .tab = 20}};
    StaticText    st_2 {*this, {.at = {873, 96, 365, 64}, .text = "Fecha hasta:", .tag = "I:1001#"}};
    uo_mask_fecha em_2 {*this, {.at = {1248, 84, 416, 92}, .size = -10, .tab = 30}};
    StaticText    st_3 {*this, {.at = {1690, 96, 380, 64}, .text = "Del cliente:", .tag = "I:10999#"}};
    // The text for all customers is fetched from idioma while the members are built, so idioma has
    // to exist before this window is created.
    uvo_dropdown  uo_1 {*this, {.at = {2080, 84, 1035}, .tab = 40},
                        {"dw_listacliente", "cli_pk", "compute_1", idioma->getitem({11491, "Todos los clientes"})}};
    PictureButton pb_3 {*this, {.at = {3135, 64, 390, 128}, .text = "&Limpiar", .tag = "I:10354#", .tab = 50}};
    Aceptar       pb_2 {*this, {.at = {3538, 64, 416, 128}, .tab = 60}};
    Cancelar      pb_1 {*this, {.at = {3968, 64, 416, 128}, .tab = 70}};
    GroupBox      gb_1 {*this, {.at = {27, 0, 4393, 228}, .text = "Filtros", .tag = "I:10998#", .bold = true}};
    StaticText    st_4 {*this, {.at = {27, 256, 1600, 64}, .text = "Listado de ventas apartadas:", .tag = "I:11000#", .bold = true}};
    StaticText    st_5 {*this, {.at = {1640, 256, 1500, 64}, .text = "Enter o doble clic: cobrar la venta elegida", .tag = "I:14050#",
                                .align = Align::Right}};
    PictureButton pb_4 {*this, {.at = {3186, 240, 1234, 96}, .text = "ANULAR &VENTA APARTADA", .tag = "I:11001#", .bold = true, .tab = 80}};
    uvo_dw_padre  dw_1 {*this, {.at = {27, 348, 4393, 1480}, .tab = 10, .layout = "dw_listaventas_apartadas", .hscroll = true,
                                .vscroll = true},
                        {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    uvo_dw_padre  dw_2 {*this, {.at = {27, 1844, 4393, 640}, .layout = "dw_ventadetalle", .vscroll = true}};
private:
    // False when no sale was found; the lines below are emptied then.
    bool f_leer();
    // A sale of another warehouse can be looked at, but neither returned nor cancelled. Both
    // f_return() and f_anular_venta() ask this themselves and don't rely on pb_4 being disabled.
    bool f_de_aqui(long fila) const { return dw_1.item(fila, "venca_alm") == gi_almacen; }
    Where filtro;                                // the filter that was applied last
    Seen visto;                                  // the chosen sale
};

const Opens<w_recuperar_venta_apartada> opens {"w_recuperar_venta_apartada"};

w_recuperar_venta_apartada::w_recuperar_venta_apartada() {
    change({.width = 4475, .height = 2632, .title = "Buscar venta apartada", .tag = "I:11233#", .kind = Kind::Response});
    pb_1.clicked = [this] { leave(); };
    pb_2.clicked = [this] { f_filtrar(); };
    // Resets the boxes only. The list and filtro stay as they are until pb_2 is pressed.
    pb_3.clicked = [this] {
        uo_1.f_select_row(1);
        em_1.setText("");
        em_2.setDate(nvotime->f_today());
    };
    pb_4.clicked = [this] { f_anular_venta(); };
    // visto is taken before the lines are read, so a change that comes between the two makes it
    // differ and is noticed at cancelling.
    dw_1.ue_accion = [this](long fila) {
        visto = nvo_ventas::f_ver({dw_1.item(fila, "ven_pk").toLong(), dw_1.item(fila, "venca_alm").toLong()});
        dw_2.retrieve({dw_1.item(fila, "ven_pk"), dw_1.item(fila, "venca_alm")});
        pb_4.setEnabled(f_de_aqui(fila));
    };
    // A click outside the rows comes with 0, for which there is no sale to read.
    dw_1.clicked += [this](long fila) { if (fila > 0) dw_1.ue_accion(fila); };
    dw_1.doubleclicked += [this](long fila) { f_return(fila); };
    // With no row chosen nextSelected() gives 0, which f_return() turns away.
    dw_1.enter = [this] { f_return(dw_1.nextSelected(0)); return 1; };
}

void w_recuperar_venta_apartada::open() {
    w_raiz::open();
    venta->f_preparar_lineas(dw_2);
    // With a day, the first box stays empty and the second gets that day, which finds what was
    // sold on it or earlier. Without one the boxes show this month up to today.
    const QDate viejas = parameter().value().date();
    em_1.setDate(viejas.isValid() ? QDate() : nvotime->f_date_primeromes());
    em_2.setDate(viejas.isValid() ? viejas : nvotime->f_today());
    // Offers only customers who have a reserved sale, in whatever warehouse it was made.
    uo_1.f_init(Where().add("(cli_pk, cli_alm) IN (SELECT cli_pk, cli_alm FROM ventas_cab WHERE tipov_pk = ?)", APARTADA));
    // Without a day the first list is read with an empty filtro, so older reserved sales appear
    // too; the dates in the boxes count from the first f_filtrar() on.
    if (viejas.isValid() ? f_filtrar() : f_leer()) return;
    showNotice(falta({11308, "No hay ventas apartadas."}));
    leave();
}

bool w_recuperar_venta_apartada::f_leer() {
    // Works on a copy: filtro is used again at each reading and would otherwise collect the
    // warehouse condition over and over.
    Where condicion = filtro;
    if (!parameter()) condicion.add("venca_alm = ?", gi_almacen);
    // Less than 1 covers both an empty result and an error code. The lines below would otherwise
    // still be those of a sale that is no longer listed.
    if (dw_1.retrieve({}, condicion) < 1) {
        dw_2.reset();
        return false;
    }
    dw_1.f_select_row(1);
    // Called by hand, so that visto, the lines and pb_4 belong to row 1 from the start.
    dw_1.ue_accion(1);
    dw_1.setFocus();
    return true;
}

bool w_recuperar_venta_apartada::f_filtrar() {
    filtro = Where().given("venca_fecha >= ?", em_1.date()).given("venca_fecha <= ?", em_2.date());
    // A customer is known by number and warehouse together; the number alone could match somebody
    // else's sales.
    if (const long cliente = uo_1.f_get_row())
        filtro.add("ventas_cab.cli_pk = ? AND ventas_cab.cli_alm = ?", uo_1.ids.item(cliente, "cli_pk"), uo_1.ids.item(cliente, "cli_alm"));
    return f_leer();
}

void w_recuperar_venta_apartada::f_return(long pl_fila) {
    if (pl_fila < 1 || !f_de_aqui(pl_fila)) return;
    // gi_almacen can stand for the row's own warehouse because f_de_aqui() has just found them
    // equal.
    leave(ShopKey {dw_1.item(pl_fila, "ven_pk").toLong(), gi_almacen});
}

// Works out the refund, makes sure the sale is still as it was listed, asks, cancels, prints and
// reads the list again. Each return before f_anular_apartada() leaves the sale as it was.
void w_recuperar_venta_apartada::f_anular_venta() {
    const long fila = dw_1.nextSelected(0);
    if (fila < 1 || !f_de_aqui(fila)) return;
    const long ven_pk = dw_1.item(fila, "ven_pk").toLong();
    const Decimal reembolso = venta->f_reembolso(ven_pk);
    // Has to come right after the refund is read: a failed reading must not end up as an amount in
    // the question.
    if (const Mensaje sin_leer = falta({})) return showWarning(sin_leer);
    if (!visto.unchanged()) {                    // he would get back something else than the list says
        showWarning(VENTA_CAMBIADA);
        return void(f_leer());
    }
    // The first text already announces the voucher, so it is used only when there is money to
    // return and VALE_SIN_PREGUNTAR is on. With a refund of 0 the second one is shown.
    const int pregunta = reembolso > 0 && on(VALE_SIN_PREGUNTAR)
        ? numeroDe(11948, "¿ Desea realmente cancelar la venta apartada Nº %1~ndel cliente %2 ?~n~n[ NOTA:"
                          " Si elige SÍ se procederá a anular la venta,~ny se generará un vale por IMPORTE de %3 € ]")
        : numeroDe(14027, "¿ Desea realmente cancelar la venta apartada Nº %1~ndel cliente %2 ?~n~nSe le devuelven %3 €.");
    if (!confirmed(pregunta, {QString::number(ven_pk), dw_1.item(fila, "cliente"), shown(reembolso, "###,##0.00")})) return;
    // Three results: true for a voucher, false for money, and empty when the question was left
    // unanswered, which cancels nothing. With 50 to return and VALE_SIN_PREGUNTAR on it is true
    // without asking; with 0 to return it is false without asking.
    const auto vale = reembolso > 0 && !on(VALE_SIN_PREGUNTAR)
        ? answered({34, "Queda dinero a favor del cliente. ¿Desea darle un vale por ese importe?"}, {}, 33) : reembolso > 0;
    if (!vale) return;
    const str_guardada anulada = venta->f_anular_apartada(ven_pk, *vale, visto);
    // The warning and the success are tested apart, since a cancelled sale may still bring a
    // message.
    if (anulada.aviso) showWarning(anulada.aviso);
    // The refund goes out in one way only: 50 by voucher gives valeout 50 and cambio 0, 50 in
    // money gives valeout 0 and cambio 50.
    const Decimal en_vale = *vale ? reembolso : Decimal(0);
    if (anulada) f_imprimir_venta({.tipov_pk = DEVOLUCION, .cambio = reembolso - en_vale, .valeout = en_vale}, anulada);
    f_leer();
}

}
