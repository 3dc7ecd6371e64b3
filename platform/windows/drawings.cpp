/*
 * Puts display controls on the screen: texts, links, pictures, bars and simple shapes. Each
 * constructor hands a widget of its own to Control and then applies the face through change().
 * Labels and pictures share Touchable, which turns mouse events into clicks and double clicks and
 * leaves it to them to run the control's scripts, by way of Toolkit::event(). Bars use Qt's own
 * widgets, and shapes paint themselves without taking part in mouse events.
 */
#include "datawindow/pictures.h"
#include "windows/controls.h"
#include "windows/look.h"
#include "windows/toolkit/state.h"
#include <QDesktopServices>
#include <QMouseEvent>
#include <QPainter>
#include <QProgressBar>
#include <QSlider>
#include <QUrl>

// Controls that show something: texts, pictures, lines, bars.

namespace {

/// A text or picture that can be touched: a touch acts once, and two quick ones twice, unless a script waits for a double click.
class Touchable : public Drawn {
protected:
    void mousePressEvent(QMouseEvent *event) override { down = true; tell(*event); }
    void mouseReleaseEvent(QMouseEvent *event) override {
        tell(*event);
        // The exchange comes first in the condition, so that the press is used up even when the
        // release is outside or of another button. A click needs both ends of the touch here.
        if (std::exchange(down, false) && event->button() == Qt::LeftButton && rect().contains(event->position().toPoint())) clicked();
    }
    // Qt reports two quick touches as press, release, double click, release. Without a script for
    // the double click `down` is set again, and the last release makes the second click; with one
    // it stays false, and that release does nothing more.
    void mouseDoubleClickEvent(QMouseEvent *event) override { down = !doubleclicked(); tell(*event); }

    virtual void clicked() = 0;
    virtual bool doubleclicked() = 0;            ///< false when no script waits for it
    virtual void tell(const QMouseEvent &) {}
private:
    bool down = false;
};

class Label : public Touchable {
public:
    explicit Label(StaticText &control) : of(control) {}
protected:
    void draw(QPainter &painter, const QRect &room) override {
        const bool framed = border != Border::None;
        const int gap = align == Qt::AlignRight && !framed ? 3 : 0;              // distance from the box that the label names
        QString text = property("text").toString();
        if (of.tag.isEmpty()) text.replace('&', "&&");           // a text without a tag is a name, in which "&" marks no letter
        drawCaption(painter, room.adjusted(0, 0, -gap, 0), text, align | (framed ? Qt::AlignVCenter : Qt::AlignTop));
    }
    void showEvent(QShowEvent *) override {      // without a script a touch goes to the picture under the caption
        // Decided at each showing: a script or tip given to a visible label has its effect on the
        // mouse when it is next shown. A tip counts because it needs the mouse as well.
        setAttribute(Qt::WA_TransparentForMouseEvents, !of.clicked && !of.doubleclicked && toolTip().isEmpty());
    }
    void clicked() override { Toolkit::event(of, [this] { of.clicked(); }); }
    bool doubleclicked() override {
        if (of.doubleclicked) Toolkit::event(of, [this] { of.doubleclicked(); });
        // Tells Touchable whether the double click is dealt with or should count as a second
        // touch.
        return bool(of.doubleclicked);
    }
private:
    StaticText &of;
};

class Image : public Touchable {
public:
    explicit Image(Picture &control) : of(control) {}
    QString file;
    QImage image;
    bool originalSize = false;
protected:
    void draw(QPainter &painter, const QRect &room) override {
        QRect place = room;
        if (originalSize) {
            const QSize own(Toolkit::scaled(image.width()), Toolkit::scaled(image.height()));
            // Shrinks to fit but doesn't grow beyond the scaled size: unscaled, a picture of 200 x
            // 100 in a room of 100 x 80 is bounded to 100 x 80 and, keeping its shape, drawn at
            // 100 x 50 in the middle.
            place.setSize(image.size().scaled(own.boundedTo(room.size()), Qt::KeepAspectRatio));
            place.moveCenter(room.center());
        }
        drawPicture(painter, place, image, isEnabled());
    }
    void showEvent(QShowEvent *) override {      // takes the focus only when a click does something
        setFocusPolicy(of.clicked || of.mouseDown || of.getfocus ? Qt::ClickFocus : Qt::NoFocus);
    }
    void clicked() override { Toolkit::event(of, [this] { of.clicked(); }); }
    bool doubleclicked() override {
        if (of.doubleclicked) Toolkit::event(of, [this] { of.doubleclicked(); });
        return bool(of.doubleclicked);
    }
    // The right button has a script for pressing but none for release; any other button counts as
    // the left one. A double click arrives here as one more press. On release mouseUp runs before
    // clicked.
    void tell(const QMouseEvent &event) override {
        const bool released = event.type() == QEvent::MouseButtonRelease;
        auto &ofLeft = released ? of.mouseUp : of.mouseDown;
        auto &script = event.button() == Qt::RightButton ? of.rightDown : ofLeft;
        if (event.button() == Qt::RightButton && released) return;
        const QPoint at = Toolkit::scale(of).units(event.position());
        Toolkit::event(of, [&] { script(at.x(), at.y()); });
    }
private:
    Picture &of;
};

// Holds just for the widget that Picture's constructor made; the cast checks nothing.
Image &image(QWidget *widget) { return *static_cast<Image *>(widget); }

} // namespace

