#include "levels/LevelGame.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

namespace Dusktide {
namespace {

// Its nodes become targets only when they wake.
TEST(SilentAbbey, CountsNoNodesAsBrokenBeforeTheyAre) {
    constexpr int abbey = 1006;
    LevelGame game;
    game.Level = *ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(abbey);
    game.Player().LevelEventCompleteTrigger(abbey, TriggerTime::OnEnter);
    game.Start();
    for (const Goal& goal : game.Level.Goals) {
        if (goal.Id == "lady") continue;
        const GoalBindData& nodes = *game.Goals().GoalBindEntity[goal.SubGoals[0].Id];
        game.Seconds(1.5f);
        EXPECT_EQ(nodes.GoalStatus, GoalStatus::Executing) << goal.Name;
        for (const EntityGoal& node : std::vector(nodes.EntityGoals)) game.Kill({node.Entity});
        game.Frames(2);
        EXPECT_EQ(nodes.GoalStatus, GoalStatus::Complete) << goal.Name;
    }
}

} // namespace
} // namespace Dusktide
