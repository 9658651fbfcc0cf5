/*
 * Knows what a player should own at each level and brings the real one to that state; apart from
 * this, it weighs the crowd of a scene. The growing functions look up a row of the curve, then
 * raise upgrades and zombies of the shared UserData without taking any currency. They add to what
 * is already there, so they depend on the state they find. The tables have to be loaded before
 * them, while CountCrowd only reads the scene it is given.
 */
#include "level/Curve.h"

#include "levels/scene/DeployBuilding.h"
#include "levels/scene/DeployUnit.h"
#include "levels/scene/Spawners.h"
#include "playerdata/UpgradeOffer.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/NumericalSetup.h"
#include "tables/levels/ChapterDatabase.h"

#include <algorithm>
#include <limits>
#include <map>
#include <ranges>

using namespace Dusktide;

namespace {

// The rows stand in the order of play, not of their ids. FindExpected takes the row after a level
// for what comes next, and GiveTeam collects from the top down to a row, so moving one changes the
// results of both.
constexpr Expected Curve[] = {
    {26, 24, 0, 0, 0, 0},       {0, 16, 0, 0, 0, 0},        {2, 25, 5, 2, 0, 1},        {3, 25, 8, 3, 0, 1},
    {4, 35, 10, 5, 0, 2},       {5, 45, 12, 6, 1, 2},       {6, 55, 15, 7, 1, 2},       {12, 60, 18, 8, 2, 3},
    {16, 60, 20, 10, 2, 3},     {7, 60, 21, 11, 4, 3},      {8, 70, 25, 12, 4, 3},      {9, 95, 28, 14, 4, 3},
    {10, 100, 30, 15, 4, 4},    {11, 85, 32, 16, 4, 4},     {1009, 125, 33, 17, 5, 4},  {1001, 110, 36, 17, 6, 4},
    {1002, 85, 38, 18, 6, 4},   {1003, 125, 40, 19, 7, 4},  {1004, 160, 41, 20, 8, 5},  {1005, 165, 42, 22, 9, 5},
    {1006, 140, 43, 23, 9, 5},  {2000, 155, 44, 24, 11, 5}, {2001, 170, 46, 25, 11, 5}, {2016, 220, 47, 26, 12, 5},
    {2002, 145, 48, 27, 12, 5}, {2003, 210, 49, 27, 12, 5}, {2004, 145, 50, 27, 13, 5}, {2005, 230, 52, 28, 13, 6},
    {2006, 260, 52, 29, 15, 6}, {3000, 230, 53, 30, 15, 6}, {3001, 300, 54, 31, 15, 6}, {3002, 295, 54, 32, 17, 6},
    {3003, 180, 55, 33, 18, 6}, {3004, 305, 56, 33, 18, 6}, {3005, 290, 57, 34, 19, 6}, {3006, 235, 58, 35, 20, 6},
};

const Expected* FindRow(int level) {
    const auto* row = std::ranges::find(Curve, level, &Expected::Level);
    return row == std::end(Curve) ? nullptr : row;
}

// Upgrades of the base count as open without being unlocked, the others don't. Full ones are
// passed over; if nothing is left the result is null.
const UpgradeEffectConfig* CheapestOf(UpgradeType type) {
    const UserData& player = UserData::Instance();
    const UpgradeEffectConfig* cheapest = nullptr;
    for (const UpgradeEffectConfig& upgrade : ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs) {
        const bool isOpen = type == UpgradeType::Building || player.IsUnlockUpgrade(upgrade.Id);
        if (upgrade.UpgradeType != type || !isOpen || player.GetUpgradeLevel(upgrade.Id) >= upgrade.MaxLevel) continue;
        if (!cheapest || UpgradeOffer::PriceOf(upgrade) < UpgradeOffer::PriceOf(*cheapest)) cheapest = &upgrade;
    }
    return cheapest;
}

// Asks for the cheapest again after each purchase, because the last one may have raised its price
// or filled it up. Ends early when there is nothing more to buy, so a huge number simply buys
// everything.
void Buy(UpgradeType type, int levels) {
    for (const UpgradeEffectConfig* upgrade; levels > 0 && (upgrade = CheapestOf(type)); --levels)
        UserData::Instance().Upgrade(upgrade->Id);
}

// What somebody is worth in a fight, in policemen.
float WorthOf(int unit, bool isArmed) {
    constexpr int citizen = 0;
    static const std::map<int, float> worth{{citizen, 0.5f}, {2, 2.5f},  {3, 1.7f}, {4, 0.5f},  {5, 1.5f},
                                            {7, 1.5f},       {8, 2},     {11, 3},   {12, 2.5f}, {62, 1.5f},
                                            {63, 1.5f},      {69, 1.5f}, {77, 3}};
    // A weapon makes a difference only to the citizen, who rises from 0.5 to 1. Units that aren't
    // listed are worth 1, armed or not.
    if (unit == citizen && isArmed) return 1;
    const auto found = worth.find(unit);
    return found == worth.end() ? 1 : found->second;
}

float WorthOf(const UnitDeployController& crowd) {
    float sum = 0;
    for (const UnitDeployConfig& config : crowd.UnitDeployConfigs) {
        const float bare = WorthOf(config.Id, false), armed = WorthOf(config.Id, true);
        // With weapons lying about, a citizen counts (0.5 + 1) / 2 = 0.75, so ten of them make
        // 7.5. For everybody else both values are the same. Only the human team is added up.
        const float each = crowd.WeaponLibrary.empty() ? bare : (bare + armed) / 2; // half of them find something
        if (config.TeamId == Constant::HumanTeamId) sum += each * static_cast<float>(config.Number);
    }
    return sum;
}

} // namespace

