#pragma once
#include "datawindow/datastore.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqventas/str_venta.h"

inline constexpr int PRECIO_A_CERO = numeroDe(15775, "Un precio de 0 es un regalo, y este usuario no puede hacerlos.");

/// How a sale ends: it is paid, the goods are reserved, or it goes to the customer's account, whatever he pays of it now.
enum class Cierre { Vender, Apartar, Apuntar };

/// What a sale still needs before it can be stored; false when that is nothing.
struct Pregunta {
    enum Sobre {
        Nada,
        Lineas, Cliente, Dinero,                 ///< no question: another line, customer or payment has to come first
        Apartar,                                 ///< yes: the shop keeps the goods until they are paid. No: he takes them and owes the rest
        Regalo,                                  ///< yes: this user may give something away
        Fiado,                                   ///< yes: he takes the goods and owes the rest
        Vale,                                    ///< yes: what is left over becomes a voucher. No: he gets cash
        Documento,                               ///< its kind: ALBARAN, FACTURA, or 0 for none
        Emisor                                   ///< the company that issues it
    };
    Sobre sobre = Nada;
    QString texto = "";                          ///< the question, or why the sale can't be closed; of a gift, why it isn't allowed
    bool probable = false;                       ///< yes is what most would say
    bool admite_no = false;                      ///< a no is an answer as well. Elsewhere it leads back to the sale
    explicit operator bool() const { return sobre != Nada; }
};

/// The end of a sale, whichever window it was typed into: who may owe, what is a gift, what becomes a voucher, which document there is.
/// Windows only ask what it wants to know. Each attempt begins anew, and on a copy: who goes back finds his sale as he left it.
///     nvo_cobro cobro(cabecera, lineas);
///     while (const Pregunta pregunta = cobro.f_pregunta())
///         if (!f_responder(cobro, pregunta)) return false;
///     venta->f_guardar_venta(cobro.cabecera, lineas);
class nvo_cobro : public nvo_raiz {
public:
    nvo_cobro(const str_venta &vendida, const DataStore &vendidas, Cierre elegido = Cierre::Vender)
        : cabecera(vendida), lineas(vendidas), como(elegido) {}

    str_venta cabecera;                          ///< as it will be stored, with what has been decided so far

    Pregunta f_pregunta();                       ///< the same one until it is answered
    void f_responder(long respuesta);            ///< 1 is yes, 0 is no; of a document its kind
    void f_responder(const str_datos_factura &emisor);

    /// A defective article at no price makes a sale of its own, in which nothing else is sold.
    static bool f_venta_especial(const DataStore &lineas);

private:
    // The questions, in the order in which they are asked
    Pregunta f_apartar();
    Pregunta f_impedimento();
    Pregunta f_regalo();
    Pregunta f_fiado();
    Pregunta f_vale();
    Pregunta f_documento();
    Pregunta f_emisor();

    QString f_nombre() const;
    void f_dar_vale();

    const DataStore &lineas;
    const Cierre como;
    int decididas = 0;                           // how many of the questions have been decided
};
