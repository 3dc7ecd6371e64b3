/*
 * Builds the main window around an area of sheets and keeps the area and the toolkit agreed on
 * which sheet is active. The constructor registers the frame for frame(), and putIntoFrame() and
 * raiseSheet() find the area through it, so a sheet needs an open frame. Activation runs both
 * ways: the area reports a sheet that the user picks, and raiseSheet() brings forward the one that
 * the toolkit holds active. Walking and tiling share sheets(), the list of visible sheets.
 */
#include "windows/frame.h"
#include "windows/toolkit/frames.h"
#include "windows/toolkit/sizes.h"
#include "windows/toolkit/state.h"
#include "windows/toolkit/windows.h"
#include <QCoreApplication>
#include <QLayout>
#include <QMainWindow>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QMenuBar>
#include <QToolBar>
#include <QWindow>

// The widgets are children of the main window and go with it. The menu is borrowed from the caller
// of setMenu().
struct Frame::Parts {
    QMainWindow *window;
    QMdiArea *area;
    QToolBar *bar;
    Menu *menu = nullptr;
};

static Frame *theFrame = nullptr;
Frame *frame() { return theFrame; }

static std::vector<Window *> sheets() {
    std::vector<Window *> all = openWindows();
    std::erase_if(all, [](Window *window) { return window->kind() != Kind::Sheet || !window->visible(); });
    return all;
}

Frame::Frame() : Window(new QMainWindow), parts(new Parts) {
    // The cast relies on inside() being the QMainWindow that was just handed to Window.
    parts->window = static_cast<QMainWindow *>(inside());
    parts->area = new QMdiArea(parts->window);
    parts->bar = new QToolBar(parts->window);
    parts->bar->setMovable(false);
    parts->bar->setIconSize(QSize(24, 24) * Toolkit::scaled(100) / 100);
    // A QMainWindow otherwise offers a menu with which the user can hide the toolbar.
    parts->bar->setContextMenuPolicy(Qt::PreventContextMenu);
    parts->window->setContextMenuPolicy(Qt::PreventContextMenu);
    parts->window->addToolBar(parts->bar);
    parts->window->setCentralWidget(parts->area);
    parts->area->setFrameShape(QFrame::NoFrame);
    // Without this, a sheet activated after a maximised one would be maximised too.
    parts->area->setOption(QMdiArea::DontMaximizeSubWindowOnActivation);
    parts->area->setBackground(parts->area->palette().mid());
    QObject::connect(parts->area, &QMdiArea::subWindowActivated, parts->area, [area = parts->area](QMdiSubWindow *sheet) {
        Window *window = Toolkit::Sizes::framed(sheet);
        if (!window || !window->visible() || Toolkit::Windows::blocked(*window) || !sheet->isActiveWindow()) return;
        Toolkit::Windows::activatedByManager(*window);
        // If another sheet is active even after the toolkit was told, the area shows the wrong one
        // in front. The timer lets the area finish its own activation first, and asks again by
        // then which window is active.
        if (Window *active = Toolkit::Windows::active(); active && active != window && active->kind() == Kind::Sheet)
            QTimer::singleShot(0, area, [] { if (Toolkit::Windows::active()) Toolkit::Frames::raiseSheet(*Toolkit::Windows::active()); });
    });
    // The toolkit adds the name of a maximised sheet to a title that may be older than the frame's own: here it is put right.
    QObject::connect(parts->window, &QWidget::windowTitleChanged, parts->window, [this] {
        const QMdiSubWindow *sheet = parts->area->currentSubWindow();
        const bool filled = sheet && sheet->isVisible() && sheet->isMaximized();
        // Written to the native window, not with setWindowTitle(), which would emit the signal
        // handled here again. "Stock" with a maximised sheet "Orders" becomes "Stock - [Orders]".
        if (QWindow *shown = parts->window->windowHandle())
            shown->setTitle(filled ? QString("%1 - [%2]").arg(title(), sheet->windowTitle()) : title());
    }, Qt::QueuedConnection);
    // Comes before change(), so that whatever this sets off already finds the frame through
    // frame().
    theFrame = this;
    change({.kind = Kind::Frame, .maximised = true});
}
Frame::~Frame() {
    if (theFrame == this) theFrame = nullptr;
    for (QMdiSubWindow *sheet : parts->area->subWindowList()) {  // a sheet whose script still runs outlives the frame
        QWidget *client = sheet->widget();
        // Taken out of its sheet and left without a parent, the client isn't deleted along with
        // the area.
        sheet->setWidget(nullptr);
        client->setParent(nullptr);
    }
}

