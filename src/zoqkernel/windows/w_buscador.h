#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// A dialog that finds a row of a list by what is typed above it, and answers with its key; without an answer the user has chosen none. A
/// descendant places the boxes, hands them to f_cajas(), and makes the conditions of what is typed in them.
class w_buscador : public w_raiz {
public:
    void open() override;
    long key(Key tecla, Modifiers) override;     ///< F5 empties the boxes, F6 searches
    void f_filtrar();
    virtual void f_limpiar();                    ///< empties the boxes and the list

    GroupBox      gb_1       {*this, {.at = {23, 0, 3474, 340}, .size = -9, .color = 255}};
    Buscar        cb_1       {*this, {.at = {1800, 76, 540, 108}, .tab = 130}};
    CommandButton cb_2       {*this, {.at = {2360, 76, 540, 108}, .text = "Borrar &filtros", .tag = "I:10649#", .tab = 140}};
    PictureButton pb_1       {*this, {.at = {2920, 76, 540, 108}, .text = "ESC - &Salir", .tag = "I:10650#", .tab = 150, .isCancel = true}};
    uvo_dw_padre  dw_listado {*this, {.at = {23, 364, 3474, 1552}, .tab = 160, .hscroll = true, .vscroll = true},
                              {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
protected:
    explicit w_buscador(const QString &clave);   ///< `clave` is the column of the answer
    void f_cajas(const std::vector<SingleLineEdit *> &filtros);
    virtual Where f_filtro() = 0;
    void f_elegir(long fila);                    ///< answers with this row
    /// Answers with the chosen row. What was typed since the last search is searched first, and chooses only what it alone finds.
    void f_aceptar();
private:
    bool sin_buscar = false;                     // the list doesn't show what has been typed
    const QString clave;
    std::vector<SingleLineEdit *> cajas;
};
