#pragma once
#include "sql/connection.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/texto_numerado.h"

/// How far a step of an exchange is; its line shows a picture for each.
inline constexpr long EN_CURSO = 1, FALLIDO = 2, CANCELADO = 3, HECHO = 4;

/// Shops with a database of their own give keys that begin with their number, which has to be below this: there are no larger keys.
inline constexpr long TOPE_CON_BASE_PROPIA = 200;
inline constexpr int SIN_BASE_PROPIA = numeroDe(15501, "A partir del almacén 200, una tienda tiene que trabajar en la base de datos de la"
                                                       " central: con una propia no puede sincronizarse.");

/// What one shop writes to another: a row of table `reservas`.
struct str_reserva {
    enum Estado { Pedida = 1, Aceptada, Rechazada };             ///< please keep this for us; it is yours; you can't have it
    ShopKey clave;                               ///< the message's own; its warehouse is the one that wrote it
    long estado = Pedida;
    ShopKey talla;                               ///< the size row of the article that is meant
    QString referencia = "", descripcion = "";   ///< of the article
    Decimal cantidad;
};

/// The shops of one business: their warehouses, and what they ask of each other.
class nvo_multialmacen : public nvo_raiz {
public:
    /// Writes a message to the shop of that warehouse. False when it could not be stored.
    bool f_hacer_reserva(const QString &ps_referencia, long pl_talla_pk, long pl_cantidad, long pl_hasta, str_reserva::Estado estado);
    QString f_nombre_almacen(long pl_alm_pk);    ///< "--" without a name

    /// Shows what another shop asks or answers, in w_emergente. What is postponed comes again, after the others. False: there is nothing.
    bool f_hay_reserva();
    QString f_que_hay();                         ///< the same in a few words, for a user who can't be stopped now; "" when there is nothing
    QString f_titular(const str_reserva &peticion);
    /// Answers another shop that asks for goods: they go to it, or stay. What a colleague has answered meanwhile stays as it is.
    Mensaje f_responder_reserva(const str_reserva &peticion, str_reserva::Estado respuesta);
    bool f_borrar_reserva(const str_reserva &peticion);          ///< takes away a message; false when it is gone already

    /// What an exchange tells of each step: how far it is and a text, on a new line or in place of the last one. It answers whether to go
    /// on.
    using Aviso = std::function<bool(long pl_estado, const QString &ps_mensaje, bool pb_nueva_linea)>;
    /// Exchanges with the central database what has changed since the last time. 1 done, 0 broken off, -1 failed: the next one does the
    /// rest.
    long f_sincronizacion(const Aviso &aviso);
    /// Sees to it that what this shop numbers itself never has a number that the centre gives to something else.
    void f_numeros_propios();
private:
    bool ib_sincronizando = false;
    bool f_siguiente(str_reserva &peticion);
    ShopKey mostrada;                            // the message that was shown last
};
extern Service<nvo_multialmacen> reserva;
