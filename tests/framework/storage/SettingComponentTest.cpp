/*
 * Checks that the game's speed outlasts a pause and that whole objects can be kept as settings.
 * The speed is the shared Time::Scale, which the first test leaves at 1.
 */
#include "framework/storage/SettingComponent.h"

#include "engine/core/Time.h"
#include "engine/scene/Frames.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {

TEST(SettingComponent, ResumesAtTheSpeedBeforeThePause) {
    Engine::TestScene scene;
    auto& setting = scene.Top.Add<SettingComponent>();
    setting.SetGameSpeed(2);
    setting.ResumeGame();
    EXPECT_EQ(Engine::Time::Scale, 2);
    setting.PauseGame();
    // The second pause finds a speed of 0 and must not remember it, or resuming would give 0 and
    // not 2.
    setting.PauseGame();
    EXPECT_EQ(Engine::Time::Scale, 0);
    setting.ResumeGame();
    EXPECT_EQ(Engine::Time::Scale, 2);
    // A negative speed becomes 0, which counts as a pause.
    setting.SetGameSpeed(-2);
    EXPECT_EQ(Engine::Time::Scale, 0);
    EXPECT_TRUE(setting.IsGamePaused());
    setting.ResetNormalGameSpeed();
    EXPECT_EQ(Engine::Time::Scale, 1);
}

TEST(SettingComponent, KeepsWholeObjects) {
    Engine::TestScene scene;
    auto& setting = scene.Top.Add<SettingComponent>();
    const std::vector<int> otherwise{1};
    EXPECT_EQ(setting.GetObject("Test.Numbers", otherwise), otherwise);
    setting.SetObject("Test.Numbers", std::vector<int>{2, 3});
    EXPECT_EQ(setting.GetObject("Test.Numbers", otherwise), (std::vector<int>{2, 3}));
    setting.SetString("Test.Numbers", "damaged");
    EXPECT_EQ(setting.GetObject("Test.Numbers", otherwise), otherwise);
    // A leftover value could break the first check of a later run, which expects the default.
    setting.RemoveSetting("Test.Numbers");
}

} // namespace KorvaneFramework::Runtime
