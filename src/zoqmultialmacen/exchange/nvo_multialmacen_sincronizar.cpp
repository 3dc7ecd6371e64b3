#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/session.h"
#include "zoqmultialmacen/exchange/nvo_intercambio.h"
#include "zoqmultialmacen/exchange/nvo_turno.h"
#include "zoqmultialmacen/nvo_multialmacen.h"
#include "zoqmultileng/nvo_multileng.h"
#include <QScopeGuard>

void nvo_multialmacen::f_numeros_propios() {
    if (gi_almacen < TOPE_CON_BASE_PROPIA)
        for (const char *tabla : {"tallas", "pro_articulo", "color", "tarifas", "fot_foto"})
            indices->f_al_menos(tabla, gi_almacen * NUMEROS_PROPIOS);
}

long nvo_multialmacen::f_sincronizacion(const Aviso &aviso) {
    if (ib_sincronizando) return 0;
    ib_sincronizando = true;
    const auto acabada = qScopeGuard([this] { ib_sincronizando = false; });
    bool seguir = true;
    const auto avisar = [&](long estado, long texto, bool nueva = false, const QString &detalle = "") {
        seguir = aviso(estado, idioma->getitem(texto) + detalle, nueva) && seguir;
    };
    const auto fallida = [&](long texto) {
        avisar(FALLIDO, texto);
        avisar(CANCELADO, 11666, true);
        return -1;
    };

    avisar(EN_CURSO, 11662, true);
    Connection central;
    if (!central.connect({kernel->f_get_descriptor(CENTRAL_BASE), kernel->f_get_descriptor(CENTRAL_USUARIO), centralPassword(),
                          kernel->f_get_descriptor(CENTRAL_SERVIDOR), int(numberOf(CENTRAL_PUERTO))})) return fallida(11664);
    avisar(HECHO, 11663);

    avisar(EN_CURSO, 11665, true);
    nvo_turno turno(central);
    if (const auto respuesta = turno.f_pedir())
        return fallida(respuesta == nvo_turno::OCUPADO ? mensaje(11757, "Otro almacén se está sincronizando. Inténtelo más tarde.")
                       : mensaje(11668, "No se ha podido registrar la sincronización"));
    avisar(HECHO, 11667);

    if (gi_almacen >= TOPE_CON_BASE_PROPIA && turno.f_ultima() == NUNCA) return fallida(SIN_BASE_PROPIA);
    nvo_intercambio intercambio(central, turno.f_inicio(), turno.f_ultima());
    if (intercambio.f_ajena())
        return fallida(mensaje(14200, "Esta tienda ya ha trabajado sola y no puede unirse a la central."
                                      " Empiece con una base de datos nueva."));
    f_numeros_propios();
    if (!intercambio.f_empezar()) return fallida(11668);
    if (!intercambio.f_olvidar_reabiertas()) return fallida(11687);              // before the sales, among which they may be again
    for (const str_tabla &tabla : tablas_intercambio) {
        if (tabla.particular.perdidas && !intercambio.f_atrasada()) continue;
        avisar(EN_CURSO, tabla.textos.empieza, true);
        bool mio = true;
        const bool copiada = intercambio.f_copiar(tabla, [&](int hecho) {
            mio = turno.f_sigo_vivo();
            avisar(EN_CURSO, tabla.textos.empieza, false, hecho < 100 ? QString(" %1 %").arg(hecho) : "");
            return mio && seguir;
        });
        if (copiada) avisar(HECHO, tabla.textos.hecha);
        if (!seguir) {
            aviso(CANCELADO, idioma->getitem({11666, "Sincronización cancelada"}), true);
            return 0;
        }
        if (!copiada) return fallida(tabla.textos.fallida);
    }
    avisar(EN_CURSO, 11882, true);
    if (!intercambio.f_actualizar_stock()) return fallida(11884);
    avisar(HECHO, 11883);

    avisar(EN_CURSO, 11665, true);
    if (!intercambio.f_terminar() || !turno.f_terminar()) return fallida(11668);
    avisar(HECHO, 11667);
    return 1;
}
