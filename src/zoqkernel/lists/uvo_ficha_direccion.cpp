#include "zoqkernel/lists/uvo_ficha_direccion.h"
#include "values/text.h"
#include "windows/window.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmain/nvo_datos.h"

uvo_ficha_direccion::uvo_ficha_direccion(Container &donde, const Face &face, const QString &prefijo)
    : uvo_dw_padre(donde, {.border = Border::None}, {.ib_enter_as_tab = true, .ib_ordenable = false}), cp(prefijo + "_cp"),
      poblacion(prefijo + "_poblacion") {
    change(face);
    keyDown = [this, calle = prefijo + "_dir"](Key tecla, Modifiers) { // Enter leads on there too, though the street may take two lines
        if (tecla != Key::Enter || columnName() != calle) return 0;
        window()->type(Key::Tab);
        return 1;
    };
    itemchanged = [this](long fila, const QString &campo, const QString &escrito) {
        if (campo != cp) return;
        const long codigo = toLong(escrito);
        Value pueblo = "", provincia = item(fila, "prov_pk"), distrito;          // a new postcode: the old town no longer fits
        if (item(fila, "pais_pk") == 1)                                          // in Spain it begins with the number of its province
            (void) sqlca.select("SELECT prov_pk FROM provincia WHERE pais_pk = 1 AND prov_pk = ?", codigo / 1000).into(provincia);
        (void) sqlca.select("SELECT cp_municipio, prov_pk, cp_distrito FROM cp WHERE cp_pk = ?", codigo).into(pueblo, provincia, distrito);
        row(fila).set(poblacion, pueblo).set("prov_pk", provincia).set("cp_distrito", distrito);
    };
}

void uvo_ficha_direccion::f_incluir_codigo_postal() {
    const Row ficha = row(1);
    if (ficha[cp] > 0 && !ficha[poblacion].text().isEmpty() && ficha["pais_pk"] == 1)
        datos->f_incluir_codigo_postal(ficha[cp].toLong(), ficha[poblacion].text(), ficha["prov_pk"].toLong());
}

void uvo_ficha_direccion::f_pagos() {
    if (!on(PAGOS_Y_COBROS))
        for (const char *campo : {"forma_t", "termino_t", "forpa_pk", "pag_term_pk"}) set(QString(campo) + ".visible", 0);
}
