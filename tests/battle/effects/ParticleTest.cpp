/*
 * Checks how sprite sheet particles advance, loop, expire, follow a parent and are refused when
 * their id is unknown. The fixture fills the particle table, which is shared by all worlds, with
 * three kinds before each test and empties it afterwards. Particles are made either directly in a
 * given world or without naming one, and the tests then step the world and look at what is left.
 */
#include "battle/effects/SpriteSheetParticleSystem.h"

#include "battle/effects/ReadOnlyParticleData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Frame.h"
#include "engine/ecs/Transform.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

constexpr SpriteSheetParticleValue Single{0}, Again{1}, Empty{2};

struct Particle : testing::Test {
    World Battle{Frame{Step<SpriteSheetParticleSystem>()}};

    Particle() {
        // At speed 1 the seconds given to Update are the seconds by which particles age.
        TimeSystem::DefaultTimeSpeed = 1;
        std::vector<EcsParticleSystem::SpriteSheetParticle> particles(3);
        for (int id = 0; id < 3; ++id) particles[static_cast<size_t>(id)].Id = id;
        for (int id : {0, 1}) particles[static_cast<size_t>(id)].Sprites.resize(4);
        particles[1].Loop = true;
        SpriteSheetParticleSystem::GenerateParticleComponent(particles);
    }
    ~Particle() override {
        TimeSystem::DefaultTimeSpeed = 1.1f;
        SpriteSheetParticleSystem::GenerateParticleComponent({});
    }
    int Alive() { return Battle.Count(With<EcsParticleSystem::SpriteSheetParticleData>); }
    std::string Shown(Entity particle, int updates) {
        std::string shown;
        for (int i = 0; i < updates; ++i) {
            // The first step is only half as long, so that each sample falls in the middle of a
            // 0.1 second frame: 0.05, 0.15, 0.25 and so on. Sampling on the borders would leave
            // the result to rounding.
            Battle.Update(i ? 0.1f : 0.05f);
            shown +=
                static_cast<char>('0' + Battle.Get<EcsParticleSystem::SpriteSheetParticleData>(particle).CurrentFrame);
        }
        return shown;
    }
};

TEST_F(Particle, RunsThroughItsFrames) {
    EXPECT_EQ(Shown(SpriteSheetParticleSystem::CreateParticle(Battle, {.Id = Single}), 6), "012333");
    EXPECT_EQ(Shown(SpriteSheetParticleSystem::CreateParticle(Battle, {.Id = Again}), 6), "012301");
    EXPECT_EQ(Shown(SpriteSheetParticleSystem::CreateParticle(Battle, {.Id = Empty}), 2), "00") << "has none";
}

TEST_F(Particle, LivesAsLongAsItIsToldTo) {
    SpriteSheetParticleSystem::CreateParticle({.Id = Single, .UseCustomLifeTime = true, .LifeTime = 0.5f});
    Battle.Update(0.25f);
    EXPECT_EQ(Alive(), 1);
    for (int i = 0; i < 3; ++i) Battle.Update(0.25f);
    EXPECT_EQ(Alive(), 1) << "removed at the beginning of the next frame";
    TimeSystem::Pause();
    // No game time passes here, yet the expired particle goes: its removal needs another update,
    // not more time.
    Battle.Update(9);
    TimeSystem::Resume();
    EXPECT_EQ(Alive(), 0);
}

TEST_F(Particle, GoesWithItsParent) {
    const Entity parent = Battle.Create(Translation{});
    SpriteSheetParticleSystem::CreateParticle(Battle, {.Id = Single, .Parent = parent});
    Battle.Update(0.1f);
    Battle.Update(0.1f);
    EXPECT_EQ(Alive(), 1);
    Battle.Destroy(parent);
    // Two updates are allowed for the particle to follow its parent.
    Battle.Update(0.1f);
    Battle.Update(0.1f);
    EXPECT_EQ(Alive(), 0);
}

TEST_F(Particle, MayBeAsNewAsItsParent) {
    // The parent is only ordered here and comes into being during the update, as does the
    // particle. The link must still lead to the real parent afterwards.
    const Entity parent = Battle.Commands().Create(Translation{});
    const Entity particle = SpriteSheetParticleSystem::CreateParticle({.Id = Single, .Parent = parent});
    Battle.Update(0.1f);
    ASSERT_TRUE(Battle.Exists(particle));
    EXPECT_EQ(Battle.Get<Parent>(particle).Value, parent);
}

TEST_F(Particle, AnUnknownOneIsNeverMade) {
    // The table holds the ids 0 to 2, so 3 is the first one past its end.
    for (const SpriteSheetParticleValue id : {NoParticle, SpriteSheetParticleValue{3}}) {
        EXPECT_FALSE(SpriteSheetParticleSystem::CreateParticle({.Id = id}));
        EXPECT_FALSE(SpriteSheetParticleSystem::CreateParticle(Battle, {.Id = id}));
        SpriteSheetParticleSystem::AddParticle(Battle, {.Id = id}, Battle.Create(Translation{}));
        EXPECT_THROW(SpriteSheetParticleSystem::GetParticleData(id), std::out_of_range);
    }
    Battle.Update(0.1f);
    EXPECT_EQ(Alive(), 0);
}

} // namespace
} // namespace Dusktide
