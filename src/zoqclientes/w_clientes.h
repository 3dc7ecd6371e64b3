#pragma once
#include "zoqclientes/uo_listado_clientes.h"
#include "zoqclientes/uo_multitarifa_clientes.h"
#include "zoqclientes/uvo_ficha_cliente.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqventas/billing/uo_deuda2.h"

/// The customer file: a list to choose from, the record of the chosen one with his own prices, their invoices, and a listing of all.
class w_clientes : public w_raiz {
public:
    w_clientes();
    void open() override;
    long key(Key tecla, Modifiers) override;
    bool closequery() override { return w_raiz::closequery() && tabpage_4.f_aceptar(); }
    bool wf_cambios_pendientes() override;
    bool wf_guardar() override;                  ///< saves the record and the prices, or neither
    void f_filtrar();                            ///< searches, and shows the first customer found, unless the one at hand is among them
    void f_nuevo();

    Cancelar pb_salir {*this, {.at = {4110, 2634, 500, 128}, .tab = 20}};
    Tab      tab_1    {*this, {.at = {0, 0, 4681, 2808}, .tab = 10}};

    Panel             tabpage_1  {tab_1, {.text = "Ficha del cliente", .tag = "I:10765#"}};
    GroupBox          gb_2       {tabpage_1, {.at = {14, 16, 1440, 372}, .text = "Filtrar por:", .tag = "I:10636#", .bold = true,
                                              .color = 255}};
    StaticText        st_1       {tabpage_1, {.at = {40, 100, 250, 64}, .text = "Nombre:", .tag = "I:10027#"}};
    SingleLineEdit    sle_5      {tabpage_1, {.at = {300, 88, 700, 92}, .tab = 10}};
    StaticText        st_4       {tabpage_1, {.at = {40, 208, 250, 64}, .text = "CIF:", .tag = "I:10179#"}};
    SingleLineEdit    sle_4      {tabpage_1, {.at = {300, 196, 700, 92}, .limit = 20, .tab = 20}};
    Buscar            pb_1       {tabpage_1, {.at = {1020, 88, 410, 112}, .tab = 30}};
    CheckBox          cbx_1      {tabpage_1, {.at = {40, 300, 1390, 72}, .text = "Mostrar solo los clientes de ALTA", .tag = "I:10808#",
                                              .tab = 40, .checked = true}};
    uvo_dw_padre      dw_lista   {tabpage_1, {.at = {14, 412, 1440, 2240}, .tab = 50, .layout = "dw_listacliente", .vscroll = true},
                                  {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    uvo_ficha_cliente dw_ficha   {tabpage_1, {.at = {1480, 8}, .tab = 60}};
    PictureButton     cb_nuevo   {tabpage_1, {.at = {1490, 2524, 640, 128}, .text = "&Nuevo cliente", .tag = "I:11197#", .tab = 110,
                                              .picture = "recursos\\anadir.gif"}};
    Guardar           pb_guardar {tabpage_1, {.at = {2150, 2524, 500, 128}, .tab = 120}};

    // The customer's own prices, where the shop uses them
    StaticText        st_2       {tabpage_1, {.at = {1490, 1448, 2486, 72}, .text = "TARIFAS", .tag = "I:11460#", .visible = false,
                                              .bold = true}};
    uo_multitarifa_clientes uo_1 {tabpage_1, {.at = {1490, 1528, 2486, 970}, .visible = false, .tab = 70}};
    PictureButton     pb_2       {tabpage_1, {.at = {4000, 1528, 610, 128}, .text = "Añadir artículo", .tag = "I:10657#", .visible = false,
                                              .tab = 80, .picture = "recursos\\anadir.gif"}};
    PictureButton     pb_3       {tabpage_1, {.at = {4000, 1668, 610, 128}, .text = "Añadir familia", .tag = "I:11461#", .visible = false,
                                              .tab = 90, .picture = "recursos\\anadir.gif"}};
    PictureButton     pb_4       {tabpage_1, {.at = {4000, 1808, 610, 128}, .text = "Eliminar tarifa", .tag = "I:11462#", .visible = false,
                                              .tab = 100, .once = true, .picture = "recursos\\eliminar.gif"}};

    uo_deuda2           tabpage_4 {tab_1, {.text = "Facturación", .tag = "I:10882#"}};
    uo_listado_clientes tabpage_3 {tab_1, {.text = "Listado de clientes", .tag = "I:161#"}};

private:
    void f_listar();
    void f_accion(long fila);                    // the user goes to another row of the list
    void f_retrieve(const ShopKey &cliente);
    bool f_aceptar();                            // whether the record at hand may go: saved or given up, it shows what is stored
    long f_fila() const;                         // the row of the customer at hand
    ShopKey mostrado;
};
