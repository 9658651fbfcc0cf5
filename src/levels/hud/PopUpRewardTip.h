#pragma once

#include "engine/ui/Image.h"
#include "tables/levels/GoalReward.h"

namespace Dusktide {

using namespace Engine;

class CurrencyTipUISlot;

// Currency that the player gets on any screen: icons jump out and fly to their counter, where the amount is added,
// whatever its limit. It is promised to the player at once, so save after CreateTip and before the icons arrive:
// nothing that happens to the tip or to the game takes it away again.
class PopUpRewardTip final : public Component {
public:
    Ref<Image> Prefab; // of an icon

    static void CreateTip(const Object& parent, CurrencyType currencyType, int64_t count) {
        CreateTip(parent.WorldPosition(), currencyType, count);
    }
    static void CreateTip(Float3 position, CurrencyType currencyType, int64_t count);
    // Rewards of all kinds: what isn't currency the player has at once.
    static void Give(const Object& parent, const std::vector<GoalReward>& rewards);

protected:
    void OnDestroy() override;

private:
    void Create(CurrencyType currencyType, int64_t count);
    Routine FlowChart();

    std::vector<Ref<Object>> m_PopUpObjects;
    Ref<CurrencyTipUISlot> m_Counter;
    CurrencyType m_Type = CurrencyType::Energy;
    int64_t m_Count = 0; // 0 once it is credited
};
REFLECT_DERIVED(PopUpRewardTip, Component, Prefab)

} // namespace Dusktide
