/*
 * Runs EntityAudioSystem as the only step of a World, beside a scene that holds the audio service,
 * and counts voices by kind. Entities ask for sounds by the components they carry. Taken counts
 * the places in use, including those of voices that rest, and Playing those that sound right now.
 * The limits belong to frames, so the scene and the world are stepped together.
 */
#include "battle/effects/EntityAudioSystem.h"

#include "battle/effects/AudioData.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/app/MainThread.h"
#include "engine/ecs/Frame.h"
#include "engine/scene/Frames.h"
#include "framework/audio/AudioComponent.h"
#include "tables/Services.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// The order matters, since these values choose the kind in Taken and Playing.
enum Kind { Doors, BulletHits, Falls, Moans, Shots, Punches, Bites };

struct EntityAudio : testing::Test {
    // The members are built in this order and need it: Services uses the scene, and Sounds is
    // looked up in Battle.
    TestScene Scene;
    Dusktide::Services Services{Scene.Top};
    World Battle{Frame{Step<EntityAudioSystem>()}};
    EntityAudioSystem& Sounds = *Battle.FindSystem<EntityAudioSystem>();

    EntityAudio() { Services.Add(Game::Audio); }
    ~EntityAudio() override { TimeSystem::Resume(); }

    void Run(int frames, float dt = 0.1f) {
        while (frames-- > 0) {
            MainThread::WaitForExpected();
            MainThread::Run();
            RunFrames(1, dt);
            Battle.Update(dt);
        }
    }
};

TEST_F(EntityAudio, ACrowdMoansWithFewVoices) {
    for (int i = 0; i < 100; ++i) Battle.Create(ZombieData{});
    Run(1);
    EXPECT_EQ(Sounds.Taken(Moans), 1) << "one start a frame";
    int most = 0, taken = 0;
    // One minute in frames of 0.1, keeping the peaks. Two moans at most sound together, but more
    // places are taken, because a voice holds its place while it rests.
    for (int i = 0; i < 600; ++i) {
        Run(1);
        most = std::max(most, Sounds.Playing(Moans));
        taken = std::max(taken, Sounds.Taken(Moans));
    }
    EXPECT_EQ(most, 2);
    EXPECT_GT(taken, 2) << "a voice rests after its moan";
    EXPECT_LE(taken, 10);
}

TEST_F(EntityAudio, ABlowIsHeardOnceAndNotInAPause) {
    const auto punch = [&] { Battle.Create(AudioData{}, HumanPunch{}); };
    TimeSystem::Pause();
    // A blow struck during a pause is dropped, not put off: nothing is heard after Resume either.
    punch();
    Run(2);
    TimeSystem::Resume();
    Run(2);
    EXPECT_EQ(Sounds.Taken(Punches), 0);
    punch();
    Run(3);
    EXPECT_EQ(Sounds.Taken(Punches), 1);
    EXPECT_EQ(Battle.Count(With<AudioData>), 0);
    Run(100);
    EXPECT_EQ(Sounds.Taken(Punches), 0) << "its place is free again";
}

TEST_F(EntityAudio, NoTwoVoicesBeginInOneLongFrame) {
    Battle.Create(OnBreakDoor{});
    RunFrames(1, 0.1f);
    // One frame split into three steps. The steps together may start one voice, and the next frame
    // starts the second for the same entity.
    Battle.Update(0.1f, 3, 0.1f / 3);
    EXPECT_EQ(Sounds.Taken(Doors), 1) << "they would only be louder";
    Run(1);
    EXPECT_EQ(Sounds.Taken(Doors), 2);
}

TEST_F(EntityAudio, ManyFlamesSoundLikeAFew) {
    using KorvaneFramework::Runtime::SoundAgentHelper;
    TimeSystem::DefaultTimeSpeed = 1;
    // Ten new flames in each of 40 frames, 400 in all, are served by three sound agents.
    // Destroying the flames each time makes the next ones ask afresh.
    for (int i = 0; i < 40; ++i) {
        for (int flame = 0; flame < 10; ++flame)
            Battle.Create(
                EcsParticleSystem::SpriteSheetParticleData{.CurrentTime = 0.1f, .Sound = AudioEnum::Sound_Flames});
        Run(1);
        Battle.DestroyAll();
    }
    TimeSystem::DefaultTimeSpeed = 1.1f;
    EXPECT_EQ(Scene.Top.GetAllInChildren<SoundAgentHelper>().size(), 3u);
}

} // namespace
} // namespace Dusktide
