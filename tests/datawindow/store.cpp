#include "datawindow/datastore.h"
#include "testing/database.h"
#include <gtest/gtest.h>

static const QString lines = R"layout(
table(update=ventas_det arguments=(("sale", string))
 retrieve="SELECT ven_pk, venca_alm, vendet_pk, art_pk, vendet_cant, vendet_unidad, vendet_dto, 0 AS working FROM ventas_det WHERE ven_pk = :sale ORDER BY vendet_pk")
detail(height=76)
column(name=vendet_cant)
compute(name=total expression="vendet_cant * vendet_unidad")
compute(name=sum band=footer expression="sum(total for all)")
)layout";

class Store : public testing::Test {
protected:
    void SetUp() override {
        sqlca.exec("DELETE FROM ventas_det");
        ASSERT_EQ(store.create(lines), "");
    }
    DataStore store;
};

TEST_F(Store, A) {
    EXPECT_EQ(store.retrieve({"7"}), 0);
    EXPECT_EQ(store.insertRow(), 1);
    store.row(1).set("ven_pk", 7).set("venca_alm", 1).set("vendet_pk", 1).set("art_pk", 3).set("vendet_cant", "2,5").set("vendet_unidad", Decimal("10"));
    EXPECT_EQ(store.item(1, "total"), Decimal("25"));
    EXPECT_EQ(store.value("sum"), Decimal("25"));
    EXPECT_TRUE(store.update());
    EXPECT_EQ(store.retrieve({"7"}), 1);
    EXPECT_EQ(store.value("sum"), Decimal("25"));
    store.row(1).set("vendet_cant", 3);
    EXPECT_EQ(store.value("sum"), Decimal("30"));
    EXPECT_TRUE(store.update());
    EXPECT_EQ(store.retrieve({"7"}), 1);
    EXPECT_EQ(store.value("sum"), Decimal("30"));
    EXPECT_EQ(store.retrieve({"7a"}), 0);
}
