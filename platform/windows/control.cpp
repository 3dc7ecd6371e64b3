#include "windows/toolkit.h"
#include <QHash>

static QHash<const QObject *, Control *> &controls() { static QHash<const QObject *, Control *> all; return all; }

struct Control::State {
    Place at {0, 0, 0, 0};
    bool visible = true, enabled = true, redraw = true;
    int color = 33554432, background = Unset;
    QString font = "Arial";
    int size = -10, weight = 400;
    bool italic = false, underline = false;
};

Control::Control(Container &host, QWidget *w) : parent(host), widget(w), state(new State) {
    host.controls.push_back(this);
    controls().insert(w, this);
    w->setParent(host.inside());
    w->setVisible(true);
    w->setFont(::font(state->font, textPixels(state->size)));
}

Control::~Control() {
    controls().remove(widget);
    std::erase(parent.controls, this);
    Toolkit::forget(*this);
    delete widget;
}

Window *Control::window() { return parent.hostWindow(); }

void Control::change(const Face &face) {
    State &s = *state;
    if (face.at.x != Unset || face.at.y != Unset) move(face.at.x != Unset ? face.at.x : s.at.x, face.at.y != Unset ? face.at.y : s.at.y);
    if (face.at.width != Unset || face.at.height != Unset) resize(face.at.width != Unset ? face.at.width : s.at.width, face.at.height != Unset ? face.at.height : s.at.height);
    if (face.size != Unset) s.size = face.size;
    if (face.weight != Unset) s.weight = face.weight;
    if (face.bold.given()) s.weight = face.bold.on() ? 700 : 400;
    if (face.italic.given()) s.italic = face.italic.on();
    if (face.underline.given()) s.underline = face.underline.on();
    if (face.font) s.font = QString::fromUtf8(face.font);
    if (face.size != Unset || face.weight != Unset || face.bold.given() || face.italic.given() || face.underline.given() || face.font) applyFont();
    if (face.color != Unset) setColor(face.color);
    if (face.background != Unset) setBackground(face.background);
    if (face.tag) tag = QString::fromUtf8(face.tag);
    if (face.tab != Unset) tab = face.tab;
    if (face.tip) setTip(QString::fromUtf8(face.tip));
    if (face.pointer != Pointer::Unset) setPointer(face.pointer);
    apply(face);
    if (face.text) setText(QString::fromUtf8(face.text));
    if (face.enabled.given()) setEnabled(face.enabled.on());
    if (face.visible.given()) setVisible(face.visible.on());
}

void Control::apply(const Face &) {}
bool Control::uses(Key) const { return false; }
long Control::pressed(Key, Modifiers) { return 0; }
void Control::finished() {}
void Control::released(Key, Modifiers) {}

int Control::x() const { return state->at.x; }
int Control::y() const { return state->at.y; }
int Control::width() const { return state->at.width; }
int Control::height() const { return state->at.height; }
void Control::move(int x, int y) { state->at.x = x; state->at.y = y; widget->move(pixelsAcross(x), pixelsDown(y)); }
void Control::resize(int width, int height) { state->at.width = width; state->at.height = height; widget->resize(pixelsAcross(width), pixelsDown(height)); }

QString Control::text() const { return widget->property("text").toString(); }
void Control::setText(const QString &text) { if (text != this->text()) Toolkit::call([&] { widget->setProperty("text", text); }); }
bool Control::visible() const { return state->visible; }
void Control::setVisible(bool on) { state->visible = on; Toolkit::call([&] { widget->setVisible(on); }); }
bool Control::enabled() const { return state->enabled; }
void Control::setEnabled(bool on) { state->enabled = on; Toolkit::call([&] { widget->setEnabled(on); }); }

int Control::color() const { return state->color; }
void Control::setColor(int number) {
    state->color = number;
    QPalette palette = widget->palette();
    for (auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText}) palette.setColor(QPalette::Active, role, ::colour(number));
    for (auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText}) palette.setColor(QPalette::Inactive, role, ::colour(number));
    widget->setPalette(palette);
}
int Control::background() const { return state->background; }
void Control::setBackground(int number) {
    state->background = number;
    QColor shown = ::colour(number);
    QPalette palette = widget->palette();
    for (auto role : {QPalette::Base, QPalette::Window, QPalette::Button}) palette.setColor(role, shown);
    widget->setAutoFillBackground(shown.alpha() > 0);
    widget->setPalette(palette);
}
int Control::textSize() const { return state->size; }
void Control::setTextSize(int size) { state->size = size; applyFont(); }
void Control::setBold(bool on) { state->weight = on ? 700 : 400; applyFont(); }
void Control::applyFont() { widget->setFont(::font(state->font, textPixels(state->size), state->weight, state->italic, state->underline)); }

void Control::setPointer(Pointer pointer) {
    widget->setCursor(pointer == Pointer::Hand ? Qt::PointingHandCursor : pointer == Pointer::Hourglass ? Qt::WaitCursor : Qt::ArrowCursor);
}
void Control::setRedraw(bool on) { widget->setUpdatesEnabled(on); }
void Control::setTip(const QString &text) { widget->setToolTip(text); }
bool Control::hasFocus() const { return const_cast<Control *>(this)->window()->focused() == this; }
void Control::setFocus() { Toolkit::call([&] { widget->setFocus(Qt::OtherFocusReason); }); }
void Control::toFront() { widget->raise(); }
void Control::toBack() { widget->lower(); }

Control *Toolkit::control(const QObject *widget) {
    for (; widget; widget = widget->parent()) if (Control *found = controls().value(widget)) return found;
    return nullptr;
}
