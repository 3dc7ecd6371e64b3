#include "windows/controls.h"
#include "windows/look.h"
#include "windows/toolkit/state.h"
#include <QEvent>
#include <QPainter>
#include <QTabBar>

// Group boxes, panels, and the tab controls whose pages are panels.

// --- Group boxes

namespace {

class Group : public Drawn {
public:
    Group() { setAttribute(Qt::WA_TransparentForMouseEvents); }
protected:
    void draw(QPainter &painter, const QRect &room) override {
        const QString caption = property("text").toString();
        const int line = fontMetrics().height();
        const int top = caption.isEmpty() ? 0 : line / 2;
        const int width = std::min(captionSize(font(), 10000, caption).width(), room.width() - 16);
        painter.save();
        if (top) painter.setClipRegion(QRegion(room) - QRect(room.left() + 6, 0, width + 6, line));
        painter.setPen(palette().color(QPalette::Mid));
        painter.setRenderHint(QPainter::Antialiasing);
        painter.drawRoundedRect(QRectF(room).adjusted(0.5, top + 0.5, -0.5, -0.5), 3, 3);
        painter.restore();
        drawCaption(painter, {room.left() + 9, 0, width, line}, caption, Qt::AlignLeft | Qt::AlignVCenter);
    }
};

} // namespace

GroupBox::GroupBox(Container &host, const Face &face) : Control(host, new Group) { change(face); }

// --- Panels

Panel::Panel(Container &host, const Face &face) : Control(host, new Drawn) { change(face); }
void Panel::apply(const Face &face) { static_cast<Drawn *>(widget)->apply(face); }

// --- Tab controls

namespace {

/// The row of captions. The chosen one is bold, and has the room for it.
class Row : public QTabBar {
public:
    using QTabBar::QTabBar;
protected:
    QSize tabSizeHint(int index) const override {
        QFont bold = font();
        bold.setBold(true);
        const int wider = captionSize(bold, 10000, tabText(index)).width() - captionSize(font(), 10000, tabText(index)).width();
        return QTabBar::tabSizeHint(index) + QSize(wider, 0);
    }
};

/// The pages of a tab control. Each lies in a leaf of its own, which is shown or hidden with the choice; whether it can be chosen follows
/// from its own state.
class Leaves : public QWidget {
public:
    explicit Leaves(Tab &control) : of(control), row(new Row(this)) {
        row->setDrawBase(false);
        row->setFocusPolicy(Qt::StrongFocus);    // a click on the row leaves the box that was typed into
        row->setExpanding(false);
        setFocusProxy(row);
        setFocusPolicy(Qt::StrongFocus);
        connect(row, &QTabBar::currentChanged, this, [this](int chosen) {
            if (chosen < 0 || chosen == current) return;
            const QSignalBlocker quiet(row);
            row->setCurrentIndex(current);       // stays until the scripts agree
            Toolkit::event(of, [&] { of.selectTab(chosen + 1); });
        });
    }

    QWidget *newLeaf() {
        auto *leaf = new QWidget(this);
        leaf->setVisible(leaves.empty());
        leaves.push_back(leaf);
        const QSignalBlocker quiet(row);
        row->addTab("");
        if (current < 0) current = 0;
        leaf->installEventFilter(this);
        place();
        return leaf;
    }

    void choose(int page) {
        const QSignalBlocker quiet(row);
        const int old = std::exchange(current, page);
        row->setCurrentIndex(page);
        QWidget *focus = window()->focusWidget();
        if (focus && leaves[size_t(old)]->isAncestorOf(focus)) row->setFocus();
        leaves[size_t(page)]->show();
        leaves[size_t(old)]->hide();
        allow(old);
    }

    Tab &of;
    QTabBar *row;
    std::vector<QWidget *> leaves;
    int current = -1;

protected:
    void resizeEvent(QResizeEvent *) override { place(); }
    void changeEvent(QEvent *event) override {
        QWidget::changeEvent(event);
        if (event->type() == QEvent::FontChange) place();
    }
    void paintEvent(QPaintEvent *) override {
        QPainter painter(this);
        painter.setPen(palette().color(QPalette::Mid));
        painter.drawRect(rect().adjusted(0, row->height() - 1, -1, -1));
    }

    bool eventFilter(QObject *watched, QEvent *event) override {
        if (event->type() == QEvent::ChildAdded) static_cast<QChildEvent *>(event)->child()->installEventFilter(this);
        else if (auto leaf = std::find(leaves.begin(), leaves.end(), watched->parent()); leaf != leaves.end())
            tell(int(leaf - leaves.begin()), static_cast<QWidget &>(*watched), event->type());
        return false;
    }

private:
    void place() {
        const int high = row->sizeHint().height();
        row->setGeometry(0, 0, width(), high);
        const QRect room = rect().adjusted(2, high + 1, -2, -2);
        for (QWidget *leaf : leaves) {
            leaf->setGeometry(room);
            for (QObject *page : leaf->children()) fill(static_cast<QWidget &>(*page));
        }
    }
    /// Makes a page as large as the tab control leaves it, whatever its plan says.
    static void fill(QWidget &page) {
        const QSize room = page.parentWidget()->size();
        Control *control = Toolkit::control(&page);
        if (page.geometry() == QRect({}, room)) return;
        const QPoint units = Toolkit::scale(*control).units({double(room.width()), double(room.height())});
        control->move(0, 0);
        control->resize(units.x(), units.y());
    }
    void tell(int number, QWidget &page, QEvent::Type what) {
        const QSignalBlocker quiet(row);
        switch (what) {
            case QEvent::DynamicPropertyChange: row->setTabText(number, page.property("text").toString()); break;
            case QEvent::ToolTipChange: row->setTabToolTip(number, page.toolTip()); break;
            case QEvent::EnabledChange: allow(number); break;
            case QEvent::ShowToParent: case QEvent::HideToParent:
                row->setTabVisible(number, !page.isHidden());
                allow(number);
                break;
            case QEvent::Move: case QEvent::Resize: fill(page); break;
            default: break;
        }
        if (row->currentIndex() >= 0 && row->currentIndex() != current)
            choose(row->currentIndex()); // the chosen page was hidden
    }
    /// Tells the row whether a page can be chosen. A disabled one can't; the chosen one stays when it is disabled. The arrow keys would
    /// find a hidden one that is enabled.
    void allow(int number) {
        const auto *page = static_cast<QWidget *>(leaves[size_t(number)]->children().value(0));
        row->setTabEnabled(number, number == current || (page && !page->isHidden() && page->isEnabledTo(this)));
    }
};

Leaves &leaves(QWidget *widget) { return *static_cast<Leaves *>(widget); }

} // namespace

Tab::Tab(Container &host, const Face &face) : Control(host, new Leaves(*this)) { change(face); }
QWidget *Tab::inside() { return leaves(widget).newLeaf(); }
int Tab::selected() const { return leaves(widget).current + 1; }
Panel *Tab::page(int number) const {
    return number >= 1 && number <= int(controls.size()) ? static_cast<Panel *>(controls[size_t(number - 1)]) : nullptr;
}
void Tab::selectTab(int number) {
    const int old = selected();
    if (!page(number) || number == old || selectionchanging(old, number) == 1) return;
    Toolkit::call([&] { leaves(widget).choose(number - 1); });
    selectionchanged(old, number);
}
void Tab::created() {
    if (page(1)) selectionchanged(-1, selected());
    Control::created();
}
long Tab::pressed(Key which, Modifiers modifiers) {
    key(which, modifiers);
    return 0;
}
