#include "zoqventas/counter/w_ventas.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "windows/keypace.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/puede_regalar.h"

// Entering lines and changing them. The cashier scans into `sle_oculta`, or types there how many of the next article; codes are typed into
// `sle_refe`. `cal` prices a line, and after each change recalcula() shows what there is to pay.

// ---- Codes

static constexpr qsizetype ean = 13;             // characters

static Decimal cantidadDe(const QString &texto) { return on(SOLO_ENTEROS) ? toDecimal(texto).truncate(0) : toDecimal(texto); }

/// Whether this is a code, or has something of one, and no quantity: 0,750 is as long as one. A letter alone says nothing.
static bool parece_codigo(const QString &texto) {
    const qsizetype entera = std::max(texto.lastIndexOf(','), texto.lastIndexOf('.')) + 1;
    const bool con_cifras = std::ranges::any_of(texto, [](QChar letra) { return letra.isDigit(); });
    return texto.size() - entera >= CODIGO_MAS_CORTO || (con_cifras && !isNumber(texto));
}

/// What was typed in front of an article, to be read as its quantity. "3-" is 3: a key was missed. 1020-3 is a reference.
static QString sin_guion(const QString &escrito) {
    const QString texto = escrito.trimmed();
    return texto.endsWith('-') ? texto.chopped(1) : texto;
}

str_paso_ventana w_ventas::f_referencia(const QString &ps_cadena) {
    const auto hallar = [](const QString &codigo) {
        // Shops with sizes that don't use EAN-13 have labels of their own, on which size, article and colour stand
        const str_paso_ventana etiqueta = on(TALLAS) && !on(CODIGOS_EAN13) ? gnvo_articulos->f_etiqueta(codigo) : str_paso_ventana();
        return etiqueta ? etiqueta : gnvo_articulos->f_codigo(codigo);
    };
    const QString codigo = ps_cadena.trimmed();
    if (const str_paso_ventana articulo = hallar(codigo)) return articulo;       // a slow scanner's code isn't all in scan()
    const qsizetype leido = scan().text.trimmed().size();
    for (const qsizetype largo : {leido, ean}) { // the characters in front say how many: 25 2000000000022
        if (largo < CODIGO_MAS_CORTO || largo >= codigo.size()) continue;
        str_paso_ventana articulo = hallar(codigo.last(largo));
        if (!articulo) continue;
        const QString delante = sin_guion(codigo.chopped(largo));
        const bool clase = delante.size() == 3 && delante.startsWith(']');     // a scanner can say what kind of code follows: ]E0
        if (!clase && parece_codigo(delante)) return {};         // its Enter was forgotten
        articulo.cantidad = cantidadDe(delante);
        return articulo;
    }
    return {};
}

/// How many of the next article: what was typed in front of it, as long as it doesn't look like a code. 0 when nothing was.
Decimal w_ventas::f_cantidad_escrita() const {
    const QString texto = sin_guion(sle_oculta.text());
    return parece_codigo(texto) ? Decimal(0) : cantidadDe(texto);
}

/// Enter in either box. A code becomes a line. What is too short for a code is the quantity of the next line, or in the box for codes a
/// mistake.
void w_ventas::f_codigo(SingleLineEdit &casilla) {
    const QString texto = casilla.text().trimmed();
    const bool es_codigo = texto.size() >= CODIGO_MAS_CORTO;
    const bool en_la_cantidad = &casilla == &sle_oculta;
    if (texto.isEmpty() || (en_la_cantidad && !es_codigo)) return;
    str_paso_ventana articulo = es_codigo ? f_referencia(texto) : str_paso_ventana();
    if (const Decimal escrita = f_cantidad_escrita(); escrita > 0) {
        if (en_la_cantidad && articulo.pk < 1) return;           // 0,750 is as long as a code, and weighs something
        if (!en_la_cantidad) articulo.cantidad = escrita;
    }
    // Somebody who has clicked on an amount types it there. A scanner that sends Tab goes on with the next code
    auto *elegida = isDown(Key::Tab) ? nullptr : dynamic_cast<TextBox *>(focused());
    if (f_introducir_linea(articulo)) {
        if (elegida && !elegida->readOnly() && elegida != &sle_oculta && elegida != &sle_refe) elegida->setFocus();
        return;
    }
    ib_introduce_linea = true;                   // the next scan takes its place, where it would have been the next quantity
    post([&casilla] {
        casilla.setFocus();
        casilla.selectAll();
    });
}

