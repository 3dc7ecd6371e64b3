/*
 * Lays a store out for paper and paints single pages of it. The constructor does the whole layout
 * once: it fills three strips, derives sheet, margins and scale from their sizes, cuts the body
 * into pages and hands its pieces out to them. Painting then reads that result and turns the bands
 * to the numbers of the page. Strips and pages are measured in dots of the content, before `fit`
 * is applied; sheet and margins are dots of the paper itself.
 */
#include "datawindow/pages.h"
#include "datawindow/strip.h"
#include <QPainter>

struct Page {
    double from, to;                             ///< part of the strip on this page
    double headings = 0;                         ///< height of the headings repeated above it
    long firstRow = 0, lastRow = 0;
    QList<Strip::Piece> pieces;
};

struct Pages::Inside {
    Inside(const DataStore &store, const Paper &paper);
    void measure(const Paper &paper);
    void cut(double room);
    double pageEnd(double from, double room) const;
    void distribute();

    // Declared before the strips, which are constructed from it.
    BandPainter bands;
    Strip head, body, foot;
    QSizeF size;                                 ///< size of the sheet in dots
    double left = 0, top = 0, below = 0;         ///< margins
    double fit = 1;                              ///< below 1 when the content is wider than the paper: it is drawn smaller, never cut off
    QList<Page> pages;
    QList<Strip::Piece> byTop;                   ///< pieces in which no page may end
};

static constexpr double dotsPerMillimetre = Pages::resolution / 25.4;

Pages::Pages(const DataStore &store, const Paper &paper) : in(std::make_unique<Inside>(store, paper)) {}
// paint() leaves the bands turned to the page it drew last; this takes it back.
Pages::~Pages() { in->bands.turnTo({}); }
int Pages::count() const { return int(in->pages.size()); }
QSizeF Pages::size() const { return in->size / dotsPerMillimetre; }

// At factor 1 the bands measure 96 dots to the inch, so a width of 960 makes 254 mm.
double Pages::widthOf(const DataStore &store) { return BandPainter(store, 1, BandPainter::On::Paper).width() / 96 * 25.4; }

Pages::Inside::Inside(const DataStore &store, const Paper &paper)
    : bands(store, resolution / 96., BandPainter::On::Paper), head(bands), body(bands), foot(bands) {
    bands.turnTo({});
    // The strips have to be filled first: measure() takes the length of a roll from their heights,
    // and cut() needs the margins and the scale that measure() sets.
    head.addBand("header", 1);
    body.addRows(store.rowCount());
    foot.addBand("footer", store.rowCount());
    measure(paper);
    if (paper.roll) pages = {{0, body.height()}};
    else if (bands.layout.style == Layout::Label) cut(body.height() + 1);      // a sheet holds as many as the layout says
    else cut((size.height() - top - below) / fit - head.height() - foot.height());
    distribute();
}

void Pages::Inside::measure(const Paper &paper) {
    enum { Landscape = 1, Portrait = 2 };        // 0 leaves it to the printer
    // A graph lies on its side unless the layout says otherwise: 210 x 297 becomes 297 x 210.
    const int orientation = int(bands.general("print.orientation", bands.layout.style == Layout::Graph ? Landscape : 0));
    QSizeF sheet = paper.millimetres;
    if (!paper.roll
        && ((orientation == Landscape && sheet.width() < sheet.height()) || (orientation == Portrait && sheet.width() > sheet.height())))
        sheet.transpose();
    size = sheet * dotsPerMillimetre;

    // A quarter of an inch, 300 dots, for a side whose margin the layout doesn't give.
    const double usual = 6.35 * dotsPerMillimetre;
    const auto margin = [&](const char *side, double (BandPainter::*dots)(double) const) {
        const QString name = QStringLiteral("print.margin.") + QLatin1String(side);
        return bands.store.general(name).given() ? (bands.*dots)(bands.general(name)) : usual;
    };
    left = margin("left", &BandPainter::across);
    double right = margin("right", &BandPainter::across);
    top = margin("top", &BandPainter::down);
    below = margin("bottom", &BandPainter::down);

    if (bands.layout.style == Layout::Label) return;           // labels have to meet those of the sheet
    const double spare = size.width() - bands.width();
    const double edge = paper.edge * dotsPerMillimetre;
    left = std::max(left, edge);
    right = std::max(right, edge);
    // With 500 dots to spare, margins of 300 and 300 become 250 and 250, while 100 and 600 become
    // 100 and 400. When less is left than both edges need, the margins stop at `edge` and `fit`
    // falls below 1.
    if (spare < left + right) {                  // margins give way before the content gets smaller
        left = std::max(edge, std::min(left, spare / 2));
        right = std::max(edge, spare - left);
        fit = std::min(1., (size.width() - left - right) / bands.width());
    }
    // Comes last because it needs the final scale, which shortens the content but not the margins.
    if (paper.roll) size.setHeight(top + below + (head.height() + body.height() + foot.height()) * fit);
}

