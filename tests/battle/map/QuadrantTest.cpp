/*
 * Checks the tables in which QuadrantSystem files units, goals and doors by cell, and the
 * questions answered from them: who is near, who can be seen, and which house is held. The tables
 * are static and are filled while a battle runs, so a test has to run frames after each change
 * before it looks again. RectArea, which lists the units inside a rectangle, is tested here as
 * well.
 */
#include "battle/Battle.h"

#include "battle/map/RectArea.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(Quadrant, FindsEverybodyByTheCellTheyStandIn) {
    Battle battle;
    const Entity unit = battle.Zombie({-0.5f, 2.5f}), goal = battle.Human({7.5f, 7.5f});
    battle.World.Add(goal, GoalTarget{1, 2});
    const Entity door = battle.World.Create(DoorData{{}, {3, 2, 0}}, Translation{{3.5f, 3.5f, 0}}, LocalToWorld{},
                                            TeamId{1}, BoundsData{}, Rotation{});
    battle.Run(2);
    // Looks the cell up anew at each call, so the same question can be asked again after later
    // frames.
    const auto fine = [](float x, float y) {
        return QuadrantSystem::EntityNativeMultiHashMap[QuadrantSystem::GetStandardPosHashMapKey(Float2{x, y})];
    };
    ASSERT_EQ(fine(-0.1f, 2.9f).size(), 1u);
    EXPECT_EQ(fine(-0.1f, 2.9f)[0].Entity, unit);
    EXPECT_EQ(fine(-0.1f, 2.9f)[0].AtkWeight, AttackWeight::Unit);
    // The unit stands in cell -1. If negative coordinates were cut towards zero, it would turn up
    // in cell 0 as well.
    EXPECT_TRUE(fine(0.1f, 2.9f).empty());
    EXPECT_EQ(fine(7, 7)[0].AtkWeight, AttackWeight::Goal);
    ASSERT_EQ(fine(3, 3).size(), 1u) << "a door is filed where it is …";
    EXPECT_EQ(fine(3, 3)[0].Pos, (Float3{3, 2, 0})) << "… and attacked from in front of it";
    EXPECT_EQ(fine(3, 3)[0].Entity, door);
    const auto coarse =
        QuadrantSystem::QuadrantNativeMultiHashMap[QuadrantSystem::GetQuadrantPosHashMapKey(Float2{4, 4})];
    EXPECT_EQ(coarse.size(), 1u);

    battle.World.Destroy(unit);
    battle.Run();
    EXPECT_TRUE(fine(-0.1f, 2.9f).empty());
    battle.World.Set(goal, Translation{{3000, 3000, 0}});
    battle.Run();
    // The zombie is destroyed and the goal is far outside, so only the door remains.
    EXPECT_EQ(QuadrantSystem::EntityNativeMultiHashMap.Values().size(), 1u) << "who is thrown off the map isn't filed";
}

TEST(Quadrant, VisitsTheNearestCellsFirstUntilItIsToldToStop) {
    Battle battle("..............\n..............\n..............\n..............\n..............\n");
    // Created from far to near, so the expected order can't come from the order of creation.
    const Entity far = battle.Zombie({9.5f, 2.5f}), near = battle.Zombie({6.4f, 2.5f}),
                 own = battle.Zombie({5.1f, 2.5f});
    battle.Zombie({10.5f, 2.5f}); // as far as the radius
    battle.Run(2);
    std::vector<Entity> seen;
    // A visitor that returns nothing sees everybody within the radius. The fourth zombie is
    // exactly 5 away and is not among them.
    QuadrantSystem::VisitNear({5.5f, 2.5f, 0}, 5, [&](const QuadrantData& other) { seen.push_back(other.Entity); });
    EXPECT_EQ(seen, (std::vector{own, near, far}));
    seen.clear();
    QuadrantSystem::VisitNear({5.5f, 2.5f, 0}, 5, [&](const QuadrantData& other) {
        seen.push_back(other.Entity);
        // Returning false ends the search, but the unit at which it stops has already been seen.
        return other.Entity != near;
    });
    EXPECT_EQ(seen, (std::vector{own, near}));
}

