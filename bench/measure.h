#pragma once
#include <algorithm>
#include <chrono>
#include <cstdio>

// Each measure prints one line: its name, what was measured, the goal, and the one divided by the other: up to 1 it holds.

inline void report(const char *name, double measured, double goal, const char *unit) {
    std::printf("%s\t%.1f %s\t%.1f %s\t%.2f\n", name, measured, unit, goal, unit, measured / goal);
    std::fflush(stdout);
}

template <class Work> double milliseconds(Work &&work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

/// The quickest of some runs: whatever else the machine does only adds to it.
constexpr int runs = 15;

/// What `prepare` does before each run isn't measured.
template <class Work, class Prepare = void (*)()> void within(const char *name, double goal, Work &&work, Prepare &&prepare = [] {}) {
    double best = goal * 1000;
    for (int i = 0; i < runs; ++i) {
        prepare();
        best = std::min(best, milliseconds(work));
    }
    report(name, best, goal, "ms");
}

/// The goal is so many times what a peer takes for the same thing. They run in turn, so that both meet the same machine.
template <class Work, class Peer> void compare(const char *name, double times, Work &&work, Peer &&peer) {
    double best = milliseconds(work), bestOfPeer = milliseconds(peer);
    for (int i = 1; i < runs; ++i) {
        best = std::min(best, milliseconds(work));
        bestOfPeer = std::min(bestOfPeer, milliseconds(peer));
    }
    report(name, best, times * bestOfPeer, "ms");
}
