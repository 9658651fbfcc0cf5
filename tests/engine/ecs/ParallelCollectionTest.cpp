/*
 * Fills the parallel collections from loops on four threads and compares them with what a single
 * thread would have left. The order of the results must follow the loops and their indexes, not
 * the moment at which a thread got there. Filling and reading take turns: a loop may read what an
 * earlier one filled, but not what it is filling itself. The fixture changes settings shared by
 * the whole process and puts them back.
 */
#include "engine/ecs/MultiMap.h"
#include "engine/ecs/ParallelMap.h"
#include "engine/ecs/World.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// Loops that really run on several threads, however small.
struct Collections : testing::Test {
    Engine::World World;
    // Initialized before the constructor's body runs, so it holds the count from before the
    // change.
    int Before = Threads::Count();

    Collections() {
        Threads::SetCount(4);
        LoopSite::SpreadEverything(true);
    }
    ~Collections() override {
        LoopSite::SpreadEverything(false);
        Threads::SetCount(Before);
    }
};

// Spans have no comparison of their own, vectors do.
template <class T> std::vector<T> List(std::span<const T> values) { return {values.begin(), values.end()}; }

} // namespace

// Each round adds one item from the main thread and 500 from a loop, and the two must not mix: 0,
// 0 to 499, -1, 1000 to 1499 and so on. The 7 added while draining comes last.
TEST_F(Collections, AQueueGivesBackWhatOneThreadWouldHavePutIn) {
    ParallelQueue<int> queue;
    std::vector<int> expected;
    for (int loop = 0; loop < 3; ++loop) {
        queue.Add(-loop);
        expected.push_back(-loop);
        World.ParallelFor(500, [&](int i) { queue.Add(loop * 1000 + i); });
        for (int i = 0; i < 500; ++i) expected.push_back(loop * 1000 + i);
    }
    expected.push_back(7);
    std::vector<int> got;
    queue.Drain([&](int item) {
        if (got.empty()) queue.Add(7); // what a listener causes is heard in the same round
        got.push_back(item);
    });
    EXPECT_EQ(got, expected);
    EXPECT_TRUE(queue.Empty());
}

// With 300 indexes and 100 keys each key gets three values per filling: 42 gets 42, 142 and 242.
// The ParallelMap keeps the value of the lowest index, whichever thread was faster.
TEST_F(Collections, MapsKeepTheOrderOfEachKeyThroughSeveralFillings) {
    MultiMap<int, int> all;
    ParallelMap<int, int> first;
    const auto fill = [&](int from) {
        World.ParallelFor(300, [&, from](int i) {
            all.Add(i % 100, from + i);
            first.TryAdd(i % 100, from + i);
        });
    };
    fill(0);
    World.ParallelFor(300, [&](int i) { // the first reader sorts, on whatever thread
        EXPECT_EQ(List(all[i % 100]), (std::vector{i % 100, i % 100 + 100, i % 100 + 200}));
        EXPECT_EQ(*first.Find(i % 100), i % 100);
    });
    // Filling after a read must append to what is sorted already and leave the first values alone.
    fill(1000);
    all.Add(500, 1);
    EXPECT_EQ(List(all[42]), (std::vector{42, 142, 242, 1042, 1142, 1242}));
    EXPECT_EQ(List(all[500]), std::vector{1});
    EXPECT_EQ(*first.Find(42), 42);
    EXPECT_EQ(first.Entries().size(), 100u);
    EXPECT_TRUE(all[501].empty());

    all.Clear();
    first.Clear();
    EXPECT_TRUE(all[42].empty() && all.Values().empty());
    EXPECT_EQ(first.Find(42), nullptr);
    fill(5);
    EXPECT_EQ(List(all[0]), (std::vector{5, 105, 205}));
}

// What such a read finds would depend on how far the other threads have come. The exception must
// also get out of the loop to the caller.
TEST_F(Collections, ALoopThatReadsTheMapItFillsFails) {
    MultiMap<int, int> map;
    EXPECT_THROW(World.ParallelFor(8,
                                   [&](int i) {
                                       map.Add(i, i);
                                       map.Contains(i);
                                   }),
                 std::logic_error);
}
