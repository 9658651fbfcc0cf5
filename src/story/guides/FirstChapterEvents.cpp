/*
 * Sets the player up for the first chapter and changes the team again afterwards. One event writes
 * stats and energy into the current attempt and the player's data and leads with two units, the
 * other leaves one Zombie alone in the team.
 */
#include "story/guides/FirstChapterEvents.h"

#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"

namespace Dusktide {
namespace {

constexpr int Zombie = 10000, Biker = 10007, Nobody = -1;

// Replaces the whole list, so callers pass all six places, with -1 for an empty one.
void Lead(std::vector<int> units) {
    Team& team = UserData::Instance().GetSelectTeam();
    team.UnitIds = std::move(units);
    Game::MainHUD->RefreshTeam(team);
}

} // namespace

Routine FirstChapterConfig::Invoke() const {
    UserData& player = UserData::Instance();
    LevelAttempt& attempt = LevelAttempt::Current();
    attempt.StatValueDic[StatType::ZombieBasicAttributesTimes] = 0.5f;
    attempt.StatValueDic[StatType::AdditionalSummon] = 1;
    attempt.StatValueDic[StatType::ProbabilityOfInfection] = 0.65f;
    attempt.EnergyIncreasePerSecond = 5;
    // The limit comes first, so that the 10 are added under the new one.
    player.GetCurrency(CurrencyType::Energy).MaxLimitValue = 100;
    player.AddCurrency(CurrencyType::Energy, 10);
    Lead({Biker, Zombie, Nobody, Nobody, Nobody, Nobody});
    co_return;
}

Routine FirstChapterConfigReset::Invoke() const {
    Lead({Zombie, Nobody, Nobody, Nobody, Nobody, Nobody});
    co_return;
}

} // namespace Dusktide
