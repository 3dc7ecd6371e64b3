#include "zoqkernel/lists/uvo_ficha_direccion.h"
#include "values/text.h"
#include "windows/window.h"
#include "zoqkernel/nvo_datos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultileng/nvo_multileng.h"

uvo_ficha_direccion::uvo_ficha_direccion(Container &donde, const Face &face, const QString &prefijo)
    : uvo_dw_padre(donde, {.border = Border::None}, {.ib_enter_as_tab = true, .ib_ordenable = false}), cp(prefijo + "_cp"),
      poblacion(prefijo + "_poblacion"), de_usuario(prefijo == "usu"), de_empresa(prefijo == "dp") {
    change(face);
    keyDown = [this, calle = prefijo + "_dir"](Key tecla, Modifiers) { // Enter leads on in the street too, which may take two lines
        if (tecla != Key::Enter || !columnName().endsWith(calle)) return 0;
        window()->type(Key::Tab);
        return 1;
    };
    itemchanged = [this](long fila, const QString &campo, const QString &escrito) {
        if (campo == cp) f_codigo_postal(row(fila), toLong(escrito));
        if (campo != "pais_pk") return;
        f_provincias(escrito.isEmpty() ? Value() : toLong(escrito));
        const DataStore &lista = child("prov_pk");
        row(fila).set("prov_pk", de_usuario && lista.rowCount() ? lista.item(1, "prov_pk") : Value());
    };
    if (de_empresa) f_sin_datos("pais_pk", "pais_desc");
}

/// Another record is shown, or a new one.
void uvo_ficha_direccion::rowFocusChanged(long fila) {
    if (fila) {
        f_provincias(item(fila, "pais_pk"));
        const Value provincia = item(fila, "prov_pk");
        if (!provincia.isNull() && !child("prov_pk").find("prov_pk = " + provincia.text())) {    // of another country: not a change
            const RowStatus antes = status(fila);
            setItem(fila, "prov_pk", Value());
            setStatus(fila, antes);
        }
        if (!de_usuario && !de_empresa) f_termino(item(fila, "pag_term_pk"));
    }
    uvo_dw_padre::rowFocusChanged(fila);
}

void uvo_ficha_direccion::f_provincias(const Value &pais) {
    const bool con_provincias = child("prov_pk").retrieve({}, Where().add("pais_pk = ?", pais)) > 0;
    const bool se_pide = con_provincias || (de_empresa && pais.isNull());        // a company may have neither country nor province
    for (const char *objeto : {"prov_pk", "provincia_t"}) set(QString(objeto) + ".visible", se_pide);
    if (de_empresa) f_sin_datos("prov_pk", "prov_desc");
}

Row uvo_ficha_direccion::f_nuevo() {
    Row ficha = row(insertRow());
    for (const auto &[columna, ajuste] : {std::pair {"forpa_pk", FORMA_DE_PAGO}, {"pag_term_pk", TERMINO_DE_PAGO}})
        if (const long usual = numberOf(ajuste); child(columna).find(QString("%1 = %2").arg(columna).arg(usual)) > 0)
            ficha.set(columna, usual);                           // none is usual, or it isn't offered any more
    return ficha;
}

/// A payment term that isn't offered any more still shows its name in the records that have it.
void uvo_ficha_direccion::f_termino(const Value &termino) {
    DataStore &lista = child("pag_term_pk");
    if (termino.isNull() || lista.find("pag_term_pk = " + termino.text())) return;
    const Value nombre = sqlca.value("SELECT pag_term_desc FROM pag_terminos WHERE pag_term_pk = ?", termino);
    if (!nombre.isNull()) lista.row(lista.insertRow()).set("pag_term_pk", termino).set("pag_term_desc", nombre);
}

void uvo_ficha_direccion::f_sin_datos(const char *columna, const char *nombre) {
    DataStore &lista = child(columna);
    lista.row(lista.insertRow(1)).set(nombre, idioma->getitem({11493, "[Sin Datos]"}));
}

/// A postcode that was typed brings its town and province. An unknown one brings the province of its first two digits, as in Spain.
void uvo_ficha_direccion::f_codigo_postal(Row ficha, long codigo) {
    Value pueblo, distrito, provincia, pais;
    sqlca.select("SELECT cp_municipio, cp_distrito, provincia.prov_pk, ifnull(pais_pk, 1) FROM (SELECT ? AS codigo) AS escrito"
                 " LEFT JOIN cp ON cp_pk = codigo"
                 " LEFT JOIN provincia ON provincia.prov_pk = ifnull(cp.prov_pk, codigo DIV 1000)", codigo)
        .into(pueblo, distrito, provincia, pais);
    const bool conocido = !pueblo.isNull();
    if ((conocido || !provincia.isNull()) && ficha["pais_pk"].isNull()) {
        ficha.set("pais_pk", pais);
        f_provincias(pais);
    }
    const bool aqui = ficha["pais_pk"] == pais;                  // the same number abroad is another place
    ficha.set("cp_distrito", aqui ? distrito : Value());
    const bool conserva = de_usuario || de_empresa;              // a town that somebody has typed stays
    if (aqui && (conocido || !conserva)) ficha.set(poblacion, conocido ? pueblo : Value(""));
    if (aqui && (conocido || !provincia.isNull())) ficha.set("prov_pk", provincia);
}

void uvo_ficha_direccion::f_incluir_codigo_postal() {
    const Row ficha = row(1);
    if (ficha[cp] > 0 && !ficha[poblacion].text().isEmpty() && ficha["pais_pk"] == 1)
        datos->f_incluir_codigo_postal(ficha[cp].toLong(), ficha[poblacion].text(), ficha["prov_pk"]);
}

void uvo_ficha_direccion::f_pagos() {
    if (!on(PAGOS_Y_COBROS))
        for (const char *campo : {"forma_t", "termino_t", "forpa_pk", "pag_term_pk"}) set(QString(campo) + ".visible", 0);
}
