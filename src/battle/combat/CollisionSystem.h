#pragma once

#include "engine/ecs/System.h"

namespace Dusktide {

// Finds out whom bullets, thrown things and vehicles meet.
class CollisionSystem final : public Engine::System {
    void OnUpdate() override;
    void RunOver();
    void Throw();
    void Shoot();
};

} // namespace Dusktide
