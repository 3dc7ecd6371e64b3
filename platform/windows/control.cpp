/*
 * Keeps what was asked of a control in Control::State and carries it over to its Qt widget. Place,
 * font and colours are stored first and then worked out anew from the state, which stays in layout
 * units whatever the widget makes of it. change() runs the named properties of a Face through the
 * same steps. The constructor enters the control in a table of widgets and the destructor removes
 * it; Toolkit::control() uses the table to get from a widget back to its control.
 */
#include "windows/controls.h"
#include "windows/toolkit/focus.h"
#include "windows/toolkit/state.h"
#include <QComboBox>
#include <QHash>
#include <QLineEdit>
#include <QPushButton>

static QHash<const QObject *, Control *> &controls() { static QHash<const QObject *, Control *> all; return all; }

struct Control::State {
    Place at {0, 0, 0, 0};
    bool visible = true, enabled = true;
    int color = 33554432, background = Unset;
    QString font = "Arial";
    int size = -10, weight = 400;
    bool italic = false, underline = false;
};

/// Whether a widget fills a shape of its own: boxes and buttons do.
static bool shaped(QWidget *w) { return qobject_cast<QLineEdit *>(w) || qobject_cast<QPushButton *>(w) || qobject_cast<QComboBox *>(w); }
static bool liesBehind(Control *control) { return dynamic_cast<GroupBox *>(control) || dynamic_cast<Drawing *>(control); }

// Takes over a new widget from the derived class. setParent() hides a widget, so it is shown
// explicitly afterwards. The new one goes to the bottom, then group boxes and drawings are lowered
// once more beneath it: after box A and group G, a new box B ends up under A but above G.
Control::Control(Container &host, QWidget *w) : parent(host), widget(w), state(new State) {
    controls().insert(w, this);
    w->setParent(host.inside());
    w->lower();
    for (Control *other : host.controls) if (liesBehind(other)) other->widget->lower();
    host.controls.push_back(this);
    w->setVisible(true);
    showFont();
}

// The control leaves the table, its container and the focus before the widget is deleted, so that
// none of them leads to it while Qt takes the widget down. The destructor has to stand here, where
// State is complete.
Control::~Control() {
    controls().remove(widget);
    std::erase(parent.controls, this);
    Toolkit::Focus::forget(*this);
    delete widget;
}

Window *Control::window() { return parent.hostWindow(); }

void Control::change(const Face &face) {
    State &s = *state;
    // Copies a number that is given and answers whether it was. The calls are joined with |
    // because || would skip the second: with x and y both given, y would be lost.
    auto take = [](int &property, int given) { if (given != Unset) property = given; return given != Unset; };
    Place at = s.at;
    if (take(at.x, face.at.x) | take(at.y, face.at.y)) move(at.x, at.y);
    if (take(at.width, face.at.width) | take(at.height, face.at.height)) resize(at.width, at.height);

    bool font = take(s.size, face.size) | take(s.weight, face.weight);
    // Comes after weight, so bold wins when both are given.
    if (face.bold.given()) s.weight = face.bold.on() ? 700 : 400;
    if (face.italic.given()) s.italic = face.italic.on();
    if (face.underline.given()) s.underline = face.underline.on();
    if (face.font) s.font = QString::fromUtf8(face.font);
    if (font || face.bold.given() || face.italic.given() || face.underline.given() || face.font) showFont();
    if (take(s.color, face.color) | take(s.background, face.background)) showColours();

    if (face.tag) tag = QString::fromUtf8(face.tag);
    take(tab, face.tab);
    if (face.tip) setTip(QString::fromUtf8(face.tip));
    if (face.pointer != Pointer::Own) setPointer(face.pointer);
    if (face.front.given() && face.front.on()) toFront();
    // Runs before the text is set, so that a limit given in the same Face already holds for it.
    apply(face);
    if (face.text) setText(QString::fromUtf8(face.text));
    if (face.enabled.given()) setEnabled(face.enabled.on());
    if (face.visible.given()) setVisible(face.visible.on());
}

void Control::apply(const Face &) {}

