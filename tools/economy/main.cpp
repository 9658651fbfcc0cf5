/*
 * Goes through the campaign level by level and prints a row for each: upgrades, buildings and
 * currencies, and how many defenders such a player could beat. For each level Player estimates the
 * battle by a formula, prints the row, hands out the winnings and spends them. All of it happens
 * to the one UserData instance, so a row depends on every level before it and the order of the
 * levels matters. The tables must be loaded before a Player is made.
 */
#include "battle/units/UnitAttributes.h"
#include "home/BuildingCost.h"
#include "home/offers/OfflineRewardAdDialog.h"
#include "levels/GoalComponent.h"
#include "playerdata/UpgradeOffer.h"
#include "playerdata/UserData.h"
#include "story/events/WorldEvents.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/levels/ChapterDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/WeaponDatabase.h"

#include <cstdio>
#include <cstring>

// What a player owns before each level, when he wins all of them once at silver and spends what he has: computed with
// the real tables and the real player, only the battles are guessed.

using namespace Dusktide;

namespace {

constexpr const char* Usage = R"(usage: economy [--daily]
Prints what a player owns before each level. One plays all of them in one go; a daily one comes back after four.
BEATEN is how many defenders of the level's kinds such a player can defeat at silver.
)";

struct Crowd { // the defenders of a level, as one of them on average
    float Hp = 0, Attack = 0, Seconds = 1;
};

// Adds up the defenders and divides by their number; an entry of the list counts once. Bosses and
// units that the tables don't know are left out. A weapon adds its attack to the unit's own, but
// its interval replaces the unit's.
Crowd CrowdOf(const LevelDataConfig& level) {
    Crowd sum;
    float attacks = 0;
    for (const EnemyInfoConfig& enemy : level.EnemyInfoConfigs) {
        const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(enemy.UnitId);
        const auto* weapon = ConfigComponent::Get<WeaponDatabase>()->FindWeapon(enemy.WeaponId);
        if (!unit || unit->IsBoss) continue;
        const float interval = weapon ? weapon->AttackInterval : unit->AttackInterval;
        sum.Hp += static_cast<float>(unit->Hp);
        sum.Attack += static_cast<float>(unit->Atk + (weapon ? weapon->Attack : 0));
        // Seconds starts at 1, which the first defender takes off again: intervals of 2 and 3 make
        // 1 + (2 - 1) + 3 = 5, on average 2.5. If nobody counts, the 1 remains and can be divided
        // by.
        sum.Seconds += std::max(interval, 0.1f) - (attacks == 0 ? 1 : 0);
        ++attacks;
    }
    return attacks == 0 ? sum : Crowd{sum.Hp / attacks, sum.Attack / attacks, sum.Seconds / attacks};
}

// A type that was never bought has no entry and counts as 0.
int Levels(const UserData& player, UpgradeType type) {
    const auto found = player.UpgradeTypeTotalLevel.find(type);
    return found == player.UpgradeTypeTotalLevel.end() ? 0 : found->second;
}

// Works on the shared UserData rather than a copy, because UpgradeOffer and OfflineRewardAdDialog
// are asked without being told which player is meant.
class Player {
public:
    explicit Player(bool isDaily) : m_IsDaily(isDaily), m_Player(UserData::Instance()) {
        m_Player.InitData();
        m_Player.Update();
        m_Player.SetCurrencyValue(CurrencyType::Brain, 0);
    }

