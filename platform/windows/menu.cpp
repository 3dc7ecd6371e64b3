/*
 * Keeps a tree of menu items and shows it as a menu bar with toolbar buttons or as a popup. The
 * items own their Qt actions, and `fill` hangs these into the menus, so a later change of text or
 * state reaches what is on screen. Choosing an entry or a button ends in the item's `clicked`.
 * Shortcuts are not registered with Qt but merely written behind the entry's text, so `menuKey`
 * has to match typed keys against the tree itself.
 */
#include "windows/menu.h"
#include "datawindow/pictures.h"
#include "windows/frame.h"
#include "windows/toolkit/events.h"
#include "windows/toolkit/frames.h"
#include "windows/toolkit/state.h"
#include "windows/toolkit/tester.h"
#include "windows/toolkit/windows.h"
#include <QApplication>
#include <QMenu>
#include <QMenuBar>
#include <QToolBar>

struct MenuItem::State {
    MenuItem *parent = nullptr;
    QAction entry, button, gap;                  // entry in its menu, button on the toolbar, and the gap before that
    std::unique_ptr<QMenu> below;                // the menu that it opens
    QKeySequence shortcut;
    QString text, picture;
    int order = 0, space = 0;
    bool visible = true, enabled = true, buttonVisible = true;   // an entry that the toolkit hides counts as disabled there
};

MenuItem::MenuItem() : state(new State) {}

MenuItem::MenuItem(MenuItem &parent, const QString &itemName, const Look &look)
    : name(itemName), tag(QString::fromUtf8(look.tag)), state(new State) {
    State &s = *state;
    s.parent = &parent;
    // Read in the portable form, so that the same text works in any language; setText shows it in
    // the form of the platform.
    s.shortcut = QKeySequence(QString::fromUtf8(look.shortcut), QKeySequence::PortableText);
    s.picture = QString::fromUtf8(look.picture);
    s.order = look.order;
    s.space = look.space;
    for (QAction *action : {&s.entry, &s.button})
        QObject::connect(action, &QAction::triggered, action, [this] { Toolkit::event(*this, [this] { clicked(); }); });
    if (look.visible.given()) setVisible(look.visible.on());
    if (look.enabled.given()) setEnabled(look.enabled.on());
    // Called even when nothing was given, because it also hides the gap of a button without space.
    setButtonVisible(!look.buttonVisible.given() || look.buttonVisible.on());
    parent.items.push_back(this);
    // Comes last: setText needs the shortcut and the parent, and `letter` reaches a new top menu
    // through the parent's list.
    setText(QString::fromUtf8(look.text));
}

MenuItem::~MenuItem() {
    // Without this the parent would keep a dangling pointer in its list. A null parent means the
    // root, or an item whose parent went first.
    if (state->parent) std::erase(state->parent->items, this);
    for (MenuItem *item : items) item->state->parent = nullptr;  // its items may be destroyed later
}

Window *MenuItem::window() { return frame(); }

/// Marks a letter for Alt in menus of the bar that have none: the first that no other menu has.
void MenuItem::letter(MenuItem &bar) {
    QList<QKeySequence> taken;
    for (MenuItem *menu : bar.items) {
        if (menu->state->text == "-") continue;
        QString marked = menu->state->text;
        // A menu keeps its own mark unless an earlier one has that letter; otherwise the mark
        // moves from left to right. After "&Ventas", "Varios" tries V, which is taken, and becomes
        // "V&arios". The stored text stays unmarked, so each run starts afresh.
        for (int i = 0; i < menu->state->text.size()
             && (QKeySequence::mnemonic(marked).isEmpty() || taken.contains(QKeySequence::mnemonic(marked))); ++i)
            marked = QString(menu->state->text).remove('&').insert(i, '&');
        taken << QKeySequence::mnemonic(marked);
        menu->state->entry.setText(marked);
    }
}

QString MenuItem::text() const { return state->text; }
void MenuItem::setText(const QString &text) {
    state->text = text;
    if (text == "-") return state->entry.setSeparator(true);
    // The toolkit shows what follows a tab as the key's name. "Print" with Alt+F2 becomes "Print",
    // tab, "Alt+F2"; a text that brings its own tab is left as it is.
    bool named = text.contains('\t') || state->shortcut.isEmpty();
    state->entry.setText(named ? text : text + '\t' + state->shortcut.toString(QKeySequence::NativeText));
    state->button.setText(text.section('\t', 0, 0));
    // Just the root has no parent, so this holds for the menus of the bar. All of them are
    // lettered again, since one new text can take or free a letter for the others.
    if (!state->parent->state->parent) letter(*state->parent);
}
bool MenuItem::visible() const { return state->visible; }
void MenuItem::setVisible(bool on) {
    state->visible = on;
    state->entry.setVisible(on);
}
bool MenuItem::enabled() const { return state->enabled; }
void MenuItem::setEnabled(bool on) {
    state->enabled = on;
    state->entry.setEnabled(on);
    state->button.setEnabled(on);
}
bool MenuItem::buttonVisible() const { return state->buttonVisible; }
void MenuItem::setButtonVisible(bool on) {
    state->buttonVisible = on;
    state->button.setVisible(on);
    // Any space other than 0 gives the same separator; its amount makes no difference here.
    state->gap.setVisible(on && state->space);
}
void MenuItem::setChecked(bool on) {
    state->entry.setCheckable(true);
    state->entry.setChecked(on);
}

