/*
 * Gives the program a flat, quiet look by changing parts of Qt's Fusion style. Each override
 * handles the elements it knows and hands the others on to `QProxyStyle`, so an element without a
 * case looks as in Fusion. Boxes, buttons, lists and progress bars share `shape`, which reads
 * focus and enabled state from the option, and the arrows share `arrow`. `subControlRect` settles
 * where the parts of a combo box lie, and the drawing code asks it too, so that what is painted
 * and what is clicked agree.
 */
#include "windows/calmstyle.h"
#include "windows/look.h"
#include "windows/toolkit/state.h"
#include <QPainter>
#include <QStyleFactory>
#include <QStyleOption>

// The proxy takes ownership of the Fusion style.
CalmStyle::CalmStyle() : QProxyStyle(QStyleFactory::create("Fusion")) {}

QPalette CalmStyle::colours() {
    // Qt derives the remaining colours from this one; the lines below replace those that should
    // differ.
    QPalette p(QColor(240, 242, 245));
    p.setColor(QPalette::Window, QColor(240, 242, 245));
    p.setColor(QPalette::Base, Qt::white);
    p.setColor(QPalette::Button, QColor(252, 253, 254));
    p.setColor(QPalette::Highlight, QColor(36, 105, 186));
    p.setColor(QPalette::Mid, QColor(172, 180, 190));            // colour of edges
    // Has to come after the calls above, since `setColor` without a group sets the disabled
    // colours as well.
    for (auto role : {QPalette::Base, QPalette::Button}) p.setColor(QPalette::Disabled, role, QColor(245, 247, 249));
    return p;
}

namespace {

/// Draws the shape that boxes, buttons and lists have in common.
void shape(QPainter &painter, const QStyleOption &option, const QColor &fill, bool marked) {
    const bool enabled = option.state & QStyle::State_Enabled;
    const bool focused = option.state & QStyle::State_HasFocus;
    // Focus shows in the edge whether or not the option is enabled, a mark just while it is.
    QColor edge = option.palette.color(focused || (marked && enabled) ? QPalette::Highlight : QPalette::Mid);
    if (!enabled) edge = edge.lighter(120);
    const double line = focused ? 2 : 1;
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(edge, line));
    painter.setBrush(fill);
    painter.drawRoundedRect(QRectF(option.rect).adjusted(line / 2, line / 2, -line / 2, -line / 2), 3, 3);
    painter.restore();
}

// Draws an open arrow head in the middle of `room`. It points down at 0; `turn` is in degrees
// clockwise, so 90 points left and -90 right. A room of 20 by 30 gives a size of 3.6, that is a
// head 7.2 wide.
void arrow(QPainter &painter, const QRect &room, const QColor &colour, double turn) {
    const double size = std::min(room.width(), room.height()) * 0.18;
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    // Moving before turning makes the arrow turn about the room's centre.
    painter.translate(QRectF(room).center());
    painter.rotate(turn);
    painter.setPen(QPen(colour, std::max(1.5, size / 2.5), Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawPolyline(QPolygonF({{-size, -size / 2}, {0, size / 2}, {size, -size / 2}}));
    painter.restore();
}

QColor ink(const QStyleOption &option) {
    return option.palette.color(option.state & QStyle::State_Enabled ? QPalette::Active : QPalette::Disabled, QPalette::WindowText);
}

} // namespace

void CalmStyle::drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *painter, const QWidget *widget) const {
    switch (element) {
        case PE_PanelLineEdit:
            // A line width of 0 means a box without a frame, which gets its ground and no edge.
            if (static_cast<const QStyleOptionFrame *>(option)->lineWidth)
                shape(*painter, *option, option->palette.color(QPalette::Base), false);
            else painter->fillRect(option->rect, option->palette.brush(QPalette::Base));
            return;
        case PE_Frame:                                           // frame of lists and of boxes with several lines
            // The transparent fill leaves alone what is already painted inside the frame.
            if (static_cast<const QStyleOptionFrame *>(option)->lineWidth) shape(*painter, *option, Qt::transparent, false);
            return;
        case PE_PanelButtonCommand: {
            // The cast answers null for an option of another type; the button then counts as not
            // marked.
            const auto *button = qstyleoption_cast<const QStyleOptionButton *>(option);
            QColor fill = option->palette.color(QPalette::Button);
            // Pressed or switched on comes before the mouse being over it, and a disabled button
            // doesn't react to the mouse.
            if (option->state & (State_Sunken | State_On)) fill = fill.darker(112);
            else if (option->state & State_MouseOver && option->state & State_Enabled) fill = fill.darker(103);
            return shape(*painter, *option, fill, button && button->features & QStyleOptionButton::DefaultButton);
        }
        case PE_IndicatorArrowDown: return arrow(*painter, option->rect, ink(*option), 0);
        case PE_IndicatorArrowUp: return arrow(*painter, option->rect, ink(*option), 180);
        case PE_IndicatorArrowLeft: return arrow(*painter, option->rect, ink(*option), 90);
        case PE_IndicatorArrowRight: return arrow(*painter, option->rect, ink(*option), -90);
        default: QProxyStyle::drawPrimitive(element, option, painter, widget);
    }
}

