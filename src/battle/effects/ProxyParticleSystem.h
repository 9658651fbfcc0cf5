#pragma once

#include "battle/effects/BloodHandler.h"
#include "engine/core/Ref.h"
#include "engine/ecs/System.h"

#include <memory>

namespace EcsParticleSystem {

// Lets it bleed. From the main thread:
//
//     World::Current().FindSystem<ProxyParticleSystem>()->Spawn(at, drops);
class ProxyParticleSystem final : public System, public Tracked {
public:
    void Spawn(Float2 at, int count) { m_Blood->Spawn(at, count, Generator()); }
    void Reset() { m_Blood = std::make_unique<BloodHandler>(); } // at the end of a level

private:
    void OnCreate() override;
    void OnUpdate() override;

    std::unique_ptr<BloodHandler> m_Blood = std::make_unique<BloodHandler>();
};

} // namespace EcsParticleSystem

namespace Dusktide {
using EcsParticleSystem::ProxyParticleSystem;
}
