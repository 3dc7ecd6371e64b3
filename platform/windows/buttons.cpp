/*
 * Draws and drives push buttons, picture buttons, check boxes and radio buttons over Qt's own
 * button classes. Qt keeps the state and finds the clicks, while the widget classes here paint
 * captions, pictures and ticks themselves. Clicks and mouse events go through `Toolkit::event` to
 * the control's events. The extra fields of the widgets are plain data that `apply` and the
 * setters fill, so a repaint has to be asked for after changing them. Radio buttons don't use Qt's
 * grouping: the smallest group box around them decides which belong together.
 */
#include "datawindow/pictures.h"
#include "windows/controls.h"
#include "windows/look.h"
#include "windows/toolkit/focus.h"
#include "windows/toolkit/state.h"
#include <QCheckBox>
#include <QMouseEvent>
#include <QPainter>
#include <QPushButton>
#include <QRadioButton>
#include <QRegularExpression>
#include <QStyleOptionButton>

// Buttons, check boxes and radio buttons. Their captions wrap, or get smaller, before anything is cut.

namespace {

/// A button that also tells of mouse events other than clicks.
template <class Button> class Touched : public Button {
public:
    explicit Touched(CommandButton &control) : of(control) {}
    bool once = false;
protected:
    void mousePressEvent(QMouseEvent *event) override {
        // Told before Qt handles the press, as `mouseUp` is before the release. For a plain click
        // a script therefore sees down, up, clicked, in this order.
        if (event->button() == Qt::LeftButton) tell(of.mouseDown, *event);
        if (event->button() == Qt::RightButton) tell(of.rightDown, *event);
        Button::mousePressEvent(event);
    }
    // Qt's default treats a double click as another press, so two quick clicks count twice. With
    // `once` the second press is dropped and the button isn't down when the mouse is released, so
    // no second click follows.
    void mouseDoubleClickEvent(QMouseEvent *event) override { if (!once) Button::mouseDoubleClickEvent(event); }
    void mouseReleaseEvent(QMouseEvent *event) override {
        if (event->button() == Qt::LeftButton) tell(of.mouseUp, *event);
        Button::mouseReleaseEvent(event);
    }
private:
    void tell(Event<void(int, int)> &event, const QMouseEvent &mouse) {
        // Scripts get the position in the control's units, not in pixels.
        const QPoint at = Toolkit::scale(of).units(mouse.position());
        Toolkit::event(of, [&] { event(at.x(), at.y()); });
    }
    CommandButton &of;
};

class PushButton : public Touched<QPushButton> {
public:
    using Touched::Touched;
    QImage image, disabledImage;
    QString file;
    // When not given, the shape of the button decides.
    Flag beside;
protected:
    // The style draws just the bevel; picture, keys and caption are placed here.
    void paintEvent(QPaintEvent *) override {
        QStyleOptionButton option;
        initStyleOption(&option);
        if (underMouse() || hasFocus()) option.features.setFlag(QStyleOptionButton::Flat, false);
        option.state.setFlag(QStyle::State_KeyboardFocusChange, hasFocus());     // shows the focus, however it came
        QPainter painter(this);
        style()->drawControl(QStyle::CE_PushButtonBevel, &option, &painter, this);
        painter.setPen(option.palette.color(isEnabled() ? QPalette::Normal : QPalette::Disabled, QPalette::ButtonText));

        QRect room = rect().adjusted(4, 3, -4, -3);
        // A pressed button's content moves down by one pixel.
        if (isDown()) room.translate(0, 1);
        const bool other = !isEnabled() && !disabledImage.isNull();
        const QImage &shown = other ? disabledImage : image;
        if (shown.isNull()) {
            const QString caption = drawKeys(painter, room);
            // A shorter caption means that `drawKeys` took keys off its front. The rest then
            // stands at the left, next to them, instead of in the middle.
            return drawCaption(painter, room, caption, caption.size() < text().size() ? Qt::AlignLeft | Qt::AlignVCenter : Qt::AlignCenter);
        }

        // The picture stands beside or over the caption, as the button's shape suggests
        const int line = fontMetrics().height();
        const bool left = beside.given() ? beside.on() : room.height() < 3 * line;
        QRect place = room;
        // Beside a caption the picture gets a third of the width at most: 40 pixels in a room of
        // 120 by 40. Over a caption, the text may claim up to half the height. Without a caption
        // the whole room is free.
        if (!text().isEmpty() && left) place.setWidth(std::min(room.width() / 3, room.height()));
        else if (!text().isEmpty())
            place.setHeight(room.height() - std::min(room.height() / 2, captionSize(font(), room.width(), text()).height()));
        // A picture shrinks to fit but isn't blown up beyond its scaled size. One of 64 by 32 in a
        // place of 40 by 40 becomes 40 by 20.
        const QSize most = QSize(Toolkit::scaled(shown.width()), Toolkit::scaled(shown.height())).boundedTo(place.size());
        QRect picture({}, shown.size().scaled(most, Qt::KeepAspectRatio));
        picture.moveCenter(place.center());
        // `disabledImage` is passed on like the picture of an enabled button, as it already shows
        // the disabled state.
        drawPicture(painter, picture, shown, isEnabled() || other);
        if (left) room.setLeft(place.right() + 6); else room.setTop(place.bottom() + 1);
        drawCaption(painter, room, text(), left ? Qt::AlignLeft | Qt::AlignVCenter : Qt::AlignCenter);
    }
private:
    /// Draws the keys with which a caption begins, " Ctrl   F2  Borrar" or "F5 - Limpiar", as they look on a keyboard. Answers the rest of
    /// the caption, and takes their place off `room`.
    QString drawKeys(QPainter &painter, QRect &room) const {
        // After the key there must be two spaces or " - ", and then more text. "F5 Limpiar" and a
        // lone "F5" thus stay ordinary captions.
        static const QRegularExpression keys("^\\s*(?:(Ctrl)\\s+)?(F\\d+|Esc)(?:\\s{2,}| - )(?=\\S)",
                                             QRegularExpression::CaseInsensitiveOption);
        const QRegularExpressionMatch found = keys.match(text());
        if (!found.hasMatch()) return text();
        painter.save();
        QFont small = font();
        small.setPixelSize(std::max(8, small.pixelSize() * 5 / 6));
        painter.setFont(small);
        const int height = std::min(room.height() - 2, painter.fontMetrics().height() + 4);
        for (int i = 1; i <= 2; ++i) {
            // Group 1 is empty when there is no Ctrl.
            if (found.capturedLength(i) < 1) continue;
            // At least a quarter wider than high, so that a short name still looks like a key: 25
            // pixels for a height of 20.
            QRect cap(room.left() + 2, 0, std::max(height * 5 / 4, painter.fontMetrics().horizontalAdvance(found.captured(i)) + 8), height);
            cap.moveTop(room.center().y() - height / 2);
            painter.setBrush(palette().color(QPalette::Window));
            painter.setPen(palette().color(QPalette::Mid));
            painter.drawRoundedRect(cap, 3, 3);
            painter.setPen(palette().color(isEnabled() ? QPalette::Normal : QPalette::Disabled, QPalette::ButtonText));
            painter.drawText(cap, Qt::AlignCenter, found.captured(i));
            // The next key, or the caption, starts behind this one.
            room.setLeft(cap.right() + 3);
        }
        room.setLeft(room.left() + 4);
        // Brings back the font and the pen that `paintEvent` chose, which the caption needs.
        painter.restore();
        // The match starts at the front of the text, so its length is where the rest begins: 12
        // characters of " Ctrl   F2  Borrar" leave "Borrar".
        return text().mid(found.capturedLength());
    }
};

// The cast isn't checked, so this may be used just for widgets that `CommandButton` has made.
PushButton &push(QWidget *widget) { return *static_cast<PushButton *>(widget); }

} // namespace

