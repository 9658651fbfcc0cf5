#pragma once

#include "engine/ecs/System.h"

namespace Dusktide {

// Aims, fires and reloads guns, and steers the bullets that follow their targets.
class GunSystem final : public Engine::System {
    void OnUpdate() override;
    void Aim(float dt);
    void Fire();
    void SteerBullets(float dt);
    void Reload(float dt);
    void SpinSigns(float dt);
};

} // namespace Dusktide