void CalmStyle::drawControl(ControlElement element, const QStyleOption *option, QPainter *painter, const QWidget *widget) const {
    switch (element) {
        case CE_TabBarTabShape: {
            const bool chosen = option->state & State_Selected;
            // Tabs that aren't chosen begin 3 pixels lower, so the chosen one stands out.
            const QRect place = option->rect.adjusted(0, chosen ? 0 : 3, -1, 0);
            painter->setPen(option->palette.color(QPalette::Mid));
            painter->setBrush(chosen ? option->palette.color(QPalette::Window) : option->palette.color(QPalette::Window).darker(106));
            // The chosen tab reaches 2 pixels further down than its neighbours and has the
            // window's colour, so it seems to join its page.
            painter->drawRect(place.adjusted(0, 0, 0, chosen ? 1 : -1));
            // One pixel wider than `place`, because `drawRect` puts the right edge just outside
            // the rectangle it is given.
            if (chosen) painter->fillRect(place.left(), place.top(), place.width() + 1, 3, option->palette.color(QPalette::Highlight));
            return;
        }
        case CE_TabBarTabLabel: {                                // the chosen page's caption is bold
            painter->save();
            QFont font = painter->font();
            font.setBold(option->state & State_Selected);
            painter->setFont(font);
            QProxyStyle::drawControl(element, option, painter, widget);
            painter->restore();
            return;
        }
        case CE_ProgressBarGroove: return shape(*painter, *option, option->palette.color(QPalette::Base), false);
        case CE_ProgressBarContents: {
            const auto *bar = static_cast<const QStyleOptionProgressBar *>(option);
            QRectF done = QRectF(option->rect).adjusted(2, 2, -2, -2);
            // Progress 50 between 0 and 200 in a bar 104 wide fills 25 of the inner 100 pixels.
            // The `max` avoids dividing by zero when both ends are equal, as in a bar that merely
            // shows it is busy.
            done.setWidth(done.width() * (bar->progress - bar->minimum) / std::max(1, bar->maximum - bar->minimum));
            painter->fillRect(done, option->palette.color(QPalette::Highlight));
            return;
        }
        case CE_ComboBoxLabel: {
            const auto *box = qstyleoption_cast<const QStyleOptionComboBox *>(option);
            // An editable box has a line edit inside, which shows the text itself.
            if (!box || box->editable) return;
            painter->setPen(option->palette.color(option->state & State_Enabled ? QPalette::Active : QPalette::Disabled, QPalette::Text));
            // Doubling keeps an ampersand in an entry such as "R&D" from being read as the mark of
            // a shortcut letter.
            return drawCaption(*painter, subControlRect(CC_ComboBox, box, SC_ComboBoxEditField, widget),
                               QString(box->currentText).replace('&', "&&"), Qt::AlignLeft | Qt::AlignVCenter);
        }
        default: QProxyStyle::drawControl(element, option, painter, widget);
    }
}

