/*
 * Ties the blood to the battle: OnUpdate advances it by battle time, and two callbacks registered
 * in OnCreate draw it.
 */
#include "battle/effects/ProxyParticleSystem.h"

#include "battle/world/TimeSystem.h"
#include "engine/draw/Camera.h"
#include "engine/draw/WorldLayers.h"
#include "engine/ecs/Step.h"

namespace EcsParticleSystem {

void ProxyParticleSystem::OnCreate() {
    WorldLayers::Add(*this, WorldLayer::Blood,
                     [this](const Camera& camera) { m_Blood->DrawStains(camera.ViewProjection()); });
    // Flying drops have a layer of their own, apart from the stains, so the two are drawn
    // separately.
    WorldLayers::Add(*this, WorldLayer::Texts,
                     [this](const Camera& camera) { m_Blood->DrawFlying(camera.ViewProjection()); });
}

void ProxyParticleSystem::OnUpdate() { m_Blood->Update(Dusktide::TimeSystem::DeltaTime()); }

} // namespace EcsParticleSystem

SYSTEM(EcsParticleSystem::ProxyParticleSystem)
