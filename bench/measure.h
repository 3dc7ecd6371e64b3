#pragma once
#include <algorithm>
#include <chrono>
#include <cstdio>

// Each measurement prints one line: its name, what was measured, the goal, and the first divided by the second: up to 1 the goal is met.

inline void report(const char *name, double measured, double goal, const char *unit) {
    std::printf("%s\t%.1f %s\t%.1f %s\t%.2f\n", name, measured, unit, goal, unit, measured / goal);
    std::fflush(stdout);
}

template <class Work> double milliseconds(Work &&work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

/// Each measurement takes the quickest of some runs: whatever else the machine does only adds to the time.
constexpr int runs = 15;

/// Measures against a fixed goal. `prepare` runs before each run and isn't measured.
template <class Work, class Prepare = void (*)()> void within(const char *name, double goal, Work &&work, Prepare &&prepare = [] {}) {
    double best = goal * 1000;
    for (int i = 0; i < runs; ++i) {
        prepare();
        best = std::min(best, milliseconds(work));
    }
    report(name, best, goal, "ms");
}

/// Measures against a peer that does the same thing: the goal is so many times its time. They run in turn, so that both meet the same
/// machine.
template <class Work, class Peer> void compare(const char *name, double times, Work &&work, Peer &&peer) {
    double best = milliseconds(work);
    double bestOfPeer = milliseconds(peer);
    for (int i = 1; i < runs; ++i) {
        best = std::min(best, milliseconds(work));
        bestOfPeer = std::min(bestOfPeer, milliseconds(peer));
    }
    report(name, best, times * bestOfPeer, "ms");
}
