/*
 * Rebuilds a row of reward cards from a list: earlier clones are destroyed, the template is
 * spared, and each reward gets a fresh clone.
 */
#include "ui/RewardRow.h"

namespace Dusktide {

void RewardRow::Show(const std::vector<GoalReward>& rewards) {
    for (Object* slot : Owner().Children())
        if (slot != &Prefab->Owner()) slot->Destroy();
    for (const GoalReward& reward : rewards) {
        Object& slot = Prefab->Owner().Clone(Owner());
        slot.SetActive(true);
        slot.Get<RewardItemSlot>()->Init(reward);
    }
}

} // namespace Dusktide
