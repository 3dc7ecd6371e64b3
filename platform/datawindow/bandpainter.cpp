/*
 * Draws the objects of a store's layout band by band, on the screen or on paper. The constructor
 * works out the constant attributes once and notes which ones hold expressions; appearance
 * evaluates just those for a row, and the draw methods paint the result. Attributes pass through
 * apply, which collects them in the layout's units, and then through measure, which turns them
 * into dots and picks the font, so measure has to follow the last apply. The page belongs to the
 * store, which is why turnTo hands it on there and to the nested painters.
 */
#include "datawindow/bandpainter.h"
#include "datawindow/barcode.h"
#include "datawindow/graph.h"
#include "datawindow/pictures.h"
#include "datawindow/style.h"
#include <QFontMetricsF>
#include <QPainter>
#include <QPainterPath>

static const QColor frameColour(0xa9, 0xb4, 0xc2), shadowColour(0x7d, 0x88, 0x96), lightColour(0xf4, 0xf6, 0xf9);

// Keeps references to the store and its layout, so both must outlive the painter. The bands are
// read first, since the objects are sorted into them and the test for a form looks at the header.
// prepared gets an entry for each object in the order of layout.objects, so that one index serves
// both; an object whose band is unknown is prepared too, but belongs to no band's list.
BandPainter::BandPainter(const DataStore &painted, double dotsPerPixel, On surface, double timesWider)
    : store(painted), layout(painted.layout()), scale(dotsPerPixel), paper(surface == On::Paper), stretch(timesWider) {
    for (const LayoutBand &b : layout.bands) {
        Band band {b.name, down(general(b.name + ".height"))};
        band.growing = b.autoHeight;
        bands += band;
    }
    // Has to come before the first measure, which moves the edges by the columns found here.
    widen();
    // A layout without a header passes this test as well, because band then returns an empty one
    // of height 0.
    const bool form = !paper && layout.style == Layout::Form && band("header").height == 0;
    prepared.reserve(layout.objects.size());
    for (int i = 0; i < layout.objects.size(); ++i) {
        const LayoutObject &object = layout.objects[i];
        Prepared p;
        // An Appearance starts out opaque, but an object that gives no background must not paint
        // over what lies beneath it.
        p.always.opaque = false;
        p.always.inColumn = object.band == "detail" || object.band == "header";
        for (int l = 0; l < int(Look::Count); ++l) {
            // A grid column keeps its designed width here, because measure already moves its right
            // edge by the difference. With the new width applied as well, the change would count
            // twice.
            const bool widened = layout.style == Layout::Grid && object.band == "detail" && Look(l) == Look::Width;
            const Attribute &attribute = widened ? object[Look::Width] : store.attribute(i, Look(l));
            // An expression goes before a constant. Its attribute keeps the default in p.always
            // until appearance evaluates it for a row.
            if (!attribute.expression.isEmpty()) p.varying += Look(l);
            else if (!attribute.constant.isNull()) apply(p.always, Look(l), attribute.constant);
        }
        measure(p.always);
        // A grid column that was drawn together to nothing is hidden, along with what has no width
        // of its own. Lines are exempt, since an upright line has a width of 0.
        if (layout.style == Layout::Grid && !p.varying.contains(Look::Width) && p.always.at.width() <= 0
            && object.kind != LayoutObject::Line) p.always.visible = false;
        const bool typed = object.kind == LayoutObject::Column && object.edit != EditStyle::CheckBox
            && object.edit != EditStyle::RadioButtons;
        const bool bordered = p.always.border != Appearance::None && p.always.border != Appearance::Underlined;
        // A field that says nothing about its border still gets a frame if the user can reach it
        // with the tab key, that is, if its tab sequence is a constant other than 0.
        const bool editable = !object[Look::Border].given() && store.attribute(i, Look::TabSequence).constant.toBool();
        p.always.framed = form && typed && (bordered || editable);
        prepared += p;

        const auto band = std::find_if(bands.begin(), bands.end(), [&](const Band &b) { return b.name == object.band; });
        if (band == bands.end()) continue;
        band->objects += i;
        // A nested report makes its band grow whatever its own attributes say, as its length
        // depends on its rows.
        if (object.kind == LayoutObject::Report || p.always.grows) band->growing = true;
        if (const DataStore *nested = object.kind == LayoutObject::Report ? store.report(i) : nullptr) {
            // The nested painter gets the same scale, surface and stretch, so that its dots match
            // those of the report around it. Without a nested store there is no entry, and nested
            // returns null.
            const auto &report = reports[i] = std::make_unique<BandPainter>(*nested, scale, paper ? On::Paper : On::Screen, stretch);
            right = std::max(right, p.always.at.left() + report->width());
        }
        if (p.always.visible) right = std::max(right, p.always.at.right());
    }
    // Waits for the loop above, because an object may have set growing: a band of height 0 still
    // shows if it can grow.
    for (Band &band : bands) band.visible = band.height > 0 || band.growing;

    // At least 1, also for a zero or negative setting, so that line counts and widths built on it
    // stay positive.
    perLine = std::max(1, int(general("rows_per_detail", 1)));
    if (layout.style == Layout::Label) {
        perLine = std::max(1, int(general("label.columns", 1)));
        label = QSizeF(across(general("label.width")), down(general("label.height")));
        step = QSizeF(across(general("label.width") + general("label.columns.spacing")),
                      down(general("label.height") + general("label.rows.spacing")));
        // Counts the gap behind the last label too: 3 labels with a step of 200 dots give 600.
        right = perLine * step.width();
    }
}