    void Play(const LevelDataConfig& level) {
        if (!level.EnemyInfoConfigs.empty()) m_Crowd = CrowdOf(level); // those without are not built yet
        // A level without a silver stage is reckoned with 150 seconds.
        const float seconds = level.SliverStage ? level.SliverStage->Time : 150;
        const int beaten = Beats(level.LevelNormalDifficulty, seconds);
        Print(level, beaten);
        // The count goes up here, and the tests further down use the new value. The first level
        // has 16 + 3 × 1 = 19 people, the twenty-first 79, and from the next one on it is 80. Only
        // the winnings are limited by this; the printed number isn't.
        const int people = std::min(16 + 3 * ++m_Played, 80); // as many as there are, mostly
        Win(level, std::min(beaten, people));
        if (level.Id == Constant::PrologueLevel) { // where blood and brains stay behind
            m_Player.SetCurrencyValue(CurrencyType::Blood, 0);
            m_Player.SetCurrencyValue(CurrencyType::Brain, 0);
        }
        // The thousands of an id are the index of its chapter: 2016 belongs to chapter 2, 16 to
        // chapter 0.
        if (m_Played % 3 == 0) Raid(level.Id / 1000);
        if (m_IsDaily && m_Played % 4 == 0) ComeBack();
        Spend();
    }

private:
    // By the level, and by every upgrade that the player owns.
    Crowd Strengthened(float spread) const {
        // With a spread of 0.2 and ten upgrades, 60 hit points become 60 × 1.2 + 50 = 122 and an
        // attack of 6 becomes 6 × 1.2 + 5 = 12.2. The seconds don't change.
        int upgrades = 0;
        for (const auto& [type, levels] : m_Player.UpgradeTypeTotalLevel) upgrades += levels;
        return {m_Crowd.Hp * (1 + spread) + 5 * static_cast<float>(upgrades),
                m_Crowd.Attack * (1 + spread) + 0.5f * static_cast<float>(upgrades), m_Crowd.Seconds};
    }

    // How many defenders he beats at silver: the energy that he gets turned into strength, against theirs.
    int Beats(float spread, float seconds) const {
        const UnitDataConfig& unit = *ConfigComponent::Get<UnitDatabase>()->FindUnit(Constant::DefaultZombieUnitId);
        const int zombieLevel = m_Player.ZombieDetailDic.at(Constant::DefaultZombieUnitId).Level;
        const UnitAttributes zombie = AttributesOfZombie(unit, unit.Speed, zombieLevel);
        // Hit points times damage per second, for each energy spent. Damage reduction stretches
        // the hit points: 100 of them with a reduction of 0.2 count as 100 / 0.8 = 125. A
        // reduction of 1 would divide by zero.
        const float strength = zombie.Hp / (1 - zombie.DamageReduction) * static_cast<float>(zombie.Attack.BasicAtk) /
                               zombie.Attack.BasicAttackInterval / static_cast<float>(unit.EnergyCost);
        const Crowd crowd = Strengthened(spread);
        using enum StatType;
        const auto stat = [this](StatType type) { return m_Player.GetStatValue(type); };
        constexpr float skill = 0.55f; // of a player who only summons, measured in battles
        float beaten = 10;
        // Kills bring energy and energy brings kills, so the number depends on itself and is
        // worked out again and again from a first guess of 10. If a kill pays for half of another,
        // each step halves the error, and after 30 nothing is left of it. If it pays for more than
        // a whole one, the number would grow without end, and the limit of 400 holds it.
        for (int step = 0; step < 30; ++step) {
            const float energy = stat(InitialEnergy) + stat(EnergyIncreasePerSecond) * 1.1f * seconds +
                                 beaten * stat(CollectEnergyByKill);
            // What he gets back counts as additional energy: shares of 0.1, 0.05 and 0.05 turn 100
            // into 120.
            const float back = 1 + stat(EnergyRecycle) + stat(AdditionalSummon) + stat(SummonNoCost);
            beaten = std::min(skill * strength * energy * back / (crowd.Hp * crowd.Attack / crowd.Seconds), 400.0f);
        }
        return static_cast<int>(beaten);
    }

