/*
 * Runs a whole exchange with the centre: it connects, takes the turn, copies the tables in the
 * order of tablas_intercambio, recalculates the stock and notes the end on both sides. Every step
 * reports through Pasos, which also remembers whether the user wants to go on. The result is 1
 * when done, 0 when cancelled or already running, and -1 when something failed.
 */
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/session.h"
#include "zoqmultialmacen/exchange/nvo_intercambio.h"
#include "zoqmultialmacen/exchange/nvo_turno.h"
#include "zoqmultialmacen/nvo_multialmacen.h"
#include "zoqmultileng/nvo_multileng.h"
#include <QScopeGuard>

void nvo_multialmacen::f_numeros_propios() {
    // Each such warehouse numbers its new rows from its own multiple, warehouse 3 from 3 *
    // NUMEROS_PROPIOS, so that they stay apart from those of other shops.
    if (gi_almacen < TOPE_CON_BASE_PROPIA)
        for (const char *tabla : {"tallas", "pro_articulo", "color", "tarifas", "fot_foto"})
            indices->f_al_menos(tabla, gi_almacen * NUMEROS_PROPIOS);
}

static constexpr int SIN_REGISTRAR = numeroDe(11668, "No se ha podido registrar la sincronización");

/// What the user reads meanwhile: each step has a line, which says in the end how it went.
class Pasos {
public:
    explicit Pasos(const nvo_multialmacen::Aviso &donde) : aviso(donde) {}
    void empieza(const Mensaje &texto) { decir(EN_CURSO, idioma->getitem(texto), true); }
    void avanza(const Mensaje &texto, int por_ciento) {
        decir(EN_CURSO, idioma->getitem(texto) + (por_ciento < 100 ? QString(" %1 %").arg(por_ciento) : ""));
    }
    void hecho(const Mensaje &texto) { decir(HECHO, idioma->getitem(texto)); }
    long cancelada() {
        decir(CANCELADO, idioma->getitem({11666, "Sincronización cancelada"}), true);
        return 0;
    }
    // The error takes over the line of the current step, and the cancellation follows on a new
    // one.
    long fallida(const Mensaje &texto, const QString &valor = "") {
        decir(FALLIDO, idioma->getitem(texto, valor));
        cancelada();
        return -1;
    }
    bool seguir = true;                          // until the user cancels
private:
    // aviso stands first so that the text is shown even after a cancellation. Once it has answered
    // false, a later true doesn't bring seguir back.
    void decir(long estado, const QString &texto, bool nueva_linea = false) { seguir = aviso(estado, texto, nueva_linea) && seguir; }
    const nvo_multialmacen::Aviso &aviso;
};

long nvo_multialmacen::f_sincronizacion(const Aviso &aviso) {
    if (ib_sincronizando) return 0;
    ib_sincronizando = true;
    // Declared before the connection and the turn, so it runs after them on every return: the flag
    // falls only when the turn has been given back. The turn in turn goes before the connection
    // that it needs for that.
    const auto acabada = qScopeGuard([this] { ib_sincronizando = false; });
    Pasos pasos(aviso);

    pasos.empieza({11662, "Conectando con el servidor central..."});
    Connection central;
    if (!central.connect({kernel->f_get_descriptor(CENTRAL_BASE), kernel->f_get_descriptor(CENTRAL_USUARIO), centralPassword(),
                          kernel->f_get_descriptor(CENTRAL_SERVIDOR), int(numberOf(CENTRAL_PUERTO))}))
        return pasos.fallida({11664, "No se ha podido conectar con el servidor central"});
    pasos.hecho({11663, "Conectado con el servidor central"});

    pasos.empieza({11665, "Registrando la sincronización..."});
    nvo_turno turno(central);
    const auto respuesta = turno.f_pedir();
    if (respuesta == nvo_turno::OCUPADO)
        return pasos.fallida({11757, "El almacén %1 se está sincronizando. Inténtelo más tarde."}, turno.f_quien());
    if (respuesta != nvo_turno::MIO) return pasos.fallida(SIN_REGISTRAR);
    pasos.hecho({11667, "Sincronización registrada"});

    // The times of the turn are valid only from here on, after the answer MIO. A warehouse from
    // this limit up gets no range of numbers in f_numeros_propios().
    if (gi_almacen >= TOPE_CON_BASE_PROPIA && turno.f_ultima() == NUNCA) return pasos.fallida(SIN_BASE_PROPIA);
    nvo_intercambio intercambio(central, turno.f_inicio(), turno.f_ultima());
    if (intercambio.f_ajena())
        return pasos.fallida({14200, "Esta tienda ya ha trabajado sola y no puede unirse a la central."
                                     " Empiece con una base de datos nueva."});
    // Comes after the checks above, so that a shop that is turned away keeps its indices as they
    // were.
    f_numeros_propios();
    if (!intercambio.f_empezar()) return pasos.fallida(SIN_REGISTRAR);
    // Before the sales are sent, since reopened ones may be among them again
    if (!intercambio.f_olvidar_reabiertas()) return pasos.fallida({11687, "No se han podido enviar las ventas"});
    for (const str_tabla &tabla : tablas_intercambio) {
        // Tables marked perdidas only restore what a shop has lost, so they are left out unless it
        // lags behind.
        if (tabla.particular.perdidas && !intercambio.f_atrasada()) continue;
        pasos.empieza(tabla.textos.empieza);
        const bool copiada = intercambio.f_copiar(tabla, [&](int hecho) {
            // Asked before the progress is shown and kept, so that the line is still updated when
            // the turn is lost. Either answer stops the copy.
            const bool sigue_mio = turno.f_sigo_vivo();
            pasos.avanza(tabla.textos.empieza, hecho);
            return sigue_mio && pasos.seguir;
        });
        if (copiada) pasos.hecho(tabla.textos.hecha);
        // Looked at before copiada, because a cancellation also makes the copy return false and
        // must give 0, not -1. If the turn was lost, seguir is still true and the table's error is
        // shown.
        if (!pasos.seguir) return pasos.cancelada();
        if (!copiada) return pasos.fallida(tabla.textos.fallida);
    }
    pasos.empieza({11882, "Recalculando el stock..."});
    if (!intercambio.f_actualizar_stock()) return pasos.fallida({11884, "No se ha podido recalcular el stock"});
    pasos.hecho({11883, "Stock recalculado"});

    pasos.empieza({11665, "Registrando la sincronización..."});
    // The order matters: if the shop can't store its part, the centre keeps the old time of the
    // last exchange, and the destructor of turno gives the turn back.
    if (!intercambio.f_terminar() || !turno.f_terminar()) return pasos.fallida(SIN_REGISTRAR);
    pasos.hecho({11667, "Sincronización registrada"});
    // Only a notice: the exchange counts as done, and the answer of aviso is ignored.
    if (intercambio.f_sin_encargado())
        aviso(FALLIDO, idioma->getitem({15610, "La central no ha dado de alta en este almacén a nadie que pueda sincronizar. Hasta entonces"
                                               " siguen los encargados que ya había."}), true);
    return 1;
}