/// Gives a heading the new width of its column in a grid, and moves what stands right of it.
void BandPainter::widen() {
    // Other styles leave the list empty, and place in measure then moves nothing.
    if (layout.style != Layout::Grid) return;
    for (int i = 0; i < layout.objects.size(); ++i) {
        const LayoutObject &object = layout.objects[i];
        const Value designed = object[Look::Width].constant;
        const Value now = store.attribute(i, Look::Width).constant;
        // Just columns whose constant width differs from the designed one are noted. A width that
        // comes from an expression has no constant and is passed over.
        if (object.band != "detail" || designed.isNull() || now.isNull() || designed == now) continue;
        const double width = designed.number().toDouble();
        // For a column at 100 that is 200 wide in the layout and now 260, this notes the edge 300
        // and the shift 60.
        wider += {object[Look::X].constant.number().toDouble() + width, now.number().toDouble() - width};
    }
}

const BandPainter *BandPainter::nested(int object) const {
    const auto report = reports.find(object);
    return report == reports.end() ? nullptr : report->second.get();
}

// Nested reports are told the number and count of the outer page, so that their page fields agree
// with the sheet they are printed on.
void BandPainter::turnTo(const DataStore::Page &page) const {
    store.turnTo(page);
    for (const auto &[object, report] : reports) report->turnTo({page.number, page.count});
}

const BandPainter::Band &BandPainter::band(QAnyStringView name) const {
    // One shared empty band stands for every unknown name. It has no height and no objects, so
    // callers can use the result without a test.
    static const Band none;
    for (const Band &b : bands)
        if (QAnyStringView::compare(b.name, name) == 0) return b;
    return none;
}

// Converts to design pixels first, then to dots. With thousandths, 2540 units make an inch of 96
// pixels; otherwise 32 units make 7 pixels across, but 4 units make 1 down, so the two directions
// can't share a factor. Only this one is stretched. At scale 1, 320 units give 70 dots.
double BandPainter::across(double units) const { return std::round(units * (layout.thousandths ? 96 / 2540. : 7 / 32.) * scale * stretch); }
double BandPainter::down(double units) const { return std::round(units * (layout.thousandths ? 96 / 2540. : 1 / 4.) * scale); }

double BandPainter::general(const QString &name, double otherwise) const {
    const Attribute &attribute = store.general(name);
    // An expression is evaluated on row 1, as a setting of the whole layout has no row of its own.
    return attribute.given() ? attribute.on(store, 1).number().toDouble() : otherwise;
}