    // Pays for the kills and for the rest that follows. Blood goes by the hit points of the
    // strengthened defenders, so it grows with the player's own upgrades; brains are the same for
    // each kill of a level.
    void Win(const LevelDataConfig& level, int beaten) {
        constexpr double rest = 240; // seconds between two battles
        const auto kills = static_cast<double>(beaten);
        m_Player.AddCurrency(CurrencyType::Blood,
                             kills * static_cast<double>(Strengthened(level.LevelNormalDifficulty).Hp *
                                                         m_Player.GetStatValue(StatType::DrawBloodIncrease)) +
                                 rest * static_cast<double>(m_Player.BloodIncreasePerSecond));
        m_Player.AddCurrency(CurrencyType::Brain,
                             kills * static_cast<double>(m_Player.GetStatValue(StatType::DrawBrainIncrease)) +
                                 rest * static_cast<double>(m_Player.BrainIncreasePerSecond));
        Claim(level.GoalRewards);
        // Silver includes copper, so both are claimed; either stage may be absent.
        for (const auto* stage : {&level.CopperStage, &level.SliverStage})
            if (*stage) Claim((*stage)->GoalRewards);
        // Of all that a level sets off, only the opening of areas is carried out here, since Build
        // asks for it. The cast gives null for other events, which are passed over.
        for (const auto* events :
             {&level.OnLevelFirstCompleteEvents, &level.OnLevelCompleteEvents, &level.OnLevelCompleteExitEvents})
            for (const auto& event : *events)
                if (const auto* area = dynamic_cast<const EnableArea*>(event.get()))
                    m_Player.EnableArea(area->MotherBaseAreaSwitchType);
        if (level.Id == Constant::HomeBaseLevel) m_Player.EnableArea(MotherBaseAreaSwitchType::BloodBuilding);
        // The lookup alone does the work: it makes an entry for the level if there is none.
        m_Player.CompleteLevelDetailDic[level.Id];
        const float learned = 20 * m_Player.GetStatValue(StatType::ZombieGetExp);
        m_Player.ZombieDetailDic.at(Constant::DefaultZombieUnitId).AddExp(static_cast<int>(learned));
    }

    void Claim(const std::vector<GoalReward>& rewards) {
        for (const GoalReward& reward : rewards) {
            // Null when the reward holds something other than a number; such a reward goes to
            // GoalComponent, even if it is an item.
            const int* id = std::get_if<int>(&reward.Para);
            if (reward.Type == GoalRewardType::Item && id)
                m_Player.ClaimItem(*id, 1); // without the card that shows it
            else
                GoalComponent::InvokeReward(reward);
        }
    }

    // One of the chapter's levels that stay for a few days only, each in turn.
    void Raid(int chapter) {
        std::vector<const LevelDataConfig*> raids;
        for (const LevelDataConfig& level :
             ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs.at(static_cast<size_t>(chapter)).Levels)
            if (level.LevelType == LevelType::TimeLimit) raids.push_back(&level);
        // The count is a multiple of three here, so it is divided first to step by one. With two
        // raids, the visits after 3, 6 and 9 levels take the second, the first and the second.
        if (!raids.empty()) Claim(raids[static_cast<size_t>(m_Played / 3) % raids.size()]->GoalRewards);
    }

    // He stays away for as long as the offline reward keeps growing, and so gets the most that it
    // can give.
    void ComeBack() {
        const float longest = m_Player.GetStatValue(StatType::OfflineRewardMaxTime);
        for (const auto& [type, count] : OfflineRewardAdDialog::IncomeOf(TimeSpan::Minutes(longest)))
            m_Player.AddCurrencyWithOutMaxValue(type, static_cast<double>(count));
    }

    // Upgrades come first, until none can be bought; buildings get what is left. The zombie rises
    // by one level at most in each call, however much he could pay.
    void Spend() {
        while (BuyCheapest()) {
        }
        Build();
        ZombieDetailData& zombie = m_Player.ZombieDetailDic.at(Constant::DefaultZombieUnitId);
        if (!zombie.CanUpgrade() || zombie.Level >= static_cast<int>(m_Player.GetStatValue(StatType::ZombieMaxLevel)))
            return;
        // Read before UpgradeZombie, because the cost may differ once the level has gone up.
        const auto [inspiration, stardust] = zombie.GetUpgradeCost();
        m_Player.Afford(CurrencyType::Inspiration, inspiration);
        m_Player.Afford(CurrencyType::Stardust, stardust);
        m_Player.UpgradeZombie(zombie.Id);
    }

    // Buys one upgrade and tells whether it did, which keeps the loop in Spend going. Prices are
    // compared as plain numbers, whatever the currency: 50 of one goes before 60 of another. Among
    // equal prices the first in the table wins.
    bool BuyCheapest() {
        const UpgradeEffectConfig* best = nullptr;
        for (const UpgradeEffectConfig& upgrade : ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs)
            if (UpgradeOffer::CanBuy(upgrade) &&
                (!best || UpgradeOffer::PriceOf(upgrade) < UpgradeOffer::PriceOf(*best)))
                best = &upgrade;
        if (!best) return false;
        // The price has to be taken before Upgrade raises the level, or he might pay that of the
        // next one.
        const auto cost = static_cast<double>(UpgradeOffer::PriceOf(*best));
        m_Player.Upgrade(best->Id);
        m_Player.Afford(best->CostCurrencyType, cost);
        return true;
    }

