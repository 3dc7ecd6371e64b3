/*
 * Dialog that books one payment, or money given back, against an invoice or a delivery note.
 * open() reads the document into leido, a change of the amount runs f_calcular() to show the debt
 * and state that would result, and wf_guardar() writes date and payment in one save. The sale is
 * remembered in visto when the document is read and compared again inside that save, so that a
 * document altered meanwhile isn't paid on old figures. The payment becomes a sale of its own,
 * tied to the document, and is entered in the register only if one is open.
 */
#include "values/mask.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_dw.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqtactil/uo_teclado.h"
#include "zoqventas/nvo_ventas.h"

namespace {

/// Takes a customer's money for an invoice or a delivery note. Opened with its ShopKey.
class w_factura : public w_raiz {
public:
    w_factura();
    void open() override;
    long key(Key tecla, Modifiers) override;
    // Pending is an amount other than 0, also a negative one, or a date other than the stored one.
    // An emptied date box doesn't count, as f_fecha() then falls back on the stored date.
    bool wf_cambios_pendientes() override { return em_pago.amount() != 0 || f_fecha() != leido.fecha; }
    bool wf_guardar() override;

    GroupBox      gb_2     {*this, {.at = {27, 0, 1090, 470}}};
    StaticText    st_1     {*this, {.at = {60, 80, 430, 64}, .text = "Tipo:", .tag = "I:10220#"}};
    StaticText    st_tipo  {*this, {.at = {500, 80, 590, 64}, .bold = true, .color = 255}};
    StaticText    st_2     {*this, {.at = {60, 200, 430, 64}, .text = "Nº Factura:", .tag = "I:10466#"}};
    StaticText    st_num   {*this, {.at = {500, 200, 590, 64}, .bold = true}};
    StaticText    st_3     {*this, {.at = {60, 320, 430, 64}, .text = "Fecha:", .tag = "I:10037#"}};
    uo_mask_fecha em_fecha {*this, {.at = {500, 304, 480, 96}, .size = -10, .tab = 30}};
    StaticText    st_7     {*this, {.at = {60, 520, 1030, 64}, .text = "Estado de la factura:", .tag = "I:10791#"}};
    StaticText    st_estado {*this, {.at = {60, 600, 1030, 72}, .size = -12, .bold = true}};

    GroupBox      gb_1     {*this, {.at = {1150, 0, 1150, 700}}};
    StaticText    st_4     {*this, {.at = {1190, 88, 460, 64}, .text = "Importe:", .tag = "I:10784#"}};
    StaticText    st_bruto {*this, {.at = {1660, 72, 470, 80}, .size = -12, .bold = true, .align = Align::Right}};
    StaticText    st_5     {*this, {.at = {1190, 208, 460, 64}, .text = "Acumulado:", .tag = "I:10719#"}};
    StaticText    em_acumulado {*this, {.at = {1660, 192, 470, 80}, .size = -12, .bold = true, .align = Align::Right}};
    StaticText    st_8     {*this, {.at = {1190, 336, 460, 64}, .text = "Pago parcial:", .tag = "I:10919#"}};
    uvo_editmask  em_pago  {*this, {.at = {1660, 304, 480, 120}, .size = -14, .bold = true, .tab = 10, .mask = "###,###,##0.00",
                                    .kind = int(MaskKind::Decimal), .range = "~"}};              // an amount below 0 is given back
    CommandButton cb_3     {*this, {.at = {2155, 304, 110, 120}, .text = "=", .bold = true, .tab = 20}};
    StaticText    st_6     {*this, {.at = {1190, 512, 460, 64}, .text = "Deuda:", .tag = "I:10918#"}};
    StaticText    st_deuda {*this, {.at = {1660, 480, 470, 120}, .size = -18, .bold = true, .align = Align::Right}};