void Frame::setMenu(Menu &menu) {
    parts->menu = &menu;
    Toolkit::Frames::showMenu(menu, *parts->window->menuBar(), *parts->bar);
}
Menu *Frame::menu() const { return parts->menu; }

Window *Frame::activeSheet() const {
    Window *active = Toolkit::Windows::active();
    // While the frame itself or a dialog is active, the area's current sheet counts.
    return active && active->kind() == Kind::Sheet ? active : Toolkit::Sizes::framed(parts->area->currentSubWindow());
}
Window *Frame::firstSheet() const { return nextSheet(nullptr); }
// Null gives the first sheet. The last one, or one closed or hidden meanwhile, gives null, so a
// loop that closes sheets must fetch the next one before it closes the current one.
Window *Frame::nextSheet(const Window *after) const {
    std::vector<Window *> all = sheets();
    auto next = after ? std::find(all.begin(), all.end(), after) : all.begin();
    if (after && next != all.end()) ++next;
    return next == all.end() ? nullptr : *next;
}

void Frame::arrange(Arrange how) {
    std::vector<Window *> all = sheets();
    if (how == Arrange::Cascade) return parts->area->cascadeSubWindows();
    int count = int(all.size()), n = 0;
    QSize room = parts->area->viewport()->size();
    for (Window *sheet : all) {
        QWidget *outer = Toolkit::of(*sheet).outer();
        // A maximised or minimised sheet has to be normal before it can be given its tile.
        outer->showNormal();
        // Multiplying before dividing keeps the tiles side by side: 1000 for three sheets gives 0,
        // 333 and 666, each 333 wide. Without sheets the loop doesn't run, so count is never a
        // zero divisor.
        if (how == Arrange::TileAcross) outer->setGeometry(room.width() * n / count, 0, room.width() / count, room.height());
        else outer->setGeometry(0, room.height() * n / count, room.width(), room.height() / count);
        ++n;
    }
}

void Frame::setAreaColour(int number) { parts->area->setBackground(colour(number)); }
int Frame::areaWidth() const { return unitsAcross(Toolkit::Frames::sheetRoom(*this).width()); }
int Frame::areaHeight() const { return unitsDown(Toolkit::Frames::sheetRoom(*this).height()); }

QSize Toolkit::Frames::sheetRoom(const Window &frame) {
    const Frame::Parts &parts = *static_cast<const Frame &>(frame).parts;
    // Carries out a pending layout first; otherwise the size could date from before a change to
    // the toolbar or menu.
    parts.window->layout()->activate();
    return parts.area->size();
}

void Toolkit::Frames::raiseSheet(Window &window) {
    auto *sheet = qobject_cast<QMdiSubWindow *>(of(window).outer());
    // A window outside the area has no QMdiSubWindow around it and is left alone.
    if (!sheet) return;
    QMdiArea *area = ::frame()->parts->area;
    const QMdiSubWindow *before = area->activeSubWindow();
    area->setActiveSubWindow(sheet);
    // After a small sheet the area activates a maximised one twice. The second time would come later and select what is typed by then.
    if (before && !before->isMaximized()) QCoreApplication::sendPostedEvents(area, QEvent::MetaCall);
}

void Toolkit::Frames::putIntoFrame(Window &sheet) {
    Window::State &s = of(sheet);
    // Read before addSubWindow(), which gives the client a new parent and with it a new position.
    QPoint place = s.client->pos();
    QMdiSubWindow *outer = ::frame()->parts->area->addSubWindow(s.client, Qt::SubWindow | s.titleBarFlags());
    // addSubWindow() sets this attribute, and closing the sheet would then delete it.
    outer->setAttribute(Qt::WA_DeleteOnClose, false);
    // The frame around the client is added: 400 wide with margins of 5 gives 410. Without a place
    // of its own, the sheet stays where the area puts it.
    outer->resize(s.clientSize().grownBy(outer->contentsMargins()));
    if (s.placed) outer->move(place);
}
