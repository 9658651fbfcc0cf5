/*
 * Checks a dog that hunts, then calls other zombies to itself and runs faster. The fixture starts
 * the hunt in its constructor, so each test begins with the prey 2 away and the call still to
 * come. Whether a zombie was called shows in its ActionTrend.
 */
#include "battle/Battle.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct TrackerDogs : testing::Test {
    Dusktide::Battle Battle;
    // Almost standing still, so distances hold, but not zero, because Pace divides by this speed
    // to get the factor.
    Entity Dog = Battle.Zombie({.At = {3.5f, 5.5f}, .Speed = 0.001f});
    Entity Prey = Battle.Human({.At = {5.5f, 5.5f}, .Speed = 0, .Hp = 1e6f});

    TrackerDogs() {
        Battle.Give(Dog, R"({"Class": "DogTrackerLogicVariable",
            "Value": {"TriggerDistance": 3, "SpeedScale": 2, "DefaultTime": 1}})");
        Battle.Attack(Dog, Prey);
    }
    Entity Comrade(Float2 at) {
        const Entity zombie = Battle.Zombie({.At = at, .Speed = 0.001f});
        // The call is weighed against this component, and the test reads its score.
        Battle.World.Add(zombie, ObeyEvaluate{});
        return zombie;
    }
    float Pace() { return Battle.Get<SpeedData>(Dog).Value() / 0.001f; }
    bool Comes(Entity zombie) { return Battle.World.Has<ActionTrend>(zombie); }
};

TEST_F(TrackerDogs, BarkUntilTheOthersComeAlong) {
    // The near one is 4.5 from the dog, the far one 7.
    const Entity near = Comrade({3.5f, 1}), far = Comrade({10.5f, 5.5f});
    Battle.Run(20);
    EXPECT_FALSE(Comes(near)) << "it has yet to bark";
    EXPECT_FLOAT_EQ(Pace(), 1);
    Battle.Run(15);
    ASSERT_TRUE(Comes(near));
    EXPECT_LT(Distance(Battle.Get<ActionTrend>(near).Value.Xy(), Battle.At(Dog)), 0.1f);
    EXPECT_GT(Battle.Get<ObeyEvaluate>(near).Score, 0);
    EXPECT_FALSE(Comes(far));
    EXPECT_FALSE(Comes(Dog));
    EXPECT_FLOAT_EQ(Pace(), 2);

    // Taken away by hand, so that a second call would show.
    Battle.World.Remove<ActionTrend>(near);
    Battle.Run(60);
    EXPECT_FALSE(Comes(near)) << "once in half a minute is enough";
}

TEST_F(TrackerDogs, SlowDownWhenTheirPreyGetsAway) {
    Battle.Run(35);
    EXPECT_FLOAT_EQ(Pace(), 2);
    // Now 5 from the dog, more than the TriggerDistance of 3.
    Battle.World.Edit<Translation>(Prey)->Value.X = 8.5f;
    Battle.Run(35);
    EXPECT_FLOAT_EQ(Pace(), 1);
}

} // namespace
} // namespace Dusktide
