#pragma once
#include "sql/seen.h"
#include "zoqarticulos/file/uo_listado_articulos.h"
#include "zoqarticulos/file/uo_multitarifa.h"
#include "zoqarticulos/file/uo_pedidos_articulo.h"
#include "zoqarticulos/file/uo_proveedores_articulo.h"
#include "zoqarticulos/file/uo_stock_multialmacen.h"
#include "zoqarticulos/file/uvo_ficha_articulo.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqarticulos/transfers/uo_traspaso_almacenes.h"
#include "zoqarticulos/uo_foto_articulo.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"

/// The article file: a list to choose from, below it the boxes that narrow it, and beside it all about the chosen article.
class w_articulos : public w_raiz {
public:
    w_articulos();
    void open() override;
    void activate() override;                    ///< the VAT of its families may have changed, and the prices with it
    long key(Key tecla, Modifiers) override;
    bool closequery() override;
    bool wf_cambios_pendientes() override;
    bool wf_guardar() override;                  ///< saves all of the article, or nothing
    void f_filtrar();                            ///< reads the list; shows its first article, unless the one shown is still in it
    void f_limpiar_filtros();
    void f_cambio_precios();                     ///< lists the articles whose labels show an old price
    /// For texts that have to name what was chosen: what a drop-down column shows in the current row, a column of the layout behind it,
    /// found by its key. "" where there is none.
    static QString f_nombredddw(uvo_dw_padre &pd_dw, const QString &ps_campo_pk, const QString &ps_campo_pk2, const QString &ps_campo_desc);

