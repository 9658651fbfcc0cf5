/*
 * Puts a goal area with a given rule into a small battle, runs some frames and reads back its
 * count. Under one rule the count follows who is inside and can fall again; under the other it
 * adds up those who left, who are then removed from the world.
 */
#include "levels/scene/GoalArea.h"

#include "battle/Battle.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct AreaBattle : Battle {
    // The count starts at 0 and the goal is reached at 2 or more, whatever the rule.
    template <class Rule> Entity Area(Float2 at, Float2 size, Rule rule) {
        return World.Create(Translation{{at.X, at.Y, 0}}, LocalToWorld{Float4x4::Trs({at.X, at.Y, 0}, {}, {1, 1, 1})},
                            GoalArea{0, Expression::GreaterOrEqual, 2, size}, rule);
    }
    int Count(Entity area) const { return Get<GoalArea>(area).CurrentCount; }
};

TEST(GoalArea, CountsWhoIsInsideNow) {
    AreaBattle battle;
    const HasUnitGoalArea zombies{UnitType::Zombie, Constant::PlayerZombieTeamId};
    const Entity area = battle.Area({5, 5}, {3, 1}, zombies);
    // With size 3 by 1 around 5, 5 the area ends at 6.5 and 5.5, so this one is just inside.
    const Entity nearEdge = battle.Zombie({.At = {6.45f, 5.4f}}); // in a cell that is only half inside
    battle.Zombie({.At = {5, 5.5f}});                             // exactly on the edge
    battle.Human({.At = {5, 5}});
    battle.Run(3);
    EXPECT_EQ(battle.Count(area), 1);
    EXPECT_FALSE(battle.Get<GoalArea>(area).IsReached());
    battle.World.Set(nearEdge, Translation{{9, 9, 0}});
    battle.Run(2);
    EXPECT_EQ(battle.Count(area), 0);
}

TEST(GoalArea, WhoeverGetsAwayIsCountedOnceAndGone) {
    AreaBattle battle;
    const Entity exit = battle.Area({5, 5}, {2, 2}, EscapeGoalArea{UnitType::Zombie, Constant::PlayerZombieTeamId});
    const Entity first = battle.Zombie({.At = {5, 5}}), human = battle.Human({.At = {5.2f, 5}});
    battle.Run(6);
    EXPECT_EQ(battle.Count(exit), 1);
    EXPECT_FALSE(battle.World.Exists(first));
    EXPECT_TRUE(battle.World.Exists(human));
    battle.Zombie({.At = {4.5f, 5}});
    battle.Run(6);
    // The first is gone but still counted, so 1 + 1 = 2 reaches the goal.
    EXPECT_TRUE(battle.Get<GoalArea>(exit).IsReached());
}

} // namespace
} // namespace Dusktide
