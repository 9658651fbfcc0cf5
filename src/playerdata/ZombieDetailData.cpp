/*
 * Works out what a zombie's next level takes and whether the player has it. NeedExp gives 0 if
 * there is no next level.
 */
#include "playerdata/ZombieDetailData.h"

#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/NumericalSetup.h"
#include "tables/units/UnitDatabase.h"

#include <algorithm>

namespace Dusktide {

ZombieDetailData::Cost ZombieDetailData::GetUpgradeCost() const {
    // Level 4 costs 4 / 3 + 3 = 4 inspiration and 10 stardust, level 9 costs 6 and 20.
    return {Level / 3 + 3, Level == 4 ? 10 : Level == 9 ? 20 : 0};
}

int ZombieDetailData::NeedExp() const {
    const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(Id);
    const bool canGrow = unit && Level < NumericalSetup::ZombieMaxLevel;
    return canGrow ? NumericalSetup::CalcUpgradeZombieExp(Level, unit->UpgradeKPara) : 0;
}

bool ZombieDetailData::CanUpgrade() const {
    const int need = NeedExp();
    const UserData& player = UserData::Instance();
    const bool isAtLimit = static_cast<float>(Level) >= player.GetStatValue(StatType::ZombieMaxLevel);
    // Without the test for 0, a fully grown zombie would pass with no experience.
    if (isAtLimit || need == 0 || CurrentExp < need) return false;
    const auto [inspiration, stardust] = GetUpgradeCost();
    return player.CanAfford(CurrencyType::Inspiration, inspiration) &&
           player.CanAfford(CurrencyType::Stardust, stardust);
}

// With a need of 100, 90 + 30 becomes 100; where the need is 0, the experience drops to 0.
void ZombieDetailData::AddExp(int exp) { CurrentExp = std::max(std::min(CurrentExp + exp, NeedExp()), 0); }

} // namespace Dusktide