/// The end of a page that begins at `from`, so that nothing is cut through that would fit on a page.
double Pages::Inside::pageEnd(double from, double room) const {
    // With `from` 0 and a room of 1000, a piece at 950 that must hold together until 1050 moves
    // the end up to 950. A piece from 900 to 960 is then cut by the new end and moves it to 900.
    double end = from + room;
    for (double y : body.newPages)
        if (y > from && y < end) end = y;
    // Pieces that begin at or below the end can't be cut by it. Going backwards from there checks
    // an end that has moved up against the pieces above it.
    const auto first = std::lower_bound(byTop.begin(), byTop.end(), end,
                                        [](const Strip::Piece &piece, double y) { return piece.at.top() < y; });
    for (auto piece = first; piece != byTop.begin();) {
        --piece;
        // A piece at the very top of the page can't move on: the page would be empty and cut()
        // would not get any further.
        if (piece->at.top() <= from) break;
        // A piece that needs more than a whole page is cut through.
        if (piece->keep > end && piece->keep - piece->at.top() <= room) end = piece->at.top();
    }
    return end;
}

void Pages::Inside::cut(double room) {
    const double inch = resolution;
    room = std::max(room, inch);                 // a header as high as the paper leaves an inch for the rows all the same
    for (const Strip::Piece &piece : body.pieces)
        if (piece.object != Strip::Piece::Ground && !piece.at.isNull()) byTop += piece;
    // pageEnd() does a binary search on the tops.
    std::stable_sort(byTop.begin(), byTop.end(), [](const Strip::Piece &a, const Strip::Piece &b) { return a.at.top() < b.at.top(); });

    double from = 0;
    // Runs at least once, so that a store without rows still gets a page.
    do {
        Page page {from, 0};
        for (const Strip::Heading &heading : body.headings) {
            // A heading is repeated where its range began on an earlier page and goes on into this
            // one. Repeated headings take at most half the room, which leaves the rows a height to
            // advance by.
            if (heading.from >= from || heading.to <= from || page.headings + heading.height > room / 2) continue;
            for (Strip::Piece piece : heading.pieces) {
                // Pieces of a page stay in coordinates of the body: repeated headings begin at
                // `from`, and distribute() moves the rows down by their total height.
                piece.at.translate(0, from + page.headings - heading.pieces.first().at.top());
                page.pieces += piece;
            }
            page.headings += heading.height;
        }
        page.to = pageEnd(from, room - page.headings);
        from = page.to;
        pages += page;
    } while (from < body.height() - 1);
}

void Pages::Inside::distribute() {
    for (const Strip::Piece &piece : body.pieces) {
        auto page = std::upper_bound(pages.begin(), pages.end(), piece.at.top(), [](double y, const Page &p) { return y < p.from; });
        if (page != pages.begin()) --page;
        // A piece that reaches over the end of a page goes to both pages, and the clip in paint()
        // shows the part that belongs to each. The second condition catches pieces without height
        // right at the beginning of a page.
        for (; page != pages.end() && (page->from < piece.at.bottom() || page->from <= piece.at.top()); ++page) {
            Strip::Piece moved = piece;
            moved.at.translate(0, page->headings);
            page->pieces += moved;
            // Rows of nested reports have bands of their own and don't count.
            if (piece.bands == &bands && (piece.band->name == "detail" || piece.band->name.startsWith("trailer")))
                page->lastRow = piece.row;
        }
    }
    long done = 0; // last row of the pages before; a row counts on one page, also where only the sums of its group are printed
    for (Page &page : pages) {
        // If pages 1 and 2 both end with row 5 of 5, the row counts on page 1, and page 2 gets
        // rows 7 to 5, an empty range.
        const bool has = page.lastRow > done;
        page.firstRow = has ? done + 1 : bands.store.rowCount() + (&page - pages.data()) + 1;   // else its totals run over no row
        page.lastRow = done = std::max(done, page.lastRow);
    }
}

void Pages::paint(QPainter &painter, int number, double dots) const {
    if (number < 1 || number > count()) return;
    const Page &page = in->pages[number - 1];
    const BandPainter &bands = in->bands;
    bands.turnTo({number, count(), page.firstRow, page.lastRow});

    painter.save();
    painter.scale(dots / dotsPerMillimetre, dots / dotsPerMillimetre);
    painter.translate(in->left, in->top);
    painter.scale(in->fit, in->fit);
    // Undoes the scale, since the painter now works in measures of the content: at a `fit` of 0.5,
    // a free height of 1000 dots holds 2000.
    const double height = (in->size.height() - in->top - in->below) / in->fit;
    const double width = bands.width();
    if (bands.drawGraph(painter, QRectF(0, 0, in->size.width() - 2 * in->left, height))) return painter.restore();
    const auto draw = [&](const QList<Strip::Piece> &pieces, double from, double top, double bottom) {
        if (pieces.isEmpty()) return;
        painter.save();
        // Open at the sides as far as the left margin, but strict above and below, where parts of
        // the neighbouring pages would show.
        painter.setClipRect(QRectF(-in->left / in->fit, top, width + 2 * in->left / in->fit, bottom - top));
        painter.translate(0, top - from);
        for (const Strip::Piece &piece : pieces) piece.draw(painter);
        painter.restore();
    };
    const double headEnd = in->head.height();
    const double bodyEnd = headEnd + page.headings + page.to - page.from;
    // The footer sits at the bottom of the sheet, also on a page that isn't full.
    const double footTop = height - in->foot.height();
    bands.draw(painter, bands.band("background"), 1, {});
    draw(in->head.pieces, 0, 0, headEnd);
    draw(page.pieces, page.from, headEnd, bodyEnd);
    draw(in->foot.pieces, 0, footTop, height);
    bands.draw(painter, bands.band("foreground"), 1, {});
    painter.restore();
}
