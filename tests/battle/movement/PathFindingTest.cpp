/*
 * Checks the answers to path requests: the cells of the path, the marks for success and failure,
 * and what becomes of a request that can't be met at once. Walk or a PathFindingParams component
 * makes the request, and running the battle answers it. The path is left in a buffer on the unit,
 * with the goal first and the start last, and only the cells where the direction changes are
 * listed. The later tests cover walls that open, crowds to be avoided, paths that are extended and
 * many long searches at once.
 */
#include "battle/Battle.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

std::vector<Int2> PathOf(Battle& battle, Entity unit) {
    std::vector<Int2> cells;
    for (PathPos cell : battle.Get<Buffer<PathPos>>(unit)) cells.push_back(cell.Value);
    return cells;
}

using Cells = std::vector<Int2>;

TEST(PathFinding, AnswersWithTheCornersOfAPathForOneFrame) {
    Battle battle;
    const Entity unit = battle.Zombie({1.5f, 1.5f});
    battle.Walk(unit, {5.2f, 1.7f});
    battle.Run();
    EXPECT_EQ(PathOf(battle, unit), (Cells{{5, 1}, {1, 1}}));
    // Index 0 is the goal: the start at the end of the buffer is already reached, and followers
    // count down.
    EXPECT_EQ(battle.Get<PathFollow>(unit).PathNodeIndex, 0);
    // The end is the exact point asked for, not the middle of its cell.
    EXPECT_EQ(battle.Get<PathFollow>(unit).EndWorldPos, (Float3{5.2f, 1.7f, 0}));
    EXPECT_TRUE(battle.World.Has<PathFindingSuccess>(unit));
    EXPECT_FALSE(battle.World.Has<PathFindingParams>(unit));
    battle.Run();
    EXPECT_FALSE(battle.World.Has<PathFindingSuccess>(unit));
    EXPECT_EQ(battle.Get<UnitData>(unit).UnitAnimType, UnitAnimType::Move);
}

TEST(PathFinding, WhatIsAskedDecidesWhatIsAnswered) {
    Battle battle("#####....\n"
                  "#.#.#....\n"
                  "#####....\n"
                  ".........\n"
                  ".........\n");
    // Dropped means that the request is gone and neither mark was set. Waiting means that it is
    // still on the unit and will be tried again.
    enum class Answer { Success, Failure, Dropped, Waiting };
    using enum Answer;
    const struct {
        const char* What;
        Int2 Start, End;
        Answer Expected;
        Cells Path;
    } cases[] = {
        {"to where it stands", {6, 1}, {6, 1}, Success, {{6, 1}}},
        {"out of a closed cell", {1, 3}, {6, 1}, Failure, {}},
        {"into a wall", {6, 1}, {0, 4}, Waiting, {}},
        {"just beyond the right edge", {6, 1}, {9, 1}, Dropped, {}},
        {"round the corner of a house", {5, 4}, {0, 1}, Success, {{0, 1}, {4, 1}, {5, 2}, {5, 4}}},
    };
    for (const auto& test : cases) {
        const Entity unit = battle.Zombie({6.5f, 1.5f});
        // The request is added by hand, so its start need not be the cell in which the unit
        // stands.
        battle.World.Add(unit, PathFindingParams{test.Start, test.End, {}, false});
        battle.Run();
        EXPECT_EQ(battle.World.Has<PathFindingSuccess>(unit), test.Expected == Success) << test.What;
        EXPECT_EQ(battle.World.Has<PathFindingFailed>(unit), test.Expected == Failure) << test.What;
        EXPECT_EQ(battle.World.Has<PathFindingParams>(unit), test.Expected == Waiting) << test.What;
        EXPECT_EQ(PathOf(battle, unit), test.Path) << test.What;
        battle.World.Destroy(unit);
    }
}