// A level without a row of its own borrows one: that which follows the level that unlocks it,
// since by then the player has won that level. Something unlocked by level 5 gets the row of level
// 6. The last row has none behind it and stands for itself. Null if no listed level leads here.
const Expected* FindExpected(int level) {
    if (const Expected* row = FindRow(level)) return row;
    for (const ChapterConfig& chapter : ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs)
        for (const LevelDataConfig& before : chapter.Levels)
            if (const Expected* row = FindRow(before.Id); row && std::ranges::count(before.UnlockLevel, level))
                return row + 1 == std::end(Curve) ? row : row + 1;
    return nullptr;
}

// Upgrades are bought on top of those he has, so a second call buys them a second time; the levels
// of the zombies are set, not added. A level without a row changes nothing.
void GrowPlayer(int level) {
    const Expected* expected = FindExpected(level);
    if (!expected) return;
    Buy(UpgradeType::Physique, expected->Body);
    Buy(UpgradeType::Ability, expected->Mind);
    Buy(UpgradeType::Building, expected->Base);
    for (auto& [id, zombie] : UserData::Instance().ZombieDetailDic) zombie.Level = expected->Zombie;
}

void GiveTeam(int level) {
    constexpr int miner = 10001; // he is sent where nobody fights
    constexpr int others = 5;
    auto& team = UserData::Instance().ZombieDetailDic;
    // Whoever already has more than one zombie keeps the team he has.
    if (team.size() > 1) return;
    std::vector<int> won;
    const Expected* until = FindExpected(level);
    // Collects the zombies won before this level. Without a row the loop doesn't run, so nobody is
    // won and the null isn't read further down. Each level of the curve must be in the tables, as
    // its config is used unchecked.
    for (const Expected* row = Curve; until && row != until; ++row)
        for (const auto& reward : ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(row->Level)->GoalRewards)
            if (const int* id = std::get_if<int>(&reward.Para);
                reward.Type == GoalRewardType::UnlockZombie && id && *id != miner)
                won.push_back(*id);
    // The five won last join, at half the expected level, rounded down: 5 gives 2.
    for (const int id : won | std::views::reverse | std::views::take(others)) team[id] = {id, until->Zombie / 2};
}

// Goes by chapter: levels below 1000 get the player of level 1009, those of chapter 1 the player
// of level 3000, and all later ones everything at its highest.
void GrowPlayerForHard(int level) {
    constexpr int secondChapter = 1009, fourthChapter = 3000;
    const int chapter = level / 1000;
    if (chapter == 0) return GrowPlayer(secondChapter);
    // These must be in the team before GrowPlayer or the last loop runs, since both set the level
    // of whoever is there.
    for (const int special : {10002, 10005, 10007}) UserData::Instance().ZombieDetailDic[special].Id = special;
    if (chapter == 1) return GrowPlayer(fourthChapter);
    for (const UpgradeType type : {UpgradeType::Physique, UpgradeType::Ability, UpgradeType::Building})
        Buy(type, std::numeric_limits<int>::max());
    for (auto& [id, zombie] : UserData::Instance().ZombieDetailDic) zombie.Level = NumericalSetup::ZombieMaxLevel;
}

float CountCrowd(const Object& scene) {
    float sum = 0;
    for (const auto* area : scene.GetAllInChildren<DeployUnitArea>()) sum += WorthOf(*area);
    for (const auto* building : scene.GetAllInChildren<DeployBuilding>()) sum += WorthOf(*building);
    // A weapon id of -1 means bare hands.
    for (const auto* unit : scene.GetAllInChildren<DeployUnit>())
        if (unit->TeamId == Constant::HumanTeamId) sum += WorthOf(unit->UnitId, unit->WeaponId != -1);
    for (const auto* spawner : scene.GetAllInChildren<UnitSpawn>(true)) { // one by one, for as long as it lasts
        constexpr float usualBattle = 90;
        int kinds = 0;
        for (const UnitDeployConfig& config : spawner->UnitDeployConfigs) kinds += config.Number;
        const float interval = std::max((spawner->SpawnIntervalRange.X + spawner->SpawnIntervalRange.Y) / 2, 0.1f);
        // The average worth of one unit, times as many as come in 90 seconds. A list of four units
        // worth 3 in all gives 0.75; at intervals of 2 to 4 seconds 30 of them come, which makes
        // 22.5. Units of other teams are worth nothing here but still count in the average.
        sum += WorthOf(*spawner) / static_cast<float>(std::max(kinds, 1)) * usualBattle / interval;
    }
    for (const auto* spawner : scene.GetAllInChildren<UnitSpawnObject>(true)) {
        float groups = 0;
        for (const UnitCombinationWare& group : spawner->UnitCombinationWares) groups += WorthOf(group.UnitDeploy);
        const size_t kinds = std::max<size_t>(spawner->UnitCombinationWares.size(), 1);
        // Each wave counts as an average group: groups worth 4 and 6 with ten waves make 5 × 10 =
        // 50. The minimum of 1 avoids dividing by zero for a spawner without groups.
        sum += groups / static_cast<float>(kinds) * static_cast<float>(spawner->MaxWareCount);
    }
    return sum;
}
