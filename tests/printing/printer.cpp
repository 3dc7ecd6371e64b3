/*
 * Prints data stores to PDF files in a temporary folder and checks the paper itself: pdftotext
 * turns the last file back into words, one string for each page. Where the place of ink or the
 * length of a roll matters, the layout is measured or painted into an image instead. The PDF
 * folder, the chosen printer and the page callback outlive a test, so the fixture sets the first
 * two each time, and whoever sets the callback clears it.
 */
#include "datawindow/datastore.h"
#include "printing/printer.h"
#include "system/programs.h"
#include "testing/database.h"
#include "values/fault.h"
#include <QDir>
#include <QFile>
#include <QImage>
#include <QPainter>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <gtest/gtest.h>

class Printing : public testing::Test {
protected:
    // Googletest makes a new fixture for each test, so the folder starts empty, which the checks
    // for no file rely on.
    void SetUp() override {
        setPdfFolder(folder.path());
        ASSERT_TRUE(choosePrinter(pdfPrinter));
    }

    static QString read(const QString &file) {
        QFile f(file);
        return f.open(QIODevice::ReadOnly) ? QString::fromUtf8(f.readAll()) : QString("missing");
    }
    /// What stands on each page of the file printed last, with one blank between the words.
    static QStringList pages() {
        // pdftotext ends each page with a form feed. Without SkipEmptyParts the piece after the
        // last one would count as a page; a page that gives no characters is not counted either.
        const Ended text = runProgram("pdftotext", {"-layout", lastPdf(), "-"});
        EXPECT_TRUE(text) << qPrintable(text.errors);
        QStringList all = text.output.split('\f', Qt::SkipEmptyParts);
        for (QString &page : all) page = page.simplified();
        return all;
    }
    static void addLines(DataStore &lines, long many, const QString &what, const Decimal &price) {
        for (long i = 0; i < many; ++i) lines.row(lines.insertRow()).set("n", i + 1).set("what", what).set("price", price);
    }
    QTemporaryDir folder;
};

TEST_F(Printing, CanBeStoppedBeforeAnythingIsOnPaper) {
    DataStore store;
    ASSERT_EQ(store.create("table(column=(name=n type=long)) detail(height=400) column(name=n x=0 y=0 width=3000 height=60)"), "");
    for (long n = 1; n <= 100; ++n) store.row(store.insertRow()).set("n", n);
    int last = 0;
    // Returning false stops the job. With three pages or more, pages 1 and 2 pass and page 3 is
    // refused; with fewer nothing is refused, and the check on print fails.
    onPage = [&](int page, int pages) {
        last = page;
        return pages < 3 || page < 3;
    };
    EXPECT_FALSE(print(store));
    // The callback refers to a local variable, so it must be gone before the test ends.
    onPage = {};
    EXPECT_EQ(last, 3);
    EXPECT_EQ(lastPrintError(), "");
    EXPECT_TRUE(QDir(folder.path()).isEmpty());
}