TEST(PathFinding, WhoWantsThroughWallsWaitsUntilTheyOpen) {
    Battle battle("...#..\n"
                  "...#..\n"
                  "...#..\n");
    const Entity unit = battle.Zombie({0.5f, 1.5f});
    battle.Walk(unit, {3.5f, 1.5f});
    battle.Run(5);
    EXPECT_TRUE(battle.World.Has<PathFindingParams>(unit));
    // Opens the goal cell itself. The waiting request must then be answered in the next frame,
    // without a second Walk.
    QuadrantSystem::UnlockGrid(3, 1);
    battle.Run();
    EXPECT_EQ(PathOf(battle, unit), (Cells{{3, 1}, {0, 1}}));
}

TEST(PathFinding, LeadsAroundCrowdsOfTheOtherSide) {
    for (const bool isZombie : {true, false}) {
        Battle battle;
        for (int i = 0; i < 4; ++i) battle.Human({4.5f, 5.5f}); // just one cell of the straight way
        battle.Run(2);
        const Entity unit = isZombie ? battle.Zombie({1.5f, 5.5f}) : battle.Human({1.5f, 5.5f});
        battle.Walk(unit, {8.5f, 5.5f});
        battle.Run();
        // A straight way has just two entries, start and goal. More than two means a detour, which
        // only the zombie makes, as the crowd is human.
        EXPECT_EQ(PathOf(battle, unit).size() > 2, isZombie);
    }
}

TEST(PathFinding, AContinuedPathJoinsTheOldOne) {
    Battle battle;
    const Entity unit = battle.Zombie({1.5f, 1.5f});
    battle.Walk(unit, {9.5f, 9.5f});
    battle.Run(3);
    battle.World.Set(unit, Buffer<PathPos>{{{9, 9}}, {{9, 4}}, {{5, 1}}, {{1, 1}}});
    // The flag asks for a continuation: the new piece leads from 7,1 to 9,4, a corner of the old
    // path, and what lies beyond it is kept. The old corner at 5,1 must vanish, and the final goal
    // stays 9.5,9.5 although the request names no end point.
    battle.World.Add(unit, PathFindingParams{{7, 1}, {9, 4}, {}, true});
    battle.Run();
    const Cells path = PathOf(battle, unit);
    EXPECT_EQ(path.front(), (Int2{9, 9}));
    EXPECT_EQ(path.back(), (Int2{7, 1}));
    EXPECT_EQ(std::count(path.begin(), path.end(), Int2{5, 1}), 0);
    EXPECT_EQ(battle.Get<PathFollow>(unit).EndWorldPos, (Float3{9.5f, 9.5f, 0}));
}

// Each such search goes over the whole map. All at once they would stop the game for a moment.
TEST(PathFinding, ACrowdThatHasFarToGoIsAnsweredBitByBit) {
    for (const bool hasGate : {false, true}) {
        std::string map;
        for (int y = 0; y < 100; ++y) map += y == 30 ? std::string(100, '#') + "\n" : std::string(100, '.') + "\n";
        // Each row takes 101 characters with its line break, so this opens the second cell of the
        // wall. It is at the far left while the goals are at the far right, which makes the way
        // long.
        if (hasGate) map[101 * 30 + 1] = '.';
        Battle battle(map);
        std::vector<Entity> crowd;
        for (int i = 0; i < 40; ++i) {
            crowd.push_back(battle.Zombie({i + 50.5f, 50.5f}));
            battle.Walk(crowd.back(), {98.5f, 97.5f});
        }
        const auto waiting = [&] { return battle.World.Count(With<PathFindingParams>); };
        battle.Run();
        // More than half of the 40 must still be waiting, which shows that the work is spread over
        // frames.
        EXPECT_GT(waiting(), 20) << hasGate;
        int frames = 1;
        for (; waiting() && frames < 100; ++frames) battle.Run();
        EXPECT_LT(frames, 60) << hasGate;
        // Everybody needs a path in the end, even without a gate, when the wall cuts the goals
        // off.
        for (Entity unit : crowd) EXPECT_FALSE(PathOf(battle, unit).empty());
    }
}

} // namespace
} // namespace Dusktide