// Writes the layout's units only; s.at and s.letters stay as they were until measure runs.
void BandPainter::apply(Appearance &s, Look look, const Value &value) const {
    const auto number = [&] { return value.orZero().toDouble(); };
    switch (look) {
    case Look::Visible: s.visible = value.toBool(); break;
    // Moving keeps the size, so position and size can be applied in either order. X1 to Y2 below
    // set one edge and leave the opposite one where it is, as the two ends of a line need.
    case Look::X: s.units.moveLeft(number()); break;
    case Look::Y: s.units.moveTop(number()); break;
    case Look::Width: s.units.setWidth(number()); break;
    case Look::Height: s.units.setHeight(number()); break;
    case Look::X1: s.units.setLeft(number()); break;
    case Look::Y1: s.units.setTop(number()); break;
    case Look::X2: s.units.setRight(number()); break;
    case Look::Y2: s.units.setBottom(number()); break;
    case Look::Color: s.ink = colour(value.toLong()); break;
    // A background colour makes the object opaque by itself; a background mode that is applied
    // afterwards has the last word.
    case Look::BackgroundColor: s.ground = colour(value.toLong()); s.opaque = true; break;
    case Look::BackgroundMode: s.opaque = value.toLong() == 0; break;
    case Look::FontFace: s.face = value.text(); break;
    case Look::FontHeight: s.height = number(); break;
    case Look::FontWeight: s.weight = int(value.toLong()); break;
    case Look::FontItalic: s.italic = value.toBool(); break;
    case Look::FontUnderline: s.underline = value.toBool(); break;
    case Look::Alignment: {
        static constexpr Qt::AlignmentFlag flags[] = {Qt::AlignLeft, Qt::AlignRight, Qt::AlignHCenter, Qt::AlignJustify};
        // The mask keeps the index within the table: 0 left, 1 right, 2 centred, 3 justified, and
        // 4 is left again.
        s.align = flags[value.toLong() & 3];
        break;
    }
    case Look::Border: s.border = int(value.toLong()); break;
    case Look::BrushColor: s.fill = colour(value.toLong()); break;
    case Look::PenColor: s.pen = colour(value.toLong()); break;
    case Look::PenWidth: s.penWidth = number(); break;
    case Look::AutoHeight: s.grows = value.toBool(); break;
    default: break;                              // the others are read where they are used
    }
}

/// Turns the layout's measures into dots, after any of them was applied.
void BandPainter::measure(Appearance &s) const {
    const auto place = [this](double x) {
        double moved = x;
        // Shifts add up over all the changed columns whose right edge lies at or before x, with
        // less than one unit of tolerance. With the edge 300 and a shift of 60, a left edge at 100
        // stays, the column's own right edge goes from 300 to 360, and a neighbour at 310 starts
        // at 370.
        for (const Widened &column : wider) if (x > column.edge - 1) moved += column.by;
        return across(moved);
    };
    // Both edges are rounded and the width follows from them, so objects that touch in the layout
    // also touch in dots.
    s.at = QRectF(QPointF(place(s.units.left()), down(s.units.top())), QPointF(place(s.units.right()), down(s.units.bottom())));
    const double lost = across(s.units.width()) - s.at.width();
    // An object outside the header and detail gets back the width that narrower columns took from
    // it. If 70 dots have shrunk to 40, a right-aligned total grows 30 to the left and so stays
    // flush with its figures; others grow to the right.
    if (lost > 0 && !s.inColumn) {
        if (s.align & Qt::AlignRight) s.at.adjust(-lost, 0, 0, 0);
        else s.at.adjust(0, 0, lost, 0);
    }
    // A negative height is a text size that textPixels converts; a positive one is a height in the
    // layout's units.
    const double pixels = s.height < 0 ? textPixels(s.height) * scale : down(s.height);
    s.letters = &Letters::of(s.face, pixels, s.weight, s.italic, s.underline);
}

// Starts from a copy of the constant part, so the prepared entry never carries values over from
// one row to the next.
Appearance BandPainter::appearance(int object, long row) const {
    const Prepared &p = prepared[object];
    if (p.varying.isEmpty()) return p.always;
    Appearance s = p.always;
    for (Look look : p.varying) {
        const Value value = store.attribute(object, look).on(store, row);
        // A null result leaves the constant or default in force, except for Visible, where null is
        // applied like any other value.
        if (look == Look::Visible || !value.isNull()) apply(s, look, value);
        // Nothing more is worked out for a hidden object. Its place isn't measured for this row,
        // so callers have to look at visible before they use it.
        if (!s.visible) return s;
    }
    measure(s);
    return s;
}

