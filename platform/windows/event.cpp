#include "windows/toolkit.h"
#include <QCoreApplication>
#include <deque>

namespace {

struct Posted { Object *by; std::weak_ptr<void> alive; std::function<void()> call; int level; };
std::deque<Posted> posted;

/// A call by code into the toolkit, whose own frames no error may cross: it waits here until they are left.
struct Carried { std::exception_ptr error; };
Carried *carried = nullptr;

void afterwards() {
    Toolkit::runPosted();
    Toolkit::bury();
}

} // namespace

Object::Object() : life(std::make_shared<char>()) {}
Object::~Object() = default;

void Object::post(std::function<void()> call) {
    posted.push_back({this, life, std::move(call), std::max(Toolkit::level, 1)});
    Toolkit::later();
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

Scripts::Run::Run(Scripts &scripts, size_t begin) : of(scripts), before(std::exchange(scripts.running, begin)), busy(Toolkit::busy(scripts.owner)) { ++*busy; }
Scripts::Run::~Run() { of.running = before; --*busy; }

void Toolkit::event(Object &of, const std::function<void()> &script) {
    if (!isOpen(of)) return;
    std::shared_ptr<int> scripts = busy(of);
    if (carried) {                                       // part of the script that called the toolkit
        if (carried->error) return;
        ++*scripts;
        try { script(); } catch (...) { carried->error = std::current_exception(); }
        --*scripts;
        return;
    }
    ++level;
    ++*scripts;
    try { script(); }
    catch (const std::exception &error) { failed(of, error.what()); }
    --*scripts;
    --level;
    later();
}

void Toolkit::call(const std::function<void()> &call) {
    Carried mine, *outer = std::exchange(carried, &mine);
    call();
    carried = outer;
    if (mine.error) std::rethrow_exception(mine.error);
}

void Toolkit::wait(const std::function<void()> &loop) {
    Carried *outer = std::exchange(carried, nullptr);    // what happens meanwhile is no part of the waiting script
    loop();
    carried = outer;
}

void Toolkit::runPosted() {
    for (;;) {
        // An event that waits for a dialog has not ended: what it posted waits too, what the dialog's events post does not.
        auto next = std::find_if(posted.begin(), posted.end(), [](const Posted &p) { return p.level > level; });
        if (next == posted.end()) return;
        Posted p = std::move(*next);
        posted.erase(next);
        if (!p.alive.expired()) event(*p.by, p.call);
    }
}

void Toolkit::later() {
    static bool waiting = false;
    if (std::exchange(waiting, true)) return;
    QMetaObject::invokeMethod(QCoreApplication::instance(), [] { waiting = false; afterwards(); }, Qt::QueuedConnection);
}
