/*
 * Checks where a DataStore's rows and objects land on the screen and on paper, and how barcodes
 * turn into bars. storeOf() builds a store from a layout text and fills it with numbered rows;
 * Painter then answers for sizes, places and hits, and Pages splits the same kind of store into
 * sheets. Places on the screen are compared as numbers worked out from the layout, while isInked()
 * draws a page into an image and looks for dark dots. Tests that change the store mostly build a
 * new Painter or Pages before they ask again.
 */
#include "datawindow/barcode.h"
#include "datawindow/pages.h"
#include "datawindow/painter.h"
#include <QImage>
#include <QPainter>
#include <gtest/gtest.h>
#include <numeric>

/// A store on a layout without a statement, with the numbers from 1 in its first column.
static std::unique_ptr<DataStore> storeOf(const char *layout, long rows) {
    auto store = std::make_unique<DataStore>();
    EXPECT_EQ(store->create(layout), "");
    for (long row = 1; row <= rows; ++row) {
        store->insertRow();
        store->setItem(row, "n", row);
    }
    return store;
}

static const char *list = R"layout(
datawindow(processing=1)
table(column=(name=n type=long) column=(name=hidden type=long) column=(name=name type=char(20)))
header(height=80) detail(height=76) footer(height=80)
column(name=n x=0 y=0 width=320 height=72 label="Number")
column(name=hidden x=320 y=0 width=320 height=72 visible="if(n = 2, 1, 0)")
column(name=name x=640 y=0 width=640 height=72 label="Name")
)layout";

TEST(Painter, RowsAndObjectsAreFoundWhereTheyAreDrawn) {
    const auto store = storeOf(list, 100000);
    const Painter painter(*store);
    const QSizeF view(400, 300);
    // Across, 32 units are 7 pixels, so the widths 320, 320 and 640 become 70, 70 and 140. Down, 4
    // units are one pixel: 20 for the header and the footer, 19 for a row.
    EXPECT_EQ(painter.contentSize(), QSizeF(280, 20 + 100000 * 19 + 20));
    EXPECT_EQ(painter.rowRect(77777), QRectF(0, 20 + 77776 * 19, 280, 19));
    EXPECT_EQ(painter.rowAt(20 + 77776 * 19 + 18), 77777);
    EXPECT_EQ(painter.rowAt(10), 0);
    EXPECT_EQ(painter.objectRect(store->layout().objectNumber("name"), 3), QRectF(140, 20 + 2 * 19, 140, 18));

    struct Case { QPointF at, from; long row; const char *object; };
    // The point lies in the view, from is how far it is scrolled. Scrolled by 19 * 500, y = 25
    // lies 5 pixels into row 501. hidden is hit on row 2 only, where it shows. The header and the
    // last 20 pixels of the view, which belong to the footer, count as row 0. At 38.7 the point is
    // below the 18 pixels of n but still within the row, and n is hit all the same.
    for (const Case &c : {Case {{5, 25}, {}, 1, "n"}, Case {{5, 25}, {0, 19 * 500}, 501, "n"}, Case {{5, 25}, {140, 0}, 1, "name"},
                          Case {{5, 5}, {}, 0, "n_t"}, Case {{100, 25}, {}, 1, ""}, Case {{100, 44}, {}, 2, "hidden"},
                          Case {{390, 25}, {}, 1, ""}, Case {{5, 290}, {}, 0, ""}, Case {{5, 38.7}, {}, 1, "n"}}) {
        const Hit hit = painter.hit(c.at, c.from, view);
        EXPECT_EQ(hit.row, c.row) << c.at.x() << "," << c.at.y();
        EXPECT_EQ(hit.name, c.object) << c.at.x() << "," << c.at.y();
    }
}

TEST(Painter, AGraphOfManyRowsTakesTheRoomThereIs) {
    const auto store = storeOf("datawindow(processing=3)\ntable(column=(name=n type=long))\ndetail(height=76)\n"
                               "graph(name=gr_1 category=\"n\" values=\"n\")", 400);
    // No size of its own, however many rows: a list of 400 would ask for scrolling.
    EXPECT_EQ(Painter(*store).contentSize(), QSizeF(0, 0));
}

TEST(Painter, AWiderColumnMovesTheOthers) {
    const auto store = storeOf(list, 1);
    store->set("n.width", 640);
    const Painter painter(*store);
    EXPECT_EQ(painter.objectRect(store->layout().objectNumber("n_t"), 1).width(), 140);
    // n grows from 70 to 140 pixels, so name moves from 140 to 210 and keeps its width.
    EXPECT_EQ(painter.objectRect(store->layout().objectNumber("name"), 1).left(), 210);
    EXPECT_EQ(painter.objectRect(store->layout().objectNumber("name"), 1).width(), 140);
}

