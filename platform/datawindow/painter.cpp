/*
 * Shows a store in a scrolled view and tells where its rows and objects lie. Queries that need
 * measures first call prepare(), which builds bands and strips if they have been dropped and
 * otherwise returns at once. Painting and hit tests both get their rows from rowsBetween(), so
 * what is clicked matches what is drawn. Lines of equal height are reckoned from the row number;
 * others are laid out in `uneven` as they are asked for. Inside, places of rows count from the top
 * of the first row; header and scrolling are added by the public methods.
 */
#include "datawindow/painter.h"
#include "datawindow/strip.h"
#include "datawindow/style.h"
#include <QPainter>

struct Painter::Inside {
    const DataStore &store;
    double zoom = 1, stretch = 1, room = 0;

    void prepare();
    // Rounded up: 7 rows at 3 to the line take 3 lines.
    long lines() const { return (store.rowCount() + bands->recordsPerLine() - 1) / bands->recordsPerLine(); }
    double rowsHeight();
    QRectF lineAt(long row);
    QList<Strip::Piece> rowsBetween(double from, double to);
    void paintRow(QPainter &painter, const Strip::Piece &piece, double width);
    void paintHeading(QPainter &painter, double width);

    std::unique_ptr<BandPainter> bands;            ///< null: everything has to be measured anew
    // Built on the bands and replaced together with them in prepare().
    std::unique_ptr<Strip> head, foot, summary;
    std::unique_ptr<Strip> uneven;               ///< rows that differ in height; for equal ones the place is reckoned
    QList<double> edges;                         ///< right edges of a grid's columns
};

Painter::Painter(const DataStore &store) : in(std::make_unique<Inside>(store)) {}
Painter::~Painter() = default;
// Dropping the bands is enough: the next prepare() builds the strips and edges anew too.
void Painter::changed() { in->bands.reset(); }
double Painter::zoom() const { return in->zoom; }
// The factor in use, which prepare() may have made smaller than the one asked for.
double Painter::stretch() const { in->prepare(); return in->bands->stretch; }
void Painter::setZoom(double factor, double stretch, double room) {
    if (factor == in->zoom && stretch == in->stretch && room == in->room) return;            // the measures still hold
    in->zoom = factor;
    in->stretch = stretch;
    in->room = room;
    changed();
}

void Painter::Inside::prepare() {
    if (bands) return;
    const auto stretched = [&](double by) { return std::make_unique<BandPainter>(store, zoom, BandPainter::On::Screen, by); };
    bands = stretched(stretch);
    // The first try shows how wide the grid gets. With a stretch of 1.5, a width of 1200 and a
    // room of 901, the second try gets 1.5 * 900 / 1200 = 1.125. The factor stops at 1, so a grid
    // too wide at that factor stays wider than the room.
    if (const double all = bands->width(); bands->layout.style == Layout::Grid && stretch > 1 && all > room)
        bands = stretched(std::max(1., stretch * (room - 1) / all));
    const auto strip = [&](const char *band) {
        auto made = std::make_unique<Strip>(*bands);
        made->addBand(QLatin1String(band), 1);
        return made;
    };
    // Has to follow the final choice of bands, because the strips are measured with them.
    head = strip("header");
    foot = strip("footer");
    summary = strip("summary");
    // Without groups, growing rows or labels the lines are equally high, and the place of a row
    // follows from its number.
    const bool even = bands->layout.groups.isEmpty() && !bands->band("detail").growing && bands->layout.style != Layout::Label;
    uneven = even ? nullptr : std::make_unique<Strip>(*bands);

    edges.clear();
    if (bands->layout.style != Layout::Grid) return;
    // The visible texts of the header mark the columns; paintHeading() draws its lines at their
    // right edges.
    for (int object : bands->band("header").objects) {
        const Appearance appearance = bands->appearance(object, 1);
        if (appearance.visible && bands->layout.objects[object].kind == LayoutObject::Text) edges += appearance.at.right();
    }
}

/// Height of all rows. Where they differ they are laid out as far as somebody has looked; the others count as high as those seen.
double Painter::Inside::rowsHeight() {
    if (!uneven) return double(lines()) * bands->band("detail").height + summary->height();
    const long all = store.rowCount();
    const long seen = uneven->rowsDone();
    // If the first 100 of 1000 rows take 2500 pixels, the whole counts as 25000. The figure can
    // change as more rows are laid out; before the first one, the height of the detail band has to
    // serve.
    return seen ? uneven->height() / double(seen) * double(all) : double(all) * bands->band("detail").height;
}

QRectF Painter::Inside::lineAt(long row) {
    const double height = bands->band("detail").height;
    // Row 5 at 2 to the line lies on the third line, because (5 - 1) / 2 = 2 lines are above it.
    if (!uneven) return QRectF(0, double((row - 1) / bands->recordsPerLine()) * height, bands->width(), height);
    // The row has to be laid out before the strip can tell its place.
    uneven->addRows(row);
    return uneven->lineAt(row);
}

