/*
 * Derives the statistics from the table's defaults and the player's upgrade levels, and never
 * trims old values: Update throws them away and works them out anew. Upgrade raises the levels,
 * lets CheckUnlockUpgrade open what the new total allows, and then calls Update, which passes
 * rates and limits on to the currencies. InitData rebuilds the totals by type from the single
 * levels. Mother base buildings have levels of their own and open upgrades through the lists in
 * their steps.
 */
#include "engine/reflect/Enum.h"
#include "playerdata/UserData.h"
#include "playerdata/phone/LeaderBoard.h"
#include "tables/ConfigComponent.h"
#include "tables/VariableDatabase.h"
#include "tables/levels/ChapterDatabase.h"

// What the player's upgrades make of the statistics.

namespace Dusktide {
namespace {

const std::vector<UpgradeEffectConfig>& Upgrades() {
    return ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs;
}

// Reads without adding an entry, so it works on const maps; for numbers a missing key gives 0.
template <class Map> auto ValueOr0(const Map& map, const typename Map::key_type& key) {
    const auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type{} : found->second;
}

float TableDefault(StatType stat) { return ValueOr0(ConfigComponent::Get<VariableDatabase>()->DefaultStatValue, stat); }

} // namespace

float UserData::GetStatValue(StatType stat) const { return ValueOr0(StatValueDic, stat); }
int UserData::GetUpgradeLevel(int id) const { return ValueOr0(UpgradeLevelDic, id); }

void UserData::InitStatValue() {
    StatValueDic.clear();
    for (const StatType stat : EnumValues<StatType>()) StatValueDic[stat] = TableDefault(stat);
    // These two replace what the table gives, so they have to come after the loop.
    StatValueDic[StatType::DrawBloodIncrease] = 0.075f;
    StatValueDic[StatType::DrawBrainIncrease] = 3.4f;
}

void UserData::UpdateStatValue() {
    InitStatValue();
    for (const UpgradeEffectConfig& upgrade : Upgrades()) {
        const int level = GetUpgradeLevel(upgrade.Id);
        if (upgrade.ComputeType != ComputeType::Pre || level == 0 || !upgrade.UpgradeFormula) continue;
        // The formula gets the table's default, not the value that earlier upgrades have made. Two
        // upgrades of one statistic therefore don't feed into each other's formula.
        const float value = upgrade.UpgradeFormula->GetComputeValue(TableDefault(upgrade.StatType), level);
        ModifyStatValue(upgrade.StatType, value);
    }
}

void UserData::Update() {
    UpdateStatValue();
    EnergyIncreasePerSecond = GetStatValue(StatType::EnergyIncreasePerSecond);
    BloodIncreasePerSecond = GetStatValue(StatType::BloodIncreasePerSecond);
    BrainIncreasePerSecond = GetStatValue(StatType::BrainIncreasePerSecond);
    const std::pair<CurrencyType, StatType> limits[] = {{CurrencyType::Energy, StatType::EnergyMaxLimit},
                                                        {CurrencyType::Blood, StatType::BloodMaxLimit},
                                                        {CurrencyType::Brain, StatType::BrainMaxLimit}};
    for (const auto& [currency, limit] : limits) GetCurrency(currency).MaxLimitValue = GetStatValue(limit);
    // A loop of its own, so that whoever is told about one currency can already read the new
    // limits of all three.
    for (const auto& [currency, limit] : limits) GetCurrency(currency).Modify(0); // tells those who show it
}

void UserData::Upgrade(int id) {
    // The id is used as a position, so the table's list has to be in the order of its ids from 0.
    // A wrong id throws here, before a level has changed.
    const UpgradeEffectConfig& upgrade = Upgrades().at(id);
    ++UpgradeLevelDic[id];
    // Has to go up before CheckUnlockUpgrade, which reads this total. Two upgrades of one type at
    // levels 3 and 2 make a total of 5.
    ++UpgradeTypeTotalLevel[upgrade.UpgradeType];
    if (upgrade.UpgradeType != UpgradeType::Building) CheckUnlockUpgrade(upgrade.UpgradeType);
    Update();
    LeaderBoard::UploadLeaderBoardData("Upgrade LeaderBoard", std::to_string(CalcUpgradeTotalLevel()));
}

int UserData::CalcUpgradeTotalLevel() const {
    int total = 0;
    for (const auto& [type, level] : UpgradeTypeTotalLevel) total += level;
    return total;
}

bool UserData::IsUnlockUpgrade(int id) const { return std::ranges::count(UnlockUpgradeList, id) > 0; }

bool UserData::UnlockUpgrade(int id) {
    if (IsUnlockUpgrade(id)) return false;
    UnlockUpgradeList.push_back(id);
    return true;
}

void UserData::CheckUnlockUpgrade(UpgradeType type) {
    const int total = ValueOr0(UpgradeTypeTotalLevel, type);
    for (const UpgradeEffectConfig& upgrade : Upgrades()) {
        // The total grows by one with each Upgrade, so meeting a threshold exactly is enough:
        // going from 4 to 5 opens what needs 5. UnlockUpgrade stands last because it changes the
        // list, and it must do so for matching upgrades only.
        if (upgrade.UpgradeType != type || upgrade.UnlockLevel != total || !UnlockUpgrade(upgrade.Id)) continue;
        if (type != UpgradeType::Building) AnalyzeData.EventKey("HonorLevel", 5);
        OnUnlockUpgrade.Raise(upgrade);
    }
}

// Returns the upgrades that the new level brings, including those unlocked before. The result is
// empty, and nothing changes, if the building has no record, isn't in the table or has no next
// step.
std::vector<int> UserData::UpgradeBuilding(MotherBaseBuildingType building) {
    const auto level = MotherBaseBuildingLevelDic.find(building);
    const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(building);
    const auto* next = config && level != MotherBaseBuildingLevelDic.end() ? config->NextStep(level->second) : nullptr;
    if (!next) return {};
    ++level->second;
    for (const int id : next->UpgradeItem) UnlockUpgrade(id);
    return next->UpgradeItem;
}

void UserData::InitData() {
    // Cleared first, or a second call would count each level twice. The totals must be complete
    // before the next loop compares them.
    UpgradeTypeTotalLevel.clear();
    for (const UpgradeEffectConfig& upgrade : Upgrades())
        UpgradeTypeTotalLevel[upgrade.UpgradeType] += GetUpgradeLevel(upgrade.Id);
    for (const UpgradeEffectConfig& upgrade : Upgrades())
        if (UpgradeTypeTotalLevel[upgrade.UpgradeType] >= upgrade.UnlockLevel) UnlockUpgrade(upgrade.Id);
    for (const auto& [id, won] : CompleteLevelDetailDic) // some may have come with a new version of the game
        if (const LevelDataConfig* level = ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(id))
            UnlockLevelsAfter(*level);
    if (UserWorld.SocialNetwork.BlogDic.empty()) UserWorld.SocialNetwork.Begin();
}

} // namespace Dusktide
