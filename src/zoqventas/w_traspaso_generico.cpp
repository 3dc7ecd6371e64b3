/*
 * Moves a quantity from one article to another in the stock and can hand the result on for sale. A
 * found article shows its price and passes the focus on, from the first search to the second and
 * from there to the button that saves and sells. Both saving buttons go through f_guardar, which
 * gives the two keys and the quantity to nvo_stock and sends the focus to whatever is missing.
 */
#include "zoqventas/w_traspaso_generico.h"
#include "values/mask.h"
#include "zoqarticulos/labels/f_imprimir_etiquetas.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_traspaso_generico> opens {"w_traspaso_generico"};

w_traspaso_generico::w_traspaso_generico() {
    change({.width = 2830, .height = 960, .title = "BAJA DE ARTÍCULOS", .tag = "I:10992#", .kind = Kind::Response});
    uo_1.cb_buscar.change({.text = "F8"});
    const struct { uo_buscaarticulo &articulo; StaticText &pvp; Control &siguiente; } lados[] = {
        {uo_1, em_3, uo_2.sle_codigo}, {uo_2, em_4, pb_4}};
    for (const auto &lado : lados) {
        lado.articulo.sle_codigo.keyDown = [] { return 0; };     // F8 and F9 are keys of the window
        // Capturing lado by value copies only its references, which point to members of the window
        // and so outlast the array.
        lado.articulo.ue_clicked = [lado] {
            const bool hallado = lado.articulo.get_pk() > 0;
            lado.pvp.setText(hallado ? shown(lado.articulo.istr.pvp, "###,##0.00") : "");
            if (hallado) lado.siguiente.setFocus();
        };
    }
    pb_1.clicked = [this] {
        if (!f_guardar()) return;
        p_1.setVisible(true);
        startTimer(3);
    };
    pb_2.clicked = [this] {
        const str_paso_ventana &alta = uo_2.istr;
        const long cantidad = em_2.value().toLong();
        // Labels need a chosen article and a whole quantity above zero, and the question comes
        // last, so nobody is asked in vain.
        if (alta.pk > 0 && cantidad > 0 && confirmed({11611, "¿Desea imprimir %1 etiquetas de %2?"},
                                                     {QString::number(cantidad), alta.descripcion}, {10078, "Aviso"}))
            printLabels({.lista = {{.art_pk = alta.pk, .talla = alta.talla, .cantidad = cantidad}},
                         .modelo = ETIQUETA_NORMAL});
    };
    pb_3.clicked = [this] { leave(); };
    pb_4.clicked = [this] {
        if (!f_guardar()) return;
        // The caller gets a copy of the article taken in, with the quantity and the key of the one
        // written off added to it.
        str_paso_ventana linea = uo_2.istr;
        linea.cantidad = em_2.amount();
        linea.baja_pk = uo_1.get_pk();
        leave(linea);
    };
    pb_5.clicked = [this] { f_reset(); };
}

void w_traspaso_generico::open() {
    w_raiz::open();
    em_2.setMask(quantityMask(), MaskKind::Decimal);
    pb_2.setVisible(on(ETIQUETAS));
    f_reset();
}

long w_traspaso_generico::key(Key tecla, Modifiers) {
    if (tecla != Key::F8 && tecla != Key::F9) return 0;
    // Posted, so that the key is answered before the search begins.
    post([this, tecla] { (tecla == Key::F8 ? uo_1 : uo_2).f_boton_buscar(); });
    return 1;
}

void w_traspaso_generico::timer() {
    p_1.setVisible(false);
    stopTimer();
}

void w_traspaso_generico::f_reset() {
    uo_1.reset();
    uo_2.reset();
    uo_1.sle_razonsocial.setText(idioma->getitem({11519, "Introduzca código o busque con F8"}));
    em_3.setText("");
    em_4.setText("");
    em_2.setValue(1);
    uo_1.sle_codigo.setFocus();
}

bool w_traspaso_generico::f_guardar() {
    // An empty notice means success. After any other the window stays open with its entries.
    const Mensaje aviso = nvo_stock().f_traspaso(uo_1.get_pk(), uo_2.get_pk(), em_2.amount());
    if (!aviso) return true;
    showNotice(aviso);
    if (aviso == FALTA_LA_BAJA) uo_1.sle_codigo.setFocus();
    if (aviso == FALTA_EL_ALTA) uo_2.sle_codigo.setFocus();
    if (aviso == FALTA_LA_CANTIDAD) em_2.setFocus();
    return false;
}
