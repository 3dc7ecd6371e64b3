/*
 * Declares the window in which an invoice is matched with orders: supplier, company and the orders
 * to tick on the left, number, date, amount and payment on the right. The amount typed in and the
 * sum of the ticked orders are kept in separate fields so that they can be compared. Behind the
 * fields, factura and visto hold the invoice as it was opened, which saving needs to tell a new
 * one from a change and to notice changes by others.
 */
#pragma once
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqproveedores/invoices/nvo_facturas_proveedor.h"

/// An invoice of a supplier: which orders it covers, and how it is paid. Opened with its key, or 0 for a new one; answers with the key.
class w_facturas_proveedor : public w_raiz {
public:
    w_facturas_proveedor();
    void open() override;
    long key(Key tecla, Modifiers) override;
    // True once the invoice is stored, and factura then has its key. False leaves the window open,
    // with the focus on the field at fault where a check failed.
    bool wf_guardar() override;

    uo_buscaproveedor uo_proveedor    {*this, {.at = {14, 16}, .tab = 10}};
    StaticText        st_5            {*this, {.at = {14, 148, 302, 64}, .text = "Empresa:", .tag = "I:10184#"}};
    // Its first entry is the prompt and gives no company. Hidden when the user has a single
    // company, and disabled on a stored invoice.
    uvo_dropdown      uo_empre        {*this, {.at = {326, 136, 1455}, .tab = 20},
                                       {"dddw_empresa", "emp_pk", "emp_desc", idioma->getitem({11496, "Elija la empresa"})}};
    // The code reads two computed fields of this layout, compute_1 for the sum and nmarcas for the
    // number of ticks. f_guardar reads marcado, pecab_pk, pecab_alm and frp_pk from each row.
    uvo_dw_padre      dw_pedidos_proveedores {*this, {.at = {14, 256, 2200, 1500}, .tab = 30, .layout = "ds_pedidos_proveedores",
                                                      .vscroll = true}};

    StaticText        st_1            {*this, {.at = {2250, 24, 1000, 64}, .text = "Nº de factura:", .tag = "I:11269#"}};
    SingleLineEdit    sle_num_factura {*this, {.at = {2250, 92, 1000, 92}, .limit = 30, .tab = 40}};
    StaticText        st_2            {*this, {.at = {2250, 216, 1000, 64}, .text = "Fecha de factura:", .tag = "I:11270#"}};
    uo_mask_fecha     em_fecha_fact   {*this, {.at = {2250, 284, 480, 92}, .tab = 50}};
    StaticText        st_3            {*this, {.at = {2250, 408, 1000, 64}, .text = "Importe de factura:", .tag = "I:11271#"}};
    // Typed by the user and stored as the invoice's amount, even where it differs from em_imp_tpv.
    uvo_editmask      em_imp_factura  {*this, {.at = {2250, 476, 480, 92}, .tab = 60, .mask = "###,###,##0.00",
                                               .range = "~"}};
    StaticText        st_4            {*this, {.at = {2250, 600, 1000, 64}, .text = "Importe según TPV:", .tag = "I:11272#"}};
    // Disabled, since f_importe alone fills it.
    uvo_editmask      em_imp_tpv      {*this, {.at = {2250, 668, 480, 92}, .enabled = false, .mask = "###,###,##0.00"}};
    uvo_dropdown      uo_fpago        {*this, {.at = {2290, 900, 920}, .tab = 70},
                                       {"dddw_forma_pago", "forpa_pk", "forpa_desc", idioma->getitem({11493, "[Sin Datos]"})}};
    StaticText        st_8            {*this, {.at = {2290, 1016, 920, 64}, .text = "Término:", .tag = "I:10492#"}};
    // The due dates are worked out from this term with the date and the amount, so wf_guardar
    // insists on a choice.
    uvo_dropdown      uo_tpago        {*this, {.at = {2290, 1084, 920}, .tab = 80},
                                       {"dddw_terminos_pago", "pag_term_pk", "pag_term_desc", idioma->getitem({11493, "[Sin Datos]"})}};
    GroupBox          gb_1            {*this, {.at = {2250, 808, 1000, 400}, .text = "Forma de pago", .tag = "I:10485#", .bold = true}};

    // Not the default button, because Enter has to lead through the fields before it gets here.
    Aceptar  pb_aceptar      {*this, {.at = {2250, 1628, 490, 128}, .tab = 90, .isDefault = false}};
    Cancelar pb_2            {*this, {.at = {2760, 1628, 490, 128}, .tab = 100}};
private:
    void f_filtra();                             // lists the supplier's orders that are on no invoice, and shows how he is usually paid
    void f_importe();                            // adds up the ticked orders
    bool f_avisar(long texto, Control &donde);
    // As read at opening; replaced after a successful save, not while the user types.
    str_factura_proveedor factura;
    // Filled for a stored invoice only and passed to f_guardar; a new one has nothing to compare.
    Seen visto;
    Decimal diferencia;                          // between the invoice and its orders, once the user has agreed to it
};