TEST_F(Printing, EveryPageHasItsHeadingNumberAndTotal) {
    DataStore store;
    ASSERT_EQ(store.create(R"layout(
        table(column=(name=n type=long) column=(name=family type=long))
        header(height=100) detail(height=64) footer(height=80) summary(height=80)
        group(level=1 by=("family") header.height=80 trailer.height=70)
        text(band=header name=title text="Report" x=0 y=0 width=900 height=60)
        compute(band=header.1 name=begins x=0 y=0 width=900 height=60 expression="'<Family ' + family")
        column(name=n x=0 y=0 width=900 height=60)
        compute(band=trailer.1 name=ends x=0 y=0 width=900 height=60 expression="sum(n for group 1) + '>'")
        compute(band=summary name=all x=0 y=0 width=900 height=60 expression="'Total ' + sum(n for all)")
        compute(band=footer name=page x=0 y=0 width=1500 height=60
            expression="'Page ' + page() + ' of ' + pagecount() + ' with ' + sum(n for page)")
        )layout"), "");
    // Family 1 holds 1 to 150, whose sum is 150 * 151 / 2 = 11325; family 2 holds the other fifty
    // with 20100 - 11325 = 8775.
    for (long n = 1; n <= 200; ++n) store.row(store.insertRow()).set("n", n).set("family", n <= 150 ? 1 : 2);
    ASSERT_TRUE(print(store));

    const QStringList all = pages();
    ASSERT_GT(all.size(), 2);
    long sum = 0;
    for (qsizetype i = 0; i < all.size(); ++i) {
        // The group's heading has to follow the title even where a family goes on from the page
        // before, and the footer comes last, after the summary, too.
        static const QRegularExpression page("^Report <Family (\\d) .*Page (\\d+) of (\\d+) with (\\d+)$");
        const auto found = page.match(all[i]);
        ASSERT_TRUE(found.hasMatch()) << qPrintable(all[i]);
        EXPECT_EQ(found.captured(2).toInt(), i + 1);
        EXPECT_EQ(found.captured(3).toInt(), all.size());
        sum += found.captured(4).toLong();
        EXPECT_EQ(all[i].contains("Total 20100"), i + 1 == all.size());
    }
    // Page sums that add up to this show that no row is lost or counted twice at a page break.
    EXPECT_EQ(sum, 20100);
    const QString text = all.join(' ');
    EXPECT_EQ(text.count("11325>"), 1);
    EXPECT_EQ(text.count("8775>"), 1);
}

TEST_F(Printing, PagesAddUpWhereOnlySumsArePrinted) {
    DataStore store;
    // Rows without height take no room, so the trailers fill the pages. int(n / 7) puts 1 to 6 in
    // the first group and seven rows in each later one, up to 994 to 1000: 143 groups.
    ASSERT_EQ(store.create(R"layout(
        table(column=(name=n type=long))
        detail(height=0) footer(height=80) group(level=1 by=("int(n / 7)") header.height=0 trailer.height=70)
        compute(band=trailer.1 name=ends x=0 y=0 width=900 height=60 expression="last(n for group 1)")
        compute(band=footer name=page x=0 y=0 width=1500 height=60 expression="'= ' + sum(n for page)")
        )layout"), "");
    for (long n = 1; n <= 1000; ++n) store.row(store.insertRow()).set("n", n);
    ASSERT_TRUE(print(store));
    long sum = 0;
    const QStringList all = pages();
    for (const QString &page : all) sum += page.section("= ", 1).toLong();
    EXPECT_GT(all.size(), 2);
    EXPECT_EQ(sum, 500500);
}

TEST_F(Printing, NestedReportsFlowOverThePages) {
    DataStore receipt("receipt");
    receipt.insertRow();
    addLines(receipt.child("lines"), 100, "Shirt", 12);
    addLines(receipt.child("more"), 1, "Belt", Decimal("7.5"));
    addLines(receipt.child("last"), 1, "Thanks", 0);
    ASSERT_TRUE(print(receipt));
    EXPECT_EQ(pages().size(), 1);                // as narrow as a receipt: on a roll

    // A price placed further right makes the reports too wide for a roll, so the same data now
    // goes on sheets.
    for (const char *report : {"lines", "more", "last"}) receipt.child(report).set("price.x", 1800);
    ASSERT_TRUE(print(receipt));
    const QStringList all = pages();
    ASSERT_EQ(all.size(), 2);
    // The heading is repeated where the first report goes on to page 2; the two short reports
    // follow it there without a new page.
    for (const QString &page : all) EXPECT_TRUE(page.startsWith("Article Price Shirt 12,00")) << qPrintable(page);
    EXPECT_EQ(all.join(' ').count("Shirt"), 100);
    EXPECT_TRUE(all[1].endsWith("Shirt 12,00 Article Price Belt 7,50 Article Price Thanks 0,00")) << qPrintable(all[1]);
}

TEST_F(Printing, AHiddenReportTakesNoPaper) {
    DataStore receipt("receipt");
    receipt.insertRow();
    for (const char *report : {"lines", "more", "last"}) addLines(receipt.child(report), 10, "Shirt", 12);
    const Paper roll {{80, 297}, true};
    const double whole = Pages(receipt, roll).size().height();
    receipt.set("more.visible", 0);
    // The hidden report would take 80 units once and 64 for each of its ten rows, 720 in all. At
    // four units to a pixel and 96 pixels to an inch of 25.4 mm, that is 180 pixels or about 47.6
    // mm.
    EXPECT_NEAR(whole - Pages(receipt, roll).size().height(), (80 + 10 * 64) / 4 * 25.4 / 96, 0.1);
}

TEST_F(Printing, AnAmountIsNeverCut) {
    DataStore lines("lines");
    // Text too long for its column may end in an ellipsis, but a cut amount would read as another
    // one.
    addLines(lines, 1, "A description that is much too long for the place that it has on the paper", Decimal("123456789012.34"));
    ASSERT_TRUE(print(lines));
    const QString text = pages().value(0);
    EXPECT_TRUE(text.contains("123.456.789.012,34")) << qPrintable(text);
    EXPECT_TRUE(text.contains(QRegularExpression("A description that is .*…"))) << qPrintable(text);
}

TEST_F(Printing, NothingStandsWhereThePrinterDoesNotReach) {
    DataStore lines("lines");                    // 65 mm wide
    addLines(lines, 3, "Shirt", 12);
    lines.set("datawindow.print.margin.left", 0);
    // Ink is measured in tenths of a millimetre. With 5 mm out of reach on either side, a 58 mm
    // roll ends at 53 mm, or 530; on 80 mm the lines fit and end at 5 + 65 = 70 mm, or 700.
    const struct { int roll, last; } cases[] = {{58, 530}, {80, 700}};
    for (const auto &[roll, lastInk] : cases) {
        const Pages pages(lines, {{double(roll), 297}, true, 5});
        QImage image((pages.size() * 10).toSize(), QImage::Format_Grayscale8);
        // A new QImage holds arbitrary bytes, which would count as ink.
        image.fill(Qt::white);
        QPainter painter(&image);
        pages.paint(painter, 1, 10);
        int first = image.width(), last = 0;
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x)
                if (image.constScanLine(y)[x] < 128) { first = std::min(first, x); last = std::max(last, x); }
        EXPECT_NEAR(first, 50, 5) << roll;
        EXPECT_NEAR(last, lastInk, 5) << roll;
    }
}

TEST_F(Printing, PdfFilesHaveTellingNamesAndReplaceNone) {
    DataStore lines("lines");
    addLines(lines, 1, "Shirt", 12);
    // The same name is asked for three times, yet no file may replace another. The slash becomes a
    // hyphen, as it would otherwise separate folders.
    for (int i = 0; i < 3; ++i) ASSERT_TRUE(print(lines, {.name = "Ticket 7/1"}));
    const QStringList files = QDir(folder.path()).entryList(QDir::Files);
    EXPECT_EQ(files.size(), 3);
    for (const QString &file : files) EXPECT_TRUE(file.startsWith("Ticket 7-1 20") && file.endsWith(".pdf")) << qPrintable(file);

    const QString chosen = folder.filePath("chosen.pdf");
    ASSERT_TRUE(print(lines, {.file = chosen}));
    EXPECT_TRUE(read(chosen).startsWith("%PDF"));
    // /dev/null is no folder, so nothing can be created below it, whoever runs the test.
    setPdfFolder("/dev/null/nowhere");
    EXPECT_FALSE(print(lines));
    EXPECT_NE(lastPrintError(), "");
}

TEST_F(Printing, AnUnknownPrinterChangesNothing) {
    DataStore lines("lines");
    EXPECT_FALSE(choosePrinter("none such\tdriver\tport"));
    EXPECT_EQ(currentPrinter(), pdfPrinter);
    EXPECT_TRUE(choosePrinter(pdfPrinter + "\tdriver\tport"));
    EXPECT_FALSE(print(lines, {.printer = "none such"}));
    RawJob drawer("none such");
    drawer.send("\x1bp");
    EXPECT_FALSE(drawer.close());
    RawJob dropped(pdfPrinter);
    dropped.send("\x1bp");
    EXPECT_TRUE(dropped.close());
}

TEST_F(Printing, ASaveDoesNotPrint) {
    DataStore lines("lines");
    EXPECT_THROW(sqlca.save([&] { print(lines); }), Fault);
    // Nothing is sent here: making the job inside a save is enough to raise the Fault.
    EXPECT_THROW(sqlca.save([&] { RawJob drawer(pdfPrinter); }), Fault);
    EXPECT_TRUE(QDir(folder.path()).isEmpty());
}

TEST_F(Printing, AFileIsCopiedToAPortByteByByte) {
    const QString codes = folder.filePath("codes");
    const QString port = folder.filePath("port");
    QFile file(codes);
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    // Both kinds of line end are in the data, so any translation on the way to the port would
    // show.
    file.write("\x1bp\n\r\n7");
    file.close();
    EXPECT_TRUE(copyToPort(codes, port));
    EXPECT_EQ(read(port), "\x1bp\n\r\n7");
    EXPECT_TRUE(copyToPort(codes, ""));
    EXPECT_FALSE(copyToPort(folder.filePath("missing"), port));
    EXPECT_FALSE(copyToPort(codes, "/dev/null/nowhere"));
}
