/*
 * Sets up a new player, takes over a loaded one and does the arithmetic of currencies. Load
 * repairs the object before Install puts it in place, so the rest of the game finds an entry for
 * each currency, at least one team and the full number of slots in each. Promised amounts wait in
 * PromisedCurrencies until RedeemCurrency pays them, or until the next Load does.
 */
#include "playerdata/UserData.h"

#include "engine/core/Guid.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/levels/ChapterDatabase.h"

namespace Dusktide {
namespace {

constexpr CurrencyType Capped[] = {CurrencyType::Energy, CurrencyType::Blood, CurrencyType::Brain};
constexpr int NewTeams = 3;

} // namespace

UserData::UserData() : PlayerId(NewGuid()) {
    // Each currency needs an entry, even an empty one, because GetCurrency throws for a missing
    // one.
    for (const CurrencyType currency : EnumValues<CurrencyType>()) Currencies[currency] = {};
    for (const CurrencyType currency : Capped) Currencies[currency].MaxLimitValue = 0; // until Update
    Currencies[CurrencyType::Inspiration].Value = 3;

    Teams.resize(NewTeams);
    Teams[0].UnitIds[0] = Constant::DefaultZombieUnitId;
    ZombieDetailDic[Constant::DefaultZombieUnitId] = {Constant::DefaultZombieUnitId, 0, 30, true};

    // Without the chapter table the difficulties simply stay empty.
    if (const auto* chapters = ConfigComponent::Get<ChapterDatabase>())
        for (const ChapterConfig& chapter : chapters->ChapterConfigs)
            for (const LevelDataConfig& level : chapter.Levels) LevelDifficultyDic[level.Id] = level.LevelDifficulty;
    IncrementalUpdateSkinData();
}

void UserData::Load(std::unique_ptr<UserData> player) {
    if (!player) return;
    // Saved before the newest currencies came, or with members that have been lost.
    for (const CurrencyType currency : EnumValues<CurrencyType>()) player->Currencies.try_emplace(currency);
    // The exchange empties the promises while paying them, so none is paid twice. It has to come
    // after the loop above, or GetCurrency could throw for a currency that the save doesn't know.
    for (const auto& [currency, amount] : std::exchange(player->PromisedCurrencies, {}))
        player->GetCurrency(currency).Value += amount;
    if (player->Teams.empty()) player->Teams.emplace_back();
    // Fills up short teams and cuts long ones: 7, 3 becomes 7, 3 and four times -1.
    for (Team& team : player->Teams) team.UnitIds.resize(Team::Slots, -1);
    std::erase_if(player->Item, [](const auto& item) { return !item || item->Count <= 0; });
    std::erase(player->UserWorld.DailyQuest.Quests, nullptr);
    for (ChapterInfo& chapter : player->UserWorld.ChapterInfos) // a raid that was cut short can be tried again
        for (LevelInfo& raid : chapter.LimitLevelInfos)
            if (raid.LevelStatus == LevelStatus::Playing) raid.LevelStatus = LevelStatus::None;
    for (auto* offers : {&player->UserWorld.BlackMarket.Supplies, &player->UserWorld.BlackMarket.Goods})
        std::erase(*offers, nullptr);
    Install(std::move(player));
}

Currency& UserData::GetCurrency(CurrencyType currencyType) {
    const auto found = Currencies.find(currencyType);
    if (found == Currencies.end()) throw std::out_of_range("currencyType");
    return found->second;
}
const Currency& UserData::GetCurrency(CurrencyType currencyType) const {
    return const_cast<UserData*>(this)->GetCurrency(currencyType);
}

void UserData::RedeemCurrency(CurrencyType currency, double amount, bool isLimited) {
    double& promised = PromisedCurrencies[currency];
    // With 30 still promised, a call for 50 pays 30; with nothing promised it pays nothing.
    amount = std::min(amount, promised); // another player may have been loaded meanwhile
    promised -= amount;
    if (amount <= 0) return;
    isLimited ? AddCurrency(currency, amount) : AddCurrencyWithOutMaxValue(currency, amount);
}

void UserData::SetCurrencyValue(CurrencyType currency, double value) {
    GetCurrency(currency).Value = value;
    GetCurrency(currency).Modify(0);
}

int64_t UserData::GetCurrencyAdsValue(CurrencyType currency) const {
    const auto levels = [this](std::initializer_list<int> upgrades) {
        int sum = 0;
        for (int id : upgrades) sum += GetUpgradeLevel(id);
        return sum;
    };
    switch (currency) {
    case CurrencyType::Blood:
        // Each level adds a fifth of the limit: 5 levels together pay twice the limit, and from 15
        // on it stays at four times.
        return Truncate<int64_t>(std::min(1 + 0.2 * levels({23, 42}), 4.0) * GetStatValue(StatType::BloodMaxLimit));
    case CurrencyType::Brain:
        // 10 levels together make half the limit plus 1500, so a limit of 2000 pays 2500. Unlike
        // blood, the factor has no ceiling here.
        return Truncate<int64_t>((0.4 + 0.01 * levels({15, 25, 28})) * GetStatValue(StatType::BrainMaxLimit) + 1500);
    case CurrencyType::Money:
        // The score is the number of completed levels: 12 of them pay 700.
        return 50 * CalcLevelScore() + 100;
    case CurrencyType::Inspiration:
        return 1;
    case CurrencyType::BiologicalMaterial:
    case CurrencyType::BuildingMaterial:
        return 50;
    case CurrencyType::Stardust:
        return 5;
    default:
        return 0;
    }
}

Team& UserData::GetSelectTeam() {
    // An index outside the list falls back to the first team, and the correction is kept in the
    // player. The list itself must not be empty, or at() throws.
    if (SelectTeamIndex < 0 || SelectTeamIndex >= static_cast<int>(Teams.size())) SelectTeamIndex = 0;
    return Teams.at(SelectTeamIndex);
}

void UserData::EnableArea(MotherBaseAreaSwitchType area) {
    // Keeps the list free of duplicates, so an area can be enabled again without effect.
    if (!std::ranges::count(MotherBaseAreaEnableList, area)) MotherBaseAreaEnableList.push_back(area);
}

} // namespace Dusktide
