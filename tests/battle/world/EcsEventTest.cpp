/*
 * Checks that queued events are handled within one world update, queue by queue, including a queue
 * created meanwhile by another event's action. A failing action must not stop the rest.
 */
#include "battle/world/EcsEvent.h"
#include "game/BattleFrame.h"

#include <gtest/gtest.h>
#include <stdexcept>

namespace Dusktide {
namespace {

std::vector<int> s_Heard;

struct Said {
    int Value;
    void Action() const {
        // Noted before the throw, so even the failing event leaves a trace.
        s_Heard.push_back(Value);
        if (Value == 2) throw std::runtime_error("a failing action");
    }
};

std::unique_ptr<EcsEvent<Said>> s_Late;
struct OpensQueue {
    void Action() const {
        s_Late = std::make_unique<EcsEvent<Said>>();
        s_Late->Add({100});
    }
};

TEST(EcsEvent, EveryEventIsHandledInTheSameFrameQueueByQueue) {
    World world(BattleFrame());
    EcsEvent<OpensQueue> opening;
    EcsEvent<Said> first, second;
    s_Heard.clear();

    world.Create(Archetype::Of<int>(), 5);
    // Added before the others but heard after them: the order of the queues decides.
    second.Add({9});
    world.ForEach(With<int>, [&](Entity, int index) { first.Add({index}); });
    opening.Add({});
    world.Update(0.1f);
    EXPECT_EQ(s_Heard, (std::vector{0, 1, 2, 3, 4, 9, 100})); // the failure of 2 ended only that one
    world.Update(0.1f);
    EXPECT_EQ(s_Heard.size(), 7u);
    // This queue is global and would otherwise outlive the world.
    s_Late = nullptr;
}

} // namespace
} // namespace Dusktide