TEST(Quadrant, MeasuresToEdgesOfCirclesAndCornersOfBoxes) {
    QuadrantData data{};
    data.BoundsData = {BoundsType::Circle, 1, {}, {}};
    // The point is 5 from the centre, less the radius of 1.
    EXPECT_FLOAT_EQ(data.Distance({3, 4}), 4);
    data.BoundsData = {BoundsType::Box, 0, {2, 2}, {0.5f, 0.5f}};
    // For a box the distance runs to a corner: from 3,0 to 1,1 it is 2 across and 1 up, hence the
    // root of 5, although the side is only 2 away.
    EXPECT_FLOAT_EQ(data.Distance({3, 0}), std::sqrt(5.0f));
}

TEST(Quadrant, WallsBlockSightAndCarsDoNot) {
    Battle battle(".....\n"
                  "..#..\n"
                  "..o..\n");
    const struct {
        Float3 From, To;
        // The middle row holds the wall and the bottom row the car. Someone inside a wall sees
        // their own place but nothing beyond it, and nobody sees off the map.
        bool Sees;
    } cases[] = {
        {{0.5f, 1.5f}, {4.5f, 1.5f}, false}, {{0.5f, 0.5f}, {4.5f, 0.5f}, true},  {{0.5f, 2.5f}, {4.5f, 2.5f}, true},
        {{2.5f, 1.5f}, {2.5f, 1.5f}, true},  {{2.5f, 1.5f}, {0.5f, 1.5f}, false}, {{0.5f, 0.5f}, {-9.5f, 0.5f}, false},
    };
    for (const auto& test : cases)
        EXPECT_EQ(QuadrantSystem::CanSeeSomeOne(MapSystem::WallGrid, test.From, test.To), test.Sees)
            << test.From.X << "," << test.From.Y << " to " << test.To.X << "," << test.To.Y;
}

TEST(Quadrant, NobodyIsSummonedIntoAHouseThatHumansHold) {
    Battle battle;
    // The house spans 2 to 6 both ways, so 3,3 is inside and 2,3 lies on its edge.
    const Entity house = battle.World.Create(BuildingData{{4, 4}, 2, 6, 2, 6, false});
    QuadrantSystem::ResetMapBuilding();
    const auto canSummon = [] { return QuadrantSystem::IsBuildingCanDeployUnit({3, 3, 0}); };
    const Entity human = battle.Human({4, 4});
    battle.World.Add(human, HumanData{});
    // Left empty on purpose: the battle has to find out by itself which house the human is in.
    battle.World.Add(human, BelongBuilding{});
    battle.Run();
    EXPECT_FALSE(canSummon());
    EXPECT_TRUE(QuadrantSystem::IsBuildingCanDeployUnit({2, 3, 0})) << "on its edge is outside";
    EXPECT_EQ(battle.Get<BelongBuilding>(human).Building, house);
    // Units of the static team don't hold a house, even while standing in it.
    battle.World.Set(human, TeamId{Constant::StaticTeamId});
    battle.Run();
    EXPECT_TRUE(canSummon());
}

TEST(RectArea, ListsWhoStandsStrictlyInside) {
    Battle battle("........................\n........................\n........................\n"
                  "........................\n........................\n........................\n");
    const Entity inside = battle.Zombie({13.3f, 3.2f});
    // The area is 5 wide around 10.9 and so begins at 8.4, exactly where this zombie stands. The
    // other one, at 13.3, is just short of the far edge at 13.4.
    battle.Zombie({8.4f, 3.2f}); // on the edge
    const Entity area = battle.World.Create(RectArea{{5, 5}}, Buffer<ResultEntityBuffer>(),
                                            Translation{{10.9f, 3.2f, 0}}, LocalToWorld{});
    battle.Run(2);
    const auto& found = battle.Get<Buffer<ResultEntityBuffer>>(area);
    ASSERT_EQ(found.Length(), 1);
    EXPECT_EQ(found[0].Value, inside);
}

} // namespace
} // namespace Dusktide
