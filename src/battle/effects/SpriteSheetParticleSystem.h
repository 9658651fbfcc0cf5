#pragma once

#include "engine/ecs/System.h"
#include "tables/sprites/EcsParticleDatabase.h"
#include "tables/sprites/SpriteSheetParticleValue.h"

#include <optional>

namespace EcsParticleSystem {

// What is asked of a new particle.
struct CreateParticleEvent {
    SpriteSheetParticleValue Id = NoParticle;
    Float3 Position;       // from its parent, if it has one
    Float3 Scale{1, 1, 1}; // a negative x mirrors
    Entity Parent;         // it follows this one, and goes with it
    Entity Owner;          // whoever laid, threw or announced it: it goes when he falls
    bool UseCustomLifeTime = false;
    float LifeTime = -1; // seconds in place of what the table says; -1: until something removes it
};

struct SpriteSheetParticleData {
    float Interval; // seconds a frame
    int CurrentFrame, MaxFrame;
    int Id;
    float CurrentTime; // since its creation
    bool Loop;
    float LifeTime;
    KorvaneFramework::Runtime::AudioEnum Sound{}; // heard in its first frame
};
struct ParticleData {};

// Short effects: explosions, smoke, sparks, marks over heads. Each one is a sprite that runs through its frames and is
// gone after its time.
class SpriteSheetParticleSystem final : public System {
public:
    // Call it anywhere, also in battle loops; the particle is there with the next frame. An id without a particle makes
    // none.
    static Entity CreateParticle(const CreateParticleEvent& particle);
    static Entity CreateParticle(Engine::World& world, const CreateParticleEvent& particle); // at once
    // Makes a particle of an entity that has its place already.
    static void AddParticle(Engine::World& world, const CreateParticleEvent& particle, Entity entity);

    static SpriteSheetParticleData GetParticleData(SpriteSheetParticleValue id); // throws for an id that has none
    static void GenerateParticleComponent(const std::vector<SpriteSheetParticle>& particles);

private:
    void OnUpdate() override;
    static bool IsKnown(SpriteSheetParticleValue id);
    template <class Changes> static Entity Create(Changes& changes, const CreateParticleEvent& particle);
    static std::optional<SpriteSheetParticleData> Begin(const CreateParticleEvent& particle);

    static inline std::vector<SpriteSheetParticleData> ParticleDataArray; // as they begin, by id
};

} // namespace EcsParticleSystem

namespace Dusktide {
using EcsParticleSystem::CreateParticleEvent;
using EcsParticleSystem::SpriteSheetParticleSystem;
} // namespace Dusktide
