#include "zoqkernel/messages.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/windows/w_mantenimiento_doble.h"

/// The countries and their provinces. Those in somebody's address aren't deleted.
class w_mantenimiento_geografico : public w_mantenimiento_doble {
public:
    w_mantenimiento_geografico() : w_mantenimiento_doble("dw_lista_paises", "dw_lista_provincias", "pais_pk", "pais_desc") {
        change({.height = 2440, .title = "Mantenimientos geográficos", .tag = "I:11798#"});
        dw_1.change({.at = {.height = 2028}});
        tabpage_1.change({.text = "País", .tag = "I:10263#"});
        tabpage_2.change({.text = "Provincia", .tag = "I:10192#"});
        for (Control *boton : std::initializer_list<Control *> {&cb_insertar, &cb_eliminar, &cb_guardar, &pb_1})
            boton->change({.at = {.y = 2180}});
    }
    bool wf_validar_datos() override { return f_completa(f_segunda() ? "prov_desc" : "pais_desc", 10094, 10375); }
    long wf_borrar() override;
};

static const Opens<w_mantenimiento_geografico> opens {"w_mantenimiento_geografico"};

long w_mantenimiento_geografico::wf_borrar() {
    if (dw_1.currentRow() < 1 || !confirmed({10093, "¿Desea eliminar el elemento elegido?"})) return 0;
    const QString clave = f_segunda() ? "prov_pk" : "pais_pk";
    QStringList tablas {"clientes", "proveedores", "usuarios", "dp_dirpostal"};
    if (!f_segunda()) tablas << "provincia";
    for (const QString &tabla : tablas) {
        if (!inUse(tabla, clave, dw_1.current()[clave])) continue;
        showNotice(f_segunda() ? mensaje(11871, "No se puede eliminar esta provincia porque se está usando.")
                   : mensaje(11870, "No se puede eliminar este país porque se está usando."), {}, {10077, "ERROR"});
        return -1;
    }
    return w_mantenimiento_simple::wf_borrar();
}
