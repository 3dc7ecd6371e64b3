#include "windows/frame.h"
#include "windows/toolkit/frames.h"
#include "windows/toolkit/sizes.h"
#include "windows/toolkit/state.h"

// Windows appear as large as the screen allows.

static constexpr QSizeF designScreen(1024, 768), designSheet(1024, 702); // designSheet: the room that the frame left on that screen

// Plans give a window's size with its title bar and border, as it was on the design screen.
constexpr int TitleHeight = 25, BorderWidth = 7;                 // pixels

QPoint Scale::pixels(int x, int y) const { return QPointF(x * 7 / 32. * across, y / 4. * down).toPoint(); }
QPoint Scale::units(const QPointF &pixels) const { return QPointF(pixels.x() * 32 / 7 / across, pixels.y() * 4 / down).toPoint(); }

Scale Toolkit::scale() {
    const double least = std::min(screenWidth() / designScreen.width(), screenHeight() / designScreen.height());
    return {least, least};
}
Scale Toolkit::scale(const Control &control) { return of(*control.parent.hostWindow()).scale; }
int Toolkit::scaled(int pixels) { return int(pixels * scale().down); }

QSizeF Window::State::planned() const {
    const QSizeF plan(width * 7 / 32., height / 4.);
    return titleBar ? plan - QSizeF(BorderWidth, TitleHeight) : plan;
}
void Window::State::plan(const QSizeF &content) {
    const QSizeF plan = titleBar ? content + QSizeF(BorderWidth, TitleHeight) : content;
    width = int(std::lround(plan.width() * 32 / 7));
    height = int(std::lround(plan.height() * 4));
}
QSize Window::State::clientSize() const {
    const QSizeF plan = planned();
    return QSizeF(plan.width() * scale.across, plan.height() * scale.down).toSize().expandedTo({1, 1});
}

static bool liesInFrame(const Window &window) { return window.kind() == Kind::Sheet && frame(); }
static QSizeF designOf(const Window &window) { return liesInFrame(window) ? designSheet : designScreen; }

/// Gives a window its size on this screen. One that was planned to fill the screen, or nearly, takes as much of this one, whatever its
/// shape; the others keep theirs.
void Toolkit::Sizes::fit(Window &window) {
    Window::State &s = of(window);
    const QSizeF design = designOf(window);
    const QSizeF room = liesInFrame(window) ? Frames::sheetRoom(*frame()) : Toolkit::Sizes::room().size();
    s.fills = s.maximised || s.planned().width() > 0.85 * design.width();
    if (s.maximised) s.plan(design);
    const QSizeF plan = s.planned();
    const double title = s.titleBar && !s.maximised ? scaled(TitleHeight) + 2 * BorderWidth : 0;
    const Scale most {room.width() / plan.width(), (room.height() - title) / plan.height()};
    const double all = std::min({s.scale.down, most.across, most.down});
    Scale scale {all, all};
    if (s.fills)
        scale = {std::min(most.across, room.width() / design.width()), std::min(most.down, room.height() / design.height())};
    rescale(window, scale);
    window.resize(s.width, s.height);
}

/// Places the controls of such a window anew when its size changes.
void Toolkit::Sizes::refill(Window &window) {
    Window::State &s = of(window);
    if (s.maximised) s.plan(designOf(window));
    const QSizeF plan = s.planned();
    rescale(window, {s.client->width() / plan.width(), s.client->height() / plan.height()});
}

void Toolkit::Sizes::rescale(Window &window, const Scale &scale) {
    Window::State &s = of(window);
    if (s.scale == scale) return;
    s.scale = scale;
    rescale(static_cast<Container &>(window));
}
void Toolkit::Sizes::rescale(Container &container) {
    for (Control *control : container.controls) {
        control->place();
        control->showFont();
        if (auto *inner = dynamic_cast<Container *>(control)) rescale(*inner);
    }
}
