#pragma once

#include "engine/ecs/System.h"

namespace ORCA {

// Keeps units of one team from walking through each other: everybody gets the velocity nearest to the wanted one that
// leaves room for the few comrades in the same cell, who do their half. Enemies may overlap, walls are up to movement.
class ORCASystem final : public Engine::System {
    void OnUpdate() override;
};

} // namespace ORCA
