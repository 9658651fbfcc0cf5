#include "playerdata/UpgradeOffer.h"

#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"

#include <algorithm>

namespace Dusktide {

float UpgradeOffer::PriceOf(const UpgradeEffectConfig& upgrade) {
    return upgrade.UpgradeCostFormula->GetComputeValue(1, UserData::Instance().GetUpgradeLevel(upgrade.Id) + 1);
}

bool UpgradeOffer::CanAfford(const UpgradeEffectConfig& upgrade) {
    return UserData::Instance().CanAfford(upgrade.CostCurrencyType, static_cast<double>(PriceOf(upgrade)));
}

bool UpgradeOffer::IsForSale(const UpgradeEffectConfig& upgrade) {
    const bool isForSkills = upgrade.StatType == StatType::SkillColdDown;
    return !upgrade.NeedHide && !(isForSkills && UserData::Instance().CharacterSkills.empty());
}

bool UpgradeOffer::CanBuy(const UpgradeEffectConfig& upgrade) {
    const UserData& player = UserData::Instance();
    return IsForSale(upgrade) && player.IsUnlockUpgrade(upgrade.Id) &&
           player.GetUpgradeLevel(upgrade.Id) < upgrade.MaxLevel && CanAfford(upgrade);
}

bool UpgradeOffer::CanBuyAny(UpgradeType type) {
    return std::ranges::any_of(
        ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs,
        [type](const UpgradeEffectConfig& upgrade) { return upgrade.UpgradeType == type && CanBuy(upgrade); });
}

int UpgradeOffer::Left() {
    int left = 0;
    for (const UpgradeEffectConfig& upgrade : ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs)
        if (upgrade.UpgradeType != UpgradeType::Building && IsForSale(upgrade))
            left += upgrade.MaxLevel - UserData::Instance().GetUpgradeLevel(upgrade.Id);
    return left;
}

} // namespace Dusktide
