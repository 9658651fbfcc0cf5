/*
 * Keeps a pool of smoke objects for summoned units. Launcher creates the pool at once, but its
 * functions for making and recycling objects are set only when the prefab has loaded.
 */
#include "battle/effects/EffectComponent.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "framework/core/ObjectPoolComponent.h"
#include "tables/Game.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

void EffectComponent::Launcher() {
    KorvaneFrameworkComponent::Launcher();
    constexpr float seconds = 1;
    constexpr int most = 20;
    m_DeployUnitObjectPool = &Game::ObjectPool->CreatePool<Object>("DeployUnit", seconds, most);
    Assets::Load("Effect/smoke_enter1.prefab").OnComplete(this, [this](const AssetHandle& load) {
        const auto smoke = load.Get<Template>();
        if (!smoke) return;
        m_DeployUnitObjectPool->CreateFunc = [this, smoke] { return &smoke->Instantiate(Owner()); };
        m_DeployUnitObjectPool->OnRecycle = [](Object& used) { used.SetActive(false); };
    });
}

void EffectComponent::TrySpawnDeploySmoke(Float3 at) {
    // Before Launcher has run there is no pool, and then the smoke is simply left out.
    Object* smoke = m_DeployUnitObjectPool ? m_DeployUnitObjectPool->Spawn() : nullptr;
    if (!smoke) return;
    // Moved while still inactive, so that reused smoke doesn't show at its former place.
    smoke->SetWorldPosition({at.X, at.Y, 5});
    smoke->SetActive(true);
}

} // namespace Dusktide
