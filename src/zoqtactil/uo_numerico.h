#pragma once
#include "windows/controls.h"

class uo_numerico;

/// A key of the keypad. It stays marked until something else is touched.
class Tecla : public Picture {
public:
    Tecla(uo_numerico &teclado, int fila, int columna, const QString &nombre);
};

/// The numeric keypad of touch screens. It takes a number for its window, adds and subtracts, and opens the cash drawer.
class uo_numerico : public Panel {
public:
    uo_numerico(Container &donde, const Face &face = {});

    QString f_get_valor() const { return ll_pulsado; }           ///< as typed since it was cleared: "12,5"
    Decimal f_visible() const;                   ///< the number on the display, typed or worked out
    void f_set_cero();
    /// 0 calculates. In any other mode plus and minus change the line that is chosen in the window.
    long f_set_modo(long pl_modo);
    long f_get_modo() const { return il_modo; }
    void f_beep();
    bool f_tecla(Key tecla);                     ///< what a real keyboard types; false for a key that the keypad hasn't

    enum Operacion : long { Ninguna, Sumar, Restar, CambioPrecio, ImporteEntregado };
    long ll_operacion = Ninguna;                 ///< what INTRO will do; the window sets CambioPrecio and ImporteEntregado
    Decimal id_resultado;                        ///< the result of the last INTRO
    long il_frecuencia_beep = 0;
    QString ll_pulsado = "";

    Event<void()> ue_actualiza {*this};          // plus or minus for the chosen line: ll_operacion says which
    Event<void()> ue_cambio_precio {*this}, ue_importe_entregado {*this};        // INTRO after the window asked for it: id_resultado
    Event<void()> ue_abrir_cajon {*this};        // the drawer has been opened

    SingleLineEdit sle_1 {*this, {.at = {0, 0, 1463, 172}, .text = "0,00", .size = -24, .font = "Verdana", .color = 0xFFFFFF,
                                  .background = 0, .align = Align::Right, .readOnly = true}};
    Tecla p_1  {*this, 0, 0, "1"}, p_2  {*this, 0, 1, "2"}, p_3  {*this, 0, 2, "3"},     p_11 {*this, 0, 3, "+"};
    Tecla p_4  {*this, 1, 0, "4"}, p_5  {*this, 1, 1, "5"}, p_6  {*this, 1, 2, "6"},     p_12 {*this, 1, 3, "-"};
    Tecla p_7  {*this, 2, 0, "7"}, p_8  {*this, 2, 1, "8"}, p_9  {*this, 2, 2, "9"},     p_13 {*this, 2, 3, "ce"};
    Tecla p_10 {*this, 3, 0, "0"}, p_14 {*this, 3, 1, ","}, p_16 {*this, 3, 2, "cajon"}, p_15 {*this, 3, 3, "intro"};

private:
    void f_digito(const QString &digito);
    void f_coma();
    void f_calcular(Operacion operacion);
    void f_intro();
    Decimal f_resultado() const;
    long il_modo = 0;
    Decimal s1;                                  // the sum so far
};
