/*
 * Gives the player some of one currency for watching a film, with a daily count for each. The
 * offer comes either from Open, for a currency already chosen, or from ShowButton, which draws one
 * that is left; both pass a CurrencyReward to Init. Init shows it and leaves a callback that
 * counts the film, pays out and saves. Diamonds have a counter of their own and a fixed amount in
 * Open, and ShowButton leaves them out.
 */
#include "home/offers/MaterialRewardAdDialog.h"

#include "battle/world/LevelAttempt.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "framework/utility/Math.h"
#include "levels/SceneComponent.h"
#include "levels/hud/Main.h"
#include "levels/hud/PopUpRewardTip.h"
#include "playerdata/UpgradeOffer.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/ResourceComponent.h"
#include "ui/hud/OfferUISlot.h"

namespace Dusktide {

using KorvaneFramework::Runtime::Utility::Math::GetDoubleString;
namespace {

constexpr const char* FilmForKey = "[MaterialRewardAdDialog.e971ac1ecca4a035e8749c4e98543f65]";

struct MaterialOffer {
    CurrencyType Currency;
    int Video;
};
// Also the list of what can be offered at all: CanBeOffered refuses a currency without a row, and
// ShowButton draws only from these.
constexpr MaterialOffer MaterialOffers[] = {{CurrencyType::BuildingMaterial, 10},
                                            {CurrencyType::BiologicalMaterial, 9},
                                            {CurrencyType::Blood, 4},
                                            {CurrencyType::Brain, 7},
                                            {CurrencyType::Money, 12},
                                            {CurrencyType::Stardust, 11},
                                            {CurrencyType::Diamond, 2}};

DailyReset& Today() { return UserData::Instance().UserWorld.DailyReset; }
int Left(CurrencyType currency) {
    // Comes before both counters, so a currency without films has none left whatever they say.
    if (!UpgradeOffer::HasFilms(currency)) return 0;
    return currency == CurrencyType::Diamond ? Today().RemainFreeDiamondClaimCount
                                             : Today().GetMaterialAdsRemainingTime(currency);
}
// Must choose the same counter as Left, or the number shown and the number used up would drift
// apart.
void CountDown(CurrencyType currency) {
    if (currency == CurrencyType::Diamond)
        --Today().RemainFreeDiamondClaimCount;
    else
        Today().CostMaterialAdsCount(currency);
}

} // namespace

bool MaterialRewardAdDialog::CanBeOffered(CurrencyType currency) {
    return !LevelAttempt::Current().IsInLevel && SceneComponent::AreOffersOpen() &&
           std::ranges::count(MaterialOffers, currency, &MaterialOffer::Currency) && Left(currency) > 0;
}

void MaterialRewardAdDialog::Open(CurrencyType currency) {
    const int64_t amount = UserData::Instance().GetCurrencyAdsValue(currency);
    OpenDialog<MaterialRewardAdDialog>(currency == CurrencyType::Diamond ? FreeDiamonds
                                                                         : CurrencyReward{currency, amount});
}

bool MaterialRewardAdDialog::ShowButton(Object& home) {
    std::vector<CurrencyType> left;
    for (const MaterialOffer& offer : MaterialOffers)
        if (offer.Currency != CurrencyType::Diamond && Left(offer.Currency) > 0) left.push_back(offer.Currency);
    // Guarantees the draw below at least one entry.
    if (left.empty()) return false;
    const CurrencyType currency = left[Random::Shared().Int(0, std::ssize(left))];
    // The amount is fixed here and travels with the reward, so the button, the dialog and the
    // payment agree even if the player's value changes in between.
    const CurrencyReward reward{currency, UserData::Instance().GetCurrencyAdsValue(currency)};
    OfferUISlot::ShowButton<MaterialRewardAdDialog>(*Game::MainHUD->RightTip, home,
                                                    ResourceComponent::GetCurrencyTypeAdIcon(currency),
                                                    "x" + GetDoubleString(static_cast<double>(reward.Count)), reward);
    return true;
}

void MaterialRewardAdDialog::Init(const std::any& userData) {
    // Throws std::bad_any_cast if the dialog is opened with anything but a CurrencyReward.
    const auto reward = std::any_cast<CurrencyReward>(userData);
    RewardText->Content = Format(Words(FilmForKey), EnumLabel::GetCurrencyTypeLabel(reward.Type),
                                 GetDoubleString(static_cast<double>(reward.Count)));
    RewardItemSlot->Init(GoalReward::GetGoalReward(reward.Type, reward.Count));
    ShowTimes(Left(reward.Type));
    const auto* offer = std::ranges::find(MaterialOffers, reward.Type, &MaterialOffer::Currency);
    SetOffer(offer == std::end(MaterialOffers) ? 0 : offer->Video,
             [reward, at = RewardItemSlot->Owner().WorldPosition()] {
                 CountDown(reward.Type);
                 PopUpRewardTip::CreateTip(at, reward.Type, reward.Count);
                 // Saved after both the count and the reward, so that neither is stored without
                 // the other.
                 PlayerSave::SaveGame();
                 if (reward.Type == CurrencyType::Diamond) PlayerSave::UploadSave();
             });
}

} // namespace Dusktide