/// The record that an object shows, where several stand side by side. How it looks is taken from the first one.
long BandPainter::rowOf(int object, long row) const { return row + layout.objects[object].slot; }

/// The distance of a text or picture from the left edge of its place, where there is so much room to spare.
static double indentOf(Qt::Alignment align, double spare) {
    if (align & Qt::AlignRight) return spare;
    // Justified text counts as left-aligned here, since a single line isn't spread.
    return align & Qt::AlignHCenter ? spare / 2 : 0;
}

/// The room that figures and texts keep from the next column, or from their frame.
static double insetOf(const Layout &layout, const Appearance &s, double scale) {
    return layout.style == Layout::Grid || s.framed ? 3 * scale : 0;
}

/// A text whose words fit into the width: an address may break behind its @, a longer word anywhere. The marks at these places don't show.
static QString breakable(const QString &text, const QFontMetricsF &metrics, double width) {
    static constexpr QChar breaksHere(0x200B);
    if (metrics.horizontalAdvance(text) <= width) return text;
    QString broken;
    double word = 0;                             // width since the last place to break
    for (const QChar c : text) {
        const double letter = metrics.horizontalAdvance(c);
        // The test for word > 0 keeps a mark from being put before a letter that is wider than the
        // place all by itself. With a width of 30 and letters of 10, "abcdef" is broken into "abc"
        // and "def".
        if (word > 0 && word + letter > width) {
            broken += breaksHere;
            word = 0;
        }
        broken += c;
        // Blanks start the count again, because the toolkit breaks lines there anyway.
        word = c.isSpace() ? 0 : word + letter;
        if (c != '@') continue;
        broken += breaksHere;
        word = 0;
    }
    return broken;
}

double BandPainter::textHeight(int object, const Appearance &appearance, long row) const {
    const LayoutObject &o = layout.objects[object];
    // A negative field marks an object without data, whose text is an attribute; the others show
    // the record of their slot.
    const QString text = o.field < 0 ? store.look(object, Look::Text, row).text() : store.shown(object, rowOf(object, row));
    if (text.isEmpty()) return 0;
    // Inset and break marks must be the same as in drawText, or the height would be measured for
    // other lines than those drawn.
    const double width = appearance.at.width() - 2 * insetOf(layout, appearance, scale);
    const QFontMetricsF &metrics = appearance.letters->metrics;
    return std::ceil(metrics.boundingRect(QRectF(0, 0, width, 1e6), Qt::TextWordWrap, breakable(text, metrics, width)).height());
}

void BandPainter::drawGround(QPainter &painter, const Band &band, long row, const QRectF &at) const {
    const LayoutBand *b = layout.band(band.name);
    const Attribute &color = store.general(band.name + ".color");
    if (!b || !color.given()) return;
    const QColor ground = colour(color.on(store, row).toLong());
    // A fully transparent colour is skipped, so what was painted before stays visible.
    if (ground.alpha()) painter.fillRect(at, ground);
}

void BandPainter::draw(QPainter &painter, const Band &band, long row, const QPointF &corner) const {
    for (int object : band.objects) {
        Appearance s = appearance(object, row);
        // Objects that start below the band or to the right of the label are left out; one that
        // starts inside is drawn whole, even if it sticks out.
        if (!s.visible || s.at.top() >= band.height || (!label.isEmpty() && s.at.left() >= label.width())) continue;
        s.at.translate(corner);
        draw(painter, object, s, row);
    }
}