    PictureButton pb_1     {*this, {.at = {700, 740, 790, 116}, .text = "F2   &Guardar cambios", .tag = "I:10920#", .bold = true, .tab = 40,
                                    .isDefault = true}};
    PictureButton pb_2     {*this, {.at = {1510, 740, 790, 116}, .text = "Esc  &Salir", .tag = "I:10921#", .bold = true, .tab = 50,
                                    .isCancel = true}};
private:
    void f_calcular();
    bool f_conforme();                           // whether the user agrees with an amount beyond what is left to settle
    QDate f_fecha() const { return em_fecha.date().isValid() ? em_fecha.date() : leido.fecha; }
    ShopKey documento;
    // The base for the sums in f_calcular() and f_conforme(). After a save wf_guardar() brings the
    // date and the amount paid up to date itself, without reading again.
    struct Leido {
        long tipo = 0;
        QString numero;
        QDate fecha;
        Decimal importe, entregado;
        ShopKey cliente, venta;                  ///< the sale that it is for, or the first of several
    } leido;                                     // the document; without a kind when it is gone
    Seen visto;
    void f_leer();
    // Owned by the window. As the last member it is destroyed first, while the boxes still exist.
    std::unique_ptr<uo_teclado> teclado;
};

const Opens<w_factura> opens {"w_factura"};

w_factura::w_factura() {
    change({.width = 2359, .height = 1010, .title = "Facturas", .tag = "I:20#", .kind = Kind::Response});
    em_pago.changed = [this] { f_calcular(); };
    cb_3.clicked = [this] {
        // What is left may be negative: 100 with 130 already paid gives -30, to be handed back.
        em_pago.setValue(leido.importe - leido.entregado);
        em_pago.setFocus();
    };
    // When the save is refused or fails, the window stays open.
    pb_1.clicked = [this] { if (wf_guardar()) leave(); };
    pb_2.clicked = [this] { leave(); };
    teclado = f_teclado(*this);
}

// Reads the document through its earliest sale, as an invoice may cover several. Without a sale
// the second query finds no row and the kind stays 0, on which open() gives up.
void w_factura::f_leer() {
    sqlca.select("SELECT ven_pk, venca_alm FROM ventas_cab WHERE fracab_pk = ? AND fracab_alm = ? ORDER BY venca_fecha, venca_hora, ven_pk"
                 " LIMIT 1", documento.pk, documento.alm).into(leido.venta.pk, leido.venta.alm);
    // Remembered before the amounts are read: a payment booked between the two steps then shows as
    // a change when saving. In the other order it would go unnoticed.
    visto = nvo_ventas::f_ver(leido.venta);
    sqlca.select("SELECT fracab_tipo, fracab_num, fracab_fecha, ifnull(fracab_importe, 0), ifnull(fracab_entregado, 0), cli_pk, cli_alm"
                 " FROM fra_cab JOIN ventas_cab USING (fracab_pk, fracab_alm)"
                 " WHERE fracab_pk = ? AND fracab_alm = ? AND ven_pk = ? AND venca_alm = ?", documento.pk, documento.alm, leido.venta.pk,
                 leido.venta.alm)
        .into(leido.tipo, leido.numero, leido.fecha, leido.importe, leido.entregado, leido.cliente.pk, leido.cliente.alm);
}

void w_factura::open() {
    if (const auto *elegido = parameter().as<ShopKey>()) documento = *elegido;
    f_leer();
    if (!leido.tipo) return leave();
    w_raiz::open();
    st_tipo.setText(upper(idioma->getitem(leido.tipo == FACTURA ? numeroDe(432, "Factura") : numeroDe(194, "Albarán"))));
    // A delivery note is shown by the key of its sale, not by fracab_num. wf_guardar() copies this
    // text into the remark of the payment, so a change here also alters what is stored.
    st_num.setText(leido.tipo == FACTURA ? leido.numero : QString::number(leido.venta.pk));
    em_fecha.setDate(leido.fecha);
    st_bruto.setText(shown(leido.importe, "###,###,##0.00"));
    f_calcular();
    em_pago.setFocus();
}

long w_factura::key(Key tecla, Modifiers) {
    if (tecla != Key::F2) return 0;
    pb_1.clicked();
    return 1;
}

// Only shows, stores nothing. With 100 to pay, 30 paid and 20 typed, pagado is 50, deuda is 50 and
// the state is 2; typing 70 leaves 0 and gives state 3. The accumulated amount stays at 30,
// without what is being typed.
void w_factura::f_calcular() {
    const Decimal pagado = leido.entregado + em_pago.amount();
    const Decimal deuda = leido.importe - pagado;
    em_acumulado.setText(shown(leido.entregado, "###,###,##0.00"));
    st_deuda.setText(shown(deuda, "###,###,##0.00"));
    st_deuda.setColor(deuda > 0 ? rgb(200, 0, 0) : rgb(0, 128, 0));
    int estado = pagado == 0 ? 1 : 2;
    // Comes last because it overrules the line above: a document of 0 with nothing paid is state
    // 3, not 1.
    if (deuda <= 0) estado = 3;
    st_estado.setText(gv_dw->f_nombre("dddw_estadofactura", "estfra_pk", "estfra_desc", estado));
}

/// Asks about an amount beyond what is left to pay: as a rule it is what the customer handed over, and he has got his change. Nobody gets
/// back more than he paid, either.
bool w_factura::f_conforme() {
    const Decimal pago = em_pago.amount(), importe = leido.importe, entregado = leido.entregado;
    // For money coming in the limit is what is left, never below 0: 70 for 100 with 30 paid. For
    // money going out it is what was paid, or the open credit: -30 for that same document, and -40
    // for a total of -40 with nothing paid.
    const Decimal queda = pago > 0 ? larger(importe - entregado, 0) : smaller(smaller(importe, 0) - entregado, 0);
    // Compared without signs, as both can be negative. An amount of 0 passes, so that the date can
    // be saved alone.
    if (pago.abs() <= queda.abs()) return true;
    if (confirmed({14052, "Quedan %1 € por liquidar y ha escrito %2 €. ¿Desea anotar %2 € de todos modos?"},
                  {shown(queda, "###,###,##0.00"), shown(pago, "###,###,##0.00")}, {10078, "Aviso"}, 2)) return true;
    // After a no the amount is cut to the limit, but nothing is saved: the user sees the new
    // figure and has to save again.
    em_pago.setValue(queda);
    f_calcular();
    em_pago.setFocus();
    return false;
}

// True once the data is stored, even if the withdrawal or the printing afterwards goes wrong;
// false leaves the window open for another try.
bool w_factura::wf_guardar() {
    if (!f_conforme()) return false;
    const Decimal pago = em_pago.amount();
    // Below 0 ends the attempt before anything is written, 0 means that no register is open.
    const long cajero = gnvo_caja->f_cajaabierta(gi_numcaja);
    if (cajero < 0) return false;
    const bool en_caja = cajero > 0;             // where no register is open, the office notes a transfer
    // Only a payment for a document with a row in vf_vencimiento needs a date of collection.
    // Otherwise cobrado stays invalid and is passed on like that.
    const bool vence = pago != 0 && !sqlca.value("SELECT 1 FROM vf_vencimiento WHERE fracab_pk = ? AND fracab_alm = ? LIMIT 1",
                                                 documento.pk, documento.alm).isNull();
    // Asked before the save begins, so that the save doesn't wait for the user.
    const QDate cobrado = vence ? ask("w_seleccion_fecha").value().date() : QDate();
    // Set inside the save and needed after it for the receipt. Still 0 when only the date was
    // stored.
    long pago_pk = 0;
    // Returning 0 ends the save well; a message number makes it fail and becomes the warning
    // below.
    const Saved guardado = sqlca.save([&] {
        // Another till may have taken a payment, or the office have made an invoice of several notes
        if (!visto.unchanged()) return VENTA_CAMBIADA;
        // Written without a payment too. f_fecha() supplies the stored date for an empty box, so
        // the save doesn't blank it.
        sqlca.exec("UPDATE fra_cab SET fracab_fecha = ? WHERE fracab_pk = ? AND fracab_alm = ?", f_fecha(), documento.pk, documento.alm);
        if (pago == 0) return 0;
        const QString origen = leido.tipo == FACTURA ? "Factura origen: " : VENTA_ORIGEN;
        // The payment is a sale of kind A_CUENTA that points to the document. The remark is cut to
        // 255 characters, however long the customer's name is.
        pago_pk = venta->f_ventas_cab({.emp_pk = nvo_fac().f_dame_empresa_factura(documento), .cliente = leido.cliente,
                                       .tipov_pk = A_CUENTA, .factura = documento, .efectivo = pago,
                                       .obs = (origen + st_num.text() + " - " + gnvo_clientes->f_nombre_cliente(leido.cliente)).left(255)});
        // The key is tested first, because the invoice can only be updated with a payment that
        // exists.
        if (pago_pk < 1 || !nvo_fac().f_actualiza_factura({pago_pk, gi_almacen}, pago, cobrado)) return NO_GUARDADO;
        // Without an open register the work is done here. With one, a failed entry in it fails the
        // whole save, the payment included.
        return !en_caja || gnvo_caja->f_apuntecaja({pago_pk, gi_almacen}) ? 0 : SIN_CAJA;
    });
    if (!guardado) {
        showWarning(motivo(guardado));
        return false;
    }
    // The window now matches what is stored: 30 paid and 20 typed become 50 and 0, and
    // wf_cambios_pendientes() finds nothing left to save.
    leido.fecha = f_fecha();
    leido.entregado += pago;
    em_pago.setValue(0);
    if (pago_pk < 1) return true;
    // Only money that went through the register can bring it to its limit. The payment is stored
    // by now, so a failed withdrawal only gives a warning.
    if (en_caja && gnvo_caja->f_limitecaja() && !gnvo_caja->f_retirada(ask("w_limitecaja").value()))
        showWarning({10085, "No se han podido guardar los datos"});
    if (!confirmed({11370, "¿Desea imprimir el justificante de pago?"}, {}, {10078, "Aviso"})) return true;
    if (const Mensaje aviso = venta->f_imprimir_ticket_pago({pago_pk, gi_almacen})) showWarning(aviso);
    return true;
}

}
