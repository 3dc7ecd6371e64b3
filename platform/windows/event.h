#pragma once
#include "values/fault.h"
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

class Window;

/// Ancestor of everything that has events and can be posted to: windows, controls, panels.
class Object {
public:
    Object();
    Object(const Object &) = delete;
    virtual ~Object();
    virtual Window *window() = 0;                ///< null for a menu without a frame
    /// Runs a call once the current event has ended, also when that event waits for a dialog. It is dropped when the object or its window
    /// is gone by then.
    void post(std::function<void()> call);
    void post(std::function<void()> call, double seconds);       ///< runs the call after some seconds, also while a dialog is open
    std::weak_ptr<void> alive() const { return life; }
private:
    std::shared_ptr<void> life;
};

/// The scripts of one event, in layers: `=` replaces those of the ancestor, `+=` runs after them, and inherited() calls the replaced ones
/// when the new one likes. They are small classes instead of std::function: a window of a hundred controls compiles in two seconds.
class Scripts {
public:
    explicit Scripts(Object &object) : owner(object) {}
    Scripts(const Scripts &) = delete;
    ~Scripts();
    explicit operator bool() const { return !scripts.empty(); }
    struct Script { virtual ~Script() = default; bool extends = false; };
protected:
    void add(Script *script, bool extends);
    size_t begin(size_t end) const;              // begin of the layer that ends there
    struct Run { Run(Scripts &scripts, size_t begin); ~Run(); Scripts &of; size_t before; int *running; };   // keeps the window alive
    Object &owner;
    std::vector<Script *> scripts;
    size_t running = 0;                          // begin of the layer whose script runs now
};

template <class Signature> class Event;
template <class R, class... A> class Event<R(A...)> : public Scripts {
    struct Typed : Script { virtual R run(A...) = 0; };
    template <class F> struct Of final : Typed {
        explicit Of(F script) : f(std::move(script)) {}
        F f;
        R run(A... a) override {                 // a script may leave out the result, and all arguments or all but the first
            if constexpr (std::is_invocable_v<F &, A...>) return finish([&]() -> decltype(auto) { return f(a...); });
            else if constexpr (std::is_invocable_v<F &>) return finish([&]() -> decltype(auto) { return f(); });
            else
                return finish([&]() -> decltype(auto) {
                    return [this](auto &first, auto &...) -> decltype(auto) { return f(first); }(a...);
                });
        }
        template <class Call> static R finish(Call call) {
            if constexpr (std::is_void_v<R>) call();
            else if constexpr (std::is_void_v<std::invoke_result_t<Call &>>) { call(); return R(); }
            else return R(call());
        }
    };
public:
    using Scripts::Scripts;
    template <class F> void operator=(F f) { add(new Of<F>(std::move(f)), false); }
    template <class F> void operator+=(F f) { add(new Of<F>(std::move(f)), true); }
    R operator()(A... a) { return run(scripts.size(), a...); }   // raises the event
    R inherited(A... a) { return run(running, a...); }
    void post(A... a) { owner.post([this, a...] { (*this)(a...); }); }
private:
    R run(size_t end, A... a) {
        if (!end) return R();
        size_t i = begin(end);
        Run run(*this, i);
        for (; i + 1 < end; ++i) static_cast<Typed *>(scripts[i])->run(a...);
        return static_cast<Typed *>(scripts[i])->run(a...);
    }
};