Row w_ventas::f_poner_linea(const str_paso_ventana &articulo, const Decimal &cantidad) {
    Row linea = dw_ventadetalle.row(dw_ventadetalle.insertRow());
    linea.set("art_pk", articulo.pk).set("articulos_art_ref", articulo.referencia).set("articulos_art_desc", articulo.descripcion)
        .set("vendet_cant", cantidad).set("ventas_det_estado", VENDIDA).set("pro_pk", articulo.pro_pk)
        .set("cod_pk", articulo.cod_pk);
    if (articulo.talla) linea.set("ventas_det_talla_pk", articulo.talla.pk).set("ventas_det_talla_alm", articulo.talla.alm);
    if (articulo.baja_pk > 0) linea.set("ventas_det_art_pk2", articulo.baja_pk);
    if (on(TALLAS))
        linea.set("pro_articulo_proa_ref", articulo.modelo).set("color", articulo.color_pk > 0 ? Value(articulo.color_pk) : Value())
            .set("talla", gnvo_articulos->f_get_talla(articulo.tipta_pk));
    return linea;
}

bool w_ventas::f_ref_externa(const QString &ps_cadena, const Decimal &pl_cantidad) {
    const str_paso_ventana articulo = gnvo_articulos->f_cod_barras(ps_cadena);
    if (!articulo) return false;
    const Row linea = f_poner_linea(articulo, pl_cantidad);
    cal->calculo(linea, cabecera, nvo_calclinea::Precios::DelArticulo);
    dw_ventadetalle.f_select_row(linea.number());
    recalcula();
    return true;
}

bool w_ventas::f_introducir_linea(const str_paso_ventana &articulo) {
    const auto no_hay = [this] {
        f_aviso(falta({155, "No se encuentra ningún artículo con este código."}));
        return false;
    };
    const Decimal cantidad = articulo.cantidad > 0 ? articulo.cantidad : Decimal(1);
    if (articulo.pk < 1 || cantidad >= 100000) return no_hay();  // two codes in one look like an enormous quantity
    if (porTallas() && !articulo.talla) return no_hay();         // nobody knows from which shelf it comes
    if (cabecera.tipov_pk == DEVOLUCION && !cabecera.marcando() && !en_curso()) {         // nothing comes back after all: the customer buys
        f_tipoventa(VENTA);
        desactiva();
    }
    Row linea = f_poner_linea(articulo, cantidad);
    const long fila = linea.number();
    if (!cal->calculo(linea, cabecera)) {
        dw_ventadetalle.deleteRow(fila);
        return no_hay();
    }
    if (on(AVISO_BAJO_STOCK) && gnvo_pedidos->f_bajo_stock(articulo.pk, porTallas() ? articulo.talla : ShopKey())) {
        beep(2000, 80);
        linea.set("imagen_foto", "recursos\\stock_rojo.jpg");
    }
    dw_ventadetalle.f_select_row(fila);
    ib_introduce_linea = true;                   // Enter has done its work: the focus stays
    st_error.f_callar();
    for (SingleLineEdit *casilla : {&sle_oculta, &sle_refe}) casilla->setText("");
    sle_oculta.setFocus();
    recalcula();
    if (linea["vendet_imp_unit"].orZero() == 0) {                // a price is missing, and the queue wouldn't notice
        beep();
        f_aviso({423, "Este artículo no tiene precio."});
    }
    return true;
}

void w_ventas::f_boton_baja_articulos() {
    const Reply respuesta = ask("w_traspaso_generico");
    const auto *articulo = respuesta.as<str_paso_ventana>();
    if (articulo && articulo->pk > 0 && f_introducir_linea(*articulo)) dw_ventadetalle.current().set("ventas_det_estado", DEFECTUOSA);
}

// ---- Prices by hand

bool w_ventas::f_desbloquear() {
    ib_desbloqueado = ib_desbloqueado || kernel->f_get_descriptor(CLAVE_PRECIOS).isEmpty() || ask("w_cambiar_descuento").number() == 1;
    return ib_desbloqueado;
}

void w_ventas::f_habilitar_precios_libres(const QString &columna) {
    if (!pb_precios_libres.enabled() || dw_ventadetalle.rowCount() == 0 || !f_desbloquear()) return;
    ib_dto_linea_activado = true;
    dw_ventadetalle.set("vendet_imp_unit.tabsequence", 10);
    dw_ventadetalle.set("vendet_dto.tabsequence", 20);
    dw_ventadetalle.f_escribir(dw_ventadetalle.currentRow(), columna);
    is_precio = dw_ventadetalle.text();
}

/// Leaves the prices, with the one at hand as it was before it was typed over.
void w_ventas::f_dejar_precio() {
    if (dw_ventadetalle.text() != is_precio) {
        dw_ventadetalle.setText(is_precio);
        f_precio_escrito(fila());
    }
    sle_oculta.setFocus();
}

void w_ventas::f_precio_escrito(long fila) {
    if (fila < 1 || !dw_ventadetalle.acceptText()) return;       // the line is gone
    Row linea = dw_ventadetalle.row(fila);
    linea.set("modificado_manualmente", 1);
    cal->calculo(linea, cabecera);
    recalcula();
}

// ---- The chosen line

