/*
 * Lays the bands of a report out one below the other without painting them. The result is a list
 * of pieces with their places, and a piece paints itself later. addRows goes through the rows, and
 * addLine puts group headers, detail and trailers at the running edge `bottom`, which moves down
 * as bands are added. A growing band is measured and split into its objects by addGrown, where a
 * nested report becomes a strip of its own whose pieces are moved into this one. Headings close in
 * the reverse order of opening, so addHeading and closeHeading have to come in pairs.
 */
#include "datawindow/strip.h"
#include <QPainter>
#include <map>

void Strip::Piece::draw(QPainter &painter) const {
    if (object == Ground) return bands->drawGround(painter, *band, row, at);
    if (object != Whole) {
        // The appearance is asked for anew when the piece is painted. It brings the place from the
        // layout, which must give way to the grown and moved one.
        Appearance appearance = bands->appearance(object, row);
        appearance.at = at;
        return bands->draw(painter, object, appearance, row);
    }
    const bool label = bands->layout.style == Layout::Label;
    if (label) {                                 // a label ends at its edge
        painter.save();
        painter.setClipRect(at, Qt::IntersectClip);
    }
    bands->drawGround(painter, *band, row, at);
    bands->draw(painter, *band, row, at.topLeft());
    if (label) painter.restore();
}

void Strip::addBand(QAnyStringView name, long row) {
    const BandPainter::Band &band = bands->band(name);
    if (!band.visible) return;
    if (band.growing) return addGrown(band, row);
    const QRectF at(0, bottom, bands->width(), band.height);
    // The piece points to the painter and its band, so both must outlive the strip.
    pieces += {bands, &band, row, Piece::Whole, at, at.bottom()};
    bottom += band.height;
}

namespace {

/// An object of a growing band. Its appearance has the place from the layout.
struct Item {
    int object;
    Appearance appearance;
    bool pushes = false;                         ///< grows, and moves what stands below it
    std::unique_ptr<Strip> nested = {};
    double top = 0, height = 0;                  ///< as it is drawn
    double designedTop() const { return appearance.at.top(); }
    double designedBottom() const { return appearance.at.bottom(); }
};

/// Moves objects down that stand below something that has grown, so that they keep their distance to it.
void push(std::vector<Item> &items) {
    std::vector<Item *> down;                    // from top to bottom: what pushes others has its own place first
    for (Item &item : items) down.push_back(&item);
    std::stable_sort(down.begin(), down.end(), [](const Item *a, const Item *b) { return a->designedTop() < b->designedTop(); });
    for (size_t i = 0; i < down.size(); ++i) {
        // A text designed at 0 to 20 and grown to 50 moves an object designed at 25 to 50 + 25 -
        // 20 = 55. With nothing growing above it, both stay 0 and the object keeps its designed
        // top.
        double now = 0, designed = 0;            // lowest edge above it, as drawn and in the layout
        for (size_t above = 0; above < i; ++above) {
            const Item &other = *down[above];
            if (!other.pushes || other.designedBottom() > down[i]->designedTop()) continue;
            now = std::max(now, other.top + other.height);
            designed = std::max(designed, other.designedBottom());
        }
        down[i]->top = now + down[i]->designedTop() - designed;
    }
}

/// Makes a frame higher by what has grown inside it.
void widenFrame(Item &frame, const std::vector<Item> &items) {
    // The margin below the grown object stays: in a frame from 0 to 40, a text from 10 to 30 that
    // grows to a height of 60 gives 10 + 60 - 0 + 40 - 30 = 80. This needs the tops that push()
    // has set.
    for (const Item &item : items)
        if (item.pushes && frame.appearance.at.contains(item.appearance.at))
            frame.height = std::max(frame.height, item.top + item.height - frame.top + frame.designedBottom() - item.designedBottom());
}

/// Closes lines of which nothing shows: what stands below them moves up.
void closeUp(std::vector<Item> &items, std::map<double, double> hidden) {
    const auto covered = [&](const std::pair<const double, double> &line) {
        return std::any_of(items.begin(), items.end(),
                           [&](const Item &i) { return i.designedTop() < line.second && i.designedBottom() > line.first; });
    };
    // A line that a visible object reaches into keeps its room. This is settled before the first
    // object moves, since it compares designed places.
    for (auto line = hidden.begin(); line != hidden.end();) line = covered(*line) ? hidden.erase(line) : std::next(line);
    for (Item &item : items) {
        double gap = 0, from = 0;                // hidden lines may overlap
        for (const auto &[top, bottom] : hidden) {
            if (bottom > item.designedTop()) continue;
            // Lines from 0 to 20 and from 10 to 30 give 20 + 10 = 30, not 40. It works because the
            // map is sorted by the tops.
            gap += std::max(0., bottom - std::max(top, from));
            from = std::max(from, bottom);
        }
        item.appearance.at.translate(0, -gap);
    }
}

}