void BandPainter::draw(QPainter &painter, int object, const Appearance &s, long row) const {
    const LayoutObject &o = layout.objects[object];
    if (s.opaque && s.ground.alpha() && o.kind != LayoutObject::Line) painter.fillRect(s.at, s.ground);
    // Thin lines never vanish: at scale 1, a pen of 1 unit rounds to 0 dots and is drawn with 0.75
    // instead.
    const QPen pen(s.pen, std::max(scale * 0.75, across(s.penWidth)));
    switch (o.kind) {
    case LayoutObject::Column:
    case LayoutObject::Compute: drawField(painter, object, s, row); break;
    case LayoutObject::Text: drawText(painter, s, store.look(object, Look::Text, row).text(), Words::Label); break;
    case LayoutObject::Picture: drawPicture(painter, s.at, store.look(object, Look::Filename, row).text(), Qt::AlignHCenter); break;
    case LayoutObject::Button: drawButton(painter, object, s, row); break;
    case LayoutObject::GroupBox: drawGroupBox(painter, s, store.look(object, Look::Text, row).text()); break;
    case LayoutObject::Line:
        painter.setPen(pen);
        painter.drawLine(s.at.topLeft(), s.at.bottomRight());
        break;
    case LayoutObject::Rectangle:
    case LayoutObject::RoundRectangle:
    case LayoutObject::Ellipse:
        painter.save();
        painter.setRenderHint(QPainter::Antialiasing, o.kind != LayoutObject::Rectangle);
        painter.setPen(pen);
        painter.setBrush(s.fill);
        if (o.kind == LayoutObject::Ellipse)
            painter.drawEllipse(QRectF(s.at.topLeft(), QSizeF(s.at.width() / stretch, s.at.height()))); // dots stay round
        else if (o.kind == LayoutObject::Rectangle) painter.drawRect(s.at);
        else painter.drawRoundedRect(s.at, 8 * scale, 8 * scale);
        painter.restore();
        break;
    // The colons call the free function; without them the name would mean the member drawGraph.
    case LayoutObject::Graph: ::drawGraph(painter, *this, object, s); break;
    case LayoutObject::Report: break;            // a nested report is drawn by Strip
    }
    // A framed field has already got its outline from drawFrame, inside drawField.
    if (!s.framed) drawBorder(painter, s);
}

bool BandPainter::drawGraph(QPainter &painter, const QRectF &whole) const {
    if (layout.style != Layout::Graph) return false;
    for (int i = 0; i < layout.objects.size(); ++i) {
        if (layout.objects[i].kind != LayoutObject::Graph) continue;
        // The graph is evaluated on row 1 and fills the whole area, whatever place its attributes
        // give it. True is returned for the style itself, even if no graph is found.
        Appearance graph = appearance(i, 1);
        graph.at = whole;
        ::drawGraph(painter, *this, i, graph);
    }
    return true;
}

void BandPainter::drawField(QPainter &painter, int object, const Appearance &s, long line) const {
    const LayoutObject &o = layout.objects[object];
    const long row = rowOf(object, line);
    // Leaves the last places of a line empty when the records run out: with 7 records, slot 1 of a
    // line that starts at record 7 would be record 8. An empty store still lets row 1 through.
    if (row < 1 || row > std::max(1L, store.rowCount())) return;
    const auto stored = [&] { return store.field(o.field, row).text(); };
    // Check boxes and radio buttons compare the stored value, not the formatted text that
    // store.shown gives.
    if (o.edit == EditStyle::CheckBox)
        return drawCheckBox(painter, s, stored() == o.on, store.look(object, Look::Text, row).text(), o.leftText);
    if (o.edit == EditStyle::RadioButtons) return drawRadioButtons(painter, object, s, stored());
    // Comes before the test for an empty text, so that an empty field still shows where to type.
    if (s.framed) drawFrame(painter, s, o.edit == EditStyle::DropDownList || o.edit == EditStyle::DropDownData);
    const QString text = store.shown(object, row);
    if (text.isEmpty()) return;
    if (o.picture) return drawPicture(painter, s.at, text, s.align);
    // A text that can't be read as a bar code falls through and is drawn as ordinary text. The
    // last factor turns the 96 pixels of an inch into dots per millimetre.
    if (Barcode::isFont(s.face))
        if (const Barcode code = Barcode::read(text)) return code.draw(painter, s.at, s.ink, scale * 96 / 25.4);
    drawText(painter, s, text, Words::Field);
}

/// Whether a text is a number, price or reference, which is worth nothing when a part is missing: it has no letters, or digits and no
/// blanks.
static bool isAmount(const QString &text) {
    const auto has = [&](bool (QChar::*kind)() const) {
        return std::any_of(text.begin(), text.end(), [kind](QChar c) { return (c.*kind)(); });
    };
    // "1.234,50" and "AB-17" count as amounts, "12 boxes" doesn't.
    return !has(&QChar::isLetter) || (has(&QChar::isDigit) && !has(&QChar::isSpace));
}

