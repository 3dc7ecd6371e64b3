#pragma once
#include "windows/datawindow.h"

class CommandButton;

/// How many rows can be chosen by clicks.
enum class Choose { None, One, Several };        // several: with Shift and Ctrl

/// How a list behaves. Whoever places it says so beside its place.
struct ListManners {
    Choose il_multiseleccion = Choose::None;
    bool ib_teclas_cursores = false;             ///< arrows and Page keys choose the row they reach, and tell it by ue_accion
    bool ib_enter_as_tab = false;                ///< otherwise Enter does nothing
    bool ib_enter_baja = false; ///< for lists in which one column is typed for many rows: Enter goes down in it, and from the last row on
    bool ib_ordenable = true;                    ///< a double click on a heading sorts
};

/// Ancestor of the shop's lists and forms.
///     uvo_dw_padre dw_lista {*this, {.at = {32, 340, 2400, 1500}, .tab = 40, .layout = "dw_listacliente"},
///                            {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
class uvo_dw_padre : public DataWindow, public ListManners {
public:
    uvo_dw_padre(Container &donde, const Face &face = {}, const ListManners &manners = {});

    void f_select_row(long pl_row);              ///< chooses this row alone and brings it into view; row 0 changes nothing
    /// Reads the list anew, and chooses again what was chosen, wherever it stands now: `clave` names the key columns. Where all of that has
    /// gone, the nearest row below it is chosen, or else above it; never one that wasn't there before, or the next key acts on what nobody
    /// has seen.
    void f_releer(const QStringList &clave, const Where &filtro, const QList<Value> &argumentos = {});
    void f_multiseleccion(long pl_fila);         ///< as a click does, with the Shift and Ctrl keys that are down now
    /// For lists whose rows are typed one below the other: from the last row, unless it is still empty, Down and Enter click `nueva`, the
    /// button that adds one.
    void f_seguir_con(CommandButton &nueva);

    /// Goes to a field: the next key replaces the number there. False when the one before is wrong and stays, or the list has no such row.
    bool f_escribir(long fila, QAnyStringView columna);
    bool f_bajar();                              ///< to the next row, in the same column; false behind the last one
    /// Counts a row as unchanged once it holds again what was read: that was typed back, or a scanned code fell into it and has gone
    /// elsewhere.
    void f_sin_cambiar(long fila);
    Event<void(long)> ue_accion {*this};         // the row that a key has reached, once it is released

    long il_primera_multiseleccion = 0;          ///< the row from which a click with Shift chooses
    bool marksCurrentRow() const override { return il_multiseleccion == Choose::None; }
protected:
    long pressed(Key key, Modifiers modifiers) override;
private:
    QString f_titulo(const QString &columna);
};
