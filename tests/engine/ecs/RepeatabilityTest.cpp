/*
 * Runs the same battle on one, two and eight threads and compares a hash of everything that
 * happened. Brawl moves its entities, sorts them into cells, lets each choose the nearest
 * neighbour as enemy and then deals blows, with births, deaths and tags left to commands. Fight
 * drains the blows and walks through the entities after each frame, so a difference in values or
 * in order changes the hash for good.
 */
#include "engine/ecs/MultiMap.h"
#include "engine/ecs/ParallelMap.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Health {
    float Value;
};
struct Enemy {
    Entity Value;
};
struct Rage {
    using Rare = void;
};
struct Fear {};

// The point (3.5, 2.2) lies in cell 3 + 2 * 1000 = 2003. Far cells can share a number once X
// leaves 0 to 999, which does no harm, since the search checks distances too.
int CellOf(Float3 at) { return FloorToInt(at.X) + FloorToInt(at.Y) * 1000; }

// Births, deaths, tags, neighbours, and what loops hand to each other and to the main thread.
class Brawl final : public System {
public:
    ParallelQueue<float> Blows;

private:
    MultiMap<int, Entity> m_Neighbours;
    // Of several attackers the one with the lowest index counts, so the winner doesn't depend on
    // the threads.
    ParallelMap<Entity, int> m_FirstAttacker;

    void OnCreate() override {
        for (int i = 0; i < 1000; ++i)
            World().Create(Translation{{static_cast<float>(i % 40), static_cast<float>(i / 40)}}, Health{50}, Enemy{});
    }
    void OnUpdate() override {
        // Both maps describe a single frame and would otherwise still hold the places and
        // attackers of the last.
        m_Neighbours.Clear();
        m_FirstAttacker.Clear();
        ForEach([this](Entity self, Translation& at, Random& random, const Enemy& enemy, const Fear* fear) {
            at.Value += Float3{random.Float(-1, 1), random.Float(-1, 1)} * (fear ? 0.2f : 0.1f);
            if (!Exists(enemy.Value)) at.Value.X += 0.1f;
            m_Neighbours.Add(CellOf(at.Value), self);
        });
        ForEach(With<Rage>, [](Translation& at, Random& random) { at.Value.X += random.Float(-0.1f, 0.1f); });
        // Positions are only read here, so a look at a neighbour from another thread gives the
        // same answer in each run. Whoever finds nobody within one unit keeps the earlier enemy.
        ForEach([this](Entity self, int index, Enemy& enemy, const Translation& at) {
            float nearest = 1;
            for (Entity other : m_Neighbours[CellOf(at.Value)]) {
                const float distance = DistanceSq(Get<Translation>(other).Value, at.Value);
                // Of two at the same distance the first stays, which is repeatable because the map
                // keeps a fixed order for each key.
                if (other == self || distance >= nearest) continue;
                nearest = distance;
                enemy.Value = other;
            }
            if (enemy.Value) m_FirstAttacker.TryAdd(enemy.Value, index);
        });
        ForEach([this](Entity self, Health& health, const Translation& at, const Enemy& enemy, Random& random) {
            if (const int* attacker = m_FirstAttacker.Find(self)) {
                const float blow = random.Float(0, 5) + static_cast<float>(*attacker % 3);
                health.Value -= blow;
                Blows.Add(blow);
            }
            if (random.Percent(5)) Commands().Add<Rage>(enemy.Value);
            if (random.Percent(5)) Commands().Remove<Rage>(self);
            if (random.Percent(5)) Commands().Add<Fear>(enemy.Value);
            if (random.Percent(5)) Commands().Remove<Fear>(self);
            if (health.Value > 0) return;
            DestroyCommands().Destroy(self);
            for (int i = random.Int(0, 3); i > 0; --i) {
                // The children name their dying parent as enemy, so the next frame also works with
                // handles of entities that are gone.
                const Entity child = Commands().Create(at, Health{random.Float(20, 60)}, Enemy{self});
                if (random.Coin()) Commands().Set(enemy.Value, Enemy{child});
            }
        });
    }
};

uint64_t Fight(int threads, int frames) {
    Threads::SetCount(threads);
    World world{Frame{Step<Brawl>(), Step<TransformSystem>()}};
    world.Seed(7);
    uint64_t hash = 0;
    // Multiplying after each step makes the order count as well as the values. Floats go in bit by
    // bit, so even the smallest rounding difference shows.
    const auto mix = [&](uint32_t bits) { hash = (hash ^ bits) * 0x100000001B3u; };
    for (int frame = 0; frame < frames; ++frame) {
        world.Update(0.033f);
        world.FindSystem<Brawl>()->Blows.Drain([&](float blow) { mix(std::bit_cast<uint32_t>(blow)); });
        // Must run in order, as all entities feed the one hash.
        world.ForEachInOrder([&](Entity entity, const Translation& at, const Health& health) {
            mix(entity.Index);
            mix(entity.Version);
            mix(std::bit_cast<uint32_t>(at.Value.X));
            mix(std::bit_cast<uint32_t>(health.Value));
        });
    }
    EXPECT_GT(world.Count(With<Health>), 100); // otherwise the hash proves little
    EXPECT_LT(world.Count(With<Health>), 10000);
    return hash;
}

} // namespace

TEST(Repeatability, TheSameSeedGivesTheSameBattleOnAnyNumberOfThreads) {
    const int before = Threads::Count();
    // Without this, small loops might stay on one thread and the comparison would show little.
    LoopSite::SpreadEverything(true);
    const uint64_t alone = Fight(1, 300);
    EXPECT_EQ(Fight(2, 300), alone);
    EXPECT_EQ(Fight(8, 300), alone);
    LoopSite::SpreadEverything(false);
    Threads::SetCount(before);
}