void CalmStyle::drawComplexControl(ComplexControl control, const QStyleOptionComplex *option, QPainter *painter,
                                   const QWidget *widget) const {
    if (control != CC_ComboBox) return QProxyStyle::drawComplexControl(control, option, painter, widget);
    const QColor ground = option->palette.color(QPalette::Base);
    if (static_cast<const QStyleOptionComboBox *>(option)->frame) shape(*painter, *option, ground, false);
    else painter->fillRect(option->rect, ground);                // in a form or list, which draws the field's frame
    // Uses the same rectangle that Qt asks for, so the arrow is painted where its part of the box
    // lies.
    arrow(*painter, subControlRect(control, option, SC_ComboBoxArrow, widget), ink(*option), 0);
}

QRect CalmStyle::subControlRect(ComplexControl control, const QStyleOptionComplex *option, SubControl part, const QWidget *widget) const {
    const QRect all = option->rect;
    // The arrow's part is square unless the box is narrow: 24 wide in a box of 120 by 24, but 15
    // in one of 45 by 24.
    const int arrows = std::min(all.height(), all.width() / 3);
    if (control == CC_ComboBox && part == SC_ComboBoxArrow) return QRect(all.right() - arrows, all.top(), arrows, all.height());
    if (control == CC_ComboBox && part == SC_ComboBoxEditField) {
        const auto *box = qstyleoption_cast<const QStyleOptionComboBox *>(option);
        const int rim = box && box->editable ? 2 : 0;            // an editable box lies over the frame
        // Without a frame the text gets a smaller margin and one more pixel above and below, as
        // there is no edge to keep clear of.
        return box && !box->frame ? all.adjusted(2, -1, -arrows, 1) : all.adjusted(5, rim, -arrows, -rim);
    }
    return QProxyStyle::subControlRect(control, option, part, widget);
}

QSize CalmStyle::sizeFromContents(ContentsType type, const QStyleOption *option, const QSize &size, const QWidget *widget) const {
    QSize full = QProxyStyle::sizeFromContents(type, option, size, widget);
    // Replaces the height Fusion worked out and keeps its width: a font 16 high gives rows of 24.
    if (type == CT_ItemViewItem) full.setHeight(option->fontMetrics.height() * 3 / 2);           // leaves room for a finger
    return full;
}

int CalmStyle::pixelMetric(PixelMetric metric, const QStyleOption *option, const QWidget *widget) const {
    switch (metric) {
        case PM_DefaultFrameWidth: return 2;
        // Scaled with the screen, unlike the frame width above, so that bars and sliders stay easy
        // to grasp.
        case PM_ScrollBarExtent: return Toolkit::scaled(18);
        case PM_SliderThickness: case PM_SliderControlThickness: case PM_SliderLength: return Toolkit::scaled(20);
        case PM_TabBarTabHSpace: case PM_TabBarTabVSpace: return Toolkit::scaled(QProxyStyle::pixelMetric(metric, option, widget));
        // `drawControl` already sets the other tabs lower, so Qt mustn't shift them as well.
        case PM_TabBarTabShiftVertical: return 0;
        default: return QProxyStyle::pixelMetric(metric, option, widget);
    }
}

int CalmStyle::styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget, QStyleHintReturn *more) const {
    switch (hint) {
        case SH_ComboBox_Popup: return 0;                        // the list opens under its box, not over it
        // Shortcut letters stay underlined, not just while Alt is held.
        case SH_UnderlineShortcut: return 1;
        default: return QProxyStyle::styleHint(hint, option, widget, more);
    }
}
