/*
 * Moves units by pushes, by a black hole and by a throw, and checks where they end up. A push is
 * an entry appended to the unit's ForceBuffer, which the battle uses up as it moves the unit. Most
 * tests repeat the same motion with long and short frames, because the distance must depend on the
 * time that passed and not on the number of steps.
 */
#include "battle/Battle.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/ForceSystem.h"
#include "battle/hazards/BlackHole.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(Force, APushFadesOnTheWayAndSlidesAlongWalls) {
    const struct {
        const char* What;
        Float3 Dir;
        // Expected way down in Y. The free push covers 1.2, the slantwise one keeps its Y part,
        // 0.8 * 1.2 = 0.96, while the wall takes the X part, and the push straight at the wall
        // gives 0.
        float Down;
    } cases[] = {
        {"free", {0, -1, 0}, 1.2f}, {"slantwise at a wall", {0.6f, -0.8f, 0}, 0.96f}, {"at a wall", {1, 0, 0}, 0}};
    for (const auto& test : cases) {
        // The wall fills the third column, so its near face is at x = 2, half a cell from the unit
        // at 1.5.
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

TEST(Force, NoBlastThrowsAnybodyThroughAWall) {
    for (const float frame : {Battle::UsualFrame, 1 / 12.0f, Battle::SlowFrame})
        for (const bool walks : {false, true}) // inertia carries him on
            for (float x = 1.5f; x < 4; x += 0.05f) {
                Battle battle("....#.......\n");
                const Entity unit = battle.Zombie({.At = {x, 0.5f}});
                // The human stands at the left end, so the zombie is walking against the push when
                // it comes.
                if (walks) battle.Attack(unit, battle.Human({.At = {0.1f, 0.5f}, .Speed = 0}));
                battle.RunFor(0.3f, frame);
                battle.World.Append(unit, ForceBuffer{1, {1, 0, 0}});
                battle.RunFor(1, frame);
                EXPECT_LT(battle.At(unit).X, 4) << "from " << x << " at " << frame << walks;
                // The lower bound shows that the push did carry the unit to the wall; without it,
                // a unit that never moved would pass.
                EXPECT_GT(battle.At(unit).X, 3) << "from " << x << " at " << frame << walks;
            }
}

TEST(Force, PushesAsFarHoweverFewFramesThereAre) {
    // Returns how far the unit went to the left in 0.9 seconds, drawn by a black hole 2 away if
    // goesOn is set, else thrown by a single push.
    const auto way = [](float frame, bool goesOn) {
        Battle battle;
        const Entity unit = battle.Zombie({.At = {8.5f, 5.5f}});
        if (goesOn)
            battle.World.Create(BlackHole{{}, 3, 2}, Buffer<BlackHoleDragResultEntity>(), Translation{{6.5f, 5.5f, 0}},
                                LocalToWorld{}, AttackData{});
        else
            battle.World.Append(unit, ForceBuffer{0.05f, {-1, 0, 0}});
        battle.RunFor(0.9f, frame);
        return 8.5f - battle.At(unit).X;
    };
    for (const bool goesOn : {false, true}) {
        const float usual = way(Battle::UsualFrame, goesOn);
        for (const float frame : {1 / 20.0f, 1 / 12.0f, Battle::SlowFrame})
            EXPECT_NEAR(way(frame, goesOn), usual, 0.03f * usual) << frame << goesOn;
    }
}

TEST(Force, ThrowsWhoIsWalkingBackAsFarHoweverFewFramesThereAre) {
    // Plays the same walk twice, without and with a push, and returns the difference in X. The
    // walk itself cancels out, so only the ground lost to the push is left.
    const auto lost = [](float frame) {
        float at[2]; // after a second, and after one with a push in it
        for (const bool isPushed : {false, true}) {
            Battle battle;
            const Entity zombie = battle.Zombie({.At = {2.5f, 5.5f}});
            battle.Attack(zombie, battle.Human({.At = {10.5f, 5.5f}, .Speed = 0}));
            battle.RunFor(2, frame);
            if (isPushed) battle.World.Append(zombie, ForceBuffer{0.1f, {-1, 0, 0}});
            battle.RunFor(2, frame);
            at[isPushed] = battle.At(zombie).X;
        }
        return at[false] - at[true];
    };
    const float usual = lost(Battle::UsualFrame);
    // Without this floor, a push that did nothing at any frame length would pass the comparisons
    // below.
    EXPECT_GT(usual, 0.3f);
    EXPECT_NEAR(lost(1 / 12.0f), usual, 0.15f * usual);
    EXPECT_NEAR(lost(Battle::SlowFrame), usual, 0.15f * usual);
}

TEST(Force, TheStunnedStandLikeRocks) {
    Battle battle;
    const Entity unit = battle.Zombie();
    battle.World.Add(unit, Dizziness{1});
    battle.World.Append(unit, ForceBuffer{1, {1, 0, 0}});
    battle.Run(1);
    // The push came while the unit was stunned and must be gone by now, not saved up: ten free
    // frames later the unit is still exactly where it began.
    battle.World.Remove<Dizziness>(unit);
    battle.Run(10);
    EXPECT_EQ(battle.At(unit), Float2(5.5f, 5.5f));
}

TEST(Force, WhatIsThrownArrivesInTime) {
    Battle battle;
    const Float3 from{2, 2, 0}, to{8, 5, 0};
    // The velocity is worked out for a flight of 1, and GroundY is the height at which the grenade
    // counts as landed. After 20 frames it is still above that height, after 40 it carries both
    // hit marks.
    const Entity grenade = battle.World.Create(Translation{from}, GroundY{to.Y},
                                               Parabolic{ForceSystem::CalcParabolicVelocity(from, to, 1)});
    battle.Run(20);
    EXPECT_FALSE(battle.World.Has<IsHit>(grenade));
    EXPECT_GT(battle.At(grenade).Y, to.Y);
    battle.Run(20);
    EXPECT_TRUE(battle.World.Has<IsHit>(grenade) && battle.World.Has<OnHit>(grenade));
    EXPECT_LT(Distance(battle.At(grenade), to.Xy()), 0.7f);

    const Entity onAHotPhone = battle.World.Create(Translation{from}, GroundY{to.Y},
                                                   Parabolic{ForceSystem::CalcParabolicVelocity(from, to, 1)});
    // With few long frames the last step may go well past the ground, yet the landing must be as
    // close to the aim as before.
    battle.RunFor(2, Battle::SlowFrame);
    EXPECT_LT(Distance(battle.At(onAHotPhone), to.Xy()), 0.7f);

    // A flight of no duration gives a zero velocity rather than a division by zero.
    EXPECT_EQ(ForceSystem::CalcParabolicVelocity(from, to, 0), Float3());
}

} // namespace
} // namespace Dusktide
