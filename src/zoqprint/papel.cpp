/*
 * Prints lists, either as they are or on a sheet with a heading. f_papel builds that sheet: it
 * fills in the texts and copies the rows into a nested report. f_imprimir_lista leaves the
 * building to the function it is given, and turns the outcome of print() into its answer.
 */
#include "zoqprint/papel.h"
#include "printing/printer.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_datos.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

void f_papel(DataStore &hoja, const DataStore &lista, const str_papel &cabecera) {
    hoja.setLayout("dwc_listado_print");
    hoja.set("dw_1.dataobject", cabecera.layout.isEmpty() ? lista.layoutName() : cabecera.layout);
    hoja.insertRow();
    // Matched by name, because a paper layout may have other columns than the list on the screen.
    lista.copyRows(1, lista.rowCount(), hoja.child("dw_1"), 0, DataStore::By::Name);
    const std::pair<const char *, QString> textos[] = {
        {"titulo", cabecera.titulo}, {"almacen", cabecera.almacen},
        {"fini", cabecera.desde}, {"ffin", cabecera.hasta}, {"empresa", datos->f_nombre()},
        {"nif", datos->f_cif()}, {"direccion", datos->f_dir()}, {"poblacion", datos->f_poblacion()}, {"telefono", datos->f_telf()}};
    for (const auto &[nombre, texto] : textos) hoja.set(QString(nombre) + ".text", texto);
    hoja.set("fini_t.visible", !cabecera.desde.isEmpty());
    hoja.set("ffin_t.visible", !cabecera.hasta.isEmpty());
    idioma->f_formatear(hoja);
}

long f_imprimir_lista(const DataStore &lista, const QString &nombre, const std::function<void(DataStore &)> &f_hoja) {
    if (lista.rowCount() < 1) {
        showNotice(falta({11328, "No hay nada que imprimir."}));
        return 0;
    }
    DataStore hoja;
    if (f_hoja) f_hoja(hoja);
    if (print(f_hoja ? hoja : lista, {.printer = lsi_listados, .name = nombre})) return 1;
    // print() is also false when the user stops it; only an error text marks a failure.
    if (lastPrintError().isEmpty()) return 0;
    showWarning({11406, "No se ha podido imprimir."});
    return -1;
}
