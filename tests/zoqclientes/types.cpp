/*
 * Adds a customer type by keyboard and checks that 12,5, typed with a decimal comma, is stored as
 * 12.5.
 */
#include "shop.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"

TEST(CustomerTypes, AreAddedWithTheirDiscounts) {
    auto &w = static_cast<w_mantenimiento_simple &>(*show("w_tipocliente"));
    settle();
    click(w.cb_insertar);
    keys("SOCIO\t12,5");
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT tcli_dto FROM tipo_cliente WHERE tcli_desc = 'SOCIO' AND tcli_pk > 3"), Decimal("12.5"));
}
