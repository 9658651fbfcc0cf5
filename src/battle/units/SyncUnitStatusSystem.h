#pragma once

#include "engine/ecs/System.h"

namespace Dusktide {

// Shows what a unit does: battle logic only says so in UnitData.
class SyncUnitStatusSystem final : public Engine::System {
    void OnUpdate() override;
};

} // namespace Dusktide