TEST(Painter, ColumnsGiveBackRoomThatTheirTextsDontNeed) {
    const auto store = storeOf(list, 1);
    Painter painter(*store);
    // At 1.5 the 280 pixels become 420, which fits into 430. In a room of 350 the columns give up
    // width until they just fit. A room of 200 is below the size at zoom 1, so the content stays
    // at 280.
    const struct { double room, least, most; } cases[] = {{430, 420, 420}, {350, 345, 350}, {200, 280, 280}};
    for (const auto &[room, least, most] : cases) {
        painter.setZoom(1, 1.5, room);
        EXPECT_GE(painter.contentSize().width(), least) << room;
        EXPECT_LE(painter.contentSize().width(), most) << room;
    }
}

TEST(Painter, HeadingsAreAsHighAsTheirBand) {
    const auto store = storeOf("datawindow(processing=1)\ntable(column=(name=n type=long))\nheader(height=136)\n"
                               "column(name=n width=320 label=\"Number of articles\")", 1);
    EXPECT_EQ(Painter(*store).objectRect(store->layout().objectNumber("n_t"), 1).height(), 32);  // two lines
}

TEST(Painter, AColumnWithoutWidthIsGone) {
    const auto isWhite = [](const DataStore &store) {
        // The strip lies within n on row 1, which runs from 20 to 39. A new QImage has undefined
        // contents, so the strip is white only if the painter fills its background too. The copy
        // merely gives white its size and format.
        QImage shown(400, 60, QImage::Format_RGB32), white = shown.copy(0, 22, 60, 16);
        QPainter onto(&shown);
        Painter(store).paint(onto, {}, shown.size());
        white.fill(Qt::white);
        return shown.copy(0, 22, 60, 16) == white;
    };
    const auto store = storeOf(list, 1);
    EXPECT_FALSE(isWhite(*store));
    store->set("n.width", 0);
    // The columns to the right move up, and the next one, hidden, shows nothing on row 1.
    EXPECT_TRUE(isWhite(*store));
    // A width worked out for each row can't be judged without one and must not pass for 0. The
    // text replaced occurs only at n.
    const QByteArray byRow = QByteArray(list).replace("width=320 height=72 label", "width=\"if(n > 0, 200, 0)\" height=72 label");
    EXPECT_FALSE(isWhite(*storeOf(byRow, 1)));
}

TEST(Painter, RowsGrowWithTheirText) {
    const auto store = storeOf(R"layout(
        table(column=(name=n type=long) column=(name=text type=char(200)))
        detail(height=64 height.autosize=yes)
        column(name=text x=0 y=0 width=640 height=60 height.autosize=yes)
        column(name=n x=0 y=64 width=100 height=60))layout", 3);
    store->setItem(2, "text", "a text that needs several lines, since it is far too long for one of them");
    Painter painter(*store);
    EXPECT_GT(painter.rowRect(2).height(), 2 * painter.rowRect(1).height());
    EXPECT_EQ(painter.rowRect(3).top(), painter.rowRect(2).bottom());
    // n stands below the text. Three pixels above the end of the grown row it is found only if it
    // moved down with it.
    const Hit below = painter.hit({2, painter.rowRect(2).bottom() - 3}, {}, {400, 400});
    EXPECT_EQ(below.row, 2);
    EXPECT_EQ(below.name, "n");
    const QSizeF measured = painter.contentSize();
    painter.setZoom(1);                          // a list does so whenever it renews its scroll bars
    EXPECT_EQ(painter.contentSize(), measured);
}

TEST(Painter, AFrameGrowsWithWhatStandsInIt) {
    const auto store = storeOf(R"layout(
        table(column=(name=n type=long) column=(name=text type=char(200)))
        detail(height.autosize=yes)
        rectangle(name=r x=0 y=0 width=700 height=200)
        column(name=text x=20 y=40 width=640 height=60 height.autosize=yes))layout", 2);
    store->setItem(2, "text", "a text that needs several lines, since it is far too long for one of them");
    Painter painter(*store);
    EXPECT_EQ(painter.rowRect(1).height(), 50);
    // The frame is 50 pixels high and the text starts inside it with one line of 15; the row must
    // grow by more than one further line.
    EXPECT_GT(painter.rowRect(2).height(), 50 + 15);
}