// The control is still being built here; the widget merely keeps the reference until there are
// events to tell.
CommandButton::CommandButton(Container &host, const Face &face) : Control(host, new PushButton(*this)) {
    push(widget).setAutoDefault(true);                           // Enter presses the button that has the focus
    QObject::connect(&push(widget), &QPushButton::clicked, widget, [this] {
        // A default button that could take the focus but doesn't have it drops the click while its
        // window is `kept`. Buttons that aren't the default, or can't take the focus, aren't held
        // back.
        const bool tooEarly = defaults && !hasFocus() && Toolkit::Focus::takesFocus(*this) && Toolkit::of(*window()).kept; // as with Enter
        if (!tooEarly) Toolkit::event(*this, [this] { clicked(); });
    });
    change(face);
}
void CommandButton::apply(const Face &face) {
    // Has to come before `setCancel`, which turns `StrongFocus` into `TabFocus`. The other way
    // round, the click would take the focus again.
    if (face.focusable.given()) widget->setFocusPolicy(face.focusable.on() ? Qt::StrongFocus : Qt::NoFocus);
    if (face.once.given()) push(widget).once = face.once.on();
    if (face.isDefault.given()) setDefault(face.isDefault.on());
    if (face.isCancel.given()) setCancel(face.isCancel.on());
    if (face.border != Border::Own)
        push(widget).setFlat(face.border == Border::None); // its shape shows under the mouse and with the focus
}
bool CommandButton::isDefault() const { return defaults; }
void CommandButton::setDefault(bool on) {
    defaults = on;
    push(widget).setDefault(on);                                 // changes only how it looks
}
bool CommandButton::isCancel() const { return cancels; }
void CommandButton::setCancel(bool on) {
    cancels = on;
    // With `TabFocus` the button is still reached by the Tab key. A button without focus stays
    // without.
    if (on && widget->focusPolicy() == Qt::StrongFocus) widget->setFocusPolicy(Qt::TabFocus);    // a click gives up what the field holds
}
bool CommandButton::uses(Key pressed) const { return pressed == Key::Enter || pressed == Key::Space; }
long CommandButton::pressed(Key which, Modifiers modifiers) { return key(which, modifiers); }
void CommandButton::released(Key which, Modifiers modifiers) { keyUp(which, modifiers); }

