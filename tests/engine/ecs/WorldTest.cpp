#include "engine/ecs/Frame.h"
#include "engine/ecs/Linked.h"
#include "engine/ecs/Transform.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Hp {
    float Value;
};
struct Armour {
    float Value;
};
struct Target {
    Entity Value;
};
struct Dead {};
struct Hit {
    float Damage;
};

using Body = std::function<void()>;

struct Probe final : System { // runs what a test wants to run inside a frame
    Body Run;
    void OnUpdate() override {
        if (Run) Run();
    }
};

// One frame in which `body` runs as a system.
void RunFrame(World& world, Body body) {
    world.FindSystem<Probe>()->Run = std::move(body);
    world.Update(0.1f);
    world.FindSystem<Probe>()->Run = nullptr;
}

} // namespace

TEST(World, ANewEntityCanBeStoredAndChangedAtOnceAndExistsFromTheNextFrame) {
    World world{Frame{Step<Probe>()}};
    const Entity hunter = world.Create(Target{});
    Entity prey;
    RunFrame(world, [&] {
        world.ForEach([&](Entity, Target& target) {
            prey = target.Value = Commands().Create(Hp{5});
            Commands().Add(prey, Armour{3});
        });
        EXPECT_FALSE(Exists(prey));
        EXPECT_EQ(world.Count(With<Hp>), 0);
    });
    EXPECT_EQ(world.Get<Target>(hunter).Value, prey);
    EXPECT_EQ(world.Get<Hp>(prey).Value, 5);
    EXPECT_EQ(world.Get<Armour>(prey).Value, 3);
}