/// Draws a text into its place. One that doesn't fit ends in "..."; an amount is set narrower, since a cut number would be another number,
/// and so is a heading that lacks little room. Other labels are never cut.
void BandPainter::drawText(QPainter &painter, const Appearance &s, const QString &text, Words kind) const {
    if (text.isEmpty()) return;
    const bool field = kind == Words::Field;
    Letters &letters = *s.letters;
    const QFontMetricsF &metrics = letters.metrics;
    const bool grid = !paper && layout.style == Layout::Grid;
    const double inset = insetOf(layout, s, scale);
    const QRectF at = s.at.adjusted(inset, 0, -inset, 0);
    painter.setPen(s.ink);
    painter.setFont(letters.font);

    const bool heading = grid && !field;
    // The descent is allowed to be missing from the last line: with a line height of 16 and a
    // descent of 4, a place 28 high takes (28 + 4) / 16 = 2 lines, one 27 high takes 1.
    const int lines = heading && !text.contains(' ') ? 1 // a single word stays on the line of those beside it
        : int((at.height() + metrics.descent()) / metrics.height());
    // Each surface is measured with the means that draws on it below, or alignment and fit would
    // be judged by another width.
    const double width = paper ? metrics.horizontalAdvance(text) : letters.widthOf(text);
    if (s.grows || text.contains('\n') || text.contains('\r') || (lines > 1 && width > at.width())) {
        const double line = std::ceil(metrics.height()) + metrics.leading();     // as the toolkit sets them
        // The height is a whole number of lines, so that clipping falls between two lines and not
        // through the middle of one.
        const QRectF whole(at.left(), at.top(), at.width(), std::max(1, lines) * line);
        painter.drawText(whole, int(s.align | Qt::AlignTop) | Qt::TextWordWrap | (s.grows ? Qt::TextDontClip : 0),
                         breakable(text, metrics, at.width()));
        return;
    }
    const auto draw = [&](const QPointF &baseline, const QString &what) {
        if (paper) painter.drawText(baseline, what);
        else letters.draw(painter, baseline, what);
    };
    // Single lines and grid headings are centred on the screen; text on paper and in places for
    // several lines starts at the top.
    const double above = !paper && (lines < 2 || heading) ? (at.height() - metrics.height()) / 2 : 0;
    const double baseline = std::round(at.top() + above + metrics.ascent());
    const double spare = at.width() - width;
    // Labels outside a grid come here even with negative spare room. A right-aligned one then
    // sticks out to the left, a centred one on both sides.
    if (spare >= 0 || !(field || grid)) {
        draw({std::round(at.left() + indentOf(s.align, spare)), baseline}, text);
    } else if (isAmount(text) || (!field && width < at.width() * 4 / 3)) {
        painter.save();
        // With the origin moved to the start of the baseline, scaling leaves the left edge in
        // place. A text of 120 dots in a place of 100 is drawn at 5/6 of its width; a heading is
        // squeezed only below 4/3 of its place.
        painter.translate(at.left(), baseline);
        painter.scale(at.width() / width, 1);
        painter.drawText(QPointF(0, 0), text);
        painter.restore();
    } else {
        draw({at.left(), baseline}, letters.shortened(text, at.width()));
    }
}

void BandPainter::drawPicture(QPainter &painter, const QRectF &at, const QString &file, Qt::Alignment align) const {
    const QImage image = picture(file);
    if (image.isNull()) return;
    const QSizeF size = QSizeF(image.size()).scaled(at.size(), Qt::KeepAspectRatio);
    const double spare = at.width() - size.width();
    const double left = at.left() + indentOf(align, spare);
    const QRectF place(QPointF(left, at.top() + (at.height() - size.height()) / 2), size);
    painter.save();
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    // sharp is given the size in device pixels, after the painter's transformation, as that is
    // what the picture really fills.
    painter.drawImage(place, sharp(image, painter.deviceTransform().mapRect(place).size().toSize()));
    painter.restore();
}