// The face is applied here and not by the base, whose constructor can't reach this class's
// `apply`.
PictureButton::PictureButton(Container &host, const Face &face) : CommandButton(host) { change(face); }
void PictureButton::apply(const Face &face) {
    CommandButton::apply(face);
    if (face.textBeside.given()) push(widget).beside = face.textBeside;
    if (face.picture) setFile(QString::fromUtf8(face.picture));
    if (face.disabledPicture) setDisabledFile(QString::fromUtf8(face.disabledPicture));
}
QString PictureButton::file() const { return push(widget).file; }
void PictureButton::setFile(const QString &file) {
    // The name is kept beside the loaded picture, so that `file` can answer it.
    push(widget).file = file;
    push(widget).image = picture(file);
    widget->update();
    Toolkit::changed();
}
void PictureButton::setDisabledFile(const QString &file) {
    push(widget).disabledImage = picture(file);
    widget->update();
}

// --- Check boxes and radio buttons

namespace {

// Check box or radio button with its text on either side. It paints its own indicator and caption,
// so that the caption can wrap.
template <class Button> class Ticked : public Button {
public:
    bool textLeft = false, automatic = true;
protected:
    static constexpr bool Round = std::is_base_of_v<QRadioButton, Button>;
    // Without `automatic` a click leaves the tick as it is, but Qt still sends `clicked`, so the
    // script can decide.
    void nextCheckState() override { if (automatic) Button::nextCheckState(); }
    // Qt would take clicks on the indicator and the text alone; here the whole area counts.
    bool hitButton(const QPoint &at) const override { return this->rect().contains(at); }
    void paintEvent(QPaintEvent *) override {
        QStyleOptionButton option;
        this->initStyleOption(&option);
        QPainter painter(this);
        QRect room = this->rect();
        const int side = std::min(room.height(), this->fontMetrics().height());
        // In a room 100 wide with a side of 16, text at the left puts the indicator at 84 and ends
        // the caption at 78. Otherwise the caption starts at 21.
        option.rect = QRect(textLeft ? room.right() + 1 - side : room.left(), room.center().y() - side / 2, side, side);
        this->style()->drawPrimitive(Round ? QStyle::PE_IndicatorRadioButton : QStyle::PE_IndicatorCheckBox, &option, &painter, this);
        if (textLeft) room.setRight(room.right() - side - 5); else room.setLeft(side + 5);
        painter.setPen(this->palette().color(this->isEnabled() ? QPalette::Normal : QPalette::Disabled, QPalette::WindowText));
        drawCaption(painter, room, this->text(), Qt::AlignVCenter | (textLeft ? Qt::AlignRight : Qt::AlignLeft));
        if (!this->hasFocus()) return;
        painter.setPen(QPen(this->palette().color(QPalette::Highlight), 1));
        painter.drawRoundedRect(room.adjusted(-2, 0, -1, -1), 2, 2);
    }
};

template <class Button> void applyTicked(Ticked<Button> &button, const Face &face) {
    if (face.textLeft.given()) button.textLeft = face.textLeft.on();
    if (face.automatic.given()) button.automatic = face.automatic.on();
    button.update();
}

Ticked<QCheckBox> &check(QWidget *widget) { return *static_cast<Ticked<QCheckBox> *>(widget); }
Ticked<QRadioButton> &radio(QWidget *widget) { return *static_cast<Ticked<QRadioButton> *>(widget); }

} // namespace