StaticText::StaticText(Container &host, const Face &face) : Control(host, new Label(*this)) { change(face); }
void StaticText::apply(const Face &face) { static_cast<Drawn *>(widget)->apply(face); }

Hyperlink::Hyperlink(Container &host, const Face &face, const QString &to) : StaticText(host, face), address(to) {
    if (face.pointer == Pointer::Own) setPointer(Pointer::Hand);
    // The address is read at the click, and fromUserInput() adds a scheme where it has none. As
    // this fills `clicked`, the label takes the mouse when shown; a script assigned later replaces
    // the link.
    clicked = [this] { QDesktopServices::openUrl(QUrl::fromUserInput(address)); };
}

// --- Pictures

Picture::Picture(Container &host, const Face &face) : Control(host, new Image(*this)) { change(face); }
void Picture::apply(const Face &face) {
    image(widget).apply(face);
    if (face.originalSize.given()) image(widget).originalSize = face.originalSize.on();
    if (face.picture) setFile(QString::fromUtf8(face.picture));
}
QString Picture::file() const { return image(widget).file; }
void Picture::setFile(const QString &file) {
    image(widget).file = file;
    image(widget).image = picture(file);
    widget->update();
    Toolkit::changed();
}
void Picture::setBytes(const QByteArray &bytes) {
    // These bytes belong to no file, so file() mustn't go on naming the picture before. Bytes that
    // Qt can't read give an empty image.
    image(widget).file = "";
    image(widget).image = QImage::fromData(bytes);
    widget->update();
    Toolkit::changed();
}

// --- Bars

static QProgressBar &bar(QWidget *widget) { return *static_cast<QProgressBar *>(widget); }

ProgressBar::ProgressBar(Container &host, const Face &face) : Control(host, new QProgressBar) {
    bar(widget).setTextVisible(false);
    // The range comes before the position, which is clamped to it, and the face comes last so that
    // it can override these defaults.
    setRange(0, 100);
    setPosition(0);
    change(face);
}
void ProgressBar::setRange(int from, int to) { bar(widget).setRange(from, to); }
int ProgressBar::position() const { return bar(widget).value(); }
void ProgressBar::setPosition(int position) {
    // QProgressBar ignores a value outside its range. Clamped, a step of 10 from 95 fills the bar
    // to 100 instead of leaving it at 95.
    bar(widget).setValue(std::clamp(position, bar(widget).minimum(), bar(widget).maximum()));
    Toolkit::changed();
}
void ProgressBar::step(int by) { setPosition(position() + by); }

static QSlider &slider(QWidget *widget) { return *static_cast<QSlider *>(widget); }

TrackBar::TrackBar(Container &host, const Face &face) : Control(host, new QSlider(Qt::Horizontal)) {
    setRange(0, 100);
    // With the widget as context the connection ends when the widget does, so the lambda isn't
    // called for a slider that is gone.
    QObject::connect(&slider(widget), &QSlider::valueChanged, widget, [this] { Toolkit::event(*this, [this] { moved(position()); }); });
    change(face);
}
void TrackBar::setRange(int from, int to) {
    // A narrower range can push the value to its edge, which would otherwise raise `moved` as if
    // the user had done it.
    const QSignalBlocker quiet(widget);
    slider(widget).setRange(from, to);
}
int TrackBar::position() const { return slider(widget).value(); }
void TrackBar::setPosition(int position) {
    const QSignalBlocker quiet(widget);          // a value from code raises no event
    slider(widget).setValue(position);
}

// --- Lines and shapes

namespace {

class Figure : public Drawn {
public:
    explicit Figure(Shape drawn) : shape(drawn) {
        setAttribute(Qt::WA_TransparentForMouseEvents);
        setMinimumSize(1, 1);                    // a level line has no height of its own
    }
protected:
    void paintEvent(QPaintEvent *) override {
        QPainter painter(this);
        // Smoothing is for curves; straight edges stay sharp without it.
        painter.setRenderHint(QPainter::Antialiasing, shape == Shape::RoundRectangle || shape == Shape::Oval);
        painter.setPen(palette().color(QPalette::WindowText));
        // Runs from corner to corner, so the control's size gives the slope: 100 x 1 is level,
        // from 0,0 to 99,0.
        if (shape == Shape::Line) return painter.drawLine(0, 0, width() - 1, height() - 1);
        painter.setBrush(palette().color(QPalette::Base));
        // The outline is one pixel wide and centred on its path. Half a pixel inwards keeps all of
        // it inside the widget: a width of 10 is drawn from 0.5 to 9.5.
        const QRectF edge = QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5);
        const int corner = shape == Shape::RoundRectangle ? 6 : 0;
        if (shape == Shape::Oval) painter.drawEllipse(edge);
        else painter.drawRoundedRect(edge, corner, corner);
    }
private:
    Shape shape;
};

} // namespace

Drawing::Drawing(Container &host, Shape shape, const Face &face) : Control(host, new Figure(shape)) { change(face); }
