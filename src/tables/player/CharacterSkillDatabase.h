#pragma once

#include "framework/audio/AudioEnum.h"
#include "tables/Formula.h"
#include "tables/player/Currency.h"

namespace Dusktide {

// The numbers of a skill at some levels. Each skill has a class of its own for them, beside what it does.
struct CharacterSkillPara {
    virtual ~CharacterSkillPara() = default;
    virtual std::vector<std::string> GetPara() const { return {}; } // for the placeholders of its texts
    // The same with what the next level makes of them; nothing when there is no more to say.
    virtual std::vector<std::string> Compare(const CharacterSkillPara&) const { return {}; }
};
REFLECT(CharacterSkillPara)

struct SkillUpgradeConfig {
    int Level = 1; // the first for which this holds
    std::shared_ptr<CharacterSkillPara> Para;
    float ColdDown = 0; // seconds from one use to the next
};
REFLECT(SkillUpgradeConfig, Level, Para, ColdDown)

// Something that the player himself can do in battle.
struct CharacterSkillConfig {
    std::string Icon;
    int Id = 0;
    std::string Name;
    std::string Label, Detail; // what it does, in short and in full
    int MaxLevel = 1;
    CurrencyType CostCurrencyType = CurrencyType::Money;
    float DefaultCostValue = 0;
    std::shared_ptr<Formula> UpgradeCostFormula;
    std::string SkillLogicReference; // the template that takes the player's taps for it
    bool IsPromptUse = false;        // works without a tap on the field
    KorvaneFramework::Runtime::AudioEnum AudioAsset{};
    std::vector<SkillUpgradeConfig> SkillUpgradeConfigs;

    const SkillUpgradeConfig* GetUpgradeConfig(int level) const; // nothing below the first one's level
    std::string GetUpgradeDesc(int level) const;                 // the short text, with what the next level brings
    std::string GetDesc(const std::string& text, int level) const;
    double GetUpgradeCost(int level) const; // from the level before
};
REFLECT(CharacterSkillConfig, Icon, Id, Name, Label, Detail, MaxLevel, CostCurrencyType, DefaultCostValue,
        UpgradeCostFormula, SkillLogicReference, IsPromptUse, AudioAsset, SkillUpgradeConfigs)

struct CharacterSkillDatabase {
    std::vector<CharacterSkillConfig> Configs; // in the order in which they are listed

    const CharacterSkillConfig* GetCharacterSkillConfig(int id) const;
};
REFLECT(CharacterSkillDatabase, Configs)

} // namespace Dusktide
