/*
 * Checks two ways for a grenade to get onto the field: a survivor throws one while he shoots, and
 * an assaulter may let one go as he dies. Both tests count entities with Grenade between runs of
 * frames and tell by the dead whom the blast reached. The order of steps matters in the first,
 * where the target is moved after the throw.
 */
#include "battle/hazards/Landmine.h"
#include "battle/units/SpecialUnits.h"

namespace Dusktide {
namespace {

struct GrenadeThrowers : SpecialUnits {
    int Grenades() { return Battle.World.Count(With<Grenade>); }
};

TEST_F(GrenadeThrowers, ASurvivorThrowsNowAndThenWhileHeShoots) {
    const Entity survivor = Battle.Human({.At = {2.5f, 5.5f}, .Speed = 0, .Interval = 0.1f, .Reach = 6});
    // The target outlasts up to 600 frames of gunfire thanks to its 1e6 health, while the zombie
    // beside it keeps the default health.
    const Entity target = Battle.Zombie({.At = {7.5f, 5.5f}, .Speed = 0, .Hp = 1e6f});
    const Entity beside = Battle.Zombie({.At = {9.4f, 5.5f}, .Speed = 0});
    const Entity comrade = Battle.Human({.At = {7.5f, 6.5f}, .Speed = 0});
    Battle.Give(survivor, R"({"Class": "SurvivorLogicVariable", "Value": {"GrenadeCount": 1}})");
    Battle.Run(300);
    EXPECT_EQ(Grenades(), 0) << "he doesn't fight";

    Battle.Attack(survivor, target);
    Battle.Run(3);
    Battle.World.Edit<Translation>(target)->Value.X = 8.5f; // he sees where it goes
    int frames = 0;
    // Steps by single frames to stop on the one in which the grenade appears. The limit of 600
    // ends the wait if it never does.
    for (; Grenades() == 0 && frames < 600; ++frames) Battle.Run();
    Battle.World.Edit<Translation>(target)->Value.X = 4.5f; // out of the circle, in time
    // No harm after 38 frames and a death after 46 put the blast between these two.
    Battle.Run(38);
    EXPECT_FALSE(IsDead(beside));
    Battle.Run(8);
    EXPECT_TRUE(IsDead(beside));
    EXPECT_FALSE(IsDead(target));
    EXPECT_EQ(Battle.Hp(comrade), 100);
    Battle.Run(600);
    EXPECT_EQ(Grenades(), 0) << "he has no more";
    EXPECT_FALSE(IsDead(target));
}

TEST_F(GrenadeThrowers, AnAssaulterMayLetOneGoWhenHeFalls) {
    const auto fall = [&](Float2 at, const char* logic) {
        const Entity assaulter = Battle.Human({.At = at, .Speed = 0});
        Battle.Give(assaulter, logic);
        Battle.Run(10);
        EXPECT_EQ(Grenades(), 0) << "he is alive";
        Battle.Hit(assaulter, 1000).Run(4);
    };
    const Entity near = Battle.Zombie({.At = {3.5f, 5.5f}, .Speed = 0});
    const Entity far = Battle.Zombie({.At = {9.5f, 5.5f}, .Speed = 0});
    // This one falls on the very spot where the far zombie stands, 8 away from the second fall.
    fall({9.5f, 5.5f}, R"({"Class": "AssaulterLogicVariable", "Value": {"GrenadeProbability": 0}})");
    EXPECT_EQ(Grenades(), 0);
    fall({1.5f, 5.5f}, R"({"Class": "AssaulterLogicVariable", "Value": {"GrenadeProbability": 1}})");
    EXPECT_EQ(Grenades(), 1);
    Battle.Run(60);
    EXPECT_EQ(Grenades(), 0) << "one each";
    EXPECT_TRUE(IsDead(near));
    EXPECT_FALSE(IsDead(far));
}

} // namespace
} // namespace Dusktide