/// Turns a line into one of goods that come back, or into a sold one again: the quantity of those is below 0, and so are their amounts.
static void dar_la_vuelta(Row linea) {
    for (const char *columna : {"vendet_cant", "vendet_unidad"}) linea.set(columna, -linea[columna].number());
}

/// Changes the state of the chosen line. Each press of the key leads to the next one that the shop uses: sold, a gift, defective, broken,
/// returned, and sold again.
void w_ventas::f_estado() {
    const long fila = this->fila();
    if (fila < 1 || cabecera.apartada() || (cabecera.tipov_pk == DEVOLUCION && !cabecera.marcando())) return; // F8 begins and ends a return
    Row linea = dw_ventadetalle.row(fila);
    const bool venta_normal = cabecera.tipov_pk == VENTA;
    const bool era_gratis = linea["vendet_imp_unit"] == 0;
    const Value antes = linea["ventas_det_estado"];
    long estado = antes.toLong();
    bool gratis = era_gratis;
    if (antes == VENDIDA) {
        if (!venta_normal) estado = on(DEVOLUCIONES) ? DEVUELTA : VENDIDA;
        else if (era_gratis) estado = DEFECTUOSA;
        else if (on(TECLA_REGALO) && (on(REGALO_CON_ENCARGADO) || f_puede_regalar())) {
            if (!f_puede_regalar()) return;      // the manager says no
            gratis = true;
        } else if (!on(BAJAS_Y_CAMBIOS) && on(DEFECTUOSOS)) {
            estado = DEFECTUOSA;
            gratis = true;
        } else if (on(ROTURAS)) estado = ROTA;
        else if (on(DEVOLUCIONES) && on(TECLA_DEVOLUCION)) estado = DEVUELTA;
    } else if (antes == DEVUELTA) {
        if (cabecera.tipov_pk == DEVOLUCION || (venta_normal && on(TECLA_DEVOLUCION))) estado = VENDIDA;
    } else if (antes == DEFECTUOSA) {
        estado = on(ROTURAS) ? ROTA : VENDIDA;
        gratis = false;
    } else estado = antes == ROTA ? VENDIDA : DEVUELTA;

    if (gratis != era_gratis) cal->regalo(linea);
    if ((estado == DEVUELTA) != (linea["vendet_cant"] < 0)) dar_la_vuelta(linea);
    if (estado == DEVUELTA && cabecera.il_tipo_devolucion == str_venta::DeUnTicket) linea.set("max", linea["vendet_cant"]);
    linea.set("ventas_det_estado", estado);
    recalcula();
}

void w_ventas::f_cantidad(int mas) {
    Row linea = dw_ventadetalle.row(fila());
    if (ib_readonly() || cabecera.apartada() || linea.number() < 1) return;
    if (!linea["ventas_det_art_pk2"].isNull()) return;           // as many were written off as the line says
    const Decimal cantidad = linea["vendet_cant"];
    const Decimal vendidas = linea["max"];       // below 0 for what comes back
    if (cabecera.marcando() && !(cantidad < 0)) return;                   // the line hasn't been marked
    if (mas < 0 && !(sle_oculta.text() + sle_refe.text()).isEmpty()) return;     // the sign is being typed into a code or a quantity
    const bool ultima = mas > 0 ? cantidad >= -1 && cantidad <= 0 : cantidad >= 0 && cantidad <= 1;
    const bool todas = mas < 0 && vendidas < 0 && cantidad <= vendidas;          // no more comes back than was sold
    if (ultima || todas) return;
    linea.set("vendet_cant", cantidad + mas);
    recalcula();
}

void w_ventas::f_borrar_linea() {
    const long fila = this->fila();
    if (fila < 1) return;
    const QString articulo = dw_ventadetalle.item(fila, "articulos_art_desc");
    dw_ventadetalle.deleteRow(fila);
    dw_ventadetalle.f_select_row(std::max(1L, fila - 1));
    if (cabecera.il_tipo_devolucion == str_venta::DeUnTicket && !en_curso()) return f_devolucion();      // another receipt can follow
    if (cabecera.tipov_pk == DEVOLUCION) venta->f_devuelta(cabecera, dw_ventadetalle);
    // Without goods that come back it is a sale like any other; without any line another receipt may come back instead
    if (cabecera.tipov_pk == DEVOLUCION && !cabecera.marcando() && en_curso() && dw_ventadetalle.find("ventas_det_estado = 1") < 1)
        f_tipoventa(VENTA);
    if (!en_curso()) {                           // the customer has left, and took his money along
        for (Importe_venta *casilla : {&pago, &tarjeta}) casilla->setValue(0);
        f_quitar_vale();
    }
    desactiva();
    f_aviso({12024, "Borrado de la venta: %1"}, articulo);       // so that one Esc too many doesn't go unnoticed
    recalcula();
}
