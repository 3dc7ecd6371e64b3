#include "windows/controls.h"
#include "windows/toolkit.h"

// Where the focus is, and where Tab leads.

bool Toolkit::takesFocus(Control &control) {
    QWidget *widget = control.widget;
    return widget->focusPolicy() != Qt::NoFocus && widget->isEnabled() && widget->isVisibleTo(of(*control.window()).client);
}

void Toolkit::focus(Control &control, Qt::FocusReason reason) {
    if (takesFocus(control)) call([&] {
        control.widget->setFocus(reason);
        focusMoved(control);                     // the toolkit is silent while another window is active
    });
}

void Toolkit::focusMoved(Control &to) {
    Window::State &s = of(*to.window());
    if (s.focus == &to) return;
    s.focus = &to;
    if (to.types()) s.box = &to;
    Control *from = s.entered;
    if (from == &to) return;
    if (from) event(*from, [&] { from->finished(); });
    if (from && s.entered == from && s.focus == &to) event(*from, [&] { from->losefocus(); });
    if (s.focus != &to) return;                  // a script has led it elsewhere, back as a rule
    s.entered = &to;
    event(to, [&] { to.getfocus(); });
}

void Toolkit::forget(Control &control) {
    Window::State &s = of(*control.window());
    for (Control **known : {&s.focus, &s.entered, &s.box}) if (*known == &control) *known = nullptr;
}

/// The controls that Tab reaches, in its order.
static void reached(Container &in, std::vector<Control *> &order) {
    std::vector<Control *> controls = in.controls;
    std::stable_sort(controls.begin(), controls.end(), [](Control *a, Control *b) { return a->tab < b->tab; });
    bool pages = dynamic_cast<Tab *>(&in);
    for (Control *control : controls) {
        QWidget *widget = Toolkit::widget(*control);
        if (control->tab <= 0 && !pages) continue;
        if (Toolkit::takesFocus(*control) && !widget->property("readOnly").toBool()) order.push_back(control);
        auto *inner = dynamic_cast<Container *>(control);
        if (inner && widget->isEnabled() && !widget->isHidden()) reached(*inner, order);
    }
}

bool Toolkit::nextField(Window &window, bool back) {
    std::vector<Control *> order;
    reached(window, order);
    if (order.empty()) return false;
    auto at = std::find(order.begin(), order.end(), window.focused());
    size_t count = order.size(), i = size_t(at - order.begin());
    if (at == order.end()) i = back ? count - 1 : 0;
    else i = (i + (back ? count - 1 : 1)) % count;
    focus(*order[i], back ? Qt::BacktabFocusReason : Qt::TabFocusReason);
    return true;
}
