#include "battle/Battle.h"
#include "battle/GameSystemStatus.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(BattleFrame, TheClockFollowsSpeedAndPause) {
    const struct {
        int GameSpeed;
        float TimeScale, Expected;
    } cases[] = {{1, 1, 1.1f}, {2, 1, 2}, {3, 1, 1.1f}, {0, 1, 0}, {2, 0, 0}, {1, 0.2f, 0.22f}};
    Battle battle;
    for (const auto& test : cases) {
        TimeSystem::GameSpeed = test.GameSpeed;
        TimeSystem::TimeScale = test.TimeScale;
        battle.World.Update(1);
        EXPECT_FLOAT_EQ(TimeSystem::DeltaTime(), test.Expected) << test.GameSpeed << " × " << test.TimeScale;
    }
}

TEST(BattleFrame, OutsideOfBattleNobodyWalksButEverybodyIsFound) {
    Battle battle;
    const Entity unit = battle.Zombie({1.5f, 1.5f});
    battle.Walk(unit, {9.5f, 1.5f});
    SetGameSystemStatus(false);
    battle.Run(5);
    EXPECT_EQ(battle.At(unit), (Float2{1.5f, 1.5f}));
    EXPECT_EQ(QuadrantSystem::EntityNativeMultiHashMap.Values().size(), 1u);
    SetGameSystemStatus(true);
    battle.Run(5);
    EXPECT_GT(battle.At(unit).X, 1.5f);
}

TEST(BattleFrame, WithoutAMapRequestsWait) {
    Battle battle;
    const Entity unit = battle.Zombie({1.5f, 1.5f});
    battle.Walk(unit, {9.5f, 1.5f});
    MapSystem::DisposeData();
    MapSystem::DisposeData();
    battle.Run(3);
    EXPECT_TRUE(battle.World.Has<PathFindingParams>(unit));
    EXPECT_FALSE(MapSystem::PathFindingGrid.GetGridObject(1, 1).IsWalkable);
}

} // namespace
} // namespace Dusktide