TEST(Painter, LinesOfWhichNothingShowsLeaveNoGap) {
    const auto store = storeOf(R"layout(
        table(column=(name=n type=long))
        detail(height.autosize=yes)
        text(name=a_t text="A" x=0 y=0 width=100 height=60) column(name=a id=n x=100 y=0 width=100 height=60)
        text(name=b_t text="B" x=0 y=60 width=100 height=60) column(name=b id=n x=100 y=60 width=100 height=60)
        text(name=c_t text="C" x=0 y=120 width=100 height=60))layout", 1);
    // Builds a new Painter each time, so the height is measured after the latest change. Each line
    // is 60 units or 15 pixels high and closes up once both its label and its value are gone.
    const auto height = [&] { return Painter(*store).rowRect(1).height(); };
    EXPECT_EQ(height(), 45);
    store->set("b_t.visible", 0);
    EXPECT_EQ(height(), 45) << "its value shows still";
    store->set("b.visible", 0);
    EXPECT_EQ(height(), 30);
    store->set("a.visible", 0);
    store->set("a_t.visible", 0);
    EXPECT_EQ(height(), 15);
}

/// Whether anything was drawn on a part of a page, given in millimetres.
static bool isInked(const Pages &pages, int page, const QRectF &part) {
    constexpr double dots = 8;
    QImage image((pages.size() * dots).toSize(), QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    pages.paint(painter, page, dots);
    // Drawing has to end before the dots are read. bottom() and right() of a QRect are its last
    // dots, so the loops include them.
    painter.end();
    const QRect at = QRectF(part.topLeft() * dots, part.size() * dots).toRect();
    for (int y = at.top(); y <= at.bottom(); ++y)
        for (int x = at.left(); x <= at.right(); ++x)
            if (qGray(image.pixel(x, y)) < 128) return true;
    return false;
}

TEST(Pages, LabelsMeetTheirSheet) {
    const auto store = storeOf(R"layout(
        datawindow(processing=2 units=3 label.width=5000 label.height=3000 label.rows=8 label.columns=3 label.columns.spacing=500
                   print.margin.left=2000 print.margin.top=1000 print.margin.bottom=4000)
        table(column=(name=n type=long))
        rectangle(name=r x=1000 y=1000 width=1000 height=1000 brush.color=0)
        rectangle(name=beyond x=5200 y=0 width=1000 height=1000 brush.color=0))layout", 26);
    const Pages pages(*store, {});
    // A sheet holds 8 * 3 = 24 labels, which leaves two of the 26 for the second page. They fill a
    // line before the next begins, so row 26 stands in the second column.
    EXPECT_EQ(pages.count(), 2);
    const auto label = [](int column, int row) { return QRectF(20 + column * 55, 10 + row * 30, 50, 30); };
    // Units are thousandths of a centimetre: r covers 10 to 20 mm of its label, and mark lies 2 mm
    // inside it.
    const auto mark = [&](int column, int row) { return label(column, row).adjusted(12, 12, -32, -12); };
    const auto white = [&](int column, int row) { return label(column, row).adjusted(22, 0, 0, 0); };
    for (int row = 0; row < 8; ++row)
        for (int column = 0; column < 3; ++column) {
            EXPECT_TRUE(isInked(pages, 1, mark(column, row))) << column << " " << row;
            EXPECT_FALSE(isInked(pages, 1, white(column, row))) << column << " " << row;
        }
    EXPECT_TRUE(isInked(pages, 2, mark(1, 0)));
    // beyond starts at 52 mm in a label 50 mm wide. Uncut, that of the last label would reach into
    // this empty one.
    EXPECT_FALSE(isInked(pages, 2, label(2, 0)));
}

TEST(Pages, WordsThatAreTooLongStayInTheirColumn) {
    const auto store = storeOf(R"layout(
        datawindow(units=3 font.height=-9 print.margin.left=0 print.margin.top=0)
        table(column=(name=n type=long) column=(name=text type=char(200)))
        detail(height.autosize=yes)
        column(name=text x=0 y=0 width=3000 height=400 height.autosize=yes))layout", 1);
    for (const char *text : {"pedidos@textileslevante.es", "ventas@confeccionesmartinezehijosdelsur.es", "SIN-ESPACIOS-EN-TODO-EL-COLOR"}) {
        store->setItem(1, "text", text);
        const Pages pages(*store, {});
        EXPECT_TRUE(isInked(pages, 1, QRectF(0, 4, 30, 4))) << text << ": a second line";
        EXPECT_FALSE(isInked(pages, 1, QRectF(31, 0, 60, 20))) << text;
    }
}

/// The lower ends of a "g" are drawn in the second line of a fixed height, too.
TEST(Pages, TheLastLineIsDrawnWhole) {
    for (int size = 7; size <= 14; ++size) {
        const QString layout = R"layout(
            datawindow(units=3 font.height=-%1 print.margin.left=0 print.margin.top=0)
            table(column=(name=n type=long)) detail(height=3000)
            text(name=heading text="gg gggggggg" x=0 y=0 width=2400 height=%2 height.autosize=%3))layout";
        const auto fixed = storeOf(layout.arg(size).arg(size * 80).arg("no").toUtf8(), 1);
        const auto grown = storeOf(layout.arg(size).arg(size * 80).arg("yes").toUtf8(), 1);
        const Pages cut(*fixed, {}), whole(*grown, {});
        // At 8 dots a millimetre each step is one line of dots. A text of fixed height must have
        // ink on the same lines as one free to grow.
        for (double y = 0; y < 15; y += 0.125) {
            const QRectF line(0, y, 24, 0.125);
            EXPECT_EQ(isInked(cut, 1, line), isInked(whole, 1, line)) << size << " points, " << y << " mm";
        }
    }
}

