#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// Lets the user choose from a list and answers with the code; without an answer the user has cancelled. Transports and remarks can be
/// added here, too.
///     if (const long articulo = ask("w_seleccion", w_seleccion::ActiveArticles).number()) mostrar(articulo);
/// A descendant that offers another list fills dw_1 in its own open().
class w_seleccion : public w_raiz {
public:
    /// What the window is opened with. A company's key below 0 offers the warehouses too, and that company's stand out.
    enum Offer { Companies = 1, OtherCompanies, Warehouses, Articles, Transports, Remarks, ActiveArticles = 8 };

    w_seleccion();
    void open() override;
    long key(Key key, Modifiers modifiers) override;
    void timer() override;

    StaticText     st_2  {*this, {.at = {37, 60, 247, 64}, .text = "Código:", .tag = "I:178#"}};
    EditMask       sle_1 {*this, {.at = {302, 52, 379, 84}, .tab = 20, .mask = "##########"}};
    StaticText     st_3  {*this, {.at = {37, 168, 265, 64}, .text = "Nombre:", .tag = "I:10027#"}};
    SingleLineEdit sle_2 {*this, {.at = {302, 160, 914, 84}, .upper = true, .tab = 10}};
    PictureButton  pb_4  {*this, {.at = {1385, 48, 306, 96}, .text = "Filtrar", .tag = "I:11008#", .tab = 30}};
    PictureButton  pb_5  {*this, {.at = {1385, 156, 306, 96}, .text = "Limpiar", .tag = "I:210#", .tab = 40}};
    GroupBox       gb_1  {*this, {.at = {18, 0, 1705, 268}, .text = "Filtros", .tag = "I:10998#", .size = -8}};
    StaticText     st_1  {*this, {.at = {37, 280, 850, 56}, .text = "Seleccione haciendo doble clic", .tag = "I:11178#", .size = -8}};
    uvo_dw_padre   dw_1  {*this, {.at = {18, 340, 1705, 1512}, .tab = 50, .vscroll = true},
                          {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    Aceptar        pb_1  {*this, {.at = {18, 1884, 416, 128}, .text = "Aceptar", .tag = "I:10002#", .tab = 60}};
    PictureButton  pb_3  {*this, {.at = {687, 1884, 366, 128}, .text = "Nuevo", .tag = "I:6#", .visible = false, .tab = 65}};
    Cancelar       pb_2  {*this, {.at = {1307, 1884, 416, 128}, .text = "Cancelar", .tag = "I:10003#", .tab = 70}};
private:
    void f_nuevo();                              ///< adds a row to type into; from now on the list can be changed
    void f_aceptar();
    bool ib_haynuevo = false;
    void f_filtrar();                            ///< shows the rows that fit both boxes, and chooses the first
    QString is_teclado;                          ///< letters typed into the list, each within a second of the last
};