/// Adds a band with texts and nested reports as high as they need. The nested reports of a composite take no more than that, and none when
/// they are hidden; elsewhere they have at least the place that the layout gives them.
void Strip::addGrown(const BandPainter::Band &band, long row) {
    const bool stacked = bands->layout.style == Layout::Composite;
    const bool asNeeded = stacked || bands->layout.band(band.name)->autoHeight;
    std::vector<Item> items;
    std::map<double, double> hidden;             // top and bottom of hidden lines
    for (int object : band.objects) {
        const bool report = bands->layout.objects[object].kind == LayoutObject::Report;
        Item item {object, bands->appearance(object, row)};
        const bool visible = item.appearance.visible;
        if (!visible) hidden[item.designedTop()] = std::max(hidden[item.designedTop()], item.designedBottom());
        // A hidden report of a composite stays in the list with height 0, so that push() pulls up
        // what follows: hidden at 0 to 100, it lets an object designed at 110 start at 10.
        if ((!visible && !(stacked && report)) || (!asNeeded && item.designedTop() >= band.height)) continue;
        item.pushes = report || item.appearance.grows;
        item.height = stacked && report ? 0 : item.appearance.at.height();
        if (const BandPainter *nested = visible && report ? bands->nested(object) : nullptr) {
            item.nested = std::make_unique<Strip>(*nested);
            item.nested->addAll();
            item.height = std::max(item.height, item.nested->height());
        } else if (item.appearance.grows) {
            item.height = std::max(item.height, bands->textHeight(object, item.appearance, row));
        }
        items.push_back(std::move(item));
    }
    // Has to come before push(), which reckons with the designed places that change here.
    if (asNeeded && !stacked) closeUp(items, std::move(hidden));
    push(items);
    for (Item &item : items) {
        const LayoutObject::Kind kind = bands->layout.objects[item.object].kind;
        if (kind == LayoutObject::Rectangle || kind == LayoutObject::RoundRectangle || kind == LayoutObject::GroupBox)
            widenFrame(item, items);
    }

    double height = asNeeded ? 0 : band.height;
    for (const Item &item : items) height = std::max(height, item.top + item.height);
    // The ground comes first, so that the objects are painted over it. Its `keep` is its own top,
    // which leaves a page free to end between the objects of a high band.
    pieces += {bands, &band, row, Piece::Ground, QRectF(0, bottom, bands->width(), height), bottom};
    for (const Item &item : items) {
        const QRectF at(item.appearance.at.left(), bottom + item.top, item.appearance.at.width(), item.height);
        const bool whole = item.nested && numberInLayout(bands->layout.objects[item.object].other.value("keep")).toBool();
        if (item.nested) append(*item.nested, at.topLeft(), whole ? at.bottom() : 0);
        else if (item.appearance.visible) pieces += {bands, &band, row, item.object, at, at.bottom()};
    }
    bottom += height;
}

void Strip::append(const Strip &nested, const QPointF &at, double keep) {
    const auto moved = [&](Piece piece) {
        piece.at.translate(at);
        // A piece kept down to 40 in a report at 200 is kept down to 240, or to 500 if the whole
        // report must stay together and ends there. A `keep` of 0 changes nothing.
        piece.keep = std::max(piece.keep + at.y(), keep);
        return piece;
    };
    for (const Piece &piece : nested.pieces) pieces += moved(piece);
    for (Heading heading : nested.headings) {
        for (Piece &piece : heading.pieces) piece = moved(piece);
        heading.from += at.y();
        heading.to += at.y();
        headings += heading;
    }
    for (double y : nested.newPages) newPages += y + at.y();
}

