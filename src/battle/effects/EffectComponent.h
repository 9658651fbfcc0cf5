#pragma once

#include "engine/core/Math.h"
#include "framework/core/KorvaneFrameworkComponent.h"
#include "framework/core/ObjectPool.h"

namespace Dusktide {

using namespace Engine;

// Effects that are scene objects, beside the particles of the battle.
class EffectComponent : public KorvaneFramework::Runtime::KorvaneFrameworkComponent {
public:
    void Launcher() override;
    void TrySpawnDeploySmoke(Float3 at); // where zombies are summoned; too many at once are left out

private:
    KorvaneFramework::Runtime::ObjectPool<Object>* m_DeployUnitObjectPool = nullptr;
};
REFLECT_DERIVED(EffectComponent, KorvaneFramework::Runtime::KorvaneFrameworkComponent)

} // namespace Dusktide
