#include "sql/connection.h"
#include "sql/waiting.h"
#include "windows/toolkit/events.h"
#include "windows/toolkit/keys.h"
#include "windows/toolkit/state.h"
#include "windows/toolkit/windows.h"
#include <QCoreApplication>
#include <QElapsedTimer>
#include <QTimer>
#include <deque>

namespace {

struct Posted { Object *by; std::weak_ptr<void> alive; std::function<void()> call; int level; };
std::deque<Posted> posted;

/// An error in a call by code into the toolkit. It may not cross the toolkit's own frames, and waits here until they are left.
struct Carried { std::exception_ptr error; };
Carried *carried = nullptr;

std::vector<QPointer<QWidget>> frozen;           // widgets whose painting a script has switched off
QElapsedTimer painted;

template <class T> struct Restored {
    Restored(T &changed, T now) : value(changed), before(std::exchange(changed, now)) {}
    ~Restored() { value = before; }
    T &value, before;
};

/// Puts right what a script may leave behind when an error ends it: painting goes on, the hourglass goes away.
void tidy() {
    for (auto &widget : frozen) if (widget) widget->setUpdatesEnabled(true);
    frozen.clear();
    hourglass(false);
}

} // namespace

Object::Object() : life(std::make_shared<char>()) {}
Object::~Object() = default;

static void queue(Object &by, std::function<void()> call, int level) {
    posted.push_back({&by, by.alive(), std::move(call), level});
    Toolkit::Events::later();
}

void Object::post(std::function<void()> call) {
    ++Toolkit::Events::acted;
    queue(*this, std::move(call), std::max(Toolkit::Events::level, 1));
}

/// Posts a call for a later time. Then it belongs to no event any more, not even to one that waits for a dialog.
void Object::post(std::function<void()> call, double seconds) {
    QTimer::singleShot(int(seconds * 1000), qApp, [this, alive = alive(), call = std::move(call)] {
        if (!alive.expired()) queue(*this, call, Toolkit::Events::level + 1);
    });
}

Scripts::~Scripts() { for (Script *script : scripts) delete script; }

void Scripts::add(Script *script, bool extends) {
    script->extends = extends;
    scripts.push_back(script);
}

size_t Scripts::begin(size_t end) const {
    do --end; while (end && scripts[end]->extends);
    return end;
}

Scripts::Run::Run(Scripts &scripts, size_t begin)
    : of(scripts), before(std::exchange(scripts.running, begin)), running(Toolkit::Events::scripts(scripts.owner)) {
    if (running) ++*running;
}
Scripts::Run::~Run() {
    of.running = before;
    if (running) --*running;
}

bool Toolkit::Events::isOpen(Object &object) { return !object.window() || !of(*object.window()).closed; }
int *Toolkit::Events::scripts(Object &object) { return object.window() ? &of(*object.window()).scripts : nullptr; }

void Toolkit::event(Object &of, const std::function<void()> &script) {
    if (!Events::isOpen(of)) return;
    Busy busy(of);
    if (carried) {                                               // the error belongs to the script that has called the toolkit
        if (!carried->error) try { script(); } catch (...) { carried->error = std::current_exception(); }
        return;
    }
    if (!Events::level++) painted.start();
    QString error;
    try { script(); }
    catch (const std::exception &e) { error = QString::fromUtf8(e.what()); }
    catch (...) { error = "an error without a name"; }
    if (!--Events::level || !error.isNull()) tidy();
    if (!error.isNull()) Events::failed(of, error);
    Events::later();
}

void Toolkit::call(const std::function<void()> &call) {
    Carried mine;
    {
        Restored here(carried, &mine);
        call();
    }
    if (mine.error) std::rethrow_exception(mine.error);
}

void Toolkit::Events::userActs() {
    ++hands;
    newPatience();
}

void Toolkit::Events::wait(const std::function<void()> &loop) {
    tidy();
    Restored none(carried, static_cast<Carried *>(nullptr));
    Restored deeper(waits, waits + 1);
    loop();
    painted.start();
}

void Toolkit::Events::ask(const std::function<void()> &loop) {
    wait(loop);
    ++answers;
    newPatience();
}

void Toolkit::Events::runPosted(int above) {
    while (!Connection::anySaving()) {
        // An event that waits for a dialog has not ended: the calls that it posted wait, too. Those of the dialog's events don't.
        auto next = std::find_if(posted.begin(), posted.end(), [&](const Posted &p) { return p.level > above; });
        if (next == posted.end()) return;
        Posted p = std::move(*next);
        posted.erase(next);
        if (!p.alive.expired()) event(*p.by, p.call);
    }
}

void Toolkit::Events::later() {
    static bool due = false;
    if (std::exchange(due, true)) return;
    QMetaObject::invokeMethod(QCoreApplication::instance(), [] {
        due = false;
        if (painting) return;                                    // no script runs in the middle of another
        runPosted();
        Keys::typeWaiting();
        Windows::bury();
    }, Qt::QueuedConnection);
}

void Toolkit::redraw(QWidget *widget, bool on) {
    widget->setUpdatesEnabled(on);
    if (on) std::erase(frozen, widget); else frozen.push_back(widget);
}

void Toolkit::changed() { if (Events::level && painted.isValid() && painted.elapsed() > 100) repaint(); }

void repaint() {
    if (Toolkit::Events::painting) return;
    {
        Restored here(Toolkit::Events::painting, true);
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    }
    painted.start();
    Toolkit::Events::later();
}

void yield() {
    Toolkit::Events::runPosted(Toolkit::Events::level - 1);
    if (Connection::anySaving()) return repaint();
    Toolkit::Events::wait([] { QCoreApplication::processEvents(); });
}
