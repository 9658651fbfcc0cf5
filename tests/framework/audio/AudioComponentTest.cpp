/*
 * Asks the audio component for sounds and music and looks at the agents that play them. A clip
 * that is not there yet is loaded in the background: the request returns first, and the agent is
 * handed to the callback once the main thread has taken the clip in, which is what Load brings
 * about. The fixture keeps the agents in the order they were heard, and the tests read volume,
 * loop and clip from them.
 */
#include "framework/audio/AudioComponent.h"

#include "engine/app/MainThread.h"
#include "engine/assets/Files.h"
#include "engine/scene/Frames.h"
#include "framework/audio/ControlMaxVolume.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {
namespace {

using enum AudioEnum;
using enum SoundModuleType;

struct AudioComponentTest : testing::Test {
    Engine::TestScene Scene;
    AudioComponent& Audio = Scene.Top.Add<AudioComponent>();
    std::vector<SoundAgentHelper*> Heard;
    const AudioComponent::OnPlay Hear = [this](SoundAgentHelper& agent) { Heard.push_back(&agent); };

    void Load() { // what was played comes in this frame
        Engine::MainThread::WaitForExpected();
        Engine::MainThread::Run();
        Engine::RunFrames();
    }
};

TEST_F(AudioComponentTest, SoundsOverlapOnAgentsThatAreUsedAgain) {
    Audio.PlaySound(Sound, Sound_Punch1, 0, &Audio, Hear);
    Audio.PlaySound(Sound, Sound_Punch1, 0, &Audio, Hear);
    Audio.PlaySound(Sound, None, 0, &Audio, Hear);
    // None, and an owner destroyed before the clip arrives, lead to no callback, so two of the
    // four requests are heard.
    Audio.PlaySound(Sound, Sound_Punch2, 0, &Scene.Top.AddChild("Gone"), Hear);
    Scene.Top.Find("Gone")->Destroy();
    EXPECT_TRUE(Heard.empty());
    Load();
    ASSERT_EQ(Heard.size(), 2u);
    EXPECT_EQ(Heard[0]->Clip, Heard[1]->Clip);
    EXPECT_EQ(Heard[0]->Owner().Name, "Sound0");
    EXPECT_EQ(Heard[1]->Owner().Name, "Sound1");

    // What the last user set must not stick: the freed agent is taken again with Loop off.
    Heard[0]->Loop = true;
    Heard[0]->Stop();
    Audio.PlaySound(Sound, Sound_Punch1, 0, &Audio, Hear); // at once this time
    ASSERT_EQ(Heard.size(), 3u);
    EXPECT_EQ(Heard[2], Heard[0]);
    EXPECT_FALSE(Heard[2]->Loop);
}

TEST_F(AudioComponentTest, MusicReplacesMusicAndFadesInGameTime) {
    Audio.PlaySound(Music, Music_MotherBase, 0, &Audio, Hear);
    Load();
    Audio.PlaySound(Music, Music_Boss, 0, &Audio, Hear);
    // Asked for before the boss music has arrived, so that one is dropped and not heard.
    Audio.PlaySound(Music, Music_BattleMusic, 0.5f, &Audio, Hear);
    Load();
    ASSERT_EQ(Heard.size(), 2u);
    SoundAgentHelper& music = *Heard[0];
    EXPECT_EQ(&music, Heard[1]);
    EXPECT_EQ(music.AudioEnum, Music_BattleMusic);
    EXPECT_TRUE(music.Loop);
    // One frame into a fade of half a second the volume is still near 0.
    EXPECT_LT(music.Volume, 0.2f);
    Engine::RunFrames(17);
    EXPECT_EQ(music.Volume, 1);

    Audio.Stop(Music, 1);
    Engine::Time::Scale = 0;
    // With the time scale at 0 the fade does not move.
    Engine::RunFrames(50);
    EXPECT_EQ(music.Volume, 1);
    Engine::Time::Scale = 1;
    Engine::RunFrames(40);
    EXPECT_FALSE(music.IsPlaying());
    music.Play();
    // The fade ended in silence; playing again has to start at full volume.
    EXPECT_EQ(music.Volume, 1);
}

TEST_F(AudioComponentTest, APauseFadesOutAndGoesOnWhereItWas) {
    Audio.PlaySound(Music, Music_MotherBase, 0, &Audio, Hear);
    Load();
    SoundAgentHelper& music = *Heard.at(0);
    music.PauseCo(0.5f);
    EXPECT_TRUE(music.IsPlaying());
    Engine::RunFrames(20);
    EXPECT_FALSE(music.IsPlaying());
    music.Resume();
    EXPECT_TRUE(music.IsPlaying());
}

TEST_F(AudioComponentTest, ASourceOfItsOwnStaysBelowTheGroupsVolume) {
    Audio.SetVolume(Sound, 0.8f);
    Engine::Object& radio = Scene.Top.AddChild("Radio");
    auto& source = radio.Add<Engine::AudioSource>();
    radio.Add<ControlMaxVolume>();
    const auto volumeAfter = [&](float wanted) {
        // Set anew each time, because the component writes its limit into the same field: the
        // result is the smaller of the two.
        source.Volume = wanted;
        Engine::RunFrames();
        return source.Volume;
    };
    EXPECT_EQ(volumeAfter(1), 0.8f);
    EXPECT_EQ(volumeAfter(0.3f), 0.3f);
    Audio.SetVolume(Sound, 0.5f);
    EXPECT_EQ(volumeAfter(1), 0.5f);
    Audio.SetVolume(Sound, 1);
    EXPECT_EQ(volumeAfter(1), 1);
}

// In a browser it may still be on its way.
TEST_F(AudioComponentTest, ASoundThatComesTooLateIsNotHeardButMusicIs) {
    Audio.PlaySound(Sound, Sound_Punch1, 0, &Audio, Hear);
    Audio.PlaySound(Music, Music_MotherBase, 0, &Audio, Hear);
    // Here 20 frames go by before Load takes the clips in. The agent is still handed over, but the
    // sound stays silent.
    Engine::RunFrames(20);
    Load();
    ASSERT_EQ(Heard.size(), 2u);
    EXPECT_FALSE(Heard[0]->IsPlaying());
    EXPECT_TRUE(Heard[1]->IsPlaying());

    Audio.PlaySound(Sound, Sound_Punch1, 0, &Audio, Hear);
    EXPECT_TRUE(Heard[0]->IsPlaying());
}

TEST_F(AudioComponentTest, ForgetsWhatNobodyHearsForAMinute) {
    Audio.PlaySound(Sound, Sound_Punch1, 0, &Audio, Hear);
    Audio.PlaySound(Music, Music_MotherBase, 0, &Audio, Hear);
    Load();
    // Weak pointers, as shared ones would themselves keep the clips alive. The music is still in
    // use and keeps its clip.
    const std::weak_ptr<const Engine::AudioClip> punch = Heard[0]->Clip, music = Heard[1]->Clip;
    Engine::RunFrames(3001);
    EXPECT_TRUE(punch.expired());
    EXPECT_FALSE(music.expired());
}

TEST_F(AudioComponentTest, TheBackgroundIsSilentAndAMutedGameStaysMuted) {
    Engine::RunFrames();
    for (const bool muted : {false, true}) {
        Engine::Audio::SetPaused(muted);
        Engine::SceneLoop::Pause(true);
        EXPECT_TRUE(Engine::Audio::IsPaused());
        // Coming back restores the state from before the pause and does not simply switch the
        // sound on.
        Engine::SceneLoop::Pause(false);
        EXPECT_EQ(Engine::Audio::IsPaused(), muted);
    }
    Engine::Audio::SetPaused(false);
}

TEST(AudioKey, LeadsToEverySound) {
    EXPECT_EQ(AudioKey::Value(None), "");
    // Skips None, the first value, which has no sound.
    for (const AudioEnum sound : Engine::EnumValues<AudioEnum>().subspan(1))
        EXPECT_TRUE(Engine::Files::FindContent(AudioKey::Value(sound))) << AudioKey::Value(sound);
}

} // namespace
} // namespace KorvaneFramework::Runtime
