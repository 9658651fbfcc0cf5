#pragma once

#include "ui/RewardItemSlot.h"

namespace Dusktide {

// Rewards side by side, in a layout group.
class RewardRow final : public Component {
public:
    Ref<RewardItemSlot> Prefab;

    void Show(const std::vector<GoalReward>& rewards);
};
REFLECT_DERIVED(RewardRow, Component, Prefab)

} // namespace Dusktide
