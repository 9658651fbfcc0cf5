#pragma once

#include <algorithm>
#include <chrono>
#include <string_view>

// A group of figures: BENCH(ecs) { Figure("ecs.changes_1000_ms", …, "ms"); }  Printed by `bench` and `bench ecs`.
#define BENCH(group)                                                                                                   \
    static void group##Figures();                                                                                      \
    static const bool group##Listed = Bench::List(#group, group##Figures);                                             \
    static void group##Figures()

namespace Bench {

bool List(std::string_view group, void (*run)());
void Figure(std::string_view name, double value, std::string_view unit);

// The shortest of many runs: what the code costs when nobody else needs the machine.
template <class Run> double ShortestSeconds(int runs, const Run& run) {
    double shortest = 1e9;
    for (int i = 0; i < runs; ++i) {
        const auto start = std::chrono::steady_clock::now();
        run();
        const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
        shortest = std::min(shortest, time.count());
    }
    return shortest;
}

} // namespace Bench
