#include "battle/combat/Dead.h"
#include "battle/combat/EffectOnDestroyData.h"
#include "battle/combat/WeaponData.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/units/StaticUnit.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {

// Takes away what is marked with DestroyTag, and whose time or owner is gone. It is gone with the next frame, so
// everyone sees the mark for one whole frame.
class DestroySystem final : public System {
    void OnUpdate() override;
    void PlayEffects();
    void LeaveRemains();
};

void DestroySystem::OnUpdate() {
    const float dt = TimeSystem::DeltaTime();
    ForEach([dt](Entity entity, SetDestroy& end) {
        end.RemainTime -= dt;
        if (end.RemainTime <= 0) DestroyCommands().Destroy(entity);
    });
    ForEach([](Entity thing, const BelongsTo& whose) {
        if (!Exists(whose.Owner) || Has<Dead>(whose.Owner)) DestroyCommands().Destroy(thing);
    });
    PlayEffects();
    LeaveRemains();
    ForEach(With<DestroyTag>, [](Entity entity) { DestroyCommands().Destroy(entity); });
    // Its holder may have been given another one since.
    ForEach(With<DestroyTag>, [](Entity entity, const WeaponData& weapon) {
        const LinkWeaponData* link = TryGet<LinkWeaponData>(weapon.Parent);
        if (link && link->WeaponEntity == entity) Commands().Remove<LinkWeaponData>(weapon.Parent);
    });
}

void DestroySystem::PlayEffects() {
    constexpr Float3 inFront{0, 0, -0.01f};
    ForEach(WithAny<DestroyTag, Dead>,
            [=](Entity entity, const EffectOnDestroyData& effect, const LocalToWorld& world) {
                const Float3 at = world.Value.Position() + effect.PositionOffset + inFront;
                SpriteSheetParticleSystem::CreateParticle({.Id = effect.ParticleId, .Position = at});
                Commands().Remove<EffectOnDestroyData>(entity);
            });
}

// A burnt-out car where the car stood. Nothing can hurt it any more.
void DestroySystem::LeaveRemains() {
    ForEach([](const DestroyTag& tag, const BrokenData& broken, const SpriteTransform& transform,
               const SpriteColor& color, const LocalToWorld& world, const Rotation& rotation, const Scale& scale) {
        const auto& pictures = ReadOnlySpriteData::StaticUnitSpriteUvScaleHashMap;
        const auto picture = static_cast<size_t>(broken.BrokenId);
        if (tag.JustDestroy || picture >= pictures.size()) return;
        const Entity remains = Commands().Create(StaticUnitEntityArchetype());
        Commands().Set(remains, pictures[picture]);
        Commands().Set(remains, Translation{world.Value.Position()});
        Commands().Set(remains, rotation);
        Commands().Set(remains, scale);
        Commands().Set(remains, transform);
        Commands().Set(remains, color);
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::DestroySystem)
