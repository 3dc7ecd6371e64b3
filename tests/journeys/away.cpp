/*
 * Asks the same things with the database connected and after sqlca.disconnect(): a login, and a
 * code typed into three search boxes. With the connection, a wrong password gives 101 and an
 * unknown code is reported as not found. Without it, the login has to give ERROR_DE_DATOS and the
 * boxes a database error, so that a lost connection isn't mistaken for a negative answer. Closing
 * the register and checking a delivery note must then report the failure too. Both windows are
 * opened while the connection still stands.
 */
#include "shop.h"
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqcaja/w_cerrarcaja.h"
#include "zoqclientes/uo_buscacliente.h"
#include "zoqkernel/messages.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"

// While the server is away.

namespace {

struct w_codigos : w_raiz {
    w_codigos() { change({.width = 2600, .height = 900}); }
    uo_buscacliente uo_1 {*this, {.at = {20, 20}}};
    uo_buscaproveedor uo_2 {*this, {.at = {20, 220}}};
    uo_buscaarticulo uo_3 {*this, {.at = {20, 420}}};
};
const Opens<w_codigos> opens {"w_codigos"};

}

TEST(ServerAway, NobodySaysWhatHeCannotKnow) {
    idioma->f_init(1);
    auto &closing = start<w_cerrarcaja>();
    auto &codes = start<w_codigos>();
    EXPECT_EQ(nvologin->f_rechazo(nvologin->verify("ana", "wrong")), 101);
    // Types the code into all three boxes and then reads the three names, so that one comparison
    // with a list of three equal texts covers them all.
    const auto answers_to = [&](const char *code) {
        for (SingleLineEdit *box : {&codes.uo_1.sle_codigo, &codes.uo_2.sle_codigo, &codes.uo_3.sle_codigo}) type(*box, code);
        return QStringList {codes.uo_1.sle_razonsocial.text(), codes.uo_2.sle_razonsocial.text(), codes.uo_3.sle_razonsocial.text()};
    };
    EXPECT_EQ(answers_to("9"), QStringList(3, "No se ha encontrado"));

    sqlca.disconnect();
    EXPECT_EQ(nvologin->f_rechazo(nvologin->verify("ana", "ana")), ERROR_DE_DATOS);
    EXPECT_EQ(answers_to("8"), QStringList(3, "Se ha producido un error en la base de datos."));
    closing.toFront();
    click(closing.cb_cerrarcaja);                // no question whether to close a register that doesn't balance
    EXPECT_TRUE(opened<w_cerrarcaja>());
    answerMessage(1, "Siguen en la pantalla");   // and not that the data are wrong
    showUnsaved();
    // The row is filled in by hand, without a retrieve, so there is something to check although
    // the connection is gone. The verdict is expected in the row's own aviso column.
    DataStore note("dw_importar_albaranes");
    note.row(note.insertRow()).set("art_pk", 1).set("albaran", "A1").set("cantidad", 1).set("precio", 1);
    gnvo_pedidos->f_revisar_albaran(note.row(1));
    EXPECT_EQ(note.item(1, "aviso"), idioma->getitem(ERROR_DE_DATOS));
    EXPECT_FALSE(dataErrors().isEmpty());
}
