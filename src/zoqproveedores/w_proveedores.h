#pragma once
#include "zoqimportar/uo_importar.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqprint/uo_listado.h"
#include "zoqproveedores/articles/uo_articulos_proveedor.h"
#include "zoqproveedores/invoices/uo_listado_facturas_proveedor.h"
#include "zoqproveedores/uo_pedidos_proveedor.h"
#include "zoqproveedores/uvo_ficha_proveedor.h"

/// The supplier file: a list to choose from, the record of the chosen one, the orders to all of them, their invoices, and a listing. Only
/// the central warehouse changes suppliers.
class w_proveedores : public w_raiz {
public:
    w_proveedores();
    void open() override;
    bool closequery() override { return tabpage_3.f_aceptar() && tabpage_5.f_aceptar() && w_raiz::closequery(); }
    long key(Key tecla, Modifiers) override;
    bool wf_cambios_pendientes() override { return !dw_1.acceptText() || dw_1.changedCount() > 0; }
    bool wf_guardar() override;
    void f_filtrar();                            ///< searches, and shows the first supplier found, unless the one at hand is among them
    void f_nuevo();
    void f_pedidos();                            ///< shows the orders, whatever their state
    /// For goods that go back to their supplier: takes a quantity above 0 off what his row and its article have in stock. False when
    /// nothing was written.
    bool f_actualizararticulos(long pl_proapk, const Decimal &pl_stock);

    Cancelar pb_salir {*this, {.at = {4110, 2634, 500, 128}, .tab = 20}};
    Tab      tab_1    {*this, {.at = {0, 0, 4681, 2808}, .tab = 10}};

    Panel               tabpage_1  {tab_1, {.text = "Ficha", .tag = "I:149#"}};
    GroupBox            gb_1       {tabpage_1, {.at = {14, 16, 1440, 264}, .text = "Búsqueda:", .tag = "I:10266#", .bold = true,
                                                .color = 255}};
    StaticText          st_nombreempresa {tabpage_1, {.at = {40, 100, 250, 64}, .text = "Nombre:", .tag = "I:10027#"}};
    SingleLineEdit      sle_pro    {tabpage_1, {.at = {300, 88, 1130, 92}, .tab = 10}};
    CheckBox            cbx_1      {tabpage_1, {.at = {40, 192, 1390, 72}, .text = "Mostrar solo proveedores de ALTA.", .tag = "I:11078#",
                                                .tab = 20, .checked = true}};
    uvo_dw_padre        dw_listap  {tabpage_1, {.at = {14, 304, 1440, 2348}, .tab = 30, .layout = "dw_listaproveedores", .vscroll = true},
                                    {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    uvo_ficha_proveedor dw_1       {tabpage_1, {.at = {1480, 8}, .tab = 40}};
    PictureButton       cb_nuevo   {tabpage_1, {.at = {1490, 2524, 640, 128}, .text = "Nuevo proveedor", .tag = "I:185#", .tab = 50,
                                                .picture = "recursos\\anadir.gif"}};
    Guardar             cb_guardar {tabpage_1, {.at = {2150, 2524, 500, 128}, .tab = 60}};

    uo_pedidos_proveedor tabpage_2 {tab_1, {.text = "Pedidos", .tag = "I:10#"}};
    uo_listado_facturas_proveedor tabpage_6 {tab_1, {.text = "Facturas", .tag = "I:20#"}};
    uo_articulos_proveedor tabpage_3 {tab_1, {.text = "Artículos", .tag = "I:10556#"}};
    uo_listado          tabpage_4  {tab_1, {.text = "Listados", .tag = "I:119#"}, "dw_lista", "dw_printlistado", 177};
    uo_importar         tabpage_5  {tab_1, {.text = "Importar", .tag = "I:10966#"}};

private:
    void f_listar();
    void f_accion(long fila);                    // the user goes to another row of the list
    void f_retrieve(long pl_pro_pk);
    bool f_aceptar();                            // whether the record at hand may go: saved or given up, it shows what is stored
    long f_fila() const;                         // the row of the supplier at hand
    long il_pro_pk = 0;
};
