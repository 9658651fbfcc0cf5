/*
 * Works out which upgrades can be shown, paid for and bought, from the upgrade table and the
 * player's levels and currencies, and changes neither. The conditions build on each other: CanBuy
 * adds the unlocking, the level limit and the price to IsForSale, and CanBuyAny asks it for the
 * upgrades of one type. IsWanted and HasFilms start from a currency instead.
 */
#include "playerdata/UpgradeOffer.h"

#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"

#include <algorithm>

namespace Dusktide {

float UpgradeOffer::PriceOf(const UpgradeEffectConfig& upgrade) {
    // The price belongs to the level to be bought: a player at level 4 gets the formula's value
    // for 5.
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

bool UpgradeOffer::IsWanted(CurrencyType currency) {
    if (currency != CurrencyType::Blood && currency != CurrencyType::Brain) return true;
    const auto& upgrades = ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs;
    return std::ranges::any_of(upgrades, [currency](const UpgradeEffectConfig& upgrade) {
        // Locked and hidden upgrades count as well; a currency stops being wanted when all that it
        // pays for is at its last level.
        return upgrade.CostCurrencyType == currency &&
               UserData::Instance().GetUpgradeLevel(upgrade.Id) < upgrade.MaxLevel;
    });
}

// One brings nearly as many brains as all battles of the first chapter, so those for them wait for the next one.
bool UpgradeOffer::HasFilms(CurrencyType currency) {
    const bool isTooEarly = currency == CurrencyType::Brain &&
                            !UserData::Instance().IsBuildingConstructionComplete(MotherBaseBuildingType::Brain);
    return IsWanted(currency) && !isTooEarly;
}

int UpgradeOffer::LeftForADay() {
    constexpr double storesADay = 2; // one that is full in the morning, and what comes in
    const UserData& player = UserData::Instance();
    std::map<CurrencyType, std::vector<float>> prices;
    // Lists the price of each level still to come, also for upgrades that aren't unlocked yet,
    // since CanBuy isn't asked.
    for (const UpgradeEffectConfig& upgrade : ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs)
        if (upgrade.UpgradeType != UpgradeType::Building && IsForSale(upgrade))
            for (int level = player.GetUpgradeLevel(upgrade.Id) + 1; level <= upgrade.MaxLevel; ++level)
                prices[upgrade.CostCurrencyType].push_back(upgrade.UpgradeCostFormula->GetComputeValue(1, level));
    int levels = 0;
    for (auto& [currency, list] : prices) {
        std::ranges::sort(list);
        const double room = player.GetCurrencyMaxValue(currency);
        double left = storesADay * room;
        // A price above the room can never be saved up, so it is skipped before it is subtracted.
        // With room for 100 and prices of 40, 70, 90 and 120, the 200 shrink to 160, 90 and 0,
        // which makes three levels. Once left is negative it stays so, and no later price counts.
        for (const float price : list) levels += price <= room && (left -= price) >= 0;
    }
    return levels;
}

} // namespace Dusktide