QList<Strip::Piece> Painter::Inside::rowsBetween(double from, double to) {
    if (uneven) {
        uneven->addRows(store.rowCount(), to);
        return uneven->between(from, to);
    }
    QList<Strip::Piece> pieces;
    const BandPainter::Band &band = bands->band("detail");
    const int many = bands->recordsPerLine();
    if (band.height > 0)
        for (long line = std::max(0L, long(from / band.height)); line < lines() && double(line) * band.height < to; ++line)
            pieces += {bands.get(), &band, line * many + 1, Strip::Piece::Whole, lineAt(line * many + 1), 0};
    const double end = double(lines()) * band.height;
    // The summary follows the last line and scrolls with the rows.
    if (end < to)
        for (Strip::Piece piece : summary->pieces) {
            piece.at.translate(0, end);
            pieces += piece;
        }
    return pieces;
}

QSizeF Painter::contentSize() const {
    in->prepare();
    if (in->bands->layout.style == Layout::Graph) return {0, 0};
    return {in->bands->width(), in->head->height() + in->rowsHeight() + in->foot->height()};
}
double Painter::headerHeight() const { in->prepare(); return in->head->height(); }
double Painter::footerHeight() const { in->prepare(); return in->foot->height(); }

QRectF Painter::rowRect(long row) const {
    in->prepare();
    if (row < 1 || row > in->store.rowCount()) return {};
    // lineAt() counts from the first row, so the header is added here.
    return in->lineAt(row).translated(0, in->head->height());
}

long Painter::rowAt(double y) const {
    in->prepare();
    y -= in->head->height();
    if (y < 0) return 0;
    // A strip one pixel high can touch two lines; the first row found wins. Details of nested
    // reports belong to other bands and are passed over.
    for (const Strip::Piece &piece : in->rowsBetween(y, y + 1))
        if (piece.bands == in->bands.get() && piece.band->name == QLatin1String("detail")) return piece.row;
    return 0;
}

QRectF Painter::objectRect(int object, long row) const {
    in->prepare();
    if (object < 0 || object >= in->bands->layout.objects.size()) return {};
    const LayoutObject &o = in->bands->layout.objects[object];
    // Objects of a line are placed with its first row: at 3 to the line, row 5 belongs to the line
    // that begins with row 4.
    const long first = (row - 1) / in->bands->recordsPerLine() * in->bands->recordsPerLine() + 1;
    return in->bands->appearance(object, first).at.translated(o.band == "detail" ? rowRect(row).topLeft() : QPointF());
}

QFont Painter::fontOf(int object, long row) const { in->prepare(); return in->bands->appearance(object, row).letters->font; }
Qt::Alignment Painter::alignmentOf(int object, long row) const { in->prepare(); return in->bands->appearance(object, row).align; }
int Painter::recordsPerLine() const { in->prepare(); return in->bands->recordsPerLine(); }

static const QColor lineColour(0xe3, 0xe7, 0xec), chosenColour(0x9f, 0xc8, 0xf1);

void Painter::Inside::paintRow(QPainter &painter, const Strip::Piece &piece, double width) {
    const bool detail = piece.bands == bands.get() && piece.band->name == QLatin1String("detail");
    // Single objects, labels and pieces of other bands draw themselves; what remains is the ground
    // of a row or a whole line.
    if (!detail || piece.object >= 0 || bands->layout.style == Layout::Label) return piece.draw(painter);
    // Ground, selection and line reach the right edge of the view, also where the content is
    // narrower.
    const QRectF whole(piece.at.topLeft(), QSizeF(std::max(width, piece.at.width()), piece.at.height()));
    bands->drawGround(painter, *piece.band, piece.row, whole);
    // Over the ground but before the objects, which would otherwise be covered on a chosen row.
    if (store.isSelected(piece.row)) painter.fillRect(whole, chosenColour);
    if (bands->layout.style == Layout::Grid) painter.fillRect(QRectF(whole.left(), whole.bottom() - 1, whole.width(), 1), lineColour);
    // For uneven rows this piece is just the ground, and the objects come as pieces of their own.
    if (piece.object == Strip::Piece::Whole) bands->draw(painter, *piece.band, piece.row, piece.at.topLeft());
}

void Painter::Inside::paintHeading(QPainter &painter, double width) {
    const bool grid = bands->layout.style == Layout::Grid;
    const QRectF bar(0, 0, std::max(width, bands->width()), head->height());
    bands->drawGround(painter, bands->band("header"), 1, bar);
    for (const Strip::Piece &piece : head->pieces) piece.draw(painter);
    if (!grid) return;
    // A bar of 40 pixels gets lines of 24, with 8 left free above and below.
    const double inset = std::round(bar.height() * 0.2);
    for (double edge : edges) painter.fillRect(QRectF(edge - 1, inset, 1, bar.height() - 2 * inset), QColor(0, 0, 0, 40));
}

