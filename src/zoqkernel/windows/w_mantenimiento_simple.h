#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/texto_numerado.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

inline constexpr int FALTA_DATO = numeroDe(15714, "Falta «%1», o no es correcto.");

/// Keeps the rows of a small table. A descendant gives it title and layout; without one, whoever opens it does.
class w_mantenimiento_simple : public w_raiz {
public:
    w_mantenimiento_simple();
    void open() override;
    long key(Key tecla, Modifiers) override;
    long wf_insertar() override;
    long wf_borrar() override;
    bool wf_guardar() override;
    bool wf_cambios_pendientes() override;

    /// Not 0 while something is missing in the rows: then no new one begins.
    virtual int wf_controla_blancos() { return 0; }
    /// Checks the rows before anything is written. False refuses, once the user has been told why.
    virtual bool wf_validar_datos() { return true; }
    /// Writes what belongs to the rows, kept or undone together with them.
    virtual void wf_guardar_ademas() {}
    /// Leaves without saving.
    virtual long wf_cancelar();

    uvo_dw_padre  dw_1        {*this, {.at = {32, 32, 1646, 1364}, .tab = 1, .hscroll = true, .vscroll = true}};
    CommandButton cb_insertar {*this, {.at = {32, 1424, 402, 128}, .text = "&Insertar", .tag = "I:10102#", .size = -9, .tab = 2}};
    CommandButton cb_eliminar {*this, {.at = {443, 1424, 402, 128}, .text = "&Eliminar", .tag = "I:10104#", .size = -9, .tab = 3,
                                       .once = true}};
    CommandButton cb_guardar  {*this, {.at = {855, 1424, 402, 128}, .text = "&Guardar", .tag = "I:10106#", .size = -9, .tab = 4}};
    Cancelar      pb_1        {*this, {.at = {1266, 1424, 416, 128}, .size = -9, .tab = 5, .isCancel = false}};
protected:
    /// Has "Salir" in place of "Cancelar", which asks about unsaved changes, as Esc does.
    void f_preguntar_al_salir();
    /// Removes new rows into which nothing was typed, where the user can add some. False when the text typed last fits no value.
    bool f_quitar_vacias();
    /// Checks that every row has something in the column: a text, or a number above 0. With a text for repeated ones, no two rows may have
    /// the same. Otherwise the user is told, and led there.
    bool f_completa(const char *columna, long pl_falta = FALTA_DATO, long pl_repetido = 0);
};
