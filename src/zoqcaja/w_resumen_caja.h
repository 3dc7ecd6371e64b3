#pragma once
#include "values/text.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqusers/uo_titulo_usuario.h"

/// An amount that the program works out, with its caption above and its sign in front.
class Importe_caja : public uvo_editmask {
public:
    Importe_caja(Container &ventana, int x, int y, const char *texto, const char *traduccion, const char *antes = "")
        : uvo_editmask(ventana, {.at = {x, y + 60, 480, 108}, .size = -14, .bold = true, .background = rgb(235, 238, 243), .readOnly = true,
                                 .mask = "###,###,##0.00", .kind = int(MaskKind::Decimal)}),
          titulo(ventana, {.at = {x, y, 540, 60}, .text = texto, .tag = traduccion, .size = -9, .bold = true}),
          signo(ventana, {.at = {x - 85, y + 60, 70, 108}, .text = antes, .size = -18, .bold = true, .align = Align::Centre}) {}
    StaticText titulo, signo;
};

/// A session of the register: what came in, what went out, what there has to be, and everything that was done. Opened with the number of a
/// session that is only looked at; without one it is the open one.
class w_resumen_caja : public w_raiz {
public:
    void open() override;
    void activate() override;                    ///< something may have been sold meanwhile
    long key(Key tecla, Modifiers) override;
    virtual void f_mostrar();                    ///< the session as it is now
    void f_operacion(long fila);                 ///< chooses an operation and shows what was sold

    long il_cajac_pk = 0;
    str_resumencaja sesion;

    StaticText   st_titulo       {*this, {.at = {40, 12, 4600, 100}, .size = -20, .bold = true, .background = rgb(192, 220, 192),
                                          .align = Align::Centre, .border = Border::Box}};
    uo_titulo_usuario uo_1       {*this, {.at = {40, 128, 2600, 104}}};

    StaticText   st_entradas     {*this, {.at = {40, 380, 400, 80}, .text = "Entradas:", .tag = "I:10676#", .size = -14, .bold = true}};
    Importe_caja sle_ventaefectivo {*this, 450, 296, "Venta efectivo:", "I:10741#"};
    Importe_caja em_valesrecibidos {*this, 1030, 296, "Vales recibidos:", "I:10678#", "+"};
    Importe_caja sle_ventatarjeta {*this, 1610, 296, "Venta tarjeta:", "I:10742#", "+"};
    Importe_caja em_cobrodeuda   {*this, 2190, 296, "Cobro Deuda:", "I:10680#", "+"};
    Importe_caja em_entrada      {*this, 2770, 296, "Total:", "I:10038#", "="};

    StaticText   st_salidas      {*this, {.at = {40, 564, 400, 80}, .text = "Salidas:", .tag = "I:10681#", .size = -14, .bold = true}};
    Importe_caja sle_devolucion  {*this, 450, 480, "Devolución:", "I:10682#"};
    Importe_caja em_valesgenerados {*this, 1030, 480, "Vales generados:", "I:10683#", "+"};
    Importe_caja sle_gastos      {*this, 1610, 480, "Gastos:", "I:10684#", "+"};
    Importe_caja em_retirada     {*this, 2190, 480, "Retirada:", "I:10714#", "+"};
    Importe_caja em_salida       {*this, 2770, 480, "Total:", "I:10038#", "="};

    StaticText   st_totales      {*this, {.at = {40, 748, 400, 80}, .text = "Totales:", .tag = "I:10685#", .size = -14, .bold = true}};
    Importe_caja em_vale         {*this, 450, 664, "Diferencia de vales:", "I:10700#"};
    Importe_caja sle_total       {*this, 1030, 664, "Efectivo total:", "I:10690#"};
    Importe_caja em_tarjeta      {*this, 1610, 664, "Total tarjeta:", "I:10701#"};
    Importe_caja sle_cajatotal   {*this, 2770, 664, "Caja total:", "I:10692#"};

    Importe_caja sle_inicial     {*this, 2770, 112, "Cambio inicial:", "I:10675#"};

    StaticText   st_operaciones  {*this, {.at = {40, 1072, 1400, 64}, .text = "Operaciones:", .tag = "I:10740#"}};
    uvo_dw_padre dw_detalle      {*this, {.at = {40, 1136, 4600, 860}, .tab = 90, .layout = "dw_opcaja", .hscroll = true, .vscroll = true},
                                  {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true, .ib_ordenable = false}};
    StaticText   st_detalleoperaciones {*this, {.at = {40, 2012, 1400, 64}, .text = "Detalle de Operaciones:", .tag = "I:401#"}};
    uvo_dw_padre dw_venta        {*this, {.at = {40, 2076, 4600, 680}, .layout = "dw_ventadetalle", .vscroll = true},
                                  {.ib_ordenable = false}};
protected:
    w_resumen_caja();
    virtual void f_totales();                    ///< shows the sums of what came in, each window in its own way
    long f_sesion();                             ///< finds the session anew, and who opened it; 0 when there is none
    static void f_sin_sesion();                  ///< tells the user that no session is open
    CommandButton *cierra = nullptr;             // the button that F1 presses
};
