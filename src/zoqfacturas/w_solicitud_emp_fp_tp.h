#pragma once
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"

/// What w_solicitud_emp_fp_tp is opened with.
struct str_solicitud {
    str_datos_factura datos;                     ///< the choice to begin with; what is 0 is as usual here
    QString cliente;                             ///< the customer's name
    long tipo = FACTURA;
    bool cancelar = true;                        ///< the user may also cancel
};

/// The company that the window below offers first: the given one, or else the shop's own, where this user may choose it.
long f_empresa_propuesta(long emp_pk);

/// Asks who issues a document and how it is paid: str_solicitud in, str_datos_factura out, or nothing when it was cancelled. A window asks
/// before the save that makes the document.
///     const Reply datos = ask("w_solicitud_emp_fp_tp", str_solicitud {nvo_fac().f_datos(vendida), nombre});
///     if (const auto *elegidos = datos.as<str_datos_factura>()) nvo_fac().add(vendida, FACTURA, *elegidos);
class w_solicitud_emp_fp_tp : public w_raiz {
public:
    w_solicitud_emp_fp_tp();
    void open() override;
    void f_aceptar();

    StaticText   st_texto   {*this, {.at = {60, 32, 1730, 72}, .text = "Factura para el cliente:", .tag = "I:10922#", .bold = true}};
    StaticText   st_cliente {*this, {.at = {60, 104, 1730, 72}, .bold = true}};
    StaticText   st_1       {*this, {.at = {60, 216, 500, 64}, .text = "Empresa:", .tag = "I:10184#"}};
    uvo_dropdown uo_empre   {*this, {.at = {570, 204, 1220, 700}, .tab = 10}, {"dddw_empresa", "emp_pk", "emp_desc"}};
    StaticText   st_9       {*this, {.at = {60, 328, 500, 64}, .text = "Forma Pago:", .tag = "I:10774#"}};
    uvo_dropdown uo_fpago   {*this, {.at = {570, 316, 1220, 700}, .tab = 20},
                             {"dddw_forma_pago", "forpa_pk", "forpa_desc", idioma->getitem({11493, "[Sin Datos]"})}};
    StaticText   st_8       {*this, {.at = {60, 440, 500, 64}, .text = "Término:", .tag = "I:10492#"}};
    uvo_dropdown uo_tpago   {*this, {.at = {570, 428, 1220, 700}, .tab = 30},
                             {"dddw_terminos_pago", "pag_term_pk", "pag_term_desc", idioma->getitem({11493, "[Sin Datos]"})}};
    CheckBox     cbx_mantener_datos {*this, {.at = {60, 596, 800, 80}, .text = "Mantener Datos", .tag = "I:10923#", .tab = 40}};
    Aceptar      pb_1       {*this, {.at = {880, 572, 440, 128}, .tab = 50}};
    Cancelar     pb_2       {*this, {.at = {1350, 572, 440, 128}, .tab = 60}};
};
