#include "zoqarticulos/file/uvo_ficha_articulo.h"
#include "values/mask.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqventas/labels/nvo_etiquetas.h"

uvo_ficha_articulo::uvo_ficha_articulo(Container &donde, const Face &face)
    : uvo_dw_padre(donde, {.at = {.width = 3070, .height = 1164}, .border = Border::None, .layout = "dw_articulo"}, {.ib_enter_as_tab = true}) {
    change(face);
    const auto mostrar = [this](bool visible, std::initializer_list<const char *> objetos) {
        for (const char *objeto : objetos) set(QString(objeto) + ".visible", visible);
    };
    const bool tactil = on(31), por_filas = on(77);
    mostrar(on(35), {"tempo_pk", "tempo_pk_t"});
    mostrar(!on(32) && !notOff(34), {"art_codbar", "art_codbar_t", "b_barras"});
    mostrar(on(92), {"art_escandallo", "escandallo_t"});
    mostrar(tactil, {"gb_6_t"});
    mostrar(tactil && por_filas, {"fila", "fila_t", "columna", "columna_t", "boton_comprobar"});
    mostrar(tactil && !por_filas, {"art_orden", "art_orden_t"});
    mostrar(tactil && on(89), {"art_impresora", "t_3_t"});
    set("art_stock_actual.editmask.mask", quantityMask());
    // Elsewhere an article comes from the central warehouse: a shop only says how much of it wants to have.
    if (!gb_tpv_central)
        for (const LayoutObject &campo : layout().objects)
            if (campo.kind == LayoutObject::Column && campo.name != "art_stock_min" && campo.name != "art_stock_max") set(campo.name + ".tabsequence", 0);

    editchanged = [this](long, const QString &columna, const QString &) { if (acceptText()) f_seguir(columna); };
    itemchanged = [this](long fila, const QString &columna, const QString &dato) {
        if (columna != "famart_pk") return;
        f_familia(dato.toLong());
        // The customer goes on paying the same.
        setItem(fila, "art_precio", item(fila, "art_pvp").number() / (1 + familia.iva / 100));
    };
}

void uvo_ficha_articulo::f_familia(long pl_famart_pk) {
    familia = gnvo_articulos->f_datos_familia(pl_famart_pk);
    set("iva.text", ::shown(familia.iva, "#0.##") + " %");
    set("margen.text", ::shown(familia.margen, "#0.##") + " %");
}

void uvo_ficha_articulo::f_seguir(const QString &columna) {
    Row a = row(1);
    if (columna == "fila" || columna == "columna") a.set("art_orden", a["fila"].number() * 10 + a["columna"].number());

    const Decimal con_iva = 1 + familia.iva / 100, medio = a["art_preciomedio"];
    if (columna == "art_pvp") a.set("art_precio", a["art_pvp"].number() / con_iva);
    else if (columna == "art_precio") a.set("art_pvp", (a["art_precio"].number() * con_iva).round(2));
    else if (columna == "art_margen" && medio > 0) {
        const Decimal precio = medio * (1 + a["art_margen"].number() / 100);
        a.set("art_precio", precio).set("art_pvp", (precio * con_iva).round(2));
    } else if (columna == "art_pvp2") {
        const Decimal pvp = a["art_pvp"];
        a.set("art_dto", pvp > 0 ? 100 - a["art_pvp2"].number() * 100 / pvp : 0);
        return;
    } else if (columna != "art_preciomedio" && columna != "art_dto") return;

    if (columna != "art_margen") a.set("art_margen", medio > 0 ? a["art_precio"].number() * 100 / medio - 100 : -1);
    a.set("art_pvp2", a["art_pvp"].number() * (1 - a["art_dto"].number().orZero() / 100));
}

QString uvo_ficha_articulo::f_codigo_propio(long pl_art_pk) {
    const QString prefijo = kernel->f_get_descriptor(90);
    if (prefijo.isEmpty()) return "";
    const QString codigo = prefijo + QString("%1").arg(pl_art_pk, 5, 10, QChar('0'));
    const long control = codigo.size() == 12 ? nvo_etiquetas::f_get_checksum(codigo) : -1;
    return control < 0 ? codigo : codigo + QString::number(control);
}
