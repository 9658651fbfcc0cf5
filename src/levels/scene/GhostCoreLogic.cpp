#include "battle/combat/Dead.h"
#include "battle/world/ComponentAuthoring.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/World.h"

#include <algorithm>

namespace Dusktide {

// Heats the core of a GhostCoreLogic for as long as it stands.
struct ElectricShockTower {
    using Rare = void;
};
REFLECT(ElectricShockTower)

class ElectricShockTowerAuthoring final : public ComponentAuthoring<ElectricShockTower> {};
REFLECT_DERIVED(ElectricShockTowerAuthoring, Component)

// A core that towers heat, one by one, and that jumps when one of them breaks. The level says when it begins, by giving
// its counter a first value, and what happens when it is full.
class GhostCoreLogic final : public Component {
    void OnUpdate() override {
        constexpr float secondsBetweenSteps = 7, full = 100;
        constexpr int jump = 3;
        auto& values = LevelAttempt::Current().CustomGoalValues;
        const auto value = values.find("Fusion value");
        if (value == values.end()) return;
        const int standing = World::Current().Count(With<ElectricShockTower>, Without<DestroyTag>);
        value->second += static_cast<float>(jump * std::max(std::exchange(m_Standing, standing) - standing, 0));
        m_UntilStep -= TimeSystem::DeltaTime();
        if (m_UntilStep < 0) {
            m_UntilStep = secondsBetweenSteps;
            value->second += static_cast<float>(standing);
        }
        value->second = std::clamp(value->second, 0.0f, full);
    }

    float m_UntilStep = 7;
    int m_Standing = 0; // towers
};
REFLECT_DERIVED(GhostCoreLogic, Component)

} // namespace Dusktide
