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
    setting.PauseGame();
    EXPECT_EQ(Engine::Time::Scale, 0);
    setting.ResumeGame();
    EXPECT_EQ(Engine::Time::Scale, 2);
    setting.SetGameSpeed(-2);
    EXPECT_EQ(Engine::Time::Scale, 0);
    EXPECT_TRUE(setting.IsGamePaused());
    setting.ResetNormalGameSpeed();
    EXPECT_EQ(Engine::Time::Scale, 1);
}

} // namespace KorvaneFramework::Runtime
