#include "engine/ecs/Frame.h"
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
struct Rage {};

// Births, deaths, tags and looks at others.
class Brawl final : public System {
    void OnCreate() override {
        for (int i = 0; i < 1000; ++i)
            World().Create(Translation{{static_cast<float>(i % 40), static_cast<float>(i / 40)}}, Health{50}, Enemy{});
    }
    void OnUpdate() override {
        const std::vector<Entity> all = World().Entities(With<Health>);
        ForEach([&](Enemy& enemy, Random& random) { enemy.Value = all[random.Int(0, static_cast<int>(all.size()))]; });
        ForEach([&](Translation& at, Random& random, const Enemy& enemy, const Rage* rage) {
            for (int i = 0; i < 20; ++i)
                at.Value += Float3{random.Float(-1, 1), random.Float(-1, 1)} * (rage ? 0.2f : 0.1f);
            if (!Exists(enemy.Value)) at.Value.X = 0;
        });
        ForEach([](Entity self, int index, Health& health, const Translation& at, const Enemy& enemy, Random& random) {
            if (const auto* other = TryGet<Translation>(enemy.Value))
                health.Value -= DistanceSq(at.Value, other->Value) * 0.01f;
            if (random.Percent(5)) Commands().Add<Rage>(enemy.Value);
            if (random.Percent(5)) Commands().Remove<Rage>(self);
            if (health.Value > 0) return;
            DestroyCommands().Destroy(self);
            for (int i = index % 3; i < 2; ++i) {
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
    const auto mix = [&](uint32_t bits) { hash = (hash ^ bits) * 0x100000001B3u; };
    for (int frame = 0; frame < frames; ++frame) {
        world.Update(0.033f);
        world.ForEachInOrder([&](Entity entity, const Translation& at, const Health& health) {
            mix(entity.Index);
            mix(entity.Version);
            mix(std::bit_cast<uint32_t>(at.Value.X));
            mix(std::bit_cast<uint32_t>(health.Value));
        });
    }
    EXPECT_GT(world.Count(With<Health>), 100) << "the fight must go on to prove anything";
    return hash;
}

} // namespace

TEST(Repeatability, TheSameSeedGivesTheSameBattleOnAnyNumberOfThreads) {
    const int before = Threads::Count();
    Threads::SpreadEverything(true);
    const uint64_t alone = Fight(1, 300);
    EXPECT_EQ(Fight(2, 300), alone);
    EXPECT_EQ(Fight(8, 300), alone);
    Threads::SpreadEverything(false);
    Threads::SetCount(before);
}
