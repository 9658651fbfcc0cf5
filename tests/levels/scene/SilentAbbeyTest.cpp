/*
 * Plays level 1006 through a fixture that starts it and counts victories. One test breaks the
 * nodes of each visible goal in turn and then waits to win while the level's clock stands still.
 * The other kills the lady and listens for the level's music.
 */
#include "levels/LevelGame.h"

#include "battle/bosses/SilentLady.h"
#include "battle/buffs/Buffs.h"
#include "framework/audio/SoundAgentHelper.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

namespace Dusktide {
namespace {

struct SilentAbbey : testing::Test {
    LevelGame Game;
    int Won = 0;

    SilentAbbey() {
        constexpr int abbey = 1006;
        Game.Level = *ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(abbey);
        // Recorded before Start, so the level finds its entry event already triggered.
        Game.Player().LevelEventCompleteTrigger(abbey, TriggerTime::OnEnter);
        Game.Start({{}, {}, [this] { ++Won; }, {}});
    }
    bool IsMusicPlaying() const {
        const auto sounds = Object::Root().GetAllInChildren<KorvaneFramework::Runtime::SoundAgentHelper>();
        return std::ranges::any_of(
            sounds, [this](auto* sound) { return sound->AudioEnum == Game.Level.Music && sound->IsPlaying(); });
    }
};

// Its nodes become targets only when they wake.
TEST_F(SilentAbbey, CountsNoNodesAsBrokenBeforeTheyAre) {
    for (const Goal& goal : Game.Level.Goals) {
        if (goal.Id == "lady" || goal.NeedHide) continue;
        const GoalBindData& nodes = *Game.Goals().GoalBindEntity[goal.SubGoals[0].Id];
        Game.Seconds(1.5f);
        EXPECT_EQ(nodes.GoalStatus, GoalStatus::Executing) << goal.Name;
        // A copy is walked, so a kill that alters the list can't upset the loop.
        for (const EntityGoal& node : std::vector(nodes.EntityGoals)) Game.Kill({node.Entity});
        Game.Frames(2);
        EXPECT_EQ(nodes.GoalStatus, GoalStatus::Complete) << goal.Name;
    }
    float& clock = LevelAttempt::Current().LevelAnalyzeData.LevelTime;
    // The clock is a reference, so this sets the level's own time, to 0.05 seconds before the
    // copper limit. If it ran on during the wait, the comparison at the end would fail.
    const float broken = clock = Game.Level.CopperStage->Time - 0.05f;
    EXPECT_TRUE(Game.Until([this] { return Won > 0; })) << "the night waits for her thunder";
    EXPECT_EQ(clock, broken);
}

TEST_F(SilentAbbey, SingsOnceTheLadyHasFallen) {
    Game.Seconds(2);
    // Without this check, music that had played from the start would pass as well.
    EXPECT_FALSE(IsMusicPlaying());
    const Entity lady = World::Current().Entities(With<SilentLady>).at(0);
    World::Current().Remove<LockHp>(lady);
    Game.Kill({lady});
    EXPECT_TRUE(Game.Until([this] { return IsMusicPlaying(); }, 30));
}

} // namespace
} // namespace Dusktide
