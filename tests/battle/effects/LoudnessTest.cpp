/*
 * Takes one LoudnessSystem through the stages of a battle, from no level to waiting, fighting, a
 * breaking gate and back to waiting, and checks the volume after each. The stages depend on their
 * order, since each run goes on from the state the one before it left.
 */
#include "battle/effects/LoudnessSystem.h"

#include "battle/effects/AudioData.h"
#include "battle/world/LevelAttempt.h"
#include "engine/ecs/Frame.h"
#include "engine/ecs/World.h"
#include "engine/scene/Frames.h"
#include "framework/audio/AudioComponent.h"
#include "tables/Services.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(Loudness, ABattleIsQuietUntilTheyMeetAndSwellsWhenAGateBreaks) {
    TestScene scene;
    Services services(scene.Top);
    services.Add(Game::Audio);
    World battle{Frame{Step<LoudnessSystem>()}};
    const LoudnessSystem& loudness = *battle.FindSystem<LoudnessSystem>();
    const auto run = [&](float seconds) {
        for (; seconds > 0; seconds -= 0.1f) {
            RunFrames(1, 0.1f);
            battle.Update(0.1f, 3, 0.1f / 3);
        }
        return loudness.Current();
    };
    EXPECT_EQ(run(1), 1) << "no battle is on";
    LevelAttempt::Current().IsInLevel = true;
    EXPECT_EQ(run(5), LoudnessSystem::Waiting);
    const Entity blow = battle.Create(AudioData{}, ZombieBit{});
    EXPECT_EQ(run(1), LoudnessSystem::Fighting);
    battle.Destroy(blow);
    const Entity gate = battle.Create(OnBreakDoor{});
    EXPECT_EQ(run(1), 1);
    battle.Destroy(gate);
    EXPECT_EQ(run(2), 1) << "for a while";
    EXPECT_EQ(run(12), LoudnessSystem::Waiting);
    // The attempt is reached through a static call and outlives this test, so the flag is put back
    // for whatever runs next.
    LevelAttempt::Current().IsInLevel = false;
}

} // namespace
} // namespace Dusktide