void BandPainter::drawCheckBox(QPainter &painter, const Appearance &s, bool on, const QString &text, bool textLeft) const {
    const double size = std::min(13 * scale, s.at.height());
    const double gap = 4 * scale;
    const bool alone = text.isEmpty();
    const bool middle = alone && layout.style == Layout::Grid;
    double left = textLeft ? s.at.right() - size : s.at.left();
    // A box without a caption stands in the middle of its grid cell, whichever side the caption
    // would be on.
    if (middle) left = s.at.left() + (s.at.width() - size) / 2;
    const QRectF box(std::round(left), std::round(s.at.top() + (s.at.height() - size) / 2), size, size);
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(shadowColour, scale));
    painter.setBrush(Qt::white);
    painter.drawRoundedRect(box.adjusted(0.5, 0.5, -0.5, -0.5), 2 * scale, 2 * scale);
    if (on) {
        // Takes fractions of the box, so the tick keeps its shape at every size.
        const auto at = [&](double x, double y) { return QPointF(box.left() + x * size, box.top() + y * size); };
        painter.setPen(QPen(s.ink, 2 * scale, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        painter.drawPolyline(QPolygonF {at(0.23, 0.52), at(0.42, 0.72), at(0.78, 0.3)});
    }
    painter.restore();
    if (alone) return;
    // The caption gets what the box and the gap leave over, on the side away from the box.
    Appearance caption = s;
    if (textLeft) caption.at.adjust(0, 0, -size - gap, 0);
    else caption.at.adjust(size + gap, 0, 0, 0);
    drawText(painter, caption, text, Words::Label);
}

void BandPainter::drawRadioButtons(QPainter &painter, int object, const Appearance &s, const QString &chosen) const {
    const LayoutObject &o = layout.objects[object];
    const auto &values = store.column(o.field).values;
    const int columns = std::max(1, o.buttonColumns);
    // Rounds up: 5 buttons in 2 columns need 3 lines. Without any values this is 0, but the loop
    // that divides by it doesn't run.
    const int lines = (int(values.size()) + columns - 1) / columns;
    for (int i = 0; i < values.size(); ++i) {
        Appearance one = s;
        const QSizeF each(s.at.width() / columns, s.at.height() / lines);
        // Buttons run along the lines first; in 2 columns, number 3 stands in the second column of
        // the second line.
        one.at = QRectF(s.at.topLeft() + QPointF(i % columns * each.width(), i / columns * each.height()), each);
        const double size = std::min(13 * scale, one.at.height());
        // On paper drawText starts at the top, so the circle is centred on the first line of the
        // caption instead of the whole place.
        const double line = paper ? std::min(one.at.height(), s.letters->metrics.height()) : one.at.height();
        const QRectF circle(one.at.left(), one.at.top() + std::round((line - size) / 2), size, size);
        painter.save();
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(shadowColour, scale));
        painter.setBrush(Qt::white);
        painter.drawEllipse(circle.adjusted(0.5, 0.5, -0.5, -0.5));
        // The second of a pair is the stored value that is compared, the first is the caption.
        if (values[i].second == chosen) {
            painter.setPen(Qt::NoPen);
            painter.setBrush(s.ink);
            painter.drawEllipse(circle.center(), size * 0.25, size * 0.25);
        }
        painter.restore();
        one.at.setLeft(one.at.left() + size + 4 * scale);
        drawText(painter, one, values[i].first, Words::Label);
    }
}

void BandPainter::drawButton(QPainter &painter, int object, const Appearance &s, long row) const {
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(frameColour, scale));
    painter.setBrush(lightColour);
    painter.drawRoundedRect(s.at.adjusted(0.5, 0.5, -0.5, -0.5), 3 * scale, 3 * scale);
    painter.restore();
    const QString file = store.look(object, Look::Filename, row).text();
    const QString text = store.look(object, Look::Text, row).text();
    Appearance caption = s;
    if (!file.isEmpty()) {
        // A picture beside a text gets a square as high as the button; alone, it may use the whole
        // width.
        const double side = text.isEmpty() ? s.at.width() : s.at.height();
        const double gap = 2 * scale;
        drawPicture(painter, QRectF(s.at.topLeft(), QSizeF(side, s.at.height())).adjusted(gap, gap, -gap, -gap), file, Qt::AlignHCenter);
        caption.at.setLeft(s.at.left() + side);
    }
    caption.align = Qt::AlignHCenter;
    caption.at.setTop(s.at.top() + (s.at.height() - s.letters->metrics.height()) / 2);
    drawText(painter, caption, text, Words::Label);
}

