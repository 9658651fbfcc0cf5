/*
 * Gives armoured zombies their layers, restores them after a time without hits, and keeps the
 * picture in step with them. The three loops of OnUpdate build on one another: the first adds the
 * layers and ArmorHpSetState, which the other two require. The buffer of ArmorData is the state
 * they share; the second loop changes it and the third one only reads it to show or remove the
 * sign.
 */
#include "battle/combat/Armor.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Wears metal in layers, which DamageSystem takes off. Left in peace, it puts them on again.
struct ZombieArmorLogicVariable : UnitLogicVariable<ZombieArmorData> {};
REFLECT_DERIVED(ZombieArmorLogicVariable, UnitLogicVariableBase, Value)

namespace {

struct ArmorEffectData { // the sign that it is still armoured
    using Rare = void;
    // Kept so that the sign can be destroyed with the last layer. Having this component at all
    // means that the sign is shown.
    Entity EffectEntity;
};

ArmorData NewLayer(const ZombieArmorData& armor, const HPData& hp) {
    return {Value(hp.Hp.OriginalValue * armor.ArmorHpProportion)};
}

// With ArmorNumber 3 it is true for 0, 1 and 2 layers, so the loop that fills a new zombie stops
// at 3.
bool IsMissingLayers(const ZombieArmorData& armor, const Buffer<ArmorData>& layers) {
    return static_cast<float>(layers.Length()) < armor.ArmorNumber;
}

Entity ShowArmor(SpriteSheetParticleValue effect, Entity zombie) {
    return SpriteSheetParticleSystem::CreateParticle({.Id = effect, .Position = {0, 0.4f, -1}, .Parent = zombie});
}

} // namespace

class ZombieArmorSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        // The mark is needed because an empty buffer is also what remains when all layers are
        // lost. Without it, such a zombie could not be told from a new one.
        ForEach(Without<ArmorHpSetState>, [](Entity zombie, const ZombieArmorData& armor, const HPData& hp) {
            Buffer<ArmorData> layers;
            while (IsMissingLayers(armor, layers)) layers.Add(NewLayer(armor, hp));
            Commands().Add(zombie, std::move(layers));
            Commands().Add(zombie, ArmorHpSetState{});
        });
        ForEach(
            With<ArmorHpSetState>, Without<Dead>,
            [dt](ZombieArmorData& armor, Buffer<ArmorData>& layers, const HPData& hp, const Buffer<DamageEvent>& hits) {
                armor.CurrentRestoreWaitTime = hits.Empty() ? armor.CurrentRestoreWaitTime + dt : 0;
                if (armor.CurrentRestoreWaitTime < armor.WaitRestoreHpTime) return;
                // One wait pays for one step. With a wait of 5 seconds and one damaged layer out
                // of three, the layer is full after 5, the second is back after 10 and the third
                // after 15. A hit in between starts the current wait again.
                armor.CurrentRestoreWaitTime = 0;
                if (!layers.Empty() && !layers.end()[-1].HasHpFull())
                    layers.end()[-1].Hp.Reset();
                else if (IsMissingLayers(armor, layers))
                    layers.Add(NewLayer(armor, hp));
            });
        ForEach(With<ArmorHpSetState>, Without<Dead>,
                [dt](Entity zombie, const ZombieArmorData& armor, const Buffer<ArmorData>& layers,
                     const ArmorEffectData* shown) {
                    // A lock whose waiting time is still 0 has only just begun. While time stands
                    // still that would stay true frame after frame, and dt > 0 keeps the breaking
                    // effect from being repeated.
                    const bool hasJustLostALayer = armor.IsInLockTime && armor.CurrentLockHpWaitTime == 0 && dt > 0;
                    if (hasJustLostALayer) ShowArmor(SpriteSheetParticleValue::ArmorBreaking, zombie);
                    if (layers.Empty() && shown) {
                        Commands().Destroy(shown->EffectEntity);
                        Commands().Remove<ArmorEffectData>(zombie);
                    }
                    if (!layers.Empty() && !shown)
                        Commands().Add(zombie, ArmorEffectData{ShowArmor(SpriteSheetParticleValue::Armor, zombie)});
                });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::ZombieArmorSystem)
