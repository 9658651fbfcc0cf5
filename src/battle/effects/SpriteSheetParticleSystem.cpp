/*
 * Makes particle entities from one template per id and plays them. GenerateParticleComponent has
 * to fill the templates first, because with none of them every id is unknown and no particle comes
 * about. Creating or adding a particle copies a template through Begin; from then on OnUpdate ages
 * the copy, looks its frame up in ReadOnlyParticleData and removes it when its time is over or its
 * parent is gone.
 */
#include "battle/effects/SpriteSheetParticleSystem.h"

#include "battle/combat/Dead.h"
#include "battle/effects/ReadOnlyParticleData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

#include <algorithm>
#include <stdexcept>

namespace EcsParticleSystem {

using namespace EcsSpriteSheetRender;

namespace {

// With an Interval of 0.1, a MaxFrame of 4 and a CurrentTime of 0.55, the raw frame is 5.5: a loop
// wraps it to 1.5 and shows frame 1, anything else stays on the last frame, 3. MaxFrame must be
// above 0, or the remainder and the clamp have no valid range.
int FrameAt(const SpriteSheetParticleData& particle) {
    // An Interval of 0 holds the first frame instead of dividing by zero.
    float frame = particle.Interval > 0 ? particle.CurrentTime / particle.Interval : 0;
    if (particle.Loop) frame = std::fmod(frame, static_cast<float>(particle.MaxFrame));
    return std::clamp(FloorToInt(frame), 0, particle.MaxFrame - 1);
}

} // namespace

// Replaces all templates. A template is found by its place in the list, not by the Id stored in
// it.
void SpriteSheetParticleSystem::GenerateParticleComponent(const std::vector<SpriteSheetParticle>& particles) {
    ParticleDataArray.clear();
    for (const SpriteSheetParticle& particle : particles)
        ParticleDataArray.push_back({particle.Interval, 0, static_cast<int>(particle.Sprites.size()), particle.Id, 0,
                                     particle.Loop, particle.LifeTime, particle.Sound});
}

SpriteSheetParticleData SpriteSheetParticleSystem::GetParticleData(SpriteSheetParticleValue id) {
    if (!IsKnown(id)) throw std::out_of_range("特效id:" + std::to_string(static_cast<int>(id)));
    return ParticleDataArray[static_cast<size_t>(id)];
}

bool SpriteSheetParticleSystem::IsKnown(SpriteSheetParticleValue id) {
    return id >= SpriteSheetParticleValue{} && static_cast<size_t>(id) < ParticleDataArray.size();
}

// Returns a copy, so a lifetime of its own changes this one particle and leaves the template
// alone. Callers take an empty result as a sign to do nothing.
std::optional<SpriteSheetParticleData> SpriteSheetParticleSystem::Begin(const CreateParticleEvent& particle) {
    if (!IsKnown(particle.Id)) return {};
    SpriteSheetParticleData data = ParticleDataArray[static_cast<size_t>(particle.Id)];
    if (particle.UseCustomLifeTime) data.LifeTime = particle.LifeTime;
    return data;
}

// Changes go to a world or to its command buffer.
template <class Changes>
Entity SpriteSheetParticleSystem::Create(Changes& changes, const CreateParticleEvent& particle) {
    const auto data = Begin(particle);
    if (!data) return {};
    const Entity entity =
        changes.Create(ParticleData{}, *data, Translation{particle.Position}, Rotation{}, Scale{particle.Scale},
                       LocalToWorld{}, SpriteUv{}, SpriteColor{}, SpriteMatrix{});
    if (particle.Owner) changes.Add(entity, Dusktide::BelongsTo{particle.Owner});
    if (particle.Parent) { // which may be as new as the particle
        changes.Add(entity, Parent{particle.Parent});
        changes.Add(entity, LocalToParent{});
    }
    return entity;
}

Entity SpriteSheetParticleSystem::CreateParticle(const CreateParticleEvent& particle) {
    return Create(Commands(), particle);
}
Entity SpriteSheetParticleSystem::CreateParticle(Engine::World& world, const CreateParticleEvent& particle) {
    return Create(world, particle);
}

// Uses only the id and the lifetime settings of the event; its Position, Scale, Parent and Owner
// have no effect here.
void SpriteSheetParticleSystem::AddParticle(Engine::World& world, const CreateParticleEvent& particle, Entity entity) {
    const auto data = Begin(particle);
    if (!data) return;
    world.Add(entity, ParticleData{});
    world.Add(entity, *data);
    world.Add(entity, SpriteUv{});
    world.Add(entity, SpriteColor{});
    world.Add(entity, SpriteMatrix{});
}

void SpriteSheetParticleSystem::OnUpdate() {
    const float dt = Dusktide::TimeSystem::DeltaTime();
    const auto& frames = Dusktide::ReadOnlyParticleData::SpriteSheetParticleData;
    ForEach([&](Entity entity, SpriteSheetParticleData& particle, SpriteUv& sprite, SpriteColor& color) {
        particle.CurrentTime += dt;
        // A particle without sprites skips the lookup, which FrameAt could not serve, but still
        // ages and ends.
        if (particle.MaxFrame > 0) {
            particle.CurrentFrame = FrameAt(particle);
            const auto frame = frames.TryGetValue(particle.Id, particle.CurrentFrame);
            sprite = frame.Uvs;
            color.Value = frame.Color;
        }
        // -1 has to be tested first, since any age is greater than it and an endless particle
        // would vanish at once.
        if (particle.LifeTime != -1 && particle.CurrentTime > particle.LifeTime) DestroyCommands().Destroy(entity);
    });
    // A parent counts as gone as soon as it has no Translation, even if the entity itself still
    // exists.
    ForEach(With<SpriteSheetParticleData>, [](Entity entity, const Parent& parent) {
        if (!Has<Translation>(parent.Value)) DestroyCommands().Destroy(entity);
    });
}

} // namespace EcsParticleSystem

SYSTEM(EcsParticleSystem::SpriteSheetParticleSystem)