    // Passes over the buildings once, so each gains one step at most, and the order of the table
    // decides who is served first when the money is short. A new building needs an open area; one
    // that stands is upgraded without asking for that.
    void Build() {
        for (const auto& [building, config] : ConfigComponent::Get<MotherBaseBuildingDatabase>()->Tables) {
            const bool isOpen = std::ranges::count(m_Player.MotherBaseAreaEnableList, AreaOf(building)) > 0;
            if (!m_Player.IsBuildingConstructionComplete(building)) {
                if (!isOpen || !CanConstruct(config)) continue;
                PayAll(config.ConstructionCurrencyCost);
                m_Player.ConstructionComplete(building);
                // Step 0 leads to the first level. What it offers is unlocked now, so BuyCheapest
                // can find it after the next level; the buying for this one is already over.
                if (const auto* first = config.NextStep(0))
                    for (const int id : first->UpgradeItem) m_Player.UnlockUpgrade(id);
            } else if (const auto* next = config.NextStep(m_Player.MotherBaseBuildingLevelDic[building]);
                       next && CanAffordAll(next->UpgradeCurrencyCost)) {
                PayAll(next->UpgradeCurrencyCost);
                m_Player.UpgradeBuilding(building);
            }
        }
    }

    // The widths follow the heading that main prints, so a column changed here has to be changed
    // there too. Buildings are given as the sum of their levels: two of them at level 3 make 6.
    void Print(const LevelDataConfig& level, int beaten) const {
        int buildings = 0;
        for (const auto& [building, levels] : m_Player.MotherBaseBuildingLevelDic) buildings += levels;
        const auto owned = [this](CurrencyType type) { return m_Player.GetCurrencyValue(type); };
        std::printf("%5d %5d %5d %5d %6d %9d %7d %7.0f %7.0f %7.0f %7.0f %7.0f\n", level.Id,
                    Levels(m_Player, UpgradeType::Physique), Levels(m_Player, UpgradeType::Ability),
                    Levels(m_Player, UpgradeType::Building),
                    m_Player.ZombieDetailDic.at(Constant::DefaultZombieUnitId).Level, buildings, beaten,
                    owned(CurrencyType::Blood), owned(CurrencyType::Brain), owned(CurrencyType::Money),
                    owned(CurrencyType::BiologicalMaterial), owned(CurrencyType::BuildingMaterial));
    }

    bool m_IsDaily;
    UserData& m_Player;
    // Stands in until the first level that lists defenders; later a level without any is measured
    // against the crowd before it.
    Crowd m_Crowd{60, 6, 1.2f};
    int m_Played = 0;
};

} // namespace

int main(int count, char** arguments) {
    const bool isDaily = count == 2 && std::strcmp(arguments[1], "--daily") == 0;
    // Anything but a single --daily prints the usage and ends with 2.
    if (count > 1 && !isDaily) return std::fputs(Usage, stderr), 2;
    ConfigComponent::LoadNow();
    std::vector<const LevelDataConfig*> levels;
    for (const ChapterConfig& chapter : ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs) {
        // An index instead of an iterator, since push_back may move the whole vector.
        const auto begin = std::ssize(levels);
        for (const LevelDataConfig& level : chapter.Levels)
            if (level.IsOfCampaign()) levels.push_back(&level);
        // Sorts only what this chapter has added, so the chapters keep the order of the table.
        // Levels with an equal Order stay as they were listed.
        std::stable_sort(levels.begin() + begin, levels.end(),
                         [](const auto* a, const auto* b) { return a->Order < b->Order; });
    }

    std::puts("level  body  mind  base zombie buildings  BEATEN   blood  brains   money  tissue  bricks");
    Player player(isDaily);
    for (const LevelDataConfig* level : levels) player.Play(*level);
}
