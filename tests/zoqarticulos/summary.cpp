/*
 * Opens the article summary in a window of its own and loads article 2, then 3, then the unknown
 * 99, comparing all shown values as one string so that a leftover from the previous article would
 * show.
 */
#include "shop.h"
#include "zoqarticulos/uo_resumen_articulo.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/w_raiz.h"

namespace {
class w_resumen : public w_raiz {
public:
    w_resumen() { change({.width = 1700, .height = 600}); }
    uo_resumen_articulo uo_1 {*this};
};
const Opens<w_resumen> opens {"w_resumen"};
}

TEST(ArticleSummary, LeavesNothingOfTheOneBefore) {
    uo_resumen_articulo &summary = start<w_resumen>().uo_1;
    // A picture kept in the database is shown without a file name.
    sqlca.exec("INSERT INTO fot_foto (fot_pk, art_pk, fot_foto) VALUES (1, 2, 'GIF89a')");
    const auto texts = [&] {
        return summary.nombre.text() + '|' + summary.stock.text() + '|' + summary.precio.text() + '|' + summary.uo_1.p_foto.file();
    };
    summary.f_init(2);
    EXPECT_EQ(texts(), "CINTURÓN|5,0|24,20|");
    kernel->f_set_descriptor(SOLO_ENTEROS, "1");
    summary.f_init(3);
    EXPECT_EQ(texts(), "CAFÉ CON LECHE|50|1,10|recursos\\articulos\\nofoto.jpg");
    summary.f_init(99);
    EXPECT_EQ(texts(), "|0|0,00|recursos\\articulos\\nofoto.jpg");
}