// Goes depth first, an item before those below it, and stops at the first match. A `wanted` that
// always returns false visits the whole tree, which showMenu uses to collect items.
static MenuItem *search(const std::vector<MenuItem *> &items, const std::function<bool(MenuItem &)> &wanted) {
    for (MenuItem *item : items) {
        if (wanted(*item)) return item;
        if (MenuItem *found = search(item->items, wanted)) return found;
    }
    return nullptr;
}

MenuItem *Menu::find(const QString &wanted) const { return search(items, [&](MenuItem &item) { return item.name == wanted; }); }

void Toolkit::Frames::fill(MenuItem &item, QWidget &menu) {
    for (MenuItem *child : item.items) {
        MenuItem::State &s = *child->state;
        menu.addAction(&s.entry);
        if (child->items.empty()) continue;
        // The item's state owns the submenu, and filling again replaces it.
        s.below = std::make_unique<QMenu>();
        fill(*child, *s.below);
        s.entry.setMenu(s.below.get());
    }
}

/// A picture as an icon that is as sharp as the screen can show it.
static QIcon iconFor(const QString &name, const QSize &size, qreal ratio) {
    const QImage image = picture(name);
    if (image.isNull()) return {};
    // An icon of 16 x 16 at a ratio of 1.5 is made from 24 x 24 pixels.
    QPixmap pixels = QPixmap::fromImage(sharp(image, size * ratio));
    pixels.setDevicePixelRatio(ratio);
    return pixels;
}

void Toolkit::Frames::showMenu(Menu &menu, QMenuBar &bar, QToolBar &buttons) {
    fill(menu, bar);
    std::vector<MenuItem *> shown;
    search(menu.items, [&](MenuItem &item) { if (!item.state->picture.isEmpty()) shown.push_back(&item); return false; });
    // Stable, so buttons of equal order stay as in the menu: orders 2, 1, 2 give the second item,
    // then the first and the third.
    std::stable_sort(shown.begin(), shown.end(), [](MenuItem *a, MenuItem *b) { return a->state->order < b->state->order; });
    for (MenuItem *item : shown) {
        MenuItem::State &s = *item->state;
        s.button.setIcon(iconFor(s.picture, buttons.iconSize(), buttons.devicePixelRatioF()));
        s.gap.setSeparator(true);
        buttons.addActions({&s.gap, &s.button});
    }
}

MenuItem *Menu::popUp() {
    // Throws while a connection is saving, and stands before the tester's branch so that a test
    // run meets this too.
    Toolkit::Windows::noDialogWhileSaving("a menu");
    if (Toolkit::tester) {
        MenuItem *chosen = find(Toolkit::tester->menu());
        if (chosen) chosen->clicked();
        return chosen;
    }
    QMenu menu;
    Toolkit::Frames::fill(*this, menu);
    QAction *chosen = nullptr;
    Toolkit::Events::ask([&] { chosen = menu.exec(QCursor::pos()); });
    // Only looks up the item, because the entry's `triggered` signal already leads to `clicked`;
    // calling it here would run the choice twice. A dismissed menu leaves `chosen` null, which
    // matches no entry.
    return search(items, [&](MenuItem &item) { return &item.state->entry == chosen; });
}

bool Toolkit::Frames::menuKey(Window &window, int key, Qt::KeyboardModifiers modifiers) {
    Frame *frame = ::frame();
    if (!frame || !frame->menu() || (&window != frame && window.kind() != Kind::Sheet)) return false;
    // Keys of the number pad carry an extra modifier; without removing it they would not equal the
    // same key in a shortcut.
    const QKeySequence typed(QKeyCombination(modifiers & ~Qt::KeypadModifier, Qt::Key(key)));
    for (MenuItem *menu : frame->menu()->items) {
        QAction &entry = menu->state->entry;
        auto *bar = qobject_cast<QMenuBar *>(entry.associatedObjects().value(0));
        // Compares with the entry's text, not the item's, because `letter` puts its marks there.
        // Alt letters of the bar are tried before shortcuts.
        if (!bar || !entry.isEnabled() || QKeySequence::mnemonic(entry.text()) != typed) continue;
        bar->setActiveAction(&entry);            // opens it
        return true;
    }
    MenuItem *item = search(frame->menu()->items, [&](MenuItem &i) {
        if (i.state->shortcut.isEmpty() || i.state->shortcut != typed || !i.enabled()) return false;
        // Climbs through the menus above the item and stops at the root, which is not tested. One
        // hidden or disabled menu on the way, at any height, turns the shortcut off.
        for (MenuItem *menu = i.state->parent; menu->state->parent; menu = menu->state->parent)
            if (!menu->visible() || !menu->enabled()) return false;
        return true;
    });
    if (item) event(*item, [&] { item->clicked(); });
    return item;
}
