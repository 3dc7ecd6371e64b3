/*
 * Puts the customer box uo_buscacliente on a small window of its own and checks which customer a
 * code leads to and when the box reports it. The window's two hooks append to told, so one joined
 * string shows both the reports and their order. The last two tests ask gnvo_clientes directly,
 * without a window.
 */
#include "shop.h"
#include "zoqclientes/uo_buscacliente.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/w_raiz.h"

namespace {
/// Writes down whom the box tells of.
class w_mostrador : public w_raiz {
public:
    w_mostrador() {
        change({.width = 2500, .height = 700});
        uo_cliente.ue_keyup = [this] { told << QString::number(uo_cliente.il_cliente); };
        uo_cliente.ue_cliente_creado = [this] { told << "new"; };
    }
    uo_buscacliente uo_cliente {*this, {.at = {32, 32}, .tab = 10}};
    SingleLineEdit  sle_otro   {*this, {.at = {32, 300, 400, 92}, .tab = 20}};
    QStringList told;
};
const Opens<w_mostrador> opens {"w_mostrador"};
}

TEST(CustomerBox, FollowsTheCodeThatIsTyped) {
    sqlca.exec("INSERT INTO clientes (cli_pk, cli_alm, cli_nombre, cli_activo_sn) VALUES (30, 1, 'PEPE', 1), (300, 1, 'LOLA', 0),"
               " (12345, 1, 'RITA', 1)");
    auto &w = start<w_mostrador>();
    uo_buscacliente &box = w.uo_cliente;
    const QString prompt = box.sle_razonsocial.text();
    // No Enter is sent, so the lookup has to follow the typing. 0100030 must not reach customer
    // 30: after the warehouse, a number below 10000 takes exactly four digits.
    const struct { const char *code; long customer; QString shown; } cases[] = {
        {"01000", 0, "No se ha encontrado"}, {"010003", 3, "MERCERÍA LUNA, S.L."}, {"0100030", 0, "No se ha encontrado"},
        {"010300", 0, "No se ha encontrado"},    // inactive
        {"0112345", 12345, "RITA"}, {"010001", 1, "CLIENTE TPV"}, {"", 0, prompt},
    };
    for (const auto &c : cases) {
        box.sle_codigo.setText("");
        type(box.sle_codigo, c.code);
        EXPECT_EQ(box.il_cliente, c.customer) << c.code;
        EXPECT_EQ(box.sle_razonsocial.text(), c.shown) << c.code;
        EXPECT_EQ(box.invo_clientes.cli_recargo, c.customer == 3);
    }
}

TEST(CustomerBox, TellsOnlyWhatTheUserDoes) {
    auto &w = start<w_mostrador>();
    uo_buscacliente &box = w.uo_cliente;
    EXPECT_TRUE(box.init("010003"));
    EXPECT_EQ(box.invo_clientes.forma_pago, 4);
    EXPECT_EQ(box.invo_clientes.termino_pago, 3);
    click(box.sle_codigo);
    click(w.sle_otro);
    // An empty code is refused and customer 3 stays. Nothing up to the check of told counts as a
    // choice: neither init, nor passing through the field, nor a search closed without a result.
    EXPECT_FALSE(box.init(""));
    EXPECT_EQ(box.il_cliente, 3);
    answer("w_buscacliente");
    click(box.cb_buscar);
    EXPECT_EQ(w.told.join(' '), "");

    answer("w_buscacliente", "010002");
    click(box.cb_buscar);
    EXPECT_EQ(box.sle_codigo.text(), "010002");
    // A created customer is reported by number first and then as new.
    answer("w_nuevocliente", "010003");
    click(box.cb_1);
    type(box.sle_codigo, "010002");
    click(w.sle_otro);
    EXPECT_EQ(w.told.join(' '), "2 3 new 2");
}

TEST(CustomerBox, TheNextCodeReplacesTheLastOne) {
    auto &w = start<w_mostrador>();
    // After Enter the next digit starts a new code, so 3 replaces 2 instead of making 23.
    type(w.uo_cliente.sle_codigo, "2\n3\n");
    EXPECT_EQ(w.uo_cliente.sle_codigo.text(), "3");
    EXPECT_EQ(w.told.join(' '), "2 3");
    keys("2\t");
    EXPECT_EQ(w.uo_cliente.sle_codigo.selectedText(), "");
}

TEST(CustomerBox, AtTheCounterNobodyIsTheWalkInCustomer) {
    auto &w = start<w_mostrador>();
    uo_buscacliente &box = w.uo_cliente;
    const QString prompt = box.sle_razonsocial.text();
    box.ib_estoy_en_venta = true;
    type(box.sle_codigo, "010003\n");
    box.sle_codigo.selectText(1, 6);
    press(Key::Delete);
    EXPECT_EQ(box.il_cliente, 0);
    // Emptying the field only cleared the customer; leaving it picks customer 1 and reports that,
    // while the name field keeps the prompt.
    press(Key::Tab);
    EXPECT_EQ(box.sle_codigo.text(), "010001");
    EXPECT_EQ(box.sle_razonsocial.text(), prompt);
    EXPECT_EQ(w.told.join(' '), "3 1");
}

TEST(CustomerService, FindsOnlyCustomersOfTheUsersWarehouses) {
    sqlca.exec("INSERT INTO clientes (cli_pk, cli_alm, cli_nombre) VALUES (2, 2, 'PEPE')");
    EXPECT_EQ(gnvo_clientes->init("020002").cli_razonsocial, "PEPE");
    // The limit to the user's warehouses applies only with this descriptor set; before that,
    // 020002 is found.
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    EXPECT_FALSE(gnvo_clientes->init("020002"));
    EXPECT_TRUE(gnvo_clientes->init("010002"));
}

TEST(CustomerService, GivesEveryWarehouseItsWalkInCustomer) {
    gi_almacen = 7;
    EXPECT_EQ(gnvo_clientes->init("070001").cli_razonsocial, "CLIENTE TPV");
    // Building another service object must not add a second walk-in customer to warehouse 7.
    nvo_clientes();
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM clientes WHERE cli_alm = 7"), 1);
}