    uvo_dw_padre  dw_listaarticulos {*this, {.at = {9, 16, 1522, 2320}, .tab = 10, .layout = "dw_listaarticulos", .vscroll = true},
                                     {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    Tab           tab_1      {*this, {.at = {1545, 8, 3127, 2330}, .tab = 20}};

    Panel              tabpage_1   {tab_1, {.text = "Ficha", .tag = "I:10655#"}};
    uvo_ficha_articulo dw_articulo {tabpage_1, {.at = {14, 0}, .tab = 10}};
    GroupBox           gb_foto     {tabpage_1, {.at = {14, 1176, 1010, 860}, .text = "Fotografía", .tag = "I:10656#", .color = 255}};
    uo_foto_articulo   uo_6        {tabpage_1, {.at = {60, 1252, 918, 760}}};
    Tab                tab_2       {tabpage_1, {.at = {1040, 1176, 2060, 860}, .tab = 30}};
    uo_stock_multialmacen tabpage_7 {tab_2, {.text = "Almacenes", .tag = "I:11657#"}};
    uo_codigos_barra   tabpage_6   {tab_2, {.text = "Códigos de barras", .tag = "I:12010#"}};
    uo_multitarifa     tabpage_5   {tab_2, {.text = "Multitarifa", .tag = "I:11658#"}};
    PictureButton      cb_nuevo    {tabpage_1, {.at = {14, 2052, 570, 128}, .text = "Añadir artículo", .tag = "I:10657#", .tab = 40,
                                                .picture = "recursos\\anadir.gif"}};
    PictureButton      pb_6        {tabpage_1, {.at = {594, 2052, 112, 128}, .tab = 45, .picture = "recursos\\importar.gif"}};
    Guardar            cb_guardar  {tabpage_1, {.at = {716, 2052, 380, 128}, .tab = 50}};
    PictureButton      pb_7        {tabpage_1, {.at = {1106, 2052, 370, 128}, .text = "Escandallo", .tag = "I:10658#", .tab = 60}};
    PictureButton      pb_producir {tabpage_1, {.at = {1486, 2052, 320, 128}, .text = "Producir", .tag = "I:10659#", .tab = 65}};
    PictureButton      pb_8        {tabpage_1, {.at = {1816, 2052, 690, 128}, .text = "Altas de Tallas / Colores", .tag = "I:11840#",
                                                .tab = 70}};
    PictureButton      pb_4        {tabpage_1, {.at = {2518, 2052, 582, 128}, .text = "Ver stock detallado", .tag = "I:10662#", .tab = 80}};

    uo_proveedores_articulo tabpage_2 {tab_1, {.text = "Etiquetas", .tag = "I:118#"}};
    uo_pedidos_articulo     tabpage_3 {tab_1, {.text = "Pedidos", .tag = "I:10#"}};
    uo_listado_articulos    tabpage_4 {tab_1, {.text = "Listados", .tag = "I:119#"}};
    uo_traspaso_almacenes   tabpage_8 {tab_1, {.text = "Traspaso de artículos", .tag = "I:11736#"}};

    GroupBox       gb_filtro   {*this, {.at = {9, 2352, 3560, 430}, .text = "Filtrar", .tag = "I:11008#", .color = 255}};
    StaticText     st_mostrar  {*this, {.at = {37, 2428, 600, 64}, .text = "Descripción / Modelo", .tag = "I:11208#"}};
    SingleLineEdit sle_art     {*this, {.at = {645, 2416, 640, 88}, .tab = 5}};
    StaticText     st_pedido   {*this, {.at = {37, 2540, 600, 64}, .text = "Del Nº de pedido:", .tag = "I:11209#"}};
    SingleLineEdit sle_pedido  {*this, {.at = {645, 2528, 334, 88}, .tab = 40}};
    CheckBox       cbx_1       {*this, {.at = {37, 2640, 1250, 80}, .text = "Mostrar sólo artículos con PVP modificado.", .tag = "I:11210#",
                                        .tab = 50}};
    StaticText     st_4        {*this, {.at = {1302, 2428, 312, 64}, .text = "Familia:", .tag = "I:10497#"}};
    uvo_dropdown   uo_10       {*this, {.at = {1620, 2416, 780, 900}, .tab = 60},
                                {"dddw_familias", "famart_pk", "famart_desc", idioma->getitem({11501, "Elija la familia"})}};
    StaticText     st_3        {*this, {.at = {1302, 2540, 312, 64}, .text = "Proveedor:", .tag = "I:10310#"}};
    uvo_dropdown   uo_2        {*this, {.at = {1620, 2528, 780, 900}, .tab = 70},
                                {"dddw_proveedores", "pro_pk", "pro_nombre", idioma->getitem({11505, "Todos los proveedores"})}};
    StaticText     st_10       {*this, {.at = {1302, 2652, 312, 64}, .text = "Almacén:", .tag = "I:10543#"}};
    uvo_dropdown   uo_11       {*this, {.at = {1620, 2640, 780, 900}, .tab = 80},
                                {"dd_almacenes", "alm_pk", "alm_nombre", idioma->getitem({11489, "Todos los almacenes"})}};
    CheckBox       cbx_2       {*this, {.at = {2430, 2420, 1120, 80}, .text = "Mostrar sólo artículos activos.", .tag = "I:356#", .tab = 90,
                                        .checked = true}};
    StaticText     st_6        {*this, {.at = {2430, 2540, 480, 64}, .text = "Con descuento:", .tag = "I:11211#"}};
    DropDownList   ddlb_2      {*this, {.at = {2920, 2528, 230, 560}, .tab = 100}};
    uvo_editmask   em_dto      {*this, {.at = {3165, 2528, 290, 88}, .text = "0", .tab = 110, .mask = "##0.00",
                                        .kind = int(MaskKind::Decimal), .spin = true}};
    StaticText     st_temporada {*this, {.at = {2430, 2652, 330, 64}, .text = "Temporada:", .tag = "I:10505#"}};
    uvo_dropdown   uo_12       {*this, {.at = {2770, 2640, 780, 900}, .tab = 120},
                                {"ds_temporada", "tempo_pk", "tempo_desc", idioma->getitem({11506, "Todas las temporadas"})}};

    GroupBox       gb_3        {*this, {.at = {3590, 2352, 600, 430}, .text = "Dtos masivos", .tag = "I:11212#", .color = 255}};
    uvo_editmask   em_1        {*this, {.at = {3760, 2440, 260, 92}, .tab = 130, .mask = "#0.00", .kind = int(MaskKind::Decimal)}};
    CommandButton  cb_6        {*this, {.at = {3620, 2580, 540, 140}, .text = "Aplicar descuento", .tag = "I:11213#", .tab = 140}};
    PictureButton  pb_filtrar  {*this, {.at = {4215, 2372, 448, 124}, .text = "&Filtrar", .tag = "I:11214#", .tab = 150}};
    PictureButton  pb_1        {*this, {.at = {4215, 2510, 448, 124}, .text = "&Limpiar", .tag = "I:10354#", .tab = 160}};
    PictureButton  cb_cancelar {*this, {.at = {4215, 2648, 448, 124}, .text = "Cerrar", .tag = "I:10496#", .tab = 170, .isCancel = true}};

private:
    void f_ajustes();                            // shows what this shop uses, by its settings
    void f_listar();                             // by what the boxes hold
    void f_releer();                             // the same list again, whatever the boxes hold by now
    void f_marcar();                             // marks the article shown in the list
    void f_accion(long fila);                    // shows the article of this row
    bool f_aceptar();                            // asks about changes, and shows what is stored then; false: the article stays
    bool f_codigos_admitidos();
    bool f_otro_precio();
    void f_mostrar_articulo(long pl_art_pk);
    void f_actualiza_tab();                      // reads the page in front
    void f_nuevo();
    void f_importar();
    void f_compuesto(const char *ventana);       // opens a window about its components, when it has some
    void f_descuento();
    void f_actualiza_pro_articulo();
    QList<str_recuento> f_recuentos() const;     // what was typed as stock
    QList<std::pair<long, long>> f_reasignar_tallas();           // old and new size, after a change of family
    const bool ib_almacenes = porTallas();  // stock is kept by warehouse, or by size
    long il_art_pk = 0;
    Where filtro;                                // what the list was searched by
    Seen precios;                                // its prices, which depend on each other
    Seen medio;                                  // its average cost, on which the margin shown depends
    str_recuento contado;                        // count of the article as a whole; none until one is typed
};
