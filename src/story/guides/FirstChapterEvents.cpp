#include "story/guides/FirstChapterEvents.h"

#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"

namespace Dusktide {
namespace {

constexpr int Zombie = 10000, Biker = 10007, Nobody = -1;

void Lead(std::vector<int> units) {
    Team& team = UserData::Instance().GetSelectTeam();
    team.UnitIds = std::move(units);
    Game::MainHUD->RefreshTeam(team);
}

} // namespace

Routine FirstChapterConfig::Invoke() const {
    UserData& player = UserData::Instance();
    player.Update(); // a second try is no stronger than the first
    player.ModifyStatValue(StatType::ZombieBasicAttributesTimes, 0.5f);
    player.ModifyStatValue(StatType::AdditionalSummon, 1);
    player.ModifyStatValue(StatType::ProbabilityOfInfection, 0.65f);
    player.GetCurrency(CurrencyType::Energy).MaxLimitValue = 100;
    player.EnergyIncreasePerSecond = 5;
    player.AddCurrency(CurrencyType::Energy, 10);
    Lead({Biker, Zombie, Nobody, Nobody, Nobody, Nobody});
    co_return;
}

Routine FirstChapterConfigReset::Invoke() const {
    UserData::Instance().Update();
    Lead({Zombie, Nobody, Nobody, Nobody, Nobody, Nobody});
    co_return;
}

} // namespace Dusktide
