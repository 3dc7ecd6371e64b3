#pragma once
#include "values/text.h"
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "zoqimportar/nvo_importar.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/st_aviso.h"
#include "zoqmultileng/nvo_multileng.h"

/// Reads a supplier's delivery that came as a file, and takes it into the stock once it has been looked through and corrected, with the
/// articles that are new.
class uo_importar : public uo_contenedor {
public:
    uo_importar(Container &donde, const Face &face = {});
    long f_tecla(Key tecla);                     ///< the window around hands its keys on; 1 when it was one of the page's
    long f_abrirlo() override;                   ///< puts the focus where one begins to type
    void f_cargar();                             ///< asks for the file
    void f_elegir_columna(int pl_campo, int pl_columna);         ///< says in which column this supplier's files have a field; 0: in none
    bool f_guardar() override;
    bool f_aceptar();                            ///< whether the page may be left: what has been read is taken in or given up
    void reset();

    uo_buscaproveedor uo_proveedor {*this, {.at = {238, 72}, .align = Align::Right, .tab = 10}};
    StaticText     st_1      {*this, {.at = {2030, 92, 500, 64}, .text = "Número Pedido:", .tag = "I:10962#", .align = Align::Right}};
    uvo_dropdown   uo_pedido {*this, {.at = {2540, 80, 1040}, .tab = 20},
                              {"dddw_pedidos_pendientes", "pecab_pk", "pedido", idioma->getitem({256, "[Ninguno]"})}};
    StaticText     st_5      {*this, {.at = {40, 204, 500, 64}, .text = "Ref. Albarán:", .tag = "I:10963#", .align = Align::Right}};
    SingleLineEdit sle_1     {*this, {.at = {550, 192, 1455, 92}, .limit = 60, .tab = 30}};
    StaticText     st_2      {*this, {.at = {2030, 204, 500, 64}, .text = "Familia:", .tag = "I:10497#", .align = Align::Right}};
    uvo_dropdown   uo_familia {*this, {.at = {2540, 192, 1040}, .tab = 40},
                               {"dddw_familias", "famart_pk", "famart_desc", idioma->getitem({11493, "[Sin Datos]"})}};
    StaticText     st_4      {*this, {.at = {40, 316, 500, 64}, .text = "Columnas:", .tag = "I:12216#", .align = Align::Right}};
    GroupBox       gb_importar {*this, {.at = {14, 0, 3600, 424}, .text = "Importar Pedidos", .tag = "I:10958#", .bold = true}};
    PictureButton  cb_1      {*this, {.at = {3640, 20, 974, 128}, .text = "&Importar", .tag = "I:10966#", .bold = true, .tab = 90}};
    PictureButton  cb_2      {*this, {.at = {3640, 160, 974, 128}, .text = "F4   &Limpiar", .tag = "I:10798#", .bold = true, .tab = 100}};
    PictureButton  cb_3      {*this, {.at = {3640, 300, 974, 128}, .text = "Establecer familia", .tag = "I:10964#", .tab = 110,
                                      .once = true}};

    uvo_dw_padre  dw_1      {*this, {.at = {14, 448, 4600, 1380}, .tab = 120, .layout = "dw_importar_articulos", .hscroll = true,
                                     .vscroll = true},
                             {.il_multiseleccion = Choose::Several, .ib_enter_as_tab = true, .ib_enter_baja = true}};
    StaticText    st_3      {*this, {.at = {14, 1848, 1000, 64}, .text = "Datos origen:", .tag = "I:10960#", .bold = true}};
    uvo_dw_padre  dw_2      {*this, {.at = {14, 1920, 4600, 580}, .tab = 130, .layout = "dw_importar", .hscroll = true, .vscroll = true},
                             {.ib_ordenable = false}};
    Guardar       cb_4      {*this, {.at = {14, 2524, 570, 128}, .tab = 140}};
    PictureButton cb_imprimir {*this, {.at = {596, 2524, 700, 128}, .text = "Imprimir etiquetas", .tag = "I:236#", .enabled = false,
                                       .tab = 150}};
    PictureButton cb_ese    {*this, {.at = {1308, 2524, 700, 128}, .text = "Es ese artículo", .tag = "I:14302#", .tab = 160}};
    PictureButton cb_otro   {*this, {.at = {2020, 2524, 700, 128}, .text = "Es un artículo nuevo", .tag = "I:14303#", .tab = 170}};
    st_aviso      st_hecho  {*this, {.at = {2750, 2552, 1860, 64}, .color = rgb(0, 128, 0)}};
private:
    struct Columna {                             // the box that says in which column a file has a field
        Columna(uo_importar &panel, int campo, const char *texto, const char *tag);
        StaticText rotulo;
        DropDownList lista;
    };
    str_importacion f_datos() const;
    void f_proveedor();                          // the user has chosen another supplier
    void f_mostrar();                            // shows the lines of the file at hand
    void f_revisar(const QSet<QString> &referencias = {});       // checks the lines; with references those that have one of them
    void f_dudas();                              // shows buttons for lines that may be articles of other suppliers
    void f_elegir(nvo_importar::Eleccion eleccion);              // decides that for the chosen lines, and for others with their references
    enum class Lineas { Elegidas, SinFamilia, Todas };
    void f_familia(Lineas cuales);               // gives these lines the chosen family, as far as their articles are new
    bool ib_texto = false;                       // the file at hand is no workbook
    QString is_de_archivo;                       // the delivery number that the file's name has given
    // In the order of nvo_importar::Campo
    Columna columnas[4] {{*this, 0, "Referencia", "I:10976#"}, {*this, 1, "Cantidad", "I:10545#"}, {*this, 2, "Precio", "I:64#"},
                         {*this, 3, "Artículo", "I:10544#"}};
    nvo_importar importar;
    QList<str_etiqueta> etiquetas;               // labels for the last delivery
};
