/*
 * Covers how units, bullets and vehicles move: sliding along walls, arriving, crowding, stopping
 * while paused or stunned, and leaving the map. Most tests set up a Battle, give units a goal and
 * compare places after a number of frames, at thirty frames a second. Others look at a single step
 * or at the velocity units choose. The last two guard behaviour of whole crowds, namely equal
 * results for any tested number of threads and a way past units that cannot move.
 */
#include "battle/Battle.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/BulletData.h"
#include "battle/movement/MoveSystem.h"
#include "battle/movement/VehicleData.h"
#include "battle/units/StaticUnit.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(Movement, WallsLetOneSlideAlongThemButNeverIn) {
    const Battle battle("....\n"
                        "..#.\n"
                        "....\n"
                        "....\n");
    const struct {
        const char* What;
        Float2 At, Step, Expected;
    } cases[] = {
        {"free", {0.5f, 0.5f}, {0.5f, 0.25f}, {1, 0.75f}},
        {"straight on", {1.75f, 2.5f}, {0.5f, 0}, {1.75f, 2.5f}},
        {"slantwise", {1.75f, 2.5f}, {0.5f, 0.25f}, {1.75f, 2.75f}},
        {"off the map", {0.25f, 1}, {-0.5f, 0.25f}, {0.25f, 1}},
    };
    for (const auto& test : cases) {
        const Float3 at =
            MoveSystem::ComputePosWithBlock(MapSystem::PathFindingGrid, test.Step, 1, {test.At.X, test.At.Y});
        EXPECT_EQ(at.Xy(), test.Expected) << test.What;
    }
}

TEST(Movement, WhoeverHasArrivedStandsStill) {
    Battle battle;
    const Entity runner = battle.Zombie({.At = {1.5f, 1.5f}, .Speed = 7});
    battle.Walk(runner, {8.9f, 4.1f});
    const Float2 at = battle.Run(60).At(runner);
    EXPECT_LT(Distance(at, Float2{8.9f, 4.1f}), 0.01f);
    // Compared exactly, so even the slightest drift after arrival fails.
    EXPECT_EQ(battle.Run().At(runner), at);
}

TEST(Movement, ACrowdFlowsThroughAGateWithoutTrembling) {
    Battle battle("............\n"
                  "............\n"
                  "............\n"
                  "............\n"
                  "#####..#####\n"
                  "#####..#####\n"
                  "............\n"
                  "............\n"
                  "............\n"
                  "............\n");
    std::vector<Entity> crowd;
    for (int i = 0; i < 40; ++i) {
        const bool isZombie = i % 2;
        // Four rows of ten, with zombies below the wall and humans above it. Everyone walks to the
        // point opposite their own through the middle of the map, so two streams meet in a gate
        // two cells wide.
        const Float2 from{0.5f + i % 10 * 1.2f, (isZombie ? 0.5f : 6.5f) + i / 10 * 0.8f};
        crowd.push_back(isZombie ? battle.Zombie({from, 1.2f}) : battle.Human({from, 1.2f}));
        battle.Walk(crowd.back(), {12 - from.X, 10 - from.Y});
    }

    int turns = 0, inWalls = 0, frames = 0;
    const auto hasArrived = [&](Entity unit) {
        return Distance(battle.At(unit), battle.Get<PathFollow>(unit).EndWorldPos.Xy()) < 0.6f;
    };
    for (; frames < 30 * 30 && !std::all_of(crowd.begin(), crowd.end(), hasArrived); ++frames) {
        // Taken before the frame, since running it overwrites the earlier places that the new step
        // is compared with.
        std::vector<SpeedData> before;
        for (Entity unit : crowd) before.push_back(battle.Get<SpeedData>(unit));
        battle.Run();
        for (size_t i = 0; i < crowd.size(); ++i) {
            const Float2 last = (before[i].LastTranslation - before[i].Last2Translation).Xy();
            // A negative product means that the unit now moves more than 90 degrees away from its
            // last direction. Those who have arrived are left out, as small corrections around the
            // goal aren't trembling.
            turns += !hasArrived(crowd[i]) && Dot(battle.At(crowd[i]) - before[i].LastTranslation.Xy(), last) < 0;
            inWalls += !MapSystem::PathFindingGrid.GetGridObject(MapSystem::PathFindingGrid.GetXY(battle.At(crowd[i])))
                            .IsWalkable;
        }
    }
    EXPECT_LT(frames, 20 * 30);
    EXPECT_EQ(inWalls, 0);
    EXPECT_LT(turns, 40) << "about one for each unit, while they squeeze through";
}

TEST(Movement, ComradesInACellMakeRoomWhileEnemiesOverlap) {
    const struct {
        const char* What;
        Float2 First, Second;
        bool AreComrades, Part;
    } cases[] = {
        {"comrades", {5.4f, 5.5f}, {5.6f, 5.5f}, true, true},
        {"comrades in two cells", {4.9f, 5.5f}, {5.1f, 5.5f}, true, false},
        {"enemies", {5.4f, 5.5f}, {5.6f, 5.5f}, false, false},
    };
    for (const auto& test : cases) {
        Battle battle;
        const Entity first = battle.Zombie({test.First});
        const Entity second = test.AreComrades ? battle.Zombie({test.Second}) : battle.Human({test.Second});
        battle.Run(3);
        const float apart =
            battle.Get<ORCA::ORCAAgent>(second).velocity_.X - battle.Get<ORCA::ORCAAgent>(first).velocity_.X;
        EXPECT_EQ(apart > 0.1f, test.Part) << test.What;
    }
}

