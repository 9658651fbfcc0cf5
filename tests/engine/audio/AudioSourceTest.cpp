/*
 * Plays a clip of 2 * Rate samples and steps frames by hand between the calls, so that the end of
 * the clip depends on the frames run and not on how long the test takes.
 */
#include "engine/audio/AudioSource.h"

#include "engine/scene/Frames.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

struct AudioSourceTest : testing::Test {
    TestScene Scene;
    AudioSource& Source = Scene.Top.Add<AudioSource>();
    AudioSourceTest() {
        auto second = std::make_shared<AudioClip>();
        second->Samples.resize(2 * AudioClip::Rate);
        Source.Clip = second;
        RunFrames();
    }
};

TEST_F(AudioSourceTest, PlaysAsLongAsItsClipByTheFrameClock) {
    EXPECT_FALSE(Source.IsPlaying());
    Source.Play();
    RunFrames(32);
    EXPECT_TRUE(Source.IsPlaying());
    RunFrames();
    EXPECT_FALSE(Source.IsPlaying());

    Source.Loop = true;
    Source.Play();
    RunFrames(100);
    EXPECT_TRUE(Source.IsPlaying());
    // Loop is still set, so the missing clip must be what keeps the source from playing.
    Source.Clip = nullptr;
    Source.Play();
    EXPECT_FALSE(Source.IsPlaying());
}

TEST_F(AudioSourceTest, PausesTakeNoTimeAndInactiveObjectsAreSilent) {
    Source.Play();
    Source.Pause();
    EXPECT_FALSE(Source.IsPlaying());
    // Neither wait may move the clip on, the first under the source's own pause, the second under
    // that of all audio.
    RunFrames(64);
    Source.Resume();
    Audio::SetPaused(true);
    RunFrames(64);
    Audio::SetPaused(false);
    EXPECT_TRUE(Source.IsPlaying());
    Scene.Top.SetActive(false);
    Source.Play();
    EXPECT_FALSE(Source.IsPlaying());
}

} // namespace
} // namespace Engine