TEST(Pages, AReportThatIsKeptIsNotCut) {
    // Static, since enlist() is handed only a pointer and a length and the bytes should outlive
    // the call.
    static const QByteArray sums = R"layout(
        datawindow(units=3)
        table(column=(name=n type=long))
        header(height.autosize=yes) summary(height.autosize=yes)
        line(band=header name=l_1 x1=0 y1=500 x2=9000 y2=500)
        text(band=header name=rate_t text="21 %" x=0 y=600 width=9000 height=400)
        text(band=summary name=total_t text="Total" x=0 y=500 width=9000 height=400))layout";
    Layout::enlist("sums", sums.constData(), size_t(sums.size()));
    const QByteArray paper = R"layout(
        datawindow(processing=5 units=3 print.margin.left=1000 print.margin.top=0 print.margin.bottom=0)
        table(column=(name=n type=long))
        detail(height.autosize=yes)
        text(name=lines_t text="" x=0 y=0 width=9000 height=28000)
        report(name=dw_1 dataobject=sums x=0 y=28000 width=9000 keep=no))layout";
    // The report starts at 280 mm, where foot looks for ink on the first page. Not kept, it begins
    // there; kept, it goes to the second page as a whole, where rule, lying across the middle of
    // its line l_1, finds that line near the top.
    const QRectF foot(10, 280, 90, 16), rule(60, 0, 30, 2);
    for (const bool kept : {false, true}) {
        const auto store = storeOf(QByteArray(paper).replace("keep=no", kept ? "keep=yes" : "keep=no"), 1);
        const Pages pages(*store, {});
        ASSERT_EQ(pages.count(), 2);
        EXPECT_NE(isInked(pages, 1, foot), kept);
        EXPECT_EQ(isInked(pages, 2, rule), kept) << "the line above it goes along";
    }
}

TEST(Pages, ARollIsAsLongAsItsContent) {
    const char *layout = "table(column=(name=n type=long)) detail(height=400) footer(height=200)"
                         " column(name=n x=0 y=0 width=900 height=60)";
    const Paper roll {{80, 297}, true};
    const auto few = storeOf(layout, 10);
    const auto many = storeOf(layout, 40);
    const Pages ten(*few, roll), forty(*many, roll);
    EXPECT_EQ(forty.count(), 1);
    // 30 more rows of 400 units are 100 pixels each, and at 96 pixels an inch 3000 pixels are
    // 793.75 mm. The difference leaves the footer and margins out of the sum.
    EXPECT_NEAR(forty.size().height() - ten.size().height(), 30 * 400 / 4 * 25.4 / 96, 0.1);
}

TEST(Barcode, CodesBecomeBars) {
    struct Case { QString text, digits; int modules; };
    const QString twelve = QString(QChar(203)) + QChar(200) + ",9" + QChar(204);                 // in Code 128, with its check character
    // The modules are the widths of bars and gaps added up. EAN-13 has 95; Code 39 takes 12 a
    // character and a gap of 1 between them, so 14 * 13 - 1; Code 128 takes 11 a character and 2
    // more at the end. Twelve plain digits, or a letter that Code 39 lacks, give no bars.
    for (const Case &c : {Case {"8ELCNOF*ghijaf+", "8412345678905", 95}, Case {"*002000123040*", "002000123040", 14 * 13 - 1},
                          Case {twelve, "", 5 * 11 + 2}, Case {"8412345678905", "8412345678905", 95}, Case {"841234567890", "", 0},
                          Case {"*ñ*", "", 0}, Case {"", "", 0}}) {
        const Barcode code = Barcode::read(c.text);
        EXPECT_EQ(code.digits, c.digits) << qPrintable(c.text);
        EXPECT_EQ(std::accumulate(code.bars.begin(), code.bars.end(), 0, [](int sum, char width) { return sum + width - '0'; }), c.modules)
            << qPrintable(c.text);
    }
}