void BandPainter::drawGroupBox(QPainter &painter, const Appearance &s, const QString &text) const {
    const QFontMetricsF &metrics = s.letters->metrics;
    const double top = s.at.top() + metrics.height() / 2;
    const double from = s.at.left() + 8 * scale;
    const double to = text.isEmpty() ? from : from + metrics.horizontalAdvance(text) + 6 * scale;
    // The outline is left open: it starts right of the title, runs round the box and ends left of
    // the title, at half the title's height. Without a title both ends meet.
    QPainterPath frame(QPointF(to, top));
    frame.lineTo(s.at.right(), top);
    frame.lineTo(s.at.bottomRight());
    frame.lineTo(s.at.bottomLeft());
    frame.lineTo(s.at.left(), top);
    frame.lineTo(from, top);
    // A brush left over from an earlier object would otherwise fill the box and cover what is in
    // it.
    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(paper ? s.ink : frameColour, scale * 0.75));
    painter.drawPath(frame);
    if (text.isEmpty()) return;
    painter.setPen(s.ink);
    painter.setFont(s.letters->font);
    painter.drawText(QPointF(from + 3 * scale, s.at.top() + metrics.ascent()), text);
}

void BandPainter::drawFrame(QPainter &painter, const Appearance &s, bool list) const {
    // At scale 1 each frame keeps 1.5 dots from the top and bottom of its place, so two fields
    // that touch show 3 dots between their outlines.
    const double air = std::round(scale) + 0.5;  // between fields that touch
    const QRectF at = s.at.adjusted(0.5, air, -0.5, -air);
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(frameColour, 1));
    painter.setBrush(Qt::white);
    painter.drawRoundedRect(at, 2 * scale, 2 * scale);
    if (list) {
        const double side = 3.5 * scale;
        // The arrow of a list lies inside the frame, its middle 10.5 pixels from the right edge.
        const QPointF middle(at.right() - 3 * side, at.center().y());
        painter.setPen(QPen(shadowColour, 1.5 * scale, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        painter.drawPolyline(QPolygonF {middle + QPointF(-side, -side / 2), middle + QPointF(0, side / 2),
                                        middle + QPointF(side, -side / 2)});
    }
    painter.restore();
}

void BandPainter::drawBorder(QPainter &painter, const Appearance &s) const {
    if (s.border == Appearance::None) return;
    const QRectF at = s.at.adjusted(0, 0, -scale * 0.5, -scale * 0.5);
    const auto edges = [&](const QColor &topLeft, const QColor &bottomRight) {
        painter.setPen(QPen(topLeft, scale));
        painter.drawPolyline(QPolygonF {at.bottomLeft(), at.topLeft(), at.topRight()});
        painter.setPen(QPen(bottomRight, scale));
        painter.drawPolyline(QPolygonF {at.bottomLeft(), at.bottomRight(), at.topRight()});
    };
    switch (s.border) {
    case Appearance::Shadowed:
        // The shadow lies 2 pixels further down and right, outside the object's place.
        painter.fillRect(QRectF(at.left() + 2 * scale, at.bottom(), at.width(), 2 * scale), shadowColour);
        painter.fillRect(QRectF(at.right(), at.top() + 2 * scale, 2 * scale, at.height()), shadowColour);
        edges(s.ink, s.ink);
        break;
    case Appearance::Underlined:
        painter.setPen(QPen(s.ink, scale * 0.75));
        painter.drawLine(at.bottomLeft(), at.bottomRight());
        break;
    // A dark upper left edge makes the object look sunken; Raised swaps the same two colours.
    case Appearance::Lowered: edges(shadowColour, lightColour); break;
    case Appearance::Raised: edges(lightColour, shadowColour); break;
    // Takes Box and Resizable, and also any number that isn't in the enum, since border is stored
    // as a plain int.
    default:
        const QColor even = paper ? s.ink : frameColour;
        edges(even, even);
    }
}
