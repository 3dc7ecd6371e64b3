#include "windows/controls.h"
#include "windows/toolkit/focus.h"
#include "windows/toolkit/state.h"

// Focus and Tab.

bool Toolkit::Focus::takesFocus(Control &control) {
    QWidget *widget = control.widget;
    return widget->focusPolicy() != Qt::NoFocus && widget->isEnabled() && widget->isVisibleTo(of(*control.window()).client);
}

void Toolkit::Focus::give(Control &control, Qt::FocusReason reason) {
    if (takesFocus(control)) call([&] {
        control.widget->setFocus(reason);
        const QWidget *now = of(*control.window()).client->focusWidget();        // a script may have moved the focus
        if (Toolkit::control(now) == &control) moved(control);   // the toolkit doesn't tell while another window is active
    });
}

void Toolkit::Focus::hold(Window &window) {
    Window::State &s = of(window);
    if (!s.focus || control(s.client->focusWidget()) == s.focus) return;
    if (takesFocus(*s.focus)) s.focus->widget->setFocus(Qt::OtherFocusReason);
    else event(window, [&] { nextField(window, Tab::Forward); });     // the control was hidden or disabled meanwhile
}

void Toolkit::Focus::moved(Control &to) {
    Window::State &s = of(*to.window());
    if (s.focus == &to) return;
    s.focus = &to;
    if (to.types()) s.box = &to;
    Control *from = s.entered;
    if (from == &to) return;
    if (from) event(*from, [&] { from->finished(); });
    if (from && s.entered == from && s.focus == &to) event(*from, [&] { from->losefocus(); });
    s.kept = s.focus == from;
    if (s.focus != &to) return;                  // a script has moved the focus, as a rule back
    if (s.entered) s.entered->entered(false);
    s.entered = &to;
    event(to, [&] { to.entered(true); to.getfocus(); });
}

void Toolkit::Focus::forget(Control &control) {
    Window::State &s = of(*control.window());
    for (Control **known : {&s.focus, &s.entered, &s.box}) if (*known == &control) *known = nullptr;
}

namespace {

struct Stop { Control *control; bool reached; };

/// Collects the controls in the order of Tab, with those that it leaves out at the moment.
void collect(Container &in, std::vector<Stop> &stops) {
    std::vector<Control *> controls = in.controls;
    std::stable_sort(controls.begin(), controls.end(), [](Control *a, Control *b) { return a->tab < b->tab; });
    const bool pages = dynamic_cast<Tab *>(&in);                 // pages have no number of their own
    for (Control *control : controls) {
        if (control->tab <= 0 && !pages) continue;
        stops.push_back({control, Toolkit::Focus::takesFocus(*control) && !Toolkit::widget(*control)->property("readOnly").toBool()});
        if (auto *inner = dynamic_cast<Container *>(control)) collect(*inner, stops);
    }
}

} // namespace

void Toolkit::Focus::nextField(Window &window, Tab way) {
    const bool back = way == Tab::Back;
    std::vector<Stop> stops;
    collect(window, stops);
    if (back) std::reverse(stops.begin(), stops.end());
    auto here = std::find_if(stops.begin(), stops.end(), [&](const Stop &stop) { return stop.control == window.focused(); });
    if (here != stops.end()) std::rotate(stops.begin(), here + 1, stops.end());
    auto next = std::find_if(stops.begin(), stops.end(), [](const Stop &stop) { return stop.reached; });
    if (next != stops.end()) give(*next->control, back ? Qt::BacktabFocusReason : Qt::TabFocusReason);
}
