#pragma once

#include "framework/audio/AudioEnum.h"
#include "tables/player/ItemDatabase.h"

#include <algorithm>
#include <map>

namespace Dusktide {

// Parts of the home base that the player takes possession of, one by one.
enum class MotherBaseAreaSwitchType {
    LeaderBuilding,
    BloodBuilding,
    BrainBuilding,
    EnergyBuilding,
    UpgradeZombieBuilding,
    Warehouse,
    DrawIdeaBuilding,
    BlackMarket
};
ENUM_NAMES(MotherBaseAreaSwitchType, LeaderBuilding, BloodBuilding, BrainBuilding, EnergyBuilding,
           UpgradeZombieBuilding, Warehouse, DrawIdeaBuilding, BlackMarket)

// Not in the order of the areas.
enum class MotherBaseBuildingType { Blood, Brain, Energy, UpgradeZombie, WareHouse, BlackMarket, DrawIdea };
ENUM_NAMES(MotherBaseBuildingType, Blood, Brain, Energy, UpgradeZombie, WareHouse, BlackMarket, DrawIdea)

constexpr MotherBaseAreaSwitchType AreaOf(MotherBaseBuildingType building) { // where it is built
    using enum MotherBaseAreaSwitchType;
    constexpr MotherBaseAreaSwitchType areas[] = {BloodBuilding, BrainBuilding, EnergyBuilding,  UpgradeZombieBuilding,
                                                  Warehouse,     BlackMarket,   DrawIdeaBuilding};
    return areas[static_cast<int>(building)];
}

struct MotherBaseBuildingUpgradeConfig {
    int Level = 0; // that the building has afterwards; the first is the one it is built with
    std::string Desc;
    std::vector<int> UpgradeItem; // ids of the player's upgrades that it unlocks
    std::vector<CurrencyReward> UpgradeCurrencyCost;
};
REFLECT(MotherBaseBuildingUpgradeConfig, Level, Desc, UpgradeItem, UpgradeCurrencyCost)

struct MotherBaseBuildingConfig {
    std::string Icon;
    std::string Name, Desc;
    KorvaneFramework::Runtime::AudioEnum AudioAsset{}; // heard when somebody comes in
    std::vector<CurrencyReward> ConstructionCurrencyCost;
    std::vector<ItemPara> ItemRequires;                          // one piece of each is used up
    std::vector<MotherBaseBuildingUpgradeConfig> UpgradeConfigs; // by level
    EventList OnClickConstructEvents, OnConstructCompleteEvents;

    const MotherBaseBuildingUpgradeConfig* NextStep(int level) const { // nothing at the highest level
        const auto next = std::ranges::find_if(UpgradeConfigs, [=](const auto& step) { return step.Level > level; });
        return next == UpgradeConfigs.end() ? nullptr : &*next;
    }
};
REFLECT(MotherBaseBuildingConfig, Icon, Name, Desc, AudioAsset, ConstructionCurrencyCost, ItemRequires, UpgradeConfigs,
        OnClickConstructEvents, OnConstructCompleteEvents)

struct MotherBaseBuildingDatabase {
    std::map<MotherBaseBuildingType, MotherBaseBuildingConfig> Tables;

    const MotherBaseBuildingConfig* Find(MotherBaseBuildingType type) const {
        const auto found = Tables.find(type);
        return found == Tables.end() ? nullptr : &found->second;
    }
};
REFLECT(MotherBaseBuildingDatabase, Tables)

} // namespace Dusktide
