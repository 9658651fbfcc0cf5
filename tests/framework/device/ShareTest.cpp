/*
 * Checks that sharing still finishes when the device takes no picture. The callback must come
 * exactly once, and the last line logged must end with the name of the picture file.
 */
#include "engine/app/Application.h"
#include "engine/assets/Files.h"
#include "engine/scene/Frames.h"
#include "framework/LogLines.h"
#include "framework/PlayerFolder.h"
#include "framework/device/Device.h"
#include "framework/utility/Coroutine.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {

TEST(Share, SaysWhenTheDeviceTakesNoPictureAndGoesOn) {
    const Engine::PlayerFolder player;
    const Engine::TestScene scene;
    std::filesystem::create_directories(Engine::Files::DataFolder());
    const Engine::LogLines log;
    // Sharing a picture directly reports the failure through its result.
    EXPECT_FALSE(Device::Share::ShareImage(Engine::Picture({1, 1})));
    int done = 0;
    using Utility::Coroutine;
    const auto share = [&] { Device::Share::ShareScreenCapture("Look", [&] { ++done; }); };
    Coroutine::Run(Coroutine::NextFrameMethod(share)); // as a tap does, in the middle of a frame
    // Three frames leave time for the deferred start and for the capture that follows it.
    for (int i = 0; i < 3; ++i) Engine::Application::Frame(0.03f, false);
    EXPECT_EQ(done, 1);
    EXPECT_TRUE(log.back().ends_with("ScreensShot.png")) << log.back();
}

} // namespace KorvaneFramework::Runtime