int Control::x() const { return state->at.x; }
int Control::y() const { return state->at.y; }
int Control::width() const { return state->at.width; }
int Control::height() const { return state->at.height; }
void Control::move(int x, int y) {
    state->at.x = x;
    state->at.y = y;
    place();
}
void Control::resize(int width, int height) {
    state->at.width = width;
    state->at.height = height;
    place();
}
/// Puts the widget in its place. Edges are rounded, not sizes, so that controls that touch in the plan touch on the screen.
void Control::place() {
    const Scale scale = Toolkit::scale(*this);
    const Place &at = state->at;
    // At 4 units to a pixel down, two controls of height 10, one under the other, share the edge
    // at 10 and end at 20, which is pixel 5. Rounding the heights instead, 2.5 to 3 twice, would
    // end at 6.
    const QPoint corner = scale.pixels(at.x, at.y);
    const QPoint end = scale.pixels(at.x + at.width, at.y + at.height);
    // QRect's second corner lies inside it, hence the 1: edges at 10 and 30 cover pixels 10 to 29,
    // a width of 20.
    widget->setGeometry({corner, end - QPoint(1, 1)});
}
int Control::screenX() const { return unitsAcross(widget->mapToGlobal(QPoint()).x()); }
int Control::screenY() const { return unitsDown(widget->mapToGlobal(QPoint()).y()); }

// A widget class without a text property, such as a panel's plain QWidget, gets a dynamic one from
// setProperty(), so its text is kept too.
QString Control::text() const { return widget->property("text").toString(); }
void Control::setText(const QString &text) {
    if (text == this->text()) return;
    Toolkit::call([&] { widget->setProperty("text", text); });
    Toolkit::changed();
}

bool Control::visible() const { return state->visible; }
void Control::setVisible(bool on) {
    state->visible = on;
    Toolkit::call([&] { widget->setVisible(on); });
    Toolkit::changed();
}
bool Control::enabled() const { return state->enabled; }
void Control::setEnabled(bool on) {
    state->enabled = on;
    Toolkit::call([&] { widget->setEnabled(on); });
}

void showAll(bool on, std::initializer_list<Control *> controls) { for (Control *control : controls) control->setVisible(on); }
void enableAll(bool on, std::initializer_list<Control *> controls) { for (Control *control : controls) control->setEnabled(on); }

int Control::color() const { return state->color; }
void Control::setColor(int colour) {
    state->color = colour;
    showColours();
}
int Control::background() const { return state->background; }
void Control::setBackground(int colour) {
    state->background = colour;
    showColours();
}
void Control::showColours() {
    QPalette palette = widget->palette();
    for (auto group : {QPalette::Active, QPalette::Inactive})    // disabled text stays grey
        for (auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText}) palette.setColor(group, role, colour(state->color));
    if (state->background != Unset) {
        QColor behind = colour(state->background);
        for (auto role : {QPalette::Base, QPalette::Window, QPalette::Button}) palette.setColor(role, behind);
        // Boxes and buttons paint the background within their own shape; filling the rectangle
        // would colour the area outside it too. A fully transparent colour switches the filling
        // off.
        widget->setAutoFillBackground(behind.alpha() && !shaped(widget));
    }
    widget->setPalette(palette);
}

int Control::textSize() const { return state->size; }
void Control::setTextSize(int size) {
    state->size = size;
    showFont();
}
void Control::setBold(bool on) {
    state->weight = on ? 700 : 400;
    showFont();
}
void Control::showFont() {
    widget->setFont(font(state->font, textPixels(state->size) * Toolkit::scale(*this).text(), state->weight, state->italic,
                         state->underline));
}

void Control::setPointer(Pointer pointer) {
    Qt::CursorShape shape = Qt::ArrowCursor;
    if (pointer == Pointer::Hand) shape = Qt::PointingHandCursor;
    if (pointer == Pointer::Hourglass) shape = Qt::WaitCursor;
    widget->setCursor(shape);
}
void Control::setRedraw(bool on) { Toolkit::redraw(widget, on); }
void Control::setTip(const QString &text) { widget->setToolTip(text); }
bool Control::hasFocus() const { return Toolkit::of(*parent.hostWindow()).focus == this; }
void Control::setFocus() { Toolkit::Focus::give(*this, Qt::OtherFocusReason); }
void Control::toFront() { widget->raise(); }

// Climbs through the parents to the nearest widget in the table, so the line edit within a combo
// box leads to the combo box's control. Null, or a widget outside any control, gives null.
Control *Toolkit::control(const QObject *widget) {
    for (; widget; widget = widget->parent()) if (Control *found = controls().value(widget)) return found;
    return nullptr;
}
