#include "everywindow.h"
#include <QRect>

static bool isTouched(const Control *control) {
    return control->visible() && control->width() > 0
        && (dynamic_cast<const CommandButton *>(control) || dynamic_cast<const TextBox *>(control)
            || dynamic_cast<const CheckBox *>(control) || dynamic_cast<const RadioButton *>(control)
            || dynamic_cast<const ListControl *>(control) || dynamic_cast<const DataWindow *>(control)
            || dynamic_cast<const Panel *>(control));
}

/// As it stands there: a drop-down's height is that of its open list.
static QRect place(const Control *control) {
    return {control->x(), control->y(), control->width(), dynamic_cast<const DropDownList *>(control) ? 92 : control->height()};
}

static void expectRoom(const Container &container) {
    const auto &controls = container.controls;
    const bool pages = dynamic_cast<const Tab *>(&container);    // of which one is seen
    for (size_t i = 0; i < controls.size(); ++i) {
        if (const auto *inner = dynamic_cast<const Container *>(controls[i])) expectRoom(*inner);
        for (size_t j = i + 1; j < controls.size() && !pages; ++j) {
            if (!isTouched(controls[i]) || !isTouched(controls[j])) continue;
            const QRect front = place(controls[i]), behind = place(controls[j]), both = front & behind;
            const bool onAForm = both == front && dynamic_cast<const DataWindow *>(controls[j]);
            if (both.width() > 8 && both.height() > 8 && !onAForm)
                ADD_FAILURE() << "\"" << controls[i]->text().toStdString() << "\" and \"" << controls[j]->text().toStdString()
                              << "\" share " << both.width() << " x " << both.height() << " at " << both.x() << ", " << both.y();
        }
    }
}

TEST(EveryWindow, LeavesRoomForEachOfItsControls) { forEveryWindow([](Window &window) { expectRoom(window); }); }
