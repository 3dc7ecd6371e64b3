/*
 * Opens the windows and fails where two things that the user touches cover each other by more than
 * 8 units both across and down. `expectRoom` goes down through the containers and compares
 * controls of the same container in pairs. For each DataWindow it calls `expectRoomForFields`,
 * which does the same with the fields and buttons inside.
 */
#include "everywindow.h"
#include <QRect>

// Controls of other kinds, hidden ones and those without width may lie over others and are not
// compared.
static bool isTouched(const Control *control) {
    return control->visible() && control->width() > 0
        && (dynamic_cast<const CommandButton *>(control) || dynamic_cast<const TextBox *>(control)
            || dynamic_cast<const CheckBox *>(control) || dynamic_cast<const RadioButton *>(control)
            || dynamic_cast<const ListControl *>(control) || dynamic_cast<const DataWindow *>(control)
            || dynamic_cast<const Panel *>(control));
}

/// The place of a closed control: a drop-down's height is that of its open list.
static QRect place(const Control *control) {
    return {control->x(), control->y(), control->width(), dynamic_cast<const DropDownList *>(control) ? 92 : control->height()};
}

/// Fields and buttons of a form have a place of their own. Two that never show at the same time may share one.
static void expectRoomForFields(const DataWindow &form) {
    if (form.layout().style == Layout::Grid) return;             // columns of a grid always stand side by side
    // Whether and where an object shows can depend on the row, so `look` is asked for the first
    // one, or for row 0 if the form is empty.
    const long row = form.rowCount() ? 1 : 0;
    const auto &objects = form.layout().objects;
    std::vector<int> seen;
    for (int i = 0; i < objects.size(); ++i) {
        const auto kind = objects[i].kind;
        const bool field = kind == LayoutObject::Column || kind == LayoutObject::Compute || kind == LayoutObject::Button;
        if (field && form.look(i, Look::Visible, row).toBool()) seen.push_back(i);
    }
    const auto placeOf = [&](int object) {
        const auto at = [&](Look look) { return int(form.look(object, look, row).toLong()); };
        return QRect(at(Look::X), at(Look::Y), at(Look::Width), at(Look::Height));
    };
    for (const int one : seen)
        for (const int other : seen) {
            // Fields that don't meet give an empty rectangle. One at 10 with a width of 100 and
            // another at 105 share 5, which is still allowed.
            const QRect both = placeOf(one) & placeOf(other);
            // `one < other` takes each pair once and no field with itself. Objects of different
            // bands are not compared.
            if (one < other && objects[one].band == objects[other].band && both.width() > 8 && both.height() > 8)
                ADD_FAILURE() << form.layoutName().toStdString() << ": " << objects[one].name.toStdString() << " and "
                              << objects[other].name.toStdString() << " share " << both.width() << " x " << both.height();
        }
}

static void expectRoom(const Container &container) {
    const auto &controls = container.controls;
    // Pages are not compared with each other, but the loop still goes into each of them.
    const bool pages = dynamic_cast<const Tab *>(&container);    // one page of a tab is seen at a time
    for (size_t i = 0; i < controls.size(); ++i) {
        if (const auto *inner = dynamic_cast<const Container *>(controls[i])) expectRoom(*inner);
        if (const auto *form = dynamic_cast<const DataWindow *>(controls[i])) expectRoomForFields(*form);
        for (size_t j = i + 1; j < controls.size() && !pages; ++j) {
            if (!isTouched(controls[i]) || !isTouched(controls[j])) continue;
            const QRect front = place(controls[i]), behind = place(controls[j]), both = front & behind;
            // A control that lies wholly on a form is meant to be there, provided the form comes
            // later in the list. One that sticks out over the edge is reported if the shared part
            // is large enough.
            const bool onAForm = both == front && dynamic_cast<const DataWindow *>(controls[j]);
            if (both.width() > 8 && both.height() > 8 && !onAForm)
                ADD_FAILURE() << "\"" << controls[i]->text().toStdString() << "\" and \"" << controls[j]->text().toStdString()
                              << "\" share " << both.width() << " x " << both.height() << " at " << both.x() << ", " << both.y();
        }
    }
}

TEST(EveryWindow, LeavesRoomForEachOfItsControls) { forEveryWindow([](Window &window) { expectRoom(window); }); }
