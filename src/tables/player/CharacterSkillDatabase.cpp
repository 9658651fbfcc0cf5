/*
 * Picks the numbers that hold for a skill at a level and sets them, coloured, into its texts. The
 * descriptions all start from GetUpgradeConfig, which relies on the steps being sorted by Level.
 */
#include "tables/player/CharacterSkillDatabase.h"

#include "engine/core/Format.h"

#include <algorithm>

namespace Dusktide {
namespace {

std::string Fill(const std::string& text, std::vector<std::string> values) {
    for (std::string& value : values) value = Format("<color=#A94A45>{0}</color>", value);
    return FormatValues(text, std::vector<FormatValue>(values.begin(), values.end()));
}

} // namespace

const SkillUpgradeConfig* CharacterSkillConfig::GetUpgradeConfig(int level) const {
    // Finds the first step above the level, then goes back one: with steps at 1, 5 and 10, level 7
    // stops at 10 and gets 5.
    const auto next = std::ranges::upper_bound(SkillUpgradeConfigs, level, {}, &SkillUpgradeConfig::Level);
    return next == SkillUpgradeConfigs.begin() ? nullptr : &next[-1];
}

std::string CharacterSkillConfig::GetDesc(const std::string& text, int level) const {
    const SkillUpgradeConfig* step = GetUpgradeConfig(level);
    return step && step->Para ? Fill(text, step->Para->GetPara()) : "";
}

std::string CharacterSkillConfig::GetUpgradeDesc(int level) const {
    const SkillUpgradeConfig *step = GetUpgradeConfig(level), *next = GetUpgradeConfig(level + 1);
    // next needs no check of its own: a step that holds for this level is also there for the one
    // after.
    if (!step || !step->Para || !next->Para) return "";
    const std::vector<std::string> values = step->Para->Compare(*next->Para);
    // Nothing to compare, so the text shows the present numbers alone.
    return values.empty() ? GetDesc(Label, level) : Fill(Label, values);
}

double CharacterSkillConfig::GetUpgradeCost(int level) const {
    // Without a formula the upgrade costs nothing, whatever DefaultCostValue says.
    return UpgradeCostFormula ? static_cast<double>(UpgradeCostFormula->GetComputeValue(DefaultCostValue, level)) : 0;
}

const CharacterSkillConfig* CharacterSkillDatabase::GetCharacterSkillConfig(int id) const {
    const auto found = std::ranges::find(Configs, id, &CharacterSkillConfig::Id);
    return found == Configs.end() ? nullptr : &*found;
}

} // namespace Dusktide
