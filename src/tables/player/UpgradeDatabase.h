#pragma once

#include "tables/Formula.h"
#include "tables/player/Currency.h"
#include "tables/player/StatType.h"

namespace Dusktide {

enum class UpgradeType { Ability, Physique, Skill, Building };
ENUM_NAMES(UpgradeType, Ability, Physique, Skill, Building)

enum class ComputeType { Pre, Calc, PostProcessing };
ENUM_NAMES(ComputeType, Pre, Calc, PostProcessing)

// Something that the player can raise level by level.
struct UpgradeEffectConfig {
    std::string Icon;
    int Id = 0; // its place in the table
    Dusktide::StatType StatType{};
    std::string Title, Label;
    Dusktide::UpgradeType UpgradeType{};
    int UnlockLevel = 0; // levels of this type altogether that unlock it
    int MaxLevel = 0;
    std::shared_ptr<Formula> UpgradeFormula;
    std::string Unit; // how the value is written: "P0", "F1", "+0", …
    bool NeedHide = false;
    Dusktide::ComputeType ComputeType = Dusktide::ComputeType::Pre; // only these change the player's statistics
    CurrencyType CostCurrencyType{};
    std::shared_ptr<Formula> UpgradeCostFormula;
};
REFLECT(UpgradeEffectConfig, Icon, Id, StatType, Title, Label, UpgradeType, UnlockLevel, MaxLevel, UpgradeFormula, Unit,
        NeedHide, ComputeType, CostCurrencyType, UpgradeCostFormula)

struct UpgradeDatabase {
    std::vector<UpgradeEffectConfig> UpgradeEffectConfigs;
};
REFLECT(UpgradeDatabase, UpgradeEffectConfigs)

} // namespace Dusktide
