#include "battle/Battle.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/ForceSystem.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(Force, APushFadesOnTheWayAndSlidesAlongWalls) {
    const struct {
        const char* What;
        Float3 Dir;
        float Down;
    } cases[] = {
        {"free", {0, -1, 0}, 1.2f}, {"slantwise at a wall", {0.6f, -0.8f, 0}, 0.96f}, {"at a wall", {1, 0, 0}, 0}};
    for (const auto& test : cases) {
        Battle battle("..#.\n"
                      "..#.\n"
                      "..#.\n"
                      "..#.\n");
        const Entity unit = battle.Zombie({.At = {1.5f, 2.5f}});
        battle.World.Append(unit, ForceBuffer{0.2f, test.Dir});
        battle.Run(30);
        EXPECT_NEAR(battle.At(unit).Y, 2.5f - test.Down, 0.15f) << test.What;
        EXPECT_LT(battle.At(unit).X, 2) << test.What;
        EXPECT_TRUE(battle.Get<Buffer<ForceBuffer>>(unit).Empty()) << test.What;
    }
}

TEST(Force, TheStunnedStandLikeRocks) {
    Battle battle;
    const Entity unit = battle.Zombie();
    battle.World.Add(unit, Dizziness{1});
    battle.World.Append(unit, ForceBuffer{1, {1, 0, 0}});
    battle.Run(1);
    battle.World.Remove<Dizziness>(unit);
    battle.Run(10);
    EXPECT_EQ(battle.At(unit), Float2(5.5f, 5.5f));
}

TEST(Force, WhatIsThrownArrivesInTime) {
    Battle battle;
    const Float3 from{2, 2, 0}, to{8, 5, 0};
    const Entity grenade = battle.World.Create(Translation{from}, GroundY{to.Y},
                                               Parabolic{ForceSystem::CalcParabolicVelocity(from, to, 1)});
    battle.Run(20);
    EXPECT_FALSE(battle.World.Has<IsHit>(grenade));
    EXPECT_GT(battle.At(grenade).Y, to.Y);
    battle.Run(20);
    EXPECT_TRUE(battle.World.Has<IsHit>(grenade) && battle.World.Has<OnHit>(grenade));
    EXPECT_LT(Distance(battle.At(grenade), to.Xy()), 0.7f);
    EXPECT_EQ(ForceSystem::CalcParabolicVelocity(from, to, 0), Float3());
}

} // namespace
} // namespace Dusktide
