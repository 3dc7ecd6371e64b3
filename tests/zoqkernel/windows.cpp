/*
 * Opens a small payment window and checks how its controls look and behave: the colour of the
 * field that has the focus, amounts typed into masks, passing notices, the question before changes
 * are lost, and buttons. The colours are read from a picture of the window saved to disk, and
 * input goes through the test helpers for keys and clicks. The fixture starts a new window for
 * each test.
 */
#include "shop.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/gb_uo_transparent.h"
#include "zoqkernel/windows/st_aviso.h"
#include "zoqkernel/windows/uo_boton.h"
#include "zoqkernel/windows/uo_webmail.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"
#include <QDir>
#include <QImage>
#include <unistd.h>

namespace {

class w_cobro : public w_raiz {
public:
    w_cobro() {
        change({.width = 1600, .height = 1400, .tag = "I:13#", .kind = Kind::Response});
        devuelto.marksFocus = false;
        dw_1.createFromStatement("SELECT iva_pk, iva_desc FROM tipo_iva");
        dw_1.set("iva_desc.tabsequence", 10);
        dw_1.retrieve();
        uo_1.ue_clicked = [this] { leave("pulsado"); };
    }
    // Pending changes and their saving both hang on guarda: empty means nothing to save, "sí" a
    // saving that succeeds, and other text one that fails.
    bool wf_cambios_pendientes() override { return !guarda.isEmpty(); }
    bool wf_guardar() override { return guarda == "sí"; }
    QString guarda = "";

    uvo_editmask   pago     {*this, {.at = {20, 20}, .tab = 10, .mask = "###,##0.00", .kind = int(MaskKind::Decimal)}};
    uvo_editmask   devuelto {*this, {.at = {20, 160}, .tab = 20, .mask = "###,##0.00", .kind = int(MaskKind::Decimal)}};
    SingleLineEdit total    {*this, {.at = {20, 300, 600, 92}, .text = "12,00", .background = 255, .readOnly = true, .tab = 30}};
    uvo_dw_padre   dw_1     {*this, {.at = {20, 440, 1000, 400}, .tab = 40}};
    st_aviso       st_1     {*this, {.at = {20, 860, 1000, 64}}};
    gb_uo_transparent gb_1  {*this, {.at = {620, 1140, 300, 100}, .background = 255}};
    uo_boton       uo_1     {*this, {.at = {20, 940, 300, 200}}, {.is_texto = "Ya"}};
};
const Opens<w_cobro> opens {"w_cobro"};

} // namespace

class Windows : public testing::Test {
protected:
    w_cobro &w = start<w_cobro>();
    /// The colour of the window's picture at a point of a control, in layout units from its corner.
    QColor colourIn(Control &control, int x, int y) {
        const QString file = QDir::temp().filePath(QString("colours%1.png").arg(getpid()));
        savePicture(w, file);
        // Turns layout units into pixels, 7/32 across and 1/4 down. For pago at 20,20 the point
        // 40,30 is 60*7/32 = 13 and 50/4 = 12, the pixel 13,12.
        const QColor colour = QImage(file).pixelColor((control.x() + x) * 7 / 32, (control.y() + y) / 4);
        QFile::remove(file);
        return colour;
    }
};

TEST_F(Windows, SpeakTheLanguageOfTheirUser) { EXPECT_EQ(w.title(), idioma->getitem(13)); }

TEST_F(Windows, ShowWhereOneTypes) {
    const QColor yellow(255, 255, 128);          // setting COLOR_DEL_FOCO
    EXPECT_EQ(colourIn(w.pago, 40, 30), yellow);
    type(w.pago, "15");
    press(Key::PadDecimal);
    // The tab moves the focus on to devuelto, which has marksFocus off and so must stay white
    // although it is being typed into.
    keys("5\t");
    EXPECT_EQ(w.pago.text(), "15,50");
    EXPECT_EQ(colourIn(w.pago, 40, 30), QColor(Qt::white));
    EXPECT_EQ(colourIn(w.devuelto, 40, 30), QColor(Qt::white)) << "it was told not to";
    click(w.pago);
    keys("7");
    EXPECT_EQ(w.pago.text(), "7,00") << "what is typed replaces the amount";
    click(w.total);
    EXPECT_EQ(colourIn(w.total, 500, 30), QColor(Qt::red)) << "only for reading";
    click(w.dw_1, 2, "iva_desc");
    EXPECT_EQ(colourIn(w.dw_1, 900, 200), yellow);
}

// The frame has a red background of its own, and the second point lies 60 units left of it, on the
// bare window. Equal colours mean that the red isn't painted.
TEST_F(Windows, AFrameShowsWhatIsBehindIt) { EXPECT_EQ(colourIn(w.gb_1, 150, 60), colourIn(w.gb_1, -60, 60)); }

TEST_F(Windows, NoticesGoAwayByThemselves) {
    w.st_1.f_aviso("uno", 0.001);
    // The first notice would end after 1 ms and the second after 30. After 5 ms the second must
    // still be there, so the first one's end may not hide it; after 45 ms it must be gone.
    w.st_1.f_aviso("dos", 0.03);
    EXPECT_EQ(w.st_1.text(), "dos");
    usleep(5000);
    settle();
    EXPECT_TRUE(w.st_1.visible()) << "the second one has its full time";
    usleep(40000);
    settle();
    EXPECT_FALSE(w.st_1.visible());
    w.st_1.f_reposo("marque las líneas");
    // A notice of no duration gives way to the resting text as soon as events are handled.
    w.st_1.f_aviso("uno", 0);
    settle();
    EXPECT_EQ(w.st_1.text(), "marque las líneas");
}

TEST_F(Windows, AskBeforeTheyLoseChanges) {
    // The refused saving comes first, because it leaves the window open for the second round.
    for (const char *saves : {"no", "sí"}) {
        w.guarda = saves;
        answerMessage(1);
        w.leave();
        EXPECT_EQ(opened<w_cobro>() == nullptr, w.guarda == "sí");
    }
}

TEST_F(Windows, AButtonIsPressedOnItsCaptionToo) {
    click(w.uo_1.p_1);
    EXPECT_EQ(answerOf(w).text(), "pulsado");
}
