/*
 * Lets a customer be picked from a searchable list and an amount be typed, then answers with a
 * str_especial of kind Apuntar that carries both. The ticket comes in as the parameter and is
 * copied on opening. Touches, cursor moves and searches all end in f_anunciar(), which copies the
 * key of the selected row into cliente and says whose account it will be. f_aceptar() relies on
 * that key and doesn't look at the list again, so a new way of changing the selection has to call
 * f_anunciar() too.
 */
#include "values/mask.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqtactil/uo_teclado.h"
#include "zoqventas/nvo_cobro.h"
#include "zoqventas/touch/str_especial.h"

namespace {

/// Asks whose account a ticket goes to, and what the customer pays of it now.
class w_deuda_cliente_tactil : public w_raiz {
public:
    w_deuda_cliente_tactil() {
        change({.width = 3720, .height = 2560, .title = "Apunte de venta a cliente", .tag = "I:11633#", .kind = Kind::Response});
        dw_1.clicked += [this] { f_anunciar(); };
        dw_1.ue_accion = [this](long) { f_anunciar(); };
        em_2.changed = [this] { f_buscar(); };
        pb_3.clicked = [this] {
            em_2.setText("");
            em_2.setFocus();
        };
        f_enter(em_1, pb_1);
        pb_1.clicked = [this] { f_aceptar(); };
        pb_2.clicked = [this] { leave(); };
    }
    void open() override {
        w_raiz::open();
        // A parameter of another type gives a null pointer, and ticket keeps its defaults.
        if (const auto *elegido = parameter().as<str_venta>()) ticket = *elegido;
        cliente = ticket.cliente;
        sle_1.setValue(ticket.total);
        // What is typed includes earlier payments: after 10 paid before and 5 more now, 15 is
        // entered, not 5.
        if (ticket.cobrado() > 0)                // before it was reopened
            st_5.setText(idioma->getitem({15746, "Ya ha pagado %1 €. Escriba lo que paga en total."},
                                         shown(ticket.cobrado(), "###,##0.00")));
        dw_1.retrieve();
        // The rows must be there before the search. A customer's key has two parts, and both have
        // to match. f_anunciar() then takes cliente from the list again, so a customer that isn't
        // selected there is dropped.
        if (registrado(cliente)) dw_1.f_select_row(dw_1.find(QString("cli_pk = %1 and cli_alm = %2").arg(cliente.pk).arg(cliente.alm)));
        f_anunciar();
        em_2.setFocus();
    }

    StaticText      st_3 {*this, {.at = {40, 56, 400, 96}, .text = "Cliente:", .tag = "I:10366#", .size = -14}};
    SingleLineEdit  em_2 {*this, {.at = {440, 32, 1020, 144}, .size = -18, .bold = true, .limit = 60, .tab = 10}};
    PictureButton   pb_3 {*this, {.at = {1480, 32, 200, 144}, .focusable = false, .picture = "recursos\\borrar.gif"}};
    uvo_dw_padre    dw_1 {*this, {.at = {40, 200, 1640, 1360}, .tab = 20, .layout = "dw_listacliente_tactil", .vscroll = true},
                          {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true, .ib_ordenable = false}};
    StaticText      st_4 {*this, {.at = {1760, 200, 1900, 260}, .size = -14, .bold = true, .background = rgb(192, 220, 192),
                                  .align = Align::Centre, .border = Border::Box, .wrap = true}};
    StaticText      st_2 {*this, {.at = {1760, 560, 860, 96}, .text = "Importe del ticket:", .tag = "I:11051#", .size = -14}};
    uvo_editmask    sle_1 {*this, {.at = {2640, 520, 1020, 176}, .size = -24, .bold = true, .background = rgb(235, 238, 243),
                                   .readOnly = true, .mask = "###,###,##0.00", .kind = int(MaskKind::Decimal)}};
    StaticText      st_1 {*this, {.at = {1760, 780, 860, 96}, .text = "Pago parcial:", .tag = "I:10919#", .size = -14}};
    uvo_editmask    em_1 {*this, {.at = {2640, 740, 1020, 176}, .size = -24, .bold = true, .tab = 30, .mask = "###,###,##0.00",
                                  .kind = int(MaskKind::Decimal)}};
    StaticText      st_5 {*this, {.at = {1760, 940, 1900, 150}, .size = -11, .bold = true, .wrap = true}};
    Aceptar_tactil  pb_1 {*this, {.at = {2180, 1120, 700, 400}, .size = -12, .bold = true, .tab = 40}};
    Cancelar_tactil pb_2 {*this, {.at = {2960, 1120, 700, 400}, .size = -12, .bold = true, .tab = 50}};
    uo_teclado      uo_1 {*this, {.at = {300, 1600}}};
private:
    void f_anunciar() {
        const long fila = dw_1.nextSelected(0);
        // Row 0 means that nothing is selected; cliente is then emptied, so that an earlier choice
        // can't be charged by mistake.
        cliente = fila ? ShopKey {dw_1.item(fila, "cli_pk").toLong(), dw_1.item(fila, "cli_alm").toLong()} : ShopKey();
        st_4.setText(fila ? idioma->getitem({12101, "La venta se apuntará a %1"}, dw_1.item(fila, "compute_1").text())
                     : idioma->getitem({11587, "Elija un cliente."}));
    }
    void f_buscar() {
        dw_1.retrieve({}, gnvo_clientes->f_palabras(em_2.text()));
        // A single hit needs no touch. With more of them somebody has to choose, and f_anunciar()
        // runs either way because the rows have changed under cliente.
        if (dw_1.rowCount() == 1) dw_1.f_select_row(1);
        f_anunciar();
    }
    void f_aceptar() {
        str_venta apuntada = ticket;
        apuntada.tactil = true;
        apuntada.cliente = cliente;
        apuntada.pago = em_1.amount();
        // Negative while something remains to be paid: 20 paid of a total of 50 gives -30.
        apuntada.cambio = apuntada.pago - ticket.total;
        const DataStore sin_lineas;              // only the customer matters here
        // The check works on a copy, so a refusal leaves ticket as it came and the dialog open.
        // The focus goes to the search box when the objection is about the customer, otherwise to
        // the amount.
        if (const Pregunta pregunta = nvo_cobro(apuntada, sin_lineas, Cierre::Apuntar).f_pregunta()) {
            message(idioma->getitem({10076, "Atención"}), pregunta.texto, Icon::Exclamation);
            return pregunta.sobre == Pregunta::Cliente ? em_2.setFocus() : em_1.setFocus();
        }
        leave(str_especial {str_especial::Apuntar, cliente, em_1.amount()});
    }
    str_venta ticket;
    ShopKey cliente;
};

const Opens<w_deuda_cliente_tactil> opens {"w_deuda_cliente_tactil"};

}