/// Keeps a heading on the page of the first row below it.
void Strip::keepTogether(int first) {
    for (int i = first; i < pieces.size(); ++i) pieces[i].keep = std::max(pieces[i].keep, bottom);
}

void Strip::addHeading(QAnyStringView band, long row) {
    const int first = int(pieces.size());
    const double top = bottom;
    addBand(band, row);
    // The index is taken after addBand, which may itself have added the headings of nested
    // reports.
    open += int(headings.size());
    headings += {pieces.mid(first), bottom - top, bottom, bottom};
    if (loose < 0 && bottom > top) loose = first;
}

void Strip::closeHeading() { headings[open.takeLast()].to = bottom; }

void Strip::addLine(long row) {
    const DataStore &store = bands->store;
    const auto &groups = bands->layout.groups;
    // `piece` is the first piece of the line with its group headers, for between(); `detail` is
    // set behind them, for lineAt().
    Line line {bottom, int(pieces.size()), 0};
    for (const LayoutGroup &group : groups) {
        if (store.range(Rows::Range::Group, group.level, row).first != row) continue;
        if (group.newPage && row > 1) newPages += bottom;
        addHeading("header." + QString::number(group.level), row);
    }

    line.detail = int(pieces.size());
    const int many = bands->recordsPerLine();
    if (bands->layout.style == Layout::Label) {
        const BandPainter::Band &band = bands->band("detail");
        const QSizeF size = bands->labelSize();
        const QSizeF step = bands->labelStep();
        // At least 1, as the next line divides by it. With 8 lines on a sheet, the ninth finds 8
        // in `lines` and begins a new page.
        const int onSheet = std::max(1, int(bands->general("label.rows", 1)));
        if (!lines.isEmpty() && lines.size() % onSheet == 0) newPages += bottom;
        for (int i = 0; i < many && row + i <= store.rowCount(); ++i) {
            const QRectF at(QPointF(i * step.width(), bottom), size);
            pieces += {bands, &band, row + i, Piece::Whole, at, at.bottom()};
        }
        bottom += step.height();
    } else {
        addBand("detail", row);
    }
    if (loose >= 0) {
        keepTogether(loose);
        loose = -1;
    }

    // Inner groups end before outer ones, which is the order in which closeHeading() takes them
    // from `open`.
    for (auto group = groups.rbegin(); group != groups.rend(); ++group) {
        if (store.range(Rows::Range::Group, group->level, row).second != row) continue;
        addBand("trailer." + QString::number(group->level), row);
        closeHeading();
    }
    lines += line;
    // With 3 records to a line and 10 rows, the line that begins with row 10 sets this to 10, not
    // 12.
    done = std::min(row + many - 1, store.rowCount());
}

void Strip::addRows(long upTo, double downTo) {
    const long all = bands->store.rowCount();
    while (done < std::min(upTo, all) && bottom < downTo) addLine(done + 1);
    // The summary waits for the last row and comes once. A store without rows gets it at the first
    // call.
    if (done < all || complete) return;
    complete = true;
    addBand("summary", all);
}

void Strip::addAll() {
    addHeading("header", 1);
    addRows(bands->store.rowCount());
    closeHeading();
    if (!bands->band("footer").objects.isEmpty()) addBand("footer", bands->store.rowCount());
}

// The row must be among those already added, as the index isn't checked. With several records to a
// line, the place is that of the first one.
QRectF Strip::lineAt(long row) const {
    const Line &line = lines[(row - 1) / bands->recordsPerLine()];
    return line.detail < pieces.size() ? pieces[line.detail].at : QRectF(0, line.top, 0, 0);
}

QList<Strip::Piece> Strip::between(double from, double to) const {
    const auto below = [](double y, const Line &line) { return y < line.top; };
    // The tops of the lines never decrease, so they can be searched by halves. The search starts
    // with the line that begins at or before `from`; ahead of the first line it starts at piece 0,
    // which takes in the header.
    const auto first = std::upper_bound(lines.begin(), lines.end(), from, below);
    const auto last = std::upper_bound(lines.begin(), lines.end(), to, below);
    const qsizetype end = last == lines.end() ? pieces.size() : last->piece;
    QList<Piece> found;
    for (qsizetype i = first == lines.begin() ? 0 : (first - 1)->piece; i < end; ++i)
        if (pieces[i].at.bottom() > from && pieces[i].at.top() < to) found += pieces[i];
    return found;
}
