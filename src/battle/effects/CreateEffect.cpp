/*
 * Loads one of two effect prefabs into the current level, places it when it has arrived and
 * releases it after WaitTime. Without a map nothing happens.
 */
#include "battle/effects/CreateEffect.h"

#include "battle/map/Map.h"
#include "engine/assets/Assets.h"
#include "framework/utility/Coroutine.h"

namespace Dusktide {

using KorvaneFramework::Runtime::Utility::Coroutine;

std::string CreateEffect::GetEffectKey(int index) {
    return index == 2 ? "Effect/rulingGlow.prefab" : "Effect/silentDomain.prefab";
}

// It belongs to the level: if that ends first, the effect goes with it.
void CreateEffect::Action() const {
    const Map* map = FindInScene<Map>();
    if (!map) return;
    Object& level = map->Owner();
    // The callback holds a copy of the event, since loading may outlast this object. WaitTime
    // therefore counts from the arrival, not from the request.
    Assets::Instantiate(GetEffectKey(EffectId), level).OnComplete(&level, [event = *this](const AssetHandle& effect) {
        if (!effect.Instance()) return;
        effect.Instance()->SetWorldPosition(event.TargetPos);
        Coroutine::Run(Coroutine::DelaySecondMethod(event.WaitTime, [effect] { effect.Release(); }));
    });
}

} // namespace Dusktide
