#pragma once

#include "engine/ecs/System.h"

namespace Dusktide {

// Leads every unit with an AttackAction to its target and lets it strike there, again and again.
class AttackSystem final : public Engine::System {
    void OnUpdate() override;
};

} // namespace Dusktide
