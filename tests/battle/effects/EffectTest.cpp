/*
 * Starts short effects in a test scene and checks that they appear, end and free their places.
 * Shown counts the StateAnimator objects under the top of the scene. Part of the work arrives
 * through MainThread, so tests call Run before they look for what was started.
 */
#include "battle/effects/CreateEffect.h"
#include "battle/effects/EffectComponent.h"
#include "battle/effects/FlowerChange.h"
#include "battle/map/Map.h"
#include "engine/app/MainThread.h"
#include "engine/scene/Frames.h"
#include "engine/scene/StateAnimator.h"
#include "framework/core/ObjectPoolComponent.h"
#include "tables/Services.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct Effect : testing::Test {
    TestScene Scene;

    static void Run(float seconds) {
        for (; seconds > 0; seconds -= 0.1f) {
            // Waits for the expected work and carries it out before the frame, so the result does
            // not depend on how quickly it was ready.
            MainThread::WaitForExpected();
            MainThread::Run();
            RunFrames(1, 0.1f);
        }
    }
    int Shown() { return static_cast<int>(Scene.Top.GetAllInChildren<StateAnimator>().size()); }
};

TEST_F(Effect, AtMostTwentyPuffsOfSmokeAtOnce) {
    Services services(Scene.Top);
    services.Add(Game::ObjectPool);
    EffectComponent& effects = services.Add(Game::Effect);
    effects.TrySpawnDeploySmoke({});
    effects.Launcher();
    Run(0.2f);
    // Ten of the thirty are refused. Once the twenty have ended, their places must be free again,
    // or the single puff below would not show.
    for (int i = 0; i < 30; ++i) effects.TrySpawnDeploySmoke({3, 4, 0});
    EXPECT_EQ(Shown(), 20);
    Run(1.3f);
    EXPECT_EQ(Shown(), 0);
    effects.TrySpawnDeploySmoke({});
    EXPECT_EQ(Shown(), 1);
}

TEST_F(Effect, ALevelTakesItsEffectsAlong) {
    Object& level = Scene.Top.AddChild("Level");
    level.Add<Map>();
    for (const int id : {2, 1}) CreateEffect{{3, 4, 0}, id, 1}.Action();
    Run(0.2f);
    ASSERT_EQ(Shown(), 2);
    EXPECT_EQ(level.Children()[0]->WorldPosition().Xy(), (Float2{3, 4}));
    Run(1.2f);
    EXPECT_EQ(Shown(), 0);

    CreateEffect{{}, 1, 1}.Action();
    // The level goes before any frame has run, so an effect still on its way must not turn up
    // afterwards.
    level.Destroy();
    Run(0.3f);
    EXPECT_EQ(Shown(), 0);
}

TEST_F(Effect, FlowersWitherByThemselves) {
    Scene.Top.Add<FlowerChange>();
    Run(1.5f);
    EXPECT_GT(Shown(), 100);
    Run(4);
    EXPECT_EQ(Shown(), 0);
}

} // namespace
} // namespace Dusktide