CheckBox::CheckBox(Container &host, const Face &face) : Control(host, new Ticked<QCheckBox>) {
    QObject::connect(&check(widget), &QCheckBox::clicked, widget, [this] { Toolkit::event(*this, [this] { clicked(); }); });
    change(face);
}
void CheckBox::apply(const Face &face) {
    applyTicked(check(widget), face);
    if (face.checked.given()) setChecked(face.checked.on());
}
bool CheckBox::checked() const { return check(widget).isChecked(); }
// Qt sends `clicked` for the user's clicks but not for this, so a script that sets the tick
// doesn't set off its own event.
void CheckBox::setChecked(bool on) { check(widget).setChecked(on); }

RadioButton::RadioButton(Container &host, const Face &face) : Control(host, new Ticked<QRadioButton>) {
    // Qt would tie together the radio buttons of one parent, whatever group box they stand in.
    // `setChecked` does the grouping instead.
    radio(widget).setAutoExclusive(false);
    // Without Qt's grouping a click would also untick a chosen button. So Qt changes nothing, and
    // the slot below ticks it.
    radio(widget).automatic = false;
    QObject::connect(&radio(widget), &QRadioButton::clicked, widget, [this] {
        // Before the event, so that the script sees the new choice.
        setChecked(true);
        Toolkit::event(*this, [this] { clicked(); });
    });
    change(face);
}
// `automatic` isn't taken from the face, because the click handler relies on its being off.
void RadioButton::apply(const Face &face) {
    if (face.textLeft.given()) radio(widget).textLeft = face.textLeft.on();
    if (face.checked.given()) setChecked(face.checked.on());
}
bool RadioButton::checked() const { return radio(widget).isChecked(); }

/// The smallest group box around a button.
static Control *group(const Control &button) {
    Control *found = nullptr;
    // The centre decides, so a button may stick out over the edge of its box.
    const QPoint centre(button.x() + button.width() / 2, button.y() + button.height() / 2);
    for (Control *box : button.parent.controls) {
        if (!dynamic_cast<GroupBox *>(box) || !QRect(box->x(), box->y(), box->width(), box->height()).contains(centre)) continue;
        // Of nested boxes the inner one wins, having the smaller area. Null means that no box
        // holds the button; buttons for which this is so form one group of their own.
        if (!found || box->width() * box->height() < found->width() * found->height()) found = box;
    }
    return found;
}
void RadioButton::setChecked(bool on) {
    // Clears the others of the same group and parent before ticking this one. Switching off
    // touches this button alone and may leave the group without a choice.
    if (on)
        for (Control *other : parent.controls)
            if (auto *button = dynamic_cast<RadioButton *>(other);
                button && button != this && button->checked() && group(*button) == group(*this))
                radio(button->widget).setChecked(false);
    radio(widget).setChecked(on);
}