void Painter::paint(QPainter &painter, const QPointF &from, const QSizeF &view) const {
    in->prepare();
    const BandPainter &bands = *in->bands;
    const Attribute &color = in->store.general("color");
    painter.fillRect(QRectF({}, view), color.given() ? colour(color.on(in->store, 1).toLong()) : QColor(Qt::white));
    // A graph takes the whole view, so there are no rows or headings to paint after it.
    if (bands.drawGraph(painter, QRectF({}, view))) return;
    bands.draw(painter, bands.band("background"), 1, -from);

    const double top = in->head->height();
    const double room = view.height() - top - in->foot->height();
    // The clip is set before the shift, in coordinates of the view, so that scrolled rows can't
    // run into headings or footer. Sideways the three parts move together.
    const auto part = [&](double y, double height, double scrolled, const auto &draw) {
        if (height <= 0) return;
        painter.save();
        painter.setClipRect(QRectF(0, y, view.width(), height), Qt::IntersectClip);
        painter.translate(-from.x(), y - scrolled);
        draw();
        painter.restore();
    };
    // The parts are shifted left by from.x(), so a view of 800 scrolled by 200 needs ground 1000
    // wide.
    const double width = view.width() + from.x();
    part(top, room, from.y(), [&] {
        for (const Strip::Piece &piece : in->rowsBetween(from.y(), from.y() + room)) in->paintRow(painter, piece, width);
    });
    part(0, top, 0, [&] { in->paintHeading(painter, width); });
    part(view.height() - in->foot->height(), in->foot->height(), 0, [&] {
        for (const Strip::Piece &piece : in->foot->pieces) piece.draw(painter);
    });
    // Comes last to lie over rows, headings and footer.
    bands.draw(painter, bands.band("foreground"), 1, -from);
}

static double distance(const QRectF &place, const QPointF &to) {
    // 0 inside the place. Outside, the ways aside and up or down are added: 3 to the right and 2
    // below make 5.
    const double aside = std::max({place.left() - to.x(), to.x() - place.right(), 0.});
    return aside + std::max({place.top() - to.y(), to.y() - place.bottom(), 0.});
}

/// The narrow gaps between the fields of a grid belong to the nearer one: nobody sees them, and who clicks there means a number.
Hit Painter::hit(const QPointF &at, const QPointF &from, const QSizeF &view) const {
    constexpr double gap = 4;
    in->prepare();
    const double top = in->head->height();
    const double bottom = view.height() - in->foot->height();
    const bool above = at.y() < top;
    const bool below = at.y() >= bottom;
    // Leads from places of the content to places of the view. Headings stay at the top and the
    // footer at the bottom, but sideways they scroll along.
    QPointF shift(-from.x(), top - from.y());
    if (above) shift.setY(0);
    if (below) shift.setY(bottom);
    const QPointF inside = at - shift;
    QList<Strip::Piece> pieces;
    if (above) pieces = in->head->pieces;
    else if (below) pieces = in->foot->pieces;
    else pieces = in->rowsBetween(inside.y(), inside.y() + 1);

    Hit hit;
    for (const Strip::Piece &piece : pieces) {
        // The piece is taken as endlessly wide to the right, so that empty ground beside the
        // fields still tells band and row.
        if (piece.bands != in->bands.get() || !QRectF(piece.at.left(), piece.at.top(), 1e9, piece.at.height()).contains(inside)) continue;
        hit.band = piece.band->name;
        if (hit.band == QLatin1String("detail")) hit.row = piece.row;
        // The farthest an object may be from the point. An object that is taken lowers it to its
        // own distance; at 0 the point has to be inside.
        double nearest = hit.row && in->bands->layout.style == Layout::Grid ? gap * zoom() : 0;
        for (int object : piece.object == Strip::Piece::Whole ? piece.band->objects : QList<int> {piece.object}) {
            if (object < 0) continue;
            const Appearance appearance = in->bands->appearance(object, piece.row);
            const QRectF place = piece.object == Strip::Piece::Whole ? appearance.at.translated(piece.at.topLeft()) : piece.at;
            const double away = distance(place, inside);
            if (!appearance.visible || place.isEmpty() || away > nearest) continue;
            const auto &objects = in->bands->layout.objects;
            const LayoutObject &o = objects[object];
            // A text that lies over a column leaves the hit to the column.
            if (o.kind == LayoutObject::Text && hit.object >= 0 && objects[hit.object].kind == LayoutObject::Column) continue;
            nearest = away;
            hit.object = object;                 // the last object lies on top
            hit.name = o.name;
            // Back in coordinates of the view, like the point that was asked for.
            hit.at = place.translated(shift);
            // The slot tells the record within the line. With 7 rows at 3 to the line, the last
            // line begins with row 7; slot 2 would be row 9 and is brought back to 7.
            if (hit.row) hit.row = std::min(piece.row + o.slot, std::max(1L, in->store.rowCount()));
        }
    }
    return hit;
}
