/*
 * Translates a small window built for the purpose, and a printed report, and checks which texts
 * change. A tag such as "I:13#" names the text that replaces a label; f_init() loads a language
 * and f_formatear() then walks through the window or report, including nested panels and child
 * reports. Typed values, objects without such a tag and the shared layout have to stay as they
 * are.
 */
#include "shop.h"
#include "windows/frame.h"
#include "zoqmultileng/nvo_multileng.h"

namespace {

class uo_datos : public Panel {
public:
    uo_datos(Container &host, const Face &face) : Panel(host, face) {}
    StaticText     st_cliente {*this, {.at = {0, 0, 400, 80}, .text = "Cliente:", .tag = "I:10366#"}};
    // Has the same tag as the label above, but holds what a user typed, so it must not be
    // translated.
    SingleLineEdit sle_nombre {*this, {.at = {0, 100, 400, 80}, .text = "Ana", .tag = "I:10366#"}};
};

class w_ficha : public Frame {
public:
    w_ficha() {
        // Runs when the members below are complete, so the menu is already filled when it is set.
        change({.title = "Mantenimiento de textos", .tag = "I:11513#"});
        setMenu(menu);
    }
    Menu           menu;
    MenuItem       m_principal {menu, "m_principal", {.text = "!!Principal"}};
    MenuItem       m_usuario   {m_principal, "m_usuario", {.text = "!!Cambiar usuario\tF10", .tag = "I:11#", .shortcut = "F10"}};
    // Blanks and a colon around the mark are ignored: the text becomes "Save", without a colon.
    CommandButton cb_guardar {*this, {.at = {0, 0, 400, 80}, .text = "Guardar", .tag = " I:13# : "}};
    CommandButton cb_antes   {*this, {.at = {0, 0, 400, 80}, .text = "Antes", .tag = "I:10806#"}};          // whose text has a colon
    // A bare number without "I:" is no mark.
    CommandButton cb_otro    {*this, {.at = {0, 0, 400, 80}, .text = "Otro", .tag = "10058"}};
    uo_datos      uo_1       {*this, {.at = {0, 0, 400, 80}}};
    DataWindow    dw_1       {*this, {.at = {0, 0, 400, 80}, .tag = "I:13#", .layout = "dw_articulo"}};
};
const Opens<w_ficha> opens {"w_ficha"};

}

TEST(Translation, ReachesAllThatIsLabelledAndNothingThatIsTyped) {
    auto &w = start<w_ficha>();
    // Kept from before the translation, to compare with a fresh DataStore at the end: formatting
    // one window must not change the layout for others.
    const QString family = w.dw_1.get("famart_pk_t.text").text();
    w.dw_1.set("art_ref_t.tag", "I:10450#");     // a window may call a column otherwise
    // Translating back and forth would show a colon being added on each pass, as in "Customer::".
    for (long language : {2, 1, 2}) {            // a colon stays one colon
        idioma->f_init(language);
        idioma->f_formatear(w);
    }
    EXPECT_EQ(w.title(), idioma->getitem(11513));
    EXPECT_EQ(w.m_principal.text(), "!!Principal");
    EXPECT_EQ(w.m_usuario.text(), "Change user");
    EXPECT_EQ(w.cb_guardar.text(), "Save");
    EXPECT_EQ(w.cb_antes.text(), "Before:");
    EXPECT_EQ(w.cb_otro.text(), "Otro");
    EXPECT_EQ(w.uo_1.st_cliente.text(), "Customer:");
    EXPECT_EQ(w.uo_1.sle_nombre.text(), "Ana");
    EXPECT_EQ(w.dw_1.get("famart_pk_t.text").text(), "Category:");
    EXPECT_EQ(w.dw_1.get("art_ref_t.text").text(), "Model:");
    EXPECT_EQ(w.dw_1.get("gb_1_t.text").text(), "Details");
    EXPECT_EQ(w.dw_1.shown(w.dw_1.layout().objectNumber("estart_pk"), w.dw_1.insertRow()), "ACTIVE");
    EXPECT_EQ(DataStore("dw_articulo").get("famart_pk_t.text").text(), family);
}

TEST(Translation, ReachesTheReportsOnAPaper) {
    DataStore ticket("dwc_ticket");
    idioma->f_init(2);
    idioma->f_formatear(ticket);
    EXPECT_EQ(ticket.child("dw_2").get("vendet_cant_t.text").text(), "Quantity");
    DataStore &pago = ticket.child("dw_3");
    EXPECT_EQ(pago.look(pago.layout().objectNumber("cambio_t"), Look::Text, 0).text(), "Change");
}