TEST(Movement, StandsStillWhilePausedOrStunned) {
    Battle battle;
    const Entity paused = battle.Zombie({1.5f, 1.5f}), close = battle.Zombie({1.6f, 1.5f});
    for (Entity unit : {paused, close}) battle.Walk(unit, {9.5f, 1.5f});
    battle.Run(10);
    const Float2 at = battle.At(paused);
    TimeSystem::Pause();
    battle.Run(5);
    EXPECT_EQ(battle.At(paused), at);
    // A paused frame has no duration, and a speed worked out by dividing by it would not be a
    // number. The comparison is false for such a value and so catches it.
    EXPECT_GT(battle.Get<SpeedData>(paused).SpeedTest, 0.1f) << "it keeps its speed, which must stay a number";
    TimeSystem::Resume();
    // Its neighbour isn't stunned and sets off from 0.1 away, but must not push it along.
    battle.World.Add(paused, Dizziness{1});
    battle.Run(5);
    EXPECT_EQ(battle.At(paused), at);
    battle.World.Remove<Dizziness>(paused);
    battle.Run(5);
    EXPECT_GT(battle.At(paused).X, at.X);
}

TEST(Movement, BulletsEndWithTheirRangeOrTheMapAndVehiclesComeBack) {
    Battle battle;
    const Float3 start{6, 6, 0};
    const auto shoot = [&](float range) {
        return battle.World.Create(BulletData{.MaxDistance = range}, Translation{start}, SpeedData(30, start),
                                   DirectionData{{1, 0, 0}});
    };
    // The first bullet ends after 2 units. A range of -1 sets no limit, so the second ends only at
    // the border.
    const Entity brief = shoot(2), far = shoot(-1);
    const Entity car = battle.World.Create(VehicleData{}, StaticUnit{}, Translation{{11.9f, 3, 0}}, SpeedData(30, {}),
                                           DirectionData{{1, 0, 0}});
    // Speed 30 is 1 unit a frame, times the default time speed of 1.1. After three frames the
    // second bullet is at 9.3, while the car has passed the right border at 12 and come in again
    // from the left.
    battle.Run(3); // 1.1 units a frame
    EXPECT_FALSE(battle.World.Exists(brief));
    EXPECT_TRUE(battle.World.Exists(far));
    EXPECT_LT(battle.At(car).X, 3);
    battle.Run(5);
    EXPECT_FALSE(battle.World.Exists(far));
    EXPECT_FLOAT_EQ(battle.Get<Translation>(car).Value.Z, 0.3f) << "drawn behind what stands lower";
}

TEST(Movement, IsTheSameWhateverTheNumberOfThreads) {
    const auto play = [](int threads) {
        Threads::SetCount(threads);
        Battle battle;
        // The generator starts from the same seed in each play, and values within braces are drawn
        // from left to right, so all plays begin with identical crowds and goals.
        Random random(3);
        std::vector<Entity> crowd;
        for (int i = 0; i < 100; ++i) {
            const Float2 at{random.Float(0, 12), random.Float(0, 12)};
            crowd.push_back(i % 2 ? battle.Zombie({at}) : battle.Human({at}));
            battle.Walk(crowd.back(), {random.Float(0, 12), random.Float(0, 12)});
        }
        battle.Run(200);
        std::vector<Float2> places;
        for (Entity unit : crowd) places.push_back(battle.At(unit));
        return places;
    };
    const int threads = Threads::Count();
    LoopSite::SpreadEverything(true);
    const auto alone = play(1);
    // Places are compared exactly. Adding up floats in another order already changes the last
    // digits, so no result may depend on how the units are shared out among threads.
    EXPECT_EQ(play(2), alone);
    EXPECT_EQ(play(8), alone);
    // Both settings are global and would otherwise stay in force for later tests.
    LoopSite::SpreadEverything(false);
    Threads::SetCount(threads);
}

TEST(Surround, NobodyWaitsBehindTheRooted) {
    Battle battle;
    std::vector<Entity> horde;
    // Enough health to outlast the 600 frames, so the horde doesn't lose its target on the way.
    const Entity human = battle.Human({.At = {5.5f, 10.5f}, .Speed = 0, .Hp = 1e6f});
    for (float x = 0.5f; x < 12; ++x) {
        const Entity bush = battle.Zombie({.At = {x, 4}});
        // One bush in each column, stunned without end, forms a closed row between the horde and
        // the human. The zombies behind it have to get through instead of queueing for comrades
        // who never move on.
        battle.World.Add(bush, Dizziness{-1, bush});
        horde.push_back(battle.Zombie({.At = {x, 2.5f}}));
        battle.Attack(horde.back(), human);
    }
    battle.Run(600);
    for (const Entity zombie : horde) EXPECT_GT(battle.At(zombie).Y, 5);
}

} // namespace
} // namespace Dusktide
